using System.Diagnostics;
using System.Numerics;
using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Vostrane.Engine;

/// <summary>
/// Stands for the window where the processor draws. The driver would halt the game until each picture is complete, and only then
/// show it. Here the game looks for itself when that is, puts the next one together meanwhile, and shows them one frame later.
/// </summary>
static unsafe class WindowPicture
{
    /// <summary>Seconds after which the driver is asked after all.</summary>
    const double Patience = 0.5;

    /// <summary>Nanoseconds between two looks at the mark.</summary>
    const ulong Pause = 150_000;

    static readonly DrawnTexture?[] pictures = new DrawnTexture?[2];

    /// <summary>Drawn last of all in every frame, in that one's colour.</summary>
    static DrawnTexture? mark;

    static uint markFrame;

    /// <summary>For the window's picture together with another one.</summary>
    static uint doubleFrame;
    static uint depth;
    static SDL_Window* shownIn;
    static int current;
    static byte number;

    /// <summary>What to draw into for the window; 0 is the window itself.</summary>
    public static uint Frame { get; private set; }

    /// <summary>Makes ready for a new window, or for none that anybody sees.</summary>
    public static void Begin(SDL_Window* window)
    {
        (Frame, doubleFrame, number, current) = (0, 0, 0, 0);
        shownIn = window;
        if (!SharedMemory.IsOffered)
            return;
        mark = new DrawnTexture(16, 16, smooth: false);
        markFrame = Gpu.Gl.GenFramebuffer();
        Attach(markFrame, mark);
        Mark();
        Gpu.Gl.Finish();
        if (mark.Pixels == null || mark.Pixels[0] != number || mark.Pixels[mark.Stride] != number)
            SharedMemory.Refuse();
        else if (window == null || CanShow())
            Frame = Gpu.Gl.GenFramebuffer();
    }

    public static void End()
    {
        (Frame, mark, depth) = (0, null, 0);
        Array.Clear(pictures);
    }

    /// <summary>The window's surface takes what the processor has drawn.</summary>
    static bool CanShow()
    {
        if (SDL_GetCurrentVideoDriver() != "x11")
            return false;
        // Else it would draw the surface with a graphics context of its own.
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

    /// <summary>Begins a frame: draws go to the window from now on.</summary>
    public static void Use()
    {
        if (Frame == 0)
        {
            Gpu.Aim(0);
            return;
        }
        (int width, int height) = Window.Size;
        ref DrawnTexture? picture = ref pictures[current];
        if (picture is null || picture.Width != width || picture.Height != height)
        {
            picture = new DrawnTexture(width, height);
            if (depth == 0)
                depth = Gpu.Gl.GenRenderbuffer();
            Gpu.Gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, depth);
            Gpu.Gl.RenderbufferStorage(
                RenderbufferTarget.Renderbuffer,
                InternalFormat.Depth24Stencil8,
                (uint)width,
                (uint)height
            );
            Gpu.Aim(Frame);
            Gpu.Gl.FramebufferRenderbuffer(
                FramebufferTarget.Framebuffer,
                FramebufferAttachment.DepthStencilAttachment,
                RenderbufferTarget.Renderbuffer,
                depth
            );
        }
        Attach(Frame, picture);
    }

    /// <summary>Whether <see cref="UseWith"/> works with pictures of a size.</summary>
    public static bool Fits(int width, int height) =>
        Frame != 0
        && pictures[current] is { } picture
        && picture.Width == width
        && picture.Height == height;

    /// <summary>Draws go to a picture and at the same places into the window.</summary>
    public static void UseWith(SceneTarget other)
    {
        if (doubleFrame == 0)
        {
            doubleFrame = Gpu.Gl.GenFramebuffer();
            Gpu.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, doubleFrame);
            Gpu.Gl.DrawBuffers([GLEnum.ColorAttachment0, GLEnum.ColorAttachment1]);
        }
        Gpu.Aim(doubleFrame);
        Attach(FramebufferAttachment.ColorAttachment0, other.Drawn);
        Attach(FramebufferAttachment.ColorAttachment1, pictures[current]!.Drawn);
        Gpu.Gl.Viewport(0, 0, (uint)other.Width, (uint)other.Height);
    }

    /// <summary>Shows the last frame but one, or the last one if that was quickly drawn; false if the driver has to do it.</summary>
    public static bool Present()
    {
        if (Frame == 0)
            return false;
        Mark();
        // Only the interface is drawn, and the game may be too busy with loading to come back soon.
        int behind = Renderer.SceneIsCovered || number == 1 ? 0 : 1;
        Wait(behind);
        if (shownIn == null)
            return true;
        Show(pictures[behind == 0 ? current : 1 - current]);
        current = 1 - current;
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

    /// <summary>Waits until no more frames than these are being drawn.</summary>
    static void Wait(int behind)
    {
        long began = Stopwatch.GetTimestamp();
        while ((byte)(number - Volatile.Read(ref *mark!.Pixels)) > behind)
        {
            if (Stopwatch.GetElapsedTime(began).TotalSeconds > Patience)
            {
                Gpu.Gl.Finish();
                return;
            }
            SDL_DelayNS(Pause);
        }
        Gpu.HasCaughtUp();
    }

    static void Show(DrawnTexture? picture)
    {
        if (picture is null)
            return;
        SDL_Surface* surface = SDL_GetWindowSurface(shownIn);
        if (surface == null)
            return;
        int width = Math.Min(picture.Width, surface->w);
        int height = Math.Min(picture.Height, surface->h);
        for (int y = 0; y < height; y++)
            SwapRedAndBlue(
                new ReadOnlySpan<uint>(
                    picture.Pixels + (long)(picture.Height - 1 - y) * picture.Stride,
                    width
                ),
                new Span<uint>((byte*)surface->pixels + (long)y * surface->pitch, width)
            );
        SDL_UpdateWindowSurface(shownIn);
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
