using System.Diagnostics;

namespace Vostrane.Bench;

/// <summary>Lets frames last as long as in play: other threads and what waits by the clock on the wall get their time.</summary>
static class Pace
{
    /// <summary>Waits until so many seconds have passed since a time stamp.</summary>
    public static void Keep(long begun, double seconds)
    {
        double left = seconds - Stopwatch.GetElapsedTime(begun).TotalSeconds;
        if (left > 0)
            Thread.Sleep(TimeSpan.FromSeconds(left));
    }
}
