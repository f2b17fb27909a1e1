using System.Globalization;
using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// A section of a <see cref="SectionText"/>: plain lines, or lines of the form <c>key = value</c>. For a missing key, or one
/// with a wrong value, a getter returns its fallback; wrong values are reported.
/// </summary>
public sealed class TextSection(SectionText text, string name, int line)
{
    readonly HashSet<string> asked = [];

    public string Name => name;

    /// <summary>Line number of the section's name, 0 if the file has no such section.</summary>
    public int Line => line;

    public List<TextLine> Lines { get; } = [];

    /// <summary>Every <c>key = value</c> in order. A line without a key is reported and left out.</summary>
    public IEnumerable<(int Line, string Key, string Value)> Entries()
    {
        foreach (var (number, content) in Lines)
        {
            int equals = content.IndexOf('=');
            if (equals > 0)
                yield return (
                    number,
                    content[..equals].TrimEnd(),
                    content[(equals + 1)..].TrimStart()
                );
            else
                text.Report(number, $"\"{content}\" is not of the form key = value");
        }
    }

    public bool Has(string key) => Find(key, out _, out _);

    public string Text(string key, string fallback = "") =>
        Find(key, out string value, out _) ? value : fallback;

    public float Number(string key, float fallback = 0) =>
        Numbers(key, 1) is [var number] ? number : fallback;

    public int Integer(string key, int fallback = 0)
    {
        if (!Find(key, out string value, out int number))
            return fallback;
        if (int.TryParse(value, NumberStyles.Integer, CultureInfo.InvariantCulture, out int result))
            return result;
        text.Report(number, $"{key} must be a whole number, not \"{value}\"");
        return fallback;
    }

    public bool Flag(string key, bool fallback = false)
    {
        if (!Find(key, out string value, out int number))
            return fallback;
        if (bool.TryParse(value, out bool result))
            return result;
        text.Report(number, $"{key} must be true or false, not \"{value}\"");
        return fallback;
    }

    public Vector2 Pair(string key, Vector2 fallback = default) =>
        Numbers(key, 2) is [var x, var y] ? new Vector2(x, y) : fallback;

    public Vector3 Vector(string key, Vector3 fallback = default) =>
        Numbers(key, 3) is [var x, var y, var z] ? new Vector3(x, y, z) : fallback;

    /// <summary>A colour as three numbers (0..1, larger for strong lights) or as #rrggbb.</summary>
    public Vector3 Colour(string key, Vector3 fallback = default)
    {
        if (!Find(key, out string value, out int number) || !value.StartsWith('#'))
            return Vector(key, fallback);
        if (
            value.Length == 7
            && int.TryParse(value.AsSpan(1), NumberStyles.HexNumber, null, out int rgb)
        )
            return new Vector3(rgb >> 16, (rgb >> 8) & 255, rgb & 255) / 255;
        text.Report(number, $"{key} must be a colour such as #c08040, not \"{value}\"");
        return fallback;
    }

    /// <summary>
    /// Reads exactly this many numbers, separated by spaces. Returns an empty array if the key is missing or wrong.
    /// </summary>
    public float[] Numbers(string key, int count)
    {
        if (!Find(key, out string value, out int number))
            return [];
        var words = value.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[words.Length];
        bool right = words.Length == count;
        for (int i = 0; right && i < count; i++)
            right = TryNumber(words[i], out numbers[i]);
        if (right)
            return numbers;
        text.Report(
            number,
            $"{key} must be {(count == 1 ? "a number" : $"{count} numbers")}, not \"{value}\""
        );
        return [];
    }

    /// <summary>Reports every key that no getter has asked for; most of them are misspelt.</summary>
    public void ReportUnknownKeys()
    {
        foreach (var (number, key, _) in Entries())
            if (!asked.Contains(key))
                text.Report(number, $"[{Name}] knows no \"{key}\"");
    }

    /// <summary>Reads a finite number in the format of the game's files, whatever the player's language is.</summary>
    public static bool TryNumber(ReadOnlySpan<char> word, out float number) =>
        float.TryParse(word, NumberStyles.Float, CultureInfo.InvariantCulture, out number)
        && float.IsFinite(number);

    bool Find(string key, out string value, out int number)
    {
        asked.Add(key);
        foreach (var (at, content) in Lines)
        {
            int equals = content.IndexOf('=');
            if (equals > 0 && content.AsSpan(0, equals).TrimEnd().SequenceEqual(key))
            {
                (value, number) = (content[(equals + 1)..].TrimStart(), at);
                return true;
            }
        }
        (value, number) = ("", 0);
        return false;
    }
}
