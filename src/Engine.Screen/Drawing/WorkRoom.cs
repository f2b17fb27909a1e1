using System.Runtime.InteropServices;

namespace Vostrane.Engine;

/// <summary>
/// Reusable memory for a thread's temporary arrays. It isn't managed by the garbage collector, as every few large arrays
/// would trigger a full collection, even in the middle of a drive.
/// </summary>
sealed unsafe class WorkRoom<T>
    where T : unmanaged
{
    void* room;
    int size;

    /// <summary>
    /// Creates empty working memory. Unless it belongs to another thread, it is freed whenever the game cleans up memory:
    /// after loading and after the first frames, which need far more than driving.
    /// </summary>
    /// <param name="isOwn">Whether the memory belongs to another thread, which frees it itself.</param>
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
            // Some spare memory is added, since the next request is often just larger.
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
