namespace Vostrane.Engine;

/// <summary>
/// Tells for each picture of a quick screen whether a game frame is due before it. Game frames come 60 times a second; what a
/// picture shows lies between the last two of them, exactly one frame's time ago, so that motion has even steps at any refresh
/// rate.
/// </summary>
public sealed class PicturePace
{
    const double Frame = 1 / 60.0;

    /// <summary>A frame this late takes all of the time that has passed: pictures come too slowly for 60 frames a second.</summary>
    const double Late = 2 * Frame;

    /// <summary>The times of the last two game frames, in seconds.</summary>
    double before;
    double last;

    /// <summary>Begins anew with a game frame at this time.</summary>
    public void Begin(double now) => (before, last) = (now - Frame, now);

    /// <summary>The length of the game frame that is due at this time, or 0 if the picture only lies between two.</summary>
    public float FrameDue(double now)
    {
        // A screen's clock and ours don't agree to the microsecond.
        if (now < last + Frame - 1e-5)
            return 0;
        (before, last) = (last, now < last + Late ? last + Frame : now);
        return (float)(last - before);
    }

    /// <summary>Position of a picture at this time between the last two game frames, 0 to 1.</summary>
    public float Part(double now) =>
        (float)Math.Clamp((now - Frame - before) / (last - before), 0, 1);
}
