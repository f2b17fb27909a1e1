using System.Globalization;
using System.Text.RegularExpressions;
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>
/// A text that is ready to be painted: its tags for colour, size or icons are applied, its lines are broken, and its size is
/// known.
/// </summary>
sealed partial class TextLayout
{
    const int Most = 3000;
    const float LineHeight = 1.24f;
    const float Ascent = 0.98f;

    readonly record struct Style(SKTypeface Face, float Size, SKColor? Colour, bool Struck);

    readonly record struct Span(string Text, Style Style, Sprite? Sprite);

    static readonly Dictionary<(string, nint, float, float, int), TextLayout> known = [];

    public string Content { get; }
    public List<TextPiece> Pieces { get; } = [];
    public float Width { get; private set; }
    public float Height { get; private set; }

    /// <summary>Lays a text out, breaking lines at the width (infinite for none).</summary>
    /// <param name="mostRows">
    /// The most rows that a paragraph may take before it is cut; 0 for no limit. With a limit, words that are longer than a
    /// row are broken, too.
    /// </param>
    public static TextLayout Of(
        string content,
        SKTypeface face,
        float size,
        float width,
        int mostRows = 0
    )
    {
        (string, nint, float, float, int) key = (content, face.Handle, size, width, mostRows);
        if (known.TryGetValue(key, out TextLayout? made))
            return made;
        if (known.Count >= Most)
            known.Clear();
        return known[key] = new TextLayout(
            content,
            new Style(face, size, null, false),
            width,
            mostRows
        );
    }

    TextLayout(string content, Style style, float width, int mostRows)
    {
        Content = content;
        List<Span> line = [];
        float used = 0;
        int rows = 1;
        bool isCut = false;
        foreach (Span span in Read(content, style))
        {
            if (span.Sprite is not null)
            {
                if (isCut)
                    continue;
                if (used + span.Style.Size > width && used > 0)
                    Break(span.Style);
                line.Add(span);
                used += span.Style.Size * 1.1f;
                continue;
            }
            string[] paragraphs = span.Text.Split('\n');
            for (int i = 0; i < paragraphs.Length; i++)
            {
                if (i > 0)
                {
                    Break(span.Style);
                    (rows, isCut) = (1, false);
                }
                if (paragraphs[i].Length == 0 || isCut)
                    continue;
                if (float.IsInfinity(width))
                    line.Add(span with { Text = paragraphs[i] });
                else
                    Fill(paragraphs[i], span.Style);
            }
        }
        Break(style);
        return;

        void Fill(string text, Style look)
        {
            int from = 0;
            for (int at = 0; at < text.Length; )
            {
                int end = text.IndexOf(' ', at);
                end = end < 0 ? text.Length : end + 1;
                if (mostRows > 0)
                    end = at + Fitting(text[at..end], look);
                float word = WidthOf(text[at..end].TrimEnd(' '), look);
                // The last row that is allowed leaves space for the dots that tell of more.
                float space = rows == mostRows ? width - look.Size : width;
                if (used > 0 && used + word > space + 0.01f)
                {
                    isCut = rows == mostRows;
                    line.Add(new Span(text[from..at] + (isCut ? "…" : ""), look, null));
                    if (isCut)
                        return;
                    rows++;
                    Break(look);
                    from = at;
                }
                used += WidthOf(text[at..end], look);
                at = end;
            }
            if (from < text.Length)
                line.Add(new Span(text[from..], look, null));
        }

        static float WidthOf(string text, Style look) =>
            Shaper.Shape(text, look.Face, look.Size).Width;

        // The number of a word's letters that fit in a row.
        int Fitting(string word, Style look)
        {
            int length = word.Length;
            while (length > 1 && WidthOf(word[..length].TrimEnd(' '), look) > width - look.Size)
                length = length * 9 / 10;
            return char.IsHighSurrogate(word[length - 1]) ? length + 1 : length;
        }

        void Break(Style look)
        {
            End(line, look);
            line.Clear();
            used = 0;
        }
    }

    void End(List<Span> line, Style empty)
    {
        float size = line.Count == 0 ? empty.Size : line.Max(s => s.Style.Size);
        float baseline = Height + size * (Ascent + (LineHeight - 1.21f) / 2);
        int first = Pieces.Count;
        float x = 0;
        for (int i = 0; i < line.Count; i++)
        {
            Span span = line[i];
            Style s = span.Style;
            Line shaped = span.Sprite is not null
                ? new Line(null, s.Size * 1.1f)
                : Shaper.Shape(
                    i == line.Count - 1 ? span.Text.TrimEnd(' ') : span.Text,
                    s.Face,
                    s.Size
                );
            Pieces.Add(
                new TextPiece(shaped, span.Sprite, x, baseline, s.Size, 0, s.Colour, s.Struck)
            );
            x += shaped.Width;
        }
        for (int i = first; i < Pieces.Count; i++)
            Pieces[i] = Pieces[i] with { LineWidth = x };
        Width = MathF.Max(Width, x);
        Height += size * LineHeight;
    }

    static List<Span> Read(string content, Style style)
    {
        List<Span> spans = [];
        if (!content.Contains('<'))
        {
            spans.Add(new Span(content, style, null));
            return spans;
        }
        Stack<(string Name, Style Before)> open = [];
        Style now = style;
        int at = 0;
        foreach (Match tag in Tags().Matches(content))
        {
            string name = tag.Groups[2].Value;
            string value = tag.Groups[3].Value.Trim('"');
            if (tag.Index > at)
                spans.Add(new Span(content[at..tag.Index], now, null));
            at = tag.Index + tag.Length;
            if (name == "br")
                spans.Add(new Span("\n", now, null));
            else if (name == "sprite")
                spans.Add(new Span("", now, Sprite.Icon(tag.Groups[4].Value)));
            else if (tag.Groups[1].Length > 0)
            {
                while (open.TryPop(out (string Name, Style Before) last))
                {
                    now = last.Before;
                    if (last.Name == name)
                        break;
                }
            }
            else
            {
                open.Push((name, now));
                now = name switch
                {
                    "b" => now with { Face = Fonts.Bold },
                    "s" => now with { Struck = true },
                    "size" => now with { Size = SizeOf(value, style.Size, now.Size) },
                    _ => now with { Colour = ColourOf(value) ?? now.Colour },
                };
            }
        }
        if (at < content.Length)
            spans.Add(new Span(content[at..], now, null));
        return spans;
    }

    static float SizeOf(string value, float whole, float otherwise) =>
        !float.TryParse(value.TrimEnd('%'), CultureInfo.InvariantCulture, out float number)
        || number is <= 0 or > 1000
            ? otherwise
        : value.EndsWith('%') ? whole * number / 100
        : number;

    static SKColor? ColourOf(string value)
    {
        // The game's texts write colours as #RRGGBBAA, but the painting library reads #AARRGGBB.
        if (value.Length == 9 && value[0] == '#')
            value = $"#{value[7..]}{value[1..7]}";
        return value switch
        {
            "yellow" => new SKColor(255, 214, 84),
            "green" => new SKColor(126, 214, 120),
            "red" => new SKColor(255, 92, 80),
            _ => SKColor.TryParse(value, out SKColor colour) ? colour : null,
        };
    }

    [GeneratedRegex(
        """<(/?)(br|b|s|size|color|sprite)(?:=("[^">]*"|[^ >]*))?(?: name="?([^">]*)"?)?\s*/?>"""
    )]
    private static partial Regex Tags();
}
