using System.Buffers.Binary;
using System.Numerics;
using System.Text;

namespace Vostrane.Rooms;

/// <summary>
/// Converts values to bytes and back. Only null, booleans, numbers, texts, byte and number arrays, vectors, rotations, and
/// lists and tables of these are possible, so a malicious message can't create any other object.
/// </summary>
public static class Packer
{
    /// <summary>Greatest nesting depth of lists and tables.</summary>
    const int Deepest = 6;

    enum Kind : byte
    {
        Nothing,
        No,
        Yes,
        Byte,
        Int,
        Float,
        Double,
        Text,
        Bytes,
        Ints,
        Vector,
        Rotation,
        List,
        Table,
    }

    /// <summary>
    /// The writer that each thread uses again, because a server packs a hundred thousand messages a second. It is dropped
    /// after a very long message.
    /// </summary>
    [ThreadStatic]
    static BinaryWriter? spare;
    const int LongestSpare = 64 * 1024;

    public static byte[] Pack(params object?[] values)
    {
        BinaryWriter writer = spare ?? new(new MemoryStream(), Encoding.UTF8);
        spare = null;
        MemoryStream bytes = (MemoryStream)writer.BaseStream;
        bytes.SetLength(0);
        foreach (object? value in values)
            Write(writer, value);
        if (bytes.Capacity <= LongestSpare)
            spare = writer;
        return bytes.ToArray();
    }

    /// <summary>
    /// Reads packed values in their order. Throws an <see cref="InvalidDataException"/> if the bytes are damaged, or if there
    /// are too many values: each may take thirty times as much memory as its bytes.
    /// </summary>
    /// <param name="most">The greatest number of values, with those in lists and tables.</param>
    public static object?[] Unpack(ReadOnlyMemory<byte> bytes, int most = int.MaxValue)
    {
        Reader reader = new(bytes.Span, most);
        List<object?> values = [];
        while (!reader.IsAtEnd)
            values.Add(Read(ref reader, 0));
        return [.. values];
    }

    /// <summary>
    /// Checks that the bytes are exactly one packed value, without making any objects. Throws an <see
    /// cref="InvalidDataException"/> otherwise, or if it holds more than <paramref name="most"/> values.
    /// </summary>
    public static void CheckOne(ReadOnlySpan<byte> bytes, int most = int.MaxValue)
    {
        Reader reader = new(bytes, most);
        Skip(ref reader, 0);
        if (!reader.IsAtEnd)
            throw new InvalidDataException("More than one value");
    }

    /// <summary>The first of some packed values if it is a byte, without reading the others; null if it isn't.</summary>
    public static byte? FirstByte(ReadOnlySpan<byte> packed) =>
        packed is [(byte)Kind.Byte, var first, ..] ? first : null;

    /// <summary>
    /// Whether a packed list or table begins with all values of another one, in the same order; any other value must be the
    /// same. This compares bytes: comparing the values themselves takes a thousand times as long.
    /// </summary>
    public static bool Begins(ReadOnlySpan<byte> packed, ReadOnlySpan<byte> start)
    {
        // The number of values follows the kind, and may differ.
        const int first = 1 + sizeof(int);
        return start is [(byte)Kind.List or (byte)Kind.Table, ..]
            ? packed.Length >= first
                && packed[0] == start[0]
                && packed[first..].StartsWith(start[first..])
            : packed.SequenceEqual(start);
    }

    /// <summary>Takes numbers and texts from the beginning of packed bytes.</summary>
    /// <param name="most">How many values may still follow.</param>
    ref struct Reader(ReadOnlySpan<byte> left, int most)
    {
        ReadOnlySpan<byte> left = left;
        int most = most;

        public readonly bool IsAtEnd => left.IsEmpty;

        public ReadOnlySpan<byte> Take(int count)
        {
            if ((uint)count > (uint)left.Length)
                throw new InvalidDataException("A message ends too early");
            ReadOnlySpan<byte> taken = left[..count];
            left = left[count..];
            return taken;
        }

        public byte Byte() => Take(1)[0];

        /// <summary>Reads what kind of value follows.</summary>
        public Kind Next() =>
            --most >= 0 ? (Kind)Byte() : throw new InvalidDataException("Too many values");

        public int Int() => BinaryPrimitives.ReadInt32LittleEndian(Take(sizeof(int)));

        public float Float() => BinaryPrimitives.ReadSingleLittleEndian(Take(sizeof(float)));

        public double Double() => BinaryPrimitives.ReadDoubleLittleEndian(Take(sizeof(double)));

        /// <summary>
        /// Reads the number of elements, and checks that enough bytes follow, so that a false number can't reserve too much
        /// memory.
        /// </summary>
        public int Count(int size)
        {
            int count = Int();
            return count >= 0 && count <= most && (long)count * size <= left.Length
                ? count
                : throw new InvalidDataException($"There can't be {count} more values");
        }

        /// <summary>A text's bytes. Its length comes first, in groups of seven bits.</summary>
        public ReadOnlySpan<byte> Text()
        {
            int length = 0;
            for (int shift = 0; ; shift += 7)
            {
                byte group = Byte();
                if (shift > 21)
                    throw new InvalidDataException("No text is that long");
                length |= (group & 0x7f) << shift;
                if (group < 0x80)
                    return Take(length);
            }
        }
    }

    static void Write(BinaryWriter writer, object? value)
    {
        switch (value)
        {
            case null:
                writer.Write((byte)Kind.Nothing);
                break;
            case bool yes:
                writer.Write((byte)(yes ? Kind.Yes : Kind.No));
                break;
            case byte small:
                writer.Write((byte)Kind.Byte);
                writer.Write(small);
                break;
            case int whole:
                writer.Write((byte)Kind.Int);
                writer.Write(whole);
                break;
            case float real:
                writer.Write((byte)Kind.Float);
                writer.Write(real);
                break;
            case double real:
                writer.Write((byte)Kind.Double);
                writer.Write(real);
                break;
            case string text:
                writer.Write((byte)Kind.Text);
                writer.Write(text);
                break;
            case byte[] bytes:
                writer.Write((byte)Kind.Bytes);
                writer.Write(bytes.Length);
                writer.Write(bytes);
                break;
            case int[] numbers:
                writer.Write((byte)Kind.Ints);
                writer.Write(numbers.Length);
                foreach (int number in numbers)
                    writer.Write(number);
                break;
            case Vector3 v:
                writer.Write((byte)Kind.Vector);
                writer.Write(v.X);
                writer.Write(v.Y);
                writer.Write(v.Z);
                break;
            case Quaternion q:
                writer.Write((byte)Kind.Rotation);
                writer.Write(q.X);
                writer.Write(q.Y);
                writer.Write(q.Z);
                writer.Write(q.W);
                break;
            case IReadOnlyDictionary<string, object?> table:
                writer.Write((byte)Kind.Table);
                writer.Write(table.Count);
                foreach ((string key, object? entry) in table)
                {
                    writer.Write(key);
                    Write(writer, entry);
                }
                break;
            case IReadOnlyList<object?> list:
                writer.Write((byte)Kind.List);
                writer.Write(list.Count);
                foreach (object? entry in list)
                    Write(writer, entry);
                break;
            default:
                throw new ArgumentException($"A {value.GetType().Name} can't be sent");
        }
    }

    /// <summary>The two truth values as objects, so that a list of a thousand doesn't make a thousand of them.</summary>
    static readonly object no = false;
    static readonly object yes = true;

    static object? Read(ref Reader reader, int depth)
    {
        Kind kind = reader.Next();
        switch (kind)
        {
            case Kind.Nothing:
                return null;
            case Kind.No:
                return no;
            case Kind.Yes:
                return yes;
            case Kind.Byte:
                return reader.Byte();
            case Kind.Int:
                return reader.Int();
            case Kind.Float:
                return reader.Float();
            case Kind.Double:
                return reader.Double();
            case Kind.Text:
                return Encoding.UTF8.GetString(reader.Text());
            case Kind.Bytes:
                return reader.Take(reader.Int()).ToArray();
            case Kind.Ints:
                int[] numbers = new int[reader.Count(sizeof(int))];
                for (int i = 0; i < numbers.Length; i++)
                    numbers[i] = reader.Int();
                return numbers;
            case Kind.Vector:
                return new Vector3(reader.Float(), reader.Float(), reader.Float());
            case Kind.Rotation:
                return new Quaternion(
                    reader.Float(),
                    reader.Float(),
                    reader.Float(),
                    reader.Float()
                );
            case Kind.List when depth < Deepest:
                object?[] list = new object?[reader.Count(1)];
                for (int i = 0; i < list.Length; i++)
                    list[i] = Read(ref reader, depth + 1);
                return list;
            case Kind.Table when depth < Deepest:
                Dictionary<string, object?> table = [];
                for (int left = reader.Count(2); left > 0; left--)
                {
                    string key = Encoding.UTF8.GetString(reader.Text());
                    table[key] = Read(ref reader, depth + 1);
                }
                return table;
            default:
                throw new InvalidDataException($"No value begins with {(int)kind}");
        }
    }

    /// <summary>Passes over a value by the same rules as <see cref="Read"/>.</summary>
    static void Skip(ref Reader reader, int depth)
    {
        Kind kind = reader.Next();
        switch (kind)
        {
            case Kind.Nothing or Kind.No or Kind.Yes:
                break;
            case Kind.Byte:
                reader.Take(1);
                break;
            case Kind.Int or Kind.Float:
                reader.Take(4);
                break;
            case Kind.Double:
                reader.Take(8);
                break;
            case Kind.Text:
                reader.Text();
                break;
            case Kind.Bytes:
                reader.Take(reader.Int());
                break;
            case Kind.Ints:
                reader.Take(reader.Count(sizeof(int)) * sizeof(int));
                break;
            case Kind.Vector:
                reader.Take(12);
                break;
            case Kind.Rotation:
                reader.Take(16);
                break;
            case Kind.List when depth < Deepest:
                for (int left = reader.Count(1); left > 0; left--)
                    Skip(ref reader, depth + 1);
                break;
            case Kind.Table when depth < Deepest:
                for (int left = reader.Count(2); left > 0; left--)
                {
                    reader.Text();
                    Skip(ref reader, depth + 1);
                }
                break;
            default:
                throw new InvalidDataException($"No value begins with {(int)kind}");
        }
    }
}
