using System.Numerics;
using System.Runtime.Intrinsics;

namespace Vostrane.Engine;

/// <summary>How low a turned box reaches above each cell of a grid: on a slope far higher than its lowest corner.</summary>
readonly struct Underside
{
    /// <summary>How upright a box stands whose underside is looked at.</summary>
    const float Upright = 0.3f;

    readonly float lowest;

    // The height above the grid's first cell, and what it rises by from cell to cell along x and z.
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

    /// <summary>Above several cells in a row, given their places along x.</summary>
    public Vector256<float> Above(Vector256<float> x, int z) =>
        Vector256.Max(
            Vector256.Create(lowest),
            Vector256.Create(first) + x * east + Vector256.Create(z * north)
        );
}
