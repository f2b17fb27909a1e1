namespace Vostrane.Game;

/// <summary>
/// Tells a player how he gets back if he has missed a checkpoint, lost a mission's route or slipped off a race's road.
/// </summary>
sealed class MissedHint(InfoLine line)
{
    /// <summary>Seconds for which the hint can be read, and from one hint to the next.</summary>
    const float Reading = 3;
    const float Rest = 5;

    double quietUntil;

    /// <summary>Called each time the gauges are refreshed.</summary>
    public void Step()
    {
        if (
            Clock.Time < quietUntil
            || MissionController.Current.Living() is not { WayBack: not null } missions
        )
            return;
        quietUntil = Clock.Time + Rest;
        Mission mission = missions.activatedMission!;
        string hint =
            mission.HasMissedCheckpoint ? "MissedHint"
            : mission.Trouble.HasSlipped ? "SlipHint"
            : "LostHint";
        line.ShowInfoText(
            Labels.T(hint, KeyGuide.NameOf(Keys.Reset)),
            new Color(1, 0.8f, 0.3f, Reading)
        );
    }
}
