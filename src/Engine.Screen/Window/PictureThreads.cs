using System.Diagnostics;
using SDL;

namespace Vostrane.Engine;

/// <summary>
/// Threads that enlarge the drawn scene to the window's full size when there is no graphics card. They begin as soon as the
/// driver has completed a frame, while the game already prepares the next one.
/// </summary>
static unsafe class PictureThreads
{
    /// <summary>
    /// The most threads that enlarge a frame at the same time. More would take processor time from the driver, which already
    /// draws the next frame.
    /// </summary>
    const int Most = 4;

    /// <summary>
    /// Time in milliseconds between two checks whether the frame is complete. Each check disturbs a thread that draws.
    /// </summary>
    const double ShortPause = 0.15;
    const double LongPause = 4;

    static readonly object gate = new();

    /// <summary>
    /// Frames that the driver is still drawing. As its last step it writes the frame's number into the mark, a small texture.
    /// </summary>
    static readonly Queue<(DrawnTexture Mark, byte Number, Gathering? Work)> frames = new();

    static readonly SemaphoreSlim wanted = new(0);
    static readonly SemaphoreSlim isWhole = new(0);
    static int helpers = -1;
    static volatile Gathering? current;

    /// <summary>The number of frames that aren't complete yet.</summary>
    static int open;

    /// <summary>Adds a frame whose draw calls have just been sent.</summary>
    /// <param name="mark">A small texture that the driver draws into last.</param>
    /// <param name="number">The value that the mark then has, which shows that the frame is complete.</param>
    /// <param name="work">The work that can begin then; null for none.</param>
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

    /// <summary>
    /// Waits until the driver has at most <c>frames</c> frames left to draw. Returns false if no frame is completed within
    /// <c>patience</c>.
    /// </summary>
    public static bool Wait(int frames, TimeSpan patience)
    {
        lock (gate)
            while (open > frames)
                if (!Monitor.Wait(gate, patience))
                    return false;
        return true;
    }

    /// <summary>
    /// Waits until the driver has drawn a frame. As frames take similar times, it first sleeps for 60 % of <c>usual</c>, the
    /// time in milliseconds that the last frame took, and then checks often.
    /// </summary>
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
