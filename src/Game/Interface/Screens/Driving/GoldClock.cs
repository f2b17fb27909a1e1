namespace Vostrane.Game;

/// <summary>
/// Shows how long a mission's medal and bonus, or the gold of the day's event, can still be won, if it is driven against the
/// clock. Who misses the gold is told that he may start again, as only finishes count.
/// </summary>
sealed class GoldClock(Text text, ControlUIManager hud)
{
    /// <summary>Seconds for which the hint can be read.</summary>
    const float Reading = 6;

    /// <summary>Seconds left on the mission's clock at its target time; null if it has none.</summary>
    int? end;
    bool isDaily;
    bool isMissed;

    /// <summary>Called when a mission's countdown begins.</summary>
    public void Begin(Mission? mission)
    {
        isMissed = false;
        isDaily = mission is { Results.IsDaily: true };
        // Stories pay with their truck and know no medals.
        int target =
            mission == null || mission is SpecialMission
                ? 0
                : mission!.Kind.TargetOf(mission.Limit, mission.targetTime);
        end = target > 0 ? mission!.Limit - target : null;
    }

    /// <summary>Shows the time that is left for the medal or the gold when the mission's clock shows these seconds.</summary>
    public void Show(int? seconds)
    {
        if (seconds is null)
            end = null;
        int left = seconds - end ?? -1;
        text.Object.Active = left >= 0;
        if (left >= 0)
            text.Content = Labels.T(
                isDaily ? "GoldTimeLeft" : "MedalTimeLeft",
                MissionSelectionManager.Minutes(left)
            );
        else if (isDaily && seconds < end && !isMissed)
        {
            isMissed = true;
            string key = KeyGuide.NameOf(Keys.Restart);
            hud.InfoLine.ShowInfoText(
                Labels.T("GoldTimeOver", key),
                new Color(1, 0.8f, 0.3f, Reading)
            );
        }
    }
}
