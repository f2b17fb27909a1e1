/*
 * Checks on Linux that memory filled from files goes back to the system, at once through
 * ProgramCode.Return or after a while through ProgramCode.Watch. HeldOfFiles reads the amount from
 * the status of the process, before and after. AskLibraries packs and hashes a fixed text, so an
 * equal answer shows that the libraries still work. On other systems both tests return early and
 * pass.
 */
using System.IO.Compression;
using System.IO.MemoryMappedFiles;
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

    [Fact]
    public void WhatWasNeededForAMomentGoesBackByItself()
    {
        if (!OperatingSystem.IsLinux())
            return;
        const int Size = 64 << 20;
        string library = Path.Combine(AppContext.BaseDirectory, "compiler.so");
        File.WriteAllBytes(library, new byte[Size]);
        try
        {
            using MemoryMappedFile file = MemoryMappedFile.CreateFromFile(library);
            using MemoryMappedViewAccessor code = file.CreateViewAccessor(
                0,
                Size,
                MemoryMappedFileAccess.Read
            );
            ProgramCode.Watch();
            // Reading one byte of each page is enough to bring the whole page into memory.
            for (int i = 0; i < Size; i += Environment.SystemPageSize)
                code.ReadByte(i);
            long held = HeldOfFiles();
            // Size >> 11 is half the file in kilobytes, 32768 for 64 MiB. The loop ends once that
            // much is gone and gives up after 100 naps of 50 ms.
            for (int i = 0; i < 100 && HeldOfFiles() > held - (Size >> 11); i++)
                Thread.Sleep(50);
            Assert.InRange(HeldOfFiles(), 0, held - (Size >> 11));
        }
        finally
        {
            File.Delete(library);
        }
    }

    static string AskLibraries()
    {
        using MemoryStream packed = new();
        // The packer writes its last bytes when it is disposed, so this block must end before
        // ToArray.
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
