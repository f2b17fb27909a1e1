using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;
using Vertex = Vostrane.Engine.MeshBuffer.Vertex;

namespace Vostrane.Engine;

/// <summary>
/// The meshes of many renderers in one buffer, sorted by material. Each vertex stores the index of its part, and a small
/// table holds the pose of every part. So parts can move without sending any vertices.
/// </summary>
sealed unsafe class MergedMesh
{
    /// <summary>An entry of the table: a part's pose and surface. Its layout must match the shader's.</summary>
    [StructLayout(LayoutKind.Sequential)]
    struct Row
    {
        public Vector4 X;
        public Vector4 Y;
        public Vector4 Z;
        public Vector4 Colour;
        public Vector4 Surface;
        public Vector4 Dirt;

        /// <summary>
        /// The colour in which the part glows. Tyres don't glow: a negative W marks them, and the vector then holds the plane
        /// of the ground that flattens them. Nor do panes: X is the height of their lower edge, where wipers are.
        /// </summary>
        public Vector4 Glow;

        /// <summary>Whether the part is hidden: then its matrix is all zeros.</summary>
        public readonly bool IsHidden => X == default;

        public readonly bool IsPressed => Glow.W < 0;

        public readonly Matrix4x4 Place =>
            new(X.X, Y.X, Z.X, 0, X.Y, Y.Y, Z.Y, 0, X.Z, Y.Z, Z.Z, 0, X.W, Y.W, Z.W, 1);
    }

    struct Part
    {
        public MeshRenderer Renderer;
        public Mesh Mesh;
        public int Version;
        public int First;
        public Bucket Bucket;

        /// <summary>Index of the renderer's material that the part uses.</summary>
        public int Slot;

        /// <summary>Vertex indices of the part's triangles, three for each.</summary>
        public int[] Corners;
        public bool NeedsAll;

        /// <summary>
        /// The middle of a pair of lamps within the mesh, X being each one's distance from the vehicle's middle; zero for
        /// other parts.
        /// </summary>
        public Vector3 Lamp;

        /// <summary>
        /// Parts with the same number have no textures and can share a draw call; 0 for a part with textures. This is the
        /// surface's <see cref="SurfaceLook.Plainness"/> at the time when the parts were last sorted.
        /// </summary>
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
        /// <summary>
        /// The <see cref="SurfaceLook.Plainness"/> of all parts in this group. If it is above 0, they have no textures, and
        /// take their colours from the table of parts.
        /// </summary>
        public readonly int Plain = plain;

        public readonly Material? Material = material;
        public readonly MeshRenderer Renderer = renderer;
        public readonly int Slot = slot;
        public readonly SurfaceLook.Pass Pass = pass;

        /// <summary>
        /// Vertex indices of this group in the index buffer: First is the position of the first one, Count their number, and
        /// Written how many of them have been written so far.
        /// </summary>
        public int First;
        public int Count;
        public int Written;

        /// <summary>The triangles of each part in this group, as consecutive runs.</summary>
        public readonly List<(int Part, int First, int Count)> Runs = [];

        /// <summary>Whether both sides of the triangles are drawn.</summary>
        public bool IsDoubleSided;

        /// <summary>
        /// Indices of the group's visible triangles in the shared index buffer: PickedFirst is the position of the first one,
        /// Picked their number.
        /// </summary>
        public int PickedFirst;
        public int Picked;
    }

    readonly int detail;
    readonly GameObject? follows;
    readonly HashSet<MeshRenderer> hidden = [];
    readonly List<Part> parts = [];
    readonly Dictionary<MeshRenderer, int> firstParts = [];
    readonly List<Bucket> buckets = [];
    static readonly WorkRoom<Vertex> vertexRoom = new();
    static readonly WorkRoom<int> indexRoom = new();
    Row[] rows = [];
    MeshBuffer? buffer;

    /// <summary>Culls triangles on the processor. Only used with a software renderer.</summary>
    FaceSieve? sieve;
    int life;
    OwnedName? table;
    OwnedName? tablePicture;
    int solidIndices;
    bool anyDirt;

    /// <summary>The pair of tail lamps that burns brightest: its place as in <see cref="Part.Lamp"/>, and its strength.</summary>
    Vector4 tail;

    /// <summary>Whether a part's material has gained or lost a texture, so that the parts must be sorted again.</summary>
    bool isMixedUp;

    /// <summary>Whether simplified meshes are used for the parts, where these are available.</summary>
    readonly bool isThin;

    /// <summary>Whether some meshes are still drawn with all triangles, until their simplified versions are ready.</summary>
    bool isStillThick;

    /// <summary>Whether this is the mesh for large distances, which has a single material and one colour for each part.</summary>
    bool IsFar => detail == 2;

    public MergedMesh(int detail, bool isThin = false) =>
        (this.detail, this.isThin) = (detail, isThin);

    /// <summary>
    /// Creates the mesh for a camera directly behind a vehicle. Small parts, and those at the front, are almost hidden then,
    /// so they get fewer triangles.
    /// </summary>
    public MergedMesh(GameObject follows) => (this.follows, isThin) = (follows, true);

    /// <summary>
    /// Updates the merged mesh to match the renderers. Usually only their poses have changed, sometimes a part is dented, and
    /// rarely parts are added.
    /// </summary>
    public void Update(List<MeshRenderer> members)
    {
        bool canThin = isStillThick && ThinMeshes.IsIdle;
        if (life != Gpu.Life || isMixedUp || canThin || !Matches(members))
        {
            Build(members);
            Renderer.HasMade();
        }
        isMixedUp = false;
        int dirty = 0;
        tail = default;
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
            row.Glow =
                press.W > 0 ? press with { W = -press.W }
                : look is { When: SurfaceLook.Pass.SeeThrough, DoubleSided: true }
                    ? look.Glow with
                    {
                        X = part.Mesh.Bounds.Min.Y,
                    }
                : look.Glow;
            row.Dirt = look.Dirt;
            if (part.Lamp.Z < 0 && look.Glow.X > MathF.Max(4 * look.Glow.Y, tail.W))
                tail = new Vector4(part.Lamp, MathF.Min(look.Glow.X, 2));
            dirty += look.Dirt.W > 0 ? 1 : 0;
        }
        anyDirt = dirty > 0;
        foreach (Bucket bucket in buckets)
            bucket.IsDoubleSided = IsFar || bucket.Renderer.LookOf(bucket.Slot).DoubleSided;
        Gpu.Refill<Row>(BufferTargetARB.TextureBuffer, table, rows.AsSpan(0, parts.Count));
    }

    /// <summary>Finds the mesh to use for a renderer. From far away, small parts without a simple mesh are left out.</summary>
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
        // The renderers usually come in the same order as when they were merged, so continue searching after the last match.
        int next = 0;
        foreach (MeshRenderer member in members)
        {
            Mesh? mesh = MeshOf(member, out int[]? slots);
            if (mesh is null || mesh.Parts.Length == 0)
                continue;
            int at = next;
            if (
                (at >= all.Length || !ReferenceEquals(all[at].Renderer, member))
                && !firstParts.TryGetValue(member, out at)
            )
                return false;
            next = at + mesh.Parts.Length;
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
            {
                if (isThin && all[at].NeedsAll != ThinMeshes.NeedsAll(mesh))
                    return false;
                Dent(at, mesh);
            }
        }
        // Check that each group still has the material of its renderers. If not, everything is merged again.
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

    /// <summary>Sends the changed vertices of one dented mesh.</summary>
    void Dent(int at, Mesh mesh)
    {
        Span<Part> all = CollectionsMarshal.AsSpan(parts);
        Span<Vertex> here = vertexRoom.For(mesh.Positions.Length);
        MeshBuffer.Convert(mesh, here);
        Number(mesh, here, at);
        buffer!.Change(all[at].First, here);
        for (int i = 0; i < mesh.Parts.Length; i++)
            (all[at + i].Mesh, all[at + i].Version) = (mesh, mesh.Version);
        if (sieve is not null)
            MeasureFaces(at);
    }

    /// <summary>Updates the stored positions of one mesh's triangles, which are used for culling.</summary>
    void MeasureFaces(int at)
    {
        Part part = parts[at];
        for (int i = at; i < at + part.Mesh.Parts.Length; i++)
            foreach ((int owner, int first, int count) in parts[i].Bucket.Runs)
                if (owner == i)
                    sieve!.Measure(first, count, part.Mesh.Positions, part.First);
    }

    /// <summary>Whether two meshes have the same triangles. This is the case for a mesh and its copy for dents.</summary>
    static bool HaveSameTriangles(Mesh a, Mesh b) =>
        ReferenceEquals(a.Parts, b.Parts) && a.Positions.Length == b.Positions.Length;

    /// <summary>Writes the index of its part into each vertex.</summary>
    static void Number(Mesh mesh, Span<Vertex> here, int firstPart)
    {
        for (int i = 0; i < mesh.Parts.Length; i++)
            foreach (int corner in mesh.Parts[i])
                here[corner].Part = (short)(firstPart + i);
    }

    void Build(List<MeshRenderer> members)
    {
        int count = SortParts(members);
        Span<Vertex> vertices = vertexRoom.For(count);
        Span<int> indices = indexRoom.For(buckets.Sum(static b => b.Count));
        for (int at = 0; at < parts.Count; at += parts[at].Mesh.Parts.Length)
        {
            Part part = parts[at];
            Mesh mesh = part.Mesh;
            Span<Vertex> here = vertices.Slice(part.First, mesh.Positions.Length);
            MeshBuffer.Convert(mesh, here);
            Number(mesh, here, at);
            // Mirroring turns triangles inside out. Swapping two of their corners makes their front visible again.
            bool mirrored = part.Renderer.Object.ToWorld.GetDeterminant() < 0;
            (int second, int third) = mirrored ? (2, 1) : (1, 2);
            for (int i = 0; i < mesh.Parts.Length; i++)
            {
                int[] corners = parts[at + i].Corners;
                // Only lenses have less than no clear coat.
                if (!Gpu.IsSoftware && part.Renderer.LookOf(parts[at + i].Slot).Surface.W < 0)
                    CollectionsMarshal.AsSpan(parts)[at + i].Lamp = MiddleOfPair(mesh, corners);
                Bucket bucket = parts[at + i].Bucket;
                bucket.Runs.Add((at + i, (bucket.First + bucket.Written) / 3, corners.Length / 3));
                for (int corner = 0; corner + 2 < corners.Length; corner += 3)
                {
                    Span<int> next = indices.Slice(bucket.First + bucket.Written, 3);
                    next[0] = part.First + corners[corner];
                    next[1] = part.First + corners[corner + second];
                    next[2] = part.First + corners[corner + third];
                    bucket.Written += 3;
                }
            }
        }
        if (life != Gpu.Life || buffer is null)
        {
            buffer = new MeshBuffer();
            life = Gpu.Life;
            table = new OwnedName(Gpu.Kind.Buffer, Gpu.Gl.GenBuffer());
            tablePicture = new OwnedName(Gpu.Kind.Texture, Gpu.Gl.GenTexture());
        }
        buffer.Fill(vertices, indices, [.. buckets.Select(static b => (b.First, b.Count))]);
        if (Gpu.IsSoftware)
        {
            Bounds box = Bounds.Empty;
            foreach (Part part in parts)
                box.Include(part.Mesh.Bounds);
            (sieve ??= new FaceSieve()).Take(indices, box);
            for (int at = 0; at < parts.Count; at += parts[at].Mesh.Parts.Length)
                MeasureFaces(at);
        }
        if (rows.Length < parts.Count)
            rows = new Row[parts.Count + 32];
    }

    static Vector3 MiddleOfPair(Mesh mesh, int[] corners)
    {
        Vector3 sum = default;
        foreach (int corner in corners)
            sum += mesh.Positions[corner] with { X = MathF.Abs(mesh.Positions[corner].X) };
        return sum / Math.Max(corners.Length, 1);
    }

    /// <summary>
    /// Sorts the parts of all renderers' meshes by material, and gives each one its place in the buffer. Returns the number
    /// of vertices.
    /// </summary>
    int SortParts(List<MeshRenderer> members)
    {
        parts.Clear();
        firstParts.Clear();
        buckets.Clear();
        HideFront(members);
        int vertices = 0;
        isStillThick = false;
        foreach (MeshRenderer member in members)
        {
            Mesh? mesh = MeshOf(member, out int[]? slots);
            if (mesh is null || mesh.Parts.Length == 0)
                continue;
            int[][]? thin =
                isThin && Gpu.IsSoftware ? ThinMeshes.Of(mesh, member.IsTread) : mesh.Parts;
            isStillThick |= thin is null;
            firstParts[member] = parts.Count;
            for (int i = 0; i < mesh.Parts.Length; i++)
            {
                int slot = slots is not null && i < slots.Length ? slots[i] : i;
                Bucket bucket = BucketFor(member, slot);
                int[] corners = (thin ?? mesh.Parts)[i];
                bucket.Count += corners.Length / 3 * 3;
                parts.Add(
                    new Part
                    {
                        Renderer = member,
                        Mesh = mesh,
                        Version = mesh.Version,
                        First = vertices,
                        Bucket = bucket,
                        Slot = slot,
                        Corners = corners,
                        NeedsAll = ThinMeshes.NeedsAll(mesh),
                        Plain = member.LookOf(slot).Plainness,
                        Seen = true,
                    }
                );
            }
            vertices += mesh.Positions.Length;
        }
        // Transparent parts come last, so that shadows can draw all others in one call. Cracked panes come after clear ones,
        // which would otherwise cover the cracks.
        buckets.Sort(
            static (a, b) =>
                (a.Pass, a.Material?.Shader == "Cracked").CompareTo(
                    (b.Pass, b.Material?.Shader == "Cracked")
                )
        );
        int indices = 0;
        solidIndices = 0;
        foreach (Bucket bucket in buckets)
        {
            bucket.First = indices;
            indices += bucket.Count;
            if (bucket.Pass != SurfaceLook.Pass.SeeThrough)
                solidIndices = indices;
        }
        return vertices;
    }

    /// <summary>Size in metres below which parts are drawn with medium detail, if the camera follows the vehicle.</summary>
    const float Small = 0.5f;

    /// <summary>
    /// Diameter in metres of the largest rims. Seen from behind, rims on axles are hidden in their tyres and need less
    /// detail.
    /// </summary>
    const float Rim = 0.8f;

    /// <summary>Whether a part is flat and stands upright along the vehicle, so that only its edge is visible from behind.</summary>
    static bool ShowsItsEdge(MeshRenderer part, GameObject along)
    {
        Vector3 size = part.LocalBounds.Size;
        float least = MathF.Min(size.X, MathF.Min(size.Y, size.Z));
        Vector3 thin =
            size.X == least ? Vector3.UnitX
            : size.Y == least ? Vector3.UnitY
            : Vector3.UnitZ;
        Vector3 way = Maths.Normal(Vector3.TransformNormal(thin, part.Object.ToWorld));
        return least < size.Length() * 0.45f && MathF.Abs(Vector3.Dot(way, along.Right)) > 0.9f;
    }

    void HideFront(List<MeshRenderer> members)
    {
        hidden.Clear();
        // A graphics card has triangles to spare, and from aside even the front tyres show their blocks.
        if (follows == null || !Gpu.IsSoftware)
            return;
        foreach (MeshRenderer member in members)
            if (
                !ReferenceEquals(member.MiddleMesh, MeshRenderer.Nothing)
                && member.LocalBounds.Size.LengthSquared() is var size
                && (
                    size < Small * Small
                    || size < Rim * Rim && ShowsItsEdge(member, follows)
                    || size < 4
                        && Vector3.Dot(member.Bounds.Centre - follows.Position, follows.Forward)
                            > 0.4f
                )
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

    /// <summary>The most vertex indices that <see cref="PickFaces"/> can write.</summary>
    public int Corners =>
        sieve is null || buckets.Count == 0 ? 0 : buckets[^1].First + buckets[^1].Count;

    /// <summary>
    /// Appends the vertex indices of the visible triangles to "picked", which already holds "total" indices of other meshes.
    /// Returns the new total. This may run on any thread.
    /// </summary>
    public int PickFaces(View view, bool seeThrough, Span<int> picked, int total)
    {
        if (sieve is null)
            return total;
        Matrix4x4 toMiddles = view.ToMiddles;
        foreach (Bucket bucket in buckets)
        {
            if (bucket.Pass == SurfaceLook.Pass.SeeThrough != seeThrough)
                continue;
            bucket.PickedFirst = total;
            total += PickFaces(bucket, view, toMiddles, picked[total..]);
            bucket.Picked = total - bucket.PickedFirst;
        }
        return total;
    }

    int PickFaces(Bucket bucket, View view, in Matrix4x4 toMiddles, Span<int> picked)
    {
        int total = 0;
        // 1 if only the front of the triangles is visible, 0 if both sides are. Mirrored parts need no exception, as their
        // triangles were stored the other way round.
        int side = bucket.IsDoubleSided ? 0 : 1;
        foreach ((int part, int first, int count) in bucket.Runs)
        {
            ref Row row = ref rows[part];
            if (row.IsHidden)
                continue;
            // Never cull the triangles of flattened tyres: the shader moves their vertices.
            float apart = row.IsPressed ? float.PositiveInfinity : 0;
            total += sieve!.Pick(
                first,
                count,
                new FaceSieve.Sight(row.Place * toMiddles, view.Size, side, apart),
                picked[total..]
            );
        }
        return total;
    }

    /// <summary>
    /// Sends all opaque triangles that cast shadows, and returns the number of their vertex indices. Meanwhile another thread
    /// may select triangles for the player's view.
    /// </summary>
    int SendCasters(View sun)
    {
        Span<int> picked = indexRoom.For(Corners);
        Matrix4x4 toMiddles = sun.ToMiddles;
        int total = 0;
        foreach (Bucket bucket in buckets)
            if (bucket.Pass != SurfaceLook.Pass.SeeThrough)
                total += PickFaces(bucket, sun, toMiddles, picked[total..]);
        MeshBuffer.Pick(picked[..total]);
        return total;
    }

    void SendPanes(View view)
    {
        Span<int> picked = indexRoom.For(Corners);
        MeshBuffer.Pick(picked[..PickFaces(view, true, picked, 0)]);
    }

    void BindTable()
    {
        Gpu.Bind(ShaderProgram.Unit("uParts"), tablePicture, TextureTarget.TextureBuffer);
        Gpu.Gl.TexBuffer(TextureTarget.TextureBuffer, SizedInternalFormat.Rgba32f, table);
    }

    /// <summary>Whether the vertices are on the graphics card.</summary>
    public bool IsBuilt => buffer is not null && life == Gpu.Life;

    /// <summary>
    /// Draws the transparent or the opaque parts. For opaque ones the visible triangles must have been selected and sent
    /// before. With "patient", parts whose shader isn't compiled yet are skipped, and the result is false.
    /// </summary>
    /// <param name="footing">Where the vehicle's wheels stand, around which it is dark.</param>
    public bool Draw(View view, bool seeThrough, bool lit, bool patient, Footing footing)
    {
        // While new objects may appear late, window panes are skipped until their shader is compiled.
        patient |= seeThrough && Renderer.NewThingsCanWait;
        bool complete = true;
        bool bound = false;
        for (int i = 0; i < buckets.Count; i++)
        {
            Bucket bucket = buckets[i];
            if (bucket.Count == 0 || bucket.Pass == SurfaceLook.Pass.SeeThrough != seeThrough)
                continue;
            SurfaceLook look = bucket.Renderer.LookOf(bucket.Slot);
            int kind = bucket.Plain > 0 ? 3 : 2;
            if (bucket.Pass != SurfaceLook.Pass.Solid || ShowsDirt(look, kind, lit))
                kind += 2;
            // Parts with cut-out textures, such as grilles, may be left out until their shader is compiled, even if the
            // caller isn't "patient".
            bool canWait =
                patient || Renderer.NewThingsCanWait && bucket.Pass == SurfaceLook.Pass.CutOut;
            if (canWait && !look.MayShow(kind, lit))
            {
                complete = false;
                continue;
            }
            ShaderProgram program = look.Program(kind, lit);
            if (!program.Use())
                continue;
            if (!bound)
            {
                BindTable();
                if (sieve is not null && seeThrough)
                    SendPanes(view);
            }
            bound = true;
            look.Apply(program);
            program.Set("uToAxles", footing.ToAxles);
            program.Set("uHousings", footing.Housings);
            program.Set("uTail", tail);
            Gpu.Switch(EnableCap.CullFace, !look.DoubleSided && !IsFar);
            int count = bucket.Count;
            if (sieve is null)
                buffer!.Draw(i);
            else
                buffer!.DrawPicked(bucket.PickedFirst, count = bucket.Picked);
            Renderer.Count(count / 3);
        }
        Gpu.Gl.Enable(EnableCap.CullFace);
        return complete;
    }

    /// <summary>
    /// Whether a part can be drawn with dirt. Dirt needs its own shaders, which are compiled one per frame; until then the
    /// part is drawn clean. The shaders for the player's vehicle are already compiled soon after the start, because compiling
    /// them while driving would cause a stutter.
    /// </summary>
    /// <param name="clean">
    /// The kind of mesh, as in <see cref="SurfaceLook.Program"/>, for drawing the part without dirt: 2 or 3. The same kind
    /// with dirt is higher by 2.
    /// </param>
    bool ShowsDirt(SurfaceLook look, int clean, bool lit)
    {
        return anyDirt
            ? !look.IsWarm(clean, lit) || look.MayShow(clean + 2, lit)
            : follows is not null
                && !look.IsWarm(clean + 2, lit)
                && Renderer.NewThingsCanWait
                && look.MayShow(clean + 2, lit);
    }

    /// <summary>Draws all opaque parts into a shadow map with a single draw call.</summary>
    public void DrawShadow(View sun)
    {
        if (solidIndices == 0)
            return;
        ShaderProgram program = ShaderProgram.Get("mesh", "shadow", "MERGED PARTSIZE=7");
        if (!program.Use())
            return;
        BindTable();
        int count = solidIndices;
        if (sieve is null)
            buffer!.Draw(0, count);
        else
            buffer!.DrawPicked(0, count = SendCasters(sun));
        Renderer.Count(count / 3);
    }
}
