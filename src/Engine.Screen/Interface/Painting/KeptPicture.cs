using Silk.NET.OpenGL;
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>
/// A cached image of something that seldom changes, as many small shapes cost far more to paint. The owner must dispose of
/// it: textures may only be freed on the painting thread, not by the finalizer.
/// </summary>
sealed class KeptPicture(Action<Painter> paint) : IDisposable
{
    SKImage? image;
    GRContext? madeFor;
    DrawnTexture? texture;
    SKSurface? surface;
    (long, SKRectI, float, float) made;

    /// <summary>
    /// Draws the cached image into a rectangle. The key stands for its contents: if it changes, the image is painted anew.
    /// </summary>
    public void Draw(Painter painter, Rect r, long key)
    {
        SKMatrix m = painter.Canvas.TotalMatrix;
        if (painter.Context is not { } context || m.SkewX != 0 || m.ScaleX <= 0)
        {
            paint(painter);
            return;
        }
        SKRect on = m.MapRect(new SKRect(r.X, r.Y, r.Right, r.Bottom));
        SKRectI pixels = SKRectI.Ceiling(on, true);
        if (pixels.Width <= 0 || pixels.Height <= 0 || pixels.Width > 4096 || pixels.Height > 4096)
            return;
        // Also paint the image anew if it has moved by a fraction of a pixel, as the cached one would look blurred there.
        (long, SKRectI, float, float) wanted = (
            key,
            new SKRectI(0, 0, pixels.Width, pixels.Height),
            on.Left - pixels.Left,
            on.Top - pixels.Top
        );
        if (image is null || !ReferenceEquals(madeFor, context) || made != wanted)
        {
            image?.Dispose();
            image = Paint(painter, context, m, pixels);
            (madeFor, made) = (context, wanted);
        }
        painter.Canvas.Save();
        painter.Canvas.ResetMatrix();
        painter.Image(image, pixels.Left, pixels.Top);
        painter.Canvas.Restore();
    }

    SKImage Paint(Painter painter, GRContext context, SKMatrix m, SKRectI pixels)
    {
        if (
            surface is null
            || !ReferenceEquals(madeFor, context)
            || texture!.Width != pixels.Width
            || texture.Height != pixels.Height
        )
        {
            surface?.Dispose();
            texture?.Dispose();
            texture = new DrawnTexture(pixels.Width, pixels.Height);
            context.ResetContext();
            using GRBackendTexture drawn = Known(texture.Drawn);
            surface = SKSurface.Create(
                context,
                drawn,
                GRSurfaceOrigin.BottomLeft,
                0,
                SKColorType.Rgba8888
            );
        }
        SKCanvas canvas = surface.Canvas;
        canvas.Save();
        canvas.Clear(SKColors.Transparent);
        canvas.Translate(-pixels.Left, -pixels.Top);
        canvas.Concat(m);
        (SKCanvas before, float alpha) = (painter.Canvas, painter.Alpha);
        (painter.Canvas, painter.Alpha) = (canvas, 1);
        paint(painter);
        (painter.Canvas, painter.Alpha) = (before, alpha);
        canvas.Restore();
        // Make the library paint into the texture now. It doesn't know that the image returned below uses the same texture,
        // and might otherwise show that before anything is painted.
        context.Flush();
        using GRBackendTexture read = Known(texture.Read);
        return SKImage.FromTexture(
            context,
            read,
            GRSurfaceOrigin.BottomLeft,
            SKColorType.Rgba8888,
            SKAlphaType.Premul
        );
    }

    public void Dispose()
    {
        image?.Dispose();
        surface?.Dispose();
        texture?.Dispose();
        (image, surface, texture) = (null, null, null);
    }

    GRBackendTexture Known(uint name) =>
        new(
            texture!.Width,
            texture.Height,
            false,
            new GRGlTextureInfo((uint)TextureTarget.Texture2D, name, InterfaceSurface.Rgba8)
        );
}
