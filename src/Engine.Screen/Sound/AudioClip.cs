using System.Buffers.Binary;
using NVorbis;

namespace Vostrane.Engine;

/// <summary>A sound, ready to be played by any number of sources. One from a file is unpacked when it is first heard.</summary>
public sealed class AudioClip : Asset
{
    readonly Lazy<Task<float[]>> unpacked;

    /// <summary>Values of -1 to 1; with two channels left and right take turns. Waits until they are unpacked.</summary>
    public float[] Samples => unpacked.Value.Result;

    public int Channels { get; }

    /// <summary>Samples a second for each channel.</summary>
    public int Rate { get; }

    /// <summary>Samples of each channel.</summary>
    public int Frames { get; }

    /// <summary>Seconds.</summary>
    public float Length => Frames / (float)Rate;

    public AudioClip(float[] samples, int channels = 1, int rate = Sound.Rate)
        : this(
            samples.Length / Math.Max(1, channels),
            channels,
            rate,
            new(Task.FromResult(samples))
        ) { }

    AudioClip(int frames, int channels, int rate, Lazy<Task<float[]>> samples)
    {
        if (channels is not (1 or 2) || rate <= 0)
            throw new ArgumentException("a sound has one or two channels and a rate above 0");
        (Frames, Channels, Rate, unpacked) = (frames, channels, rate, samples);
    }

    /// <summary>Whether it can be played at once; if not, it is being unpacked from now on.</summary>
    internal bool IsReady => unpacked.Value.IsCompleted;

    /// <summary>Reads what an Ogg Vorbis file says of itself; its samples come later.</summary>
    public static AudioClip Read(string file)
    {
        byte[] data = File.ReadAllBytes(file);
        int last = data.AsSpan().LastIndexOf("OggS"u8);
        if (data.Length < 58 || last < 0 || !data.AsSpan(29, 6).SequenceEqual("vorbis"u8))
            throw new InvalidDataException("it is no Ogg Vorbis file");
        int channels = data[39];
        int rate = BinaryPrimitives.ReadInt32LittleEndian(data.AsSpan(40));
        int frames = (int)
            Math.Clamp(BinaryPrimitives.ReadInt64LittleEndian(data.AsSpan(last + 6)), 0, 1 << 26);
        return new AudioClip(
            frames,
            channels,
            rate,
            new(() => Task.Run(() => Unpack(file, data, frames * channels)))
        )
        {
            Name = System.IO.Path.GetFileNameWithoutExtension(file),
        };
    }

    /// <summary>A file damaged half-way is silent from there on.</summary>
    static float[] Unpack(string file, byte[] data, int length)
    {
        float[] samples = new float[length];
        try
        {
            using VorbisReader reader = new(new MemoryStream(data));
            int at = 0;
            for (int read; (read = reader.ReadSamples(samples, at, length - at)) > 0; )
                at += read;
        }
        catch (Exception e)
        {
            Log.Error($"{file} is damaged: {e.Message}");
        }
        return samples;
    }

    /// <summary>Lets <c>Resources.Load&lt;AudioClip&gt;</c> answer with sounds.</summary>
    public static void Install() =>
        Resources.Register(static path =>
            Resources.FileOf(path, ".ogg") is { } file ? Read(file) : null
        );
}
