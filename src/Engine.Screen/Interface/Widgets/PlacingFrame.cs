using System.Numerics;
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>A frame around a decal that the player places on an object in the scene, with handles to turn and resize it.</summary>
public sealed class PlacingFrame : Widget
{
    public const float Radius = 118;

    /// <summary>The decal's corners on the screen, in canvas units.</summary>
    public Vector2[] Corners { get; } = new Vector2[4];

    public Vector2 Middle { get; set; }

    /// <summary>The decal's rotation in degrees, anticlockwise.</summary>
    public float Turn { get; set; }

    /// <summary>Whether the decal can only be turned, not resized.</summary>
    public bool IsLocked { get; set; }

    /// <summary>Position of the handle that turns the decal.</summary>
    public Vector2 TurnHandle => Middle + Radius * Way(Turn + 90);

    /// <summary>Position of the handle that resizes the whole decal. <see cref="WidthHandle"/> changes only its width.</summary>
    public Vector2 SizeHandle => Middle + Radius * Way(Turn - 45);
    public Vector2 WidthHandle => Middle + Radius * Way(Turn);

    static Vector2 Way(float degrees)
    {
        (float sin, float cos) = MathF.SinCos(degrees * Angles.ToRadians);
        return new Vector2(cos, -sin);
    }

    /// <summary>Whether keys or a gamepad move the decal now, which colours its frame.</summary>
    public bool IsGuided { get; set; }

    internal override void Paint(Painter painter)
    {
        SKColor edge = IsGuided ? Look.Accent : Look.White;
        SKColor dark = new(0, 0, 0, 130);
        for (int i = 0; i < 4; i++)
        {
            painter.Stroke(Corners[i], Corners[(i + 1) % 4], dark, IsGuided ? 8 : 5);
            painter.Stroke(Corners[i], Corners[(i + 1) % 4], edge, IsGuided ? 4 : 2);
        }
        // Keys and gamepad have buttons of their own for all this, so the handles needn't hide the decal from their users.
        if (Input.KeysWereLast)
            return;
        painter.Ring(Middle, Radius, dark, 5);
        painter.Ring(Middle, Radius, Look.White.WithAlpha(150), 2);
        Knob(painter, TurnHandle, "restart", Look.Accent);
        if (IsLocked)
        {
            Knob(painter, Middle, "lock", Look.CharcoalLight);
            return;
        }
        Knob(painter, Middle, "move", Look.Accent);
        Knob(painter, SizeHandle, "resize", Look.Button);
        Knob(painter, WidthHandle, "widen", Look.Button);
    }

    static void Knob(Painter painter, Vector2 at, string icon, SKColor colour)
    {
        painter.Circle(at + new Vector2(0, 2), 27, new SKColor(0, 0, 0, 90));
        painter.Circle(at, 25, colour.WithAlpha(255));
        painter.Ring(at, 25, new SKColor(255, 255, 255, 110), 2);
        painter.Icon(
            Sprite.Icon(icon),
            new Rect(at.X - 15, at.Y - 15, 30, 30),
            colour == Look.Accent ? Look.Ink : Look.White
        );
    }
}
