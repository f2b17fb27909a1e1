using System.IO.Compression;
using System.Numerics;
using System.Text.Json.Nodes;
using SharpGLTF.Schema2;
using SharpGLTF.Validation;

namespace Vostrane.Engine;

/// <summary>Reads a glb model as a tree of nodes. Its space is the game's already.</summary>
public static class ModelFile
{
    public static ModelNode Read(string path)
    {
        using Stream stream = Open(path);
        ModelRoot file = ModelRoot.ReadGLB(
            stream,
            new ReadSettings { Validation = ValidationMode.Skip }
        );
        Dictionary<SharpGLTF.Schema2.Mesh, (Mesh Mesh, ModelMaterial[] Materials)> meshes = [];
        ModelNode root = new(System.IO.Path.GetFileNameWithoutExtension(path));
        foreach (Node node in file.DefaultScene.VisualChildren)
            root.Children.Add(ReadNode(node, meshes));
        return root;
    }

    /// <summary>Models lie compressed, which takes a third of the room.</summary>
    static Stream Open(string path)
    {
        byte[] stored = File.ReadAllBytes(path);
        MemoryStream raw = new(stored);
        if (stored is not [0x1F, 0x8B, ..])
            return raw;
        // The last four bytes are the full size.
        MemoryStream full = new(BitConverter.ToInt32(stored, stored.Length - 4));
        using (GZipStream gzip = new(raw, CompressionMode.Decompress))
            gzip.CopyTo(full);
        full.Position = 0;
        return full;
    }

    static ModelNode ReadNode(
        Node node,
        Dictionary<SharpGLTF.Schema2.Mesh, (Mesh Mesh, ModelMaterial[] Materials)> meshes
    )
    {
        (Mesh? Mesh, ModelMaterial[] Materials) shape = (null, []);
        if (node.Mesh is { } source)
        {
            if (!meshes.TryGetValue(source, out (Mesh, ModelMaterial[]) known))
                meshes[source] = known = ReadMesh(source);
            shape = known;
        }
        ModelNode made = new(node.Name ?? "")
        {
            Position = node.LocalTransform.Translation,
            Rotation = node.LocalTransform.Rotation,
            Scale = node.LocalTransform.Scale,
            Mesh = shape.Mesh,
            Materials = shape.Materials,
        };
        foreach (Node child in node.VisualChildren)
            made.Children.Add(ReadNode(child, meshes));
        return made;
    }

    static (Mesh, ModelMaterial[]) ReadMesh(SharpGLTF.Schema2.Mesh source)
    {
        List<Vector3> positions = [];
        List<Vector3> normals = [];
        List<Vector2> coordinates = [];
        List<uint> colours = [];
        List<int[]> parts = [];
        List<ModelMaterial> materials = [];
        string[] names =
        [
            .. (source.Extras?["targetNames"] as JsonArray ?? []).Select(n =>
                n!.GetValue<string>()
            ),
        ];
        List<Vector3>[] moved = [.. names.Select(_ => new List<Vector3>())];
        List<Vector3>[] turned = [.. names.Select(_ => new List<Vector3>())];
        foreach (MeshPrimitive primitive in source.Primitives)
        {
            int first = positions.Count;
            IReadOnlyList<Vector3> p = primitive.GetVertexAccessor("POSITION").AsVector3Array();
            positions.AddRange(p);
            Fill(
                normals,
                primitive.GetVertexAccessor("NORMAL")?.AsVector3Array(),
                p.Count,
                Vector3.UnitY
            );
            Fill(
                coordinates,
                primitive.GetVertexAccessor("TEXCOORD_0")?.AsVector2Array(),
                p.Count,
                default
            );
            if (primitive.GetVertexAccessor("COLOR_0")?.AsColorArray() is { } c)
                foreach (Vector4 colour in c)
                    colours.Add(Pack(colour));
            else
                Fill(colours, null, p.Count, uint.MaxValue);
            for (int i = 0; i < names.Length; i++)
            {
                IReadOnlyDictionary<string, Accessor>? target =
                    i < primitive.MorphTargetsCount ? primitive.GetMorphTargetAccessors(i) : null;
                Fill(
                    moved[i],
                    target?.GetValueOrDefault("POSITION")?.AsVector3Array(),
                    p.Count,
                    default
                );
                Fill(
                    turned[i],
                    target?.GetValueOrDefault("NORMAL")?.AsVector3Array(),
                    p.Count,
                    default
                );
            }
            parts.Add([.. primitive.GetIndices().Select(i => (int)i + first)]);
            materials.Add(ReadMaterial(primitive.Material));
        }
        Mesh mesh = new()
        {
            Name = source.Name ?? "",
            Positions = [.. positions],
            Normals = [.. normals],
            Coordinates = [.. coordinates],
            Colours = [.. colours],
            Parts = [.. parts],
            Shapes = [.. names.Select((n, i) => new Mesh.Shape(n, [.. moved[i]], [.. turned[i]]))],
        };
        mesh.RecalculateBounds();
        return (mesh, [.. materials]);
    }

    static void Fill<T>(List<T> into, IReadOnlyList<T>? values, int count, T missing)
    {
        if (values is not null)
            into.AddRange(values);
        else
            for (int i = 0; i < count; i++)
                into.Add(missing);
    }

    static uint Pack(Vector4 c)
    {
        c = Vector4.Clamp(c, Vector4.Zero, Vector4.One) * 255 + new Vector4(0.5f);
        return (uint)c.X | (uint)c.Y << 8 | (uint)c.Z << 16 | (uint)c.W << 24;
    }

    static ModelMaterial ReadMaterial(SharpGLTF.Schema2.Material? m)
    {
        if (m is null)
            return new ModelMaterial("Default", Color.White, 0, 0.8f, Color.Black, false, false);
        Vector4 colour = m.FindChannel("BaseColor")?.Color ?? Vector4.One;
        Vector4 glow = m.FindChannel("Emissive")?.Color ?? Vector4.Zero;
        return new ModelMaterial(
            m.Name ?? "Default",
            new Color(colour.X, colour.Y, colour.Z, colour.W),
            Factor("MetallicFactor", 0),
            Factor("RoughnessFactor", 0.5f),
            new Color(glow.X, glow.Y, glow.Z),
            m.Alpha == AlphaMode.BLEND,
            m.DoubleSided
        );

        float Factor(string name, float missing)
        {
            foreach (
                IMaterialParameter parameter in m.FindChannel("MetallicRoughness")?.Parameters ?? []
            )
                if (parameter.Name == name)
                    return Convert.ToSingle(parameter.Value);
            return missing;
        }
    }
}
