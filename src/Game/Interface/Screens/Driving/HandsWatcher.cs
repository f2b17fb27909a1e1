namespace Vostrane.Game;

/// <summary>
/// Fades out the pedals on the screen while the player uses keys or a gamepad, and moves the gauges down into the corner. A
/// touch brings the pedals back; so does the mouse, if the player has chosen to drive with it.
/// </summary>
sealed class HandsWatcher(CanvasGroup hands, Gauges gauges, Pedals pedals)
{
    const float FadeTime = 0.25f;
    const float PedalHeight = 240;

    /// <summary>
    /// Seconds after a window was closed in which moving the mouse doesn't bring the pedals back: the player may just be
    /// moving it away from the button.
    /// </summary>
    const float WayBack = 1.5f;

    bool keys = true;
    float shown;
    float fromWindow;

    /// <summary>Whether the pedals are shown, so that the player also needs the other buttons.</summary>
    public bool ShowsPedals => !keys;

    /// <summary>When the screen is opened again, makes the pedals as visible as they were when it was closed.</summary>
    public void Restore() => Show(shown);

    /// <summary>Fades the pedals in or out; called in each frame.</summary>
    public void Step()
    {
        if (
            Keys.Throttle.Held
            || Keys.Brake.Held
            || Keys.SteerLeft.Held
            || Keys.SteerRight.Held
            || Input.PadWasLast
        )
            keys = true;
        else if (Input.HasFinger)
            keys = false;
        else if (SettingsDataManager.DrivesByMouse)
            // The mouse's own buttons are the pedals.
            keys = true;
        else if (SettingsDataManager.controlsForMouse.Value && Input.MouseDelta.LengthSquared() > 4)
        {
            if (Engine.Interface.TakesKeys)
                fromWindow = WayBack;
            else if (fromWindow <= 0)
                keys = false;
        }
        fromWindow -= Clock.RealDelta;
        float goal = keys ? 0 : 1;
        if (shown == goal)
            return;
        shown = Maths.MoveTowards(shown, goal, Clock.RealDelta / FadeTime);
        Show(shown);
    }

    /// <summary>Fades the pedals: 0 hides them, 1 shows them.</summary>
    public void Show(float part)
    {
        hands.Alpha = part;
        // The gauges move up to leave room for the pedals. With steering method 3 there are no pedals on the screen.
        float room = pedals.selectedSteering == 3 ? 0 : PedalHeight;
        gauges.Raise(part * part * (3 - 2 * part) * room);
    }
}
