using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;
using Vertex = Vostrane.Engine.MeshBuffer.Vertex;

namespace Vostrane.Engine;

/// <summary>
/// The meshes of many renderers in one buffer, sorted by material. Each vertex names its part, and a small table holds
/// every part's place, so parts may move without new vertices.
/// </summary>
sealed unsafe class MergedMesh
{
    /// <summary>A row of the table: where the part is, and what it is like.</summary>
    [StructLayout(LayoutKind.Sequential)]
    struct Row
    {
        public Vector4 X;
        public Vector4 Y;
        public Vector4 Z;
        public Vector4 Colour;
        public Vector4 Surface;
        public Vector4 Dirt;

        /// <summary>Tyres don't glow: with a w below 0 it says how the ground presses one.</summary>
        public Vector4 Glow;
    }

    struct Part
    {
        public MeshRenderer Renderer;
        public Mesh Mesh;
        public int Version;
        public int First;

        /// <summary>The part of the mesh and the slot it takes its material from; in far forms a row for each.</summary>
        public int Slot;

        /// <summary>Its look's plainness when it was sorted into a bucket.</summary>
        public int Plain;
        public bool Seen;
    }

    sealed class Bucket(
        Material? material,
        MeshRenderer renderer,
        int slot,
        SurfaceLook.Pass pass,
        int plain
    )
    {
        /// <summary>Not 0: its parts have no pictures, and their colours stand in the table.</summary>
        public readonly int Plain = plain;

        public readonly Material? Material = material;
        public readonly MeshRenderer Renderer = renderer;
        public readonly int Slot = slot;
        public readonly SurfaceLook.Pass Pass = pass;
        public readonly List<int> Indices = [];
        public int First;
    }

    readonly int detail;
    readonly GameObject? follows;
    readonly HashSet<MeshRenderer> hidden = [];
    readonly List<Part> parts = [];
    readonly Dictionary<MeshRenderer, int> firstParts = [];
    readonly List<Bucket> buckets = [];
    readonly List<Vertex> vertices = [];
    Row[] rows = [];
    MeshBuffer? buffer;
    int life;
    uint table;
    uint tablePicture;
    int solidIndices;
    bool anyDirt;

    /// <summary>A part got a picture, or lost it, and belongs into another bucket.</summary>
    bool isMixedUp;

    /// <summary>For distance: one material for everything, with a colour for each part.</summary>
    bool IsFar => detail == 2;

    public MergedMesh(int detail) => this.detail = detail;

    /// <summary>
    /// For who follows an object right behind it: small parts of its front half are hidden but for an edge here and
    /// there, so they show less.
    /// </summary>
    public MergedMesh(GameObject follows) => this.follows = follows;

    ~MergedMesh()
    {
        Gpu.Free(Gpu.Kind.Buffer, table, life);
        Gpu.Free(Gpu.Kind.Texture, tablePicture, life);
    }

    /// <summary>Follows the renderers: usually only their places, sometimes a dent, rarely a new part.</summary>
    public void Update(List<MeshRenderer> members)
    {
        if (life != Gpu.Life || isMixedUp || !Matches(members))
            Build(members);
        isMixedUp = false;
        int dirty = 0;
        Span<Part> all = CollectionsMarshal.AsSpan(parts);
        for (int i = 0; i < all.Length; i++)
        {
            ref Part part = ref all[i];
            if (!part.Seen || !part.Renderer.Visible)
            {
                rows[i] = default;
                continue;
            }
            Matrix4x4 m = part.Renderer.Object.ToWorld;
            ref Row row = ref rows[i];
            row.X = new Vector4(m.M11, m.M21, m.M31, m.M41);
            row.Y = new Vector4(m.M12, m.M22, m.M32, m.M42);
            row.Z = new Vector4(m.M13, m.M23, m.M33, m.M43);
            SurfaceLook look = part.Renderer.LookOf(part.Slot);
            isMixedUp |= !IsFar && look.Plainness != part.Plain;
            row.Colour = IsFar ? look.FarColour : look.Colour;
            row.Surface = look.Surface;
            Vector4 press = part.Renderer.Press;
            row.Glow = press.W > 0 ? press with { W = -press.W } : look.Glow;
            row.Dirt = look.Dirt;
            dirty += look.Dirt.W > 0 ? 1 : 0;
        }
        anyDirt = dirty > 0;
        Gpu.Refill<Row>(BufferTargetARB.TextureBuffer, table, rows.AsSpan(0, parts.Count));
    }

    /// <summary>From far, small things without a simple form are left out.</summary>
    Mesh? MeshOf(MeshRenderer member, out int[]? slots)
    {
        slots = null;
        return IsFar && member.FarMesh is null && member.LocalBounds.Size.LengthSquared() < 0.8f
            ? null
            : member.MeshAt(hidden.Contains(member) ? 1 : detail, out slots);
    }

    bool Matches(List<MeshRenderer> members)
    {
        Span<Part> all = CollectionsMarshal.AsSpan(parts);
        for (int i = 0; i < all.Length; i++)
            all[i].Seen = false;
        foreach (MeshRenderer member in members)
        {
            Mesh? mesh = MeshOf(member, out int[]? slots);
            if (mesh is null || mesh.Parts.Length == 0)
                continue;
            if (!firstParts.TryGetValue(member, out int at))
                return false;
            for (int i = 0; i < mesh.Parts.Length; i++)
            {
                ref Part part = ref all[at + i];
                int slot = slots is not null && i < slots.Length ? slots[i] : i;
                if (
                    !HaveSameTriangles(part.Mesh, mesh)
                    || part.Slot != slot
                    || !ReferenceEquals(part.Renderer, member)
                )
                    return false;
                part.Seen = true;
            }
            if (all[at].Version != mesh.Version || !ReferenceEquals(all[at].Mesh, mesh))
                Dent(at, mesh);
        }
        // Each bucket's material must still be that of its renderers.
        foreach (Bucket bucket in buckets)
            if (
                bucket.Plain == 0
                && bucket.Renderer.Materials is var materials
                && !ReferenceEquals(
                    bucket.Slot < materials.Count ? materials[bucket.Slot] : null,
                    bucket.Material
                )
            )
                return false;
        return true;
    }

    /// <summary>Sends one mesh's changed vertices.</summary>
    void Dent(int at, Mesh mesh)
    {
        Span<Part> all = CollectionsMarshal.AsSpan(parts);
        int first = all[at].First;
        Span<Vertex> here = CollectionsMarshal.AsSpan(vertices).Slice(first, mesh.Positions.Length);
        for (int i = 0; i < here.Length; i++)
        {
            here[i].Place = mesh.Positions[i];
            here[i].SetNormal(mesh.Normals[i]);
            if (i < mesh.Colours.Length)
                here[i].Colour = mesh.Colours[i];
        }
        buffer!.Change(first, here);
        for (int i = 0; i < mesh.Parts.Length; i++)
            (all[at + i].Mesh, all[at + i].Version) = (mesh, mesh.Version);
    }

    /// <summary>So it is when a renderer gets a copy of its mesh that may be dented.</summary>
    static bool HaveSameTriangles(Mesh a, Mesh b) =>
        ReferenceEquals(a.Parts, b.Parts) && a.Positions.Length == b.Positions.Length;

    void Build(List<MeshRenderer> members)
    {
        parts.Clear();
        firstParts.Clear();
        buckets.Clear();
        vertices.Clear();
        HideFront(members);
        foreach (MeshRenderer member in members)
        {
            Mesh? mesh = MeshOf(member, out int[]? slots);
            if (mesh is null || mesh.Parts.Length == 0)
                continue;
            firstParts[member] = parts.Count;
            int first = vertices.Count;
            CollectionsMarshal.SetCount(vertices, first + mesh.Positions.Length);
            Span<Vertex> here = CollectionsMarshal.AsSpan(vertices)[first..];
            MeshBuffer.Convert(mesh, here);
            bool mirrored = member.Object.ToWorld.GetDeterminant() < 0;
            for (int i = 0; i < mesh.Parts.Length; i++)
            {
                int slot = slots is not null && i < slots.Length ? slots[i] : i;
                foreach (int corner in mesh.Parts[i])
                    here[corner].Part = (short)parts.Count;
                Bucket bucket = BucketFor(member, slot);
                int[] corners = mesh.Parts[i];
                // Mirrored parts show their back; the other way round their front faces out again.
                (int second, int third) = mirrored ? (2, 1) : (1, 2);
                for (int corner = 0; corner + 2 < corners.Length; corner += 3)
                {
                    bucket.Indices.Add(first + corners[corner]);
                    bucket.Indices.Add(first + corners[corner + second]);
                    bucket.Indices.Add(first + corners[corner + third]);
                }
                parts.Add(
                    new Part
                    {
                        Renderer = member,
                        Mesh = mesh,
                        Version = mesh.Version,
                        First = first,
                        Slot = slot,
                        Plain = member.LookOf(slot).Plainness,
                        Seen = true,
                    }
                );
            }
        }
        // What can be seen through comes last, so that the rest is one run for shadows.
        // Cracks are laid over clear panes: those would shine through them from behind.
        buckets.Sort(
            static (a, b) =>
                (a.Pass, a.Material?.Shader == "Cracked").CompareTo(
                    (b.Pass, b.Material?.Shader == "Cracked")
                )
        );
        solidIndices = 0;
        foreach (Bucket bucket in buckets)
        {
            bucket.First = solidIndices;
            if (bucket.Pass != SurfaceLook.Pass.SeeThrough)
                solidIndices += bucket.Indices.Count;
        }
        if (life != Gpu.Life || buffer is null)
        {
            buffer = new MeshBuffer();
            life = Gpu.Life;
            table = Gpu.Gl.GenBuffer();
            tablePicture = Gpu.Gl.GenTexture();
        }
        buffer.Fill(
            CollectionsMarshal.AsSpan(vertices),
            [.. buckets.Select(static b => b.Indices.ToArray())],
            true
        );
        if (rows.Length < parts.Count)
            rows = new Row[parts.Count + 32];
    }

    void HideFront(List<MeshRenderer> members)
    {
        hidden.Clear();
        if (follows == null)
            return;
        foreach (MeshRenderer member in members)
            if (
                !ReferenceEquals(member.MiddleMesh, MeshRenderer.Nothing)
                && member.LocalBounds.Size.LengthSquared() < 4
                && Vector3.Dot(member.Bounds.Centre - follows.Position, follows.Forward) > 0.4f
            )
                hidden.Add(member);
    }

    Bucket BucketFor(MeshRenderer renderer, int slot)
    {
        SurfaceLook look = renderer.LookOf(slot);
        Material? material = slot < renderer.Materials.Count ? renderer.Materials[slot] : null;
        int plain = IsFar ? 1 : look.Plainness;
        bool alone = renderer.HasOwnLook(slot);
        foreach (Bucket known in buckets)
            if (
                known.Pass == look.When
                && known.Plain == plain
                && (
                    plain > 0
                    || !alone
                        && ReferenceEquals(known.Material, material)
                        && !known.Renderer.HasOwnLook(known.Slot)
                )
            )
                return known;
        Bucket made = new(material, renderer, slot, look.When, plain);
        buckets.Add(made);
        return made;
    }

    void BindTable()
    {
        Gpu.Bind(ShaderProgram.Unit("uParts"), tablePicture, TextureTarget.TextureBuffer);
        Gpu.Gl.TexBuffer(TextureTarget.TextureBuffer, SizedInternalFormat.Rgba32f, table);
    }

    public void Draw(bool seeThrough, bool lit)
    {
        bool bound = false;
        for (int i = 0; i < buckets.Count; i++)
        {
            Bucket bucket = buckets[i];
            if (
                bucket.Indices.Count == 0
                || bucket.Pass == SurfaceLook.Pass.SeeThrough != seeThrough
            )
                continue;
            SurfaceLook look = bucket.Renderer.LookOf(bucket.Slot);
            ShaderProgram program = look.Program(
                (bucket.Plain > 0 ? 3 : 2) + (anyDirt ? 2 : 0),
                lit
            );
            if (!program.Use())
                continue;
            if (!bound)
                BindTable();
            bound = true;
            look.Apply(program);
            Gpu.Switch(EnableCap.CullFace, !look.DoubleSided && !IsFar);
            buffer!.Draw(i);
            Renderer.Count(bucket.Indices.Count / 3);
        }
        Gpu.Gl.Enable(EnableCap.CullFace);
    }

    /// <summary>Everything solid in one draw, for the sun's pictures.</summary>
    public void DrawShadow()
    {
        if (solidIndices == 0)
            return;
        ShaderProgram program = ShaderProgram.Get("mesh", "shadow", "MERGED PARTSIZE=7");
        if (!program.Use())
            return;
        BindTable();
        buffer!.Draw(0, solidIndices);
        Renderer.Count(solidIndices / 3);
    }
}
