using System.Globalization;
using System.Runtime.InteropServices;

namespace Vostrane.Engine;

/// <summary>
/// The machine code of the game and its libraries, which the system shows out of their files. What ran once counts as the
/// game's memory for ever, and the compiler of a driver that draws by the processor has 50 MB of it.
/// </summary>
static partial class ProgramCode
{
    const int NotNeeded = 4;

    /// <summary>Hands all of it back. What still runs returns by itself, from the system's copies of the files.</summary>
    public static void Return()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            foreach (string line in File.ReadLines("/proc/self/maps"))
                if (IsCode(line) && line.Split('-', ' ') is [var from, var to, ..])
                {
                    nint start = nint.Parse(from, NumberStyles.HexNumber);
                    _ = madvise(start, nint.Parse(to, NumberStyles.HexNumber) - start, NotNeeded);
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

    /// <summary>
    /// Only what nobody can have written to, as that would be lost: code as it stands in a file, and assemblies that are
    /// looked into.
    /// </summary>
    static bool IsCode(string line) =>
        line.Contains(" r-xp ") && line.Contains('/')
        || line.Contains(" r--s ") && line.EndsWith(".dll");

    [LibraryImport("libc")]
    private static partial int madvise(nint start, nint size, int how);
}
