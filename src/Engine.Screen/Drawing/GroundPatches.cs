using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>
/// Draws the ground as square patches of 8 x 8 cells, chosen from a quadtree: small ones near the camera, large ones far
/// away. Towards its greatest distance, a patch gradually takes the shape of the next larger size, so that nothing jumps and
/// no cracks open.
/// </summary>
sealed unsafe partial class GroundPatches(TerrainRenderer ground)
{
    const int Steps = 8;
    const int WholeIndices = Steps * Steps * 6;
    const int QuarterIndices = WholeIndices / 4;

    /// <summary>Distance up to which the smallest patches are drawn, in cells of the ground.</summary>
    const float FinestReach = 30;

    /// <summary>
    /// For each size of patches, the distance in metres up to which it is drawn. Each distance is twice the one before,
    /// because neighbouring sizes blend into each other. Only one is three times as long, so that distant ridges keep their
    /// edges.
    /// </summary>
    readonly float[] reaches = new float[16];

    [StructLayout(LayoutKind.Sequential)]
    struct Patch
    {
        /// <summary>
        /// X and Y are the position of the patch's corner along x and z, and Z is the width of its cells, all counted in
        /// cells of the ground's grid. W is the distance in metres up to which the patch is drawn.
        /// </summary>
        public Vector4 Place;
    }

    /// <summary>
    /// Preprocessor symbols for the ground shader: one set for each kind of patch, from distant ones with few details to near
    /// ones.
    /// </summary>
    static readonly string[] switches =
    [
        "",
        "LAYERS",
        "LAYERS STEEP",
        "RELIEF LAYERS",
        "RELIEF LAYERS STEEP",
    ];

    /// <summary>
    /// The sets of symbols in <see cref="switches"/>, in four variants. The first two are for ground that is coloured as it
    /// is drawn, the other two for deferred ground. The first variant of each pair is for up to four ground layers, the
    /// second for more.
    /// </summary>
    static readonly string[][] allSwitches =
    [
        .. new[] { "", "LAID " }.SelectMany(static laid =>
            new[] { "", " MANY" }.Select(many =>
                (string[])[.. switches.Select(s => laid + s + (s == "" ? "" : many))]
            )
        ),
    ];

    /// <summary>
    /// Visible patches, sorted by the shader that they need. Each shader has two lists: whole patches, and quarters of larger
    /// ones. All lists for patches lit by lamps follow the others.
    /// </summary>
    readonly List<Patch>[] patches =
    [
        .. Enumerable.Range(0, switches.Length * 4).Select(static _ => new List<Patch>()),
    ];

    (float Low, float High)[][] squares = [];

    int life;

    uint patchArray;

    uint patchBuffer;

    uint patchIndices;

    bool isPlain;

    static readonly int stride = sizeof(Patch);

    /// <summary>Frees the patches' buffers on the graphics card.</summary>
    public void Forget()
    {
        Gpu.Free(Gpu.Kind.VertexArray, patchArray, life);
        Gpu.Free(Gpu.Kind.Buffer, patchBuffer, life);
        Gpu.Free(Gpu.Kind.Buffer, patchIndices, life);
        life = 0;
    }

    /// <summary>Creates the patches' buffers on the graphics card. Needed once for each window.</summary>
    public void Make()
    {
        life = Gpu.Life;
        ushort[] indices = new ushort[WholeIndices + QuarterIndices];
        int at = 0;
        foreach (int side in new[] { Steps, Steps / 2 })
            for (int z = 0; z < side; z++)
            for (int x = 0; x < side; x++)
            {
                ushort near = (ushort)(z * (Steps + 1) + x);
                ushort far = (ushort)(near + Steps + 1);
                // The diagonals that divide the ground's cells alternate from cell to cell. As every patch begins at a cell
                // with even numbers, all patches can share these triangles.
                bool across = GroundCell.IsCutAcross(x, z);
                indices[at++] = near;
                indices[at++] = far;
                indices[at++] = (ushort)(across ? far + 1 : near + 1);
                indices[at++] = (ushort)(near + 1);
                indices[at++] = across ? near : far;
                indices[at++] = (ushort)(far + 1);
            }
        patchIndices = Gpu.MakeBuffer<ushort>(
            BufferTargetARB.ElementArrayBuffer,
            indices,
            BufferUsageARB.StaticDraw
        );
        patchBuffer = Gpu.Gl.GenBuffer();
        patchArray = Gpu.Gl.GenVertexArray();
        Gpu.Gl.BindVertexArray(patchArray);
        Gpu.Gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, patchIndices);
        Gpu.Gl.BindBuffer(BufferTargetARB.ArrayBuffer, patchBuffer);
        Gpu.Attribute(0, 4, VertexAttribPointerType.Float, false, stride, 0, 1);
        Gpu.Gl.BindVertexArray(0);
    }

    /// <summary>Finds the lowest and highest ground in every square of the quadtree.</summary>
    public void Measure()
    {
        int levels = 1;
        while (Steps << levels <= ground.HeightSide - 1)
            levels++;
        squares = new (float, float)[levels][];
        for (int level = 0; level < levels; level++)
        {
            int width = Steps << level;
            int count = (ground.HeightSide - 2 + width) / width;
            squares[level] = new (float, float)[count * count];
        }
        int finest = (int)MathF.Sqrt(squares[0].Length);
        Parallel.For(
            0,
            finest,
            row =>
            {
                for (int column = 0; column < finest; column++)
                    MeasureFinest(column, row, finest);
            }
        );
        for (int level = 1; level < levels; level++)
            GatherSquares(level);
    }

    /// <summary>
    /// Updates the lowest and highest ground of squares in a changed area. Otherwise a hill that has grown could be treated
    /// as invisible.
    /// </summary>
    public void Measure(TerrainRenderer.Area area)
    {
        int count = (int)MathF.Sqrt(squares[0].Length);
        // Include neighbouring squares, because they share the heights on their border.
        int right = Math.Min((area.X + area.Width) / Steps, count - 1);
        int top = Math.Min((area.Z + area.Length) / Steps, count - 1);
        for (int row = Math.Max(area.Z - 1, 0) / Steps; row <= top; row++)
        for (int column = Math.Max(area.X - 1, 0) / Steps; column <= right; column++)
            MeasureFinest(column, row, count);
        for (int level = 1; level < squares.Length; level++)
            GatherSquares(level);
    }

    void GatherSquares(int level)
    {
        int count = (int)MathF.Sqrt(squares[level].Length);
        int below = (int)MathF.Sqrt(squares[level - 1].Length);
        for (int row = 0; row < count; row++)
        for (int column = 0; column < count; column++)
        {
            (float low, float high) = (float.MaxValue, float.MinValue);
            for (int i = 0; i < 4; i++)
            {
                int x = Math.Min(column * 2 + (i & 1), below - 1);
                int z = Math.Min(row * 2 + (i >> 1), below - 1);
                (float l, float h) = squares[level - 1][z * below + x];
                low = MathF.Min(low, l);
                high = MathF.Max(high, h);
            }
            squares[level][row * count + column] = (low, high);
        }
    }

    void MeasureFinest(int column, int row, int count)
    {
        (float low, float high) = (float.MaxValue, float.MinValue);
        for (int z = row * Steps; z <= Math.Min(row * Steps + Steps, ground.HeightSide - 1); z++)
        for (
            int x = column * Steps;
            x <= Math.Min(column * Steps + Steps, ground.HeightSide - 1);
            x++
        )
        {
            float h = ground.Heights[z * ground.Heights.Row + x];
            low = MathF.Min(low, h);
            high = MathF.Max(high, h);
        }
        squares[0][row * count + column] = (low, high);
    }

    /// <summary>Selects the visible patches and sorts them by the shader that they need.</summary>
    void ChoosePatches(View view, float height, float reliefReach, float layerReach)
    {
        foreach (List<Patch> list in patches)
            list.Clear();
        // Distance from the camera up to which ground patches of each size are used. Low detail settings shorten it, but
        // never below 60 %: otherwise patches would border on others four times as wide. Full detail doubles it, so that far
        // cliffs keep their edges. Reflections get the lowest detail.
        float detail = view.IsReflection ? 0 : Renderer.DetailBias;
        bool full = detail >= 1;
        float reach = FinestReach * ground.Cell * (full ? 2 : MathF.Max(detail, 0.6f));
        int far = full ? 2 : 3;
        for (int level = 0; level < reaches.Length; level++, reach *= level == far ? 3 : 2)
            reaches[level] = reach;
        int top = squares.Length - 1;
        int width = Steps << top;
        int last = ground.HeightSide - 1;
        // Beyond its border the ground is continued by its own mirror image, so that no hill is cut off.
        for (int z = -(last + width - 1) / width; z * width < last * 2; z++)
        for (int x = -(last + width - 1) / width; x * width < last * 2; x++)
            Choose(view, top, x, z, height, reliefReach, layerReach);
    }

    /// <summary>
    /// Returns the column or row of the ground square to draw at a position in the quadtree's grid. Inside the level this is
    /// the position itself; beyond the border, the ground is repeated as a mirror image.
    /// </summary>
    /// <param name="square">The column or row in the grid, which may lie beyond the border.</param>
    /// <param name="level">The size of the squares: 0 for the smallest, and twice as wide with each level.</param>
    int Mirrored(int square, int level)
    {
        int width = Steps << level;
        int last = ground.HeightSide - 1;
        int middle = Math.Abs(square * width + width / 2);
        return Math.Max(0, last - Math.Abs(last - middle)) / width;
    }

    /// <summary>Height of the lowest ground in the smallest square that contains a point.</summary>
    public float LowestAround(float x, float z)
    {
        float size = Steps * ground.Cell;
        int count = (ground.HeightSide - 2 + Steps) / Steps;
        return squares[0][(int)(z / size) * count + (int)(x / size)].Low;
    }

    /// <summary>
    /// Whether the ground hides a point, because it is higher than the point everywhere within "reach" metres. A margin is
    /// added that grows with the distance from the camera, as distant ground is drawn with less detail, and lower.
    /// </summary>
    public bool IsAbove(Vector3 place, float reach, Vector3 eye)
    {
        if (ground.HeightSide < 2)
            return false;
        float height = place.Y + 1 + 0.006f * Vector3.Distance(place, eye);
        int level = 0;
        while (level < squares.Length - 1 && (Steps << level) * ground.Cell < 2 * reach)
            level++;
        float size = (Steps << level) * ground.Cell;
        int count = (int)MathF.Sqrt(squares[level].Length);
        for (int i = 0; i < 4; i++)
        {
            int column = (int)MathF.Floor((place.X + ((i & 1) == 0 ? -reach : reach)) / size);
            int row = (int)MathF.Floor((place.Z + ((i & 2) == 0 ? -reach : reach)) / size);
            if (squares[level][Mirrored(row, level) * count + Mirrored(column, level)].Low < height)
                return false;
        }
        return true;
    }

    void Choose(
        View view,
        int level,
        int column,
        int row,
        float height,
        float reliefReach,
        float layerReach
    )
    {
        int count = (ground.HeightSide - 2 + (Steps << level)) / (Steps << level);
        int square = Mirrored(row, level) * count + Mirrored(column, level);
        (float low, float high) = squares[level][square];
        float size = (Steps << level) * ground.Cell;
        Vector3 corner = new(column * size, low - 0.5f, row * size);
        Bounds box = new(corner, new Vector3(corner.X + size, high + 0.5f, corner.Z + size));
        if (!view.Sees(box) || view.IsHidden(box))
            return;
        Vector3 nearest = Vector3.Clamp(view.Eye, box.Min, box.Max);
        float flat = new Vector2(nearest.X - view.Eye.X, nearest.Z - view.Eye.Z).Length();
        float distance = MathF.Sqrt(flat * flat + height * height);
        // Whether this square keeps the coarse cells of the larger square around it, of which it is a quarter. The larger one
        // was only divided because another quarter is near the camera, while this one is far enough away.
        bool quarter = level < squares.Length - 1 && distance >= reaches[level];
        if (!quarter && level > 0 && distance < reaches[level - 1])
        {
            for (int i = 0; i < 4; i++)
                Choose(
                    view,
                    level - 1,
                    column * 2 + (i & 1),
                    row * 2 + (i >> 1),
                    height,
                    reliefReach,
                    layerReach
                );
            return;
        }
        int steps = quarter ? level + 1 : level;
        Patch patch = new()
        {
            Place = new Vector4(
                column * (Steps << level),
                row * (Steps << level),
                1 << steps,
                steps == squares.Length - 1 ? 1e9f : reaches[steps]
            ),
        };
        // A card draws walls in the same time as level ground, and a wall's foot shouldn't end at a patch's straight border.
        bool steep = high - low > size * (Gpu.IsSoftware ? 0.55f : 0.3f);
        int kind =
            distance > layerReach || !ground.IsAround(box) ? 0
            : distance > reliefReach ? 1
            : 3;
        if (kind > 0 && steep)
            kind++;
        if (Renderer.IsLit(box.Centre, box.Size.Length() / 2))
            kind += switches.Length;
        patches[kind * 2 + (quarter ? 1 : 0)].Add(patch);
        if (isLaid)
            NoteLaid(kind, view.PartOf(box));
    }

    /// <summary>
    /// Four values for the ground shader: the distances in metres up to which relief (X) and single ground layers (Y) are
    /// visible, the camera's height above the ground (Z), and the frame's present width as a fraction of the usual one (W).
    /// </summary>
    Vector4 ReachOf(View view)
    {
        float detail = Math.Clamp(Renderer.DetailBias, 0.5f, 1) * (Gpu.IsSoftware ? 1 : 2);
        float height = MathF.Abs(view.Eye.Y - ground.HeightAt(view.Eye.X, view.Eye.Z));
        return new Vector4(32 * detail, 95 * detail, height, Renderer.FrameWidth.Part);
    }

    /// <summary>Finds the visible patches. It may run on another thread.</summary>
    public void Choose(View view, SceneTarget target)
    {
        isLaid = view.Slope > 0 && target.CanBeReadMeanwhile;
        Array.Fill(laid, (Vector2.One, -Vector2.One));
        Vector4 reach = ReachOf(view);
        ChoosePatches(view, reach.Z, reach.X, reach.Y);
    }

    /// <summary>Draws the ground patches that <see cref="Choose(View, SceneTarget)"/> has found to be visible.</summary>
    public void Draw(View view, SceneTarget target)
    {
        Vector4 reach = ReachOf(view);
        bool inside =
            Gpu.IsSoftware
            && MathF.Min(view.Eye.X, view.Eye.Z) > reach.Y
            && MathF.Max(view.Eye.X, view.Eye.Z) < ground.Size - reach.Y;
        ground.BindHeights();
        if (isLaid)
            Lay(reach, target);
        ground.BindLayers();
        for (int kind = switches.Length * 2 - 1; kind >= 0; kind--)
        {
            if (!IsSeen(kind))
                continue;
            ShaderProgram program = ProgramOf(kind);
            if (!program.Use())
                continue;
            bool isNear = kind % switches.Length > 0;
            ReadPlainly(inside && isNear);
            ground.ReadCells(program, isNear);
            program.Set("uReach", reach);
            if (isLaid)
                Paint(kind, program, view, target);
            else
                DrawPatches(kind);
        }
        ReadPlainly(false);
        if (isLaid)
            EndPainting();
        MakeAhead();
    }

    bool IsSeen(int kind) => patches[kind * 2].Count + patches[kind * 2 + 1].Count > 0;

    ShaderProgram ProgramOf(int kind) =>
        ShaderProgram.Get(
            Shape,
            "ground",
            SwitchesNow[kind % switches.Length],
            kind >= switches.Length
        );

    string Shape => isLaid ? "laid" : "ground";

    string[] SwitchesNow => allSwitches[(isLaid ? 2 : 0) + (ground.Weights.Length > 4 ? 1 : 0)];

    bool hasMadeAhead;

    /// <summary>
    /// Compiles the shaders for all kinds of ground early, on another thread, so that the first steep slope in sight causes
    /// no stutter.
    /// </summary>
    void MakeAhead()
    {
        if (hasMadeAhead || !Forerunner.Stays)
            return;
        hasMadeAhead = true;
        foreach (string kind in SwitchesNow)
            ShaderProgram.IsMade(Shape, "ground", kind, Renderer.Switches(false));
    }

    /// <summary>
    /// Draws all ground patches of one kind, which share a shader: first the whole patches, then those that are only a
    /// quarter of a larger one.
    /// </summary>
    void DrawPatches(int kind)
    {
        for (int i = kind * 2; i < kind * 2 + 2; i++)
        {
            if (patches[i].Count == 0)
                continue;
            Gpu.Refill<Patch>(
                BufferTargetARB.ArrayBuffer,
                patchBuffer,
                CollectionsMarshal.AsSpan(patches[i])
            );
            Gpu.Gl.BindVertexArray(patchArray);
            int indices = i % 2 == 0 ? WholeIndices : QuarterIndices;
            Gpu.Gl.DrawElementsInstanced(
                PrimitiveType.Triangles,
                (uint)indices,
                DrawElementsType.UnsignedShort,
                (void*)(i % 2 == 0 ? 0 : WholeIndices * sizeof(ushort)),
                (uint)patches[i].Count
            );
            Renderer.Count(patches[i].Count * indices / 3);
        }
    }

    static readonly int[] wholeLand =
    [
        ShaderProgram.Unit("uBase"),
        ShaderProgram.Unit("uGroundLight"),
    ];

    /// <summary>
    /// Sets how shaders sample the textures that span the whole level. Plain sampling has no mipmaps, and doesn't mirror the
    /// textures beyond their edges. Near the camera this makes no visible difference, and a software renderer draws the
    /// ground a tenth faster.
    /// </summary>
    void ReadPlainly(bool plainly)
    {
        if (plainly == isPlain)
            return;
        isPlain = plainly;
        foreach (int unit in wholeLand)
            Gpu.Gl.BindSampler((uint)unit, plainly ? Gpu.PlainSampler : 0);
    }
}
