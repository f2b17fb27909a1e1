using System.Diagnostics;
using System.Reflection;
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>The interface's typeface in its weights, and other typefaces for letters that it lacks.</summary>
static class Fonts
{
    static readonly Dictionary<string, SKTypeface> faces = Read();
    static readonly Dictionary<int, SKTypeface> substitutes = [];
    static readonly Dictionary<(nint, float), SKFont> fonts = [];

    public static SKTypeface Regular { get; } = Face("Regular");
    public static SKTypeface Medium { get; } = Face("Medium");
    public static SKTypeface SemiBold { get; } = Face("SemiBold");
    public static SKTypeface Bold { get; } = Face("Bold");

    static SKTypeface Face(string weight) =>
        faces.TryGetValue("Inter-" + weight, out SKTypeface? face) ? face : SKTypeface.Default;

    /// <summary>
    /// Reads the interface's fonts. They come in a .NET library, of which only the embedded font files are used. The
    /// library's file stays open as long as the game runs, because letters are painted straight from it.
    /// </summary>
    static unsafe Dictionary<string, SKTypeface> Read()
    {
        Dictionary<string, SKTypeface> found = [];
        string file = Path.Combine(AppContext.BaseDirectory, "fonts", "Inter.bin");
        try
        {
            using UnmanagedMemoryStream stream = (UnmanagedMemoryStream)
                Assembly.LoadFile(file).GetManifestResourceStream("!AvaloniaResources")!;
            using BinaryReader reader = new(stream);
            int start = reader.ReadInt32() + 4;
            reader.ReadInt32();
            (string Name, int Offset, int Length)[] entries = new (string, int, int)[
                reader.ReadInt32()
            ];
            foreach (ref (string, int, int) entry in entries.AsSpan())
                entry = (reader.ReadString(), reader.ReadInt32(), reader.ReadInt32());
            foreach ((string name, int offset, int length) in entries)
            {
                if (!name.EndsWith(".ttf"))
                    continue;
                stream.Position = start + offset;
                using SKData data = SKData.Create((nint)stream.PositionPointer, length);
                found[Path.GetFileNameWithoutExtension(name)] = SKTypeface.FromData(data);
            }
        }
        catch (Exception e)
        {
            Log.Error($"The typeface in {file} can't be read, another one takes its place", e);
        }
        return found;
    }

    /// <summary>Typefaces of the system that have letters which the interface's own one lacks.</summary>
    static readonly List<SKTypeface> fallbacks = [];

    /// <summary>
    /// Seconds spent on searching the system's typefaces. Each search takes milliseconds, and another player's message may
    /// consist of rare letters only. So at first AtFirst seconds are allowed, and later this fraction of the time played.
    /// </summary>
    static double searched;
    const double AtFirst = 0.2;
    const double Part = 0.01;

    static SKTypeface? Search(int letter)
    {
        long begun = Stopwatch.GetTimestamp();
        SKTypeface? other = SKFontManager.Default.MatchCharacter(letter);
        searched += Stopwatch.GetElapsedTime(begun).TotalSeconds;
        if (other is not null)
            fallbacks.Add(other);
        return other;
    }

    /// <summary>Returns the given typeface, or the system's best one for a letter that it lacks.</summary>
    public static SKTypeface For(SKTypeface face, int letter)
    {
        if (letter < 0x250 || Font(face, 16).ContainsGlyph(letter))
            return face;
        if (substitutes.TryGetValue(letter, out SKTypeface? other))
            return other;
        other = fallbacks.Find(known => Font(known, 16).ContainsGlyph(letter));
        if (other is null && searched > AtFirst + Part * Clock.RealTime)
            return face;
        return substitutes[letter] = other ?? Search(letter) ?? face;
    }

    public static SKFont Font(SKTypeface face, float size)
    {
        if (!fonts.TryGetValue((face.Handle, size), out SKFont? font))
            fonts[(face.Handle, size)] = font = new SKFont(face, size)
            {
                Subpixel = true,
                Edging = SKFontEdging.Antialias,
                Hinting = SKFontHinting.None,
            };
        return font;
    }
}
