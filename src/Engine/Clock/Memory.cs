using System.Runtime.InteropServices;

namespace Vostrane.Engine;

/// <summary>Returns unused memory to the operating system, above all what was only needed to load a level.</summary>
public static partial class Memory
{
    /// <summary>Raised between levels. Listeners then empty caches whose contents the next level may not need.</summary>
    public static event Action? Freeing;

    /// <summary>
    /// Raised between levels and also while the game runs, to save memory. Listeners then drop what can quickly be made
    /// again, such as work buffers and closed menus.
    /// </summary>
    public static event Action? Returning;

    /// <summary>
    /// Size in bytes from which the C library returns a freed block to the system at once. Loading uses many blocks of this
    /// size; a smaller limit would also return what the graphics driver needs again for each frame.
    /// </summary>
    const int LargeBlock = 1 << 20;

    /// <summary>
    /// Makes the C library on Linux return every large block when it is freed. By default it raises its limit for large
    /// blocks with each one freed, up to 32 MB, so memory needed for loading a level stays reserved. Call this before much
    /// memory is allocated.
    /// </summary>
    public static void ReturnLargeBlocks() =>
        AskLibrary(static () => Set(BlockSize, LargeBlock) & Set(KeptSize, Kept));

    /// <summary>
    /// How much freed memory the C library keeps for reuse, in bytes. A frame drawn by the processor needs about 30 MB of it.
    /// Without this setting the library would keep only 128 KB, and ask the system for the rest in each frame.
    /// </summary>
    const int Kept = 64 << 20;

    /// <summary>Number of an option of the C library's function mallopt: how much freed memory the library keeps for reuse.</summary>
    const int KeptSize = -1;

    /// <summary>
    /// Number of an option of the C library's function mallopt: the size from which memory blocks are returned to the system
    /// when they are freed.
    /// </summary>
    const int BlockSize = -3;

    /// <summary>
    /// Empties caches and collects all garbage. This takes a tenth of a second, so call it only where a pause isn't noticed,
    /// such as during loading.
    /// </summary>
    public static void Free()
    {
        Freeing?.Invoke();
        GC.Collect(2, GCCollectionMode.Aggressive, true, true);
        GC.WaitForPendingFinalizers();
        Returning?.Invoke();
        Trim();
    }

    /// <summary>
    /// Drops buffers that can quickly be made again, and returns freed memory to the system. The latter takes longer than a
    /// frame, so it runs on another thread.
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
            // Other C libraries, such as musl, lack the functions malloc_trim and mallopt; there is nothing to do then.
        }
    }

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nuint kept);

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int Set(int option, int value);
}
