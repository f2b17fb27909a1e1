namespace Vostrane.Game;

/// <summary>Characteristics over 0 to 1 that all vehicles' springs, dampers and ropes share.</summary>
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

    /// <summary>How ropes hang, in metres: half of that for each share by which they are too long.</summary>
    public static readonly Curve WinchSlack = Curve.Through(
        (0, 0),
        (0.25f, 9),
        (0.5f, 12),
        (0.75f, 9),
        (1, 0)
    );
}
