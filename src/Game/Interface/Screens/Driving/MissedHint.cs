namespace Vostrane.Game;

/// <summary>Tells a player who has missed a checkpoint, or lost a mission's route, how he gets back there.</summary>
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
        // No gamepad button puts the vehicle back, but the pause menu does.
        string key = Input.PadWasLast ? KeyGuide.PadOf(Keys.Pause) : KeyGuide.CapOf(Keys.Reset);
        bool isMissed = missions.activatedMission!.HasMissedCheckpoint;
        line.ShowInfoText(
            Labels.T(isMissed ? "MissedHint" : "LostHint", key),
            new Color(1, 0.8f, 0.3f, Reading)
        );
    }
}
