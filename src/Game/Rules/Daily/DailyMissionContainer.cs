/*
 * Turns the text list of daily events that comes with the game into DailyMissionInfo objects. The
 * public Read opens the text, the private one passes each line of its "events" section to Parse,
 * and a line that Parse refuses is reported with its number while the rest go on. Nothing is
 * cached, so each call reads the list again.
 */
using System.Globalization;

namespace Vostrane.Game;

/// <summary>List of all daily events, in the order in which they take place.</summary>
public sealed class DailyMissionContainer
{
    const string Name = "Daily/events.txt";

    public List<DailyMissionInfo> dailies = [];

    /// <summary>Reads the list of events that comes with the game. Invalid lines are reported and skipped.</summary>
    public static DailyMissionContainer Read() =>
        Read(SectionText.Read(Path.Combine(Resources.Folder, Name), Name));

    static DailyMissionContainer Read(SectionText text)
    {
        DailyMissionContainer made = new();
        foreach ((int number, string line) in text.Section("events").Lines)
            if (Parse(line) is { } info)
                made.dailies.Add(info);
            else
                text.Report(number, $"\"{line}\" is not a kind, a level, a place and a vehicle");
        foreach (string problem in text.Problems)
            Log.Warning(problem);
        return made;
    }

    /// <summary>
    /// Null means the line is refused. Words after the fourth are ignored: "1 3 0 truck" gives a
    /// race in level 3 with mission index 0 and the vehicle file "truck".
    /// </summary>
    static DailyMissionInfo? Parse(string line)
    {
        string[] words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        return
            words.Length >= 4
            && TryNumber(words[0], 2, out int kind)
            && TryNumber(words[1], 7, out int level)
            && TryNumber(words[2], int.MaxValue, out int place)
            ? new DailyMissionInfo
            {
                dailyMissionType = (DailyMissionInfo.MissionTypes)kind,
                dailyMissionLevel = level,
                dailyMissionIndex = place,
                presetName = words[3],
            }
            : null;
    }

    /// <summary>
    /// NumberStyles.None admits digits only, so a sign or a decimal point is refused and the number
    /// can't be negative.
    /// </summary>
    static bool TryNumber(string word, int most, out int number) =>
        int.TryParse(word, NumberStyles.None, CultureInfo.InvariantCulture, out number)
        && number <= most;
}
