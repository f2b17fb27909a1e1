namespace Vostrane.Engine;

/// <summary>Maps the columns or rows of the full picture to a frame's samples.</summary>
sealed class SamplePlaces
{
    /// <summary>The last sample before each, and the share that the next one has in it: edges between them stay sharp.</summary>
    public int[] First { get; private set; } = [];
    public float[] Part { get; private set; } = [];

    /// <summary>The nearest sample, and how much it tells by being near.</summary>
    public int[] Nearest { get; private set; } = [];
    public float[] Tells { get; private set; } = [];

    /// <summary>
    /// Calculates the places for this many columns or rows of the full picture. Shift is the camera's, in halves of the
    /// picture.
    /// </summary>
    public void Find(int full, int samples, float shift)
    {
        if (First.Length != full)
        {
            (First, Nearest) = (new int[full], new int[full]);
            (Part, Tells) = (new float[full], new float[full]);
        }
        for (int i = 0; i < full; i++)
        {
            float at = ((i + 0.5f) / full + shift / 2) * samples - 0.5f;
            First[i] = Math.Clamp((int)at, 0, Math.Max(samples - 2, 0));
            Part[i] = Math.Clamp((at - First[i]) * 1.2f - 0.1f, 0, 1);
            Nearest[i] = Math.Clamp((int)(at + 0.5f), 0, samples - 1);
            float apart = (at - Nearest[i]) * full / samples;
            Tells[i] = MathF.Pow(2, -3 * apart * apart);
        }
    }
}
