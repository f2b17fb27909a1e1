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

    /// <summary>Least number of seconds between two tasks for the same object.</summary>
    const double Pause = 1;

    readonly List<(object About, Action Work)> waiting = [];
    readonly Dictionary<object, double> lastDone = [];
    double next;

    /// <summary>Queues work to be done in one of the next frames.</summary>
    /// <param name="about">The object that the work is for. Work that is already waiting for the same object is replaced.</param>
    /// <param name="work">Does the work.</param>
    public void Ask(object about, Action work)
    {
        int at = waiting.FindIndex(asked => asked.About.Equals(about));
        if (at >= 0)
            waiting[at] = (about, work);
        else
            waiting.Add((about, work));
    }

    /// <summary>
    /// Runs the first waiting task that may run by now, unless the pause after the last task isn't over. Call this once per
    /// frame.
    /// </summary>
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
