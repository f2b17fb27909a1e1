namespace Vostrane.Bench;

/// <summary>What an ear gets out of a recording: its loudness, and a picture of its tones that can be compared.</summary>
static class Hearing
{
    /// <summary>Samples of one spectrum: 43 ms, about as long as an ear takes.</summary>
    const int Window = 2048;

    /// <summary>Bands from 40 Hz to 14 kHz, a third of an octave each.</summary>
    const int Bands = 26;
    const double Lowest = 40;
    static readonly double third = Math.Pow(2, 1 / 3.0);

    /// <summary>
    /// Mean loudness of each band in decibels, then by how much each one changes from moment to moment, which tells
    /// splashes and knocks from a steady hiss.
    /// </summary>
    public static float[] Spectrum(float[] sound)
    {
        int moments = sound.Length / Window;
        float[,] heard = new float[moments, Bands];
        Complex[] wave = new Complex[Window];
        for (int m = 0; m < moments; m++)
        {
            for (int i = 0; i < Window; i++)
                wave[i] = sound[m * Window + i] * (0.5 - 0.5 * Math.Cos(2 * Math.PI * i / Window));
            Transform(wave);
            for (int b = 0; b < Bands; b++)
            {
                int from = Math.Max(1, Bin(b - 0.5));
                int to = Math.Max(from + 1, Bin(b + 0.5));
                double power = 1e-9;
                for (int i = from; i < to; i++)
                    power += wave[i].Magnitude * wave[i].Magnitude;
                heard[m, b] = (float)(10 * Math.Log10(power));
            }
        }
        float[] features = new float[2 * Bands];
        for (int b = 0; b < Bands; b++)
        {
            float[] band = [.. Enumerable.Range(0, moments).Select(m => heard[m, b])];
            float mean = band.Average();
            features[b] = mean;
            features[Bands + b] = MathF.Sqrt(band.Average(v => (v - mean) * (v - mean)));
        }
        return features;

        static int Bin(double band) => (int)(Lowest * Math.Pow(third, band) * Window / Sound.Rate);
    }

    /// <summary>The same without its overall loudness, which says more about speed than about ground.</summary>
    public static float[] Tone(float[] sound)
    {
        float[] heard = Spectrum(sound);
        float mean = heard.AsSpan(0, Bands).ToArray().Average();
        for (int b = 0; b < Bands; b++)
            heard[b] -= mean;
        return heard;
    }

    /// <summary>Loudness in LU by the rules of broadcasting (ITU-R BS.1770): deep tones count less, high ones more.</summary>
    public static float Loudness(ReadOnlySpan<float> sound)
    {
        Filter head = new(
            1.53512485958697,
            -2.69169618940638,
            1.19839281085285,
            -1.69065929318241,
            0.73248077421585
        );
        Filter deep = new(1, -2, 1, -1.99004745483398, 0.99007225036621);
        double power = 0;
        foreach (float sample in sound)
        {
            double heard = deep.Next(head.Next(sample));
            power += heard * heard;
        }
        return (float)(10 * Math.Log10(power / sound.Length + 1e-12) - 0.691);
    }

    /// <summary>
    /// How much a recording resembles itself some time later, 0 to 1, at the worst lag from a number of seconds to half of
    /// its length.
    /// </summary>
    public static (float Alike, float Lag) Repetition(ReadOnlySpan<float> sound, float from)
    {
        // Engines idle below 3 kHz.
        const int thinned = 8;
        int count = sound.Length / thinned;
        int size = (int)BitOperations.RoundUpToPowerOf2((uint)count * 2);
        Complex[] wave = new Complex[size];
        double total = 0;
        for (int i = 0; i < count; i++)
        {
            float sum = 0;
            foreach (float sample in sound.Slice(i * thinned, thinned))
                sum += sample;
            wave[i] = sum;
            total += sum * sum;
        }
        Transform(wave);
        for (int i = 0; i < size; i++)
            wave[i] = wave[i].Magnitude * wave[i].Magnitude;
        Transform(wave);
        (float Alike, float Lag) worst = default;
        for (int lag = (int)(from * Sound.Rate / thinned); lag < count / 2; lag++)
        {
            // Less of the recording overlaps with itself at greater lags.
            double alike = wave[lag].Real / size / (total * (count - lag) / count);
            if (alike > worst.Alike)
                worst = ((float)alike, lag * (float)thinned / Sound.Rate);
        }
        return worst;
    }

    /// <summary>Fourier transform in place; the length is a power of two.</summary>
    static void Transform(Complex[] x)
    {
        int count = x.Length;
        for (int i = 1, j = 0; i < count; i++)
        {
            int bit = count >> 1;
            for (; (j & bit) != 0; bit >>= 1)
                j ^= bit;
            j ^= bit;
            if (i < j)
                (x[i], x[j]) = (x[j], x[i]);
        }
        for (int length = 2; length <= count; length *= 2)
        {
            int half = length / 2;
            Complex[] turns = new Complex[half];
            for (int k = 0; k < half; k++)
                turns[k] = Complex.FromPolarCoordinates(1, -2 * Math.PI * k / length);
            for (int start = 0; start < count; start += length)
            for (int k = 0; k < half; k++)
            {
                Complex even = x[start + k];
                Complex odd = x[start + k + half] * turns[k];
                (x[start + k], x[start + k + half]) = (even + odd, even - odd);
            }
        }
    }

    /// <summary>A filter of second order.</summary>
    struct Filter(double b0, double b1, double b2, double a1, double a2)
    {
        double x1,
            x2,
            y1,
            y2;

        public double Next(double x)
        {
            double y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
            (x2, x1, y2, y1) = (x1, x, y1, y);
            return y;
        }
    }
}
