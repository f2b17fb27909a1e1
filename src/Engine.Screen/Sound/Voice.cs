namespace Vostrane.Engine;

/// <summary>One sound as it is being mixed. The game writes what it should sound like; the mixing thread moves on through the clip.</summary>
sealed class Voice
{
    public const int Free = 0;
    public const int Playing = 1;

    /// <summary>Fades out within a block, then is free.</summary>
    public const int Ending = 2;

    /// <summary>Came to the clip's end by itself; the game frees it.</summary>
    public const int Ended = 3;

    public volatile int State;

    public AudioClip Clip = null!;
    public bool Loop;

    /// <summary>Frames of the clip for one frame of output.</summary>
    public float Speed;
    public float LeftGoal;
    public float RightGoal;

    /// <summary>How much of each new value the low-pass takes over; 1 leaves the sound as it is.</summary>
    public float Openness = 1;

    /// <summary>Frames into the clip.</summary>
    public double Place;

    float left;
    float right;
    float openness;
    float lowLeft;
    float lowRight;

    public void Start(double place, bool fadeIn)
    {
        Place = place;
        (left, right) = fadeIn ? (0, 0) : (LeftGoal, RightGoal);
        openness = Openness;
        lowLeft = lowRight = 0;
        State = Playing;
    }

    /// <summary>Adds the next part of the sound to stereo samples.</summary>
    public void Mix(Span<float> output)
    {
        int state = State;
        if (state is Free or Ended)
            return;
        float[] data = Clip.Samples;
        int channels = Clip.Channels;
        int length = data.Length / channels;
        int frames = output.Length / 2;
        (float toLeft, float toRight) = state == Ending ? (0, 0) : (LeftGoal, RightGoal);
        float stepLeft = (toLeft - left) / frames;
        float stepRight = (toRight - right) / frames;
        float stepOpen = (Openness - openness) / frames;
        double place = Place;
        bool over = length == 0;
        for (int i = 0; i < frames && !over; i++)
        {
            int at = (int)place;
            float t = (float)(place - at);
            float a = Between(data, channels, 0, length, at, t);
            float b = channels == 1 ? a : Between(data, channels, 1, length, at, t);
            lowLeft += (a - lowLeft) * openness;
            lowRight += (b - lowRight) * openness;
            output[i * 2] += lowLeft * left;
            output[i * 2 + 1] += lowRight * right;
            left += stepLeft;
            right += stepRight;
            openness += stepOpen;
            place += Speed;
            if (place < length)
                continue;
            if (Loop)
                place %= length;
            else
                over = true;
        }
        Place = over ? 0 : place;
        if (state == Ending)
            State = Free;
        else if (over)
            State = Ended;
    }

    /// <summary>The value between two samples, on a curve through their neighbours: straight lines would hiss at high pitch.</summary>
    float Between(float[] data, int channels, int channel, int length, int at, float t)
    {
        float y0 = At(at - 1);
        float y1 = At(at);
        float y2 = At(at + 1);
        float y3 = At(at + 2);
        float c1 = 0.5f * (y2 - y0);
        float c2 = y0 - 2.5f * y1 + 2 * y2 - 0.5f * y3;
        float c3 = 0.5f * (y3 - y0) + 1.5f * (y1 - y2);
        return ((c3 * t + c2) * t + c1) * t + y1;

        float At(int index)
        {
            if ((uint)index >= (uint)length)
            {
                if (!Loop)
                    return 0;
                index = (index + length) % length;
            }
            return data[index * channels + channel];
        }
    }
}
