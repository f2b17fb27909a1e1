using System.Globalization;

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

    /// <summary>
    /// Groups of characters that look alike. When names are compared, the first character of a group stands for all of them.
    /// </summary>
    static readonly string[] alike =
    [
        "AÀÁÂÃÄÅĀĂĄАΑ",
        "BВΒ",
        "CÇĆĈĊČС",
        "DĎĐ",
        "EÈÉÊËĒĔĖĘĚЕЁΕ",
        "GĜĞĠĢ",
        "HĤĦНΗ",
        "IÌÍÎÏĨĪĬĮİІЇΙL1ĹĻĽŁ|",
        "JĴЈ",
        "KĶКΚ",
        "MМΜ",
        "NÑŃŅŇΝ",
        "OÒÓÔÕÖØŌŎŐОΟ0",
        "PРΡ",
        "RŔŖŘ",
        "SŚŜŞŠЅ",
        "TŢŤŦТΤ",
        "UÙÚÛÜŨŪŬŮŰŲ",
        "WŴ",
        "XХΧ",
        "YÝŶŸУΥ",
        "ZŹŻŽΖ",
    ];

    static readonly Dictionary<char, char> plain = alike
        .SelectMany(static group => group.Select(c => (c, group[0])))
        .ToDictionary();

    /// <summary>
    /// Whether two names look alike: letters and digits count, not their case, accents, spaces or marks, nor the alphabet that they come
    /// from.
    /// </summary>
    internal static bool LookAlike(string one, string other) => Core(one) == Core(other);

    static string Core(string name) =>
        string.Concat(
            name.Where(static c =>
                    !char.IsWhiteSpace(c)
                    && c != '@'
                    && CharUnicodeInfo.GetUnicodeCategory(c) != UnicodeCategory.NonSpacingMark
                )
                // Full-width Unicode characters are in the same order as ASCII ones, so subtracting a constant converts them.
                .Select(static c => c is >= '\uff01' and <= '\uff5e' ? (char)(c - 0xfee0) : c)
                .Select(char.ToUpperInvariant)
                .Select(static c => plain.GetValueOrDefault(c, c))
        );
}
