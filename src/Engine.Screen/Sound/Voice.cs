using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Vostrane.Engine;

/// <summary>
/// A sound that is being mixed. The game sets volume, pitch and the like; the mixing thread reads the clip's samples.
/// </summary>
sealed class Voice
{
    public const int Free = 0;
    public const int Playing = 1;

    /// <summary>
    /// State of a voice that fades out and is then free. Music and ambient sounds fade slowly, all others within one block of
    /// samples.
    /// </summary>
    public const int Ending = 2;

    /// <summary>Seconds in which a slow fade lowers the volume to a third.</summary>
    const float SlowFade = 0.25f;

    /// <summary>State of a voice whose clip has ended by itself; the game frees it.</summary>
    public const int Ended = 3;

    public volatile int State;

    public AudioClip Clip = null!;

    /// <summary>The stream of a long clip's samples.</summary>
    public Task<SampleStream>? Stream;
    public bool Loop;

    /// <summary>Whether the sound comes from a position in the world, and so has an echo.</summary>
    public bool Echoes;

    /// <summary>Tone that the vehicle's body gives to the sound; null leaves the sound as it is.</summary>
    public Timbre? Timbre;
    readonly TimbreFilter filter = new();

    /// <summary>Temporary buffer for samples that pass through the <see cref="Timbre"/> filter.</summary>
    static float[] filtered = [];

    /// <summary>Playback speed: how many of the clip's samples are used for each sample of output.</summary>
    public float Speed;
    public float LeftGoal;
    public float RightGoal;

    /// <summary>
    /// How much of the high tones the low-pass filter lets through: at 1 the sound is unchanged, and near 0 it is very dull.
    /// </summary>
    public float Openness = 1;

    /// <summary>Playback position in the clip, in samples.</summary>
    public double Place;

    float left;
    float right;
    float openness;
    float speed;
    float lowLeft;
    float lowRight;

    public void Start(double place, bool fadeIn)
    {
        Place = place;
        (left, right) = fadeIn ? (0, 0) : (LeftGoal, RightGoal);
        (openness, speed) = (Openness, Speed);
        lowLeft = lowRight = 0;
        if (Timbre is not null)
            filter.Begin(Timbre);
        State = Playing;
    }

    /// <summary>Adds the next part of the sound to stereo samples.</summary>
    public void Mix(Span<float> output)
    {
        if (Timbre is null || State is Free or Ended)
        {
            MixPlain(output);
            return;
        }
        if (filtered.Length < output.Length)
            filtered = new float[output.Length];
        Span<float> own = filtered.AsSpan(0, output.Length);
        own.Clear();
        MixPlain(own);
        filter.Apply(own);
        for (int i = 0; i < output.Length; i++)
            output[i] += own[i];
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void MixPlain(Span<float> output)
    {
        int state = State;
        if (state is Free or Ended)
            return;
        SampleStream? stream = Stream?.Result;
        short[] data = stream is null ? Clip.Samples : [];
        int channels = Clip.Channels;
        int length = Clip.Frames;
        int frames = output.Length / 2;
        // When they are stopped, stereo clips (music) fade out slowly, so that they don't sound cut off when the player
        // leaves a scene. Mono clips fade out within this block of samples.
        float kept =
            channels > 1 && MathF.Max(left, right) > 0.002f
                ? MathF.Exp(-frames / (SlowFade * Sound.Rate))
                : 0;
        (float toLeft, float toRight) =
            state == Ending ? (left * kept, right * kept) : (LeftGoal, RightGoal);
        float stepLeft = (toLeft - left) / frames;
        float stepRight = (toRight - right) / frames;
        float stepOpen = (Openness - openness) / frames;
        // The pitch changes gradually: in steps, an engine that speeds up would buzz.
        float stepSpeed = (Speed - speed) / frames;
        double place = Place;
        bool over = length == 0;
        for (int i = 0; i < frames && !over; )
        {
            // Calculate for how many samples the end of the clip stays out of reach, even at the highest speed. These can be
            // mixed by a faster loop without range checks.
            float fastest = MathF.Max(MathF.Max(speed, Speed), 0.001f);
            int free =
                channels > 1 || stream is not null || place < 1
                    ? 0
                    : (int)((length - 3 - place) / fastest);
            int run = Math.Min(frames - i, free);
            if (run > 0)
            {
                MixInside(
                    data,
                    output.Slice(i * 2, run * 2),
                    ref place,
                    stepSpeed,
                    stepOpen,
                    stepLeft,
                    stepRight
                );
                i += run;
                continue;
            }
            int at = (int)place;
            float t = (float)(place - at);
            float a = Between(data, stream, 0, at, t);
            float b = channels == 1 ? a : Between(data, stream, 1, at, t);
            lowLeft += (a - lowLeft) * openness;
            lowRight += (b - lowRight) * openness;
            output[i * 2] += lowLeft * left;
            output[i * 2 + 1] += lowRight * right;
            i++;
            left += stepLeft;
            right += stepRight;
            openness += stepOpen;
            speed += stepSpeed;
            place += speed;
            if (place < length)
                continue;
            if (Loop)
                place %= length;
            else
                over = true;
        }
        speed = Speed;
        Place = over ? 0 : place;
        if (state == Ending && (over || kept == 0))
            State = Free;
        else if (state != Ending && over)
            State = Ended;
    }

    /// <summary>
    /// Mixes a part of a mono clip. The part must not reach the clip's start or end, because this fast loop doesn't check
    /// positions.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void MixInside(
        ReadOnlySpan<short> data,
        Span<float> output,
        ref double place,
        float stepSpeed,
        float stepOpen,
        float stepLeft,
        float stepRight
    )
    {
        // Positions are whole numbers with 32 bits for the fraction. Moving on by a sample is then a single addition, which
        // the processor does faster than with floating-point numbers.
        const double One = 4294967296;
        (float l, float r, float low, float open) = (left, right, lowLeft, openness);
        long at = (long)(place * One);
        long pace = (long)(speed * One);
        long quicker = (long)(stepSpeed * One);
        ref short before = ref Unsafe.Subtract(ref MemoryMarshal.GetReference(data), 1);
        for (int i = 0; i + 1 < output.Length; i += 2)
        {
            ref short near = ref Unsafe.Add(ref before, (nint)(at >> 32));
            float part = (int)((uint)at >> 8) * (1 / 16777216f);
            float value = Between(
                near,
                Unsafe.Add(ref near, 1),
                Unsafe.Add(ref near, 2),
                Unsafe.Add(ref near, 3),
                part
            );
            low = MathF.FusedMultiplyAdd(low, 1 - open, value * open);
            output[i] += low * l;
            output[i + 1] += low * r;
            l += stepLeft;
            r += stepRight;
            open += stepOpen;
            pace += quicker;
            at += pace;
        }
        (left, right, lowLeft, lowRight, openness) = (l, r, low, low, open);
        speed = (float)(pace / One);
        place = at / One;
    }

    /// <summary>
    /// Interpolates between two samples (the result is -1 to 1) on a curve through their neighbours: straight lines would
    /// hiss at high pitch.
    /// </summary>
    static float Between(float y0, float y1, float y2, float y3, float t)
    {
        float c1 = 0.5f * (y2 - y0);
        float c2 = y0 - 2.5f * y1 + 2 * y2 - 0.5f * y3;
        float c3 = 0.5f * (y3 - y0) + 1.5f * (y1 - y2);
        return (((c3 * t + c2) * t + c1) * t + y1) * (1 / AudioClip.Loudest);
    }

    float Between(short[] data, SampleStream? stream, int channel, int at, float t)
    {
        return Between(At(at - 1), At(at), At(at + 1), At(at + 2), t);

        float At(int index)
        {
            if ((uint)index >= (uint)Clip.Frames)
            {
                if (!Loop)
                    return 0;
                index = (index + Clip.Frames) % Clip.Frames;
            }
            return stream?.At(index, channel) ?? data[index * Clip.Channels + channel];
        }
    }
}
