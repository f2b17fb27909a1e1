namespace Vostrane.Engine;

/// <summary>A group of the mixer, with the player's volume setting and the changes by snapshots.</summary>
sealed class MixerGroup(string name)
{
    public const float OpenCutoff = 20000;

    public string Name => name;

    public MixerGroup? Through { get; set; }

    /// <summary>The player's volume setting in decibels.</summary>
    public float Volume { get; set; }

    /// <summary>
    /// The volume change in decibels and the low-pass filter's cutoff in hertz that the previous mixer snapshot gave this
    /// group. <see cref="To"/> has those of the present snapshot.
    /// </summary>
    public (float Volume, float Cutoff) From = (0, OpenCutoff);
    public (float Volume, float Cutoff) To = (0, OpenCutoff);

    /// <summary>
    /// Returns the group's volume as a factor, and the cutoff of its low-pass filter in hertz, including the effect of all
    /// groups that its sound passes through. <c>blend</c> is the progress from the previous mixer snapshot (0) to the present
    /// one (1).
    /// </summary>
    public (float Gain, float Cutoff) Level(float blend)
    {
        (float gain, float cutoff) = (1, OpenCutoff);
        for (MixerGroup? g = this; g is not null; g = g.Through)
        {
            float decibels = g.Volume + Maths.Lerp(g.From.Volume, g.To.Volume, blend);
            gain *= decibels <= Mixer.Off ? 0 : MathF.Pow(10, decibels / 20);
            cutoff = MathF.Min(cutoff, Maths.Lerp(g.From.Cutoff, g.To.Cutoff, blend));
        }
        return (gain, cutoff);
    }
}
