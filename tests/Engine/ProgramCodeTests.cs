using System.IO.Compression;
using System.Security.Cryptography;

namespace Vostrane.Tests;

public class ProgramCodeTests
{
    [Fact]
    public void CodeGoesBackToTheSystemAndLibrariesWorkOn()
    {
        if (!OperatingSystem.IsLinux())
            return;
        string before = AskLibraries();
        long held = HeldOfFiles();
        ProgramCode.Return();
        long left = HeldOfFiles();
        Assert.True(left < held * 3 / 4, $"{left} of {held} kB are left");
        // Each of them has written addresses and settings into pages of its own.
        Assert.Equal(before, AskLibraries());
    }

    static string AskLibraries()
    {
        using MemoryStream packed = new();
        using (DeflateStream packer = new(packed, CompressionLevel.Optimal))
            packer.Write("mud, mud, mud"u8);
        return Convert.ToHexString(SHA256.HashData(packed.ToArray()));
    }

    /// <summary>Kilobytes in memory that the system reads from files.</summary>
    static long HeldOfFiles() =>
        long.Parse(
            File.ReadLines("/proc/self/status")
                .First(static line => line.StartsWith("RssFile:"))
                .Split(' ', StringSplitOptions.RemoveEmptyEntries)[1]
        );
}
