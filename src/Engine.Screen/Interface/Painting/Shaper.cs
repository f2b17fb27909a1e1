/*
 * Shape looks a text up by its content, typeface and size, and has Make build it if it is missing.
 * Make splits the text into runs that one typeface can show, and Add shapes each run with HarfBuzz
 * and appends its glyphs to a common blob. The pen position x passes from run to run and ends as
 * the line's width. The caches and the buffer are shared, so calls must not overlap.
 */
using HarfBuzzSharp;
using SkiaSharp;
using SkiaSharp.HarfBuzz;

namespace Vostrane.Engine;

/// <summary>Turns text into positioned glyphs, with kerning, joined scripts and digits of equal width. Results are cached.</summary>
static class Shaper
{
    /// <summary>
    /// HarfBuzz units per text size, so one opened font serves all sizes: at size 23, an advance of
    /// 256 becomes 11.5.
    /// </summary>
    const int Scale = 512;
    const int Most = 6000;

    static readonly Dictionary<(string, nint, float), Line> lines = [];
    static readonly Dictionary<nint, Font> shapers = [];
    static readonly Feature[] figures = [Feature.Parse("tnum=1"), Feature.Parse("calt=1")];
    static readonly HarfBuzzSharp.Buffer buffer = new();

    public static Line Shape(string text, SKTypeface face, float size)
    {
        if (lines.TryGetValue((text, face.Handle, size), out Line? known))
            return known;
        if (lines.Count >= Most)
            lines.Clear();
        return lines[(text, face.Handle, size)] = Make(text, face, size);
    }

    static Line Make(string text, SKTypeface face, float size)
    {
        if (text.Length == 0)
            return new Line(null, 0);
        using SKTextBlobBuilder builder = new();
        float x = 0;
        for (int start = 0; start < text.Length; )
        {
            SKTypeface used = Fonts.For(face, LetterAt(text, start));
            int end = start;
            // Spaces stay in the current run, whatever their typeface. The loop relies on
            // Fonts.For returning the same object for the same letter; otherwise end would stay at
            // start and Make would never finish.
            while (
                end < text.Length
                && (text[end] == ' ' || ReferenceEquals(Fonts.For(face, LetterAt(text, end)), used))
            )
                end += char.IsSurrogatePair(text, end) ? 2 : 1;
            x = Add(builder, text.AsSpan(start, end - start), used, size, x);
            start = end;
        }
        return new Line(builder.Build(), x);
    }

    static int LetterAt(string text, int at) =>
        char.IsSurrogatePair(text, at) ? char.ConvertToUtf32(text, at) : text[at];

    static float Add(
        SKTextBlobBuilder builder,
        ReadOnlySpan<char> text,
        SKTypeface face,
        float size,
        float x
    )
    {
        if (!shapers.TryGetValue(face.Handle, out Font? font))
            shapers[face.Handle] = font = Open(face);
        buffer.ClearContents();
        buffer.AddUtf16(text);
        // Script and direction are guessed from the run's letters, so this must follow AddUtf16
        // and precede shaping.
        buffer.GuessSegmentProperties();
        font.Shape(buffer, figures);
        ReadOnlySpan<GlyphInfo> infos = buffer.GetGlyphInfoSpan();
        ReadOnlySpan<GlyphPosition> places = buffer.GetGlyphPositionSpan();
        ushort[] glyphs = new ushort[infos.Length];
        SKPoint[] points = new SKPoint[infos.Length];
        float unit = size / Scale;
        for (int i = 0; i < infos.Length; i++)
        {
            // After shaping, Codepoint holds a glyph's index in the font, not a character.
            glyphs[i] = (ushort)infos[i].Codepoint;
            // HarfBuzz counts y upwards and Skia downwards, hence the minus. Offsets move only
            // this glyph; the advance moves the pen.
            points[i] = new SKPoint(x + places[i].XOffset * unit, -places[i].YOffset * unit);
            x += places[i].XAdvance * unit;
        }
        builder.AddPositionedRun(glyphs, Fonts.Font(face, size), points);
        return x;
    }

    static Font Open(SKTypeface face)
    {
        using Blob blob = face.OpenStream(out int index).ToHarfBuzzBlob();
        using Face opened = new(blob, index) { UnitsPerEm = face.UnitsPerEm };
        // The font keeps its own reference to the face, and the face to the blob, so both can be
        // disposed of here.
        Font font = new(opened);
        font.SetScale(Scale, Scale);
        font.SetFunctionsOpenType();
        return font;
    }
}
