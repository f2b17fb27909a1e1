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
        if (!Gpu.IsReady || Camera.Main is not { } camera)
            throw new InvalidOperationException("There is nothing to take a picture of");
        (int width, int height) = Window.Size;
        double times = Math.Min(2, Math.Sqrt(MostStillPixels / ((double)width * height)));
        (int, int) size = ((int)(width * times), (int)(height * times));
        (float scale, bool canWait) = (RenderScale, NewThingsCanWait);
        Vector4 viewport = camera.Viewport;
        try
        {
            (IsStill, RenderScale, NewThingsCanWait) = (true, StillScale, false);
            FrameWidth.Reset();
            camera.Viewport = new Vector4(0, 0, 1, 1);
            Window.DrawAs(size);
            full.Forget();
            long begun = System.Diagnostics.Stopwatch.GetTimestamp();
            for (
                int i = 0;
                i < FewestStillFrames
                    || i < FullPicture.Round
                        && System.Diagnostics.Stopwatch.GetElapsedTime(begun) < StillTime;
                i++
            )
            {
                DrawAlone(camera);
                Gpu.Gl.Finish();
            }
            ImageTexture.Save(
                path,
                size.Item1,
                size.Item2,
                ReadStill(size.Item1, size.Item2),
                SkiaSharp.SKAlphaType.Opaque
            );
        }
        finally
        {
            (IsStill, RenderScale, NewThingsCanWait) = (false, scale, canWait);
            camera.Viewport = viewport;
            Window.DrawAs((width, height));
            WindowPicture.Forget();
            full.Forget();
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
