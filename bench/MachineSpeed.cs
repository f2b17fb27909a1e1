using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace Vostrane.Bench;

/// <summary>
/// How much of its speed the processor has. Others on a shared host take up to half of it away, which a program can only see
/// by timing work that is always the same: a loop that reads no memory, so that nothing the game does changes it.
/// </summary>
sealed class MachineSpeed
{
    /// <summary>The clock itself wanders by a tenth, as all processors together have work; whoever shares this one takes a third.</summary>
    const double Full = 0.85;
    const int Length = 24_000;

    /// <summary>Milliseconds of the loop at its quickest since this process began.</summary>
    static double best = double.MaxValue;
    static uint sink;

    double sum;
    int count;

    /// <summary>1 if all samples ran as fast as the quickest in this process.</summary>
    public double Share => best * count / sum;

    public bool IsFull => Share >= Full;

    /// <summary>Takes about 0.02 ms: short enough to stand beside each thing that is timed.</summary>
    public void Sample()
    {
        double start = DrawingCost.OwnTime();
        long began = Stopwatch.GetTimestamp();
        Work();
        // A thread's own time can come out far too short when it was interrupted, all time that passed cannot.
        best = Math.Min(best, Stopwatch.GetElapsedTime(began).TotalMilliseconds);
        sum += DrawingCost.OwnTime() - start;
        count++;
    }

    // Compiled once and for all, not better after a while.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void Work()
    {
        uint a = sink;
        uint b = 2;
        uint c = 3;
        uint d = 4;
        uint e = 5;
        uint f = 6;
        for (int i = 0; i < Length; i++)
        {
            a = (a + 7) ^ 1;
            b = (b + 5) ^ 2;
            c = (c + 3) ^ 3;
            d = (d + 2) ^ 4;
            e = (e + 9) ^ 5;
            f = (f + 11) ^ 6;
        }
        sink = a + b + c + d + e + f;
    }
}
