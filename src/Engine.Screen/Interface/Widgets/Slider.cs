using System.Numerics;
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>A control to choose a number from a range.</summary>
public sealed class Slider : Selectable
{
    const float ValueWidth = 108;
    const float Inset = 20;

    float value;
    bool isUpright;

    [NotCopied]
    (float, string) written = (float.NaN, "");

    /// <summary>
    /// Raised when the slider's value changes, whether the player moved it or code set it. Setting the same value again
    /// doesn't raise it.
    /// </summary>
    public event Action<float>? Changed;

    public float Min { get; set; }

    public float Max { get; set; } = 1;

    public bool WholeNumbers { get; set; }

    /// <summary>How far an arrow key moves the value; 0 for a twentieth of the range.</summary>
    public float Step { get; set; }

    /// <summary>
    /// Returns the value to which an arrow key leads, for values that come in sizes of their own; null to move by <see
    /// cref="Step"/>. The argument is 1 towards the highest value, -1 towards the lowest.
    /// </summary>
    public Func<int, float>? Next { get; set; }

    /// <summary>
    /// The value from which the track is coloured up to the knob, such as 0 on a scale from -1 to 1. Null stands for the
    /// lower end of the scale.
    /// </summary>
    public float? Origin { get; set; }

    /// <summary>Whether the slider doesn't paint a track, because a <see cref="RangeSlider"/> behind it does.</summary>
    public bool HidesTrack { get; set; }

    /// <summary>Converts the value to the text shown beside the slider; null shows none.</summary>
    public Func<float, string>? Show { get; set; }

    /// <summary>Whether the knob is hidden, for a slider that only shows a value, as a bar does.</summary>
    public bool HidesHandle { get; set; }

    /// <summary>Whether the slider returns to the middle of its range when released, as a lever does.</summary>
    public bool SpringsBack { get; set; }

    /// <summary>Whether the slider is vertical, with its lowest value at the bottom.</summary>
    public bool IsUpright
    {
        get => isUpright;
        set => Set(ref isUpright, value);
    }

    /// <summary>Colour of the filled part of the track.</summary>
    public Tone Tone { get; set; } = Tone.Accent;

    /// <summary>Colours of the track from one end to the other, shown instead of a filled track.</summary>
    public Color[]? Colours { get; set; }

    [NotCopied]
    readonly Gradient gradient = new();

    /// <summary>The slider's value, kept between Min and Max.</summary>
    public float Value
    {
        get => value;
        set
        {
            float kept = Kept(value);
            if (kept == this.value)
                return;
            this.value = kept;
            Changed?.Invoke(kept);
        }
    }

    /// <summary>Changes the value without raising an event.</summary>
    public void SetSilently(float value) => this.value = Kept(value);

    float Kept(float v)
    {
        if (!float.IsFinite(v))
            return value;
        v = MathF.Max(Min, MathF.Min(Max, v));
        return WholeNumbers ? MathF.Round(v) : v;
    }

    internal override bool KeepsDrags => true;

    internal override bool CatchesTouches => !HidesHandle;

    Rect Track
    {
        get
        {
            Rect r = Area.Rect;
            if (isUpright)
                return new Rect(r.Centre.X - 5, r.Y + 16, 10, r.Height - 32);
            float left = Label == "" ? 14 : Inset + (r.Width - 2 * Inset) * 0.46f;
            float right = (Show is null ? 0 : ValueWidth) + (Label == "" ? 14 : Inset);
            return HidesHandle && Label == "" && Show is null
                ? r
                : new Rect(r.X + left, r.Centre.Y - 4, MathF.Max(8, r.Width - left - right), 8);
        }
    }

    internal override void BeginPress(Vector2 at)
    {
        base.BeginPress(at);
        if (Track.Grown(18).Contains(at))
            Drag(at);
        else
            IsHeld = false;
    }

    internal override void Drag(Vector2 at)
    {
        if (!IsHeld)
            return;
        Rect t = Track;
        float part = isUpright ? (t.Bottom - at.Y) / t.Height : (at.X - t.X) / t.Width;
        Value = Min + (Max - Min) * Maths.Clamp01(part);
    }

    internal override void EndPress(bool inside)
    {
        if (IsHeld)
            Interface.Tell(this);
        Cancel();
    }

    internal override void Cancel()
    {
        base.Cancel();
        if (SpringsBack)
            Value = (Min + Max) / 2;
    }

    internal override bool Steer(int x, int y)
    {
        int way = isUpright ? -y : x;
        if (way == 0)
            return false;
        float step = Step > 0 ? Step : (Max - Min) / 20;
        Value = Next?.Invoke(way) ?? value + way * (WholeNumbers ? MathF.Max(1, step) : step);
        return true;
    }

    internal override Vector2 Measure(float width) =>
        isUpright
            ? new Vector2(56, 220)
            : new Vector2(Label == "" ? 240 : 640, HidesHandle ? 10 : Look.ControlHeight);

    internal override void Paint(Painter painter)
    {
        (float hover, float press, float focus) = Feel();
        if (!Interactable || !painter.Usable)
            painter.Alpha *= 0.4f;
        Rect r = Area.Rect;
        Rect track = Track;
        float part = Max > Min ? (value - Min) / (Max - Min) : 0;
        if (Label != "")
        {
            Back(painter, r, hover, focus);
            Rect name = new(r.X + Inset, r.Y, track.X - r.X - Inset - 24, r.Height);
            painter.Label(Label, Fonts.Regular, 23, name, Align.Start, Look.White);
        }
        else if (!HidesHandle)
            Ring(painter, HidesTrack ? track.Grown(5) : BelowName(r), Look.SmallCorner, focus);
        if (Show is not null)
        {
            if (written.Item1 != value)
                written = (value, Show(value));
            Rect room = new(
                r.Right - ValueWidth - (Label == "" ? 0 : Inset) + 24,
                r.Y,
                ValueWidth - 24,
                r.Height
            );
            painter.Label(written.Item2, Fonts.SemiBold, 23, room, Align.End, Look.White);
        }
        if (Colours is not null && !isUpright)
        {
            PaintColours(painter, track, part, hover, press);
            return;
        }
        float corner = MathF.Min(track.Width, track.Height) / 2;
        if (!HidesTrack)
            painter.Box(track, corner, new SKColor(0, 0, 0, 130));
        float origin =
            SpringsBack ? 0.5f
            : Origin is { } o && Max > Min ? Maths.Clamp01((o - Min) / (Max - Min))
            : 0;
        float from = MathF.Min(part, origin);
        float length = MathF.Max(part, origin) - from;
        Rect chosen = isUpright
            ? new Rect(
                track.X,
                track.Bottom - track.Height * (from + length),
                track.Width,
                track.Height * length
            )
            : new Rect(track.X + track.Width * from, track.Y, track.Width * length, track.Height);
        // The colour shows which part of the scale is open, if not all of it is.
        if (length > 0.001f && !HidesTrack)
            painter.Box(chosen, corner, Look.Of(Tone));
        if (HidesHandle)
            return;
        Vector2 knob = isUpright
            ? new Vector2(track.Centre.X, track.Bottom - track.Height * part)
            : new Vector2(track.X + track.Width * part, track.Centre.Y);
        float size = 13 + 1.5f * hover + 2 * press;
        if (press > 0)
            painter.Circle(knob, size + 9 * press, Look.Of(Tone).WithAlpha(60));
        painter.Circle(knob + new Vector2(0, 2), size, new SKColor(0, 0, 0, 80));
        painter.Circle(knob, size, SKColors.White);
    }

    /// <summary>The part of the slider's area that the frame of the focus can surround without touching a name above it.</summary>
    Rect BelowName(Rect r) => isUpright ? r : new Rect(r.X, r.Centre.Y - 16, r.Width, 32);

    void PaintColours(Painter painter, Rect track, float part, float hover, float press)
    {
        Rect band = new(track.X, track.Centre.Y - 9, track.Width, 18);
        foreach (Color colour in Colours!)
            painter.Mix(colour.GetHashCode());
        painter.Box(band, 9, gradient.Through(band, Colours));
        painter.Edge(band, 9, new SKColor(0, 0, 0, 70), 1.5f);
        Vector2 knob = new(track.X + track.Width * part, track.Centre.Y);
        painter.Ring(knob, 12 + 1.5f * hover + 2 * press, new SKColor(0, 0, 0, 120), 7);
        painter.Ring(knob, 12 + 1.5f * hover + 2 * press, SKColors.White, 4);
    }
}
