namespace Vostrane.Game;

/// <summary>
/// Whoever drives with keys or gamepad needs no pedals on the screen: they fade, and the gauges move into the corner. The
/// mouse or a finger brings them back.
/// </summary>
sealed class HandsWatcher : Component
{
    const float FadeTime = 0.25f;

    public CanvasGroup group = null!;
    public ControlUIManager hud = null!;
    bool keys;
    float shown = 1;

    protected override void OnEnabled() => Show(shown);

    protected override void OnFrame()
    {
        if (
            Keys.Throttle.Held
            || Keys.Brake.Held
            || Keys.SteerLeft.Held
            || Keys.SteerRight.Held
            || Input.PadWasLast
        )
            keys = true;
        else if (Input.MouseDelta.LengthSquared() > 4 || Input.Touches.Count > 0)
            keys = false;
        float goal = keys ? 0 : 1;
        if (shown == goal)
            return;
        shown = Maths.MoveTowards(shown, goal, Clock.RealDelta / FadeTime);
        Show(shown);
    }

    void Show(float part)
    {
        group.Alpha = part;
        // Pedals at the side push the gauges inwards.
        float room =
            hud.PedalsSideR.Active || hud.PedalsSideL.Active ? 530
            : hud.selectedSteering == 3 ? 0
            : 190;
        float eased = part * part * (3 - 2 * part) * room;
        RectArea right = hud.DashboardR.Get<RectArea>()!;
        right.Offset = right.Offset with { X = -28 - eased };
        RectArea left = hud.DashboardL.Get<RectArea>()!;
        left.Offset = left.Offset with { X = 28 + eased };
    }
}
