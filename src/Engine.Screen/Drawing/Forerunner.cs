using System.Collections.Concurrent;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>
/// A thread with its own way to the driver. While a scene is being loaded it makes what the first picture will need, so that
/// the game's thread need not do so when everybody waits for it. Only where the processor draws: other drivers have their
/// own ways to put work off.
/// </summary>
static class Forerunner
{
    static BlockingCollection<Action> work = [];
    static Window.Helper? way;
    static Task? thread;

    /// <summary>To be called on the window's thread.</summary>
    public static void Begin()
    {
        if (way is not null || !Gpu.IsReady || !Gpu.IsSoftware)
            return;
        (way, work) = (new Window.Helper(), []);
        thread = Task.Factory.StartNew(Work, TaskCreationOptions.LongRunning);
        Window.Closing += End;
        Memory.Freeing += End;
    }

    static void Work()
    {
        if (!way!.Begin())
            return;
        // Mesa's own threads keep everybody else from what is shared while they work. This ends the one of this context.
        Gpu.Gl.Enable(EnableCap.DebugOutputSynchronous);
        Mipmaps.TakeOwnRoom();
        foreach (Action make in work.GetConsumingEnumerable())
            make();
        Mipmaps.LeaveOwnRoom();
        Window.Helper.End();
    }

    /// <summary>Has something made. Null if there is nobody to do it; whoever needs the thing does so himself.</summary>
    public static Task<T>? Make<T>(Func<T> make)
    {
        if (way is null)
            return null;
        TaskCompletionSource<T> made = new(TaskCreationOptions.RunContinuationsAsynchronously);
        try
        {
            work.Add(() =>
            {
                try
                {
                    T thing = make();
                    Gpu.Gl.Finish();
                    made.SetResult(thing);
                }
                catch (Exception e)
                {
                    made.SetException(e);
                }
            });
        }
        catch (InvalidOperationException)
        {
            // It has just ended.
            return null;
        }
        return made.Task;
    }

    /// <summary>Ends it when all is made.</summary>
    static void End()
    {
        if (way is null)
            return;
        Window.Closing -= End;
        Memory.Freeing -= End;
        work.CompleteAdding();
        thread!.Wait();
        way.Close();
        way = null;
    }
}
