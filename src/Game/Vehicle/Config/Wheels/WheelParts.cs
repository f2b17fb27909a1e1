namespace Vostrane.Game;

/// <summary>The rim, its variant, the tyre and the beadlock ring of an axle's wheels, by catalogue number; -1 is none yet.</summary>
public record struct WheelParts(int Rim, int Variant, int Tire, int Bead)
{
    public static readonly WheelParts None = new(-1, 0, -1, -1);
}
