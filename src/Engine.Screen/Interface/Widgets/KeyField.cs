using System.Numerics;
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>Shows which key triggers an action. The player can press another one to replace it.</summary>
public sealed class KeyField : Selectable
{
    const float Beside = 10;

    /// <summary>The label printed on the key.</summary>
    public string Cap { get; set; } = "";

    /// <summary>The gamepad's button for the same action, which the player can't change.</summary>
    public string PadCap { get; set; } = "";

    /// <summary>Whether the field is waiting for a key press. The pressed key then triggers the action.</summary>
    public bool IsListening { get; private set; }

    public event Action<Key>? Chosen;

    internal override void Submit()
    {
        Focus();
        Interface.Tell(this);
        IsListening = Input.IsTyping = true;
    }

    internal override void LoseFocus() => End();

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        End();
    }

    void End()
    {
        if (IsListening)
            IsListening = Input.IsTyping = false;
    }

    /// <summary>Takes this frame's key as the new one while the field is listening; Escape keeps the old key.</summary>
    internal void Listen()
    {
        Key pressed = Enum.GetValues<Key>().FirstOrDefault(static key => Input.Pressed(key));
        if (pressed == Key.None && !Input.Pressed(PadButton.East))
            return;
        End();
        if (pressed is not (Key.None or Key.Escape))
            Chosen?.Invoke(pressed);
    }

    internal override Vector2 Measure(float width) =>
        new(
            KeyCap.Width(Cap)
                + Beside
                + Shaper.Shape(Label, Fonts.Medium, Look.Of(TextStyle.Caption).Size).Width,
            KeyCap.Height + 4
        );

    internal override void Paint(Painter painter)
    {
        (float hover, _, float focus) = Feel();
        Rect r = Area.Rect;
        painter.Box(r, Look.SmallCorner, new SKColor(255, 255, 255, (byte)(22 * hover)));
        Ring(painter, r, Look.SmallCorner, focus);
        string cap =
            IsListening ? "?"
            : Input.PadWasLast ? PadCap
            : Cap;
        float text = r.X + 4;
        if (cap != "")
        {
            KeyCap.Paint(
                painter,
                r.X + 2,
                r.Centre.Y,
                cap,
                IsListening ? Look.AccentLight : Look.White
            );
            text += KeyCap.Width(cap) + Beside;
        }
        painter.Label(
            Label,
            Fonts.Medium,
            Look.Of(TextStyle.Caption).Size,
            new Rect(text, r.Y, r.Right - text, r.Height),
            Align.Start,
            Look.Mix(Look.Quiet, Look.White, 0.5f + 0.5f * hover)
        );
    }
}
