using System.Runtime.InteropServices;

namespace Vostrane.Engine;

/// <summary>A full picture in the game's own memory: four bytes a pixel, from the lowest row up.</summary>
sealed unsafe class FullPixels
{
    /// <summary>Holds the memory. Who looks at two rows and some pixels together may do so from the last one on.</summary>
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
