namespace Vostrane.Engine;

/// <summary>Maps each column or row of the full-size image to the samples of a frame, which may have fewer pixels.</summary>
sealed class SamplePlaces
{
    /// <summary>
    /// The frame may have fewer columns and rows than the full-size image. For each of the image's, this is the index of the
    /// frame's column or row just before it. <see cref="Part"/> is how much of the frame's next one is blended in, from 0 to
    /// 1; it changes more steeply than linearly, to keep edges sharp.
    /// </summary>
    public int[] First { get; private set; } = [];
    public float[] Part { get; private set; } = [];

    /// <summary>
    /// For each column or row, the nearest sample. The next array holds that sample's weight, which is higher the nearer it
    /// is.
    /// </summary>
    public int[] Nearest { get; private set; } = [];
    public float[] Tells { get; private set; } = [];

    /// <summary>
    /// Calculates the mapping for this many columns or rows of the full-size image. <c>shift</c> is the camera's offset in
    /// this frame; 1 stands for half the image's width or height.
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
