using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>
/// A flat water surface, centred on its object and turned with it, or a part of a river. The deeper the water, the darker it
/// looks.
/// </summary>
public sealed class WaterSurface : Component
{
    /// <summary>
    /// Water is divided into squares with this edge length in metres, but into at most <see cref="MostSquares"/> in a row; on
    /// larger water the squares are larger.
    /// </summary>
    const float SquareSize = 32;
    const int MostSquares = 80;

    /// <summary>
    /// Water with fewer squares in a row than this is always drawn whole. On larger water, invisible squares are skipped, and
    /// distant ones are drawn as larger tiles.
    /// </summary>
    const int FewSteps = 8;

    /// <summary>
    /// Distant water is drawn in larger tiles. The largest one is this many squares wide, and each smaller size half as wide.
    /// </summary>
    const int Widest = 1 << WidestLevel;
    const int WidestLevel = 3;

    /// <summary>
    /// A tile is stored in one integer: its number in this many lower bits, its level (the size) above them. The shader uses
    /// the same layout.
    /// </summary>
    const int LevelBits = 16;

    /// <summary>
    /// Near tiles of water are divided into smaller ones, because fog is calculated only at their corners. A tile stays whole
    /// if its distance is more than this many times half its diagonal: the fog is then nearly the same all over it.
    /// </summary>
    const float FarAway = 7;

    static readonly List<WaterSurface> all = [];

    /// <summary>The surface's size in metres along x and z.</summary>
    public Vector2 Size { get; set; } = new(20, 20);

    [LevelValue]
    public Color Shallow { get; set; } = new(0.42f, 0.45f, 0.34f);

    [LevelValue]
    public Color Deep { get; set; } = new(0.13f, 0.2f, 0.19f);

    /// <summary>Depth of the water in metres at which the ground below is hardly visible.</summary>
    [LevelValue]
    public float Clarity { get; set; } = 1.8f;

    /// <summary>Height of the small waves, 0 to 1.</summary>
    [LevelValue]
    public float Waves { get; set; } = 0.35f;

    /// <summary>The amount of floating leaves, 0 to 1.</summary>
    [LevelValue]
    public float Leaves { get; set; }

    /// <summary>
    /// The highest number of river points that one water surface can follow; longer rivers are divided into several surfaces.
    /// `MOST_ROWS` in the shader has the same value.
    /// </summary>
    public const int MostRows = 24;

    /// <summary>
    /// Data for the water shader, one vector for each row of points across a river. <c>banks</c>: X and Y are the position of
    /// one bank along x and z, Z and W that of the other. <c>flow</c>: X is the water's height, Y and Z its current along x
    /// and z, W the distance from the source in metres. <c>rows</c>: X is the amount of white water, Y is 1 if a waterfall
    /// follows, Z is the position in a waterfall from its top (0) to its foot (1), W is the nearness to the waterfall's upper
    /// edge.
    /// </summary>
    Vector4[] banks = [],
        flow = [],
        rows = [];

    /// <summary>
    /// Water whose diagonal in metres is shorter than this is a pool, which gets shallow towards its own edges. The depth of
    /// larger water depends on the land alone.
    /// </summary>
    const float Pool = 36;

    /// <summary>
    /// Greatest amount of white water on a river, apart from waterfalls: even where it runs steeply, dark water shows between
    /// the foam.
    /// </summary>
    const float MostFoam = 0.55f;

    /// <summary>Distance in metres that a river flows after a rough stretch until its white water has disappeared.</summary>
    const float Calming = 16;

    /// <summary>Distance in metres before a waterfall at which the water begins to tip.</summary>
    const float Tipping = 2.6f;

    bool falls;

    protected internal override void OnEnabled() => all.Add(this);

    protected internal override void OnDisabled() => all.Remove(this);

    /// <summary>
    /// Makes the surface follow a river between two of its points. Neighbouring surfaces share a row of points, so that no
    /// seam shows.
    /// </summary>
    public void Follow(LevelRiver river, int first, int end)
    {
        (banks, flow) = (new Vector4[end - first], new Vector4[end - first]);
        rows = new Vector4[end - first];
        (Vector3 low, Vector3 high) = (new(float.MaxValue), new(float.MinValue));
        float along = 0;
        float white = 0;
        for (int i = 0; i < end; i++)
        {
            (Vector3 at, float width) = (river.Points[i].Position, river.Points[i].Width);
            float step = i == 0 ? 0 : Vector3.Distance(at, river.Points[i - 1].Position);
            along += step;
            Vector3 speed = river.FlowAt(i);
            float rough = Maths.Clamp01((speed.Length() - 1) / 2.3f);
            white = MathF.Max(
                white - step / Calming,
                rough * rough * (3 - 2 * rough) * (river.FallsAfter(i) ? 1 : MostFoam)
            );
            if (i < first)
                continue;
            bool leaps = i + 1 < end && river.FallsAfter(i);
            falls |= leaps;
            rows[i - first] = new Vector4(
                white,
                leaps ? 1 : 0,
                FallenAt(river, i),
                LipAt(river, i)
            );
            Vector3 right = Vector3.Normalize(new Vector3(speed.Z, 0, -speed.X)) * (width / 2);
            banks[i - first] = new Vector4(
                at.X - right.X,
                at.Z - right.Z,
                at.X + right.X,
                at.Z + right.Z
            );
            flow[i - first] = new Vector4(at.Y, speed.X, speed.Z, along);
            low = Vector3.Min(low, at - new Vector3(width / 2));
            high = Vector3.Max(high, at + new Vector3(width / 2));
        }
        Object.Position = (low + high) / 2;
        Size = new Vector2(high.X - low.X, high.Z - low.Z);
    }

    /// <summary>How near a river point is to the lip of a waterfall: 1 at the lip, 0 some metres before it.</summary>
    static float LipAt(LevelRiver river, int point)
    {
        float far = 0;
        for (int i = point; far < Tipping && i + 1 < river.Points.Count; i++)
        {
            if (river.FallsAfter(i))
                return 1 - far / Tipping;
            far += Vector3.Distance(river.Points[i].Position, river.Points[i + 1].Position);
        }
        return 0;
    }

    /// <summary>The position of a point in a waterfall, from 0 at its top to 1 at its foot.</summary>
    static float FallenAt(LevelRiver river, int point)
    {
        (int lip, int foot) = (point, point);
        while (lip > 0 && river.FallsAfter(lip - 1))
            lip--;
        while (river.FallsAfter(foot))
            foot++;
        float Height(int at) => river.Points[at].Position.Y;
        return lip == foot ? 0 : (Height(lip) - Height(point)) / (Height(lip) - Height(foot));
    }

    /// <summary>The water surfaces in sight.</summary>
    static readonly List<WaterSurface> seen = [];

    /// <summary>
    /// The vertices to draw for the visible squares of this water, as runs. This list holds the first vertex of each run, and
    /// <c>counts</c> the number of its vertices. <c>corners</c> is the total number of vertices.
    /// </summary>
    [NotCopied]
    readonly List<int> starts = [];

    [NotCopied]
    readonly List<uint> counts = [];

    [NotCopied]
    int corners;

    [NotCopied]
    Matrix4x4 place;

    static readonly List<int> squares = [];

    /// <summary>A small mirror image of the shores, as the water reflects it.</summary>
    static SceneTarget? mirror;

    /// <summary>
    /// Position in the last frame of the vehicle that the camera follows; null if there is none. subjectPace is the vehicle's
    /// speed along x and z in metres a second, calculated from it for the waves that the vehicle makes in water.
    /// </summary>
    static Vector3? subjectWas;
    static Vector2 subjectPace;

    /// <summary>
    /// Greatest distance in metres from the camera to a lake or pond at which objects get a wet band at its water level.
    /// </summary>
    const float Beside = 30;

    /// <summary>World height of the nearest lake or pond at or near a position; far below everything if there is none.</summary>
    internal static float LevelNear(Vector3 place)
    {
        (float level, float nearest) = (-1000, Beside);
        foreach (WaterSurface water in all)
        {
            if (water.banks.Length > 0)
                continue;
            Vector3 off = water.Object.InverseTransformPoint(place);
            float far = Vector2
                .Max(Vector2.Abs(new Vector2(off.X, off.Z)) - water.Size / 2, Vector2.Zero)
                .Length();
            if (far < nearest)
                (level, nearest) = (water.Position.Y, far);
        }
        return level;
    }

    /// <summary>
    /// Height of the visible water in which something stands, or beside which it does; null if there is none, or if it stands
    /// too high above it to be mirrored beside its feet.
    /// </summary>
    internal static float? LevelBeside(in Bounds thing)
    {
        // Metres to the shore from which on the image lies far from the thing. A metre above the water counts for several, as a
        // lake may reach below the ground on which a puddle lies.
        const float Shore = 8;
        const float Above = 4;
        Vector3 foot = thing.Centre with { Y = thing.Min.Y };
        float? level = null;
        float nearest = Shore;
        foreach (WaterSurface water in seen)
        {
            (float height, float far) = water.SurfaceNear(foot);
            far += Above * MathF.Abs(foot.Y - height);
            if (far < nearest && thing.Max.Y > height)
                (level, nearest) = (height, far);
        }
        return level;
    }

    /// <summary>The height of this water where it is nearest to a place, and how many metres away that is: 0 above it.</summary>
    (float Height, float Far) SurfaceNear(Vector3 place)
    {
        if (banks.Length == 0)
        {
            Vector3 off = Object.InverseTransformPoint(place);
            Vector2 beyond = Vector2.Max(
                Vector2.Abs(new Vector2(off.X, off.Z)) - Size / 2,
                Vector2.Zero
            );
            return (Position.Y, beyond.Length());
        }
        (float Height, float Far) best = (0, float.MaxValue);
        Vector2 at = new(place.X, place.Z);
        for (int i = 0; i + 1 < banks.Length; i++)
        {
            (Vector2 here, float half) = Middle(i);
            (Vector2 next, float other) = Middle(i + 1);
            Vector2 way = next - here;
            float part = Maths.Clamp01(
                Vector2.Dot(at - here, way) / MathF.Max(way.LengthSquared(), 0.01f)
            );
            float far = Vector2.Distance(at, here + part * way) - Maths.Lerp(half, other, part);
            if (far < best.Far)
                best = (Maths.Lerp(flow[i].X, flow[i + 1].X, part), MathF.Max(far, 0));
        }
        return best;

        (Vector2 Place, float HalfWidth) Middle(int row)
        {
            Vector2 left = new(banks[row].X, banks[row].Y);
            Vector2 right = new(banks[row].Z, banks[row].W);
            return ((left + right) / 2, Vector2.Distance(left, right) / 2);
        }
    }

    /// <summary>
    /// The surface of the nearest river, as a plane through the part of it that is closest to a position. X is the plane's height at
    /// the position, relative to it, Y and Z are the slopes along x and z, and W is 1. All are 0 if no river is near.
    /// </summary>
    internal static Vector4 RiverNear(Vector3 place)
    {
        (Vector4 plane, float nearest) = (default, Beside);
        foreach (WaterSurface water in all)
            for (int i = 0; i + 1 < water.banks.Length; i++)
            {
                (Vector4 from, Vector4 to) = (water.banks[i], water.banks[i + 1]);
                Vector2 start = new Vector2(from.X + from.Z, from.Y + from.W) / 2;
                Vector2 way = new Vector2(to.X + to.Z, to.Y + to.W) / 2 - start;
                Vector2 off = new Vector2(place.X, place.Z) - start;
                float length = MathF.Max(way.LengthSquared(), 0.01f);
                float part = Maths.Clamp01(Vector2.Dot(off, way) / length);
                float width = Vector2.Distance(new(from.X, from.Y), new(from.Z, from.W));
                float far = Vector2.Distance(off, way * part) - width / 2;
                // Nothing lies beside a waterfall at its height.
                if (far >= nearest || water.rows[i].Y > 0)
                    continue;
                nearest = far;
                float fall = water.flow[i + 1].X - water.flow[i].X;
                Vector2 slope = way * (fall / length);
                float height = water.flow[i].X + fall * part + Vector2.Dot(slope, off - way * part);
                plane = new Vector4(height - place.Y, slope.X, slope.Y, 1);
            }
        return plane;
    }

    /// <summary>
    /// Whether a place lies at the edge of a puddle, hardly higher than its water. Large waters don't count: in a swamp all
    /// ground is that low, and wheels throw up its mud.
    /// </summary>
    public static bool IsShore(Vector3 place)
    {
        const float Soaked = 0.25f;
        const float LargestPuddle = 60;
        foreach (WaterSurface water in all)
        {
            if (water.banks.Length > 0 || water.Size.X > LargestPuddle)
                continue;
            if (MathF.Abs(place.Y - water.Position.Y) > Soaked)
                continue;
            Vector3 off = water.Object.InverseTransformPoint(place);
            if (MathF.Abs(off.X) < water.Size.X / 2 && MathF.Abs(off.Z) < water.Size.Y / 2)
                return true;
        }
        return false;
    }

    static void FollowSubject()
    {
        Vector3? now = Renderer.Subject?.Middle;
        if (now is { } here && subjectWas is { } before && Clock.Delta > 0)
        {
            Vector3 speed = (here - before) / Clock.Delta;
            // Above 60 m/s, the vehicle wasn't driven but moved to another place by the game.
            if (speed.Length() < 60)
                subjectPace = Vector2.Lerp(subjectPace, new Vector2(speed.X, speed.Z), 0.2f);
        }
        subjectWas = now;
    }

    /// <summary>
    /// Height of the water that mirrors a vehicle in the player's view; far below everything if none does.
    /// </summary>
    internal static float MirroringLevel { get; private set; } = Nowhere;
    const float Nowhere = -1000;

    /// <summary>Collects the water surfaces that may be visible.</summary>
    internal static void Gather(View view)
    {
        if (view.IsMain)
        {
            FollowSubject();
            MirroringLevel = Nowhere;
        }
        seen.Clear();
        foreach (WaterSurface water in all)
        {
            water.place = water.Object.ToWorld;
            if (
                (view.LayerMask >> water.Object.Layer & 1) != 0
                && view.Sees(water.place.Translation, water.Size.Length() / 2)
            )
                seen.Add(water);
        }
    }

    /// <summary>Finds the visible parts of all water. It may run on another thread.</summary>
    internal static void Choose(View view)
    {
        for (int i = seen.Count - 1; i >= 0; i--)
            if (!seen[i].ChooseSquares(view))
                seen.RemoveAt(i);
    }

    /// <summary>
    /// Draws the mirror image of the scene for all water. It is taken from the last frame ("before"); without one there is
    /// none. The present frame isn't complete yet, and waiting for it would stop all threads that draw it.
    /// </summary>
    internal static void Begin(View view, SceneTarget? before, in Matrix4x4 toBefore)
    {
        isMirrored = false;
        if (seen.Count == 0 || before is null || !Renderer.Reflections)
            return;
        Gpu.Gl.Disable(EnableCap.CullFace);
        DrawMirror(view, before, toBefore);
        isMirrored = true;
    }

    /// <summary>Whether the mirror image for the water's reflections has already been drawn in this frame.</summary>
    static bool isMirrored;

    internal static void DrawAll(View view, SceneTarget scene)
    {
        if (seen.Count == 0)
            return;
        Gpu.Gl.Disable(EnableCap.CullFace);
        Gpu.Blend(true);
        Gpu.Gl.DepthMask(false);
        Draw("fall", Leaping);
        bool mirrors = view.IsMain && Renderer.Reflections;
        if (mirrors)
        {
            if (!isMirrored)
            {
                DrawMirror(view, scene, view.ToSamples);
                scene.Face();
                Gpu.Blend(true);
                Gpu.Gl.DepthMask(false);
            }
            texel = new Vector2(1f / scene.Width, 1f / scene.Height);
            Gpu.Bind(ShaderProgram.Unit("uPicture"), mirror!.Picture);
            Gpu.Gl.BeginQuery(QueryTarget.AnySamplesPassed, queries[asked++ % queries.Length]);
        }
        Draw("water", mirrors ? Leafy | Mirroring : Leafy);
        if (mirrors)
            Gpu.Gl.EndQuery(QueryTarget.AnySamplesPassed);
        Gpu.Gl.DepthMask(true);
        Gpu.Gl.Enable(EnableCap.CullFace);
        Gpu.Blend(false);
    }

    /// <summary>
    /// Occlusion queries, which ask the graphics card whether a frame shows any water. If the query of the frame before last
    /// found none, the card itself skips the mirror image. The game never reads the answer: a software renderer would first
    /// have to finish all its work.
    /// </summary>
    static readonly uint[] queries = new uint[3];
    static int queryLife;
    static int asked;

    /// <summary>
    /// Draws the mirror image from a finished frame, at a fraction of its size. This is expensive, so the graphics card skips
    /// it while hills and woods hide all water; the first frames that show a corner of a pond can do without.
    /// </summary>
    static void DrawMirror(View view, SceneTarget scene, in Matrix4x4 toScene)
    {
        if (queryLife != Gpu.Life)
        {
            (queryLife, asked) = (Gpu.Life, 0);
            Gpu.Gl.GenQueries(queries);
        }
        int part =
            Renderer.IsStill ? 1
            : Renderer.SoftShadows ? 2
            : 4;
        (int width, int height) = (scene.Width / part + 1, scene.Height / part + 1);
        bool fresh = mirror is not { } old || !old.Fits(width, height);
        if (fresh)
            mirror = new SceneTarget(width, height);
        mirror!.Face();
        bool asks = !fresh && asked > 1;
        if (asks)
            Gpu.Gl.BeginConditionalRender(
                queries[(asked - 2) % queries.Length],
                ConditionalRenderMode.Wait
            );
        Gpu.Blend(false);
        Gpu.Gl.DepthMask(true);
        Gpu.Gl.Clear(ClearBufferMask.DepthBufferBit);
        Gpu.Bind(ShaderProgram.Unit("uPicture"), scene.Picture);
        Gpu.Bind(ShaderProgram.Unit("uDepth"), scene.Depth);
        if (Surroundings.CubeToBind is { } cube)
            Gpu.Bind(
                ShaderProgram.Unit("uCube"),
                TextureBuffer.Of(cube),
                TextureTarget.TextureCubeMap
            );
        range = new Vector2(view.Near, view.Far);
        toPicture = toScene;
        (DrawingGroup Group, float Level)? mirrored = Gpu.IsSoftware
            ? null
            : DrawingGroup.FindMirrored(view);
        toVehicle = mirrored is { } found ? FromPicture(toScene) * found.Group.ToBox() : nowhere;
        MirroringLevel = mirrored?.Level ?? Nowhere;
        Draw("mirror", Renderer.IsStill ? Still : 0);
        if (mirrored is var (vehicle, level))
        {
            // The water's own depths lie before everything that it mirrors.
            Gpu.Gl.Clear(ClearBufferMask.DepthBufferBit);
            vehicle.DrawMirrored(view, level);
            Gpu.Gl.Disable(EnableCap.CullFace);
        }
        if (asks)
            Gpu.Gl.EndConditionalRender();
    }

    /// <summary>
    /// Maps a place in the scene's picture and its depth, each from 0 to 1, to the world.
    /// </summary>
    static Matrix4x4 FromPicture(in Matrix4x4 toScene)
    {
        Matrix4x4.Invert(toScene, out Matrix4x4 toWorld);
        return Matrix4x4.CreateScale(2) * Matrix4x4.CreateTranslation(-Vector3.One) * toWorld;
    }

    static Matrix4x4 toPicture;

    /// <summary>Maps every place to one outside of the box to which <see cref="toVehicle"/> maps.</summary>
    static readonly Matrix4x4 nowhere = new(0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 2, 2, 2, 1);

    /// <summary>
    /// Maps places in the scene's picture to the box round the vehicle whose mirror image is drawn by itself: from -1 to 1 in
    /// each direction.
    /// </summary>
    static Matrix4x4 toVehicle = nowhere;
    static Vector2 range;
    static Vector2 texel;

    /// <summary>
    /// Flags for optional features of the water shader: flowing water (Running), floating leaves (Leafy), a mirror image
    /// (Mirroring), waterfalls (Leaping), and a more exact mirror image for high-quality screenshots (Still).
    /// </summary>
    const int Running = 1,
        Leafy = 2,
        Mirroring = 4,
        Leaping = 8,
        Still = 16;

    static readonly string[] switches =
    [
        .. Enumerable
            .Range(0, 32)
            .Select(static i =>
                ((i & Running) != 0 ? "RIVER " : "")
                + ((i & Leafy) != 0 ? "LEAVES " : "")
                + ((i & Mirroring) != 0 ? "MIRROR " : "")
                + ((i & Leaping) != 0 ? "FALLS" : "")
                + ((i & Still) != 0 ? "STILL" : "")
            ),
    ];

    /// <summary>
    /// Draws all visible water with a shader. "asked" holds the flags of the optional features to draw, such as <see
    /// cref="Leafy"/> for floating leaves.
    /// </summary>
    static void Draw(string shader, int asked)
    {
        int last = -1;
        ShaderProgram? program = null;
        Gpu.Gl.BindVertexArray(Gpu.NoVertices);
        foreach (WaterSurface water in seen)
        {
            if ((asked & Leaping) != 0 && !water.falls)
                continue;
            int kind =
                (asked & ~(water.Leaves > 0 ? 0 : Leafy)) | (water.banks.Length > 0 ? Running : 0);
            if (kind != last)
            {
                program = ShaderProgram.Get(
                    "water",
                    shader,
                    switches[kind],
                    Renderer.Switches(false)
                );
                last = kind;
                if (!program.Use())
                    program = null;
                program?.Set("uCubeShare", Surroundings.Cube is null ? 0 : 1);
                program?.Set("uToPicture", toPicture);
                program?.Set("uToVehicle", toVehicle);
                program?.Set("uRange", range);
                program?.Set("uPace", subjectPace);
                program?.Set("uTexel", texel);
            }
            if (program is not null)
                water.Draw(program);
        }
    }

    /// <summary>
    /// Number of squares along each edge of a lake at full detail; distant squares are drawn combined into larger tiles. Even
    /// a small lake has several, because fog is only calculated at the squares' corners and differs across the lake.
    /// </summary>
    int Steps
    {
        get
        {
            int steps = Math.Clamp((int)(Size.Length() / SquareSize), 2, MostSquares);
            return steps < FewSteps ? steps : (steps + Widest - 1) & -Widest;
        }
    }

    /// <summary>
    /// Finds the visible squares of this water; false if there are none. A river is always drawn whole, with four squares
    /// from bank to bank.
    /// </summary>
    bool ChooseSquares(View view)
    {
        squares.Clear();
        starts.Clear();
        counts.Clear();
        corners = 0;
        int steps = Steps;
        if (banks.Length > 0 || steps < FewSteps)
            AddRun(0, banks.Length > 0 ? (banks.Length - 1) * 4 : steps * steps);
        else
        {
            for (int i = 0; i < steps / Widest * (steps / Widest); i++)
                Choose(view, WidestLevel, i % (steps / Widest), i / (steps / Widest));
            squares.Sort();
            for (int first = 0, end = 1; end <= squares.Count; end++)
                if (end == squares.Count || squares[end] != squares[end - 1] + 1)
                {
                    AddRun(squares[first], end - first);
                    first = end;
                }
        }
        return corners > 0;
    }

    void AddRun(int first, int count)
    {
        starts.Add(first * 6);
        counts.Add((uint)count * 6);
        corners += count * 6;
    }

    /// <summary>Adds a square if it is visible and not below the land. A near one is divided into smaller squares.</summary>
    void Choose(View view, int level, int column, int row)
    {
        int steps = Steps >> level;
        Vector2 size = Size / steps;
        Vector2 at = new Vector2(column + 0.5f, row + 0.5f) * size - Size / 2;
        Vector3 middle = Vector3.Transform(new Vector3(at.X, 0, at.Y), place);
        float reach = size.Length() / 2;
        if (
            !view.Sees(middle, reach)
            || view.Horizon.Hides(middle, middle.Y, reach)
            || TerrainRenderer.Current?.IsAbove(middle, reach, view.Eye) == true
        )
            return;
        if (level == 0 || Vector3.Distance(middle, view.Eye) > reach * FarAway)
            squares.Add(level << LevelBits | row * steps + column);
        else
            for (int i = 0; i < 4; i++)
                Choose(view, level - 1, column * 2 + (i & 1), row * 2 + (i >> 1));
    }

    void Draw(ShaderProgram program)
    {
        bool river = banks.Length > 0;
        if (river)
        {
            program.Set("uBanks", banks);
            program.Set("uFlow", flow);
            program.Set("uRows", rows);
        }
        else
        {
            program.Set("uPlace", place);
            program.Set("uSize", Size);
            program.Set("uSteps", (float)Steps);
            program.Set("uBrim", Size.Length() < Pool ? 0.5f : 1000);
        }
        program.Set("uShallow", Light(Shallow, Clarity));
        program.Set("uDeep", Light(Deep, Waves));
        program.Set("uLeaves", Leaves);
        Gpu.Gl.MultiDrawArrays(
            PrimitiveType.Triangles,
            CollectionsMarshal.AsSpan(starts),
            CollectionsMarshal.AsSpan(counts),
            (uint)starts.Count
        );
        Renderer.Count(corners / 3);
    }

    static Vector4 Light(Color c, float more) => new(c.R * c.R, c.G * c.G, c.B * c.B, more);
}
