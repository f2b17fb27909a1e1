using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Snapshot of a level: copies of all its lists, and its lighting by day and by night. The entries in the lists are
/// immutable, so they needn't be copied.
/// </summary>
sealed class LevelLists
{
    readonly object[][] lists;
    readonly LevelLight day;
    readonly LevelLight night;

    public LevelLists(LevelFile level)
    {
        lists = [.. Of(level).Select(static list => list.Cast<object>().ToArray())];
        (day, night) = (level.Day, level.Night);
        all = new(() => [.. lists.SelectMany(static list => list)]);
    }

    static IList[] Of(LevelFile level) =>
        [
            level.Scatter,
            level.Starts,
            level.Waters,
            level.Rivers,
            level.Muds,
            level.Zones,
            level.Places,
            level.Roads,
            level.Areas,
            level.Traits,
        ];

    readonly Lazy<HashSet<object>> all;

    /// <summary>Whether one of the level's lists contained this entry when the snapshot was taken.</summary>
    public bool Has(object thing) => all.Value.Contains(thing);

    /// <summary>Number of plants of a model in the level.</summary>
    public int PlantsOf(string model) =>
        lists[0]
            .Cast<ScatterKind>()
            .Where(kind => kind.Path == model)
            .Sum(static k => k.Pieces.Length);

    /// <summary>Whether the level's lists and light are still the same as in this snapshot.</summary>
    public bool Fits(LevelFile level)
    {
        if (!ReferenceEquals(day, level.Day) || !ReferenceEquals(night, level.Night))
            return false;
        IList[] now = Of(level);
        for (int i = 0; i < now.Length; i++)
            if (now[i].Count != lists[i].Length || !now[i].Cast<object>().SequenceEqual(lists[i]))
                return false;
        return true;
    }

    /// <summary>Restores the level's lists, and its lighting by day and by night, from this snapshot.</summary>
    public void Put(LevelFile level)
    {
        (level.Day, level.Night) = (day, night);
        IList[] now = Of(level);
        for (int i = 0; i < now.Length; i++)
        {
            now[i].Clear();
            foreach (object entry in lists[i])
                now[i].Add(entry);
        }
    }
}
