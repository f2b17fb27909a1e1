using System.Buffers;
using System.Buffers.Binary;
using System.IO.Compression;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text.Json;

namespace Vostrane.Engine;

/// <summary>
/// Reads a model in glb format as a tree of nodes. The model already uses the game's coordinates. At the start a hundred
/// models are read, so for speed only the features that the game's own models use are supported.
/// </summary>
public sealed class ModelFile
{
    const uint Magic = 0x46546C67;

    /// <summary>Length in bytes of the headers before the JSON part.</summary>
    const int Opening = 20;

    /// <summary>Length in bytes of the header between the JSON part and the binary data.</summary>
    const int Between = 8;

    /// <summary>Size in bytes of the largest file whose buffer is kept for reuse.</summary>
    const int Largest = 32 << 20;

    /// <summary>
    /// Models with at least this many bytes of binary data keep their meshes in memory. Smaller ones may drop them, because
    /// they can be read again without delaying a frame.
    /// </summary>
    const int Short = 1 << 20;

    /// <summary>
    /// Buffers for reading model files, shared by all threads that load a scene. ArrayPool.Shared isn't used for this,
    /// because it would keep such large buffers for ever.
    /// </summary>
    static ArrayPool<byte> rooms = MakeRooms();

    /// <summary>Name of the material of all panels that players paint.</summary>
    const string Paint = "Paintable";

    readonly JsonElement text;
    readonly ReadOnlyMemory<byte> numbers;
    readonly Dictionary<int, (Mesh Mesh, ModelMaterial[] Materials)> meshes = [];

    static ModelFile()
    {
        Memory.Freeing += static () => rooms = MakeRooms();
        // The first frames of a level read some meshes again, which fills the pool with new buffers. Replacing the pool frees
        // them.
        Memory.Returning += static () => rooms = MakeRooms();
    }

    static ArrayPool<byte> MakeRooms() => ArrayPool<byte>.Create(Largest, 16);

    readonly string path;

    ModelFile(string path, JsonElement text, ReadOnlyMemory<byte> numbers) =>
        (this.path, this.text, this.numbers) = (path, text, numbers);

    public static ModelNode Read(string path) => Read(path, static model => model.ReadTree());

    /// <summary>Reads the vertices and triangles of a single mesh from the model's file.</summary>
    static MeshArrays ReadArrays(string path, int mesh) =>
        Read(path, model => model.ReadMesh(mesh).Mesh.Arrays);

    static T Read<T>(string path, Func<ModelFile, T> read)
    {
        using FileStream stored = new(path, FileMode.Open, FileAccess.Read, FileShare.Read, 0);
        ArrayPool<byte> rooms = ModelFile.rooms;
        byte[] packed = rooms.Rent((int)stored.Length);
        byte[]? unpacked = null;
        try
        {
            Memory<byte> file = packed.AsMemory(0, (int)stored.Length);
            stored.ReadExactly(file.Span);
            // Model files are compressed to a third of their size.
            if (file.Span is [0x1F, 0x8B, ..])
            {
                using GZipStream gzip = new(
                    new MemoryStream(packed, 0, file.Length),
                    CompressionMode.Decompress
                );
                // A gzip file ends with the unpacked size, in its last four bytes.
                int size = BinaryPrimitives.ReadInt32LittleEndian(file.Span[^4..]);
                unpacked = rooms.Rent(size);
                file = unpacked.AsMemory(0, size);
                gzip.ReadExactly(file.Span);
            }
            return Read(path, file, read);
        }
        finally
        {
            rooms.Return(packed);
            if (unpacked is not null)
                rooms.Return(unpacked);
        }
    }

    static T Read<T>(string path, ReadOnlyMemory<byte> file, Func<ModelFile, T> read)
    {
        if (BinaryPrimitives.ReadUInt32LittleEndian(file.Span) != Magic)
            throw new InvalidDataException("it is no glb model");
        int length = BinaryPrimitives.ReadInt32LittleEndian(file.Span[12..]);
        using JsonDocument text = JsonDocument.Parse(file.Slice(Opening, length));
        // A model without triangles has no binary data, so its file ends right after the JSON part.
        int begin = Math.Min(Opening + length + Between, file.Length);
        return read(new ModelFile(path, text.RootElement, file[begin..]));
    }

    ModelNode ReadTree()
    {
        ModelNode root = new(System.IO.Path.GetFileNameWithoutExtension(path));
        JsonElement scene = text.GetProperty("scenes")[text.GetProperty("scene").GetInt32()];
        AddNodes(root, scene, "nodes");
        return root;
    }

    void AddNodes(ModelNode parent, JsonElement owner, string list)
    {
        if (owner.TryGetProperty(list, out JsonElement numbers))
            foreach (JsonElement number in numbers.EnumerateArray())
                parent.Children.Add(ReadNode(text.GetProperty("nodes")[number.GetInt32()]));
    }

    ModelNode ReadNode(JsonElement node)
    {
        (Mesh? Mesh, ModelMaterial[] Materials) shape = (null, []);
        if (node.TryGetProperty("mesh", out JsonElement number))
        {
            int mesh = number.GetInt32();
            if (!meshes.TryGetValue(mesh, out (Mesh, ModelMaterial[]) known))
                meshes[mesh] = known = ReadMesh(mesh);
            shape = known;
        }
        Vector4 turn = Values(node, "rotation", Vector4.UnitW);
        ModelNode made = new(Name(node, ""))
        {
            Position = Values(node, "translation", Vector4.Zero).AsVector3(),
            Rotation = turn.AsQuaternion(),
            Scale = Values(node, "scale", Vector4.One).AsVector3(),
            Mesh = shape.Mesh,
            Materials = shape.Materials,
        };
        AddNodes(made, node, "children");
        return made;
    }

    static string Name(JsonElement owner, string missing) =>
        owner.TryGetProperty("name", out JsonElement name) ? name.GetString()! : missing;

    /// <summary>Reads a JSON array of up to four numbers, such as a colour. Missing numbers keep their default.</summary>
    static Vector4 Values(JsonElement owner, string name, Vector4 usual)
    {
        if (owner.TryGetProperty(name, out JsonElement list))
            for (int i = 0; i < list.GetArrayLength(); i++)
                usual[i] = list[i].GetSingle();
        return usual;
    }

    (Mesh Mesh, ModelMaterial[] Materials) ReadMesh(int number)
    {
        JsonElement source = text.GetProperty("meshes")[number];
        JsonElement[] primitives = [.. source.GetProperty("primitives").EnumerateArray()];
        string[] names =
            source.TryGetProperty("extras", out JsonElement extras)
            && extras.TryGetProperty("targetNames", out JsonElement list)
                ? [.. list.EnumerateArray().Select(static n => n.GetString()!)]
                : [];
        int count = primitives.Sum(p => Count(p.GetProperty("attributes").GetProperty("POSITION")));
        Mesh mesh = new()
        {
            Name = Name(source, ""),
            Positions = new Vector3[count],
            Normals = new Vector3[count],
            Coordinates = new Vector2[count],
            Colours = new uint[count],
            Parts = new int[primitives.Length][],
            Shapes =
            [
                .. names.Select(n => new Mesh.Shape(n, new Vector3[count], new Vector3[count])),
            ],
        };
        Array.Fill(mesh.Normals, Vector3.UnitY);
        Array.Fill(mesh.Colours, uint.MaxValue);
        ModelMaterial[] materials = new ModelMaterial[primitives.Length];
        int first = 0;
        for (int i = 0; i < primitives.Length; i++)
        {
            JsonElement attributes = primitives[i].GetProperty("attributes");
            ReadVectors(attributes, "POSITION", mesh.Positions.AsSpan(first));
            ReadVectors(attributes, "NORMAL", mesh.Normals.AsSpan(first));
            ReadVectors(attributes, "TEXCOORD_0", mesh.Coordinates.AsSpan(first));
            ReadColours(attributes, mesh.Colours.AsSpan(first));
            if (primitives[i].TryGetProperty("targets", out JsonElement targets))
                for (int t = 0; t < Math.Min(names.Length, targets.GetArrayLength()); t++)
                {
                    ReadVectors(targets[t], "POSITION", mesh.Shapes[t].Offsets.AsSpan(first));
                    ReadVectors(targets[t], "NORMAL", mesh.Shapes[t].Normals.AsSpan(first));
                }
            mesh.Parts[i] = ReadCorners(primitives[i].GetProperty("indices"), first);
            materials[i] = primitives[i].TryGetProperty("material", out JsonElement material)
                ? ReadMaterial(text.GetProperty("materials")[material.GetInt32()])
                : new ModelMaterial("Default", Color.White, 0, 0.8f, Color.Black, false, false);
            if (materials[i].Name == Paint)
                PanelLight.EvenOut(mesh, mesh.Parts[i]);
            first += Count(attributes.GetProperty("POSITION"));
        }
        mesh.RecalculateBounds();
        if (numbers.Length < Short)
            mesh.ComesFrom(Again(path, number));
        return (mesh, materials);
    }

    /// <summary>
    /// Returns a function that reloads a mesh from its file. This is a separate method, so that the function keeps only the
    /// path and the mesh's index in memory, not the whole file.
    /// </summary>
    static Func<MeshArrays> Again(string path, int mesh) => () => ReadArrays(path, mesh);

    static ModelMaterial ReadMaterial(JsonElement material)
    {
        JsonElement look = material.GetProperty("pbrMetallicRoughness");
        Vector4 colour = Values(look, "baseColorFactor", Vector4.One);
        Vector4 glow = Values(material, "emissiveFactor", Vector4.Zero);
        return new ModelMaterial(
            Name(material, "Default"),
            new Color(colour.X, colour.Y, colour.Z, colour.W),
            look.GetProperty("metallicFactor").GetSingle(),
            look.GetProperty("roughnessFactor").GetSingle(),
            new Color(glow.X, glow.Y, glow.Z),
            material.TryGetProperty("alphaMode", out JsonElement mode) && mode.ValueEquals("BLEND"),
            material.TryGetProperty("doubleSided", out JsonElement sides) && sides.GetBoolean()
        );
    }

    /// <summary>Number formats of the binary data. The values are given by the file format.</summary>
    enum Kind
    {
        Byte = 5121,
        Short = 5122,
        UnsignedShort = 5123,
        Unsigned = 5125,
        Float = 5126,
    }

    JsonElement Accessor(JsonElement number) => text.GetProperty("accessors")[number.GetInt32()];

    int Count(JsonElement number) => Accessor(number).GetProperty("count").GetInt32();

    /// <summary>Returns the bytes of one of the file's number arrays, and their number format.</summary>
    ReadOnlySpan<byte> Find(JsonElement number, out Kind kind)
    {
        JsonElement accessor = Accessor(number);
        kind = (Kind)accessor.GetProperty("componentType").GetInt32();
        JsonElement view = text.GetProperty("bufferViews")[
            accessor.GetProperty("bufferView").GetInt32()
        ];
        return numbers.Span.Slice(
            view.GetProperty("byteOffset").GetInt32(),
            view.GetProperty("byteLength").GetInt32()
        );
    }

    /// <summary>
    /// Reads one of a mesh's lists of vectors, such as its normals, into the given memory. If the model has no list of this
    /// name, the memory stays as it is.
    /// </summary>
    void ReadVectors<T>(JsonElement attributes, string name, Span<T> into)
        where T : unmanaged
    {
        if (!attributes.TryGetProperty(name, out JsonElement number))
            return;
        ReadOnlySpan<byte> stored = Find(number, out Kind kind);
        Span<float> values = MemoryMarshal.Cast<T, float>(into);
        switch (kind)
        {
            case Kind.Float:
                MemoryMarshal.Cast<byte, float>(stored).CopyTo(values);
                break;
            case Kind.UnsignedShort:
                ReadOnlySpan<ushort> parts = MemoryMarshal.Cast<byte, ushort>(stored);
                for (int i = 0; i < parts.Length; i++)
                    values[i] = parts[i] / (float)ushort.MaxValue;
                break;
            case Kind.Short:
                // Each vector has three values, followed by one of padding that is skipped.
                ReadOnlySpan<short> turns = MemoryMarshal.Cast<byte, short>(stored);
                for (int from = 0, to = 0; from < turns.Length; from += 4, to += 3)
                for (int i = 0; i < 3; i++)
                    values[to + i] = MathF.Max(turns[from + i] / (float)short.MaxValue, -1);
                break;
            default:
                throw new InvalidDataException($"{name} can't be stored as {kind}");
        }
    }

    void ReadColours(JsonElement attributes, Span<uint> into)
    {
        if (!attributes.TryGetProperty("COLOR_0", out JsonElement number))
            return;
        ReadOnlySpan<byte> stored = Find(number, out Kind kind);
        if (kind != Kind.Byte)
            throw new InvalidDataException($"colours can't be stored as {kind}");
        MemoryMarshal.Cast<byte, uint>(stored).CopyTo(into);
    }

    int[] ReadCorners(JsonElement number, int first)
    {
        ReadOnlySpan<byte> stored = Find(number, out Kind kind);
        int[] corners = new int[Count(number)];
        ReadOnlySpan<ushort> near = MemoryMarshal.Cast<byte, ushort>(stored);
        ReadOnlySpan<int> far = MemoryMarshal.Cast<byte, int>(stored);
        for (int i = 0; i < corners.Length; i++)
            corners[i] = first + (kind == Kind.Unsigned ? far[i] : near[i]);
        return corners;
    }
}
