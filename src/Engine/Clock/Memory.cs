using System.Runtime.InteropServices;

namespace Vostrane.Engine;

/// <summary>Returns unused memory to the operating system, above all what was only needed to load a level.</summary>
public static partial class Memory
{
    /// <summary>Raised between levels: caches drop what the next level may not need.</summary>
    public static event Action? Freeing;

    /// <summary>
    /// Raised between levels and also while the game runs. Work buffers and closed menus are dropped, as they can quickly be
    /// made again.
    /// </summary>
    public static event Action? Returning;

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
    static void Trim()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            Trim(0);
        }
        catch (Exception e) when (e is EntryPointNotFoundException or DllNotFoundException)
        {
            // Other C libraries, such as musl, lack the function malloc_trim; there is nothing to do then.
        }
    }

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nuint kept);
}
