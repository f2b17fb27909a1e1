using System.Globalization;
using System.Text.RegularExpressions;

namespace Vostrane.Game;

/// <summary>
/// Content of a vehicle's set-up file: sections with lines of "key=value". Values missing from the file stay as they were in
/// the vehicle.
/// </summary>
/// <param name="text">The file's whole content.</param>
/// <param name="name">Name of the file in error messages.</param>
public sealed partial class SetupText(string text, string name)
{
    /// <summary>Whether the file has a section of this name.</summary>
    public bool Has(string section) => text.Contains($"[{section}]", StringComparison.Ordinal);

    /// <summary>
    /// Value of a key, empty if there is none. A key missing from its section is taken from a later section, so that axles
    /// can share common values.
    /// </summary>
    public string Value(string key, string section)
    {
        int at = FindKey(key, section);
        if (at < 0 || text.AsSpan(Math.Max(at - 2, 0), Math.Min(at, 2)).Contains('#'))
            return "";
        int end = text.IndexOf('\n', at);
        ReadOnlySpan<char> line = text.AsSpan(at, (end < 0 ? text.Length : end) - at);
        if (line.IndexOf('#') is >= 0 and int comment)
            line = line[..comment];
        int equals = line.IndexOf('=');
        if (equals < 0)
        {
            Malformed(key, section, line.ToString(), "is not of the form key=value");
            return "";
        }
        return line[(equals + 1)..].ToString();
    }

    public void Malformed(string key, string section, string value, string problem)
    {
        int at = Math.Max(FindKey(key, section), 0);
        int line = text.AsSpan(0, at).Count('\n') + 1;
        Log.Error(
            $"Trundlex: {name}({line}): \"{value.Trim()}\" {problem}; [{section}] keeps its {key}"
        );
    }

    /// <summary>Reads a number, or returns the default if the file doesn't have it.</summary>
    public float Number(string section, string key, float usual)
    {
        if (Value(key, section) is not { Length: > 0 } value)
            return usual;
        if (TextSection.TryNumber(value, out float number))
            return number;
        Malformed(key, section, value, "is no number");
        return usual;
    }

    public void Take(string section, string key, ref float place) =>
        place = Number(section, key, place);

    public void Take(string section, string key, ref int place)
    {
        if (Value(key, section) is not { Length: > 0 } value)
            return;
        if (int.TryParse(value, CultureInfo.InvariantCulture, out int number))
            place = number;
        else
            Malformed(key, section, value, "is no whole number");
    }

    /// <summary>Reads True or False, or returns the default if the file has neither.</summary>
    public bool Flag(string section, string key, bool usual)
    {
        if (Value(key, section) is not { Length: > 0 } value)
            return usual;
        if (bool.TryParse(value, out bool flag))
            return flag;
        Malformed(key, section, value, "is neither True nor False");
        return usual;
    }

    public void Take(string section, string key, ref bool place) =>
        place = Flag(section, key, place);

    /// <summary>
    /// Reads a vector from the set-up file into the last parameter. Returns false, and leaves it unchanged, if the file has
    /// no valid one.
    /// </summary>
    public bool Take(string section, string key, ref Vector3 place)
    {
        if (Value(key, section) is not { Length: > 0 } value)
            return false;
        string[] words = value.Replace("(", "").Replace(")", "").Split(',');
        if (
            words.Length >= 3
            && TextSection.TryNumber(words[0], out float x)
            && TextSection.TryNumber(words[1], out float y)
            && TextSection.TryNumber(words[2], out float z)
        )
        {
            place = new Vector3(x, y, z);
            return true;
        }
        Malformed(key, section, value, "is no vector of three numbers");
        return false;
    }

    /// <summary>Reads the torque curve: rows of engine speed and torque, which replace the peak values.</summary>
    public List<(float Rpm, float Torque)> TorqueRows()
    {
        List<(float Rpm, float Torque)> rows = [];
        foreach (Match row in TorqueRow().Matches(text))
        {
            string[] words = row.Value.Split('=')[^1].Split(',');
            if (
                words.Length >= 2
                && TextSection.TryNumber(words[0], out float rpm)
                && TextSection.TryNumber(words[1].Split('#')[0], out float torque)
            )
                rows.Add((rpm, torque));
            else
                Malformed("torque-curve", "engine", row.Value, "is no engine speed and torque");
        }
        return rows;
    }

    public string Content => text;

    /// <summary>All numbers in the file, in their order.</summary>
    public IEnumerable<(string Section, string Key, float Value)> Numbers()
    {
        string section = "";
        foreach (string line in text.Split('\n'))
        {
            string said = line.Split('#')[0].Trim();
            if (said.StartsWith('['))
                section = said.Trim('[', ']');
            else if (
                said.Split('=') is [var key, var value]
                && TextSection.TryNumber(value, out float number)
            )
                yield return (section, key.Trim(), number);
        }
    }

    /// <summary>
    /// Returns a copy with a changed value. Comments and unknown lines are kept; a missing key or section is added.
    /// </summary>
    public SetupText With(string section, string key, string value)
    {
        int header = text.IndexOf($"[{section}]", StringComparison.Ordinal);
        if (header < 0)
        {
            string gap = text.Length == 0 ? "" : "\n\n";
            return new($"{text.TrimEnd('\n')}{gap}[{section}]\n{key}={value}", name);
        }
        int next = text.IndexOf("\n[", header, StringComparison.Ordinal);
        string own = text[header..(next < 0 ? text.Length : next)];
        string[] lines = own.Split('\n');
        for (int i = 1; i < lines.Length; i++)
        {
            int equals = lines[i].IndexOf('=');
            if (equals < 0 || lines[i][..equals].Trim() != key)
                continue;
            int comment = lines[i].IndexOf('#');
            string rest = comment < 0 ? "" : " " + lines[i][comment..];
            lines[i] = lines[i][..(equals + 1)] + value + rest;
            return Replace(string.Join('\n', lines));
        }
        string body = own.TrimEnd();
        return Replace($"{body}\n{key}={value}{own[body.Length..]}");

        SetupText Replace(string changed) =>
            new(text[..header] + changed + text[(header + own.Length)..], name);
    }

    int FindKey(string key, string section)
    {
        int header = text.IndexOf($"[{section}]", StringComparison.Ordinal);
        return header < 0 ? -1 : FindWord(key, header);
    }

    int FindWord(string word, int from)
    {
        for (int at = from; ; at++)
        {
            at = text.IndexOf(word, at, StringComparison.Ordinal);
            if (at < 0)
                return -1;
            int end = at + word.Length;
            if (
                (at == 0 || !IsWordPart(text[at - 1]))
                && (end == text.Length || !IsWordPart(text[end]))
            )
                return at;
        }

        static bool IsWordPart(char c) => char.IsAsciiLetterOrDigit(c) || c == '_';
    }

    [GeneratedRegex("(?<=^[^#\n]*)torque-curve.*", RegexOptions.Multiline)]
    private static partial Regex TorqueRow();
}
