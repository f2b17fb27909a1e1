using System.Collections.Concurrent;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>
/// A background thread with an OpenGL context of its own. While a scene is loading it compiles shaders and sends the
/// textures and meshes that the first frame needs. With a graphics card it goes on for whatever is needed later; with a
/// software renderer it would take too much memory.
/// </summary>
static class Forerunner
{
    /// <summary>Tasks for the thread. Each is told whether it can use the driver.</summary>
    static BlockingCollection<Action<bool>> work = [];
    static Window.Helper? way;
    static Task? thread;

    /// <summary>Starts the background thread. Call this on the window's thread.</summary>
    public static void Begin()
    {
        if (way is not null || !Gpu.IsReady)
            return;
        way = new Window.Helper();
        // Tasks for a graphics card run latest first, as the scene on the screen needs the newest ones.
        work = Gpu.IsSoftware ? [] : new(new ConcurrentStack<Action<bool>>());
        thread = Task.Factory.StartNew(Work, TaskCreationOptions.LongRunning);
        Window.Closing += Drop;
        if (Gpu.IsSoftware)
            Memory.Freeing += End;
    }

    /// <summary>Whether the thread goes on while a scene is shown.</summary>
    public static bool Stays => way is not null && !Gpu.IsSoftware;

    static void Work()
    {
        bool canDraw = way!.Begin();
        if (!canDraw)
            Log.Warning($"The driver allows no second thread: {SDL.SDL3.SDL_GetError()}");
        // Synchronous debug output is switched on for its side effect: some graphics drivers give each OpenGL context a
        // thread of its own, which blocks all other contexts while it works, and with this output they do without it.
        if (canDraw)
            Gpu.Gl.Enable(EnableCap.DebugOutputSynchronous);
        Mipmaps.TakeOwnRoom();
        foreach (Action<bool> make in work.GetConsumingEnumerable())
            make(canDraw);
        Mipmaps.LeaveOwnRoom();
        if (canDraw)
            Window.Helper.End();
    }

    /// <summary>
    /// Lets the background thread do some work for the graphics card, such as compiling a shader. The result is false if that
    /// isn't possible; the caller must then do the work itself.
    /// </summary>
    public static Task<bool> Make(Action make)
    {
        if (way is null)
            return Task.FromResult(false);
        TaskCompletionSource<bool> made = new(TaskCreationOptions.RunContinuationsAsynchronously);
        try
        {
            work.Add(canDraw =>
            {
                try
                {
                    if (canDraw)
                    {
                        make();
                        Gpu.Gl.Finish();
                    }
                }
                catch (Exception e)
                {
                    Log.Error("Making ahead what the first picture needs", e);
                    canDraw = false;
                }
                made.SetResult(canDraw);
            });
        }
        catch (InvalidOperationException)
        {
            // The task can't be added, because the thread has just ended.
            return Task.FromResult(false);
        }
        return made.Task;
    }

    /// <summary>Ends the thread at once and drops the remaining tasks.</summary>
    static void Drop()
    {
        while (work.TryTake(out Action<bool>? left))
            left(false);
        End();
    }

    /// <summary>Ends the thread after its remaining tasks.</summary>
    static void End()
    {
        if (way is null)
            return;
        Window.Closing -= Drop;
        Memory.Freeing -= End;
        work.CompleteAdding();
        thread!.Wait();
        way.Close();
        way = null;
    }
}
