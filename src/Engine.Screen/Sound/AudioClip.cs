using NVorbis;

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

    public AudioClip(float[] samples, int channels = 1, int rate = Sound.Rate)
    {
        if (channels is not (1 or 2) || rate <= 0)
            throw new ArgumentException("a sound has one or two channels and a rate above 0");
        (Samples, Channels, Rate) = (samples, channels, rate);
    }

    /// <summary>Reads an Ogg Vorbis file.</summary>
    public static AudioClip Read(string file)
    {
        using VorbisReader reader = new(file);
        List<float[]> parts = [];
        float[] buffer = new float[reader.Channels * 32768];
        for (int read; (read = reader.ReadSamples(buffer, 0, buffer.Length)) > 0; )
            parts.Add(buffer[..read]);
        float[] samples = new float[parts.Sum(p => p.Length)];
        int at = 0;
        foreach (float[] part in parts)
        {
            part.CopyTo(samples, at);
            at += part.Length;
        }
        return new AudioClip(samples, reader.Channels, reader.SampleRate)
        {
            Name = System.IO.Path.GetFileNameWithoutExtension(file),
        };
    }

    /// <summary>Lets <c>Resources.Load&lt;AudioClip&gt;</c> answer with sounds.</summary>
    public static void Install() =>
        Resources.Register(static path =>
            Resources.FileOf(path, ".ogg") is { } file ? Read(file) : null
        );
}
