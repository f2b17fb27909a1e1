using System.Numerics;
using System.Runtime.Intrinsics;

namespace Vostrane.Engine;

/// <summary>
/// Height of a rotated box's underside above each cell of the ground. For a vehicle on a slope this is much more accurate
/// than its lowest corner.
/// </summary>
readonly struct Underside
{
    /// <summary>
    /// Smallest y component of a box's up axis at which its tilted underside is used. For a box that is tilted more, only its
    /// lowest corner counts.
    /// </summary>
    const float Upright = 0.3f;

    readonly float lowest;

    // The box's underside, treated as a sloping plane. "first" is its height above the first cell of the grid. From one cell
    // to the next it rises by "east" along x, and by "north" along z.
    readonly float first;
    readonly float east;
    readonly float north;

    public Underside(in Axes axes, Vector3 middle, Vector3 half, float lowest, Vector2 cell)
    {
        this.lowest = first = lowest;
        Vector3 up = axes.Y;
        if (up.Y <= Upright)
            return;
        (east, north) = (-up.X / up.Y * cell.X, -up.Z / up.Y * cell.Y);
        first =
            middle.Y
            - half.Y / up.Y
            + (0.5f - middle.X / cell.X) * east
            + (0.5f - middle.Z / cell.Y) * north
            - (MathF.Abs(east) + MathF.Abs(north)) / 2;
    }

    /// <summary>Height of the underside above several neighbouring cells.</summary>
    /// <param name="x">The cells' column numbers.</param>
    /// <param name="z">Their row number.</param>
    public Vector256<float> Above(Vector256<float> x, int z) =>
        Vector256.Max(
            Vector256.Create(lowest),
            Vector256.Create(first) + x * east + Vector256.Create(z * north)
        );
}
