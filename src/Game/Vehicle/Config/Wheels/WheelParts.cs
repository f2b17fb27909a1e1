namespace Vostrane.Game;

/// <summary>
/// The parts of an axle's wheels by catalogue number: rim with its variant, tyre and beadlock ring. The number -1 means "none
/// yet".
/// </summary>
public record struct WheelParts(int Rim, int Variant, int Tire, int Bead)
{
    public static readonly WheelParts None = new(-1, 0, -1, -1);
}
