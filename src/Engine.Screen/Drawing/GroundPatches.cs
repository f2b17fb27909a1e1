using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>
/// The ground is drawn as square patches of 8 x 8 steps from a tree of squares: near ones small, far ones wide. Towards
/// its outer distance a patch melts into the shape of the next wider kind, so nothing jumps and no cracks open.
/// </summary>
sealed unsafe partial class GroundPatches(TerrainRenderer ground)
{
    const int Steps = 8;
    const int WholeIndices = Steps * Steps * 6;
    const int QuarterIndices = WholeIndices / 4;

    /// <summary>Steps up to which the smallest patches are drawn.</summary>
    const float FinestReach = 30;

    /// <summary>
    /// Metres up to which each kind is drawn. Near ones reach twice as far as the finer one before, which their melting needs.
    /// Far ones are few, so they may reach farther still: ridges keep their edges, and trees on them their ground.
    /// </summary>
    readonly float[] reaches = new float[16];

    [StructLayout(LayoutKind.Sequential)]
    struct Patch
    {
        /// <summary>Corner, step and reach; the first three count heights.</summary>
        public Vector4 Place;
    }

    /// <summary>Shader switches for the patches of each distance, the nearest last.</summary>
    static readonly string[] switches =
    [
        "",
        "LAYERS",
        "LAYERS STEEP",
        "RELIEF LAYERS",
        "RELIEF LAYERS STEEP",
    ];

    /// <summary>Shader switches for ground that is coloured at once and for deferred ground, each with up to four layers and with more.</summary>
    static readonly string[][] allSwitches =
    [
        .. new[] { "", "LAID " }.SelectMany(static laid =>
            new[] { "", " MANY" }.Select(many =>
                (string[])[.. switches.Select(s => laid + s + (s == "" ? "" : many))]
            )
        ),
    ];

    /// <summary>
    /// Visible patches by shader: whole ones and quarters, then the same again for patches in the light of lamps.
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

    /// <summary>Frees the buffers.</summary>
    public void Forget()
    {
        Gpu.Free(Gpu.Kind.VertexArray, patchArray, life);
        Gpu.Free(Gpu.Kind.Buffer, patchBuffer, life);
        Gpu.Free(Gpu.Kind.Buffer, patchIndices, life);
        life = 0;
    }

    /// <summary>Makes the buffers of the patches, once for each life of the card.</summary>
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
                // Diagonals of neighbouring cells alternate; as every patch begins at an even cell, one pattern suits
                // all.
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

    /// <summary>Finds for every square of the tree how high it reaches.</summary>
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

    /// <summary>Measures the squares of a changed area anew: a hill that outgrows them would be cut off.</summary>
    public void Measure(TerrainRenderer.Area area)
    {
        int count = (int)MathF.Sqrt(squares[0].Length);
        // Neighbours share the heights on their border.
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

    /// <summary>Picks the visible patches, sorted by the shader features that they need.</summary>
    void ChoosePatches(View view, float height, float reliefReach, float layerReach)
    {
        foreach (List<Patch> list in patches)
            list.Clear();
        // Below 0.6 a patch would meet neighbours that have begun to melt into the next kind.
        // At full detail far cliffs keep their edges, which takes four times the triangles.
        bool full = Renderer.DetailBias >= 1;
        float reach = FinestReach * ground.Cell * (full ? 2 : MathF.Max(Renderer.DetailBias, 0.6f));
        int far = full ? 2 : 3;
        for (int level = 0; level < reaches.Length; level++, reach *= level == far ? 3 : 2)
            reaches[level] = reach;
        int top = squares.Length - 1;
        int width = Steps << top;
        int last = ground.HeightSide - 1;
        // The land is repeated beyond its border as its own mirror image, so that no hill is cut off.
        for (int z = -(last + width - 1) / width; z * width < last * 2; z++)
        for (int x = -(last + width - 1) / width; x * width < last * 2; x++)
            Choose(view, top, x, z, height, reliefReach, layerReach);
    }

    /// <summary>The square whose land a square shows, which may lie beyond the border.</summary>
    int Mirrored(int square, int level)
    {
        int width = Steps << level;
        int last = ground.HeightSide - 1;
        int middle = Math.Abs(square * width + width / 2);
        return Math.Max(0, last - Math.Abs(last - middle)) / width;
    }

    /// <summary>The lowest ground in the smallest square that holds a place on the land.</summary>
    public float LowestAround(float x, float z)
    {
        float size = Steps * ground.Cell;
        int count = (ground.HeightSide - 2 + Steps) / Steps;
        return squares[0][(int)(z / size) * count + (int)(x / size)].Low;
    }

    /// <summary>Whether all land around a place lies above it, as it is drawn for an eye: far land is drawn coarser, and lower.</summary>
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
        // A corner of a square that is otherwise drawn finer keeps the square's own step.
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
        bool steep = high - low > size * 0.55f;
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

    /// <summary>The distances up to which relief and single layers are visible, and the camera's height above the ground.</summary>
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

    /// <summary>Draws the chosen patches.</summary>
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

    /// <summary>The shader for a kind of ground.</summary>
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

    /// <summary>Compiles the shaders for steep slopes early, so that the first one in sight causes no stutter.</summary>
    void MakeAhead()
    {
        if (hasMadeAhead || !Forerunner.Stays)
            return;
        hasMadeAhead = true;
        foreach (string kind in SwitchesNow)
            ShaderProgram.IsMade(Shape, "ground", kind, Renderer.Switches(false));
    }

    /// <summary>Draws the whole patches of a kind and its quarters.</summary>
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
    /// Switches to a plain way of reading the land's pictures, without smaller copies and mirroring, where they aren't
    /// needed near the camera. That spares the processor a tenth of the work on the ground.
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
