using System.Numerics;
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>Shows a texture or icon, which keeps its proportions unless told otherwise.</summary>
public sealed class Picture : Widget
{
    /// <summary>The icon or texture to show.</summary>
    public Sprite? Sprite { get; set; }

    /// <summary>The colour of a vector icon. Textures use <see cref="Tint"/> instead.</summary>
    public Tone Tone { get; set; }

    /// <summary>
    /// Replaces the colour of <see cref="Tone"/>, for example to show a warning in red; null keeps the tone's colour.
    /// </summary>
    public Color? Colour { get; set; }

    /// <summary>The visible fraction of the image, from the left; 1 shows all of it.</summary>
    public float Shown { get; set; } = 1;

    public bool Stretch { get; set; }

    /// <summary>Whether the image fills its area without being stretched; what doesn't fit is cut off.</summary>
    public bool Covers { get; set; }

    /// <summary>Whether the image has the round corners of a panel.</summary>
    public bool IsRound { get; set; }

    /// <summary>A texture's height follows from its width and proportions; icons all have the same standard size.</summary>
    internal override Vector2 Measure(float width) =>
        Sprite?.Texture is { Width: > 0 } t
            ? float.IsInfinity(width)
                ? new Vector2(t.Width, t.Height)
                : new Vector2(width, width * t.Height / t.Width)
            : new Vector2(Look.ControlHeight * 0.6f);

    internal override void Paint(Painter painter)
    {
        if (Sprite is not { } sprite || Shown <= 0)
            return;
        Rect r = Area.Rect;
        SKColor colour =
            Colour is { } c ? Look.Of(c)
            : sprite.Texture is null ? Look.Of(Tone)
            : Look.Of(Tint);
        if (Covers && sprite.Texture is { Width: > 0 } texture)
        {
            painter.Cover(texture, r, IsRound ? Look.Corner : 0, colour);
            return;
        }
        if (Shown >= 1)
        {
            painter.Icon(sprite, r, colour, Stretch);
            return;
        }
        if (painter.Sums)
            painter.Mix(BitConverter.SingleToInt32Bits(Shown));
        painter.Canvas.Save();
        painter.Canvas.ClipRect(new SKRect(r.X, r.Y, r.X + r.Width * Shown, r.Bottom));
        painter.Icon(sprite, r, colour, Stretch);
        painter.Canvas.Restore();
    }
}
