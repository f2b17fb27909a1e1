namespace Vostrane.Engine;

/// <summary>
/// Dynamic resolution: chooses the width at which each frame is drawn, as a fraction of the full width. It shrinks a little
/// if frames take too long for a while, and grows again when there is time, in steps too small to notice.
/// </summary>
/// <param name="least">The smallest width, as a fraction of the window's; anything below would be noticed.</param>
/// <param name="parts">The possible widths from the usual one downwards, as fractions of the width in the settings.</param>
sealed class FrameWidth(float least, float[] parts)
{
    /// <summary>
    /// Widths for software renderers. Even the largest is less than the full width: as several frames are combined, the image
    /// still looks as sharp as a single frame of full width.
    /// </summary>
    public static FrameWidth ForProcessor() => new(0.44f, [0.7f, 0.65f, 0.6f, 0.55f]);

    /// <summary>
    /// Chooses the width of frames drawn by a graphics card: the full width as long as the card is fast enough, otherwise
    /// down to 70 % of it.
    /// </summary>
    public static FrameWidth ForCard() => new(0.7f, [1, 0.9f, 0.8f, 0.7f]);

    /// <summary>Seconds over which frame times are averaged.</summary>
    const double Look = 1.5;

    /// <summary>
    /// Frames longer than this, in seconds, are ignored: they come from loading or compiling, which a smaller width doesn't
    /// make faster.
    /// </summary>
    const double Halt = 0.1;

    /// <summary>How far the average frame time may exceed the target, as a factor, before the width shrinks.</summary>
    const double Leeway = 1.04;

    /// <summary>
    /// How many averages in a row must be fast enough before a larger width is tried. The number doubles each time the larger
    /// width was too slow.
    /// </summary>
    const int LeastPatience = 4;
    const int MostPatience = 64;

    int step;
    int patience = LeastPatience;
    int inTime;
    bool isTrying;
    double passed;
    int frames;

    /// <summary>
    /// The width at which to draw the next frame, as a fraction of the window's width. It can be smaller than the width in
    /// the settings, as several frames are combined into one image.
    /// </summary>
    /// <param name="sharp">
    /// The width in the settings, as a fraction of the window's width. The image should look as sharp as a single frame of
    /// this width.
    /// </param>
    public float For(float sharp) =>
        MathF.Max(sharp * parts[step], MathF.Min(sharp * parts[0], least));

    /// <summary>
    /// The present width as a fraction of the usual one, which is the first in the list. Shaders use it to keep textures as
    /// sharp as at the usual width.
    /// </summary>
    public float Part => parts[step] / parts[0];

    /// <summary>Returns to the usual width, the first one in the list.</summary>
    public void Reset() => step = 0;

    /// <summary>
    /// Takes a frame's duration into account. When enough frames have been timed, the width of the next ones is adapted.
    /// </summary>
    /// <param name="seconds">How long the frame took.</param>
    /// <param name="wanted">How long it should take at most, in seconds.</param>
    public void Note(double seconds, double wanted)
    {
        if (seconds > Halt)
            return;
        passed += seconds;
        frames++;
        if (passed < Look)
            return;
        bool isSlow = passed > frames * wanted * Leeway;
        (passed, frames) = (0, 0);
        if (isSlow)
            Narrow();
        else if (++inTime >= patience && step > 0)
            Widen();
        else if (isTrying)
            (isTrying, patience) = (false, LeastPatience);
    }

    void Narrow()
    {
        if (isTrying)
            patience = Math.Min(patience * 2, MostPatience);
        (isTrying, inTime) = (false, 0);
        step = Math.Min(step + 1, parts.Length - 1);
    }

    void Widen()
    {
        (isTrying, inTime) = (true, 0);
        step--;
    }
}
