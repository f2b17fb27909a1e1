using System.Globalization;

namespace Vostrane.Backend;

/// <summary>
/// Prices, dates and limits that the service sends to every game, read from sections of a text file. A section such as [title
/// data Saturday Sunday] or [title data 12-20 to 01-08] only applies on these days (UTC), and then replaces values of the
/// sections before it.
/// </summary>
sealed class TitleData
{
    const string Name = "title data";

    /// <summary>
    /// A placeholder in the settings that the service sends to all players (title data). It is replaced by the number of the
    /// week, which rises each Sunday.
    /// </summary>
    const string Week = "<week>";

    readonly List<(Func<DateTime, bool> Counts, Dictionary<string, string> Values)> parts = [];

    public TitleData(SectionText text)
    {
        foreach (TextSection section in text.Sections)
            if (
                !section.Name.StartsWith(Name)
                || ReadDays(section.Name[Name.Length..]) is not { } days
            )
                text.Report(
                    section.Line,
                    $"[{section.Name}] names neither weekdays nor \"MM-dd to MM-dd\""
                );
            else
                parts.Add((days, section.Entries().ToDictionary(e => e.Key, e => e.Value)));
    }

    public IReadOnlyDictionary<string, string> On(DateTime now)
    {
        // Day 0 of the Unix epoch was a Thursday; adding 4 makes each week begin on a Sunday.
        int week = ((now - DateTime.UnixEpoch).Days + 4) / 7;
        Dictionary<string, string> all = [];
        foreach (var (counts, values) in parts)
            if (counts(now))
                foreach (var (key, value) in values)
                    all[key] = value.Replace(Week, $"{week}");
        return all;
    }

    static Func<DateTime, bool>? ReadDays(string words)
    {
        string[] days = words.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (days is [var from, "to", var to] && IsDay(from) && IsDay(to))
            return now => IsBetween(now.ToString("MM-dd", CultureInfo.InvariantCulture), from, to);
        List<DayOfWeek> weekdays = [];
        foreach (string day in days)
            if (Enum.TryParse(day, out DayOfWeek known) && !char.IsDigit(day[0]))
                weekdays.Add(known);
            else
                return null;
        return now => weekdays.Count == 0 || weekdays.Contains(now.DayOfWeek);
    }

    static bool IsDay(string text) =>
        DateTime.TryParseExact($"2024-{text}", "yyyy-MM-dd", null, DateTimeStyles.None, out _);

    /// <summary>
    /// Whether a day of the year lies in a period. All days are texts of the form "MM-dd". The first and last day are
    /// included, and the period may span New Year.
    /// </summary>
    static bool IsBetween(string day, string from, string to)
    {
        (bool isAfter, bool isBefore) = (
            string.CompareOrdinal(day, from) >= 0,
            string.CompareOrdinal(day, to) <= 0
        );
        return string.CompareOrdinal(from, to) <= 0 ? isAfter && isBefore : isAfter || isBefore;
    }
}
