using System.Runtime.InteropServices;

namespace Vostrane.Engine;

/// <summary>Gives back to the system what loading used up.</summary>
public static partial class Memory
{
    /// <summary>
    /// Bytes from which on a block of the C library has pages of its own, which the system gets back at once: those of
    /// textures. What drawing needs anew in each picture is smaller and stays at hand.
    /// </summary>
    internal const int Large = 1 << 20;

    // Names of the C library's settings.
    const int KeptAtHand = -1;
    const int OwnPages = -3;

    static bool isSoftware;

    /// <summary>Whoever keeps what the next scene may do without lets go of it.</summary>
    public static event Action? Freeing;

    /// <summary>The same for what is quickly made again, and so may go while the game runs: room to work in, closed menus.</summary>
    public static event Action? Returning;

    /// <summary>It takes a tenth of a second: only for moments in which nothing moves.</summary>
    public static void Free()
    {
        IdleRoom.Release();
        Freeing?.Invoke();
        GC.Collect(2, GCCollectionMode.Aggressive, true, true);
        GC.WaitForPendingFinalizers();
        Returning?.Invoke();
        Trim();
    }

    /// <summary>
    /// Only what the graphics driver and other libraries have freed, and the code that they ran for it. Another thread does
    /// it, as it takes longer than a frame.
    /// </summary>
    public static void Return()
    {
        Returning?.Invoke();
        ThreadPool.QueueUserWorkItem(static _ =>
        {
            IdleRoom.Release();
            Trim();
            IdleRoom.Hold();
            ProgramCode.Return();
        });
    }

    /// <summary>The C library keeps small blocks otherwise.</summary>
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
            // A C library without the call has its own ways.
        }
    }

    /// <summary>The graphics driver draws with the processor, and all that would lie on a card comes from the C library.</summary>
    public static void HoldsPictures()
    {
        isSoftware = true;
        ProgramCode.Watch();
        if (GiveOwnPages(Large))
            SetOption(KeptAtHand, int.MaxValue);
    }

    /// <summary>Sets the size from which on blocks get pages of their own; false if the C library doesn't let us.</summary>
    internal static bool GiveOwnPages(int least)
    {
        if (!isSoftware || !OperatingSystem.IsLinux())
            return false;
        try
        {
            return SetOption(OwnPages, least) != 0;
        }
        catch (Exception e) when (e is EntryPointNotFoundException or DllNotFoundException)
        {
            return isSoftware = false;
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nuint kept);
}
