using System.Globalization;
using System.Text;

namespace Vostrane.Rooms;

/// <summary>Rules for players' names: two names in a room must be clearly different.</summary>
public static class PlayerName
{
    const int Longest = 64;

    /// <summary>
    /// Removes characters from a text that would start a new line, change the reading direction, or can't be seen at all.
    /// </summary>
    public static string OneLine(string text) =>
        text.EnumerateRunes().Any(IsLayout)
            ? string.Concat(text.EnumerateRunes().Where(static c => !IsLayout(c)))
            : text;

    static bool IsLayout(Rune c) =>
        Rune.GetUnicodeCategory(c)
            is UnicodeCategory.Control
                or UnicodeCategory.Format
                or UnicodeCategory.LineSeparator
                or UnicodeCategory.ParagraphSeparator
        // Letters and marks that have no shape of their own.
        || c.Value
            is 0x34f
                or 0x115f
                or 0x1160
                or 0x17b4
                or 0x17b5
                or (>= 0x180b and <= 0x180f)
                or 0x2800
                or 0x3164
                or (>= 0xfe00 and <= 0xfe0f)
                or 0xffa0
                or (>= 0xe0100 and <= 0xe01ef);

    /// <summary>
    /// Beginnings of names that would make others believe that the game itself speaks to them: it signs its notices with
    /// "INFO".
    /// </summary>
    static readonly string[] official = ["INFO", "SERVER", "ADMIN", "VOSTRANE"];

    /// <summary>Name of players whose own one isn't allowed.</summary>
    const string Nameless = "Player@";

    /// <summary>The name as the server accepts it: on one line, not too long, and not like the game's own.</summary>
    internal static string Clean(string name)
    {
        name = OneLine(name);
        if (Array.Exists(official, begin => StartsLike(name, begin)))
            return Nameless;
        return name.Length <= Longest ? name : name[..Longest];
    }

    static bool StartsLike(string name, string begin) =>
        Core(name, false).StartsWith(Core(begin, false), StringComparison.Ordinal)
        || Core(name, true).StartsWith(Core(begin, true), StringComparison.Ordinal);

    /// <summary>
    /// Groups of characters that look alike. When names are compared, the first character of a group stands for all of them.
    /// </summary>
    static readonly string[] alike =
    [
        "AÀÁÂÃÄÅĀĂĄАΑ",
        "BВΒ",
        "CÇĆĈĊČС",
        "DĎĐԀ",
        "EÈÉÊËĒĔĖĘĚЕЁΕ",
        "GĜĞĠĢ",
        "HĤĦНΗҺ",
        "IÌÍÎÏĨĪĬĮİІЇΙӀL1ĹĻĽŁ|",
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
        "QԚ",
        "WŴԜ",
        "XХΧ",
        "YÝŶŸУΥ",
        "ZŹŻŽΖ",
    ];

    static readonly Dictionary<char, char> plain = alike
        .SelectMany(static group => group.Select(c => (c, group[0])))
        .ToDictionary();

    /// <summary>
    /// Small letters that look like a Latin letter, although their capitals look like another one or like none.
    /// </summary>
    static readonly Dictionary<char, char> small = "ηNпNνVѵVυUиUγYωWѡWρPгRıIɩIɡGɑAϲCϳJ"
        .Chunk(2)
        .ToDictionary(static pair => pair[0], static pair => pair[1]);

    /// <summary>
    /// Whether two names look alike: only letters and digits count, not their case and accents, nor the alphabet that they
    /// come from.
    /// </summary>
    internal static bool LookAlike(string one, string other) =>
        Core(one, false) == Core(other, false) || Core(one, true) == Core(other, true);

    /// <param name="asWritten">Whether small letters count by their own shape, and not by that of their capitals.</param>
    static string Core(string name, bool asWritten) =>
        string.Concat(
            name.Where(char.IsLetterOrDigit)
                // Full-width Unicode characters are in the same order as ASCII ones, so subtracting a constant converts them.
                .Select(static c => c is >= '\uff01' and <= '\uff5e' ? (char)(c - 0xfee0) : c)
                .Select(c => asWritten && small.TryGetValue(c, out char same) ? same : c)
                .Select(char.ToUpperInvariant)
                .Select(static c => plain.GetValueOrDefault(c, c))
        );
}
