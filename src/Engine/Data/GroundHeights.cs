using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Vostrane.Engine;

/// <summary>A square grid of ground heights in metres, row by row from z = 0; x runs fastest.</summary>
public sealed class GroundHeights
{
    /// <summary>
    /// The number of neighbouring cells that methods such as <see cref="TopsFrom"/> handle in one call, with vector
    /// instructions.
    /// </summary>
    public const int AtOnce = 8;

    readonly float[] heights;

    /// <summary>Number of heights in a row, which is also the number of rows.</summary>
    public int Side { get; }

    /// <summary>Length of a stored row, including padding at its end. Heights in the padding have no meaning.</summary>
    public int Row { get; }

    /// <summary>Number of stored values, with the padding between rows.</summary>
    public int Length => heights.Length;

    public static int RowOf(int side) => side + 31 & ~31;

    /// <summary>Creates level ground.</summary>
    public GroundHeights(int side)
    {
        (Side, Row) = (side, RowOf(side));
        heights = new float[Row * side];
    }

    /// <summary>Creates ground from heights that are tightly packed, row by row.</summary>
    public GroundHeights(ReadOnlySpan<float> all, int side)
        : this(side)
    {
        if (all.Length < side * side)
            throw new ArgumentException($"{all.Length} heights are no square of {side}");
        Set(all);
    }

    /// <summary>Replaces all heights by tightly packed ones (no padding between the rows).</summary>
    public void Set(ReadOnlySpan<float> all)
    {
        for (int z = 0; z < Side; z++)
            all.Slice(z * Side, Side).CopyTo(heights.AsSpan(z * Row));
    }

    public GroundHeights Copy()
    {
        GroundHeights copy = new(Side);
        heights.CopyTo(copy.heights, 0);
        return copy;
    }

    /// <summary>The lowest height in metres, and how much higher the highest one is.</summary>
    public Vector2 Range
    {
        get
        {
            (float low, float high) = (float.MaxValue, float.MinValue);
            for (int z = 0; z < Side; z++)
                foreach (float height in heights.AsSpan(z * Row, Side))
                    (low, high) = (MathF.Min(low, height), MathF.Max(high, height));
            return new Vector2(low, high - low);
        }
    }

    public ref float this[int index]
    {
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        get => ref heights[index];
    }

    /// <summary>All heights tightly packed, row by row.</summary>
    public float[] ToArray()
    {
        float[] all = new float[Side * Side];
        for (int z = 0; z < Side; z++)
            heights.AsSpan(z * Row, Side).CopyTo(all.AsSpan(z * Side));
        return all;
    }

    /// <summary>Copies as many consecutive heights as the target has room for, starting at an index.</summary>
    public void Read(int first, Span<float> into) =>
        heights.AsSpan(first, into.Length).CopyTo(into);

    /// <summary>Height of a grid cell's highest corner.</summary>
    /// <param name="first">The index of the cell's corner with the smallest x and z.</param>
    public float Top(int first) =>
        MathF.Max(
            MathF.Max(this[first], this[first + 1]),
            MathF.Max(this[first + Row], this[first + Row + 1])
        );

    /// <summary>Heights of the highest corners of several neighbouring cells in a row, all of which must be on the grid.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public Vector256<float> TopsFrom(int first) =>
        Vector256.Max(HigherFrom(first), HigherFrom(first + Row));

    /// <summary>
    /// Compares each of eight neighbouring heights in a row with the one to its right, and returns the higher of the two.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    Vector256<float> HigherFrom(int first)
    {
        ref float here = ref MemoryMarshal.GetArrayDataReference(heights);
        return Vector256.Max(
            Vector256.LoadUnsafe(ref here, (nuint)first),
            Vector256.LoadUnsafe(ref here, (nuint)first + 1)
        );
    }
}
