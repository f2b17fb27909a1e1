using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace Vostrane.Bench;

/// <summary>
/// How much of its speed the processor has. Others on a shared host take up to half of it away, which a program can only see
/// by timing work that is always the same: a loop that reads no memory, so that nothing the game does changes it.
/// </summary>
sealed class MachineSpeed(bool together = false)
{
    /// <summary>The clock itself wanders by a tenth, as all processors together have work; whoever shares this one takes a third.</summary>
    const double Full = 0.85;
    const int Length = 24_000;

    /// <summary>How often each processor does it when all do at once: waking them takes a while too.</summary>
    const int Repeats = 20;

    /// <summary>Milliseconds of the loop at its quickest since this process began: alone, and on all processors together.</summary>
    static readonly double[] best = [double.MaxValue, double.MaxValue];
    static uint sink;

    readonly int kind = together ? 1 : 0;

    double sum;
    int count;

    /// <summary>1 if all samples ran as fast as the quickest in this process.</summary>
    public double Share => best[kind] * count / sum;

    public bool IsFull => Share >= Full;

    /// <summary>Takes about 0.02 ms, all together 1 ms: short enough to stand beside each thing that is timed.</summary>
    public void Sample()
    {
        count++;
        if (together)
        {
            double all = Together();
            best[kind] = Math.Min(best[kind], all);
            sum += all;
            return;
        }
        double start = DrawingCost.OwnTime();
        long began = Stopwatch.GetTimestamp();
        Work();
        // A thread's own time can come out far too short when it was interrupted, all time that passed cannot.
        best[kind] = Math.Min(best[kind], Stopwatch.GetElapsedTime(began).TotalMilliseconds);
        sum += DrawingCost.OwnTime() - start;
    }

    /// <summary>Milliseconds that passed on a processor while all were at work, on average.</summary>
    static double Together()
    {
        double[] passed = new double[Environment.ProcessorCount];
        int missing = passed.Length;
        Thread[] threads = new Thread[passed.Length];
        for (int i = 0; i < threads.Length; i++)
        {
            int mine = i;
            threads[i] = new Thread(() =>
            {
                Interlocked.Decrement(ref missing);
                while (Volatile.Read(ref missing) > 0)
                    Thread.SpinWait(10);
                long began = Stopwatch.GetTimestamp();
                for (int repeat = 0; repeat < Repeats; repeat++)
                    Work();
                passed[mine] = Stopwatch.GetElapsedTime(began).TotalMilliseconds;
            });
            threads[i].Start();
        }
        foreach (Thread thread in threads)
            thread.Join();
        return passed.Average();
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
