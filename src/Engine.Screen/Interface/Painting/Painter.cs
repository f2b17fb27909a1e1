using System.Numerics;
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>Draws boxes, lines, icons and texts in canvas units, with the opacity of the groups that contain them.</summary>
sealed class Painter
{
    static readonly SKPaint fill = new() { IsAntialias = true };
    static readonly SKPaint stroke = new()
    {
        IsAntialias = true,
        IsStroke = true,
        StrokeCap = SKStrokeCap.Round,
        StrokeJoin = SKStrokeJoin.Round,
    };

    public SKCanvas Canvas { get; set; } = null!;

    /// <summary>Connection of the canvas to the graphics card; null when painting in memory.</summary>
    public GRContext? Context { get; set; }

    /// <summary>
    /// Whether the painter is only calculating a checksum of what it is told to draw, without painting anything. The checksum
    /// shows whether the result has changed.
    /// </summary>
    bool sums;
    long sum;

    /// <summary>
    /// Returns a checksum of everything that an action would paint, without painting it. If the checksum is the same as
    /// before, the cached image can be used again.
    /// </summary>
    public long Sum(Action<Painter> paint)
    {
        (SKCanvas canvas, float alpha) = (Canvas, Alpha);
        (Canvas, Alpha, sums, sum) = (nothing, 1, true, 17);
        paint(this);
        (Canvas, Alpha, sums) = (canvas, alpha, false);
        return sum;
    }

    static readonly SKNoDrawCanvas nothing = new(16, 16);

    public bool Sums => sums;

    public void Mix(long value) => sum = (sum ^ value) * 1099511628211 + (sum >> 29);

    void Mix(SKColor colour, Rect r, float more)
    {
        Mix((uint)Dim(colour));
        Mix(
            BitConverter.SingleToInt32Bits(r.X) ^ ((long)BitConverter.SingleToInt32Bits(r.Y) << 32)
        );
        Mix(
            BitConverter.SingleToInt32Bits(r.Width)
                ^ ((long)BitConverter.SingleToInt32Bits(r.Height) << 32)
        );
        Mix(BitConverter.SingleToInt32Bits(more));
    }

    public void Image(SKImage image, float x, float y) =>
        Canvas.DrawImage(image, x, y, SKSamplingOptions.Default, Fill(SKColors.White));

    /// <summary>Factor on the opacity of everything that is drawn.</summary>
    public float Alpha { get; set; } = 1;

    /// <summary>Whether the controls that are being drawn can be used; if not, they are greyed out.</summary>
    public bool Usable { get; set; } = true;

    public SKColor Dim(SKColor colour) =>
        Alpha >= 1 ? colour : colour.WithAlpha((byte)(colour.Alpha * MathF.Max(0, Alpha)));

    SKPaint Fill(SKColor colour)
    {
        fill.Color = Dim(colour);
        return fill;
    }

    SKPaint Stroke(SKColor colour, float width)
    {
        stroke.Color = Dim(colour);
        stroke.StrokeWidth = width;
        return stroke;
    }

    public void Box(Rect r, float corner, SKColor colour)
    {
        if (colour.Alpha == 0 || r.Width <= 0)
            return;
        if (sums)
        {
            Mix(colour, r, corner);
            return;
        }
        Canvas.DrawRoundRect(r.X, r.Y, r.Width, r.Height, corner, corner, Fill(colour));
    }

    /// <summary>Draws a box without smoothing its edges, so that boxes side by side leave no gap and don't overlap.</summary>
    public void Sheet(Rect r, SKColor colour)
    {
        fill.IsAntialias = false;
        Box(r, 0, colour);
        fill.IsAntialias = true;
    }

    /// <summary>Paints a box with a gradient or another paint of the caller's, at the painter's present opacity.</summary>
    public void Box(Rect r, float corner, SKPaint paint)
    {
        if (sums)
        {
            Mix(SKColors.White, r, corner);
            Mix(paint.Shader?.Handle ?? 0);
            return;
        }
        paint.Color = Dim(SKColors.White);
        Canvas.DrawRoundRect(r.X, r.Y, r.Width, r.Height, corner, corner, paint);
    }

    /// <summary>Draws a line along the inside of a box's edge.</summary>
    public void Edge(Rect r, float corner, SKColor colour, float width)
    {
        if (colour.Alpha == 0)
            return;
        if (sums)
        {
            Mix(colour, r, width);
            return;
        }
        Rect inner = r.Grown(-width / 2);
        float c = MathF.Max(0, corner - width / 2);
        Canvas.DrawRoundRect(
            inner.X,
            inner.Y,
            inner.Width,
            inner.Height,
            c,
            c,
            Stroke(colour, width)
        );
    }

    public void Circle(Vector2 centre, float radius, SKColor colour)
    {
        if (sums)
            Mix(colour, new Rect(centre.X, centre.Y, radius, 0), 0);
        else
            Canvas.DrawCircle(centre.X, centre.Y, radius, Fill(colour));
    }

    public void Ring(Vector2 centre, float radius, SKColor colour, float width)
    {
        if (sums)
            Mix(colour, new Rect(centre.X, centre.Y, radius, 0), width);
        else
            Canvas.DrawCircle(centre.X, centre.Y, radius, Stroke(colour, width));
    }

    /// <summary>Draws part of a ring, from a start angle on by some degrees; 0 is right, 90 is down.</summary>
    public void Arc(
        Vector2 centre,
        float radius,
        float from,
        float by,
        SKColor colour,
        float width,
        bool round = true
    )
    {
        if (sums)
        {
            Mix(colour, new Rect(centre.X, centre.Y, from, by), width + radius);
            return;
        }
        SKPaint paint = Stroke(colour, width);
        paint.StrokeCap = round ? SKStrokeCap.Round : SKStrokeCap.Butt;
        Canvas.DrawArc(
            new SKRect(centre.X - radius, centre.Y - radius, centre.X + radius, centre.Y + radius),
            from,
            by,
            false,
            paint
        );
        paint.StrokeCap = SKStrokeCap.Round;
    }

    /// <summary>Draws an arrow with a dark edge. It points up, or is turned clockwise by some degrees.</summary>
    public void Arrow(Vector2 centre, float size, float turned, SKColor colour)
    {
        if (sums)
        {
            Mix(colour, new Rect(centre.X, centre.Y, size, turned), 0);
            return;
        }
        Canvas.Save();
        Canvas.Translate(centre.X, centre.Y);
        Canvas.RotateDegrees(turned);
        Canvas.Scale(size);
        Canvas.DrawPath(arrow, Stroke(new SKColor(0, 0, 0, 190), 0.45f));
        Canvas.DrawPath(arrow, Fill(colour));
        Canvas.Restore();
    }

    static readonly SKPath arrow = SKPath.ParseSvgPathData("M0 -1.1L0.8 0.95L0 0.5L-0.8 0.95Z")!;

    public void Stroke(Vector2 from, Vector2 to, SKColor colour, float width)
    {
        if (sums)
            Mix(colour, new Rect(from.X, from.Y, to.X, to.Y), width);
        else
            Canvas.DrawLine(from.X, from.Y, to.X, to.Y, Stroke(colour, width));
    }

    /// <summary>Draws an icon or texture in the middle of a rectangle, as large as fits without changing its proportions.</summary>
    /// <param name="stretch">Whether a texture fills the whole rectangle instead.</param>
    public void Icon(Sprite sprite, Rect r, SKColor colour, bool stretch = false)
    {
        if (sprite.Texture is { } texture)
        {
            Picture(texture, r, colour, stretch);
            return;
        }
        if (sums)
        {
            Mix(colour, r, sprite.GetHashCode());
            return;
        }
        float side = MathF.Min(r.Width, r.Height);
        if (Context is not null && Mask(sprite, r, side, colour))
            return;
        Canvas.Save();
        Canvas.Translate(r.Centre.X - side / 2, r.Centre.Y - side / 2);
        Canvas.Scale(side / 24);
        foreach ((SKPath path, float width, SKColor? own) in Icons.Of(sprite))
            Canvas.DrawPath(path, width > 0 ? Stroke(own ?? colour, width) : Fill(own ?? colour));
        Canvas.Restore();
    }

    bool Mask(Sprite sprite, Rect r, float side, SKColor colour)
    {
        SKMatrix m = Canvas.TotalMatrix;
        float scale = MathF.Sqrt(m.ScaleX * m.ScaleX + m.SkewY * m.SkewY);
        int pixels = (int)MathF.Ceiling(side * scale);
        if (pixels is <= 0 or > 512 || Masks.Of(sprite, pixels) is not { } mask)
            return false;
        (float x, float y) = (r.Centre.X - side / 2, r.Centre.Y - side / 2);
        float size = pixels / scale;
        if (m.SkewX == 0)
        {
            // Move the icon to whole pixels of the window, so that it stays sharp.
            x = (MathF.Round(x * m.ScaleX + m.TransX) - m.TransX) / m.ScaleX;
            y = (MathF.Round(y * m.ScaleY + m.TransY) - m.TransY) / m.ScaleY;
        }
        Canvas.DrawImage(
            mask,
            new SKRect(x, y, x + size, y + size),
            new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.None),
            Fill(colour)
        );
        return true;
    }

    /// <summary>Draws only inside a box until the canvas is restored.</summary>
    public void Clip(Rect r, float corner)
    {
        SKRect box = new(r.X, r.Y, r.Right, r.Bottom);
        if (corner <= 0)
        {
            Canvas.ClipRect(box);
            return;
        }
        using SKRoundRect round = new(box, corner);
        Canvas.ClipRoundRect(round, antialias: true);
    }

    /// <summary>Fills a box that has round corners with a texture; whatever doesn't fit is cut off.</summary>
    public void Cover(Texture texture, Rect r, float corner, SKColor tint)
    {
        float scale = MathF.Max(r.Width / texture.Width, r.Height / texture.Height);
        Vector2 size = new Vector2(texture.Width, texture.Height) * scale;
        Vector2 at = r.Centre - size / 2;
        Canvas.Save();
        Clip(r, corner);
        Picture(texture, new Rect(at.X, at.Y, size.X, size.Y), tint, true);
        Canvas.Restore();
    }

    public void Picture(Texture texture, Rect r, SKColor tint, bool stretch)
    {
        if (sums)
        {
            Mix(tint, r, texture.GetHashCode());
            Mix((texture as ImageTexture)?.Version ?? Clock.Frame);
            return;
        }
        if (Pictures.Of(texture) is not { } image)
            return;
        if (!stretch)
        {
            float scale = MathF.Min(r.Width / image.Width, r.Height / image.Height);
            (float w, float h) = (image.Width * scale, image.Height * scale);
            r = new Rect(r.Centre.X - w / 2, r.Centre.Y - h / 2, w, h);
        }
        SKPaint paint = Fill(tint);
        using SKColorFilter? filter =
            (uint)tint == (uint)SKColors.White
                ? null
                : SKColorFilter.CreateBlendMode(tint, SKBlendMode.Modulate);
        paint.ColorFilter = filter;
        Canvas.DrawImage(
            image,
            new SKRect(r.X, r.Y, r.Right, r.Bottom),
            new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.None),
            paint
        );
        paint.ColorFilter = null;
    }

    /// <summary>
    /// Draws a laid-out text in a rectangle. A text that is too wide is shrunk; the result is the scale used, 1 if it fits.
    /// </summary>
    public float Text(TextLayout text, Rect r, Align across, Align down, SKColor colour)
    {
        if (sums)
        {
            Mix(colour, r, text.GetHashCode());
            return 1;
        }
        float shrink = text.Width > r.Width + 0.5f && r.Width > 0 ? r.Width / text.Width : 1;
        float y = r.Y + (r.Height - text.Height * shrink) * Part(down);
        if (Seen is not null && Alpha > 0.05f)
            Note(text, r, y, across, shrink);
        Canvas.Save();
        Canvas.Translate(r.X, y);
        if (shrink < 1)
            Canvas.Scale(shrink);
        foreach (TextPiece piece in text.Pieces)
        {
            float x = piece.X + (r.Width / shrink - piece.LineWidth) * Part(across);
            SKColor c = isShadow ? colour : piece.Colour ?? colour;
            if (piece.Sprite is { } sprite)
                Icon(
                    sprite,
                    new Rect(x, piece.Baseline - piece.Size * 0.87f, piece.Size, piece.Size),
                    c
                );
            else if (piece.Line.Blob is { } blob)
                Canvas.DrawText(blob, x, piece.Baseline, Fill(c));
            if (piece.Struck)
            {
                float at = piece.Baseline - piece.Size * 0.3f;
                Stroke(new(x, at), new(x + piece.Line.Width, at), c, piece.Size * 0.07f);
            }
        }
        Canvas.Restore();
        return shrink;
    }

    /// <summary>Whether a text's shadow is being drawn. Colour tags in the text are then ignored.</summary>
    bool isShadow;

    /// <summary>Paints a text's shadow: the same letters in half-transparent black.</summary>
    public void Shadow(TextLayout text, Rect r, Align across, Align down)
    {
        List<(TextLayout, Rect, float)>? seen = Seen;
        Seen = null;
        isShadow = true;
        Text(text, r, across, down, new SKColor(0, 0, 0, 170));
        isShadow = false;
        Seen = seen;
    }

    void Note(TextLayout text, Rect r, float y, Align across, float shrink)
    {
        float width = text.Width * shrink;
        SKRect place = Canvas.TotalMatrix.MapRect(
            SKRect.Create(r.X + (r.Width - width) * Part(across), y, width, text.Height * shrink)
        );
        // Leave out texts that a scroll view hides or cuts off: the layout check only looks at those that are completely
        // visible.
        if (
            Canvas.DeviceClipBounds is var clip
            && !SKRect.Create(clip.Left, clip.Top, clip.Width, clip.Height).Contains(place)
        )
            return;
        Seen!.Add((text, new Rect(place.Left, place.Top, place.Width, place.Height), shrink));
    }

    /// <summary>Paints one line of text that a control draws itself, such as a button's label.</summary>
    public void Label(
        string text,
        SKTypeface face,
        float size,
        Rect r,
        Align across,
        SKColor colour
    ) =>
        Text(
            TextLayout.Of(text, face, size, float.PositiveInfinity),
            r,
            across,
            Align.Centre,
            colour
        );

    /// <summary>
    /// Empties the list of visible texts (<see cref="Seen"/>) for the layout check. Called when something, such as a dialog's
    /// dark background, covers all that was painted before.
    /// </summary>
    public void Cover() => Seen?.Clear();

    /// <summary>
    /// The texts painted so far, with their position in pixels and how much they were shrunk. Null, unless a check has set it
    /// to a list.
    /// </summary>
    public List<(TextLayout Text, Rect Place, float Shrink)>? Seen { get; set; }

    static float Part(Align align) =>
        align switch
        {
            Align.Centre => 0.5f,
            Align.End => 1,
            _ => 0,
        };

    /// <summary>Paints one line of plain text, placed by its middle or left edge and its baseline.</summary>
    public void Letters(
        string text,
        SKTypeface face,
        float size,
        Vector2 at,
        SKColor colour,
        bool centred = true
    )
    {
        Line line = Shaper.Shape(text, face, size);
        if (sums)
        {
            Mix(colour, new Rect(at.X, at.Y, size, 0), line.GetHashCode());
            return;
        }
        if (line.Blob is { } blob)
            Canvas.DrawText(blob, at.X - (centred ? line.Width / 2 : 0), at.Y, Fill(colour));
    }
}
