/*
 * Flips a stored state when pressed or steered, and paints it as a track with a sliding knob.
 * Submit and Steer change it through IsOn, whose setter raises Changed; SetSilently writes the
 * field directly. Paint reads the field each time and moves shown towards it, so the knob follows
 * both ways.
 */
using System.Numerics;
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>A switch that is on or off.</summary>
public sealed class Toggle : Selectable
{
    const float Width = 64;
    const float Height = 36;

    bool isOn;

    [NotCopied]
    float shown = -1;

    /// <summary>Raised with the new state when the switch is turned on or off, by the player or by code.</summary>
    public event Action<bool>? Changed;

    public bool IsOn
    {
        get => isOn;
        set
        {
            // Equal values end here, so a handler that sets the same state again doesn't raise the
            // event endlessly.
            if (isOn == value)
                return;
            isOn = value;
            Changed?.Invoke(value);
        }
    }

    /// <summary>Changes the value without raising an event.</summary>
    public void SetSilently(bool value) => isOn = value;

    internal override void Submit()
    {
        Interface.Tell(this);
        IsOn = !IsOn;
    }

    internal override bool Steer(int x, int y)
    {
        if (x == 0 || Label == "")
            return false;
        // Positive x asks for on, negative for off. With x = 1 while already on, nothing changes,
        // but the result is still true.
        if (IsOn != x > 0)
            Submit();
        return true;
    }

    internal override Vector2 Measure(float width) =>
        Label == ""
            ? new Vector2(Width, Look.ControlHeight)
            : new Vector2(
                TextLayout.Of(Label, Fonts.Regular, 23, float.PositiveInfinity).Width + Width + 72,
                Look.ControlHeight
            );

    internal override void Paint(Painter painter)
    {
        (float hover, _, float focus) = Feel();
        if (!Interactable || !painter.Usable)
            painter.Alpha *= 0.4f;
        Rect r = Area.Rect;
        float goal = isOn ? 1 : 0;
        // Negative means not painted yet: the first paint jumps to the goal. Later a full change
        // takes Look.Motion of real time.
        shown = shown < 0 ? goal : Maths.MoveTowards(shown, goal, Clock.RealDelta / Look.Motion);
        Rect track = new(
            r.Right - Width - (Label == "" ? 0 : 20),
            r.Centre.Y - Height / 2,
            Width,
            Height
        );
        if (Label != "")
        {
            Back(painter, r, hover, focus);
            painter.Label(
                Label,
                Fonts.Regular,
                23,
                new Rect(r.X + 20, r.Y, track.X - r.X - 40, r.Height),
                Align.Start,
                Look.White
            );
        }
        else
            Ring(painter, track, Height / 2, focus);
        painter.Box(
            track,
            Height / 2,
            Look.Mix(new SKColor(255, 255, 255, 46), Look.Accent, shown)
        );
        // The knob's centre lies 18 + shown * 28 from the track's left edge: 18 when off, 46 when
        // on.
        Vector2 knob = new(track.X + Height / 2 + shown * (Width - Height), track.Centre.Y);
        painter.Circle(knob + new Vector2(0, 1.5f), Height / 2 - 4, new SKColor(0, 0, 0, 70));
        painter.Circle(knob, Height / 2 - 5 + hover, SKColors.White);
    }
}
