using System.Runtime.InteropServices;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Vostrane.Engine;

/// <summary>Paints the interface into the window's frame.</summary>
static class InterfaceSurface
{
    public const uint Rgba8 = 0x8058;

    /// <summary>
    /// Limit in bytes for the painting library's texture cache. Its default is ten times as large, and would mostly hold
    /// textures that are never shown again.
    /// </summary>
    const long PictureRoom = 24 << 20;

    /// <summary>Size in bytes of each of the up to four textures that hold letters.</summary>
    const int LetterRoom = 2 << 20;

    // Cached images are freed when memory is cleaned up; those still visible are painted again in the next frame.
    static InterfaceSurface() =>
        Memory.Freeing += static () => context?.PurgeUnlockedResources(false);

    static GRContext? context;
    static SKSurface? surface;
    static (int, int) size;

    public static unsafe void Paint()
    {
        (int width, int height) = Window.Size;
        if (context is null)
        {
            // EGL functions are left out: under X11, the loader returns stubs for them that crash.
            using GRGlInterface calls = GRGlInterface.Create(name =>
                name.StartsWith("egl") ? 0
                : !Renderer.DrawsByProcessor ? (nint)SDL_GL_GetProcAddress(name)
                : name == "glGetError" ? (nint)(delegate* unmanaged<uint>)&NoError
                : name == "glObjectLabel"
                    ? (nint)(delegate* unmanaged<uint, uint, int, byte*, void>)&NoLabel
                : (nint)SDL_GL_GetProcAddress(name)
            );
            context = GRContext.CreateGl(
                calls,
                new GRContextOptions { GlyphCacheTextureMaximumBytes = LetterRoom }
            );
            context.SetResourceCacheLimit(PictureRoom);
        }
        if (surface is null || size != (width, height))
        {
            surface?.Dispose();
            size = (width, height);
            using GRBackendRenderTarget target = new(
                width,
                height,
                0,
                8,
                new GRGlFramebufferInfo(WindowPicture.Frame, Rgba8)
            );
            surface = SKSurface.Create(
                context,
                target,
                GRSurfaceOrigin.BottomLeft,
                SKColorType.Rgba8888
            );
        }
        context.ResetContext();
        Interface.Paint(surface.Canvas, width, height, context);
        context.Flush();
    }

    // The next two methods replace glGetError and glObjectLabel, and do nothing. The painting library calls these several
    // times in a frame, and each real call would make the driver finish all calls before it.
    [UnmanagedCallersOnly]
    static uint NoError() => 0;

    [UnmanagedCallersOnly]
    static unsafe void NoLabel(uint kind, uint name, int length, byte* label) { }

    /// <summary>Frees the painter's objects before the window's graphics context ends.</summary>
    public static void Close()
    {
        surface?.Dispose();
        // Cached images are freed later, when the graphics context no longer exists; abandoning it makes that safe.
        context?.AbandonContext(true);
        context?.Dispose();
        (surface, context) = (null, null);
    }
}
