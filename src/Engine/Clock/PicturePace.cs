namespace Vostrane.Engine;

/// <summary>
/// Decides before each screen refresh whether a new game frame is due. Game frames come 60 times a second; on quicker
/// screens, images between the last two frames are shown, exactly one frame's time late, so that motion looks even at any
/// refresh rate.
/// </summary>
public sealed class PicturePace
{
    const double Frame = 1 / 60.0;

    /// <summary>
    /// A game frame normally covers 1/60 of a second. If at least this many seconds have passed since the last one, it covers
    /// the whole time instead.
    /// </summary>
    const double Late = 2 * Frame;

    /// <summary>Times of the last two game frames, in seconds: this is the earlier one, <see cref="last"/> the later.</summary>
    double before;
    double last;

    /// <summary>Restarts the timing. The argument is the time in seconds at which the last game frame was made.</summary>
    public void Begin(double now) => (before, last) = (now - Frame, now);

    /// <summary>
    /// Decides whether a new game frame is due at this time. If so, counts it as made and returns its length in seconds.
    /// Returns 0 if only an image between the last two frames is needed.
    /// </summary>
    public float FrameDue(double now)
    {
        // A small tolerance, because the screen's clock and the game's differ by microseconds.
        if (now < last + Frame - 1e-5)
            return 0;
        (before, last) = (last, now < last + Late ? last + Frame : now);
        return (float)(last - before);
    }

    /// <summary>How far an image shown at this time lies between the last two game frames, from 0 to 1.</summary>
    public float Part(double now) =>
        (float)Math.Clamp((now - Frame - before) / (last - before), 0, 1);
}
