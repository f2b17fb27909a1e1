using System.Numerics;
using System.Runtime.CompilerServices;

namespace Vostrane.Engine;

/// <summary>Reverb of the outdoors, as trees, walls and slopes send sound back: soft, dull, and different for each ear.</summary>
sealed class Echo
{
    /// <summary>
    /// Volume of the echo, as a fraction of the original sound's volume. <see cref="Again"/> is the fraction of each echo
    /// that is reflected once more.
    /// </summary>
    const float Share = 0.16f;
    const float Again = 0.56f;

    /// <summary>
    /// Strength of the low-pass filter that removes high tones from each reflection: the lower this value, from 0 to 1, the
    /// duller the echo. <see cref="Deep"/> is for the filter that removes low tones: the higher, the more it removes.
    /// </summary>
    const float Dull = 0.35f;
    const float Deep = 0.025f;

    /// <summary>
    /// A tiny value added to the echo, so that fading sound never becomes such small numbers that processors slow down.
    /// </summary>
    const float Speck = 1e-15f;

    /// <summary>
    /// Delays of four echoes in samples (32 to 93 ms), none a multiple of another. Those with even indices are heard at the
    /// left ear, the others at the right.
    /// </summary>
    static readonly int[] ways = [1553, 2371, 3253, 4457];

    /// <summary>
    /// The latest samples sent into the four delay lines, one in each component. The array is a ring buffer, whose length
    /// must be a power of two.
    /// </summary>
    readonly Vector4[] sent = new Vector4[8192];
    int now;
    Vector4 dull;
    Vector4 deep;

    public void Clear()
    {
        Array.Clear(sent);
        dull = deep = default;
    }

    /// <summary>
    /// Adds the echo to a block of stereo samples. Sounds without an echo, such as music, must be mixed in only afterwards.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void AddTo(Span<float> stereo)
    {
        Vector4[] past = sent;
        int mask = past.Length - 1;
        (int a, int b, int c, int d) = (now - ways[0], now - ways[1], now - ways[2], now - ways[3]);
        (int at, Vector4 soft, Vector4 low) = (now, dull, deep);
        for (int i = 0; i + 1 < stereo.Length; i += 2)
        {
            Vector4 back = new(
                past[a++ & mask].X,
                past[b++ & mask].Y,
                past[c++ & mask].Z,
                past[d++ & mask].W
            );
            soft += (back - soft) * Dull;
            Vector4 heard = new(stereo[i], stereo[i + 1], stereo[i], stereo[i + 1]);
            low += (heard - low) * Deep;
            stereo[i] += Share * (soft.X + soft.Z);
            stereo[i + 1] += Share * (soft.Y + soft.W);
            // Mix the four echoes for their next reflection: each delay line gets half of their sum, minus the echo of its
            // neighbour.
            float half = Vector4.Dot(soft, new Vector4(0.5f));
            Vector4 round = new Vector4(half) - new Vector4(soft.Y, soft.Z, soft.W, soft.X);
            past[at++ & mask] = heard - low + Again * round + new Vector4(Speck);
        }
        (now, dull, deep) = (at & mask, soft, low);
    }
}
