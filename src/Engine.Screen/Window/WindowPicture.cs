using System.Numerics;
using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Vostrane.Engine;

/// <summary>
/// Replaces the window's framebuffer when a software renderer is used. The driver would stop the game until each frame is
/// complete before showing it. Instead, the game checks itself when a frame is complete, prepares the next one meanwhile, and
/// shows each one frame later.
/// </summary>
static unsafe class WindowPicture
{
    /// <summary>How long the game waits for a frame before it asks the driver to finish it.</summary>
    static readonly TimeSpan patience = TimeSpan.FromSeconds(0.5);

    static readonly DrawnTexture?[] pictures = new DrawnTexture?[2];

    /// <summary>
    /// A small texture that is drawn last in every frame, in a colour that differs from frame to frame. It shows when the
    /// frame is complete.
    /// </summary>
    static DrawnTexture? mark;

    static uint markFrame;

    static bool isWayland;
    static uint stencil;
    static SDL_Window* shownIn;
    static int current;
    static byte number;

    /// <summary>
    /// The work of enlarging the present frame's scene to the window's full size, done by the processor; null if the frame
    /// has none.
    /// </summary>
    static Gathering? gathering;
    static readonly Gathering[] gatherings = [new(), new()];

    /// <summary>OpenGL name of the framebuffer to draw into for the window; 0 is the window itself.</summary>
    public static uint Frame { get; private set; }

    /// <summary>
    /// Whether the game itself can enlarge the drawn scene to the window's size, and put it below the interface in <see
    /// cref="Frame"/>. Otherwise the graphics driver does this.
    /// </summary>
    public static bool CanGather { get; private set; }

    /// <summary>
    /// Chooses how frames are shown in a new window, and creates the framebuffer for it. Null stands for an invisible window.
    /// </summary>
    public static void Begin(SDL_Window* window)
    {
        (Frame, CanGather, number, current) = (0, false, 0, 0);
        shownIn = window;
        SharedMemory.Try();
        if (!SharedMemory.IsOffered)
            return;
        mark = new DrawnTexture(16, 16, smooth: false);
        markFrame = Gpu.Gl.GenFramebuffer();
        Attach(markFrame, mark);
        if (window == null || CanShow())
            Frame = Gpu.Gl.GenFramebuffer();
        CanGather = Frame != 0 && Gathering.IsPossible && KnowsDepths();
    }

    /// <summary>
    /// Drivers store depth buffers in different formats. This tests whether the present driver uses the one that the game can
    /// read.
    /// </summary>
    static bool KnowsDepths()
    {
        const float Some = 0.3f;
        SceneTarget probe = new(16, 16);
        probe.Use();
        Gpu.Gl.ClearDepth(Some);
        Gpu.Gl.Clear(ClearBufferMask.DepthBufferBit);
        Gpu.Gl.ClearDepth(1f);
        Gpu.Gl.Finish();
        return probe.Depths!.Pixels != null
            && MathF.Abs(*probe.Depths.Row(1) * SampleRow.DepthPart - Some) < 1e-6f;
    }

    public static void End()
    {
        Complete();
        if (isWayland)
            WaylandWindow.End();
        (Frame, CanGather, mark, stencil) = (0, false, null, 0);
        Array.Clear(pictures);
    }

    /// <summary>Whether the window can show images from main memory.</summary>
    static bool CanShow()
    {
        isWayland = WaylandWindow.Begin(shownIn);
        if (isWayland)
            return true;
        if (SDL_GetCurrentVideoDriver() != "x11")
            return false;
        // Without this hint, the window library would create a graphics context of its own to show the image.
        SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
        SDL_Surface* surface = SDL_GetWindowSurface(shownIn);
        return surface != null
            && surface->format
                is SDL_PixelFormat.SDL_PIXELFORMAT_XRGB8888
                    or SDL_PixelFormat.SDL_PIXELFORMAT_ARGB8888;
    }

    static void Attach(uint frame, DrawnTexture picture)
    {
        Gpu.Aim(frame);
        Attach(FramebufferAttachment.ColorAttachment0, picture.Drawn);
    }

    static void Attach(FramebufferAttachment where, uint texture) =>
        Gpu.Gl.FramebufferTexture2D(
            FramebufferTarget.Framebuffer,
            where,
            TextureTarget.Texture2D,
            texture,
            0
        );

    /// <summary>
    /// Stops showing frames by the game's own code, and leaves that to the graphics driver again. Called when the game can no
    /// longer read the driver's memory.
    /// </summary>
    static void StepAside()
    {
        End();
        if (shownIn != null && !isWayland)
            SDL_DestroyWindowSurface(shownIn);
    }

    /// <summary>Begins a frame: from now on, draw calls go to the window.</summary>
    public static void Use()
    {
        if (Frame != 0 && !SharedMemory.IsOffered)
            StepAside();
        if (Frame == 0)
        {
            Gpu.Aim(0);
            return;
        }
        Wait(1);
        Gpu.HasCaughtUp();
        current = 1 - current;
        gathering = null;
        (int width, int height) = Window.Size;
        ref DrawnTexture? picture = ref pictures[current];
        if (picture is null || picture.Width != width || picture.Height != height)
        {
            picture = new DrawnTexture(width, height);
            if (!SharedMemory.IsOffered)
            {
                StepAside();
                Gpu.Aim(0);
                return;
            }
            if (stencil == 0)
                stencil = Gpu.Gl.GenRenderbuffer();
            Gpu.Gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, stencil);
            Gpu.Gl.RenderbufferStorage(
                RenderbufferTarget.Renderbuffer,
                InternalFormat.StencilIndex8,
                (uint)width,
                (uint)height
            );
            Gpu.Aim(Frame);
            Gpu.Gl.FramebufferRenderbuffer(
                FramebufferTarget.Framebuffer,
                FramebufferAttachment.StencilAttachment,
                RenderbufferTarget.Renderbuffer,
                stencil
            );
        }
        Attach(Frame, picture);
    }

    /// <summary>Enlarges a frame's scene to the window's full size, and puts it below the user interface.</summary>
    /// <param name="frame">The drawn frame, which is smaller than the window.</param>
    /// <param name="before">The previous frame's full-size image, whose details are used again.</param>
    /// <param name="now">Receives the new full-size image.</param>
    /// <param name="x">Horizontal position of the scene's corner in the window, in pixels.</param>
    /// <param name="y">Vertical position of that corner.</param>
    public static void Gather(GatheredFrame frame, FullPixels before, FullPixels now, int x, int y)
    {
        // Skip this for a window only a few pixels wide, and if the game can't read the graphics driver's memory. In the
        // second case the driver itself enlarges the scene from the next frame on.
        if (now.Width < Gathering.Lanes || !SharedMemory.IsOffered)
            return;
        gathering = gatherings[current];
        gathering.Take(frame, before, now, pictures[current]!, x, y);
    }

    /// <summary>Ends a frame; called when all its draw calls are sent.</summary>
    public static void Finish()
    {
        if (Frame == 0)
            return;
        Mark();
        PictureThreads.Add(mark!, number, gathering);
        gathering = null;
    }

    /// <summary>
    /// Discards the latest frames, because they were drawn for a saved image and not for the window. The next frame is then
    /// shown at once, like the very first.
    /// </summary>
    public static void Forget()
    {
        Complete();
        Array.Clear(pictures);
    }

    /// <summary>Waits until the last frame is complete.</summary>
    public static void Complete()
    {
        if (Frame != 0)
            Wait(0);
    }

    /// <summary>Whether the last frame is still to be shown.</summary>
    public static bool IsLate { get; private set; }

    /// <summary>
    /// Shows a frame in the window. That is usually the one before the last, as the last may still be being drawn; on a
    /// loading screen it is the last one. Returns false if the driver has to show it.
    /// </summary>
    public static bool Present()
    {
        if (Frame == 0)
            return false;
        bool isFirst = pictures[1 - current] is null;
        bool atOnce = Renderer.SceneIsCovered || isFirst;
        // Loading doesn't wait until the loading screen is drawn. If the frame isn't complete yet, it is shown by a later
        // call.
        IsLate = atOnce && !isFirst && !Clock.IsStepped && !PictureThreads.Wait(0, TimeSpan.Zero);
        if (IsLate)
            return true;
        Wait(atOnce ? 0 : 1);
        if (shownIn != null)
            Show(pictures[atOnce ? current : 1 - current]);
        return true;
    }

    static void Mark()
    {
        number++;
        Gpu.Aim(markFrame);
        Gpu.Gl.Disable(EnableCap.ScissorTest);
        Gpu.Gl.ColorMask(true, true, true, true);
        Gpu.Gl.ClearColor(number / 255f, 0, 0, 0);
        Gpu.Gl.Clear(ClearBufferMask.ColorBufferBit);
        Gpu.Gl.Flush();
    }

    /// <summary>Waits until no more than this number of frames is incomplete.</summary>
    static void Wait(int frames)
    {
        while (!PictureThreads.Wait(frames, patience))
            Gpu.Gl.Finish();
    }

    static void Show(DrawnTexture? picture)
    {
        if (picture is null)
            return;
        if (isWayland)
        {
            byte* page = WaylandWindow.Take(picture.Width, picture.Height);
            if (page == null)
                return;
            Copy(picture, page, picture.Width * 4, picture.Width, picture.Height);
            WaylandWindow.Show(page);
            return;
        }
        SDL_Surface* surface = SDL_GetWindowSurface(shownIn);
        if (surface == null)
            return;
        Copy(
            picture,
            (byte*)surface->pixels,
            surface->pitch,
            Math.Min(picture.Width, surface->w),
            Math.Min(picture.Height, surface->h)
        );
        SDL_UpdateWindowSurface(shownIn);
    }

    /// <summary>Copies an image row by row from the top, the order in which windows need it.</summary>
    static void Copy(DrawnTexture picture, byte* to, int stride, int width, int height)
    {
        for (int y = 0; y < height; y++)
            SwapRedAndBlue(
                new ReadOnlySpan<uint>(
                    picture.Pixels + (long)(picture.Height - 1 - y) * picture.Stride,
                    width
                ),
                new Span<uint>(to + (long)y * stride, width)
            );
    }

    static void SwapRedAndBlue(ReadOnlySpan<uint> from, Span<uint> to)
    {
        Vector<uint> low = new(0xFF);
        Vector<uint> rest = new(0xFF00FF00);
        int i = 0;
        for (; i + Vector<uint>.Count <= from.Length; i += Vector<uint>.Count)
        {
            Vector<uint> c = new(from[i..]);
            (c & rest | (c & low) << 16 | c >> 16 & low).CopyTo(to[i..]);
        }
        for (; i < from.Length; i++)
            to[i] = from[i] & 0xFF00FF00 | (from[i] & 0xFF) << 16 | from[i] >> 16 & 0xFF;
    }
}
