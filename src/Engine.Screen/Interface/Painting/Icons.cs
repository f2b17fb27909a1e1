/*
 * Turns a text file of icon descriptions into vector shapes, looked up by a sprite's name. The
 * first lookup reads the whole file through Read, which has Shape parse each piece between bars,
 * and later lookups reuse the table. Bad lines are logged and skipped, so their icons show as the
 * box in missing.
 */
using System.Globalization;
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>The icons described in Interface/icons.txt: each has a name and shapes on a field of 24 by 24.</summary>
static class Icons
{
    static Dictionary<string, (SKPath, float, SKColor?)[]>? all;
    static readonly (SKPath, float, SKColor?)[] missing =
    [
        (SKPath.ParseSvgPathData("M4 4H20V20H4Z")!, 2, null),
    ];

    /// <summary>
    /// An empty table is kept too, so a file that wasn't found isn't searched for again.
    /// </summary>
    public static (SKPath Path, float Width, SKColor? Colour)[] Of(Sprite sprite) =>
        (all ??= Read()).GetValueOrDefault(sprite.Name, missing);

    static Dictionary<string, (SKPath, float, SKColor?)[]> Read()
    {
        Dictionary<string, (SKPath, float, SKColor?)[]> found = [];
        if (Resources.FileOf("Interface/icons", ".txt") is not { } file)
        {
            Log.Error("Interface/icons.txt is missing: icons show as boxes");
            return found;
        }
        int number = 0;
        foreach (string line in File.ReadLines(file))
        {
            number++;
            if (line.Length == 0 || line[0] == '#')
                continue;
            int at = line.IndexOf('=');
            try
            {
                // Add throws on a repeated name, so the first entry stays and the repeat is
                // logged. A line without "=" also throws, as at is -1.
                found.Add(
                    line[..at].Trim(),
                    [.. line[(at + 1)..].Split('|', StringSplitOptions.TrimEntries).Select(Shape)]
                );
            }
            catch (Exception e)
            {
                Log.Error($"Interface/icons.txt, line {number}: {e.Message}");
            }
        }
        return found;
    }

    /// <summary>Reads one shape of an icon: "fill" or the width of the line, an optional colour, then the outline.</summary>
    static (SKPath, float, SKColor?) Shape(string text)
    {
        // Splits only at the first space, as outlines contain spaces: "2 #ff0000 M4 4H20" gives
        // width 2, then the colour, then "M4 4H20".
        string[] words = text.Split(' ', 2);
        float width = words[0] == "fill" ? 0 : float.Parse(words[0], CultureInfo.InvariantCulture);
        SKColor? colour = null;
        if (words[1][0] == '#')
        {
            words = words[1].Split(' ', 2);
            colour = SKColor.Parse(words[0]);
        }
        SKPath path = SKPath.ParseSvgPathData(words[1]) ?? throw new FormatException("no outline");
        // With even-odd filling, an outline inside another one cuts a hole, whatever its
        // direction.
        path.FillType = SKPathFillType.EvenOdd;
        return (path, width, colour);
    }
}
