namespace Vostrane.Game;

/// <summary>
/// Reads progress that older versions of the game stored outside the save: mission records in the preferences, and daily
/// goals in a file. It is added to the save once, and deleted when that is on the disk. If a crash prevents this, adding it
/// again does no harm.
/// </summary>
static class OldProgress
{
    const string TimeLeft = "_highscore";
    const string Spent = "_completed";
    const string Place = "_topPlace";
    const string Wins = "missionscompleted";

    static string GoalsFile => Path.Combine(DataFolder.Path, "goals.dat");

    static string[] Keys =>
        [
            .. Preferences.Keys.Where(static key =>
                key == Wins
                || key.EndsWith(TimeLeft, StringComparison.Ordinal)
                || key.EndsWith(Spent, StringComparison.Ordinal)
                || key.EndsWith(Place, StringComparison.Ordinal)
            ),
        ];

    public static bool Exists => File.Exists(GoalsFile) || Keys.Length > 0;

    /// <summary>Adds the old mission records where they are better, and the old goals if they are newer.</summary>
    public static void AddTo(PlayerProgress progress)
    {
        foreach (string key in Keys)
        {
            int value = Preferences.GetInt(key);
            if (key == Wins)
                continue;
            if (key.EndsWith(Place, StringComparison.Ordinal))
                progress.KeepPlace(key[..^Place.Length], value);
            else if (key.EndsWith(Spent, StringComparison.Ordinal))
            {
                if (value != 0)
                    progress.KeepSpent(key[..^Spent.Length]);
            }
            else if (
                progress.Of(key[..^TimeLeft.Length]) is var record
                && (!record.isDone || value > record.timeLeft)
            )
                progress.KeepTime(key[..^TimeLeft.Length], value);
        }
        progress.TakeOlder(Preferences.GetInt(Wins), ReadGoals());
    }

    static SavedGoals? ReadGoals()
    {
        try
        {
            if (File.Exists(GoalsFile) && File.ReadAllBytes(GoalsFile) is { Length: > 1 } bytes)
                return RecordReader.Read<SavedGoals>(bytes) is { goals: not null } read
                    ? read
                    : null;
        }
        catch (Exception error)
            when (error is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            Log.Warning($"The day's goals in {GoalsFile} can't be read: {error.Message}");
        }
        return null;
    }

    public static void Delete()
    {
        foreach (string key in Keys)
            Preferences.Delete(key);
        Preferences.Save();
        try
        {
            File.Delete(GoalsFile);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{GoalsFile} can't be deleted: {error.Message}");
        }
    }
}
