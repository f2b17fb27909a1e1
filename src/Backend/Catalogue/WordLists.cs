using System.Text.RegularExpressions;

namespace Vostrane.Backend;

/// <summary>The lists of words that players can't write for others to read, from content/words.txt.</summary>
public sealed class WordLists(SectionText words)
{
    public static WordLists Read() =>
        new(SectionText.Read(Path.Combine(Resources.Folder, "words.txt"), "words"));

    public IEnumerable<string> this[string list] =>
        words.Section(list).Lines.Select(static line => line.Text);

    /// <summary>
    /// A pattern that finds any of these pieces of text. A word is found only as a whole, alone or with a usual ending such as
    /// "s" or "ing", so that "grass" isn't hit, and never if it is listed as harmless. Markup without letters or digits is
    /// found anywhere.
    /// </summary>
    public Regex Finder(IEnumerable<string> pieces)
    {
        const string end = @"(?![\p{L}\d])";
        ILookup<bool, string> isWord = pieces.ToLookup(static piece =>
            piece.Any(char.IsLetterOrDigit)
        );
        string found = Any(
            isWord[true]
                .Select(static word =>
                    $"{Regex.Escape(word)}(?:{Regex.Escape(word[^1..])}?(?:s|es|z|ed|er|ers|ing|y))?"
                )
        );
        string harmless = Any(this["harmless"].Select(Regex.Escape));
        return new(
            Any([
                $@"(?<![\p{{L}}\d])(?!{harmless}{end}){found}{end}",
                .. isWord[false].Select(Regex.Escape),
            ]),
            RegexOptions.IgnoreCase | RegexOptions.CultureInvariant
        );

        static string Any(IEnumerable<string> patterns) => $"(?:{string.Join('|', patterns)})";
    }
}
