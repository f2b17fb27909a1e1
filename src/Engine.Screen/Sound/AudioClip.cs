using System.Buffers.Binary;
using NVorbis;

namespace Vostrane.Engine;

/// <summary>
/// A sound that any number of sources can play. A sound from a file is decoded when it is first played, a long one while it
/// plays.
/// </summary>
public sealed class AudioClip : Asset
{
    /// <summary>
    /// The value of the loudest possible sample. Samples are 16-bit numbers, as fractions would take twice the memory.
    /// </summary>
    public const float Loudest = short.MaxValue;

    /// <summary>Clips up to this length in seconds are decoded as a whole and kept in memory.</summary>
    const float Short = 20;

    /// <summary>
    /// The largest size in bytes of a page, one of the blocks that make up an Ogg file. The last page tells the clip's
    /// length, so this many bytes are read from the file's end.
    /// </summary>
    const int Page = 65307;

    /// <summary>
    /// Clips with at most this many samples are never freed once they are decoded. Short sounds, such as those of a crash,
    /// can then always start without a delay.
    /// </summary>
    const int Few = 1 << 16;

    /// <summary>Large clips from files that were played: their samples are freed when no source plays them any more.</summary>
    static readonly List<AudioClip> heard = [];

    Lazy<Task<short[]>> unpacked;
    string? file;
    readonly WeakReference<byte[]?> packed = new(null);

    /// <summary>The clip's samples, left and right in turn if it has two channels. Waits until they are decoded.</summary>
    public short[] Samples => unpacked.Value.Result;

    public int Channels { get; }

    /// <summary>Samples a second for each channel.</summary>
    public int Rate { get; }

    /// <summary>The number of samples in each channel.</summary>
    public int Frames { get; }

    /// <summary>Length of the clip in seconds.</summary>
    public float Length => Frames / (float)Rate;

    /// <summary>Creates a clip from samples between -1 and 1.</summary>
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

    /// <summary>Whether the clip is too long to be kept in memory: then each source that plays it opens a stream.</summary>
    internal bool IsLong => file is not null && Length > Short;

    /// <summary>
    /// The file of a long clip, read into memory but not decoded. All sources that play the clip at the same time share it.
    /// </summary>
    internal byte[] Packed
    {
        get
        {
            lock (packed)
            {
                if (!packed.TryGetTarget(out byte[]? bytes))
                    packed.SetTarget(bytes = File.ReadAllBytes(file!));
                return bytes;
            }
        }
    }

    /// <summary>Opens a stream for a long clip on another thread. Playing begins at <c>place</c>, a position in samples.</summary>
    internal Task<SampleStream> Open(int place) =>
        Task.Run(() => new SampleStream(this, file!, place));

    /// <summary>Whether the clip can be played at once; if not, decoding begins now.</summary>
    internal bool IsReady
    {
        get
        {
            if (!unpacked.IsValueCreated && Frames * Channels > Few)
                heard.Add(this);
            return unpacked.Value.IsCompleted;
        }
    }

    /// <summary>Begins to decode the clip, so that it is heard from its first moment.</summary>
    public void Prepare()
    {
        if (!IsLong)
            _ = IsReady;
    }

    /// <summary>Frees the samples of clips that aren't playing. When one is next played, its file is decoded again.</summary>
    internal static void Free(Predicate<AudioClip> isPlayed)
    {
        foreach (AudioClip clip in heard)
            if (!isPlayed(clip))
                clip.unpacked = Unpacking(clip.file!, clip.Frames * clip.Channels);
        heard.RemoveAll(static clip => !clip.unpacked.IsValueCreated);
    }

    /// <summary>Reads the header of an Ogg Vorbis file; the samples are decoded later.</summary>
    public static AudioClip Read(string file)
    {
        using FileStream stream = File.OpenRead(file);
        Span<byte> head = stackalloc byte[58];
        byte[] tail = new byte[Math.Min(stream.Length, Page)];
        int begun = stream.ReadAtLeast(head, head.Length, false);
        stream.Seek(-tail.Length, SeekOrigin.End);
        stream.ReadExactly(tail);
        int last = tail.AsSpan().LastIndexOf("OggS"u8);
        if (begun < head.Length || last < 0 || !head.Slice(29, 6).SequenceEqual("vorbis"u8))
            throw new InvalidDataException("it is no Ogg Vorbis file");
        int channels = head[39];
        int rate = BinaryPrimitives.ReadInt32LittleEndian(head[40..]);
        int frames = (int)
            Math.Clamp(BinaryPrimitives.ReadInt64LittleEndian(tail.AsSpan(last + 6)), 0, 1 << 26);
        return new AudioClip(frames, channels, rate, Unpacking(file, frames * channels))
        {
            Name = System.IO.Path.GetFileNameWithoutExtension(file),
            file = file,
        };
    }

    static Lazy<Task<short[]>> Unpacking(string file, int length) =>
        new(() => Task.Run(() => Unpack(file, length)));

    internal static short Whole(float value) => (short)(Math.Clamp(value, -1, 1) * Loudest);

    /// <summary>
    /// Decodes a sound file into an array of <c>length</c> samples. If the file is damaged half-way, the rest is silent.
    /// </summary>
    static short[] Unpack(string file, int length)
    {
        short[] samples = new short[length];
        float[] part = new float[8192];
        try
        {
            using VorbisReader reader = new(file);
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

    /// <summary>Registers the loader for <c>Resources.Load&lt;AudioClip&gt;</c>.</summary>
    public static void Install() =>
        Resources.Register(static path =>
            Resources.FileOf(path, ".ogg") is { } file ? Read(file) : null
        );
}
