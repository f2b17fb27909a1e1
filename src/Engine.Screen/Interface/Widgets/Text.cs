using System.Numerics;
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>
/// Text with tags: br, b, s (struck through), size=20 or size=60%, color=#RRGGBB, and
/// sprite="currencyAtlas" name="gold" for an icon.
/// </summary>
public sealed class Text : Widget
{
    string content = "";
    TextStyle style;
    float fontSize;
    bool wrap;

    [NotCopied]
    TextLayout? layout;

    [NotCopied]
    (string, TextStyle, float, float, int) laidOut;

    public string Content
    {
        get => content;
        set
        {
            value ??= "";
            if (content == value)
                return;
            content = value;
            // A new text only needs a new layout if the area's size depends on the text: 0 means as large as the text.
            if (Area.Size.X == 0 || Area.Size.Y == 0)
                Area.Invalidate();
        }
    }

    public TextStyle Style
    {
        get => style;
        set => Set(ref style, value);
    }

    public Tone Tone { get; set; }

    /// <summary>
    /// Replaces the colour of <see cref="Tone"/>, for example to show a warning in red; null keeps the tone's colour.
    /// </summary>
    public Color? Colour { get; set; }

    /// <summary>Size of the letters in canvas units; 0 uses the size that belongs to the text's style.</summary>
    public float FontSize
    {
        get => fontSize;
        set => Set(ref fontSize, value);
    }

    /// <summary>Horizontal alignment of the text; Start is left.</summary>
    public Align Across { get; set; }

    public Align Down { get; set; } = Align.Centre;

    /// <summary>Whether long lines are broken; otherwise the text shrinks to fit.</summary>
    public bool Wrap
    {
        get => wrap;
        set => Set(ref wrap, value);
    }

    /// <summary>
    /// The most rows for each paragraph of a wrapped text that strangers write; the rest is cut, and endless words are broken.
    /// 0 for no limit.
    /// </summary>
    public int MostRows { get; set; }

    /// <summary>Whether the letters have a dark outline, to be readable over any scene.</summary>
    public bool StandsOut { get; set; }

    /// <summary>Offsets in pixels at which the letters are painted in black below the white ones. Together they make an outline.</summary>
    static readonly (float X, float Y)[] outline = [(-1.5f, -1), (1.5f, -1), (-1.5f, 2), (1.5f, 2)];

    TextLayout Layout(float width)
    {
        width = wrap ? width : float.PositiveInfinity;
        if (layout is not null && laidOut == (content, style, fontSize, width, MostRows))
            return layout;
        (float size, SKTypeface face) = Look.Of(style);
        laidOut = (content, style, fontSize, width, MostRows);
        return layout = TextLayout.Of(
            content,
            face,
            fontSize > 0 ? fontSize : size,
            width,
            MostRows
        );
    }

    internal override Vector2 Measure(float width)
    {
        TextLayout text = Layout(width);
        return new Vector2(MathF.Ceiling(text.Width), text.Height);
    }

    internal override void Paint(Painter painter)
    {
        if (content.Length == 0)
            return;
        SKColor colour = Colour is { } c ? Look.Of(c) : Look.Of(Tone);
        TextLayout text = Layout(Area.Rect.Width);
        if (StandsOut)
        {
            // The outline fades with the letters: alone it would be unreadable.
            float alpha = painter.Alpha;
            painter.Alpha *= Maths.Clamp01(Colour?.A ?? 1);
            foreach ((float x, float y) in outline)
                painter.Shadow(
                    text,
                    Area.Rect with
                    {
                        X = Area.Rect.X + x,
                        Y = Area.Rect.Y + y,
                    },
                    Across,
                    Down
                );
            painter.Alpha = alpha;
        }
        painter.Text(text, Area.Rect, Across, Down, colour);
    }
}
