using System.Diagnostics;

namespace Vostrane.Game;

/// <summary>
/// Work that other players ask for and that takes a good part of a frame, such as building their vehicles. One piece is done in a
/// frame, with rests in between; whoever asks again before his turn gets only the latest.
/// </summary>
public sealed class RequestedWork
{
    /// <summary>Times as long as a piece took that nothing follows it.</summary>
    const double Rest = 5;

    /// <summary>Seconds between two pieces of the same kind for the same object.</summary>
    const double Pause = 1;

    readonly List<(object About, Action Work)> waiting = [];
    readonly Dictionary<object, double> lastDone = [];
    double next;

    /// <param name="about">What the work is for: later work for the same takes the place of what waits.</param>
    public void Ask(object about, Action work)
    {
        int at = waiting.FindIndex(asked => asked.About.Equals(about));
        if (at >= 0)
            waiting[at] = (about, work);
        else
            waiting.Add((about, work));
    }

    /// <summary>Does the first piece whose turn it is, once a frame.</summary>
    public void Step()
    {
        double now = Clock.RealTime;
        if (waiting.Count == 0 || now < next)
            return;
        int first = waiting.FindIndex(asked =>
            now >= lastDone.GetValueOrDefault(asked.About, -Pause) + Pause
        );
        if (first < 0)
            return;
        (object about, Action work) = waiting[first];
        waiting.RemoveAt(first);
        lastDone[about] = now;
        long begun = Stopwatch.GetTimestamp();
        work();
        next = now + Rest * Stopwatch.GetElapsedTime(begun).TotalSeconds;
    }

    public void Clear()
    {
        waiting.Clear();
        lastDone.Clear();
    }
}
