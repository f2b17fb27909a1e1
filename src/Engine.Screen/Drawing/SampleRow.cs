using System.Numerics;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using Floats = System.Runtime.Intrinsics.Vector256<float>;
using Pixels = System.Runtime.Intrinsics.Vector256<uint>;

namespace Vostrane.Engine;

/// <summary>
/// Pixels ("samples") of the frame row that a thread is working on, with the rows beside it and what is computed for them.
/// </summary>
sealed unsafe class SampleRow
{
    /// <summary>Spare values before and after each row: eight, as many as are processed at once.</summary>
    const int Margin = 8;

    const int Rows = 12;

    /// <summary>The depth that one unit of a 24-bit depth buffer stands for.</summary>
    public const float DepthPart = 1f / 0xFFFFFF;

    /// <summary>
    /// Memory for all values of this class: twelve rows, one after the other. The properties below, from Here to GlowBlue,
    /// point to the rows.
    /// </summary>
    readonly uint[] room;
    readonly uint* first;
    readonly int length;

    public int Width { get; }

    public SampleRow(int width)
    {
        Width = width;
        length = width + 2 * Margin;
        room = GC.AllocateArray<uint>(length * Rows, pinned: true);
        first = (uint*)Marshal.UnsafeAddrOfPinnedArrayElement(room, Margin);
    }

    /// <summary>Colours of the current row. The next values are the rows below and above it.</summary>
    public uint* Here => first;
    public uint* Below => first + length;
    public uint* Above => first + 2 * length;

    /// <summary>
    /// Depth of each pixel, 0 to 1: the nearest of the nine around it, so that the edges of objects in front move with them.
    /// </summary>
    public float* Depth => (float*)first + 3 * length;

    /// <summary>Motion of each pixel: the offset to the same point in the last frame, in pixels of the full-size image.</summary>
    public float* WayX => (float*)first + 4 * length;
    public float* WayY => (float*)first + 5 * length;

    /// <summary>
    /// Colour of each pixel after effects such as bloom and contrast are applied. Least and Most are the lowest and the
    /// highest colour among the pixels around it.
    /// </summary>
    public uint* Own => first + 6 * length;
    public uint* Least => first + 7 * length;
    public uint* Most => first + 8 * length;

    /// <summary>Red part of the bloom along the row, at an eighth of its resolution. Green and blue follow.</summary>
    public float* GlowRed => (float*)first + 9 * length;
    public float* GlowGreen => (float*)first + 10 * length;
    public float* GlowBlue => (float*)first + 11 * length;

    public void Read(DrawnTexture colours, DrawnTexture depths, int y)
    {
        ReadThree(depths, y);
        for (int x = 0; x < Width; x += Pixels.Count)
        {
            Pixels least = Vector256.Min(
                LeastOf(Here + x),
                Vector256.Min(LeastOf(Below + x), LeastOf(Above + x))
            );
            (Vector256.ConvertToSingle(least.AsInt32()) * DepthPart).Store(Depth + x);
        }
        ReadThree(colours, y);
    }

    /// <summary>For each of eight pixels, the lowest value among itself and its two neighbours in the row.</summary>
    static Pixels LeastOf(uint* row) =>
        Vector256.Min(
            Vector256.Load(row),
            Vector256.Min(Vector256.Load(row - 1), Vector256.Load(row + 1))
        );

    void ReadThree(DrawnTexture from, int y)
    {
        Read(from.Row(y), Here);
        Read(from.Row(Math.Max(y - 1, 0)), Below);
        Read(from.Row(Math.Min(y + 1, from.Height - 1)), Above);
    }

    /// <summary>Copies a row of pixels, and repeats its first and last pixel beyond its ends.</summary>
    void Read(uint* from, uint* to)
    {
        new ReadOnlySpan<uint>(from, Width).CopyTo(new Span<uint>(to, Width));
        (to[-1], to[Width]) = (from[0], from[Width - 1]);
    }

    /// <summary>Calculates the bloom for a row of the frame, by blending the two nearest rows of the smaller bloom image.</summary>
    /// <param name="glow">The bloom image.</param>
    /// <param name="y">The row of the frame.</param>
    public void ReadGlow(SceneGlow glow, int y)
    {
        float at = Math.Clamp((y + 0.5f) / SceneGlow.Side - 0.5f, 0, glow.Height - 1);
        ReadOnlySpan<Vector4> low = glow.Row((int)at);
        ReadOnlySpan<Vector4> high = glow.Row(Math.Min((int)at + 1, glow.Height - 1));
        for (int x = 0; x < glow.Width; x++)
        {
            Vector4 c = Vector4.Lerp(low[x], high[x], at - (int)at);
            (GlowRed[x], GlowGreen[x], GlowBlue[x]) = (c.X, c.Y, c.Z);
        }
    }
}
