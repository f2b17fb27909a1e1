using System.Numerics;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>
/// The painted surface of a vehicle, laid out flat: stores for each texel of its paint texture the position on the vehicle.
/// With it, images projected onto the vehicle continue over gaps and from panel to panel. Only needed while decals are
/// applied.
/// </summary>
public sealed unsafe class PaintSkin : IDisposable
{
    /// <summary>
    /// Depth in metres behind the outermost surface beyond which paint counts as hidden. The paint texture shows the vehicle
    /// as seen from each side, so surfaces behind one another share the same texels.
    /// </summary>
    const float Hidden = 0.3f;

    /// <summary>
    /// Width and height, in cells, of a coarse map of the paint texture. It is used to find hidden paint, and where a decal
    /// lands.
    /// </summary>
    const int Cells = 160;

    /// <summary>The sides from which the paint texture shows the vehicle. Each has its own area in the texture.</summary>
    static readonly Vector3[] views =
    [
        Vector3.UnitX,
        -Vector3.UnitX,
        Vector3.UnitY,
        Vector3.UnitZ,
        -Vector3.UnitZ,
    ];

    /// <summary>
    /// For each cell of the coarse map, the outermost surface: its position on the vehicle, how far out it is, and the side
    /// that it belongs to (-1 for none).
    /// </summary>
    readonly (Vector3 Place, float Out, int View)[] map = new (Vector3, float, int)[Cells * Cells];

    readonly int side;
    readonly int life = Gpu.Life;
    uint frame;
    readonly DrawnTexture places;
    readonly DrawnTexture normals;

    /// <summary>Number of texels for each metre of painted surface.</summary>
    float density = 1;

    /// <summary>
    /// Fraction of the paint texture that shows parts of the vehicle; the rest is empty. Needed to calculate which fraction
    /// of the paint is covered by decals.
    /// </summary>
    float used = 1;

    /// <summary>Prepares the data for a paint texture with this width and height in texels.</summary>
    public PaintSkin(int side)
    {
        this.side = side;
        places = new DrawnTexture(side, side, SizedInternalFormat.Rgba16f, smooth: false);
        normals = new DrawnTexture(side, side, smooth: false);
        frame = Gpu.Gl.GenFramebuffer();
        Gpu.Aim(frame);
        Attach(FramebufferAttachment.ColorAttachment0, places);
        Attach(FramebufferAttachment.ColorAttachment1, normals);
        Gpu.Gl.DrawBuffers([GLEnum.ColorAttachment0, GLEnum.ColorAttachment1]);
        Gpu.Aim(0);

        static void Attach(FramebufferAttachment where, DrawnTexture texture) =>
            Gpu.Gl.FramebufferTexture2D(
                FramebufferTarget.Framebuffer,
                where,
                TextureTarget.Texture2D,
                texture.Drawn,
                0
            );
    }

    ~PaintSkin() => Dispose();

    public void Dispose()
    {
        Gpu.Free(Gpu.Kind.FrameBuffer, frame, life);
        places.Dispose();
        normals.Dispose();
        frame = 0;
        GC.SuppressFinalize(this);
    }

    /// <summary>Whether the data were freed, or belong to a window that was closed.</summary>
    public bool IsGone => frame == 0 || life != Gpu.Life;

    /// <summary>
    /// Calculates the position on the vehicle for each texel, from all painted parts in their present poses. Call <see
    /// cref="MarkHidden"/> before.
    /// </summary>
    public void Spread(GameObject thing, IReadOnlyList<MeshRenderer> renderers, Material paint)
    {
        Matrix4x4.Invert(thing.ToWorld, out Matrix4x4 toThing);
        Gpu.ResetState();
        GL gl = Gpu.Gl;
        Gpu.Aim(frame);
        gl.Viewport(0, 0, (uint)side, (uint)side);
        gl.ClearColor(0, 0, 0, 0);
        gl.Clear(ClearBufferMask.ColorBufferBit);
        gl.Disable(EnableCap.CullFace);
        gl.Disable(EnableCap.DepthTest);
        gl.Disable(EnableCap.Blend);
        ShaderProgram program = ShaderProgram.Get("skin", "skin");
        if (program.Use())
        {
            // First draw everything slightly shifted to all sides. Otherwise thin lines would stay unpainted where a panel
            // ends between two texels.
            for (int way = 0; way <= 8; way++)
            {
                Vector2 shift = new(MathF.Cos(way * MathF.PI / 4), MathF.Sin(way * MathF.PI / 4));
                program.Set("uShift", way == 8 ? Vector2.Zero : shift * (4f / side));
                foreach ((MeshRenderer renderer, Mesh mesh, int part) in Painted(renderers, paint))
                {
                    program.Set("uPlace", renderer.Object.ToWorld * toThing);
                    MeshBuffer.Of(mesh).Draw(part);
                }
            }
        }
        Gpu.Aim(0);
        gl.Enable(EnableCap.CullFace);
        gl.Enable(EnableCap.DepthTest);
    }

    static IEnumerable<(MeshRenderer Renderer, Mesh Mesh, int Part)> Painted(
        IReadOnlyList<MeshRenderer> renderers,
        Material paint
    )
    {
        foreach (MeshRenderer renderer in renderers)
            if (renderer != null && renderer.Mesh is { } mesh)
                for (int part = 0; part < mesh.Parts.Length; part++)
                    if (
                        part < renderer.Materials.Count
                        && ReferenceEquals(renderer.Materials[part], paint)
                    )
                        yield return (renderer, mesh, part);
    }

    /// <summary>
    /// Finds painted surfaces that are hidden behind others, and marks their vertices to stay unpainted. The paint texture
    /// shows the vehicle once from each side, so a hidden surface shares its texels with the one in front, and would show the
    /// same decals.
    /// </summary>
    public void MarkHidden(GameObject thing, IReadOnlyList<MeshRenderer> renderers, Material paint)
    {
        Matrix4x4.Invert(thing.ToWorld, out Matrix4x4 toThing);
        Array.Fill(map, (default, float.MinValue, -1));
        double area = 0;
        double spread = 0;
        foreach ((MeshRenderer renderer, Mesh mesh, int part) in Painted(renderers, paint))
        {
            Matrix4x4 place = renderer.Object.ToWorld * toThing;
            int[] corners = mesh.Parts[part];
            for (int i = 0; i + 2 < corners.Length; i += 3)
            {
                (int a, int b, int c) = (corners[i], corners[i + 1], corners[i + 2]);
                (Vector3 pa, Vector3 pb, Vector3 pc) = (At(a), At(b), At(c));
                Vector3 normal = Vector3.Cross(pb - pa, pc - pa);
                int view = ViewOf(normal);
                (Vector2 ua, Vector2 ub, Vector2 uc) = (
                    mesh.Coordinates[a],
                    mesh.Coordinates[b],
                    mesh.Coordinates[c]
                );
                area += MathF.Abs(Vector3.Dot(normal, views[view]));
                spread += MathF.Abs((ub - ua).X * (uc - ua).Y - (ub - ua).Y * (uc - ua).X);
                int steps =
                    1
                    + (int)(
                        Cells
                        * 2
                        * MathF.Max(
                            Vector2.Distance(ua, ub),
                            MathF.Max(Vector2.Distance(ub, uc), Vector2.Distance(uc, ua))
                        )
                    );
                for (int x = 0; x <= steps; x++)
                for (int y = 0; y <= steps - x; y++)
                {
                    (float s, float t) = ((float)x / steps, (float)y / steps);
                    int cell = CellOf(ua + (ub - ua) * s + (uc - ua) * t);
                    Vector3 at = pa + (pb - pa) * s + (pc - pa) * t;
                    float depth = Vector3.Dot(at, views[view]);
                    if (depth > map[cell].Out)
                        map[cell] = (at, depth, view);
                }
            }

            Vector3 At(int corner) => Vector3.Transform(mesh.Positions[corner], place);
        }
        density = area > 0 ? side * (float)Math.Sqrt(spread / area) : 1;
        used = Math.Clamp((float)spread / 2, 0.01f, 1);
        foreach ((MeshRenderer renderer, Mesh mesh, int part) in Painted(renderers, paint))
        {
            Mark(mesh, part, renderer);
            if (renderer.MiddleMesh is { } middle && !ReferenceEquals(middle, MeshRenderer.Nothing))
            {
                int slot = renderer.MiddleSlots is { } slots ? Array.IndexOf(slots, part) : part;
                if (slot >= 0 && slot < middle.Parts.Length)
                    Mark(middle, slot, renderer);
            }
        }

        void Mark(Mesh mesh, int part, MeshRenderer renderer)
        {
            if (mesh.Colours.Length != mesh.Positions.Length)
                return;
            Matrix4x4 place = renderer.Object.ToWorld * toThing;
            bool changed = false;
            foreach (int corner in mesh.Parts[part])
            {
                int view = ViewOf(Vector3.TransformNormal(mesh.Normals[corner], place));
                float depth = Vector3.Dot(
                    Vector3.Transform(mesh.Positions[corner], place),
                    views[view]
                );
                bool hidden = map[CellOf(mesh.Coordinates[corner])].Out - depth > Hidden;
                uint colour = (mesh.Colours[corner] & 0xFFFFFF) | (hidden ? 0 : 0xFF000000);
                changed |= colour != mesh.Colours[corner];
                mesh.Colours[corner] = colour;
            }
            if (changed)
                mesh.Changed();
        }
    }

    static int CellOf(Vector2 at) =>
        Math.Clamp((int)(at.Y * Cells), 0, Cells - 1) * Cells
        + Math.Clamp((int)(at.X * Cells), 0, Cells - 1);

    /// <summary>
    /// Finds the side from which the paint texture shows a surface with this normal, as an index in <see cref="views"/>. The
    /// texture coordinates of the vehicle models follow the same rule.
    /// </summary>
    static int ViewOf(Vector3 normal)
    {
        Vector3 size = Vector3.Abs(normal) * new Vector3(1.25f, 1, 1.1f);
        return size.X >= size.Y && size.X >= size.Z
            ? normal.X > 0
                ? 0
                : 1
            : size.Y >= size.Z
                ? 2
                : normal.Z > 0
                    ? 3
                    : 4;
    }

    /// <summary>Removes all decals from a paint texture.</summary>
    public static void Clear(RenderTexture paint)
    {
        Gpu.Aim(paint.Frame);
        Gpu.Gl.ClearColor(0, 0, 0, 0);
        Gpu.Gl.Clear(ClearBufferMask.ColorBufferBit);
        Gpu.Aim(0);
    }

    /// <summary>
    /// Sets the OpenGL state for drawing on a paint texture: whatever is drawn next is blended over its old contents.
    /// </summary>
    static GL BeginLaying(RenderTexture onto)
    {
        Gpu.ResetState();
        GL gl = Gpu.Gl;
        Gpu.Aim(onto.Frame);
        gl.Viewport(0, 0, (uint)onto.Width, (uint)onto.Height);
        gl.Disable(EnableCap.CullFace);
        gl.Disable(EnableCap.DepthTest);
        gl.Enable(EnableCap.Blend);
        gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        return gl;
    }

    /// <summary>
    /// Copies areas of another paint texture of the same size. They are blended over the old contents or, with "instead",
    /// replace them.
    /// </summary>
    public static void LayOver(
        RenderTexture onto,
        RenderTexture other,
        IEnumerable<Rect> parts,
        bool instead = false
    )
    {
        ShaderProgram program = ShaderProgram.Get("cover", "over");
        if (!program.Use())
            return;
        GL gl = BeginLaying(onto);
        if (instead)
            gl.Disable(EnableCap.Blend);
        Gpu.Bind(ShaderProgram.Unit("uPicture"), other.GlTexture);
        CoverParts(gl, parts);
        EndLaying(gl);
    }

    static void CoverParts(GL gl, IEnumerable<Rect> parts)
    {
        gl.Enable(EnableCap.ScissorTest);
        foreach (Rect part in parts)
        {
            gl.Scissor((int)part.X, (int)part.Y, (uint)part.Width, (uint)part.Height);
            Gpu.Cover();
        }
        gl.Disable(EnableCap.ScissorTest);
    }

    static void EndLaying(GL gl)
    {
        gl.Disable(EnableCap.Blend);
        gl.Enable(EnableCap.CullFace);
        gl.Enable(EnableCap.DepthTest);
        Gpu.Aim(0);
    }

    /// <summary>Must be called after drawing on a paint texture, so that its mipmaps are updated.</summary>
    public static void Finish(RenderTexture paint) => paint.Drawn();

    /// <summary>
    /// The average colour of all decals, for distant views. Its alpha is the fraction of the paint that they cover.
    /// </summary>
    public Color MeanOf(RenderTexture paint)
    {
        byte* pixel = stackalloc byte[4];
        Gpu.Bind(0, paint.Complete);
        Gpu.Gl.GetTexImage(
            TextureTarget.Texture2D,
            (int)MathF.Log2(paint.Width),
            PixelFormat.Rgba,
            PixelType.UnsignedByte,
            pixel
        );
        float cover = MathF.Max(pixel[3], 1);
        return new Color(
            pixel[0] / cover,
            pixel[1] / cover,
            pixel[2] / cover,
            Maths.Clamp01(pixel[3] / 255f / used)
        );
    }

    /// <summary>Projects a decal onto a paint texture.</summary>
    public void Throw(RenderTexture onto, in Decal decal) => Throw(onto, decal, PartsUnder(decal));

    /// <summary>
    /// Projects a decal onto areas of the texture that <see cref="PartsUnder"/> has found. With isQuick the result is a
    /// little less exact.
    /// </summary>
    public void Throw(RenderTexture onto, in Decal decal, List<Rect> parts, bool isQuick = false)
    {
        ShaderProgram program = ShaderProgram.Get("cover", "decal");
        if (parts.Count == 0 || !ToSlide(decal, out Matrix4x4 toSlide) || !program.Use())
            return;
        GL gl = BeginLaying(onto);
        Gpu.Bind(ShaderProgram.Unit("uPicture"), TextureBuffer.Of(decal.Picture));
        Gpu.Bind(ShaderProgram.Unit("uBase"), places.Read);
        Gpu.Bind(ShaderProgram.Unit("uRelief"), normals.Read);
        // How many pixels of the image fall on one texel of paint. If it is more than one, a smaller mipmap of the image is
        // used.
        float shrink =
            Math.Max(decal.Picture.Width, decal.Picture.Height)
            / (density * MathF.Max(MathF.Abs(decal.Size.X), MathF.Abs(decal.Size.Y)));
        Vector3 way = Vector3.Transform(Vector3.UnitZ, decal.Rotation);
        program.Set("uPlace", toSlide);
        // The mipmap level of the decal's image that is read. With isQuick it is rounded to a whole level, because blending
        // two levels takes twice as long, and the difference isn't visible in motion.
        float copy = MathF.Max(0, MathF.Log2(shrink));
        program.Set("uAcross", new Vector4(way, isQuick ? MathF.Round(copy) : copy));
        program.Set("uTint", new Vector4(decal.Tint.R, decal.Tint.G, decal.Tint.B, decal.Tint.A));
        program.Set(
            "uLimits",
            new Vector4(decal.Hardness, decal.Front, decal.Back, decal.IsShape ? 1 : 0)
        );
        program.Set("uCorner", Fills(decal.Picture));
        // Only draw into the given areas. Most of the texture belongs to other parts of the vehicle, which the decal doesn't
        // reach.
        CoverParts(gl, parts);
        EndLaying(gl);
    }

    /// <summary>
    /// A decal covers a square, which an image that isn't square fills only in part. Returns the fractions of the square's
    /// width and height that the image fills.
    /// </summary>
    static Vector2 Fills(Texture picture) =>
        new Vector2(picture.Width, picture.Height) / Math.Max(picture.Width, picture.Height);

    static bool ToSlide(in Decal decal, out Matrix4x4 toSlide) =>
        Matrix4x4.Invert(
            Matrix4x4.CreateScale(
                MathF.Abs(decal.Size.X) < 1e-3f ? 1e-3f : decal.Size.X,
                MathF.Abs(decal.Size.Y) < 1e-3f ? 1e-3f : decal.Size.Y,
                MathF.Max(decal.Size.Z, 1e-3f)
            )
                * Matrix4x4.CreateFromQuaternion(decal.Rotation)
                * Matrix4x4.CreateTranslation(decal.Position),
            out toSlide
        );

    /// <summary>
    /// Finds the areas of the paint texture, in texels, on which a decal lands: one for each side of the vehicle that it
    /// touches.
    /// </summary>
    public List<Rect> PartsUnder(in Decal decal)
    {
        if (!ToSlide(decal, out Matrix4x4 toSlide))
            return [];
        float cell = (float)side / Cells;
        // Search one and a half cells beyond the decal's edges: each cell of the coarse map stores a single position on the
        // vehicle, but also covers the paint around it.
        float around = 1.5f * cell / density;
        Vector3 reach =
            new Vector3(Fills(decal.Picture) / 2, 1)
            + new Vector3(around) / Vector3.Max(Vector3.Abs(decal.Size), new Vector3(1e-3f));
        Span<(int Left, int Top, int Right, int Bottom)> found =
            stackalloc (int, int, int, int)[views.Length];
        found.Fill((Cells, Cells, -1, -1));
        for (int i = 0; i < map.Length; i++)
        {
            int view = map[i].View;
            if (view < 0)
                continue;
            Vector3 at = Vector3.Abs(Vector3.Transform(map[i].Place, toSlide));
            if (at.X > reach.X || at.Y > reach.Y || at.Z > reach.Z)
                continue;
            (int x, int y) = (i % Cells, i / Cells);
            ref (int Left, int Top, int Right, int Bottom) f = ref found[view];
            f = (
                Math.Min(f.Left, x),
                Math.Min(f.Top, y),
                Math.Max(f.Right, x),
                Math.Max(f.Bottom, y)
            );
        }
        Vector3 way = Vector3.Transform(Vector3.UnitZ, decal.Rotation);
        float edge = cell + 2;
        List<Rect> parts = [];
        for (int view = 0; view < views.Length; view++)
        {
            (int left, int top, int right, int bottom) = found[view];
            bool away = Vector3.Dot(views[view], way) > 0.8f;
            if (right < 0 || away && decal.Back <= 0)
                continue;
            (float x, float y) = (
                MathF.Max(0, MathF.Floor(left * cell - edge)),
                MathF.Max(0, MathF.Floor(top * cell - edge))
            );
            parts.Add(
                new(
                    x,
                    y,
                    MathF.Ceiling((right + 1) * cell + edge) - x,
                    MathF.Ceiling((bottom + 1) * cell + edge) - y
                )
            );
        }
        return parts;
    }
}
