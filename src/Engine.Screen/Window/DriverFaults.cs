using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>Logs errors that the graphics driver reports about the game's calls, for developers.</summary>
static unsafe class DriverFaults
{
    /// <summary>Whether errors are checked and logged. It is off for players, as checking costs time.</summary>
    public static bool Tells { get; set; }

    static int count;

    /// <summary>The number of errors so far.</summary>
    public static int Count => count;

    /// <summary>Asks the graphics driver to report wrong calls in the OpenGL context of this thread.</summary>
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
        // Ignore notifications, which only say where a buffer lies and the like. Also ignore performance warnings, which
        // concern the driver itself, such as a shader that it compiles again for each thread.
        if (
            severity == (int)GLEnum.DebugSeverityNotification
            || type == (int)GLEnum.DebugTypePerformance
        )
            return;
        Interlocked.Increment(ref count);
        Log.Error($"The graphics driver reports: {Marshal.PtrToStringUTF8(text, length)}");
    }
}
