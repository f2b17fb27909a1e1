using System.Buffers.Text;
using System.Globalization;
using System.Runtime.InteropServices;
using Microsoft.Win32.SafeHandles;

namespace Vostrane.Engine;

/// <summary>
/// The machine code of the game and its libraries, which the system shows out of their files. What ran once counts as the
/// game's memory for ever, and the compiler of a driver that draws by the processor has 50 MB of it.
/// </summary>
static partial class ProgramCode
{
    const int NotNeeded = 4;

    // What the system tells of each page.
    const ulong IsThere = 1ul << 63;
    const ulong IsElsewhere = 1ul << 62;
    const ulong IsOfFile = 1ul << 61;

    /// <summary>Kilobytes that a drive needs again within seconds of a return, and some more: what is worth the next one.</summary>
    const long Much = 24 << 10;

    /// <summary>Kilobytes since the last look by which one tells that something is still at work.</summary>
    const long Some = 2 << 10;

    /// <summary>Milliseconds between two looks.</summary>
    const int Pause = 100;

    static Timer? looks;

    /// <summary>Kilobytes that the files took after the last return, and at the last look.</summary>
    static long left;
    static long seen;

    /// <summary>
    /// From now on hands it back whenever something has needed much of it and is done. A driver compiles in the midst of a
    /// drive too, for each way of drawing that comes up.
    /// </summary>
    public static void Watch()
    {
        if (OperatingSystem.IsLinux())
            looks ??= new Timer(static _ => Look(), null, Pause, Timeout.Infinite);
    }

    static void Look()
    {
        long held = Held();
        if (held - left > Much && held - seen < Some)
            Return();
        seen = held;
        looks!.Change(Pause, Timeout.Infinite);
    }

    /// <summary>Kilobytes that are in memory out of files; 0 if the system doesn't tell.</summary>
    static long Held()
    {
        try
        {
            using SafeFileHandle status = File.OpenHandle("/proc/self/status");
            Span<byte> text = stackalloc byte[4096];
            text = text[..RandomAccess.Read(status, text, 0)];
            ReadOnlySpan<byte> name = "RssFile:"u8;
            int at = text.IndexOf(name);
            return
                at >= 0
                && Utf8Parser.TryParse(
                    text[(at + name.Length)..].TrimStart(" \t"u8),
                    out long held,
                    out _
                )
                ? held
                : 0;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return 0;
        }
    }

    /// <summary>Hands all of it back. What still runs returns by itself, from the system's copies of the files.</summary>
    public static void Return()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            using SafeFileHandle pages = File.OpenHandle("/proc/self/pagemap");
            foreach (string line in File.ReadLines("/proc/self/maps"))
                if (IsReadOnly(line) && line.Split('-', ' ') is [var from, var to, ..])
                {
                    nint start = nint.Parse(from, NumberStyles.HexNumber);
                    nint size = nint.Parse(to, NumberStyles.HexNumber) - start;
                    if (IsAsInFile(pages, start, size))
                        _ = madvise(start, size, NotNeeded);
                }
        }
        catch (Exception e)
            when (e
                    is IOException
                        or UnauthorizedAccessException
                        or EntryPointNotFoundException
                        or DllNotFoundException
            )
        {
            // A system that doesn't tell where its code lies keeps it.
        }
        left = Held();
    }

    /// <summary>Libraries and assemblies, but for what can still be written to.</summary>
    static bool IsReadOnly(string line) =>
        line.Contains(" r-") && (line.Contains(".so") || line.EndsWith(".dll"));

    /// <summary>Addresses are written into some libraries when they are loaded, and would be lost.</summary>
    static bool IsAsInFile(SafeFileHandle pages, nint start, nint size)
    {
        Span<ulong> room = stackalloc ulong[1024];
        long page = start / Environment.SystemPageSize;
        for (long end = page + size / Environment.SystemPageSize; page < end; page += room.Length)
        {
            Span<ulong> some = room[..(int)Math.Min(end - page, room.Length)];
            Span<byte> bytes = MemoryMarshal.AsBytes(some);
            if (RandomAccess.Read(pages, bytes, page * sizeof(ulong)) != bytes.Length)
                return false;
            foreach (ulong one in some)
                if ((one & IsElsewhere) != 0 || (one & IsThere) != 0 && (one & IsOfFile) == 0)
                    return false;
        }
        return true;
    }

    [LibraryImport("libc")]
    private static partial int madvise(nint start, nint size, int how);
}
