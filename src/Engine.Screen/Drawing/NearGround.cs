using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>
/// Textures with data for each ground cell around the camera. For the whole level they would take far more memory, and single
/// cells aren't visible from farther away. The textures wrap around, so that new cells replace those left behind.
/// </summary>
sealed unsafe class NearGround : IDisposable
{
    /// <summary>Number of cells that the camera must move before the textures are updated.</summary>
    const int Step = 8;

    /// <summary>Number of cells from which the work is divided among all processor cores.</summary>
    const int Many = 65536;

    const int Bytes = 4;

    /// <summary>Calculates the contents of one of the textures for some cells in a row of the ground, starting at x and z.</summary>
    /// <param name="picture">The texture's index.</param>
    /// <param name="into">Receives four bytes for each cell.</param>
    public delegate void Painter(int picture, int x, int z, int count, Span<byte> into);

    readonly DrawnTexture pictures;
    readonly WorkRoom<byte> room = new();
    readonly Painter paint;
    readonly int land;
    readonly int count;
    int left;
    int low;
    bool isPainted;

    /// <summary>Creates the textures.</summary>
    /// <param name="land">Number of cells along each side of the ground.</param>
    /// <param name="side">Number of cells along each side of a texture.</param>
    /// <param name="count">Number of textures.</param>
    /// <param name="paint">Calculates their contents.</param>
    /// <param name="isArray">Whether the textures are layers of one array texture.</param>
    public NearGround(int land, int side, int count, Painter paint, bool isArray = false)
    {
        (this.land, Side, this.count, this.paint) = (land, side, count, paint);
        pictures = new DrawnTexture(
            side,
            side,
            target: isArray ? TextureTarget.Texture2DArray : TextureTarget.Texture2D,
            layers: isArray ? count : 0,
            repeat: true
        );
    }

    /// <summary>Width and height of the textures in cells.</summary>
    public int Side { get; }

    /// <summary>OpenGL name of the texture that shaders read; an array texture if it has several layers.</summary>
    public uint Read => pictures.Read;

    /// <summary>The distance from the camera, in cells, that the textures always cover.</summary>
    public int Reach => Side / 2 - Step - 2;

    /// <summary>Updates the textures for a camera above this cell.</summary>
    public void Follow(int x, int z)
    {
        (int oldLeft, int oldLow) = (left, low);
        (left, low) = (Moved(left, x), Moved(low, z));
        int aside = left - oldLeft;
        int ahead = low - oldLow;
        if (!isPainted || Math.Abs(aside) >= Side || Math.Abs(ahead) >= Side)
        {
            // Wait for the last frames: they may still be drawing, and use the old contents.
            Gpu.Gl.Finish();
            Paint(left, low, Side, Side);
            isPainted = true;
            return;
        }
        if (aside != 0)
            Paint(aside > 0 ? oldLeft + Side : left, low, Math.Abs(aside), Side);
        if (ahead != 0)
            Paint(left, ahead > 0 ? oldLow + Side : low, Side, Math.Abs(ahead));
    }

    int Moved(int corner, int eye) =>
        isPainted && Math.Abs(eye - corner - Side / 2) < Step
            ? corner
            : Math.Clamp(eye - Side / 2, 0, Math.Max(land - Side, 0));

    void Paint(int x, int z, int width, int length)
    {
        width = Math.Min(width, land - x);
        length = Math.Min(length, land - z);
        if (width <= 0 || length <= 0)
            return;
        fixed (byte* cells = room.For(width * length * Bytes))
            for (int i = 0; i < count; i++)
            {
                byte* into = cells;
                int picture = i;
                if (width * length < Many)
                    for (int row = 0; row < length; row++)
                        PaintRow(row);
                else
                    Parallel.For(0, length, PaintRow);
                Send(x, z, width, length, cells, width, picture);

                void PaintRow(int row) =>
                    paint(
                        picture,
                        x,
                        z + row,
                        width,
                        new Span<byte>(into + row * width * Bytes, width * Bytes)
                    );
            }
    }

    /// <summary>
    /// Updates a changed area of the ground in one of the textures. "cells" holds the new data, with "apart" cells from the
    /// start of one row to the start of the next; "picture" is the texture's index.
    /// </summary>
    public void Change(int x, int z, int width, int length, byte* cells, int apart, int picture = 0)
    {
        int right = Math.Min(x + width, left + Side);
        int top = Math.Min(z + length, low + Side);
        (int firstX, int firstZ) = (Math.Max(x, left), Math.Max(z, low));
        if (isPainted && firstX < right && firstZ < top)
            Send(
                firstX,
                firstZ,
                right - firstX,
                top - firstZ,
                cells + ((firstZ - z) * apart + firstX - x) * Bytes,
                apart,
                picture
            );
    }

    void Send(int x, int z, int width, int length, byte* cells, int apart, int picture)
    {
        // The texture wraps around, so cells beyond its edge continue at the opposite one.
        for (int row = 0, rows; row < length; row += rows)
        {
            int atZ = (z + row) % Side;
            rows = Math.Min(length - row, Side - atZ);
            for (int column = 0, columns; column < width; column += columns)
            {
                int atX = (x + column) % Side;
                columns = Math.Min(width - column, Side - atX);
                byte* first = cells + (row * apart + column) * Bytes;
                pictures.Change(atX, atZ, columns, rows, first, apart, picture);
            }
        }
    }

    public void Dispose()
    {
        pictures.Dispose();
        room.Release();
    }
}
