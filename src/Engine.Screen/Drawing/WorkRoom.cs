using System.Runtime.InteropServices;

namespace Vostrane.Engine;

/// <summary>
/// Room to work in for one thread, used again and again. It lies outside the collector's memory: large arrays there would
/// have all of it searched every few of them, in the middle of a drive.
/// </summary>
sealed unsafe class WorkRoom<T>
    where T : unmanaged
{
    void* room;
    int size;

    /// <summary>Loading and the first pictures need far more than driving. Another thread's own room is given back when that is done.</summary>
    public WorkRoom(bool isOwn = false)
    {
        if (!isOwn)
            Memory.Returning += Release;
    }

    /// <summary>An array for temporary use, still filled with old values.</summary>
    public Span<T> For(int count)
    {
        if (size < count)
        {
            Release();
            // A little more, since the next one is often just larger.
            size = count + count / 4;
            room = NativeMemory.Alloc((nuint)size, (nuint)sizeof(T));
        }
        return new Span<T>(room, count);
    }

    public void Release()
    {
        NativeMemory.Free(room);
        room = null;
        size = 0;
    }
}
