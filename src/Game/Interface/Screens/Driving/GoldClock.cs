namespace Vostrane.Game;

/// <summary>
/// Shows how long the gold of the day's event can still be won, if it is driven against the clock. Afterwards tells the player
/// that he may start again: only the first finish counts.
/// </summary>
sealed class GoldClock(Text text, ControlUIManager hud)
{
    /// <summary>Seconds for which the hint can be read.</summary>
    const float Reading = 6;

    /// <summary>Seconds left on the mission's clock when the time for the gold ends; null outside the event.</summary>
    int? end;
    bool isMissed;

    /// <summary>Called when a mission's countdown begins.</summary>
    public void Begin(Mission? mission)
    {
        isMissed = false;
        end = mission is { Kind.HasRivals: false, Results.IsDaily: true }
            ? mission.timeLimit - mission.Kind.TargetOf(mission.timeLimit, mission.targetTime)
            : null;
    }

    /// <summary>Shows the time that is left for the gold when the mission's clock shows these seconds.</summary>
    public void Show(int? seconds)
    {
        if (seconds is null)
            end = null;
        int left = seconds - end ?? -1;
        text.Object.Active = left >= 0;
        if (left >= 0)
            text.Content = Labels.T("GoldTimeLeft", MissionSelectionManager.Minutes(left));
        else if (seconds < end && !isMissed)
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
