using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>Kind of mission in which the player drives through checkpoints against the clock.</summary>
class CheckpointRun : MissionKind
{
    internal override string Word => "run";
    internal override string Reported => "mission";
    internal override RunKind Told => RunKind.Run;
    internal override int Type => 0;
    internal override string Tab => "Missions";
    internal override string Title => "MISSION";
    internal override Color Light => new(1.7f, 0.95f, 0.2f, 0.25f);

    internal override MapSign SignAt(Vector2 place) => new(place, "flag", new(1, 0.72f, 0.2f));

    /// <summary>
    /// Part of the usual time limit that monster trucks get where nothing else is written. They have several times the power
    /// of other trucks, and roll over what stops these.
    /// </summary>
    const float MonstersPart = 0.7f;

    internal override int LimitOf(int usual, int forMonsters) =>
        !PlayerVehicle.IsMonsterTruck ? usual
        : forMonsters > 0 ? forMonsters
        : (int)(MonstersPart * usual);

    internal override int TargetOf(int timeLimit, int written) => (int)(0.65f * timeLimit);

    internal override RunResult WorkOut(MissionResults results, RunResult result) =>
        results.InTime(result, TargetOf(results.Mission.Limit, results.Mission.targetTime));

    internal override void Count(DailyGoals goals, bool isWon) =>
        goals.Count(GoalInfo.GoalTypes.CompleteMissions);

    internal override string TitleOf(RunResult result) =>
        Labels.T("MissionComplete", result.Number);
}
