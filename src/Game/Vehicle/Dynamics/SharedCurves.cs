namespace Vostrane.Game;

/// <summary>
/// Curves that all vehicles share: how springs and dampers respond, and how winch ropes sag. Their inputs go from 0 to 1.
/// </summary>
public static class SharedCurves
{
    public static readonly Curve Linear = Curve.Linear(0, 0, 1, 1);
    public static readonly Curve Progressive = Curve.Through(
        (0, 0),
        (0.25f, 0.13f),
        (0.5f, 0.34f),
        (0.75f, 0.63f),
        (1, 1)
    );

    /// <summary>
    /// How far a half slack winch rope sags in metres, by position along it (0 to 1). A fully slack rope sags twice as far.
    /// </summary>
    public static readonly Curve WinchSlack = Curve.Through(
        (0, 0),
        (0.25f, 9),
        (0.5f, 12),
        (0.75f, 9),
        (1, 0)
    );
}
