using System.Text.RegularExpressions;

namespace Vostrane.Game;

/// <summary>Removes offensive words from texts that players write for others to read.</summary>
public static class RoomWords
{
    static readonly Lazy<SectionText> words = new(static () =>
        SectionText.Read(Path.Combine(Resources.Folder, "words.txt"), "words")
    );

    static IEnumerable<string> List(string name) =>
        words.Value.Section(name).Lines.Select(static line => line.Text);

    /// <summary>Cleans a name or another text that a player has typed: replaces each forbidden word by one asterisk.</summary>
    public static string SanitizeString(string input) => Clean(input, List("names"));

    internal static string SanitizeChat(string input) => Clean(input, List("chat"));

    /// <summary>Cleans a chat message, and removes angle brackets, which would be read as markup.</summary>
    internal static string CleanForRoom(string input) =>
        Clean(RoomNames.Plain(input), List("chat").Where(static (_, place) => place != 4));

    /// <summary>A room's name for display. Whoever has made the room may have given it any name.</summary>
    internal static string NameOfRoom(string name) => SanitizeString(RoomNames.Plain(name));

    public static bool CheckStringForBadWords(string input) => Holds(input, List("bad"));

    public static bool CheckStringForRacistWords(string input) => Holds(input, List("slurs"));

    static string Clean(string input, IEnumerable<string> pieces) =>
        pieces.Aggregate(input, static (text, piece) => Form(piece).Replace(text, "*"));

    static bool Holds(string input, IEnumerable<string> pieces) =>
        pieces.Any(piece => Form(piece).IsMatch(input));

    static readonly Dictionary<string, Regex> forms = [];

    /// <summary>
    /// Pattern that finds a forbidden piece of text. A word is found only as a whole, alone or with a usual ending such as
    /// "s" or "ing", so that "grass" isn't hit, and never if it is listed as harmless. Markup without letters or digits is
    /// found anywhere.
    /// </summary>
    static Regex Form(string piece)
    {
        if (forms.TryGetValue(piece, out Regex? known))
            return known;
        string plain = Regex.Escape(piece);
        string harmless = string.Join('|', List("harmless").Select(Regex.Escape));
        string form = piece.Any(char.IsLetterOrDigit)
            ? $@"(?<![\p{{L}}\d])(?!(?:{harmless})(?![\p{{L}}\d])){plain}(?:{Regex.Escape(piece[^1..])}?(?:s|es|z|ed|er|ers|ing|y))?(?![\p{{L}}\d])"
            : plain;
        return forms[piece] = new Regex(
            form,
            RegexOptions.IgnoreCase | RegexOptions.CultureInvariant
        );
    }
}
