using System.Runtime.InteropServices;

namespace Vostrane.Game;

/// <summary>
/// Mission records and daily goals. They are saved inside <see cref="PlayerData3"/>, so that a reward and the mark that it
/// was paid are always saved together, and other machines get both from the account.
/// </summary>
[Serializable]
public sealed class PlayerProgress
{
    /// <summary>Records of the missions, by the key that <see cref="KeyOf"/> makes.</summary>
    public Dictionary<string, MissionRecord> missions = [];

    /// <summary>Number of missions won, counting repeated wins.</summary>
    public int missionsCompleted;

    /// <summary>Today's daily goals; null until some have been chosen for the first time.</summary>
    public SavedGoals? goals;

    /// <summary>
    /// How fast the player usually drives in races, as a part of the courses' par times; 0 before his first race.
    /// </summary>
    public float racePace;

    /// <summary>
    /// The missions with which the player has delivered a story's letters, by <see cref="Favour.NoteOf"/>. If a series isn't here, an
    /// older version of the game saved it, in which those done earlier counted, too.
    /// </summary>
    public Dictionary<int, List<string>>? errands;

    /// <summary>
    /// The mission that the player has won last, how often he has won it since he won another, and the day of the last time. Null
    /// if he has won none yet.
    /// </summary>
    public string? lastWon;
    public int winsInARow;
    public DateTime lastWonOn;

    /// <summary>Worst finishing position in a race that is saved as a result.</summary>
    const int LowestPlace = 3;

    /// <summary>The key of a mission's record, from the level's record key and the mission's name.</summary>
    public static string KeyOf(string level, string mission) => $"{level}_{mission}";

    /// <summary>The record of a mission; an empty one if it was never won.</summary>
    public MissionRecord Of(string key) => missions.GetValueOrDefault(key);

    /// <summary>
    /// Stores that a mission was won, and how many seconds were left. This replaces the earlier time even if that was better.
    /// </summary>
    public void KeepTime(string key, int timeLeft)
    {
        ref MissionRecord record = ref Change(key);
        (record.isDone, record.timeLeft) = (true, timeLeft);
    }

    /// <summary>Stores how fast the player usually drives in races.</summary>
    public void KeepRacePace(float pace) => racePace = pace;

    /// <summary>Begins to note which letters of a series are delivered.</summary>
    public void BeginErrands(int track) => (errands ??= [])[track] = [];

    /// <summary>Stores that the player has delivered a letter of a series with a mission.</summary>
    public void KeepErrand(int track, string key)
    {
        if (errands?.GetValueOrDefault(track) is { } done && !done.Contains(key))
            done.Add(key);
    }

    /// <summary>Counts a completed mission.</summary>
    public void CountWin() => missionsCompleted++;

    /// <summary>How often the player has won a mission today without winning another in between.</summary>
    public int WinsInARow(string key) =>
        lastWon == key && lastWonOn == DateTime.Today ? winsInARow : 0;

    /// <summary>Notes which mission was won, because one that is merely repeated pays less.</summary>
    public void KeepLastWon(string key) =>
        (winsInARow, lastWon, lastWonOn) = (WinsInARow(key) + 1, key, DateTime.Today);

    /// <summary>Adds progress from an older save: keeps the higher number of wins, and the daily goals with the later date.</summary>
    internal void TakeOlder(int wins, SavedGoals? today)
    {
        missionsCompleted = Math.Max(missionsCompleted, wins);
        if (today != null && !(goals?.goalsExpiryTime.Date >= today.goalsExpiryTime.Date))
            goals = today;
    }

    /// <summary>Replaces yesterday's goals by new ones.</summary>
    internal void BeginDay(SavedGoals today) => goals = today;

    /// <summary>Marks a mission that can be won only once as won.</summary>
    public void KeepSpent(string key) => Change(key).isSpent = true;

    /// <summary>Records a place in a race if it is among the first three, and not worse than the best so far.</summary>
    public void KeepPlace(string key, int place)
    {
        int best = Of(key).topPlace;
        if (place > 0 && place <= (best > 0 ? best : LowestPlace))
            Change(key).topPlace = place;
    }

    ref MissionRecord Change(string key) =>
        ref CollectionsMarshal.GetValueRefOrAddDefault(missions, key, out _);
}
