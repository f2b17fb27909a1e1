using System.Text.RegularExpressions;
using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>Removes offensive words from texts that players write for others to read.</summary>
public static class RoomWords
{
    static readonly Lazy<WordLists> words = new(WordLists.Read);
    static readonly Lazy<Regex> names = new(static () => Finder("names"));
    static readonly Lazy<Regex> chat = new(static () => Finder("chat"));
    static readonly Lazy<Regex> room = new(static () =>
        words.Value.Finder(words.Value["chat"].Where(static (_, place) => place != 4))
    );
    static readonly Lazy<Regex> bad = new(static () => Finder("bad"));
    static readonly Lazy<Regex> slurs = new(static () => Finder("slurs"));

    static Regex Finder(string list) => words.Value.Finder(words.Value[list]);

    /// <summary>Cleans a name or another text that a player has typed: replaces each forbidden word by one asterisk.</summary>
    public static string SanitizeString(string input) => names.Value.Replace(input, "*");

    internal static string SanitizeChat(string input) => chat.Value.Replace(input, "*");

    /// <summary>Cleans a chat message, and removes angle brackets, which would be read as markup.</summary>
    internal static string CleanForRoom(string input) =>
        room.Value.Replace(RoomNames.Plain(input), "*");

    /// <summary>A room's name for display. Whoever has made the room may have given it any name.</summary>
    internal static string NameOfRoom(string name) => SanitizeString(RoomNames.Plain(name));

    public static bool CheckStringForBadWords(string input) => bad.Value.IsMatch(input);

    public static bool CheckStringForRacistWords(string input) => slurs.Value.IsMatch(input);
}
