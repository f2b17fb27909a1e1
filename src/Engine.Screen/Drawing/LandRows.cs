using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Vostrane.Engine;

/// <summary>
/// Reads ground heights for a whole row of points, all shifted by the same distance. The heights then lie side by side in
/// memory, so the processor handles eight at a time.
/// </summary>
readonly struct LandRows
{
    readonly GroundHeights heights;
    readonly int side;
    readonly float size;
    readonly int places;

    /// <summary>
    /// How many cells of the ground's height grid lie between two neighbouring points of a row. 0 if that isn't a whole
    /// number; then the height at each point is calculated separately.
    /// </summary>
    readonly int cells;

    /// <summary>
    /// Number of heights that <see cref="Read"/> copies from the ground's height grid for one row. This is more than the
    /// number of points if several cells lie between neighbouring points.
    /// </summary>
    public int Width { get; }

    public LandRows(GroundHeights heights, float size, int places)
    {
        side = heights.Side;
        (this.heights, this.size, this.places) = (heights, size, places);
        cells = (side - 1) % places == 0 ? (side - 1) / places : 0;
        Width = Math.Max(cells, 1) * places;
    }

    /// <summary>
    /// Finds a point's own height among all heights that were read for the row, which may be several for each point. Returns
    /// its index; "place" is the point's number in the row.
    /// </summary>
    public int IndexOf(int place) => place * Math.Max(cells, 1) + cells / 2;

    /// <summary>Reads the ground's heights along x, for a whole row of points.</summary>
    /// <param name="beside">The distance in metres by which all points are shifted along x.</param>
    /// <param name="z">The row's position along z.</param>
    /// <param name="into">Receives the heights.</param>
    /// <param name="beyond">The height to use beyond the level's border; null to use the ground's height at the border.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Read(float beside, float z, Span<float> into, float? beyond = null)
    {
        float cell = size / (side - 1);
        Land land = new(heights, cell);
        if (cells == 0)
        {
            for (int i = 0; i < into.Length; i++)
            {
                float x = (i + 0.5f) * size / places + beside;
                into[i] = beyond is { } given && (x < 0 || x > size) ? given : land.HeightAt(x, z);
            }
            return;
        }
        float way = beside / cell + (cells % 2 == 0 ? 0 : 0.5f);
        int columns = (int)MathF.Floor(way);
        float u = way - columns;
        float down = Math.Clamp(z / cell, 0, side - 1);
        int row = Math.Min((int)down, side - 2);
        float v = down - row;
        int first = Math.Clamp(-columns, 0, Width);
        int end = Math.Clamp(side - 1 - columns, first, Width);
        into[..first].Fill(beyond ?? land.HeightAt(0, z));
        into[end..].Fill(beyond ?? land.HeightAt(size, z));
        if (first == end)
            return;

        // How much each of a ground cell's four corners contributes to the height between them. Neighbouring cells are
        // divided into triangles along different diagonals, so two sets of weights alternate.
        float near = MathF.Max(1 - u - v, 0);
        float far = MathF.Max(u + v - 1, 0);
        Vector128<float> whole = Vector128.Create(near, u - far, v - far, far);
        Vector128<float> across = Vector128.Create(
            1 - MathF.Max(u, v),
            MathF.Max(u - v, 0),
            MathF.Max(v - u, 0),
            MathF.Min(u, v)
        );
        (Vector128<float> odd, Vector128<float> even) = GroundCell.IsCutAcross(first + columns, row)
            ? (whole, across)
            : (across, whole);
        Vector256<float> w0 = InTurns(even[0], odd[0]);
        Vector256<float> w1 = InTurns(even[1], odd[1]);
        Vector256<float> w2 = InTurns(even[2], odd[2]);
        Vector256<float> w3 = InTurns(even[3], odd[3]);

        int count = end - first;
        Span<float> corners = stackalloc float[count + 1];
        Span<float> cornersBelow = stackalloc float[count + 1];
        heights.Read(row * heights.Row + first + columns, corners);
        heights.Read((row + 1) * heights.Row + first + columns, cornersBelow);
        ref float corner = ref MemoryMarshal.GetReference(corners);
        ref float below = ref MemoryMarshal.GetReference(cornersBelow);
        ref float result = ref MemoryMarshal.GetReference(into[first..]);
        int at = 0;
        for (; at + 8 <= count; at += 8)
        {
            nuint i = (nuint)at;
            Vector256<float> height =
                Vector256.LoadUnsafe(ref corner, i) * w0
                + Vector256.LoadUnsafe(ref corner, i + 1) * w1
                + Vector256.LoadUnsafe(ref below, i) * w2
                + Vector256.LoadUnsafe(ref below, i + 1) * w3;
            height.StoreUnsafe(ref result, i);
        }
        for (; at < count; at++)
        {
            Vector128<float> around = Vector128.Create(
                corners[at],
                corners[at + 1],
                cornersBelow[at],
                cornersBelow[at + 1]
            );
            Unsafe.Add(ref result, at) = Vector128.Dot(around, at % 2 == 0 ? even : odd);
        }
    }

    static Vector256<float> InTurns(float even, float odd) =>
        Vector256.Create(even, odd, even, odd, even, odd, even, odd);
}
