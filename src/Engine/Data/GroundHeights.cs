using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Vostrane.Engine;

/// <summary>A square grid of ground heights in metres, row by row from z = 0; x runs fastest.</summary>
public sealed class GroundHeights
{
    /// <summary>Cells that SIMD code handles together.</summary>
    public const int AtOnce = 8;

    readonly float[] heights;

    /// <summary>Heights in a row, and rows.</summary>
    public int Side { get; }

    /// <summary>Steps from one row's first height to the next one's. The few heights between rows mean nothing.</summary>
    public int Row { get; }

    /// <summary>Number of stored values, with the padding between rows.</summary>
    public int Length => heights.Length;

    public static int RowOf(int side) => side + 31 & ~31;

    /// <summary>Level ground.</summary>
    public GroundHeights(int side)
    {
        (Side, Row) = (side, RowOf(side));
        heights = new float[Row * side];
    }

    /// <summary>Takes heights row by row, with nothing between.</summary>
    public GroundHeights(ReadOnlySpan<float> all, int side)
        : this(side)
    {
        if (all.Length < side * side)
            throw new ArgumentException($"{all.Length} heights are no square of {side}");
        Set(all);
    }

    /// <summary>Replaces all heights by others without anything between the rows.</summary>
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

    /// <summary>The lowest height in metres, and the difference to the highest.</summary>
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

    /// <summary>Row by row, with nothing between.</summary>
    public float[] ToArray()
    {
        float[] all = new float[Side * Side];
        for (int z = 0; z < Side; z++)
            heights.AsSpan(z * Row, Side).CopyTo(all.AsSpan(z * Side));
        return all;
    }

    /// <summary>Copies a stretch of heights.</summary>
    public void Read(int first, Span<float> into) =>
        heights.AsSpan(first, into.Length).CopyTo(into);

    /// <summary>The highest corner of a cell.</summary>
    public float Top(int first) =>
        MathF.Max(
            MathF.Max(this[first], this[first + 1]),
            MathF.Max(this[first + Row], this[first + Row + 1])
        );

    /// <summary>The highest corners of cells in a row, all of which must be on the grid.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public Vector256<float> TopsFrom(int first) =>
        Vector256.Max(HigherFrom(first), HigherFrom(first + Row));

    /// <summary>The higher one of each height and its right neighbour.</summary>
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
