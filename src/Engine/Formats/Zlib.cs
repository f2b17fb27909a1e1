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

    /// <summary>Unpacks a whole stream; one that is damaged or grows beyond the limit is an error.</summary>
    public static byte[] Decompress(byte[] packed, int limit = 64 << 20)
    {
        using var zlib = new ZLibStream(new MemoryStream(packed), CompressionMode.Decompress);
        using var data = new MemoryStream();
        var buffer = new byte[32 << 10];
        while (zlib.Read(buffer) is > 0 and var count)
        {
            if (data.Length + count > limit)
                throw new InvalidDataException($"A packed file holds more than {limit} bytes.");
            data.Write(buffer, 0, count);
        }
        return data.ToArray();
    }
}
