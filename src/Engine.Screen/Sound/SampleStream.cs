using NVorbis;

namespace Vostrane.Engine;

/// <summary>A long clip that is decoded while it plays: a whole piece of music in memory would take 17 MB.</summary>
sealed class SampleStream
{
    /// <summary>
    /// How many of the latest decoded samples are kept in memory for each channel; must be a power of two. <see cref="Step"/>
    /// is the number of samples decoded at a time.
    /// </summary>
    const int Kept = 4096;
    const int Step = 512;

    readonly AudioClip clip;
    readonly string file;
    readonly short[] kept;
    readonly float[] part;

    /// <summary>The decoder; null if the file is damaged, and then the clip is silent from there on.</summary>
    VorbisReader? reader;

    /// <summary>
    /// The position in the clip, in samples, that is decoded next; it returns to 0 when the clip repeats. <see
    /// cref="written"/> counts all samples decoded so far, including repetitions.
    /// </summary>
    int next;
    int written;

    /// <summary>Opens a clip's file for playing. <c>place</c> is the position to begin at, in samples.</summary>
    public SampleStream(AudioClip clip, string file, int place)
    {
        (this.clip, this.file) = (clip, file);
        (kept, part) = (new short[Kept * clip.Channels], new float[Step * clip.Channels]);
        try
        {
            // The whole file is read into memory first, as playback can't wait for a disk.
            reader = new VorbisReader(new MemoryStream(clip.Packed, false));
            // The decoder can't jump to positions close to the start or end of a file. So jump to an earlier position, and
            // decode from there up to the wanted one.
            int near = Math.Min(place - Step, clip.Frames - clip.Rate);
            if (near > clip.Rate)
                reader.SeekTo(next = near);
        }
        catch (Exception e)
        {
            Fail(e);
        }
        At(Math.Min(place, clip.Frames - 1), 0);
    }

    /// <summary>
    /// Returns a sample. If it isn't decoded yet, the stream decodes up to it; earlier ones are kept only for a short while.
    /// </summary>
    public short At(int frame, int channel)
    {
        int back;
        while ((back = Back(frame)) >= Kept)
            Unpack();
        return kept[Room(written - 1 - back) + channel];
    }

    /// <summary>
    /// Returns how many samples have been decoded since the one at this position in the clip. A position that the decoder
    /// hasn't reached yet in this repetition was decoded in the previous one.
    /// </summary>
    int Back(int frame)
    {
        int back = next - 1 - frame;
        return back < 0 ? back + clip.Frames : back;
    }

    int Room(int number) => (number & Kept - 1) * clip.Channels;

    void Unpack()
    {
        int frames = Math.Min(Step, clip.Frames - next);
        Span<float> samples = part.AsSpan(0, frames * clip.Channels);
        samples.Clear();
        try
        {
            if (next == 0 && written > 0)
                reader?.SeekTo(0);
            for (int read = 0, more; read < samples.Length; read += more)
                if ((more = reader?.ReadSamples(samples[read..]) ?? 0) <= 0)
                    break;
        }
        catch (Exception e)
        {
            Fail(e);
        }
        for (int i = 0; i < frames; i++, written++)
        for (int channel = 0; channel < clip.Channels; channel++)
            kept[Room(written) + channel] = AudioClip.Whole(samples[i * clip.Channels + channel]);
        next = (next + frames) % clip.Frames;
    }

    void Fail(Exception e)
    {
        Log.Error($"{file} is damaged: {e.Message}");
        reader = null;
    }
}
