using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>Writes what the graphics driver finds wrong with the game's calls into the log, for developers.</summary>
static unsafe class DriverFaults
{
    /// <summary>Off for players: checking costs time.</summary>
    public static bool Tells { get; set; }

    static int count;

    /// <summary>The number of faults so far.</summary>
    public static int Count => count;

    /// <summary>Listens to the driver on this thread's context.</summary>
    public static void Listen(GL gl)
    {
        if (!Tells)
            return;
        if (!gl.IsExtensionPresent("GL_KHR_debug"))
        {
            Log.Warning("This graphics driver doesn't tell what is wrong");
            return;
        }
        gl.Enable(EnableCap.DebugOutput);
        gl.Enable(EnableCap.DebugOutputSynchronous);
        delegate* unmanaged[Stdcall]<int, int, int, int, int, nint, nint, void> tell = &Tell;
        ((delegate* unmanaged<nint, nint, void>)Window.FindCall("glDebugMessageCallback"))(
            (nint)tell,
            0
        );
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvStdcall)])]
    static void Tell(
        int source,
        int type,
        int id,
        int severity,
        int length,
        nint text,
        nint nothing
    )
    {
        // Notifications tell where a buffer lies and the like. Of speed, drivers tell what only concerns themselves: Mesa's software
        // renderer compiles each shader once more for every thread that uses it.
        if (
            severity == (int)GLEnum.DebugSeverityNotification
            || type == (int)GLEnum.DebugTypePerformance
        )
            return;
        Interlocked.Increment(ref count);
        Log.Error($"The graphics driver reports: {Marshal.PtrToStringUTF8(text, length)}");
    }
}
