using System.Buffers.Binary;
using NVorbis;

namespace Vostrane.Engine;

/// <summary>A sound, ready to be played by any number of sources. One from a file is unpacked when it is first heard.</summary>
public sealed class AudioClip : Asset
{
    /// <summary>The loudest sample. A level's sounds would take twice the memory as fractions.</summary>
    public const float Loudest = short.MaxValue;

    readonly Lazy<Task<short[]>> unpacked;

    /// <summary>With two channels left and right take turns. Waits until they are unpacked.</summary>
    public short[] Samples => unpacked.Value.Result;

    public int Channels { get; }

    /// <summary>Samples a second for each channel.</summary>
    public int Rate { get; }

    /// <summary>Samples of each channel.</summary>
    public int Frames { get; }

    /// <summary>Seconds.</summary>
    public float Length => Frames / (float)Rate;

    /// <summary>A sound of values from -1 to 1.</summary>
    public AudioClip(float[] samples, int channels = 1, int rate = Sound.Rate)
        : this(
            samples.Length / Math.Max(1, channels),
            channels,
            rate,
            new(Task.FromResult(Array.ConvertAll(samples, Whole)))
        ) { }

    AudioClip(int frames, int channels, int rate, Lazy<Task<short[]>> samples)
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

    static short Whole(float value) => (short)(Math.Clamp(value, -1, 1) * Loudest);

    /// <summary>A file damaged half-way is silent from there on.</summary>
    static short[] Unpack(string file, byte[] data, int length)
    {
        short[] samples = new short[length];
        float[] part = new float[8192];
        try
        {
            using VorbisReader reader = new(new MemoryStream(data));
            int at = 0;
            int read;
            while ((read = reader.ReadSamples(part, 0, Math.Min(part.Length, length - at))) > 0)
                for (int i = 0; i < read; i++)
                    samples[at++] = Whole(part[i]);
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
