using System.Runtime.InteropServices;

namespace Vostrane.Engine;

/// <summary>A full picture in the game's own memory: four bytes a pixel, from the lowest row up.</summary>
sealed unsafe class FullPixels
{
    /// <summary>The memory of the pixels, with room after the last row for code that reads two rows and some pixels at once.</summary>
    readonly uint[] room;

    public int Width { get; }
    public int Height { get; }
    public uint* First { get; }

    public bool Fits(int width, int height) => (Width, Height) == (width, height);

    public FullPixels(int width, int height)
    {
        (Width, Height) = (width, height);
        room = GC.AllocateArray<uint>(width * (height + 1) + Gathering.Lanes, pinned: true);
        First = (uint*)Marshal.UnsafeAddrOfPinnedArrayElement(room, 0);
    }
}
