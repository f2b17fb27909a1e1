using System.Buffers.Binary;
using System.Text;

namespace Vostrane.Engine;

/// <summary>
/// A whole level in a single file: the files of a level's folder, packed together. Players send such files to each other, so
/// their contents are never trusted: sizes are limited, and a checksum reveals damage.
/// </summary>
public static class LevelPackage
{
    /// <summary>The size limit in bytes for an unpacked level, checked before its parts are read.</summary>
    public const int MostUnpacked = 64 << 20;

    /// <summary>The files of a level that players can share. Missions and rewards are not among them.</summary>
    static readonly string[] known = ["level.txt", "heights.bin", "surfaces.bin", "scatter.bin"];

    /// <summary>The letters "VLVL", with which every file begins.</summary>
    const uint Mark = 0x4C564C56;

    /// <summary>Version of the file format. Files with a higher version are refused.</summary>
    const int Version = 1;

    const int Head = 8;

    public static byte[] Pack(IReadOnlyDictionary<string, byte[]> parts)
    {
        ByteWriter contents = new();
        contents.Write(parts.Count);
        foreach ((string name, byte[] part) in parts)
        {
            byte[] letters = Encoding.UTF8.GetBytes(name);
            contents.Write(letters.Length);
            contents.WriteBytes(letters);
            contents.Write(part.Length);
            contents.WriteBytes(part);
        }
        byte[] packed = Zlib.Compress(contents.Written.Span);
        byte[] file = new byte[Head + packed.Length];
        BinaryPrimitives.WriteUInt32LittleEndian(file, Mark);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(4), Version);
        packed.CopyTo(file, Head);
        return file;
    }

    /// <summary>
    /// Unpacks a level into its files, by name. Throws an <see cref="InvalidDataException"/> if it is no level, damaged, too
    /// large or too new.
    /// </summary>
    public static Dictionary<string, byte[]> Unpack(byte[] file)
    {
        if (file.Length < Head || BinaryPrimitives.ReadUInt32LittleEndian(file) != Mark)
            throw new InvalidDataException("The file is no level.");
        int version = BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(4));
        if (version > Version)
            throw new InvalidDataException("A newer version of the game has written the level.");
        byte[] contents = Zlib.Decompress(file[Head..], MostUnpacked);
        try
        {
            return Split(contents);
        }
        catch (ArgumentOutOfRangeException)
        {
            throw new InvalidDataException("A part of the level is missing.");
        }
    }

    static Dictionary<string, byte[]> Split(ReadOnlySpan<byte> rest)
    {
        int count = BinaryPrimitives.ReadInt32LittleEndian(rest);
        if (count > known.Length)
            throw new InvalidDataException($"A level has no {count} parts.");
        rest = rest[4..];
        Dictionary<string, byte[]> parts = [];
        for (int i = 0; i < count; i++)
        {
            string name = Encoding.UTF8.GetString(Next(ref rest));
            if (!known.Contains(name))
                throw new InvalidDataException("A level of a player has an unknown part.");
            parts[name] = Next(ref rest).ToArray();
        }
        return parts;
    }

    /// <summary>Reads the next block of bytes, which is preceded by its length.</summary>
    static ReadOnlySpan<byte> Next(ref ReadOnlySpan<byte> rest)
    {
        int length = BinaryPrimitives.ReadInt32LittleEndian(rest);
        ReadOnlySpan<byte> next = rest.Slice(4, length);
        rest = rest[(4 + length)..];
        return next;
    }
}
