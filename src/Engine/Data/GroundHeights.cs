using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Vostrane.Engine;

/// <summary>
/// A square grid of ground heights in metres, row by row from z = 0, x runs fastest. Each takes two bytes, as in a level's file,
/// until it changes: then a part of its row gets numbers that are fine enough for what wheels press in.
/// </summary>
public sealed unsafe class GroundHeights
{
    /// <summary>Cells that are looked at together.</summary>
    public const int AtOnce = 8;

    /// <summary>Heights in a part, as a power of two.</summary>
    const int Part = 7;
    const int InPart = (1 << Part) - 1;

    /// <summary>Parts that wait for the next who digs: steps of the physics must not ask for memory.</summary>
    const int Ready = 256;

    readonly Stack<float[]> spare = [];

    /// <summary>A file's steps up from the lowest height. None where all parts are fine from the start, or a texture has them.</summary>
    ushort[] steps;

    /// <summary>Where a texture has them, and what keeps them there.</summary>
    ushort* shared;
    object? keeper;

    readonly float lowest;
    readonly float step;
    readonly float[]?[] fine;

    /// <summary>Heights in a row, and rows.</summary>
    public int Side { get; }

    /// <summary>From one row's first height to the next one's: as far apart as a texture's rows lie in memory.</summary>
    public int Row { get; }

    /// <summary>Heights with those between rows that mean nothing.</summary>
    public int Length { get; }

    public static int RowOf(int side) => side + 31 & ~31;

    /// <summary>Takes steps whose rows lie as far apart as here.</summary>
    public GroundHeights(ushort[] steps, int side, float lowest, float step)
    {
        (Side, Row, Length) = (side, RowOf(side), RowOf(side) * side);
        if (steps.Length != Length)
            throw new ArgumentException($"{steps.Length} heights are no square of {side}");
        (this.steps, this.lowest, this.step) = (steps, lowest, step);
        fine = new float[(Length >> Part) + 1][];
    }

    /// <summary>Level ground.</summary>
    public GroundHeights(int side)
        : this(new ushort[RowOf(side) * side], side, 0, 0) { }

    /// <summary>Takes them row by row, with nothing between.</summary>
    public GroundHeights(ReadOnlySpan<float> heights, int side)
    {
        if (heights.Length < side * side)
            throw new ArgumentException($"{heights.Length} heights are no square of {side}");
        steps = [];
        (Side, Row, Length) = (side, RowOf(side), RowOf(side) * side);
        fine = new float[(Length >> Part) + 1][];
        Set(heights);
    }

    /// <summary>Replaces all.</summary>
    public void Set(ReadOnlySpan<float> heights)
    {
        for (int i = 0; i < fine.Length; i++)
            fine[i] ??= new float[InPart + 1];
        for (int z = 0; z < Side; z++)
        for (int x = 0; x < Side; x++)
            this[z * Row + x] = heights[z * Side + x];
    }

    /// <summary>Nobody has changed one yet, and they aren't all the same.</summary>
    public bool AreAsInFile => step > 0 && Array.TrueForAll(fine, static part => part is null);

    /// <summary>As the file has them.</summary>
    public ReadOnlySpan<ushort> Steps => MemoryMarshal.CreateReadOnlySpan(ref First, Length);

    /// <summary>Metres up to the lowest step, and from there to the highest.</summary>
    public Vector2 Range => new(lowest, step * ushort.MaxValue);

    /// <summary>
    /// A texture has the same steps: they are read there from now on. Whoever digs may change those that he has made fine. Own ones
    /// stay until <see cref="LetGo"/>, as somebody may be reading them.
    /// </summary>
    public void Share(ushort* shared, object keeper)
    {
        this.shared = shared;
        this.keeper = keeper;
    }

    /// <summary>The steps that a texture has too are no longer needed here.</summary>
    public void LetGo()
    {
        if (shared != null)
            steps = [];
    }

    ref ushort First
    {
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        get => ref (shared != null ? ref *shared : ref MemoryMarshal.GetArrayDataReference(steps));
    }

    public float this[int index]
    {
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        get =>
            fine[index >> Part] is { } part
                ? part[index & InPart]
                : lowest + Unsafe.Add(ref First, index) * step;
        set => (fine[index >> Part] ??= Refine(index >> Part))[index & InPart] = value;
    }

    /// <summary>Changes the land itself, before anybody digs: a height that has two bytes goes to its nearest step.</summary>
    public void Shape(int index, float height)
    {
        if (step > 0 && shared == null && fine[index >> Part] is null)
            steps[index] = (ushort)
                Math.Clamp(MathF.Round((height - lowest) / step), 0, ushort.MaxValue);
        else
            this[index] = height;
    }

    /// <summary>Row by row, with nothing between.</summary>
    public float[] ToArray()
    {
        float[] all = new float[Side * Side];
        for (int z = 0; z < Side; z++)
            Read(z * Row, all.AsSpan(z * Side, Side));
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
                    InMetres(StepsFrom(first + i)).CopyTo(into[i..]);
                for (; i < count; i++)
                    into[i] = lowest + Unsafe.Add(ref First, first + i) * step;
            }
            into = into[count..];
            first += count;
        }
    }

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

    /// <summary>Of each height and its right neighbour the higher one.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    Vector256<float> HigherFrom(int first)
    {
        int last = first + AtOnce;
        float[]? part = fine[first >> Part];
        if (part is null && fine[last >> Part] is null)
            return InMetres(Vector128.Max(StepsFrom(first), StepsFrom(first + 1)));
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
    Vector128<ushort> StepsFrom(int first) => Vector128.LoadUnsafe(ref First, (nuint)first);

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
