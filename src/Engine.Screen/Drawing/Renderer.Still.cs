using System.Numerics;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>Screenshots in high quality: larger than the window, in full detail and without the interface.</summary>
public static unsafe partial class Renderer
{
    /// <summary>The largest size of a still image in pixels: a graphics card needs about 45 bytes of memory for each.</summary>
    const double MostStillPixels = 16e6;

    /// <summary>
    /// The fewest frames that are combined into a still image. More are added, up to a full <see cref="FullPicture.Round"/>,
    /// until <see cref="StillTime"/> has passed: they make it smoother, but without a graphics card each takes a second.
    /// </summary>
    const int FewestStillFrames = 6;

    static readonly TimeSpan StillTime = TimeSpan.FromSeconds(2);

    /// <summary>
    /// The size of these frames as a fraction of the still image's. Without a graphics card a full one takes three times as long
    /// as one of half the size, and together these look nearly the same.
    /// </summary>
    static float StillScale => DrawsByProcessor ? 0.5f : 1;

    /// <summary>Whether a still image is being drawn. If so, every vehicle shows its full model, however far away.</summary>
    internal static bool IsStill { get; private set; }

    /// <summary>
    /// Saves what the player's camera sees as PNG, at twice the window's width and height, or at what the memory of graphics
    /// cards allows. The game stands still until it is saved. Not to be called between <see cref="Draw()"/> and
    /// <see cref="Window.Present"/>.
    /// </summary>
    public static void SaveStill(string path)
    {
        foreach (float _ in SaveStillInSteps(path)) { }
    }

    /// <summary>
    /// Does the same as <see cref="SaveStill"/> frame by frame, and returns after each which part is done, 0 to 1. In between,
    /// the window can be drawn as usual. The image is saved when no more parts follow.
    /// </summary>
    public static IEnumerable<float> SaveStillInSteps(string path)
    {
        if (!Gpu.IsReady || Camera.Main is not { } camera)
            throw new InvalidOperationException("There is nothing to take a picture of");
        (int width, int height) = Window.Size;
        double times = Math.Min(2, Math.Sqrt(MostStillPixels / ((double)width * height)));
        (int Width, int Height) size = ((int)(width * times), (int)(height * times));
        FullPicture still = new();
        long begun = System.Diagnostics.Stopwatch.GetTimestamp();
        while (true)
        {
            byte[]? pixels = DrawStillFrame(camera, still, size, begun);
            double time = System.Diagnostics.Stopwatch.GetElapsedTime(begun) / StillTime;
            float most = still.Number / (float)FullPicture.Round;
            float least = still.Number / (float)FewestStillFrames;
            yield return Math.Min(Math.Min(Math.Max((float)time, most), least), 1);
            if (pixels is null)
                continue;
            ImageTexture.Save(path, size.Width, size.Height, pixels, SkiaSharp.SKAlphaType.Opaque);
            yield break;
        }
    }

    /// <summary>Adds a frame to a still image. Returns the image's pixels if that was the last one.</summary>
    static byte[]? DrawStillFrame(
        Camera camera,
        FullPicture still,
        (int Width, int Height) size,
        long begun
    )
    {
        (int, int) window = Window.Size;
        (float scale, bool canWait) = (RenderScale, NewThingsCanWait);
        (Vector4 viewport, FullPicture shown) = (camera.Viewport, full);
        try
        {
            (IsStill, RenderScale, NewThingsCanWait) = (true, StillScale, false);
            FrameWidth.Reset();
            camera.Viewport = new Vector4(0, 0, 1, 1);
            Window.DrawAs(size);
            full = still;
            while (true)
            {
                DrawAlone(camera);
                Gpu.Gl.Finish();
                if (
                    still.Number >= FewestStillFrames
                    && (
                        still.Number >= FullPicture.Round
                        || System.Diagnostics.Stopwatch.GetElapsedTime(begun) >= StillTime
                    )
                )
                    return ReadStill(size.Width, size.Height);
                // Without a graphics card, the frames have to follow each other: they are combined in the window's memory.
                if (!WindowPicture.CanGather)
                    return null;
            }
        }
        finally
        {
            (IsStill, RenderScale, NewThingsCanWait) = (false, scale, canWait);
            camera.Viewport = viewport;
            Window.DrawAs(window);
            WindowPicture.Forget();
            full = shown;
        }
    }

    static void DrawAlone(Camera camera)
    {
        Begin();
        LetGoOfIdleTargets();
        WindowPicture.Use();
        Draw(camera);
        Gpu.Aim(WindowPicture.Frame);
        if (WindowPicture.CanGather)
            ClearWindow();
        WindowPicture.Finish();
    }

    static byte[] ReadStill(int width, int height)
    {
        WindowPicture.Complete();
        Gpu.Aim(WindowPicture.CanGather ? WindowPicture.Frame : full.Frame);
        return ReadPixels(width, height, true);
    }
}
