using System.Runtime.InteropServices;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Vostrane.Engine;

/// <summary>Draws the interface into the window's frame with Skia.</summary>
static class InterfaceSurface
{
    public const uint Rgba8 = 0x8058;

    /// <summary>
    /// The size of the painter's texture cache in bytes. Its default would keep ten times as much that is never shown
    /// again.
    /// </summary>
    const long PictureRoom = 24 << 20;

    /// <summary>Bytes of one of the up to four textures with letters.</summary>
    const int LetterRoom = 2 << 20;

    // Cached pictures are dropped when memory is freed; those still shown come back with the next frame.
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
            // Under X11 the loader answers names of EGL with stubs that crash.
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

    // Skia asks for errors and labels objects several times in a frame. Each such call has the driver finish all calls before it.
    [UnmanagedCallersOnly]
    static uint NoError() => 0;

    [UnmanagedCallersOnly]
    static unsafe void NoLabel(uint kind, uint name, int length, byte* label) { }

    /// <summary>Frees the painter's objects before the window's graphics context ends.</summary>
    public static void Close()
    {
        surface?.Dispose();
        // Kept pictures go later, when there is nothing left to paint with.
        context?.AbandonContext(true);
        context?.Dispose();
        (surface, context) = (null, null);
    }
}
