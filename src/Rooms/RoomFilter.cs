using System.Globalization;
using System.Text.RegularExpressions;

namespace Vostrane.Rooms;

/// <summary>
/// Selects rooms by their properties in the lobby, with conditions such as <c>C0 = 3</c>, <c>C2 = 'id'</c>, <c>C5 != 1</c>
/// and <c>C0 BETWEEN 0 AND 10</c>, joined by AND. The boolean value true equals 1, but lies between no numbers.
/// </summary>
public sealed partial class RoomFilter
{
    /// <summary>Conditions, each with the name of a property and a function that is true for matching values.</summary>
    readonly List<(string Key, Func<object?, bool> Holds)> conditions = [];

    RoomFilter() { }

    /// <summary>
    /// Reads a filter; an empty one matches every room. Throws a <see cref="FormatException"/> if the syntax is wrong.
    /// </summary>
    public static RoomFilter Parse(string text)
    {
        RoomFilter filter = new();
        int at = 0;
        while (at < text.Length)
        {
            Match match = Condition().Match(text, at);
            if (!match.Success)
                throw new FormatException($"No filter can say \"{text[at..]}\"");
            filter.Add(match);
            at = match.Index + match.Length;
            if (at < text.Length != match.Groups["more"].Success)
                throw new FormatException($"The filter \"{text}\" ends too early");
        }
        return filter;
    }

    void Add(Match match)
    {
        string key = match.Groups["key"].Value;
        if (match.Groups["from"].Success)
        {
            double from = Number(match.Groups["from"]);
            double to = Number(match.Groups["to"]);
            conditions.Add(
                (
                    key,
                    value => value is not bool && NumberOf(value) is { } n && n >= from && n <= to
                )
            );
            return;
        }
        object wanted = match.Groups["text"].Success
            ? match.Groups["text"].Value
            : Number(match.Groups["number"]);
        bool equal = match.Groups["sign"].Value == "=";
        // Rooms without the property meet neither = nor !=, as in databases.
        conditions.Add(
            (
                key,
                value =>
                    value is not null
                    && Equals(wanted is string ? value : NumberOf(value), wanted) == equal
            )
        );
    }

    static double Number(Group digits) =>
        double.Parse(digits.ValueSpan, CultureInfo.InvariantCulture);

    static double? NumberOf(object? value) =>
        value switch
        {
            int whole => whole,
            bool yes => yes ? 1 : 0,
            byte small => small,
            float real => real,
            double real => real,
            _ => null,
        };

    public bool Matches(IReadOnlyDictionary<string, object?> properties) =>
        conditions.TrueForAll(c => c.Holds(properties.GetValueOrDefault(c.Key)));

    [GeneratedRegex(
        @"\G\s*(?<key>\w+)\s*(?:(?<sign>=|!=|<>)\s*(?:'(?<text>[^']*)'|(?<number>-?\d+(?:\.\d+)?))"
            + @"|BETWEEN\s+(?<from>-?\d+)\s+AND\s+(?<to>-?\d+))\s*(?<more>\bAND\b)?",
        RegexOptions.IgnoreCase | RegexOptions.CultureInvariant
    )]
    private static partial Regex Condition();
}
