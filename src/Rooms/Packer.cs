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

    public static byte[] Pack(params object?[] values)
    {
        using MemoryStream bytes = new();
        using BinaryWriter writer = new(bytes, Encoding.UTF8);
        foreach (object? value in values)
            Write(writer, value);
        return bytes.ToArray();
    }

    /// <summary>Reads packed values in their order. Throws an <see cref="InvalidDataException"/> if the bytes are damaged.</summary>
    public static object?[] Unpack(ReadOnlyMemory<byte> bytes)
    {
        using MemoryStream stream = new(bytes.ToArray(), false);
        using BinaryReader reader = new(stream, Encoding.UTF8);
        List<object?> values = [];
        try
        {
            while (stream.Position < stream.Length)
                values.Add(Read(reader, 0));
        }
        catch (Exception e) when (e is IOException or FormatException or ArgumentException)
        {
            throw new InvalidDataException("A message ends too early", e);
        }
        return [.. values];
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

    static object? Read(BinaryReader reader, int depth)
    {
        Kind kind = (Kind)reader.ReadByte();
        switch (kind)
        {
            case Kind.Nothing:
                return null;
            case Kind.No:
                return false;
            case Kind.Yes:
                return true;
            case Kind.Byte:
                return reader.ReadByte();
            case Kind.Int:
                return reader.ReadInt32();
            case Kind.Float:
                return reader.ReadSingle();
            case Kind.Double:
                return reader.ReadDouble();
            case Kind.Text:
                return reader.ReadString();
            case Kind.Bytes:
                return reader.ReadBytes(Count(1));
            case Kind.Ints:
                int[] numbers = new int[Count(sizeof(int))];
                for (int i = 0; i < numbers.Length; i++)
                    numbers[i] = reader.ReadInt32();
                return numbers;
            case Kind.Vector:
                return new Vector3(reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle());
            case Kind.Rotation:
                return new Quaternion(
                    reader.ReadSingle(),
                    reader.ReadSingle(),
                    reader.ReadSingle(),
                    reader.ReadSingle()
                );
            case Kind.List when depth < Deepest:
                object?[] list = new object?[Count(1)];
                for (int i = 0; i < list.Length; i++)
                    list[i] = Read(reader, depth + 1);
                return list;
            case Kind.Table when depth < Deepest:
                Dictionary<string, object?> table = [];
                for (int left = Count(2); left > 0; left--)
                {
                    string key = reader.ReadString();
                    table[key] = Read(reader, depth + 1);
                }
                return table;
            default:
                throw new InvalidDataException($"No value begins with {(int)kind}");
        }

        // Reads the number of elements, and checks that enough bytes follow, so that a false number can't reserve too much
        // memory.
        int Count(int size)
        {
            int count = reader.ReadInt32();
            return
                count >= 0
                && (long)count * size <= reader.BaseStream.Length - reader.BaseStream.Position
                ? count
                : throw new InvalidDataException($"There can't be {count} more values");
        }
    }
}
