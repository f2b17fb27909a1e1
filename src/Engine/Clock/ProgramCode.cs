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
    }

    /// <summary>Libraries and assemblies, but for what can still be written to.</summary>
    static bool IsReadOnly(string line) =>
        line.Contains(" r-") && (line.Contains(".so") || line.EndsWith(".dll"));

    /// <summary>Addresses are written into some libraries when they are loaded, and would be lost.</summary>
    static bool IsAsInFile(SafeFileHandle pages, nint start, nint size)
    {
        ulong[] all = new ulong[size / Environment.SystemPageSize];
        long place = start / Environment.SystemPageSize * sizeof(ulong);
        return RandomAccess.Read(pages, MemoryMarshal.AsBytes(all.AsSpan()), place)
                == all.Length * sizeof(ulong)
            && !all.Any(static page =>
                (page & IsElsewhere) != 0 || (page & IsThere) != 0 && (page & IsOfFile) == 0
            );
    }

    [LibraryImport("libc")]
    private static partial int madvise(nint start, nint size, int how);
}
