using System.Diagnostics;

namespace Vostrane.Rooms;

/// <summary>
/// The part of a server's line that is used for messages that can wait: events stored for newcomers, messages repeated after a
/// broken connection, and lists of rooms. Without a limit, a few players who ask for them again and again could fill the line
/// of a home, and delay what others say. All connections take turns, so each waits only for its own.
/// </summary>
sealed class SpareLine
{
    /// <summary>Bytes per second, and how many more for each connected player, as larger servers have better lines.</summary>
    const double Rate = 200_000;
    const double RateOfPlayer = 10_000;

    /// <summary>Seconds for which an unused line is saved up.</summary>
    const double Saved = 0.1;

    readonly Lock gate = new();

    /// <summary>Time in seconds until which the line is taken.</summary>
    double taken;

    public int Players { get; set; }

    /// <summary>
    /// Waits until so many more bytes may be sent. A connection sends one packet after the other, so it never takes more than
    /// one turn at a time.
    /// </summary>
    public Task Wait(int bytes)
    {
        double now = Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;
        double wait;
        lock (gate)
        {
            wait = Math.Max(taken - now, -Saved);
            taken = now + wait + bytes / (Rate + Players * RateOfPlayer);
        }
        return wait > 0 ? Task.Delay(TimeSpan.FromSeconds(wait)) : Task.CompletedTask;
    }
}
