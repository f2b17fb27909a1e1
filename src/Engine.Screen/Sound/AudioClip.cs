namespace Vostrane.Engine;

/// <summary>A sound in memory, ready to be played by any number of sources.</summary>
public sealed class AudioClip : Asset
{
    /// <summary>Values of -1 to 1; with two channels left and right take turns.</summary>
    public float[] Samples { get; }

    public int Channels { get; }

    /// <summary>Samples a second for each channel.</summary>
    public int Rate { get; }

    /// <summary>Seconds.</summary>
    public float Length => Samples.Length / (float)(Channels * Rate);

    public AudioClip(float[] samples, int channels = 1, int rate = 48000) =>
        (Samples, Channels, Rate) = (samples, channels, rate);
}
