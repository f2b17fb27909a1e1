using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>
/// Where the processor draws, Mesa keeps the triangles of each picture until another one gets its place, and gives away the
/// first place that is free. What was drawn while many pictures waited, as when a level is loaded, would stay for hours and
/// take 40 MB. So now and then small pictures get all places, behind a large one that is still being drawn.
/// </summary>
static class KeptTriangles
{
    /// <summary>Mesa has some more places, but with all of them taken it would from then on finish each picture before the next.</summary>
    const int Places = 54;

    /// <summary>Milliseconds from when a scene stands until it is worth it, which is before memory goes back to the system, and between two times.</summary>
    const int Settling = 1000;
    const int Between = 4000;

    static readonly SceneTarget?[] small = new SceneTarget?[2];
    static long due;
    static bool areTaken;

    static KeptTriangles() =>
        Memory.Freeing += static () => due = Environment.TickCount64 + Settling;

    /// <summary>To be called when all of a frame is sent.</summary>
    public static void Release()
    {
        // What stepped runs do must depend on nothing but their steps.
        if (!Gpu.IsSoftware || Clock.IsStepped || Environment.TickCount64 < due)
            return;
        due = Environment.TickCount64 + Between;
        for (int place = Gpu.PicturesWaiting; place < Places; place++)
        {
            ref SceneTarget? target = ref small[place & 1];
            if (target?.Fits(4, 4) != true)
                target = new SceneTarget(4, 4, false);
            Gpu.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, target.Frame);
            Gpu.Gl.Clear(ClearBufferMask.ColorBufferBit);
        }
        Gpu.Gl.Flush();
        areTaken = true;
    }

    /// <summary>To be called before more is sent: there may be no place left.</summary>
    public static void Wait()
    {
        if (areTaken)
            Gpu.Finish();
        areTaken = false;
    }
}
