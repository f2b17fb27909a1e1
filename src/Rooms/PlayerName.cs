using System.Globalization;
using System.Text;

namespace Vostrane.Rooms;

/// <summary>Rules for players' names: two names in a room must be clearly different.</summary>
public static class PlayerName
{
    const int Longest = 64;

    /// <summary>Removes characters from a text that would start a new line or change the reading direction.</summary>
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

    /// <summary>The name as the server accepts it: on one line and not too long.</summary>
    internal static string Clean(string name)
    {
        name = OneLine(name);
        return name.Length <= Longest ? name : name[..Longest];
    }

    /// <summary>Letters of other scripts, digits and the L, which a small one is like, in the order of the Latin capitals that they look like.</summary>
    const string Strange = "АВСЕНІЈКМОРЅТХУΑΒΕΗΙΚΜΝΟΡΤΥΧΖL01";
    const string Latin = "ABCEHIJKMOPSTXYABEHIKMNOPTYXZIOI";

    /// <summary>
    /// Whether two names look alike: letters and digits count, not their case, accents, spaces or marks, nor the alphabet that they come
    /// from.
    /// </summary>
    internal static bool LookAlike(string one, string other) => Core(one) == Core(other);

    static string Core(string name)
    {
        try
        {
            name = name.Normalize(NormalizationForm.FormKD);
        }
        catch (ArgumentException)
        {
            // An incomplete character pair can't be normalised, so the name is used as it is.
        }
        string core = string.Concat(
            name.Where(static c =>
                !char.IsWhiteSpace(c)
                && c != '@'
                && CharUnicodeInfo.GetUnicodeCategory(c) != UnicodeCategory.NonSpacingMark
            )
        );
        return string.Concat(
            core.ToUpperInvariant()
                .Select(static c => Strange.IndexOf(c) is >= 0 and int at ? Latin[at] : c)
        );
    }
}
