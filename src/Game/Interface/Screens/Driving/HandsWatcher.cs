namespace Vostrane.Game;

/// <summary>
/// Pedals on the screen fade for a player with keys or gamepad, and the gauges sink into the corner. A
/// finger brings them back, and so does the mouse of a player who has chosen to drive with it.
/// </summary>
sealed class HandsWatcher(CanvasGroup hands, Gauges gauges, Pedals pedals)
{
    const float FadeTime = 0.25f;
    const float PedalHeight = 240;

    /// <summary>Seconds after a window in which the mouse may go on moving from the button that closed it.</summary>
    const float WayBack = 1.5f;

    bool keys = true;
    float shown;
    float fromWindow;

    /// <summary>Shows or fades the pedals as before, after the screen was away.</summary>
    public void Restore() => Show(shown);

    /// <summary>Fades the pedals in or out, each frame.</summary>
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
        else if (Input.Touches.Count > 0)
            keys = false;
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
        // Gauges move up to leave room for the pedals.
        float room = pedals.selectedSteering == 3 ? 0 : PedalHeight;
        gauges.Raise(part * part * (3 - 2 * part) * room);
    }
}
