using System.Collections.Concurrent;
using System.Diagnostics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>
/// Compiles a scene's shaders on all cores behind the loading screen. A software renderer otherwise compiles each shader at
/// its first draw call, on the thread that draws, so a new player's first frame would take many seconds. This class only
/// records the scene's draw calls. Helper threads with OpenGL contexts of their own then run one of each kind, which fills
/// the driver's cache on disk before the scene is shown.
/// </summary>
sealed unsafe class Rehearsal
{
    /// <summary>Time limit in milliseconds for compiling in one frame, so that the loading screen keeps moving.</summary>
    const double Patience = 250;

    /// <summary>
    /// Time in milliseconds to wait after the last shader is compiled. Drivers save compiled shaders to disk with low
    /// priority, and may need this long.
    /// </summary>
    const double WritingTime = 100;

    /// <summary>The number of processor cores from which compiling on several threads pays.</summary>
    const int LeastCores = 3;

    /// <summary>The instance that is recording draw calls at the moment; null if none is.</summary>
    static Rehearsal? writing;

    readonly GL real = Gpu.Gl;

    /// <summary>
    /// Stands in for the driver's OpenGL functions while a scene is recorded: draw calls are noted instead of carried out. It
    /// is made anew for each window, because the addresses of the driver's functions may change.
    /// </summary>
    readonly GL paper = GL.GetApi(CallOnPaper);

    readonly DrawState.Lore lore = new();
    readonly HashSet<string> known = [];
    readonly BlockingCollection<DrawState> work = [];
    readonly List<(Window.Helper Way, Task Done)> helpers = [];

    /// <summary>
    /// Lock for the OpenGL objects that all contexts share. Helper threads read them; the recording thread may change them,
    /// and first waits until no helper draws.
    /// </summary>
    readonly ReaderWriterLockSlim shared = new();
    readonly Action drawScene;
    long begun;
    long doneAt;
    bool isCut;

    /// <summary>
    /// Whether recorded draw calls still exist. If so, no texture or buffer may be deleted, because helper threads may still
    /// draw with it.
    /// </summary>
    public static bool HoldsThings { get; private set; }

    /// <summary>
    /// Whether compiling shaders behind the loading screen saves time on this machine: only with a software renderer and
    /// enough processor cores.
    /// </summary>
    public static bool IsWorthIt =>
        Gpu.IsReady && Gpu.IsSoftware && Environment.ProcessorCount >= LeastCores;

    public Rehearsal(Action drawScene)
    {
        this.drawScene = drawScene;
        HoldsThings = true;
        Window.Closing += Stop;
    }

    /// <summary>
    /// Whether there is time to compile another shader in this frame. If not, it has to wait for the next frame, so that the
    /// loading screen keeps moving.
    /// </summary>
    public static bool HasTime()
    {
        if (
            writing is not { } now
            || Stopwatch.GetElapsedTime(now.begun).TotalMilliseconds < Patience
        )
            return true;
        now.isCut = true;
        return false;
    }

    /// <summary>Continues compiling for one frame. Returns whether all shaders are compiled.</summary>
    public bool Advance()
    {
        if (!work.IsAddingCompleted)
        {
            int before = known.Count;
            isCut = false;
            Write();
            while (helpers.Count < Math.Min(Environment.ProcessorCount - 1, known.Count / 2))
                Hire();
            if (!isCut && known.Count == before)
                work.CompleteAdding();
        }
        // Wait for the helper threads, but only briefly. Without any wait, the frames of an invisible window would follow
        // each other at full speed and take processor time from them.
        else if (Task.WaitAll([.. helpers.Select(static h => h.Done)], 16))
        {
            Thread.Sleep(16);
            if (doneAt == 0)
                doneAt = Stopwatch.GetTimestamp();
            if (Stopwatch.GetElapsedTime(doneAt).TotalMilliseconds < WritingTime)
                return false;
            Stop();
            return true;
        }
        return false;
    }

    void Write()
    {
        shared.EnterWriteLock();
        begun = Stopwatch.GetTimestamp();
        writing = this;
        Gpu.Gl = paper;
        try
        {
            drawScene();
        }
        catch (Exception e)
        {
            Log.Error("Drawing ahead what is being loaded", e);
        }
        finally
        {
            Gpu.Gl = real;
            writing = null;
        }
        // Wait until the driver has received all textures and buffers that were sent during the recording, because the helper
        // threads use them next.
        real.Finish();
        shared.ExitWriteLock();
    }

    void Hire()
    {
        Window.Helper way = new();
        helpers.Add((way, Task.Factory.StartNew(() => Help(way), TaskCreationOptions.LongRunning)));
    }

    /// <summary>Compiles shaders on a helper thread. Those that aren't done in time are compiled when they are first drawn.</summary>
    void Help(Window.Helper way)
    {
        if (!way.Begin())
            return;
        try
        {
            Compile();
        }
        catch (Exception e)
        {
            Log.Error("A helper that compiles shaders has ended", e);
        }
        Window.Helper.End();
    }

    void Compile()
    {
        // In synchronous mode the driver uses no worker thread for this context. Such a thread would lock the objects that
        // all contexts share while it works.
        real.Enable(EnableCap.DebugOutputSynchronous);
        real.Enable(EnableCap.ScissorTest);
        real.Scissor(0, 0, 0, 0);
        Dictionary<DrawState.Frame, uint> frames = [];
        foreach (DrawState state in work.GetConsumingEnumerable())
        {
            lock (state.Turn)
            {
                shared.EnterReadLock();
                try
                {
                    state.Draw(real, frames);
                    real.Finish();
                }
                finally
                {
                    shared.ExitReadLock();
                }
            }
        }
    }

    /// <summary>Ends the recording and compiling, whether or not all shaders are done.</summary>
    void Stop()
    {
        Window.Closing -= Stop;
        work.CompleteAdding();
        while (work.TryTake(out _)) { }
        foreach ((Window.Helper way, Task done) in helpers)
        {
            done.Wait();
            way.Close();
        }
        helpers.Clear();
        HoldsThings = false;
    }

    static nint CallOnPaper(string name) =>
        name switch
        {
            "glDrawArrays" => (nint)(delegate* unmanaged<int, int, int, void>)&DrawArrays,
            "glDrawArraysInstanced" => (nint)
                (delegate* unmanaged<int, int, int, int, void>)&DrawArraysInstanced,
            "glDrawElements" => (nint)(delegate* unmanaged<int, int, int, nint, void>)&DrawElements,
            "glDrawElementsInstanced" => (nint)
                (delegate* unmanaged<int, int, int, nint, int, void>)&DrawElementsInstanced,
            "glMultiDrawElements" => (nint)
                (delegate* unmanaged<int, nint, int, nint, int, void>)&MultiDrawElements,
            _ => Window.FindCall(name),
        };

    [UnmanagedCallersOnly]
    static void DrawArrays(int mode, int first, int count) => writing?.Note();

    [UnmanagedCallersOnly]
    static void DrawArraysInstanced(int mode, int first, int count, int pieces) => writing?.Note();

    [UnmanagedCallersOnly]
    static void DrawElements(int mode, int count, int type, nint indices) => writing?.Note();

    [UnmanagedCallersOnly]
    static void DrawElementsInstanced(int mode, int count, int type, nint indices, int pieces) =>
        writing?.Note();

    [UnmanagedCallersOnly]
    static void MultiDrawElements(int mode, nint counts, int type, nint indices, int draws) =>
        writing?.Note();

    void Note()
    {
        if (DrawState.Read(real, lore) is { } state && known.Add(state.Key))
            work.Add(state);
    }
}
