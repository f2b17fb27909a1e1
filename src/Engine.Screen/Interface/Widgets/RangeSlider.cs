using System.Numerics;
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>
/// The track that is drawn behind a slider. It marks the part of the scale to which the slider's value is limited, and
/// doesn't react to touches.
/// </summary>
public sealed class RangeSlider : Widget
{
    public float Min { get; set; }

    public float Max { get; set; } = 1;

    /// <summary>
    /// Lower end of the part of the scale to which the slider's value is limited. <see cref="High"/> is the upper end.
    /// </summary>
    public float Low { get; set; }

    public float High { get; set; } = 1;

    internal override Vector2 Measure(float width) => new(240, Look.ControlHeight);

    internal override void Paint(Painter painter)
    {
        Rect r = Area.Rect;
        // This track is drawn behind a slider without a label, so it must be in the same place as that slider's own track.
        Rect track = new(r.X + 14, r.Centre.Y - 4, MathF.Max(8, r.Width - 28), 8);
        painter.Box(
            new Rect(track.X, track.Centre.Y - 1.5f, track.Width, 3),
            1.5f,
            new SKColor(255, 255, 255, 34)
        );
        float from = track.X + track.Width * Part(Low);
        float to = track.X + track.Width * Part(High);
        Rect open = new(from - 4, track.Y, to - from + 8, track.Height);
        painter.Box(open, 4, Look.Of(Tone.Accent));
    }

    float Part(float value) => Max > Min ? Maths.Clamp01((value - Min) / (Max - Min)) : 0;
}
