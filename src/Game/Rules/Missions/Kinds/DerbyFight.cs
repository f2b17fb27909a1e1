using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>A fight in an arena: the last vehicle that still runs wins.</summary>
sealed class DerbyFight : MissionKind
{
    internal override string Word => "derby";
    internal override RunKind Told => RunKind.Derby;
    internal override int Type => 2;
    internal override string Tab => "Derbies";
    internal override string Title => "Derby";
    internal override string TooDifficult => "tooDifficultDerby";
    internal override Color Light => new(1.8f, 0.4f, 0.3f, 0.25f);

    internal override MapSign SignAt(Vector2 place) => new(place, "warning", new(1, 0.45f, 0.38f));

    internal override string IconOf(MissionOffer offer) => "warning";

    public override bool HasRivals => true;
    internal override bool HasWay => false;

    /// <summary>
    /// The easier a derby is, the more blows the player can take. Whoever comes to a hard one has armour, which alone would win it.
    /// </summary>
    internal override float Harm(int skill) =>
        skill switch
        {
            0 => 0.65f,
            1 => 0.75f,
            2 => 1,
            3 => 1.15f,
            _ => 1.25f,
        };

    internal override void AddRivals(Mission mission, AICarCollection rivals) =>
        mission.SpawnDerby(rivals);

    internal override void RunOutOfTime(Mission mission) => mission.EndDerbyByTime();

    internal override void Wreck(Mission mission) => mission.EndDerby();

    internal override RunResult WorkOut(MissionResults results, RunResult result)
    {
        Mission derby = results.Mission;
        result = result with { IsOutOfTime = derby.derbyOutOfTime };
        // A wrecked player keeps the place that he has earned by outlasting others, and is paid for it. If he burns out only
        // after the last rival, he has won.
        int place = Math.Max(1, results.Standing);
        bool isWrecked = place > 1 && derby.mControl!.hitPoints < 1;
        return results.AgainstRivals(
            result with
            {
                Place = place,
                IsWrecked = isWrecked,
                LostBy = isWrecked ? derby.Tally.FindWorst() : null,
                Reward = Maths.Round((float)derby.missionReward / place),
                WreckedBy = isWrecked ? derby.Tally.LastHitter : null,
                Landed = derby.Tally.Landed,
                Taken = derby.Tally.Taken,
                BestRivalKills = derby.aiCarCol.Living()?.BestRivalKills ?? 0,
            }
        );
    }

    private protected override int ForAWreck => 500;

    internal override void Count(DailyGoals goals, bool isWon)
    {
        goals.Count(GoalInfo.GoalTypes.CompleteDerbies);
        goals.Count(GoalInfo.GoalTypes.WinDerbies, isWon ? 1 : 0);
    }

    internal override string TitleOf(RunResult result) =>
        Labels.T(
            result.IsWon ? "DerbyComplete"
            : result.IsOutOfTime ? "FAILTEXT1"
            : "DerbyDestroyed"
        );
}
