using System.Globalization;

namespace Vostrane.Game;

/// <summary>
/// A thing that a character needs before the player may drive his next mission. Missions of one kind in some level bring it to
/// whoever has ever done well in them. Only letters have to be in the truck before they can be delivered.
/// </summary>
/// <param name="Thing">Text id of what the character needs.</param>
/// <param name="Kind">The kind of mission that brings it.</param>
/// <param name="Level">The level with these missions.</param>
/// <param name="Number">How many different ones the player must have done well.</param>
sealed record Favour(string Thing, MissionKind Kind, LevelTraits Level, int Number)
{
    /// <summary>All that the characters need, by the number of their series and that of the mission before which they need it.</summary>
    static readonly Lazy<ILookup<(int Track, int Mission), Favour>> all = new(ReadAll);

    /// <summary>Number of the character's series.</summary>
    int Track { get; init; }

    /// <summary>The missions of this kind in that level.</summary>
    readonly Lazy<SerializedMissionInfo[]> missions = new(() =>
        [
            .. MissionSelectionManager
                .ReadLevel(Level)
                .Of(Kind.Type)
                .Where(mission => mission.Kind == Kind),
        ]
    );

    /// <summary>Whether it is a letter, which the player delivers where he drives, and brings nothing home.</summary>
    internal bool IsLetter => Thing.StartsWith("Letter", StringComparison.Ordinal);

    /// <summary>Name of its picture and its model. One letter looks like another.</summary>
    internal string Look => IsLetter ? "FavourLetter" : Thing;

    /// <summary>
    /// All letters of a character's series. They ride along from his first mission on: the player delivers them where he happens to
    /// drive, and only the mission that asks for them waits until all have arrived.
    /// </summary>
    internal static Favour[] LettersOf(int track) =>
        [
            .. all
                .Value.Where(one => one.Key.Track == track)
                .SelectMany(static one => one)
                .Where(static favour => favour.IsLetter),
        ];

    /// <summary>The number under which the letters that the player has delivered for a series are noted.</summary>
    internal static int NoteOf(int track) => 100 + track;

    /// <summary>Things that a character needs before a mission, which is named by the number of its series and its own in there.</summary>
    internal static Favour[] Of(int track, int mission) => [.. all.Value[(track, mission)]];

    /// <summary>
    /// Things that the characters whose series the player has begun need next and don't have yet, and the letters that ride along, with
    /// the number of the series.
    /// </summary>
    internal static (int Track, Favour Favour)[] Open =>
        [
            .. from track in Enumerable.Range(0, SpecialMissionManager.vehicleIds.Length)
            let stage = SpecialMissionManager.StageOf(track)
            where stage is > 0 and < GarageManager.ProjectSteps
            from favour in Of(track, stage).Union(LettersOf(track))
            where !favour.IsDone
            select (track, favour),
        ];

    /// <summary>Whether the player has done enough of these missions well.</summary>
    internal bool IsDone => Done >= Number;

    /// <summary>How many of these missions count as done for the character.</summary>
    internal int Done => missions.Value.Count(Counts);

    /// <summary>How many drives it takes somebody who hasn't begun the story.</summary>
    internal int Drives => IsLetter ? Number : Math.Max(0, Number - Done);

    /// <summary>
    /// Name of the first of these missions that would bring it nearer, one that the player has never done well if there is any; empty
    /// if there is none.
    /// </summary>
    internal string Next =>
        missions
            .Value.Where(mission => !Counts(mission))
            .OrderBy(IsWellDone)
            .FirstOrDefault()
            ?.missionName
        ?? "";

    /// <summary>Text id of the name of the character for whom a mission would bring something nearer; null if there is none.</summary>
    internal static string? WhoNeeds(string mission) =>
        Open.Where(open => open.Favour.Needs(mission))
            .Select(static open => SpecialMissionManager.people[open.Track])
            .FirstOrDefault();

    /// <summary>Whether a mission would bring it nearer.</summary>
    internal bool Needs(string mission) => Wanted(mission) is not null;

    SerializedMissionInfo? Wanted(string mission) =>
        IsDone
            ? null
            : Array.Find(missions.Value, one => one.missionName == mission && !Counts(one));

    /// <summary>Whether a place against a mission's rivals is one of the first three and not the last.</summary>
    static bool IsAhead(SerializedMissionInfo mission, int place) =>
        place >= 1 && place <= Math.Min(3, mission.aiOpponents);

    /// <summary>
    /// Notes which letters the player has delivered by finishing a mission. Against rivals, only the first three places count, and
    /// never the last.
    /// </summary>
    internal static void Note(string mission, int place)
    {
        foreach ((int track, Favour favour) in Open)
            if (
                favour.IsLetter
                && favour.Wanted(mission) is { } wanted
                && (!favour.Kind.HasRivals || IsAhead(wanted, place))
            )
                NativeManager.playerData3.Progress.KeepErrand(NoteOf(track), mission);
    }

    /// <summary>Whether a mission counts as done for the character.</summary>
    bool Counts(SerializedMissionInfo mission) =>
        IsLetter
        && NativeManager.playerData3.Progress.errands?.GetValueOrDefault(NoteOf(Track))
            is { } delivered
            ? delivered.Contains(mission.missionName)
            : IsWellDone(mission);

    /// <summary>In time, or against rivals in one of the first three places and not the last.</summary>
    static bool IsWellDone(SerializedMissionInfo mission)
    {
        MissionRecord record = NativeManager.playerData3.Progress.Of(mission.missionName);
        return mission.Kind.HasRivals ? IsAhead(mission, record.topPlace) : record.isDone;
    }

    /// <summary>
    /// Reads a line of a missions file such as "wants FavourGearbox race Forest", with a number behind if it takes several missions.
    /// Null if it isn't valid.
    /// </summary>
    internal static Favour? Read(string[] parts)
    {
        int number = 1;
        return
            parts is ["wants", var thing, var kind, var folder, .. var rest]
            && (
                rest.Length == 0
                || rest.Length == 1
                    && int.TryParse(rest[0], CultureInfo.InvariantCulture, out number)
            )
            && MissionKind.Named(kind) is { } asked
            && LevelList.Levels.FirstOrDefault(level => level.Folder == folder) is { } place
            ? new Favour(thing, asked, place, number)
            : null;
    }

    static ILookup<(int, int), Favour> ReadAll() =>
        (
            from level in LevelList.Levels
            let name = $"Levels/{level.Folder}/missions"
            let file = Resources.FileOf(name, ".txt")
            where file is not null
            from section in SectionText.Read(file, name).Sections
            let place = (ValueOf("track", section), ValueOf("id", section))
            from line in section.Lines
            let favour = Read(line.Text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            where favour is not null
            select (place, favour: favour with { Track = place.Item1 })
        ).ToLookup(static found => found.place, static found => found.favour);

    static int ValueOf(string key, TextSection section) =>
        section
            .Lines.Select(line => line.Text.Split(' '))
            .Where(words => words.Length == 2 && words[0] == key)
            .Select(static words => int.Parse(words[1], CultureInfo.InvariantCulture))
            .FirstOrDefault(-1);
}
