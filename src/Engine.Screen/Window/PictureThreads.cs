using System.Diagnostics;
using SDL;

namespace Vostrane.Engine;

/// <summary>
/// Threads that put the full picture together with a software renderer: they find out when a frame is drawn, and work
/// on it while the game and the driver are at the next one.
/// </summary>
static unsafe class PictureThreads
{
    /// <summary>The most threads; more would only take processor time from the driver's.</summary>
    const int Most = 4;

    /// <summary>Milliseconds between two checks whether the frame is complete. Each check disturbs a thread that draws.</summary>
    const double ShortPause = 0.15;
    const double LongPause = 4;

    static readonly object gate = new();

    /// <summary>Frames that the driver is drawing: each changes its mark to a number at last.</summary>
    static readonly Queue<(DrawnTexture Mark, byte Number, Gathering? Work)> frames = new();

    static readonly SemaphoreSlim wanted = new(0);
    static readonly SemaphoreSlim isWhole = new(0);
    static int helpers = -1;
    static volatile Gathering? current;

    /// <summary>The number of frames that aren't complete.</summary>
    static int open;

    /// <summary>Takes a frame over whose drawing has just been sent.</summary>
    public static void Add(DrawnTexture mark, byte number, Gathering? work)
    {
        if (helpers < 0)
        {
            helpers = Math.Min(Environment.ProcessorCount, Most) - 1;
            Begin(Lead);
            for (int i = 0; i < helpers; i++)
                Begin(Help);
        }
        lock (gate)
        {
            frames.Enqueue((mark, number, work));
            open++;
            Monitor.PulseAll(gate);
        }
    }

    static void Begin(ThreadStart work) =>
        new Thread(work) { IsBackground = true, Name = "Picture" }.Start();

    /// <summary>Waits until no more than these are open; false if that takes longer than it should.</summary>
    public static bool Wait(int frames, TimeSpan patience)
    {
        lock (gate)
            while (open > frames)
                if (!Monitor.Wait(gate, patience))
                    return false;
        return true;
    }

    /// <summary>Waits until a frame is drawn. It hardly ever takes less than half as long as the last one.</summary>
    static void Await(DrawnTexture mark, byte number, ref double usual)
    {
        long began = Stopwatch.GetTimestamp();
        double passed = 0;
        while ((sbyte)(Volatile.Read(ref *mark.Pixels) - number) < 0)
        {
            double pause = Math.Clamp(usual * 0.6 - passed, ShortPause, LongPause);
            SDL3.SDL_DelayNS((ulong)(pause * 1e6));
            passed = Stopwatch.GetElapsedTime(began).TotalMilliseconds;
        }
        usual = passed;
    }

    static void Lead()
    {
        SampleRows? rows = null;
        double usual = 0;
        while (true)
        {
            (DrawnTexture Mark, byte Number, Gathering? Work) frame;
            lock (gate)
            {
                while (!frames.TryDequeue(out frame))
                    Monitor.Wait(gate);
            }
            Await(frame.Mark, frame.Number, ref usual);
            if (frame.Work is { } work)
            {
                work.Start();
                current = work;
                wanted.Release(helpers);
                if (!work.Help(ref rows))
                    isWhole.Wait();
            }
            lock (gate)
            {
                open--;
                Monitor.PulseAll(gate);
            }
        }
    }

    static void Help()
    {
        SampleRows? rows = null;
        while (true)
        {
            wanted.Wait();
            if (current!.Help(ref rows))
                isWhole.Release();
        }
    }
}
