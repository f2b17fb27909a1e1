namespace Vostrane.Game;

/// <summary>Several recordings of one kind of impact, so that two in a row don't sound the same.</summary>
public sealed class SoundVariants(string name, int count)
{
    /// <summary>
    /// If the next sound is requested within this many seconds, it is the same recording again, because one impact often
    /// causes several requests.
    /// </summary>
    const double Same = 0.3;

    readonly AudioClip?[] clips =
    [
        .. Enumerable.Range(1, count).Select(n => SoundBank.Load(name + n)),
    ];
    int chosen;
    double chosenAt = double.NegativeInfinity;

    public AudioClip? Next()
    {
        if (Clock.Time - chosenAt is > Same or < 0)
            chosen = (chosen + Chance.Effects.Range(1, count)) % count;
        chosenAt = Clock.Time;
        return clips[chosen];
    }
}
