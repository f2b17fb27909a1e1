using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Vostrane.Engine;

/// <summary>
/// A square grid of ground heights in metres, row by row from z = 0, x runs fastest. Each takes two bytes, as in a level's file,
/// until it changes: then a part of its row gets numbers that are fine enough for what wheels press in.
/// </summary>
public sealed class GroundHeights
{
    /// <summary>Cells that are looked at together.</summary>
    public const int AtOnce = 8;

    /// <summary>Heights in a part, as a power of two.</summary>
    const int Part = 7;
    const int InPart = (1 << Part) - 1;

    /// <summary>Parts that wait for the next who digs: steps of the physics must not ask for memory.</summary>
    const int Ready = 256;

    readonly Stack<float[]> spare = [];

    /// <summary>A file's steps up from the lowest height. None where all parts are fine from the start.</summary>
    readonly ushort[] steps;
    readonly float lowest;
    readonly float step;
    readonly float[]?[] fine;

    /// <summary>Heights in a row, and rows.</summary>
    public int Side { get; }

    public int Length { get; }

    public GroundHeights(ushort[] steps, int side, float lowest, float step)
    {
        if (steps.Length != side * side)
            throw new ArgumentException($"{steps.Length} heights are no square of {side}");
        (this.steps, this.lowest, this.step) = (steps, lowest, step);
        (Side, Length) = (side, steps.Length);
        fine = new float[(Length >> Part) + 1][];
    }

    /// <summary>Level ground.</summary>
    public GroundHeights(int side)
        : this(new ushort[side * side], side, 0, 0) { }

    public GroundHeights(ReadOnlySpan<float> heights, int side)
    {
        if (heights.Length < side * side)
            throw new ArgumentException($"{heights.Length} heights are no square of {side}");
        steps = [];
        (Side, Length) = (side, side * side);
        fine = new float[(Length >> Part) + 1][];
        Set(heights);
    }

    /// <summary>Replaces all.</summary>
    public void Set(ReadOnlySpan<float> heights)
    {
        for (int i = 0; i < fine.Length; i++)
        {
            int first = i << Part;
            heights[first..Math.Min(first + InPart + 1, Length)]
                .CopyTo(fine[i] ??= new float[InPart + 1]);
        }
    }

    public float this[int index]
    {
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        get =>
            fine[index >> Part] is { } part ? part[index & InPart] : lowest + steps[index] * step;
        set => (fine[index >> Part] ??= Refine(index >> Part))[index & InPart] = value;
    }

    public float[] ToArray()
    {
        float[] all = new float[Length];
        Read(0, all);
        return all;
    }

    /// <summary>A stretch of them.</summary>
    public void Read(int first, Span<float> into)
    {
        while (into.Length > 0)
        {
            int at = first & InPart;
            int count = Math.Min(into.Length, InPart + 1 - at);
            if (fine[first >> Part] is { } part)
                part.AsSpan(at, count).CopyTo(into);
            else
            {
                int i = 0;
                for (; i + AtOnce <= count; i += AtOnce)
                    InMetres(Steps(first + i)).CopyTo(into[i..]);
                for (; i < count; i++)
                    into[i] = lowest + steps[first + i] * step;
            }
            into = into[count..];
            first += count;
        }
    }

    /// <summary>The highest corner of a cell.</summary>
    public float Top(int first) =>
        MathF.Max(
            MathF.Max(this[first], this[first + 1]),
            MathF.Max(this[first + Side], this[first + Side + 1])
        );

    /// <summary>The highest corners of cells in a row, all of which must be on the grid.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public Vector256<float> TopsFrom(int first) =>
        Vector256.Max(HigherFrom(first), HigherFrom(first + Side));

    /// <summary>Of each height and its right neighbour the higher one.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    Vector256<float> HigherFrom(int first)
    {
        int last = first + AtOnce;
        float[]? part = fine[first >> Part];
        if (part is null && fine[last >> Part] is null)
            return InMetres(Vector128.Max(Steps(first), Steps(first + 1)));
        int at = first & InPart;
        if (part is null || at + AtOnce > InPart)
            return HigherAcross(first);
        ref float here = ref MemoryMarshal.GetArrayDataReference(part);
        return Vector256.Max(
            Vector256.LoadUnsafe(ref here, (nuint)at),
            Vector256.LoadUnsafe(ref here, (nuint)at + 1)
        );
    }

    /// <summary>The same where one part ends and the next begins.</summary>
    Vector256<float> HigherAcross(int first)
    {
        Span<float> here = stackalloc float[AtOnce + 1];
        Read(first, here);
        return Vector256.Max(Vector256.Create(here), Vector256.Create(here[1..]));
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    Vector128<ushort> Steps(int first) =>
        Vector128.LoadUnsafe(ref MemoryMarshal.GetArrayDataReference(steps), (nuint)first);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    Vector256<float> InMetres(Vector128<ushort> steps) =>
        Vector256.Create(lowest)
        + Vector256.ConvertToSingle(Vector256.WidenLower(steps.ToVector256Unsafe()).AsInt32())
            * step;

    /// <summary>To be called now and then where time doesn't matter.</summary>
    public void MakeReady()
    {
        while (spare.Count < Ready)
            spare.Push(new float[InPart + 1]);
    }

    float[] Refine(int number)
    {
        float[] part = spare.Count > 0 ? spare.Pop() : new float[InPart + 1];
        int first = number << Part;
        Read(first, part.AsSpan(0, Math.Min(part.Length, Length - first)));
        return part;
    }
}
