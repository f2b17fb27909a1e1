using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;
using Piece = Vostrane.Engine.PieceBuffer.Piece;

namespace Vostrane.Engine;

/// <summary>Pieces are kept by squares of ground, so that most are passed over or taken whole.</summary>
public sealed partial class Scatter
{
    const float SquareSize = 40;

    /// <summary>
    /// The least apparent size (as a part of half the picture's height) for the near mesh, for the middle one, and to
    /// be drawn at all.
    /// </summary>
    const float NearSize = 0.42f;
    const float MiddleSize = 0.15f;
    const float LeastSize = 0.0145f;

    /// <summary>Metres up to which all trees of a wood stand. Twice as far away every other one does, and is wider instead.</summary>
    const float FullWood = 150;

    /// <summary>The number of trees of one kind from which on a square counts as a wood, where missing ones don't show.</summary>
    const int Wood = 8;

    /// <summary>How wide the slenderest trees are beside their mesh: no two of a kind look quite alike.</summary>
    const float Slenderest = 0.78f;

    readonly record struct Square(Vector3 Centre, float Radius, int First, int Count);

    [NotCopied]
    readonly PieceBuffer[] seen = [new(), new(), new()];

    /// <summary>All pieces at their lowest level of detail, with the runs of them that are visible, in three bands of distance.</summary>
    [NotCopied]
    StandingPieces? standing;

    [NotCopied]
    int standingLife;

    [NotCopied]
    readonly List<(int First, int Count)>[] runs =
    [
        [],
        [],
        [],
    ];

    /// <summary>
    /// The visible pieces one by one, instead of runs: with a software renderer, choosing them costs less than drawing
    /// more.
    /// </summary>
    [NotCopied]
    readonly List<int>[] chosen =
    [
        [],
        [],
        [],
    ];

    /// <summary>The first corner of each level of detail among all that are sent.</summary>
    [NotCopied]
    readonly int[] pickedFirst = new int[3];

    [NotCopied]
    readonly int[] pickedCount = new int[3];

    static readonly List<int> picked = [];

    /// <summary>The corners for shadows, apart from the others, as shadows are drawn while another thread picks what is in sight.</summary>
    static readonly List<int> pickedCasters = [];

    [NotCopied]
    float farthest;

    /// <summary>Whether lamps reach its near, middle and far pieces.</summary>
    [NotCopied]
    readonly bool[] isLit = new bool[3];

    [NotCopied]
    readonly PieceBuffer shading = new();

    /// <summary>Corners from which on a far form would take too much memory, written out for each piece.</summary>
    const int ManyCorners = 36;

    /// <summary>The pieces of such a form. They are sent together, and so belong to the first band.</summary>
    [NotCopied]
    readonly PieceBuffer placed = new();

    /// <summary>
    /// A simpler mesh for such pieces from still farther away, drawn with the second band. Null if there is nothing
    /// simpler.
    /// </summary>
    [NotCopied]
    Mesh? speck;

    /// <summary>How many times the corners of a cut-out a model has that must not turn into it before one's eyes.</summary>
    const int ManyTimes = 100;

    /// <summary>Half the size, in metres, that models with such cut-outs have at least when their detail is chosen.</summary>
    const float LeastCutOut = 1.7f;

    /// <summary>The apparent size below which a piece is drawn with its simplest mesh.</summary>
    const float SpeckSize = 0.036f;

    [NotCopied]
    Piece[] sorted = [];

    /// <summary>The order in which a wood's trees disappear with distance, the highest first; 0 for other plants.</summary>
    [NotCopied]
    float[] ranks = [];

    [NotCopied]
    readonly Outline[] outlines = new Outline[3];

    /// <summary>The time at which each piece was last seen, as <see cref="Foreground"/> counts.</summary>
    [NotCopied]
    int[] seenIn = [];

    /// <summary>The index of each piece in the sorted array.</summary>
    [NotCopied]
    int[] places = [];

    [NotCopied]
    readonly List<Square> squares = [];

    [NotCopied]
    ScatterPiece[]? arranged;

    [NotCopied]
    bool isSeen;

    /// <summary>Forms whose triangles another thread can pick.</summary>
    [NotCopied]
    readonly bool[] isSiftable = new bool[3];

    /// <summary>Hides or shows a single piece: an object may stand in its place.</summary>
    public void SetShown(int piece, bool shown)
    {
        Arrange();
        int at = places[piece];
        sorted[at].Scale = shown ? pieces[piece].Scale : 0;
        standing?.Change(at, sorted[at], ranks[at]);
        TerrainRenderer.Current?.Light.Change(pieces[piece].Position);
    }

    /// <summary>Sorts the pieces by where they stand, if that isn't done yet: before the first picture, or before a drive.</summary>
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
            // Within a square by heading, as good as by chance: where only the first ones are drawn, they fill it evenly.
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
                // Pieces differ a little in colour, in the same way in every run.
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

    /// <summary>The form of a band that is written out for each piece; null for none.</summary>
    Mesh? WrittenAt(int band) =>
        MeshAt(2, out _) is not { Count: > 0 } far ? null
        : IsWritten(far) ? far
        : band == 1 ? speck
        : null;

    void ChoosePieces(View view)
    {
        foreach (PieceBuffer list in seen)
            list.Clear();
        foreach (List<(int, int)> band in runs)
            band.Clear();
        foreach (List<int> band in chosen)
            band.Clear();
        Array.Clear(isLit);
        if (Mesh is null || pieces.Length == 0)
            return;
        Bounds bounds = Mesh.Bounds;
        float radius = bounds.Size.Length() / 2;
        float middle = bounds.Centre.Y;
        float slope = view.Slope > 0 ? view.Slope : 1;
        float unit = radius / slope * Renderer.DetailBias;
        float least = Distance > 0 ? Distance : unit / LeastSize;
        // The layer's distance saves triangles; a tree's picture has hardly any, and without it far hills would be bald.
        float detailed = MathF.Min(least, view.Distances[Object.Layer]);
        if (radius < 2 || FarMesh is not { Count: < 20 })
            least = detailed;
        // Only pieces with a single material can be combined into one mesh for the distance; others are placed anew in
        // each frame.
        bool isPlain = MeshAt(2, out _) is not { Parts.Length: > 1 };
        // People turn into cut-outs so near by that each has to be judged by itself: their square reaches farther than that.
        bool isEach =
            isPlain
            && FarMesh is { Count: > 4 } cutOut
            && MiddleMesh?.Count > ManyTimes * cutOut.Count;
        float middleReach =
            (isEach ? unit * MathF.Max(LeastCutOut / radius, 1) : unit)
            / (MiddleSize * view.Coarseness);
        Vector3 steps = new(
            unit / (NearSize * view.Coarseness),
            isPlain ? MathF.Min(middleReach, detailed) : least,
            least
        );
        bool isWritten = MeshAt(2, out _) is not { } farMesh || IsWritten(farMesh);
        bool isCard = StandingPieces.IsCard(MiddleMesh);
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
                int distance =
                    way < 130 || !isWritten || Gpu.IsSoftware ? 0
                    : way < 230 ? 1
                    : 2;
                List<(int First, int Count)> band = runs[distance];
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
                    ChooseFar(view, square.First, shown, least, fine, distance);
                    continue;
                }
                if (band.Count > 0 && band[^1] is var run && run.First + run.Count == square.First)
                    band[^1] = (run.First, run.Count + shown);
                else
                    band.Add((square.First, shown));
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
                        ChooseFar(view, square.First + i, 1, least, float.PositiveInfinity, 0);
                    else
                        runs[0].Add((square.First + i, 1));
                    continue;
                }
                int detail =
                    far < steps.X ? 0
                    : isPlain || far < middleReach ? 1
                    : 2;
                if (!MayShow(view, square.First + i, outlines[detail]))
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
                isLit[detail] |= lit && Renderer.IsLit(piece.Place, radius * piece.Scale * 2);
            }
        }
        farthest = least;
        // The nearest pieces are drawn first, as those hidden by them then cost nothing.
        foreach (PieceBuffer list in seen)
            list.Sort(view.Eye);
    }

    /// <summary>Skips pieces that are outside the picture, behind a hill, or sunk into the ground with distance.</summary>
    void ChooseFar(View view, int first, int count, float most, float fine, int band)
    {
        Bounds bounds = Mesh!.Bounds;
        float radius = bounds.Size.Length() / 2;
        for (int i = first; i < first + count; i++)
        {
            ref Piece piece = ref sorted[i];
            float far = Vector3.Distance(piece.Place, view.Eye);
            // The same thinning formula as in the shader, which knows ranks only roughly.
            float all = ranks[i] > 0 ? MathF.Min(FullWood / far, 1) : 1;
            if (piece.Scale == 0 || far > most || all * 1.125f < ranks[i] - 0.01f)
                continue;
            float size = radius * piece.Scale / MathF.Sqrt(all);
            float top = piece.Place.Y + bounds.Max.Y * piece.Scale;
            Vector3 middle = piece.Place with { Y = piece.Place.Y + bounds.Centre.Y * piece.Scale };
            if (!view.Sees(middle, size * 1.2f) || view.Horizon.Hides(piece.Place, top, size))
                continue;
            if (MayShow(view, i, outlines[2], 1 / MathF.Sqrt(all)))
                chosen[far > fine * piece.Scale ? 1 : band].Add(i);
        }
    }

    /// <summary>How far up a form reaches, and half its width at its foot and at its top.</summary>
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

    /// <summary>Whether some of a piece may be in sight behind what stands before it. Far ones are wider.</summary>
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

    /// <summary>The turn with which a piece looks along a way.</summary>
    static Vector2 Facing(Vector3 way)
    {
        Vector3 flat = Maths.Normal(way with { Y = 0 });
        return flat == default ? Vector2.UnitX : new Vector2(flat.Z, flat.X);
    }

    /// <summary>Makes ready for <see cref="Choose(View)"/>.</summary>
    internal static void Gather(View view)
    {
        foreach (Scatter scatter in all)
        {
            scatter.isSeen = (view.LayerMask >> scatter.Object.Layer & 1) != 0;
            if (!scatter.isSeen || scatter.Mesh is null || scatter.pieces.Length == 0)
                continue;
            scatter.Arrange();
            // A form that was visible in the last frame probably is again. Other forms must first be sent to the card.
            for (int detail = 0; detail < 3; detail++)
                if (scatter.isSiftable[detail] = scatter.seen[detail].Count > 0)
                    scatter.PrepareSifting(detail);
        }
    }

    /// <summary>Finds all pieces in sight, and most of their triangles that are. Another thread may do so.</summary>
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

    /// <summary>Draws the nearer pieces of all kinds, those with most detail first.</summary>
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
        for (int detail = 0; detail < 3; detail++)
            foreach (Scatter scatter in all)
                if (scatter.isSeen)
                    scatter.Draw(detail, false);
        // Leaves overlap many times. Their depth alone is cheap, and then only those in sight are lit. With plain shadows the
        // processor lights them faster than it draws them twice.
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

    /// <summary>Draws the farthest pieces. They come after the ground and the nearer pieces, which hide most of them.</summary>
    internal static void DrawFar(View view)
    {
        PickFar(view);
        for (int band = 0; band < 3; band++)
            foreach (Scatter scatter in all)
                if (scatter.isSeen && scatter.runs[band].Count + scatter.chosen[band].Count > 0)
                    scatter.DrawStanding(band);
        Gpu.Switch(EnableCap.CullFace, true);
    }

    /// <summary>Prepares the data for <see cref="Sift"/>, so that another thread only has to read it.</summary>
    void PrepareSifting(int detail)
    {
        if (!Gpu.IsSoftware || MeshAt(detail, out int[]? slots) is not { } mesh)
            return;
        MeshBuffer buffer = MeshBuffer.Of(mesh);
        buffer.SieveOf(mesh);
        for (int part = 0; part < buffer.Parts.Length; part++)
            LookAt(slots, part);
    }

    /// <summary>Finds the triangles of some pieces that a picture shows. The sun sees both sides of all.</summary>
    void Sift(PieceBuffer list, int detail, View view, bool isSun = false)
    {
        if (!Gpu.IsSoftware || list.Count == 0 || MeshAt(detail, out int[]? slots) is not { } mesh)
            return;
        Span<bool> bothSides = stackalloc bool[mesh.Parts.Length];
        for (int part = 0; part < bothSides.Length; part++)
            bothSides[part] = isSun || LookAt(slots, part).DoubleSided;
        list.Sift(mesh, view, bothSides, isSun ? pickedCasters : picked);
    }

    /// <summary>Sends the corners of all chosen pieces together: drivers halt the game at each large thing they are sent.</summary>
    static void Send(List<int> corners)
    {
        if (corners.Count > 0)
            MeshBuffer.Pick(CollectionsMarshal.AsSpan(corners));
    }

    static void PickFar(View view)
    {
        picked.Clear();
        for (int band = 0; band < 3; band++)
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

    /// <summary>Draws the depth of all parts with holes in their pictures, which are cut out here alone.</summary>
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

    /// <summary>Draws the parts with holes in their pictures, or those without.</summary>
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
            pieces.Draw(runs[band]);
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

    /// <summary>Metres by which a piece has sunk into the ground at this share of the distance at which all have, as the shader has it for those that are written out.</summary>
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

    /// <summary>Stands in place of a shadow map's number for shadows that are drawn once and stay.</summary>
    internal const int Baked = 3;

    /// <summary>Draws the pieces that cast shadows into one of the shadow maps.</summary>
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

    /// <summary>A tree's simplest picture will do, if it faces the sun: its branches would be drawn over each other many times.</summary>
    bool CastsFlat => FarMesh is { Count: < 20 };

    /// <summary>
    /// Detail level of a shadow in one of the shadow maps. The middle map keeps shadows of things that the farthest
    /// leaves out.
    /// </summary>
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
