namespace Vostrane.Game;

/// <summary>Keeps ugly words out of what players write for others to read.</summary>
public partial class MultiplayerManager
{
    static readonly Lazy<SectionText> words = new(static () =>
        SectionText.Read(Path.Combine(Resources.Folder, "words.txt"), "words")
    );

    static IEnumerable<string> List(string name) =>
        words.Value.Section(name).Lines.Select(static line => line.Text);

    /// <summary>Cleans a name: each forbidden piece becomes one asterisk, also within a longer word.</summary>
    public static string SanitizeString(string input) => Clean(input, List("names"));

    static string SanitizeChat(string input) => Clean(input, List("chat"));

    /// <summary>What a line in the room's chat may hold: nothing in angle brackets, which would be markup.</summary>
    internal static string CleanForRoom(string input) =>
        Clean(input, List("chat").Where(static (_, place) => place != 4));

    public static bool CheckStringForBadWords(string input) => Holds(input, List("bad"));

    static bool CheckStringForRacistWords(string input) => Holds(input, List("slurs"));

    static string Clean(string input, IEnumerable<string> pieces) =>
        pieces.Aggregate(
            input,
            static (text, piece) => text.Replace(piece, "*", StringComparison.OrdinalIgnoreCase)
        );

    static bool Holds(string input, IEnumerable<string> pieces) =>
        pieces.Any(piece => input.Contains(piece, StringComparison.OrdinalIgnoreCase));
}
