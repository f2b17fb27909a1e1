using System.Diagnostics;

namespace Vostrane.Server;

/// <summary>
/// A line for something that serves only one player at a time. Who has taken the least time lately comes first, so a crowd
/// that asks for much keeps nobody else waiting.
/// </summary>
sealed class FairLine
{
    /// <summary>Seconds of service that are forgotten in each second.</summary>
    const double Forgotten = 0.02;

    /// <summary>Number of players and addresses that are remembered before those without any use are dropped.</summary>
    const int Many = 10_000;

    readonly Lock gate = new();
    readonly PriorityQueue<TaskCompletionSource, double> waiting = new();

    /// <summary>When all that somebody has taken will be forgotten, in seconds.</summary>
    readonly Dictionary<string, double> usedUntil = [];
    bool isServing;

    static double Now => Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;

    /// <summary>Does work for a player when it is his turn.</summary>
    /// <param name="household">Name for all players at his address, who take turns together, too; may be empty.</param>
    public async Task<T> Serve<T>(string player, string household, Func<Task<T>> work)
    {
        await Turn(player, household);
        double begun = Now;
        try
        {
            return await work();
        }
        finally
        {
            End(player, household, Now - begun);
        }
    }

    Task Turn(string player, string household)
    {
        lock (gate)
        {
            if (!isServing)
            {
                isServing = true;
                return Task.CompletedTask;
            }
            double now = Now;
            TaskCompletionSource turn = new(TaskCreationOptions.RunContinuationsAsynchronously);
            waiting.Enqueue(turn, UsedBy(player, now) + UsedBy(household, now));
            return turn.Task;
        }
    }

    double UsedBy(string who, double now) => Math.Max(usedUntil.GetValueOrDefault(who), now);

    void End(string player, string household, double seconds)
    {
        lock (gate)
        {
            double now = Now;
            if (usedUntil.Count > Many)
                foreach ((string who, double until) in usedUntil)
                    if (until <= now)
                        usedUntil.Remove(who);
            foreach (string who in (string[])[player, household])
                if (who.Length > 0)
                    usedUntil[who] = UsedBy(who, now) + seconds / Forgotten;
            isServing = waiting.TryDequeue(out TaskCompletionSource? next, out _);
            next?.SetResult();
        }
    }
}
