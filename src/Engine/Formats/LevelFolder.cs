/*
 * Looks up each requested part on disk anew and caches nothing; corrupt zlib data raises
 * InvalidDataException, which LevelFile notes as a problem.
 */
using System.IO.Compression;

namespace Vostrane.Engine;

/// <summary>A level stored as files in a folder. Text files are plain, all others compressed.</summary>
public sealed class LevelFolder(string path) : ILevelSource
{
    /// <summary>
    /// Without the trimming, "levels/hill/" would give an empty name instead of "hill".
    /// </summary>
    public string Name { get; } = Path.GetFileName(Path.TrimEndingDirectorySeparator(path));

    public ReadOnlyMemory<byte>? Read(string part, int usualSize)
    {
        string name = Path.Combine(path, part);
        if (!File.Exists(name))
            return null;
        if (part.EndsWith(".txt", StringComparison.Ordinal))
            return File.ReadAllBytes(name);
        using var packed = File.OpenRead(name);
        using var file = new ZLibStream(packed, CompressionMode.Decompress);
        var memory = new MemoryStream(usualSize);
        file.CopyTo(memory);
        // The buffer can be longer than what was written, so only the written bytes are handed
        // out, without copying them.
        return memory.GetBuffer().AsMemory(0, (int)memory.Length);
    }
}
