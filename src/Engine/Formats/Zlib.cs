using System.Buffers.Binary;
using System.IO.Compression;

namespace Vostrane.Engine;

/// <summary>Packs bytes as a zlib stream and unpacks them up to a stated size.</summary>
public static class Zlib
{
    public static byte[] Compress(
        ReadOnlySpan<byte> data,
        CompressionLevel level = CompressionLevel.Optimal
    )
    {
        using var packed = new MemoryStream();
        using (var zlib = new ZLibStream(packed, level, leaveOpen: true))
            zlib.Write(data);
        return packed.ToArray();
    }

    /// <summary>Unpacks a whole stream. Throws if it is damaged or larger than the limit.</summary>
    public static byte[] Decompress(byte[] packed, int limit = 64 << 20)
    {
        using var zlib = new ZLibStream(new MemoryStream(packed), CompressionMode.Decompress);
        using var data = new MemoryStream();
        var buffer = new byte[32 << 10];
        while (Read() is > 0 and var count)
        {
            if (data.Length + count > limit)
                throw new InvalidDataException($"A packed file holds more than {limit} bytes.");
            data.Write(buffer, 0, count);
        }
        // The stream class doesn't notice if a stream was cut off, but the checksum at its end shows it.
        byte[] whole = data.ToArray();
        if (
            packed.Length < 6
            || BinaryPrimitives.ReadUInt32BigEndian(packed.AsSpan(^4..)) != Adler32(whole)
        )
            throw new InvalidDataException("A packed file is cut off or damaged.");
        return whole;

        int Read()
        {
            try
            {
                return zlib.Read(buffer);
            }
            catch (IOException error)
            {
                throw new InvalidDataException("A packed file is damaged.", error);
            }
        }
    }

    static uint Adler32(ReadOnlySpan<byte> data)
    {
        uint a = 1;
        uint b = 0;
        while (data.Length > 0)
        {
            // In longer blocks Adler-32's two running sums could overflow 32 bits.
            var part = data[..Math.Min(5552, data.Length)];
            foreach (byte value in part)
                b += a += value;
            a %= 65521;
            b %= 65521;
            data = data[part.Length..];
        }
        return (b << 16) | a;
    }
}
