using System.Runtime.InteropServices;

namespace Vostrane.Engine;

/// <summary>Gives memory back to the system that only loading a level needed.</summary>
public static partial class Memory
{
    /// <summary>Raised between levels: caches drop what the next level may not need.</summary>
    public static event Action? Freeing;

    /// <summary>Raised also while the game runs: work buffers and closed menus are dropped, as they are quickly made again.</summary>
    public static event Action? Returning;

    /// <summary>Bytes from which on a freed block goes back to the system at once.</summary>
    const int LargeBlock = 128 * 1024;

    /// <summary>
    /// Makes the C library on Linux give every large block back when it is freed. By itself it raises the size that it calls
    /// large with each one freed, up to 32 MB, and what loading a level needed stays reserved. To be called before much is
    /// allocated.
    /// </summary>
    public static void ReturnLargeBlocks() => AskLibrary(static () => Set(BlockSize, LargeBlock));

    /// <summary>The C library's number for the size from which on it asks the system for each block.</summary>
    const int BlockSize = -3;

    /// <summary>Empties caches and collects all garbage. This takes a tenth of a second, so call it only when nothing moves.</summary>
    public static void Free()
    {
        Freeing?.Invoke();
        GC.Collect(2, GCCollectionMode.Aggressive, true, true);
        GC.WaitForPendingFinalizers();
        Returning?.Invoke();
        Trim();
    }

    /// <summary>
    /// Drops work buffers and gives back what the graphics driver and other libraries have freed. Trimming takes longer than a
    /// frame, so another thread does it.
    /// </summary>
    public static void Return()
    {
        Returning?.Invoke();
        ThreadPool.QueueUserWorkItem(static _ => Trim());
    }

    /// <summary>Returns freed memory to the system, which the C library on Linux otherwise keeps for later.</summary>
    static void Trim() => AskLibrary(static () => Trim(0));

    static void AskLibrary(Func<int> call)
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            call();
        }
        catch (Exception e) when (e is EntryPointNotFoundException or DllNotFoundException)
        {
            // Other C libraries, such as musl, don't have these calls.
        }
    }

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nuint kept);

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int Set(int option, int value);
}
