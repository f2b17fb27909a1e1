using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;
using System.Runtime.Intrinsics.X86;
using Floats = System.Runtime.Intrinsics.Vector256<float>;
using Pixels = System.Runtime.Intrinsics.Vector256<uint>;

namespace Vostrane.Engine;

/// <summary>The colours of eight pixels, computed together. Channels run from 0 to 255, or are fractions of that.</summary>
readonly struct Rgb(Floats r, Floats g, Floats b)
{
    public Floats R { get; } = r;
    public Floats G { get; } = g;
    public Floats B { get; } = b;

    public static Rgb White
    {
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        get => new(Vector256.Create(255f), Vector256.Create(255f), Vector256.Create(255f));
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Rgb Of(Pixels packed) =>
        new(Byte(packed), Byte(packed >>> 8), Byte(packed >>> 16));

    /// <summary>The lowest byte of each of the eight pixels, as a number.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Floats Byte(Pixels packed) => Number(packed & Vector256.Create(255u));

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Floats Number(Pixels small) => Vector256.ConvertToSingle(small.AsInt32());

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Rgb Sum(Pixels p, Pixels q, Pixels s, Pixels t)
    {
        // Two colour channels are added at once: each has 16 bits, which is enough for the sum of four bytes.
        Pixels two = Vector256.Create(0x00FF00FFu);
        Pixels even = (p & two) + (q & two) + (s & two) + (t & two);
        Pixels odd = ((p >>> 8) & two) + ((q >>> 8) & two) + ((s >>> 8) & two) + ((t >>> 8) & two);
        Pixels low = Vector256.Create(0xFFFFu);
        return new Rgb(Number(even & low), Number(odd & low), Number(even >>> 16));
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public Pixels Pack(Floats alpha) =>
        Rounded(R) | (Rounded(G) << 8) | (Rounded(B) << 16) | (Rounded(alpha) << 24);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Pixels Rounded(Floats c) =>
        Vector256
            .ConvertToInt32Native(
                Within(c, Floats.Zero, Vector256.Create(255f)) + Vector256.Create(0.5f)
            )
            .AsUInt32();

    /// <summary>Clamps each value between <c>least</c> and <c>most</c>; NaN becomes <c>least</c>.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Floats Within(Floats c, Floats least, Floats most) =>
        Avx.Min(Avx.Max(c, least), most);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public Rgb Within(Rgb least, Rgb most) =>
        new(Within(R, least.R, most.R), Within(G, least.G, most.G), Within(B, least.B, most.B));

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Rgb operator +(Rgb p, Rgb q) => new(p.R + q.R, p.G + q.G, p.B + q.B);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Rgb operator +(Rgb p, Floats c) => new(p.R + c, p.G + c, p.B + c);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Rgb operator -(Rgb p, Rgb q) => new(p.R - q.R, p.G - q.G, p.B - q.B);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Rgb operator *(Rgb p, Rgb q) => new(p.R * q.R, p.G * q.G, p.B * q.B);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Rgb operator *(Rgb p, Floats part) => new(p.R * part, p.G * part, p.B * part);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Rgb Mix(Rgb p, Rgb q, Floats part) =>
        new(
            Vector256.MultiplyAddEstimate(q.R - p.R, part, p.R),
            Vector256.MultiplyAddEstimate(q.G - p.G, part, p.G),
            Vector256.MultiplyAddEstimate(q.B - p.B, part, p.B)
        );

    /// <summary>Sum of the three channels' absolute values, as a measure of how much two colours differ.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public Floats Size() => Vector256.Abs(R) + Vector256.Abs(G) + Vector256.Abs(B);

    /// <summary>Brightness of the pixels: the sum of their channels, with a weight for each.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public Floats Sum(float red, float green, float blue) => R * red + G * green + B * blue;
}
