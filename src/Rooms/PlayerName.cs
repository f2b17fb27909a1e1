using System.Globalization;
using System.Text;

namespace Vostrane.Rooms;

/// <summary>Names of players: two in a room must differ by more than a reader would notice.</summary>
public static class PlayerName
{
    const int Longest = 64;

    /// <summary>A text without characters that begin another line or turn the reading direction.</summary>
    public static string OneLine(string text) =>
        text.Any(IsLayout) ? string.Concat(text.Where(static c => !IsLayout(c))) : text;

    static bool IsLayout(char c) =>
        char.IsControl(c)
        || c
            is '\u2028'
                or '\u2029'
                or (>= '\u200b' and <= '\u200f')
                or (>= '\u202a' and <= '\u202e')
                or (>= '\u2066' and <= '\u2069')
                or '\ufeff';

    /// <summary>The name as the server takes it.</summary>
    internal static string Clean(string name)
    {
        name = OneLine(name);
        return name.Length <= Longest ? name : name[..Longest];
    }

    /// <summary>Whether two names look alike: letters and digits count, not their case, accents, spaces or marks.</summary>
    internal static bool LookAlike(string one, string other) => Core(one) == Core(other);

    static string Core(string name)
    {
        try
        {
            name = name.Normalize(NormalizationForm.FormKD);
        }
        catch (ArgumentException)
        {
            // Half a character pair is kept as it is.
        }
        string core = string.Concat(
            name.Where(static c =>
                !char.IsWhiteSpace(c)
                && c != '@'
                && CharUnicodeInfo.GetUnicodeCategory(c) != UnicodeCategory.NonSpacingMark
            )
        );
        return core.ToUpperInvariant();
    }
}
