using System.Numerics;
using System.Runtime.Intrinsics;
using Floats = System.Runtime.Intrinsics.Vector256<float>;
using Pixels = System.Runtime.Intrinsics.Vector256<uint>;

namespace Vostrane.Engine;

/// <summary>
/// Bloom, the glow of bright areas, at an eighth of the scene's size. The game calculates it on the processor, as bright.frag
/// and blur.frag do on a graphics card: with a software renderer, three small passes would make the driver's threads wait
/// longer than the work takes.
/// </summary>
sealed unsafe class SceneGlow
{
    /// <summary>Scene pixels along each edge of one bloom pixel: eight, as many as are processed at once.</summary>
    public const int Side = 8;

    /// <summary>
    /// The blur's weights: how much a pixel adds to the blurred one, by its distance of 0 to 7 pixels. They fall unevenly, so
    /// that the result is the same as that of the shader blur.frag, which reads between pixels.
    /// </summary>
    static readonly float[] tells = [0.2f, 0.11f, 0.13f, 0.041f, 0.069f, 0, 0.009f, 0.041f];

    Vector4[] colours = [];
    Vector4[] line = [];

    public int Width { get; private set; }
    public int Height { get; private set; }

    /// <summary>Colours of a row of the bloom image, from 0 to 255. Row 0 is the lowest.</summary>
    public ReadOnlySpan<Vector4> Row(int y) => colours.AsSpan(y * Width, Width);

    /// <summary>Calculates the bloom of a scene, which must be at least <see cref="Side"/> pixels wide.</summary>
    public void Make(DrawnTexture scene, float threshold)
    {
        (Width, Height) = ((scene.Width + Side - 1) / Side, (scene.Height + Side - 1) / Side);
        if (colours.Length != Width * Height)
            (colours, line) = (
                new Vector4[Width * Height],
                new Vector4[Math.Max(Width, Height) + 2 * tells.Length]
            );
        for (int y = 0; y < Height; y++)
        for (int x = 0; x < Width; x++)
            colours[y * Width + x] = Bright(scene, x, y, threshold);
        for (int y = 0; y < Height; y++)
            Blur(y * Width, 1, Width);
        for (int x = 0; x < Width; x++)
            Blur(x, Width, Height);
    }

    /// <summary>
    /// The average of the light above the threshold in a square of 8 x 8 scene pixels. Light that is brighter than white
    /// counts too.
    /// </summary>
    static Vector4 Bright(DrawnTexture scene, int x, int y, float threshold)
    {
        int column = Math.Min(x * Side, scene.Width - Side);
        Vector4 sum = default;
        for (int half = 0; half < Side; half += 4)
        {
            Pixels a = Row(half);
            Pixels b = Row(half + 1);
            Pixels c = Row(half + 2);
            Pixels d = Row(half + 3);
            Rgb colour = Rgb.Sum(a, b, c, d) * Vector256.Create(0.25f);
            Floats over = Vector256.ConvertToSingle(
                ((a >>> 24) + (b >>> 24) + (c >>> 24) + (d >>> 24)).AsInt32()
            );
            Floats top = Vector256.Max(Vector256.Max(colour.R, colour.G), colour.B);
            Floats above = Vector256.Max(top - Vector256.Create(255 * threshold), Floats.Zero);
            colour *= above * (0.35f / 255 / (1 - threshold)) + over * (0.4f / 255);
            sum += Mean(colour.R.GetLower(), colour.G.GetLower(), colour.B.GetLower());
            sum += Mean(colour.R.GetUpper(), colour.G.GetUpper(), colour.B.GetUpper());
        }
        return sum / 4;

        // Returns the average colour of four pixels. Each channel is limited to 255 (white), so that even a very bright small
        // object glows only so much.
        static Vector4 Mean(Vector128<float> r, Vector128<float> g, Vector128<float> b) =>
            Vector4.Min(
                new Vector4(Vector128.Sum(r), Vector128.Sum(g), Vector128.Sum(b), 0) / 4,
                new Vector4(255)
            );

        Pixels Row(int row) =>
            Vector256.Load(scene.Row(Math.Min(y * Side + row, scene.Height - 1)) + column);
    }

    /// <summary>Blurs one row or column of the bloom image.</summary>
    /// <param name="first">The index of its first pixel.</param>
    /// <param name="step">The distance in the array from one pixel to the next.</param>
    /// <param name="count">The number of pixels.</param>
    void Blur(int first, int step, int count)
    {
        int margin = tells.Length;
        for (int i = -margin; i < count + margin; i++)
            line[i + margin] = colours[first + Math.Clamp(i, 0, count - 1) * step];
        for (int i = 0; i < count; i++)
        {
            Vector4 sum = line[i + margin] * tells[0];
            for (int far = 1; far < tells.Length; far++)
                sum += (line[i + margin - far] + line[i + margin + far]) * tells[far];
            colours[first + i * step] = sum;
        }
    }
}
