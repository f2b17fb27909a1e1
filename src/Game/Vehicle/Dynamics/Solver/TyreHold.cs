namespace Vostrane.Game;

/// <summary>How a tyre grips the ground that it stands on.</summary>
/// <param name="Ahead">Forward grip; 1 is standard.</param>
/// <param name="Aside">Sideways grip; 1 is standard.</param>
/// <param name="SideStiffness">How quickly sideways grip builds up when the tyre is pushed aside.</param>
/// <param name="CircleStrength">How much grip a tyre that slides in one direction loses in the other, 0 to 1.</param>
/// <param name="Hardness">How hard the ground pushes a sunken wheel out, 0 to 1.</param>
/// <param name="Settling">
/// Fraction of the remaining height to the ground's level that the wheel moves in a physics step; 1 on hard ground.
/// </param>
/// <param name="HeatsUp">Whether the tyre grips more once it slides, as on asphalt.</param>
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
    /// <summary>A standard tyre on a road, used until the ground under the wheel has been checked for the first time.</summary>
    public static TyreHold Usual => new(FrictionPresets.Default, 1, 1, 1, 1, 1.4f, 1, 1, false);
}
