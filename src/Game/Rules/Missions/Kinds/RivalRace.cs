/*
 * Supplies the rules by which a mission against rivals on a shared route is set up, scored and
 * paid. One instance serves as MissionKind.Race and holds no state, so each method works from the
 * mission, offer or result passed to it. AddRivals leaves the spawning to the mission; WorkOut
 * later reads standing, times and troubles back from it and hands the completed result to
 * AgainstRivals.
 */
using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>Kind of mission in which the player races against rivals: a sprint, or laps of a circuit.</summary>
sealed class RivalRace : MissionKind
{
    /// <summary>As wide as the road: among rivals, who is pushed to its edge shouldn't have to turn round.</summary>
    internal override float CheckpointSize(int skill) => 2.1f;

    internal override string Word => "race";
    internal override RunKind Told => RunKind.Race;
    internal override int Type => 1;
    internal override string Tab => "Races";
    internal override string Title => "Race";
    internal override string TooDifficult => "tooDifficultRace";
    internal override Color Light => new(1.8f, 0.4f, 0.3f, 0.25f);

    internal override MapSign SignAt(Vector2 place) => new(place, "trophy", new(1, 0.45f, 0.38f));

    internal override string IconOf(MissionOffer offer) => offer.Laps > 0 ? "restart" : "flag";

    public override bool HasRivals => true;
    internal override bool HasClock => false;

    /// <summary>
    /// Hit points grow with the laps of a circuit: 2 laps give 170, 3 give 205.
    /// </summary>
    internal override float HitPoints(Mission mission) =>
        mission.IsCircuit ? 100 + 35 * mission.Laps : 140;

    internal override void AddRivals(Mission mission, AICarCollection rivals) =>
        mission.SpawnRace(rivals);

    internal override RunResult WorkOut(MissionResults results, RunResult result)
    {
        int place = results.Standing;
        // Place 0 pays nothing and must be caught before the division. The division drops
        // fractions: 1000 points at place 3 become 333.
        int reward = place == 0 ? 0 : results.Mission.missionReward / place;
        if (Session.Current.ftueActive)
        {
            // During the tutorial a fixed reward replaces the computed one, whatever the place.
            reward = MissionResults.LessonReward;
            Analytics.DesignEvent($"FTUE:Stage2RacePlace:{place}");
        }
        Mission race = results.Mission;
        RaceManager? standings = race.aiCarCol.Living()?.raceManager;
        // Strictly below the rivals' level counts as weak; equal levels don't, nor does a missing
        // vehicle or upgrader.
        bool isWeak =
            race.tPlayer.Living()?.Get<CarUpgrader>() is { } truck
            && truck.EngUpgradeLevel + truck.LevelsAhead < race.missionAiLevel;
        return results.AgainstRivals(
            result with
            {
                Place = place,
                Reward = reward,
                WinBonus = Session.Current.ftueActive && place == 1 ? MissionResults.LessonWin : 0,
                Times = race.Times(),
                BestLap = standings.Living()?.BestLap,
                LostBy =
                    place > 1
                        ? race.Trouble.FindWorst(isWeak, race.aiWP is { IsStraight: true })
                        : null,
            }
        );
    }

    private protected override int ForAWreck => 1000;

    internal override void Count(DailyGoals goals, bool isWon)
    {
        goals.Count(GoalInfo.GoalTypes.CompleteRaces);
        // A lost race adds 0 to the wins.
        goals.Count(GoalInfo.GoalTypes.WinRaces, isWon ? 1 : 0);
    }

    internal override string TitleOf(RunResult result) => Labels.T("RaceComplete");
}
