using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;
using Piece = Vostrane.Engine.PieceBuffer.Piece;

namespace Vostrane.Engine;

/// <summary>
/// Drawing of scattered copies ("pieces") of a model. They are sorted into squares of ground, so that most squares are
/// skipped or drawn whole.
/// </summary>
public sealed partial class Scatter
{
    const float SquareSize = 40;

    /// <summary>
    /// Apparent size from which a copy is drawn with its most detailed mesh, as a fraction of half the frame's height. From
    /// MiddleSize on it is drawn with the middle mesh, and below LeastSize not at all.
    /// </summary>
    const float NearSize = 0.42f;
    const float MiddleSize = 0.15f;

    /// <summary>
    /// The same as <see cref="NearSize"/> for trees on a graphics card. Their near meshes have thousands of triangles, and the
    /// flat images that replace them are sharp.
    /// </summary>
    const float NearTreeSize = 0.72f;

    /// <summary>
    /// The most trees of a kind that are drawn with their near mesh on a graphics card. In a grove the next ones stand behind
    /// these, where a flat image is enough.
    /// </summary>
    const int MostWhole = 12;
    const float LeastSize = 0.0145f;

    /// <summary>
    /// The same as <see cref="LeastSize"/> for people, parked vehicles, bushes and other small copies in reflections.
    /// </summary>
    const float LeastInReflections = 0.08f;

    /// <summary>
    /// Radius in metres below which copies count as small in reflections. Woods would have gaps there if whole trees did.
    /// </summary>
    const float Small = 8;
    const float SmallPlant = 2;

    /// <summary>
    /// Distance in metres up to which all trees of a wood are drawn. Twice as far away only every other one is, but wider.
    /// </summary>
    const float FullWood = 150;

    /// <summary>The number of trees of one kind in a square from which it counts as a wood, where missing trees don't show.</summary>
    const int Wood = 8;

    /// <summary>Width of the narrowest trees relative to their mesh. Widths vary, so that no two trees look quite alike.</summary>
    const float Slenderest = 0.78f;

    /// <summary>
    /// Decides which plants aren't drawn because they would hide the player's vehicle; null for rocks and low
    /// plants.
    /// </summary>
    [NotCopied]
    ClearSight? clearSight;

    /// <summary>Height in metres below which plants never hide the player's vehicle.</summary>
    const float Low = 1;

    readonly record struct Square(Vector3 Centre, float Radius, int First, int Count);

    [NotCopied]
    readonly PieceBuffer[] seen = [new(), new(), new()];

    /// <summary>
    /// One mesh that combines all copies at their lowest level of detail. The ranges of it that are visible are in <see
    /// cref="runs"/>.
    /// </summary>
    [NotCopied]
    StandingPieces? standing;

    [NotCopied]
    int standingLife;

    [NotCopied]
    readonly List<(int First, int Count)> runs = [];

    /// <summary>
    /// Indices of the visible copies for each distance band. A software renderer uses these instead of ranges, as choosing
    /// copies costs less than drawing too many.
    /// </summary>
    [NotCopied]
    readonly List<int>[] chosen =
    [
        [],
        [],
    ];

    /// <summary>For each distance band, where the indices of its visible triangles begin in the shared index buffer.</summary>
    [NotCopied]
    readonly int[] pickedFirst = new int[2];

    [NotCopied]
    readonly int[] pickedCount = new int[2];

    static readonly List<int> picked = [];

    /// <summary>
    /// Indices of the triangles that cast shadows. They have a list of their own, as another thread fills <see
    /// cref="picked"/> meanwhile.
    /// </summary>
    static readonly List<int> pickedCasters = [];

    [NotCopied]
    float farthest;

    /// <summary>Whether lamps light any of the near, middle and far copies.</summary>
    [NotCopied]
    readonly bool[] isLit = new bool[3];

    [NotCopied]
    readonly PieceBuffer shading = new();

    /// <summary>
    /// The number of vertices from which a far mesh isn't combined into one mesh for all copies, as that would take too much
    /// memory.
    /// </summary>
    const int ManyCorners = 36;

    /// <summary>
    /// Far copies whose mesh has too many vertices for a combined mesh of all copies. They are drawn by instancing instead,
    /// up to the distance from which <see cref="speck"/> is used.
    /// </summary>
    [NotCopied]
    readonly PieceBuffer placed = new();

    /// <summary>
    /// An even simpler mesh for far copies whose own mesh has too many vertices to be combined. It is used still farther
    /// away, in the second distance band. Null if there is none.
    /// </summary>
    [NotCopied]
    Mesh? speck;

    /// <summary>
    /// Models whose middle mesh has more than this many times the vertices of their far mesh have each copy's distance
    /// checked, not that of a whole square of ground. Such models, people for example, become flat cut-outs very near the
    /// camera.
    /// </summary>
    const int ManyTimes = 100;

    /// <summary>
    /// Models that become flat cut-outs, such as people, keep their details as long as if their radius in metres was at least
    /// this.
    /// </summary>
    const float LeastCutOut = 1.7f;

    /// <summary>The apparent size below which a copy is drawn with its simplest mesh.</summary>
    const float SpeckSize = 0.036f;

    [NotCopied]
    Piece[] sorted = [];

    /// <summary>
    /// Order in which a wood's trees disappear with distance: those with the highest values first. 0 for other plants.
    /// </summary>
    [NotCopied]
    float[] ranks = [];

    [NotCopied]
    readonly Outline[] outlines = new Outline[3];

    /// <summary>The frame in which each copy was last visible, as counted by <see cref="Foreground"/>.</summary>
    [NotCopied]
    int[] seenIn = [];

    /// <summary>The index of each copy in the sorted array, by its index in the original list.</summary>
    [NotCopied]
    int[] places = [];

    [NotCopied]
    readonly List<Square> squares = [];

    [NotCopied]
    ScatterPiece[]? arranged;

    [NotCopied]
    bool isSeen;

    /// <summary>
    /// For each level of detail, whether a graphics card draws it from the <see cref="MeshPool"/>. Houses are: few of a kind are in
    /// sight, and each has many materials that other houses have, too.
    /// </summary>
    [NotCopied]
    readonly bool[] isPooled = new bool[3];

    /// <summary>The visible copies that are drawn from the mesh pool, with their level of detail.</summary>
    [NotCopied]
    readonly List<(int Piece, int Detail)> pooled = [];

    /// <summary>
    /// For each level of detail, whether <see cref="PrepareSifting"/> was called for this frame. Only then may another thread
    /// search the copies' meshes for visible triangles.
    /// </summary>
    [NotCopied]
    readonly bool[] isSiftable = new bool[3];

    /// <summary>Hides or shows a single copy, for example while a movable object replaces it.</summary>
    public void SetShown(int piece, bool shown)
    {
        Arrange();
        int at = places[piece];
        sorted[at].Scale = shown ? pieces[piece].Scale : 0;
        standing?.Change(at, sorted[at], ranks[at]);
        TerrainRenderer.Current?.Light.Change(pieces[piece].Position);
    }

    /// <summary>
    /// Sorts the copies by their position on the ground, if that isn't done yet: before the first frame, or before a drive.
    /// </summary>
    public void Arrange()
    {
        if (ReferenceEquals(arranged, pieces))
            return;
        arranged = pieces;
        standing = null;
        if (Gpu.IsReady)
        {
            MiddleMesh = CardOutline.Cut(MiddleMesh, LookAt(MiddleSlots, 0).Picture);
            FarMesh = CardOutline.Cut(FarMesh, LookAt(FarSlots, 0).Picture);
        }
        Mesh? far = MeshAt(2, out _);
        bool isPlain = far is not null && LookAt(FarSlots, 0).When == SurfaceLook.Pass.Solid;
        speck = !isPlain || IsWritten(far!) ? null : SpeckMeshes.Of(far!);
        if (speck is not null && !IsWritten(speck))
            speck = null;
        for (int detail = 0; detail < outlines.Length; detail++)
            outlines[detail] = Outline.Of(MeshAt(detail, out _));
        squares.Clear();
        int[] order = new int[pieces.Length];
        long[] keys = new long[pieces.Length];
        for (int i = 0; i < order.Length; i++)
        {
            order[i] = i;
            Vector3 p = pieces[i].Position / SquareSize;
            // Within a square, copies are sorted by heading, which is as good as random: if only the first ones are drawn,
            // they still fill the square evenly.
            keys[i] =
                ((long)MathF.Floor(p.Z) << 40)
                + ((long)MathF.Floor(p.X) << 20)
                + (long)(Angles.Wrap(pieces[i].Heading) * 1000);
        }
        Array.Sort(keys, order);
        sorted = new Piece[pieces.Length];
        places = new int[pieces.Length];
        ranks = new float[pieces.Length];
        seenIn = new int[pieces.Length];
        float radius = Mesh?.Bounds.Size.Length() / 2 ?? 1;
        clearSight =
            Mesh is { } whole
            && whole.Bounds.Max.Y > Low
            && Materials is [{ } leaves, ..]
            && leaves.Shader.StartsWith("Foliage")
                ? new ClearSight(whole)
                : null;
        bool isTree = StandingPieces.IsCard(FarMesh) && Mesh?.Bounds.Size.Y > 4;
        for (int first = 0; first < order.Length; )
        {
            int end = first;
            Bounds box = Bounds.Empty;
            float largest = 0;
            for (; end < order.Length && keys[end] >> 20 == keys[first] >> 20; end++)
            {
                ScatterPiece from = pieces[order[end]];
                places[order[end]] = end;
                box.Include(from.Position);
                largest = MathF.Max(largest, from.Scale);
                (float sin, float cos) = MathF.SinCos(from.Heading * Angles.ToRadians);
                // Copies differ a little in colour. The difference depends on their position, so it is the same each time.
                float chance =
                    MathF.Abs(
                        MathF.Sin(from.Position.X * 12.9898f + from.Position.Z * 78.233f)
                            * 43758.547f
                    ) % 1;
                float warm =
                    MathF.Abs(
                        MathF.Sin(from.Position.X * 39.346f + from.Position.Z * 11.135f) * 24634.63f
                    ) % 1;
                float slender = isTree ? Slenderest + (1 - Slenderest) * (chance * 7 % 1) : 1;
                sorted[end] = new Piece
                {
                    Place = from.Position,
                    Scale = from.Scale,
                    Turn = new Vector2(cos, sin) * slender,
                    Tint = Piece.Pack(
                        new Vector3(
                            0.82f + chance * 0.3f + warm * 0.14f,
                            0.86f + chance * 0.28f,
                            0.84f + chance * 0.3f - warm * 0.08f
                        )
                    ),
                    Phase = chance * 6.3f,
                };
            }
            if (end - first >= Wood && isTree)
                for (int i = first; i < end; i++)
                    ranks[i] = (i - first + 1f) / (end - first);
            squares.Add(
                new Square(
                    box.Centre,
                    box.Size.Length() / 2 + radius * largest * 2,
                    first,
                    end - first
                )
            );
            first = end;
        }
    }

    Mesh? MeshAt(int detail, out int[]? slots)
    {
        slots = null;
        Mesh? mesh = Mesh;
        if (detail > 0 && MiddleMesh is not null)
            (mesh, slots) = (MiddleMesh, MiddleSlots);
        if (detail > 1 && FarMesh is not null)
            (mesh, slots) = (FarMesh, FarSlots);
        return ReferenceEquals(mesh, MeshRenderer.Nothing) ? null : mesh;
    }

    static bool IsWritten(Mesh farMesh) => farMesh.Count < ManyCorners;

    /// <summary>
    /// The mesh whose copies are combined into one large mesh for a distance band (0 is the nearer band); null if the copies
    /// in this band are drawn one by one.
    /// </summary>
    Mesh? WrittenAt(int band) =>
        MeshAt(2, out _) is not { Count: > 0 } far ? null
        : IsWritten(far) ? far
        : band == 1 ? speck
        : null;

    void ChoosePieces(View view)
    {
        foreach (PieceBuffer list in seen)
            list.Clear();
        runs.Clear();
        foreach (List<int> band in chosen)
            band.Clear();
        Array.Clear(isLit);
        pooled.Clear();
        if (Mesh is null || pieces.Length == 0)
            return;
        Bounds bounds = Mesh.Bounds;
        float radius = bounds.Size.Length() / 2;
        float middle = bounds.Centre.Y;
        float slope = view.Slope > 0 ? view.Slope : 1;
        float unit = radius / slope * Renderer.DetailBias;
        float least = Distance > 0 ? Distance : unit / LeastSize;
        if (view.IsReflection && radius < (StandingPieces.IsCard(FarMesh) ? SmallPlant : Small))
            least = MathF.Min(least, unit / LeastInReflections);
        // Distance up to which copies with many triangles are drawn: the layer's drawing distance limits it. Far trees are
        // drawn beyond that, because each is just a flat image with hardly any triangles, and without them far hills would
        // look bald.
        float detailed = MathF.Min(least, view.Distances[Object.Layer]);
        if (radius < 2 || FarMesh is not { Count: < 20 })
            least = detailed;
        // Only copies with a single material can be combined into one mesh for the distance; the positions of others are sent
        // anew in each frame.
        bool isPlain = MeshAt(2, out _) is not { Parts.Length: > 1 };
        // People become flat cut-outs at so short a distance that each copy has to be checked on its own: a square of ground
        // with all its copies is larger than that distance.
        bool isEach =
            isPlain
            && FarMesh is { Count: > 4 } cutOut
            && MiddleMesh?.Count > ManyTimes * cutOut.Count;
        float middleReach =
            (isEach ? unit * MathF.Max(LeastCutOut / radius, 1) : unit)
            / (MiddleSize * view.Coarseness);
        bool isCard = StandingPieces.IsCard(MiddleMesh);
        Vector3 steps = new(
            unit / ((isCard && !Gpu.IsSoftware ? NearTreeSize : NearSize) * view.Coarseness),
            isPlain ? MathF.Min(middleReach, detailed) : least,
            least
        );
        bool isWritten = MeshAt(2, out _) is not { } farMesh || IsWritten(farMesh);
        bool mayHide = clearSight?.Begin(view) == true;
        foreach (Square square in squares)
        {
            float way = Vector3.Distance(square.Centre, view.Eye);
            if (way - square.Radius > steps.Z || !view.Sees(square.Centre, square.Radius))
                continue;
            Span<Piece> here = sorted.AsSpan(square.First, square.Count);
            bool lit = Renderer.IsLit(square.Centre, square.Radius);
            if (way - (isEach ? square.Radius : 0) > steps.Y)
            {
                isLit[2] |= lit;
                float nearest = MathF.Max(way - square.Radius, FullWood);
                int shown =
                    ranks[square.First] > 0
                        ? Math.Min(
                            (int)(square.Count * 1.125f * FullWood / nearest) + 1,
                            square.Count
                        )
                        : square.Count;
                if (Gpu.IsSoftware || !isWritten)
                {
                    float fine =
                        isWritten || speck is null ? float.PositiveInfinity : unit / SpeckSize;
                    ChooseFar(view, square.First, shown, least, fine);
                    continue;
                }
                if (runs.Count > 0 && runs[^1] is var run && run.First + run.Count == square.First)
                    runs[^1] = (run.First, run.Count + shown);
                else
                    runs.Add((square.First, shown));
                continue;
            }
            for (int i = 0; i < here.Length; i++)
            {
                ref Piece piece = ref here[i];
                float far = Vector3.Distance(piece.Place, view.Eye);
                if (
                    far > steps.Z
                    || piece.Scale == 0
                    || !view.Sees(
                        piece.Place with
                        {
                            Y = piece.Place.Y + middle * piece.Scale,
                        },
                        radius * piece.Scale
                    )
                )
                    continue;
                if (isEach && far > steps.Y)
                {
                    isLit[2] |= lit;
                    if (Gpu.IsSoftware || !isWritten)
                        ChooseFar(view, square.First + i, 1, least, float.PositiveInfinity);
                    else
                        runs.Add((square.First + i, 1));
                    continue;
                }
                int detail =
                    far < steps.X ? 0
                    : isPlain || far < middleReach ? 1
                    : 2;
                if (!MayShow(view, square.First + i, outlines[detail]))
                    continue;
                isLit[detail] |= lit && Renderer.IsLit(piece.Place, radius * piece.Scale * 2);
                if (isPooled[detail])
                {
                    pooled.Add((square.First + i, detail));
                    continue;
                }
                if (mayHide && clearSight!.Hides(square.First + i, piece.Place, piece.Scale))
                    continue;
                bool turns = detail == 1 && isCard;
                seen[detail]
                    .Add(
                        turns
                            ? piece with
                            {
                                Turn = Facing(view.Eye - piece.Place) * piece.Across,
                            }
                            : piece
                    );
            }
        }
        farthest = least;
        // Sort the copies so that the nearest are drawn first. Pixels of farther copies that lie behind them are then skipped
        // by the depth test.
        foreach (PieceBuffer list in seen)
            list.Sort(view.Eye);
        if (isCard && !Gpu.IsSoftware && !Renderer.IsStill)
            foreach (Piece tree in seen[0].Cut(MostWhole))
            {
                seen[1].Add(tree with { Turn = Facing(view.Eye - tree.Place) * tree.Across });
                isLit[1] |= isLit[0];
            }
    }

    /// <summary>Chooses the far copies to draw. Skips those outside the frame, behind a hill, or thinned out with distance.</summary>
    void ChooseFar(View view, int first, int count, float most, float fine)
    {
        Bounds bounds = Mesh!.Bounds;
        float radius = bounds.Size.Length() / 2;
        for (int i = first; i < first + count; i++)
        {
            ref Piece piece = ref sorted[i];
            float far = Vector3.Distance(piece.Place, view.Eye);
            // The fraction of a wood's trees that are still drawn at this distance, by the same formula as in the shader. The
            // comparison below has a margin, because the shader knows the trees' ranks (the order in which they disappear)
            // with less precision.
            float all = ranks[i] > 0 ? MathF.Min(FullWood / far, 1) : 1;
            if (piece.Scale == 0 || far > most || all * 1.125f < ranks[i] - 0.01f)
                continue;
            float size = radius * piece.Scale / MathF.Sqrt(all);
            float top = piece.Place.Y + bounds.Max.Y * piece.Scale;
            Vector3 middle = piece.Place with { Y = piece.Place.Y + bounds.Centre.Y * piece.Scale };
            if (!view.Sees(middle, size * 1.2f) || view.Horizon.Hides(piece.Place, top, size))
                continue;
            if (MayShow(view, i, outlines[2], 1 / MathF.Sqrt(all)))
                chosen[far > fine * piece.Scale ? 1 : 0].Add(i);
        }
    }

    /// <summary>The outline of a mesh in metres: its height, and half its width at its foot and at its top.</summary>
    readonly record struct Outline(float Height, float Foot, float Top)
    {
        public static Outline Of(Mesh? mesh)
        {
            if (mesh is null)
                return default;
            Bounds box = mesh.Bounds;
            float reach = new Vector2(box.Size.X, box.Size.Z).Length() / 2;
            if (!StandingPieces.IsCard(mesh))
                return new Outline(box.Max.Y, reach, reach);
            float foot = 0;
            float top = 0;
            foreach (Vector3 p in mesh.Positions)
                if (p.Y > box.Centre.Y)
                    top = MathF.Max(top, MathF.Abs(p.X));
                else
                    foot = MathF.Max(foot, MathF.Abs(p.X));
            return new Outline(box.Max.Y, foot, top);
        }
    }

    /// <summary>
    /// Whether any part of a copy may be visible behind the objects in front of it. <c>wider</c> is a factor on its width, as
    /// far trees are drawn wider.
    /// </summary>
    bool MayShow(View view, int at, in Outline outline, float wider = 1)
    {
        ref Piece piece = ref sorted[at];
        return view.Foreground.MayShow(
            piece.Place,
            outline.Height * piece.Scale,
            outline.Foot * piece.Scale * wider,
            outline.Top * piece.Scale * wider,
            ref seenIn[at]
        );
    }

    /// <summary>
    /// Cosine and sine of the heading that turns a flat copy to face in the given direction, such as towards the camera.
    /// </summary>
    static Vector2 Facing(Vector3 way)
    {
        Vector3 flat = Maths.Normal(way with { Y = 0 });
        return flat == default ? Vector2.UnitX : new Vector2(flat.Z, flat.X);
    }

    /// <summary>
    /// Prepares all scattered models for <see cref="Choose(View)"/>, which finds their visible copies on another thread:
    /// sorts new copies, and creates what only the main thread may create.
    /// </summary>
    internal static void Gather(View view)
    {
        foreach (Scatter scatter in all)
        {
            scatter.isSeen = (view.LayerMask >> scatter.Object.Layer & 1) != 0;
            if (!scatter.isSeen || scatter.Mesh is null || scatter.pieces.Length == 0)
                continue;
            scatter.Arrange();
            // Only prepare the levels of detail that were visible in the last frame: they probably are again. The meshes of
            // others may not be on the graphics card yet.
            for (int detail = 0; detail < 3; detail++)
            {
                if (scatter.isSiftable[detail] = scatter.seen[detail].Count > 0)
                    scatter.PrepareSifting(detail);
                scatter.isPooled[detail] = !Gpu.IsSoftware && scatter.IsBuilt(detail);
            }
        }
    }

    /// <summary>
    /// Whether the mesh for a level of detail is like a building's: it has several materials, and none of them has holes.
    /// </summary>
    bool IsBuilt(int detail)
    {
        if (MeshAt(detail, out int[]? slots) is not { Parts.Length: > 1 } mesh)
            return false;
        for (int part = 0; part < mesh.Parts.Length; part++)
            if (LookAt(slots, part).When != SurfaceLook.Pass.Solid)
                return false;
        return true;
    }

    /// <summary>Adds the visible copies that are drawn from the shared mesh pool, such as houses.</summary>
    internal static void AddPooled(MeshPool pool, List<Renderer.Item> items)
    {
        foreach (Scatter scatter in all)
            if (scatter.isSeen)
                foreach ((int piece, int detail) in scatter.pooled)
                    scatter.AddPooled(pool, items, piece, detail);
    }

    void AddPooled(MeshPool pool, List<Renderer.Item> items, int piece, int detail)
    {
        Mesh mesh = MeshAt(detail, out int[]? slots)!;
        Matrix4x4 place = sorted[piece].ToWorld;
        (int, int)[] parts = pool.Place(this, piece, mesh, place, sorted[piece].TintColour);
        for (int part = 0; part < parts.Length; part++)
        {
            SurfaceLook look = LookAt(slots, part);
            items.Add(
                new Renderer.Item(look.Key, 0, null, parts[part], look, place, null, isLit[detail])
            );
        }
    }

    /// <summary>
    /// Finds all visible copies and, for levels of detail whose data is prepared, their visible triangles. May run on another
    /// thread.
    /// </summary>
    internal static void Choose(View view)
    {
        picked.Clear();
        foreach (Scatter scatter in all)
        {
            if (!scatter.isSeen)
                continue;
            scatter.ChoosePieces(view);
            for (int detail = 0; detail < 3; detail++)
                if (scatter.isSiftable[detail])
                    scatter.Sift(scatter.seen[detail], detail, view);
        }
    }

    /// <summary>Draws the nearer copies of all models, those with the most detail first.</summary>
    internal static void DrawNear(View view)
    {
        foreach (Scatter scatter in all)
            for (int detail = 0; detail < 3; detail++)
                if (scatter.isSeen && !scatter.isSiftable[detail] && scatter.seen[detail].Count > 0)
                {
                    scatter.PrepareSifting(detail);
                    scatter.Sift(scatter.seen[detail], detail, view);
                }
        Send(picked);
        if (!Gpu.IsSoftware)
            TerrainRenderer.Current?.BindColours();
        for (int detail = 0; detail < 3; detail++)
            foreach (Scatter scatter in all)
                if (scatter.isSeen)
                    scatter.Draw(detail, false);
        // Leaves overlap many times, so only their depth is drawn first, and then only the visible ones are lit. A software
        // renderer with hard shadows lights them faster than it draws them twice.
        bool twice = !Gpu.IsSoftware || Renderer.SoftShadows;
        if (twice)
            DrawAllHoles();
        for (int detail = 0; detail < 3; detail++)
            foreach (Scatter scatter in all)
                if (scatter.isSeen)
                    scatter.Draw(detail, true);
        if (twice)
        {
            Gpu.Gl.DepthMask(true);
            Gpu.Gl.DepthFunc(DepthFunction.Lequal);
        }
        Gpu.Switch(EnableCap.CullFace, true);
    }

    /// <summary>Draws only the depth of leaves and other cut-outs. The next pass then colours just the visible pixels.</summary>
    static void DrawAllHoles()
    {
        Gpu.Gl.ColorMask(false, false, false, false);
        for (int detail = 0; detail < 3; detail++)
            foreach (Scatter scatter in all)
                if (scatter.isSeen)
                    scatter.DrawHoles(detail);
        Gpu.Gl.ColorMask(true, true, true, true);
        Gpu.Gl.DepthFunc(DepthFunction.Equal);
        Gpu.Gl.DepthMask(false);
    }

    /// <summary>Draws the farthest copies. They come after the ground and the nearer copies, which hide most of them.</summary>
    internal static void DrawFar(View view)
    {
        PickFar(view);
        for (int band = 0; band < 2; band++)
            foreach (Scatter scatter in all)
                if (
                    scatter.isSeen
                    && scatter.chosen[band].Count + (band == 0 ? scatter.runs.Count : 0) > 0
                )
                    scatter.DrawStanding(band);
        Gpu.Switch(EnableCap.CullFace, true);
    }

    /// <summary>
    /// Creates what <see cref="Sift"/> needs to find the visible triangles of the mesh for this level of detail. Sift may
    /// then run on another thread, because it only reads.
    /// </summary>
    void PrepareSifting(int detail)
    {
        if (!Gpu.IsSoftware || MeshAt(detail, out int[]? slots) is not { } mesh)
            return;
        MeshBuffer buffer = MeshBuffer.Of(mesh);
        buffer.SieveOf(mesh);
        for (int part = 0; part < buffer.Parts.Length; part++)
            LookAt(slots, part);
    }

    /// <summary>
    /// Finds the visible triangles of some copies for a software renderer. For shadows (<c>isSun</c>), both sides of each
    /// triangle count.
    /// </summary>
    void Sift(PieceBuffer list, int detail, View view, bool isSun = false)
    {
        if (!Gpu.IsSoftware || list.Count == 0 || MeshAt(detail, out int[]? slots) is not { } mesh)
            return;
        Span<bool> bothSides = stackalloc bool[mesh.Parts.Length];
        for (int part = 0; part < bothSides.Length; part++)
            bothSides[part] = isSun || LookAt(slots, part).DoubleSided;
        list.Sift(mesh, view, bothSides, isSun ? pickedCasters : picked);
    }

    /// <summary>Sends the indices of all visible triangles together, as drivers halt the game at each large upload.</summary>
    static void Send(List<int> corners)
    {
        if (corners.Count > 0)
            MeshBuffer.Pick(CollectionsMarshal.AsSpan(corners));
    }

    static void PickFar(View view)
    {
        picked.Clear();
        for (int band = 0; band < 2; band++)
            foreach (Scatter scatter in all)
                if (
                    scatter.isSeen
                    && scatter.chosen[band].Count > 0
                    && scatter.MeshAt(2, out _) is { Count: > 0 }
                )
                {
                    if (scatter.WrittenAt(band) is not { } mesh)
                    {
                        scatter.PlaceFar(scatter.chosen[band], view);
                        continue;
                    }
                    scatter.pickedFirst[band] = picked.Count;
                    scatter.PickStanding(scatter.Standing(mesh), scatter.chosen[band], view);
                    scatter.pickedCount[band] = picked.Count - scatter.pickedFirst[band];
                }
        Send(picked);
    }

    void PickStanding(StandingPieces from, List<int> which, View view)
    {
        MeshAt(2, out int[]? slots);
        if (LookAt(slots, 0).DoubleSided)
            from.Pick(which, picked);
        else
            from.PickFronts(which, sorted, view.Eye, picked);
    }

    StandingPieces Standing(Mesh mesh)
    {
        if (standing is not null && standingLife == Gpu.Life)
            return standing;
        standing = new StandingPieces(mesh, Gpu.IsSoftware);
        standing.Stand(sorted, ranks);
        standingLife = Gpu.Life;
        return standing;
    }

    /// <summary>
    /// Draws only the depth of all mesh parts whose textures have holes, such as leaves. Later passes needn't cut out the
    /// holes again.
    /// </summary>
    void DrawHoles(int detail)
    {
        PieceBuffer list = seen[detail];
        if (list.Count == 0 || MeshAt(detail, out int[]? slots) is not { } mesh)
            return;
        int parts = MeshBuffer.Of(mesh).Parts.Length;
        for (int part = 0; part < parts; part++)
        {
            SurfaceLook look = LookAt(slots, part);
            if (look.When != SurfaceLook.Pass.CutOut)
                continue;
            ShaderProgram program = ShaderProgram.Get("mesh", "shadow", "SCATTERED CUTOUT FOLIAGE");
            if (!program.Use())
                continue;
            look.Apply(program);
            Gpu.Switch(EnableCap.CullFace, !look.DoubleSided);
            list.Draw(part);
        }
    }

    /// <summary>Draws the mesh parts whose textures have holes, or those without holes.</summary>
    void Draw(int detail, bool holes)
    {
        PieceBuffer list = seen[detail];
        if (list.Count == 0 || MeshAt(detail, out int[]? slots) is not { } mesh)
            return;
        MeshBuffer buffer = MeshBuffer.Of(mesh);
        if (!holes)
            list.Send(buffer);
        for (int part = 0; part < buffer.Parts.Length; part++)
        {
            SurfaceLook look = LookAt(slots, part);
            if (look.When == SurfaceLook.Pass.CutOut != holes)
                continue;
            ShaderProgram program = look.Program(1, isLit[detail]);
            if (!program.Use())
                continue;
            look.Apply(program);
            Gpu.Switch(EnableCap.CullFace, !look.DoubleSided);
            list.Draw(part);
        }
    }

    void DrawStanding(int band)
    {
        if (MeshAt(2, out int[]? slots) is not { Count: > 0 } mesh)
            return;
        SurfaceLook look = LookAt(slots, 0);
        if (WrittenAt(band) is not { } written)
        {
            DrawPlaced(mesh, look);
            return;
        }
        StandingPieces pieces = Standing(written);
        ShaderProgram program = look.Program(StandingPieces.IsCard(mesh) ? 7 : 6, isLit[2]);
        if (!program.Use())
            return;
        look.Apply(program);
        program.Set("uSink", new Vector4(farthest, 1, Mesh!.Bounds.Size.Y * 1.5f, 0));
        program.Set("uFullWood", FullWood);
        Gpu.Switch(EnableCap.CullFace, !look.DoubleSided);
        if (chosen[band].Count > 0)
            pieces.DrawPicked(pickedFirst[band], pickedCount[band]);
        else
            pieces.Draw(runs);
    }

    void PlaceFar(List<int> which, View view)
    {
        placed.Clear();
        foreach (int i in which)
        {
            Piece piece = sorted[i];
            piece.Place.Y -= SunkBy(Vector3.Distance(piece.Place, view.Eye) / farthest);
            placed.Add(piece);
        }
        Sift(placed, 2, view);
    }

    void DrawPlaced(Mesh mesh, SurfaceLook look)
    {
        placed.Send(MeshBuffer.Of(mesh));
        ShaderProgram program = look.Program(1, isLit[2]);
        if (!program.Use())
            return;
        look.Apply(program);
        Gpu.Switch(EnableCap.CullFace, !look.DoubleSided);
        placed.Draw(0);
    }

    /// <summary>
    /// Copies sink into the ground with distance, so that they don't vanish suddenly. Returns by how many metres. The shader
    /// for combined meshes uses the same formula.
    /// </summary>
    /// <param name="share">The copy's distance, as a fraction of the one at which all copies are gone.</param>
    float SunkBy(float share)
    {
        float left = (1 - share) * (1.25f - share * 0.7f);
        return (1 - Maths.Clamp01(left * 8)) * Mesh!.Bounds.Size.Y * 1.5f;
    }

    SurfaceLook LookAt(int[]? slots, int part)
    {
        int slot = slots is not null && part < slots.Length ? slots[part] : part;
        return SurfaceLook.Of(slot < Materials.Count ? Materials[slot] : null);
    }

    /// <summary>
    /// Value for the parameter "cascade" that stands for the shadows of fixed objects, which are drawn once and then kept.
    /// </summary>
    internal const int Baked = 3;

    /// <summary>Draws the copies that cast shadows into one of the shadow maps.</summary>
    internal static void DrawCasters(View sun, int cascade)
    {
        pickedCasters.Clear();
        foreach (Scatter scatter in all)
            scatter.ChooseCasters(sun, cascade);
        Send(pickedCasters);
        foreach (Scatter scatter in all)
            if (scatter.shading.Count > 0)
                scatter.DrawCasters(cascade);
    }

    void ChooseCasters(View sun, int cascade)
    {
        shading.Clear();
        if (Mesh is null || !CastShadows || pieces.Length == 0)
            return;
        Bounds bounds = Mesh.Bounds;
        float radius = bounds.Size.Length() / 2;
        if (radius < (cascade == Baked ? 0.4f : 0.5f + cascade * 0.7f))
            return;
        Arrange();
        bool flat = CastsFlat;
        Vector2 facing = Facing(sun.Ahead);
        foreach (Square square in squares)
        {
            if (!sun.Sees(square.Centre, square.Radius))
                continue;
            foreach (ref Piece piece in sorted.AsSpan(square.First, square.Count))
                if (
                    piece.Scale > 0
                    && sun.Sees(
                        piece.Place with
                        {
                            Y = piece.Place.Y + bounds.Centre.Y * piece.Scale,
                        },
                        radius * piece.Scale
                    )
                )
                    shading.Add(flat ? piece with { Turn = facing } : piece);
        }
        Sift(shading, DetailOfShadow(cascade), sun, true);
    }

    /// <summary>
    /// Whether a flat image of the tree, turned to the sun, is enough for its shadow: full branches would be drawn over each
    /// other many times.
    /// </summary>
    bool CastsFlat => FarMesh is { Count: < 20 };

    /// <summary>The level of detail (1 middle, 2 far) with which copies are drawn into a shadow map.</summary>
    /// <param name="cascade">The shadow map: 0 for the nearest, 2 for the farthest, or <see cref="Baked"/>.</param>
    int DetailOfShadow(int cascade) =>
        CastsFlat
        || cascade == 2
        || cascade is 1 or Baked && !ReferenceEquals(FarMesh, MeshRenderer.Nothing)
            ? 2
            : 1;

    void DrawCasters(int cascade)
    {
        if (MeshAt(DetailOfShadow(cascade), out int[]? slots) is not { } mesh)
            return;
        MeshBuffer buffer = MeshBuffer.Of(mesh);
        shading.Send(buffer);
        for (int part = 0; part < buffer.Parts.Length; part++)
        {
            SurfaceLook look = LookAt(slots, part);
            bool holes = look.When == SurfaceLook.Pass.CutOut;
            ShaderProgram program = ShaderProgram.Get(
                "mesh",
                "shadow",
                holes ? "SCATTERED CUTOUT" : "SCATTERED"
            );
            if (!program.Use())
                continue;
            look.Apply(program);
            shading.Draw(part);
        }
    }
}
