using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Text that floats at its object's position in the scene, turned to the camera.</summary>
public sealed class WorldText : Component
{
    static readonly List<WorldText> all = [];

    public string Content { get; set; } = "";

    /// <summary>Height of the letters in metres.</summary>
    [LevelValue]
    public float Height { get; set; } = 0.3f;

    /// <summary>The smallest size of the letters in pixels, however far away they are.</summary>
    [LevelValue]
    public float MinSize { get; set; } = 5;

    /// <summary>The distance in metres up to which the text is shown; 0 for any.</summary>
    [LevelValue]
    public float MaxDistance { get; set; }

    /// <summary>
    /// Whether the text is written on a board, such as a leaderboard. It then lies flat on the board, and is hidden from cameras
    /// behind that, the side to which this object's z axis points.
    /// </summary>
    public bool OnBoard { get; set; }

    /// <summary>
    /// Whether the text is painted on a dark plate, and over all texts without one. This keeps a vehicle's name tag readable
    /// in front of a sign with text.
    /// </summary>
    public bool OnPlate { get; set; }

    /// <summary>
    /// Greatest fraction of the window's width that a plate covers, however near it is. The names of players who drive side by
    /// side would otherwise hide the road.
    /// </summary>
    const float WidestPlate = 0.15f;

    /// <summary>Height in pixels in which letters are laid out.</summary>
    const float Size = 64;

    /// <summary>
    /// Fraction of the window's height, from its top, that stays free for instruments. Texts that would be higher are moved
    /// down.
    /// </summary>
    public float TopMargin { get; set; }

    public Color Tint { get; set; } = Color.White;

    /// <summary>Rectangle of the window that the text's plate covers in this frame; empty if the text isn't in view.</summary>
    Rect plate;

    /// <summary>Whether a text on a plate covers a part of this rectangle of the window.</summary>
    public static bool Covers(Rect place) =>
        all.Exists(text => text.OnPlate && text.plate.Width > 0 && text.plate.Overlaps(place));

    internal static void ForgetAll() => all.Clear();

    protected internal override void OnEnabled() => all.Add(this);

    protected internal override void OnDisabled() => all.Remove(this);

    internal static void PaintAll(Painter painter, int width, int height)
    {
        if (all.Count == 0 || Camera.Main is not { } camera)
            return;
        painter.Alpha = 1;
        foreach (WorldText text in all)
            if (!text.OnPlate)
                text.Paint(painter, camera, width, height);
        foreach (WorldText text in all)
            if (text.OnPlate)
                text.Paint(painter, camera, width, height);
    }

    void Paint(Painter painter, Camera camera, int width, int height)
    {
        plate = default;
        Vector3 at = camera.WorldToScreen(Position);
        if (at.Z < camera.Near || (MaxDistance > 0 && at.Z > MaxDistance) || Content == "")
            return;
        if (OnBoard)
        {
            PaintOnBoard(painter, camera);
            return;
        }
        at.Y = MathF.Max(at.Y, TopMargin * height);
        float tall = camera.Orthographic
            ? Height / camera.OrthographicSize / 2 * height
            : Height / (at.Z * MathF.Tan(camera.FieldOfView * Angles.ToRadians / 2)) / 2 * height;
        float scale = MathF.Max(tall, MinSize) / Size;
        TextLayout layout = Lay();
        if (OnPlate)
            scale = MathF.Min(scale, WidestPlate * width / layout.Width);
        (float w, float h) = (layout.Width * scale, layout.Height * scale);
        if (at.X + w < 0 || at.X - w > width || at.Y + h < 0 || at.Y - h > height)
            return;
        plate = new Rect(at.X - w / 2, at.Y - h / 2, w, h);
        painter.Canvas.Save();
        painter.Canvas.Translate(at.X - w / 2, at.Y - h / 2);
        painter.Canvas.Scale(scale);
        Rect room = new(0, 0, layout.Width, layout.Height);
        if (OnPlate)
        {
            Rect behind = new(
                -Size / 3,
                -Size / 8,
                layout.Width + 2 * Size / 3,
                layout.Height + Size / 4
            );
            painter.Box(behind, Size / 3, new SkiaSharp.SKColor(18, 20, 22, 215));
            painter.Edge(behind, Size / 3, new SkiaSharp.SKColor(255, 255, 255, 90), Size / 20);
        }
        painter.Shadow(layout, room with { X = 3, Y = 3 }, Align.Centre, Align.Start);
        painter.Text(layout, room, Align.Centre, Align.Start, Look.Of(Tint));
        painter.Canvas.Restore();
    }

    /// <summary>Paints the text as it looks on its board from the camera's place, narrower and slanted when seen from the side.</summary>
    void PaintOnBoard(Painter painter, Camera camera)
    {
        if (Vector3.Dot(camera.Position - Position, Object.Forward) > 0)
            return;
        TextLayout layout = Lay();
        float metres = Height / Size;
        Vector3 across = metres * Object.Right;
        Vector3 down = -metres * Object.Up;
        Vector3 corner = Position - layout.Width / 2 * across - layout.Height / 2 * down;
        Vector3 right = corner + layout.Width * across;
        Vector3 below = layout.Height * down;
        foreach (
            Vector3 end in (ReadOnlySpan<Vector3>)[corner, right, corner + below, right + below]
        )
            if (camera.WorldToScreen(end).Z < camera.Near)
                return;
        // A place on the screen times its depth changes evenly along the board.
        Vector3 start = Even(corner);
        Vector3 x = (Even(right) - start) / layout.Width;
        Vector3 y = (Even(corner + below) - start) / layout.Height;
        painter.Canvas.Save();
        painter.Canvas.Concat(
            new SkiaSharp.SKMatrix(x.X, y.X, start.X, x.Y, y.Y, start.Y, x.Z, y.Z, start.Z)
        );
        Rect room = new(0, 0, layout.Width, layout.Height);
        painter.Text(layout, room, Align.Centre, Align.Start, Look.Of(Tint));
        painter.Canvas.Restore();

        Vector3 Even(Vector3 place)
        {
            Vector3 seen = camera.WorldToScreen(place);
            return new Vector3(seen.X * seen.Z, seen.Y * seen.Z, seen.Z);
        }
    }

    /// <summary>Letters are laid out in one size and then scaled, so that a moving camera doesn't require a new layout.</summary>
    TextLayout Lay() => TextLayout.Of(Content, Fonts.SemiBold, Size, float.PositiveInfinity);
}
