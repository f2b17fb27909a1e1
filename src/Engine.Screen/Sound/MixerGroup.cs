namespace Vostrane.Engine;

/// <summary>A group of the mixer: the player's volume, and the changes that snapshots make to it.</summary>
sealed class MixerGroup(string name)
{
    public const float OpenCutoff = 20000;

    public string Name => name;

    public MixerGroup? Through { get; set; }

    /// <summary>Decibels.</summary>
    public float Volume { get; set; }

    /// <summary>The volume in decibels that the snapshots add, and their low-pass filter's cutoff in hertz.</summary>
    public (float Volume, float Cutoff) From = (0, OpenCutoff);
    public (float Volume, float Cutoff) To = (0, OpenCutoff);

    /// <summary>Loudness as a factor and highest tones, with all groups that this one goes through.</summary>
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
