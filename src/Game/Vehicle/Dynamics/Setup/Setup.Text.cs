/*
 * Keeps the set-up as one string, setupFileText, and searches it anew for each value instead of
 * building a table. LoadFromFile fills the string, which must happen before the lookups. The Take
 * overloads call LoadValue, which finds the key through FindKey and FindWord and returns what
 * follows the equals sign. A value that can't be parsed goes to Malformed, which logs it, and its
 * place keeps what it had.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Vostrane.Game;

public partial class Setup
{
    /// <summary>Name of the set-up text in error messages.</summary>
    string TextName => loadedFromAsset ? setupTextAsset!.Path : filePath;

    /// <summary>
    /// The asset comes before the file, whatever the path. A missing file leaves its reason in
    /// message, while a failed read is logged at once; in both cases the former text stays.
    /// </summary>
    bool LoadFromFile(string filePath)
    {
        try
        {
            if (setupTextAsset is not null)
            {
                setupFileText = setupTextAsset.Text;
                loadedFromAsset = true;
                return true;
            }
            if (File.Exists(filePath))
            {
                setupFileText = File.ReadAllText(filePath);
                loadedFromAsset = false;
                return true;
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Trundlex: {filePath}: {e.Message}");
            return false;
        }
        message = $"(file '{filePath}' couldn't be found)";
        return false;
    }

    /// <summary>
    /// Finds a whole word, not part of a longer one: maxPower is passed over in maxPowerRPM,
    /// because a letter follows it. The match has to end by the limit, or the result is -1.
    /// </summary>
    static int FindWord(string text, string word, int from, int to)
    {
        for (int at = from; ; at++)
        {
            at = text.IndexOf(word, at, to - at, StringComparison.Ordinal);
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

    /// <summary>
    /// The search runs from the header to the end of the text, not of the section. A missing header
    /// gives -1 even if the key occurs elsewhere.
    /// </summary>
    int FindKey(string parameter, string section)
    {
        int header = setupFileText.IndexOf($"[{section}]", StringComparison.Ordinal);
        return header < 0 ? -1 : FindWord(setupFileText, parameter, header, setupFileText.Length);
    }

    /// <summary>
    /// Value of a key, empty if there is none. A key that its section lacks is taken from a later one: so axles can
    /// share what they have in common.
    /// </summary>
    string LoadValue(string parameter, string section)
    {
        int key = FindKey(parameter, section);
        if (key < 0)
            return "";
        string text = setupFileText;
        // A # one or two characters before the key, as in "#gears=5" or "# gears=5", means that it
        // is commented out. The search then stops, without trying a later occurrence.
        if (text.AsSpan(Math.Max(key - 2, 0), Math.Min(key, 2)).Contains('#'))
            return "";
        int end = text.IndexOf('\n', key);
        ReadOnlySpan<char> line = text.AsSpan(key, (end < 0 ? text.Length : end) - key);
        // The comment goes first, so that an equals sign inside it can't pass for the one after
        // the key.
        if (line.IndexOf('#') is >= 0 and int comment)
            line = line[..comment];
        int equals = line.IndexOf('=');
        if (equals < 0)
        {
            Malformed(parameter, section, line.ToString(), "is not of the form key=value");
            return "";
        }
        return line[(equals + 1)..].ToString();
    }

    void Malformed(string parameter, string section, string value, string problem)
    {
        int key = Math.Max(FindKey(parameter, section), 0);
        int line = setupFileText.AsSpan(0, key).Count('\n') + 1;
        Log.Error(
            $"Trundlex: {TextName}({line}): \"{value.Trim()}\" {problem}; [{section}] keeps its {parameter}"
        );
    }

    // Each of these reads a value into its place; what the text lacks stays as it is.

    void Take(string section, string key, ref float place)
    {
        // An empty value, as in "key=", counts as missing and logs nothing.
        if (LoadValue(key, section) is { Length: > 0 } value)
        {
            if (TextSection.TryNumber(value, out float number))
                place = number;
            else
                Malformed(key, section, value, "is no number");
        }
    }

    /// <summary>A number of the text, or the usual one.</summary>
    float Number(string section, string key, float usual)
    {
        // usual is this method's own copy, so the caller's value isn't touched.
        Take(section, key, ref usual);
        return usual;
    }

    void Take(string section, string key, ref int place)
    {
        if (LoadValue(key, section) is { Length: > 0 } value)
        {
            if (int.TryParse(value, CultureInfo.InvariantCulture, out int number))
                place = number;
            else
                Malformed(key, section, value, "is no whole number");
        }
    }

    void Take(string section, string key, ref bool place)
    {
        if (LoadValue(key, section) is { Length: > 0 } value)
        {
            if (bool.TryParse(value, out bool flag))
                place = flag;
            else
                Malformed(key, section, value, "is neither True nor False");
        }
    }

    /// <summary>Reads a value into its place, and answers whether the text gave one.</summary>
    bool Take(string section, string key, ref Vector3 place)
    {
        if (LoadValue(key, section) is not { Length: > 0 } value)
            return false;
        string[] words = value.Replace("(", "").Replace(")", "").Split(',');
        // All three parts must parse before the place is written, so it never gets half a vector.
        // "(0,-0.3,0.1)" gives 0, -0.3 and 0.1; parts after the third are ignored.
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

    /// <summary>
    /// The lookbehind rejects rows with a # earlier in their line. A match runs to the end of the
    /// line, so it still includes any comment after the values.
    /// </summary>
    [GeneratedRegex("(?<=^[^#\n]*)torque-curve.*", RegexOptions.Multiline)]
    private static partial Regex TorqueRow();
}
