using System.Diagnostics;

namespace Vostrane.Rooms;

/// <summary>
/// The part of a server's line that is used for messages that can wait: events stored for newcomers, messages repeated after a
/// broken connection, and lists of rooms. Without a limit, a few players who ask for them again and again could fill the line
/// of a home, and delay what others say. All connections take turns, and who was sent the least lately comes first: so a crowd
/// that wants much keeps nobody else waiting.
/// </summary>
sealed class SpareLine
{
    /// <summary>Bytes per second, and how many more for each connected player, as larger servers have better lines.</summary>
    const double Rate = 200_000;
    const double RateOfPlayer = 10_000;

    /// <summary>Seconds for which an unused line is saved up.</summary>
    const double Saved = 0.1;

    /// <summary>The bytes sent lately to one connection, or to all those from one address.</summary>
    public sealed class Share
    {
        /// <summary>Bytes that are forgotten each second, and the most seconds that this takes.</summary>
        const double Forgotten = 5_000;
        const double Longest = 60;

        double until;

        /// <summary>Adds a packet, and answers when all will be forgotten, in seconds.</summary>
        public double Add(int bytes, double now) =>
            until = Math.Min(Math.Max(until, now) + bytes / Forgotten, now + Longest);
    }

    readonly Lock gate = new();

    /// <summary>Packets that wait for their turn. Those come first whose connection and address will be forgotten first.</summary>
    readonly PriorityQueue<(int Bytes, TaskCompletionSource Turn), double> waiting = new();
    bool isServing;

    /// <summary>Time in seconds until which the line is taken.</summary>
    double taken;

    public int Players { get; set; }

    static double Now => Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;

    /// <summary>
    /// Waits until so many more bytes may be sent. A connection sends one packet after the other, so it never takes more than
    /// one turn at a time.
    /// </summary>
    /// <param name="address">What all from the connection's address share; null for this machine.</param>
    public Task Wait(int bytes, Share connection, Share? address)
    {
        TaskCompletionSource turn = new(TaskCreationOptions.RunContinuationsAsynchronously);
        lock (gate)
        {
            double now = Now;
            waiting.Enqueue(
                (bytes, turn),
                connection.Add(bytes, now) + (address?.Add(bytes, now) ?? now)
            );
            if (isServing)
                return turn.Task;
            isServing = true;
        }
        _ = Serve();
        return turn.Task;
    }

    async Task Serve()
    {
        while (Next() is { } pause)
            await Task.Delay(pause);
    }

    /// <summary>Lets those send for whom there is time, and answers how long the others have to wait; null if there are none.</summary>
    TimeSpan? Next()
    {
        lock (gate)
        {
            double now = Now;
            taken = Math.Max(taken, now - Saved);
            while (taken <= now && waiting.TryDequeue(out var next, out _))
            {
                taken += next.Bytes / (Rate + Players * RateOfPlayer);
                next.Turn.SetResult();
            }
            isServing = waiting.Count > 0;
            return isServing ? TimeSpan.FromSeconds(taken - now) : null;
        }
    }
}
