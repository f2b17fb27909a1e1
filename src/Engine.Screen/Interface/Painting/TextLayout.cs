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
        List<Span> spans = Read(content, style);
        for (int at = 0; at < spans.Count; at++)
        {
            Span span = spans[at];
            float joined = JoinedWidth(spans, at + 1);
            if (span.Sprite is not null)
            {
                if (isCut)
                    continue;
                if (used + span.Style.Size + joined > width && used > 0 && !Joins(spans, at))
                    Break(span.Style);
                line.Add(span);
                used += span.Style.Size * SpriteWidth;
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
                    Fill(
                        paragraphs[i],
                        span.Style,
                        i == 0 && Joins(spans, at),
                        i == paragraphs.Length - 1 ? joined : 0
                    );
            }
        }
        Break(style);
        return;

        // Parameters: isJoined is true if the text goes on without a space where the line ends so far, and so can't begin a
        // new one. joined is the width of what follows the text without a space, such as a full stop after an icon.
        void Fill(string text, Style look, bool isJoined, float joined)
        {
            int from = 0;
            for (int at = 0; at < text.Length; )
            {
                int end = EndOfWord(text, at);
                if (mostRows > 0)
                    end = at + Fitting(text[at..end], look);
                float word = WidthOf(text[at..end].TrimEnd(' '), look);
                if (end == text.Length && text[^1] != ' ')
                    word += joined;
                // The last row that is allowed leaves space for the dots that tell of more.
                float space = rows == mostRows ? width - look.Size : width;
                if (used > 0 && used + word > space + 0.01f && !(isJoined && at == 0))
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

    /// <summary>Width of an icon and the space around it, in heights of the text.</summary>
    const float SpriteWidth = 1.1f;

    /// <summary>Index behind the word that begins at <c>at</c> and its space. The groups of a number, as in 1 700, are one word.</summary>
    static int EndOfWord(string text, int at)
    {
        int space = text.IndexOf(' ', at);
        while (
            space > at
            && space + 1 < text.Length
            && char.IsAsciiDigit(text[space - 1])
            && char.IsAsciiDigit(text[space + 1])
        )
            space = text.IndexOf(' ', space + 1);
        return space < 0 ? text.Length : space + 1;
    }

    static float WidthOf(string text, Style look) => Shaper.Shape(text, look.Face, look.Size).Width;

    /// <summary>Whether a part of the text belongs to the same word as the part before it, because no space is between them.</summary>
    static bool Joins(List<Span> spans, int at) =>
        at > 0 && !EndsWord(spans[at - 1], ^1) && !EndsWord(spans[at], 0);

    static bool EndsWord(Span span, Index letter) =>
        span.Sprite is null && (span.Text.Length == 0 || span.Text[letter] is ' ' or '\n');

    /// <summary>Width of what belongs to the same word as the part of the text before <c>next</c>.</summary>
    static float JoinedWidth(List<Span> spans, int next)
    {
        float width = 0;
        for (; next < spans.Count && Joins(spans, next); next++)
        {
            Span span = spans[next];
            if (span.Sprite is not null)
            {
                width += span.Style.Size * SpriteWidth;
                continue;
            }
            int end = span.Text.AsSpan().IndexOfAny(' ', '\n');
            width += WidthOf(end < 0 ? span.Text : span.Text[..end], span.Style);
            if (end >= 0)
                break;
        }
        return width;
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
