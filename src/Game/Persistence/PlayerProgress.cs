using System.Runtime.InteropServices;

namespace Vostrane.Game;

/// <summary>
/// Mission records and the day's goals. They are part of the player's main record, so that one save holds a reward
/// together with the mark that it was paid, and other machines get both from the account.
/// </summary>
[Serializable]
public sealed class PlayerProgress
{
    /// <summary>Records of the missions, by the key that <see cref="KeyOf"/> makes.</summary>
    public Dictionary<string, MissionRecord> missions = [];

    /// <summary>Wins of all missions, repeated ones too.</summary>
    public int missionsCompleted;

    /// <summary>Today's goals; null until the first are drawn.</summary>
    public SavedGoals? goals;

    /// <summary>The lowest place that is kept.</summary>
    const int LowestPlace = 3;

    /// <summary>The key of a mission's record, from the level's record key and the mission's name.</summary>
    public static string KeyOf(string level, string mission) => $"{level}_{mission}";

    /// <summary>The record of a mission; an empty one if it was never won.</summary>
    public MissionRecord Of(string key) => missions.GetValueOrDefault(key);

    /// <summary>Keeps the seconds that were left at a win, in place of those before.</summary>
    public void KeepTime(string key, int timeLeft)
    {
        ref MissionRecord record = ref Change(key);
        (record.isDone, record.timeLeft) = (true, timeLeft);
    }

    /// <summary>Marks a mission that can be won only once as won.</summary>
    public void KeepSpent(string key) => Change(key).isSpent = true;

    /// <summary>Keeps a place in a race if it is on the podium and no worse than the best so far.</summary>
    public void KeepPlace(string key, int place)
    {
        int best = Of(key).topPlace;
        if (place > 0 && place <= (best > 0 ? best : LowestPlace))
            Change(key).topPlace = place;
    }

    ref MissionRecord Change(string key) =>
        ref CollectionsMarshal.GetValueRefOrAddDefault(missions, key, out _);
}
