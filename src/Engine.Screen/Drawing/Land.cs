using System.Runtime.CompilerServices;

namespace Vostrane.Engine;

/// <summary>
/// The data needed to look up the ground's height. They are copied into one struct to be quick in loops over millions of
/// points.
/// </summary>
readonly struct Land(GroundHeights heights, float cell)
{
    readonly int side = heights.Side;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public float HeightAt(float x, float z)
    {
        x = Math.Clamp(x / cell, 0, side - 1);
        z = Math.Clamp(z / cell, 0, side - 1);
        int column = Math.Min((int)x, side - 2);
        int row = Math.Min((int)z, side - 2);
        (float u, float v) = (x - column, z - row);
        return GroundCell.Height(heights, column, row, u, v);
    }
}
