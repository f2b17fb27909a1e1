using System.Diagnostics;

namespace Vostrane.Game;

/// <summary>
/// Queue for slow work that other players ask for, such as building their vehicles. One task is done in a frame, with pauses
/// in between. A newer request for the same object replaces the waiting one.
/// </summary>
public sealed class RequestedWork
{
    /// <summary>Pause after each task, as a multiple of the time that the task took.</summary>
    const double Rest = 5;

    /// <summary>The same for the next task that the same player asks for, so that nobody can slow the game down for long.</summary>
    const double RestOfPlayer = 20;

    /// <summary>Least number of seconds between two tasks for the same object.</summary>
    const double Pause = 1;

    /// <summary>
    /// Number of tasks that each player may ask for in a minute without further pauses. With each one more, the pause doubles,
    /// up to <see cref="LongestPause"/> seconds. This player's own tasks don't count.
    /// </summary>
    const int Usual = 4;
    const double LongestPause = 8;

    /// <summary>How many tasks each player has had done lately, and when that minute began.</summary>
    readonly Dictionary<int, (int Count, double Since)> done = [];

    readonly List<(object About, Action Work, int Player)> waiting = [];

    /// <summary>Times from which work for an object, or for a player (by his number), may be done again.</summary>
    readonly Dictionary<object, double> resting = [];
    double next;

    /// <summary>Queues work to be done in one of the next frames.</summary>
    /// <param name="about">The object that the work is for. Work that is already waiting for the same object is replaced.</param>
    /// <param name="work">Does the work.</param>
    /// <param name="player">Number of the player who asks for it.</param>
    public void Ask(object about, Action work, int player)
    {
        int at = waiting.FindIndex(asked => asked.About.Equals(about));
        if (at >= 0)
            waiting[at] = (about, work, player);
        else
            waiting.Add((about, work, player));
    }

    /// <summary>
    /// Runs one of the waiting tasks that may run by now, unless the pause after the last task isn't over. Call this once per
    /// frame.
    /// </summary>
    public void Step()
    {
        double now = Clock.RealTime;
        if (waiting.Count == 0 || now < next)
            return;
        // Objects that are gone must not be kept in memory by this list.
        foreach (object rested in resting.Keys.Where(key => now >= resting[key]).ToArray())
            resting.Remove(rested);
        // The player who has had the least done comes first: a friend's vehicle doesn't wait for those of strangers.
        (object About, Action Work, int Player)[] ready =
        [
            .. waiting.Where(asked =>
                !resting.ContainsKey(asked.About) && !resting.ContainsKey(asked.Player)
            ),
        ];
        if (ready.Length == 0)
            return;
        var chosen = ready.MinBy(asked => DoneLately(asked.Player, now).Count);
        waiting.Remove(chosen);
        (object about, Action work, int player) = chosen;
        long begun = Stopwatch.GetTimestamp();
        work();
        double took = Stopwatch.GetElapsedTime(begun).TotalSeconds;
        (next, resting[about], resting[player]) = (
            now + Rest * took,
            now + Pause,
            now + Math.Max(RestOfPlayer * took, PauseAfter(player, now))
        );
    }

    (int Count, double Since) DoneLately(int player, double now) =>
        done.TryGetValue(player, out var his) && now <= his.Since + 60 ? his : (0, now);

    double PauseAfter(int player, double now)
    {
        if (player == Membership.Me)
            return 0;
        (int count, double since) = DoneLately(player, now);
        done[player] = (++count, since);
        return count <= Usual ? 0 : Math.Min(Math.Pow(2, count - Usual), LongestPause);
    }

    public void Clear()
    {
        waiting.Clear();
        resting.Clear();
        done.Clear();
    }
}
