namespace Vostrane.Game;

/// <summary>How a tyre holds on the ground below it.</summary>
/// <param name="Ahead">Grip along the tyre; 1 is usual.</param>
/// <param name="Aside">Grip across it.</param>
/// <param name="SideStiffness">How soon a tyre that is pushed aside finds that grip.</param>
/// <param name="CircleStrength">How much grip a tyre that slides one way loses the other way, 0 to 1.</param>
/// <param name="Hardness">How hard the ground pushes a sunken wheel out, 0 to 1.</param>
/// <param name="Settling">Part of the way to the ground's height that the wheel makes in a step; 1 on hard ground.</param>
/// <param name="HeatsUp">The tyre holds more once it slides, as on asphalt.</param>
public readonly record struct TyreHold(
    FrictionPreset Preset,
    float Ahead,
    float Aside,
    float SideStiffness,
    float CircleStrength,
    float CircleShape,
    float Hardness,
    float Settling,
    bool HeatsUp
)
{
    /// <summary>A usual tyre on a road, until the wheel has found its ground.</summary>
    public static TyreHold Usual => new(FrictionPresets.Default, 1, 1, 1, 1, 1.4f, 1, 1, false);
}
