/*
 * Mixes, for each point, the slopes at the four corners of its cell, which a shuffled table picks
 * from eight directions. The fixed seed gives the same pattern on each run, repeating every 256
 * cells along both axes.
 */
namespace Vostrane.Engine;

/// <summary>Perlin noise: a smooth random pattern in two dimensions, with values of about 0 to 1.</summary>
public static class Noise
{
    static readonly byte[] order = Shuffle();

    static byte[] Shuffle()
    {
        byte[] table = [.. Enumerable.Range(0, 256).Select(i => (byte)i)];
        new Random(256).Shuffle(table);
        // The table is doubled because an entry plus a cell number plus 1 can reach 511.
        return [.. table, .. table];
    }

    public static float Perlin(float x, float y)
    {
        // Floor, unlike a plain cast, keeps u within the cell for negative x: -0.25 gives cell -1
        // and u 0.75.
        int cellX = (int)MathF.Floor(x);
        int cellY = (int)MathF.Floor(y);
        float u = x - cellX;
        float v = y - cellY;
        int a = order[cellX & 255] + (cellY & 255);
        int b = order[(cellX + 1) & 255] + (cellY & 255);
        float low = Blend(Slope(order[a & 511], u, v), Slope(order[b & 511], u - 1, v), Ease(u));
        float high = Blend(
            Slope(order[(a + 1) & 511], u, v - 1),
            Slope(order[(b + 1) & 511], u - 1, v - 1),
            Ease(u)
        );
        return 0.5f + 0.5f * Blend(low, high, Ease(v));

        // Flat at 0 and 1, so neighbouring cells join without a crease.
        static float Ease(float t) => t * t * t * (t * (t * 6 - 15) + 10);
        static float Blend(float a, float b, float t) => a + (b - a) * t;
        static float Slope(int hash, float x, float y) =>
            (hash & 7) switch
            {
                0 => x + y,
                1 => x - y,
                2 => -x + y,
                3 => -x - y,
                4 => x * 1.4142f,
                5 => -x * 1.4142f,
                6 => y * 1.4142f,
                _ => -y * 1.4142f,
            };
    }
}
