using System.Runtime.InteropServices;

namespace Vostrane.Engine;

/// <summary>Gives back to the system what loading used up.</summary>
public static partial class Memory
{
    /// <summary>Whoever keeps room to work in gives it back.</summary>
    public static event Action? Freeing;

    /// <summary>It takes a tenth of a second: only for moments in which nothing moves.</summary>
    public static void Free()
    {
        Freeing?.Invoke();
        GC.Collect(2, GCCollectionMode.Aggressive, true, true);
        GC.WaitForPendingFinalizers();
        Return();
    }

    /// <summary>Only what the graphics driver and other libraries have freed: some milliseconds.</summary>
    public static void Return()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            // The C library keeps small blocks otherwise.
            Trim(0);
        }
        catch (Exception e) when (e is EntryPointNotFoundException or DllNotFoundException)
        {
            // A C library without the call has its own ways.
        }
    }

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nuint kept);
}
