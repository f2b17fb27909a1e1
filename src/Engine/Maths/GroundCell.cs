using System.Runtime.CompilerServices;

namespace Vostrane.Engine;

/// <summary>
/// How each cell of the ground is divided into two triangles. Neighbouring cells use different diagonals. If all used the
/// same one, a rut would rise on one side of a truck and fall on the other, and pull it aside.
/// </summary>
public static class GroundCell
{
    /// <summary>
    /// Whether the diagonal that divides the cell runs from the corner with the smallest x and z to the opposite one.
    /// </summary>
    public static bool IsCutAcross(int column, int row) => ((column + row) & 1) == 1;

    /// <summary>
    /// Whether a point lies in the second of the cell's two triangles. Its place in the cell is u along x and v along z, each
    /// from 0 to 1. The second triangle is where u is greater than v or, in cells divided along the other diagonal, where u +
    /// v is greater than 1.
    /// </summary>
    public static bool IsFar(int column, int row, float u, float v) =>
        IsCutAcross(column, row) ? u > v : u + v > 1;

    /// <summary>The ground's height at a point in a cell, in the unit of the stored heights.</summary>
    /// <param name="u">The point's position in the cell along x, from 0 to 1.</param>
    /// <param name="v">The point's position in the cell along z, from 0 to 1.</param>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static float Height(GroundHeights heights, int column, int row, float u, float v)
    {
        int near = row * heights.Row + column;
        int far = near + heights.Row;
        (float first, float along, float across, float last) = (
            heights[near],
            heights[near + 1],
            heights[far],
            heights[far + 1]
        );
        if (IsCutAcross(column, row))
            return u > v
                ? first + u * (along - first) + v * (last - along)
                : first + v * (across - first) + u * (last - across);
        return u + v <= 1
            ? first + u * (along - first) + v * (across - first)
            : last + (1 - u) * (across - last) + (1 - v) * (along - last);
    }
}
