using System.Runtime.CompilerServices;
using System.Text;

namespace Vostrane.Engine;

/// <summary>Writes little-endian values into memory. Once cleared, it can be used again without new memory.</summary>
public sealed class ByteWriter
{
    byte[] buffer = new byte[4 << 10];
    int length;

    /// <summary>The bytes written so far, valid until the next call.</summary>
    public ReadOnlyMemory<byte> Written => buffer.AsMemory(0, length);

    public void Clear() => length = 0;

    Span<byte> Take(int count)
    {
        if (length + count > buffer.Length)
            Array.Resize(ref buffer, Math.Max(length + count, buffer.Length * 2));
        length += count;
        return buffer.AsSpan(length - count, count);
    }

    public void Write<T>(T value)
        where T : unmanaged => Unsafe.WriteUnaligned(ref Take(Unsafe.SizeOf<T>())[0], value);

    public void WriteBytes(ReadOnlySpan<byte> bytes) => bytes.CopyTo(Take(bytes.Length));

    /// <summary>
    /// Writes a string as UTF-8, after its length in bytes. Each byte of the length holds seven bits, the lowest first; its
    /// top bit is set if another one follows.
    /// </summary>
    public void Write(string text)
    {
        int count = Encoding.UTF8.GetByteCount(text);
        uint rest = (uint)count;
        for (; rest > 127; rest >>= 7)
            Write((byte)(rest | 128));
        Write((byte)rest);
        Encoding.UTF8.GetBytes(text, Take(count));
    }
}
