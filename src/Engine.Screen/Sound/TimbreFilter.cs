using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Applies a <see cref="Timbre"/> to stereo samples, block after block.</summary>
sealed class TimbreFilter
{
    readonly Section[] sections = [new(), new(), new(), new()];

    public void Begin(Timbre timbre)
    {
        sections[0].Peak(timbre.Boom);
        sections[1].Peak(timbre.Ring);
        sections[2].LowPass(timbre.Treble);
        sections[3].Peak(timbre.Depth);
    }

    public void Apply(Span<float> stereo)
    {
        foreach (Section section in sections)
            section.Apply(stereo);
    }

    /// <summary>A second-order filter, with the earlier samples that it needs.</summary>
    sealed class Section
    {
        (float B0, float B1, float B2, float A1, float A2) c;
        Vector2 first;
        Vector2 second;

        /// <summary>Sets the filter up to raise or lower the tones around a frequency.</summary>
        /// <param name="peak">
        /// The frequency in hertz (X), the change in decibels (Y), and how narrow the range of tones is (Z).
        /// </param>
        public void Peak(Vector3 peak)
        {
            float gain = MathF.Pow(10, peak.Y / 40);
            float turn = MathF.Tau * peak.X / Sound.Rate;
            float wide = MathF.Sin(turn) / (2 * MathF.Max(0.1f, peak.Z));
            float cos = -2 * MathF.Cos(turn);
            Set(1 + wide * gain, cos, 1 - wide * gain, 1 + wide / gain, cos, 1 - wide / gain);
        }

        public void LowPass(float cutoff)
        {
            float turn = MathF.Tau * MathF.Min(cutoff, 0.45f * Sound.Rate) / Sound.Rate;
            float wide = MathF.Sin(turn) / 1.2f;
            float cos = MathF.Cos(turn);
            Set((1 - cos) / 2, 1 - cos, (1 - cos) / 2, 1 + wide, -2 * cos, 1 - wide);
        }

        void Set(float b0, float b1, float b2, float a0, float a1, float a2)
        {
            c = (b0 / a0, b1 / a0, b2 / a0, a1 / a0, a2 / a0);
            first = second = Vector2.Zero;
        }

        public void Apply(Span<float> stereo)
        {
            for (int i = 0; i + 1 < stereo.Length; i += 2)
            {
                Vector2 x = new(stereo[i], stereo[i + 1]);
                Vector2 y = c.B0 * x + first;
                first = c.B1 * x - c.A1 * y + second;
                second = c.B2 * x - c.A2 * y;
                (stereo[i], stereo[i + 1]) = (y.X, y.Y);
            }
        }
    }
}
