namespace Vostrane.Engine;

/// <summary>
/// Dynamic resolution: the part of the full picture's width at which each frame is drawn. It gets a little smaller if
/// frames take too long for a while, and grows again when there is time, in steps too small to be seen.
/// </summary>
/// <param name="least">The part of the window's width below which no frame is made narrower: there one would see it.</param>
/// <param name="parts">Steps of the width, from the usual one down, as parts of that which the settings ask for.</param>
sealed class FrameWidth(float least, float[] parts)
{
    /// <summary>
    /// Steps for drawing by the processor. A picture gathered from frames of the first width looks as sharp as one drawn at once
    /// at full width.
    /// </summary>
    public static FrameWidth ForProcessor() => new(0.44f, [0.7f, 0.65f, 0.6f, 0.55f]);

    /// <summary>Steps for graphics cards, which draw at full width as long as they are fast enough.</summary>
    public static FrameWidth ForCard() => new(0.7f, [1, 0.9f, 0.8f, 0.7f]);

    /// <summary>Seconds over which frame times are averaged.</summary>
    const double Look = 1.5;

    /// <summary>
    /// Frames longer than this are ignored: they come from loading or compiling, which a smaller width doesn't make
    /// faster.
    /// </summary>
    const double Halt = 0.1;

    /// <summary>The factor by which the average frame time may exceed the wanted one.</summary>
    const double Leeway = 1.04;

    /// <summary>Looks at frames in time until a wider one is tried. After each that was too slow it's twice as many.</summary>
    const int LeastPatience = 4;
    const int MostPatience = 64;

    int step;
    int patience = LeastPatience;
    int inTime;
    bool isTrying;
    double passed;
    int frames;

    /// <summary>The width for a picture that shall look as sharp as one of this width, both as parts of the window's.</summary>
    public float For(float sharp) =>
        MathF.Max(sharp * parts[step], MathF.Min(sharp * parts[0], least));

    /// <summary>The frame's width as a part of the usual one: textures must be sharper by as much to look the same.</summary>
    public float Part => parts[step] / parts[0];

    /// <summary>Returns to the full width.</summary>
    public void Reset() => step = 0;

    /// <summary>Notes the time that a frame took, and the time that it should take at most.</summary>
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
