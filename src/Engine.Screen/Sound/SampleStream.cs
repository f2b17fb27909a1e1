using NVorbis;

namespace Vostrane.Engine;

/// <summary>A long clip that is decoded while it plays: a whole piece of music would take 17 MB.</summary>
sealed class SampleStream
{
    /// <summary>Frames kept in memory, a power of two, and the number decoded at once.</summary>
    const int Kept = 4096;
    const int Step = 512;

    readonly AudioClip clip;
    readonly string file;
    readonly short[] kept;
    readonly float[] part;

    /// <summary>Null where the file is damaged: it is silent from there on.</summary>
    VorbisReader? reader;

    /// <summary>The frame that is unpacked next, and how many were before it.</summary>
    int next;
    int written;

    /// <summary>Ready to play from this frame on.</summary>
    public SampleStream(AudioClip clip, string file, int place)
    {
        (this.clip, this.file) = (clip, file);
        (kept, part) = (new short[Kept * clip.Channels], new float[Step * clip.Channels]);
        try
        {
            // The whole file is read into memory first, as playback can't wait for a disk.
            reader = new VorbisReader(new MemoryStream(clip.Packed, false));
            // The reader can't be sent close to a file's ends: from here it unpacks the way there.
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

    /// <summary>A sample: one just before the latest, or any behind it, up to which all is unpacked.</summary>
    public short At(int frame, int channel)
    {
        int back;
        while ((back = Back(frame)) >= Kept)
            Unpack();
        return kept[Room(written - 1 - back) + channel];
    }

    /// <summary>How many frames before the latest one it lies. Behind the last follows the first.</summary>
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
