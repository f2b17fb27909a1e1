using System.Numerics;
using System.Runtime.InteropServices;
using Piece = Vostrane.Engine.PieceBuffer.Piece;

namespace Vostrane.Engine;

/// <summary>
/// Draws grass around the camera wherever the ground layers have some. The same tufts always grow at the same spots, and none
/// in ruts.
/// </summary>
sealed class GroundGrass(TerrainRenderer ground, GroundGrass.Ring ring)
{
    /// <summary>
    /// Grass up to some distance from the camera. Only graphics cards draw the outer rings, whose tufts are fewer and larger,
    /// so that meadows don't end where the near grass does.
    /// </summary>
    /// <param name="BedSize">Width in metres of a bed. Grass is created in such square beds as the camera comes near.</param>
    /// <param name="Spots">Number of spots in a bed where a tuft may grow.</param>
    /// <param name="Size">Factor for the size of tufts, in addition to the height that the ground layer sets.</param>
    /// <param name="Reach">Outer edge, relative to <see cref="Renderer.GrassDistance"/>.</param>
    /// <param name="Begins">Inner edge, relative to the outer one. Nearer tufts are hidden.</param>
    /// <param name="BedsAtOnce">
    /// The most beds created in one frame. Creating more at once, for example after the camera has jumped, would cause a
    /// stutter. At the start of a level all are created.
    /// </param>
    public sealed record Ring(
        float BedSize,
        int Spots,
        float Size,
        float Reach,
        float Begins,
        int BedsAtOnce
    );

    /// <summary>
    /// The grass around the camera. With graphics cards it ends earlier than <see cref="Renderer.GrassDistance"/>, because
    /// the next ring continues it.
    /// </summary>
    public static readonly Ring Near = new(BedSize, 560, 1, 0.8f, 0, 16);
    public static readonly Ring Middle = new(10, 240, 1.5f, 2.2f, 0, 16);
    public static readonly Ring Far = new(20, 180, 1.9f, 4.4f, 0.3f, 16);

    /// <summary>Width in metres of a bed in the nearest ring.</summary>
    public const float BedSize = 8;

    readonly float bedSize = ring.BedSize;

    /// <summary>Average colour of the tuft's texture, in linear light.</summary>
    Vector3 tuftColour;

    sealed class Bed
    {
        public Piece[] Tufts = [];

        /// <summary>Rank of each tuft from 0 to 1. Tufts with high ranks disappear first with distance.</summary>
        public float[] Ranks = [];
        public int Count;
        public StandingPieces? Standing;
        public int Life;
        public bool Changed;
        public float Low;
        public float High;
        public int Seen;

        /// <summary>Whether the ground has changed since the bed was created.</summary>
        public bool IsOld;

        /// <summary>
        /// Indices of the bed's visible triangles, in the index buffer that all beds share: PickedFirst is the position of the
        /// first one, Picked their number.
        /// </summary>
        public int PickedFirst;
        public int Picked;

        /// <summary>Stores a bed's tufts in arrays little larger than needed, as on most ground only few spots have one.</summary>
        public void Take(ReadOnlySpan<Piece> tufts, ReadOnlySpan<float> ranks, int spots)
        {
            Count = tufts.Length;
            if (Tufts.Length < Count)
            {
                int room = Math.Min(Count + Count / 8, spots);
                (Tufts, Ranks) = (new Piece[room], new float[room]);
            }
            tufts.CopyTo(Tufts);
            ranks.CopyTo(Ranks);
        }
    }

    /// <summary>Working memory for the tufts of the bed that is being created.</summary>
    readonly Piece[] grown = new Piece[ring.Spots];
    readonly float[] grownRanks = new float[ring.Spots];

    readonly Dictionary<(int X, int Z), Bed> beds = [];

    /// <summary>
    /// The grass density with which the beds were created. If it changes they are created again, because tufts that would
    /// never be shown aren't stored.
    /// </summary>
    float grownDensity;

    readonly Stack<Bed> spareBeds = [];

    readonly List<(int X, int Z)> oldBeds = [];

    /// <summary>The visible beds of grass. The first list holds those without lamp light, the second those lit by lamps.</summary>
    readonly List<(Bed Bed, Vector3 Middle)>[] shownBeds =
    [
        [],
        [],
    ];

    /// <summary>On a graphics card, the tufts of all beds in one buffer, so that one draw call shows all tufts in view.</summary>
    SharedBuffer? shared;

    static readonly List<(int First, int Count)> runs = [];
    static readonly List<int> tuftsInSight = [];
    static readonly List<int> pickedTufts = [];

    Mesh? tuft;

    Material? tuftMaterial;

    bool tuftSought;

    void FindTuft()
    {
        tuftSought = true;
        // Grass that is more brown than green is drawn as hay.
        bool dry =
            ground.Layers.MaxBy(static layer => layer.Grass) is { } most
            && most.GrassColour.X > most.GrassColour.Y;
        tuftColour = dry ? new(0.21f, 0.16f, 0.062f) : new(0.091f, 0.122f, 0.022f);
        if (Resources.FileOf(dry ? "Nature/DryGrass" : "Nature/Grass", ".glb") is not { } file)
            return;
        List<ModelNode> nodes = ModelFile.Read(file).Children;
        while (nodes.Count == 1 && nodes[0].Children.Count > 0)
            nodes = nodes[0].Children;
        if (nodes.Find(static n => n.Mesh is not null && !n.Name.Contains("_LOD")) is not { } near)
            return;
        tuft = nodes.Find(n => n.Name == near.Name + "_LOD1")?.Mesh ?? near.Mesh;
        tuftMaterial = MaterialLibrary.Get(near.Materials[0]);
    }

    /// <summary>
    /// Most beds that are created again in one frame after the ground has changed. Wheels change fewer beds; a large brush of
    /// the level editor changes more, and the rest wait for the next frames.
    /// </summary>
    public const int RenewedAtOnce = 3;

    /// <summary>Beds that still have to be created again.</summary>
    readonly Queue<(int X, int Z)> renewals = [];

    /// <summary>Marks the grass to be created again in all beds (squares of ground) where the ground has changed.</summary>
    /// <param name="area">The changed cells of the ground.</param>
    /// <param name="cell">The width of a cell in metres.</param>
    public void Mow(TerrainRenderer.Area area, float cell)
    {
        int x1 = (int)((area.X + area.Width) * cell / bedSize);
        int z1 = (int)((area.Z + area.Length) * cell / bedSize);
        for (int z = (int)(area.Z * cell / bedSize); z <= z1; z++)
        for (int x = (int)(area.X * cell / bedSize); x <= x1; x++)
        {
            if (!beds.TryGetValue((x, z), out Bed? bed) || bed.IsOld)
                continue;
            bed.IsOld = true;
            renewals.Enqueue((x, z));
        }
    }

    /// <summary>Creates some of the marked beds again. Called in each frame.</summary>
    public void Renew()
    {
        for (int i = 0; i < RenewedAtOnce && renewals.TryDequeue(out (int X, int Z) at); i++)
            if (beds.TryGetValue(at, out Bed? bed))
                Grow(bed, at.X, at.Z);
    }

    public void Draw(View view)
    {
        float reach = Renderer.GrassDistance * (Gpu.IsSoftware ? 1 : ring.Reach);
        if (ring != Near && Gpu.IsSoftware)
            return;
        if (ground.HeightSide < 2 || reach <= 0 || Renderer.GrassDensity <= 0)
            return;
        if (!tuftSought)
            FindTuft();
        if (tuft is null)
            return;
        foreach (List<(Bed, Vector3)> list in shownBeds)
            list.Clear();
        int frame = Clock.Frame;
        int inReach = 0;
        if (grownDensity != Renderer.GrassDensity)
            ForgetBeds(frame);
        grownDensity = Renderer.GrassDensity;
        int mayGrow = beds.Count == 0 ? int.MaxValue : ring.BedsAtOnce;
        int x0 = (int)MathF.Floor((view.Eye.X - reach) / bedSize);
        int x1 = (int)MathF.Floor((view.Eye.X + reach) / bedSize);
        int z0 = (int)MathF.Floor((view.Eye.Z - reach) / bedSize);
        int z1 = (int)MathF.Floor((view.Eye.Z + reach) / bedSize);
        for (int z = z0; z <= z1; z++)
        for (int x = x0; x <= x1; x++)
        {
            Vector2 centre = new((x + 0.5f) * bedSize, (z + 0.5f) * bedSize);
            if (
                Vector2.Distance(centre, new Vector2(view.Eye.X, view.Eye.Z))
                > reach + bedSize * 0.7f
            )
                continue;
            if (!beds.TryGetValue((x, z), out Bed? bed))
            {
                if (mayGrow-- <= 0)
                    continue;
                beds[(x, z)] = bed = spareBeds.TryPop(out Bed? spare) ? spare : new Bed();
                Grow(bed, x, z);
            }
            bed.Seen = frame;
            inReach++;
            if (bed.Count == 0)
                continue;
            Vector3 middle = new(centre.X, (bed.Low + bed.High) / 2, centre.Y);
            float radius = bedSize * 0.75f + (bed.High - bed.Low) / 2;
            bool isTooNear = Vector3.Distance(middle, view.Eye) + radius < ring.Begins * reach;
            if (!isTooNear && view.Sees(middle, radius))
                shownBeds[Renderer.IsLit(middle, bedSize) ? 1 : 0].Add((bed, middle));
        }
        SurfaceLook look = SurfaceLook.Of(tuftMaterial);
        Gpu.Switch(Silk.NET.OpenGL.EnableCap.CullFace, false);
        for (int lit = 0; lit < 2; lit++)
        {
            if (shownBeds[lit].Count == 0 || look.Program(6, lit == 1) is not { } program)
                continue;
            if (!program.Use())
                continue;
            look.Apply(program);
            program.Set("uSink", new Vector4(reach, Renderer.GrassDensity, 0.7f * ring.Size, 1));
            if (!Gpu.IsSoftware)
                program.Set("uBegins", ring.Begins * reach);
            foreach ((Bed bed, _) in shownBeds[lit])
                Plant(bed);
            if (Gpu.IsSoftware)
            {
                PickTufts(shownBeds[lit], view, reach);
                foreach ((Bed bed, _) in shownBeds[lit])
                    bed.Standing!.DrawPicked(bed.PickedFirst, bed.Picked);
                continue;
            }
            runs.Clear();
            foreach ((Bed bed, Vector3 middle) in shownBeds[lit])
                runs.Add(bed.Standing!.RunOf(CountShown(bed, middle, view, reach)));
            shared!.Draw(runs);
        }
        Gpu.Switch(Silk.NET.OpenGL.EnableCap.CullFace, true);
        if (beds.Count > inReach * 1.3f + 20)
            ForgetBeds(frame);
    }

    void Plant(Bed bed)
    {
        if (!bed.Changed && bed.Life == Gpu.Life)
            return;
        bed.Standing ??= new StandingPieces(tuft!, Gpu.IsSoftware);
        ReadOnlySpan<Piece> tufts = bed.Tufts.AsSpan(0, bed.Count);
        ReadOnlySpan<float> ranks = bed.Ranks.AsSpan(0, bed.Count);
        if (Gpu.IsSoftware)
            bed.Standing.Stand(tufts, ranks);
        else
        {
            if (shared is not { IsCurrent: true })
                shared = new SharedBuffer();
            bed.Standing.Stand(tufts, ranks, shared);
        }
        (bed.Changed, bed.Life) = (false, Gpu.Life);
    }

    /// <summary>
    /// Each tuft has a rank from 0 to 1, and the highest ranks disappear first with distance. Returns the rank below which
    /// tufts are still visible. The shader calculates the same.
    /// </summary>
    /// <param name="distance">The tufts' distance in metres.</param>
    /// <param name="reach">The distance at which all grass ends.</param>
    public static float Thinned(float distance, float reach)
    {
        float share = distance / reach;
        return (1 - share) * (RightHere - share * 0.7f) * Renderer.GrassDensity;
    }

    /// <summary>
    /// Each tuft has a rank from 0 to 1, and is visible if its rank is below a limit that falls with distance. This is the
    /// limit right in front of the camera. It is above 1, so that near the camera no tuft is missing.
    /// </summary>
    const float RightHere = 1.25f;

    /// <summary>Precision of ranks in the shader, which stores them in a byte.</summary>
    const float RankStep = 1 / 255f;

    /// <summary>The number of a bed's tufts that may be visible. Tufts are sorted by rank, so these are the first ones.</summary>
    int CountShown(Bed bed, Vector3 middle, View view, float reach)
    {
        float nearest = MathF.Max(0, Vector3.Distance(middle, view.Eye) - bedSize * 0.71f);
        int shown = bed.Ranks.AsSpan(0, bed.Count).BinarySearch(Thinned(nearest, reach));
        return shown < 0 ? ~shown : shown;
    }

    /// <summary>
    /// Sends the visible tufts of some beds to the graphics driver: those inside the frame and not yet thinned out by
    /// distance. A software renderer would take almost as long for invisible tufts as for visible ones.
    /// </summary>
    void PickTufts(List<(Bed, Vector3)> from, View view, float reach)
    {
        pickedTufts.Clear();
        float length = tuft!.Bounds.Size.Length();
        foreach ((Bed bed, Vector3 middle) in from)
        {
            tuftsInSight.Clear();
            int shown = CountShown(bed, middle, view, reach);
            for (int i = 0; i < shown; i++)
            {
                ref Piece piece = ref bed.Tufts[i];
                if (
                    bed.Ranks[i] < Thinned(Vector3.Distance(piece.Place, view.Eye), reach)
                    && view.Sees(piece.Place, length * piece.Scale)
                )
                    tuftsInSight.Add(i);
            }
            bed.PickedFirst = pickedTufts.Count;
            bed.Standing!.Pick(tuftsInSight, pickedTufts);
            bed.Picked = pickedTufts.Count - bed.PickedFirst;
        }
        MeshBuffer.Pick(CollectionsMarshal.AsSpan(pickedTufts));
    }

    public void Forget()
    {
        beds.Clear();
        renewals.Clear();
        // Drop the spare beds too: their data lie in the shared buffer, which is given up in the next line.
        spareBeds.Clear();
        shared = null;
    }

    void ForgetBeds(int frame)
    {
        oldBeds.Clear();
        foreach (((int, int) at, Bed bed) in beds)
            if (bed.Seen != frame)
                oldBeds.Add(at);
        foreach ((int, int) at in oldBeds)
        {
            spareBeds.Push(beds[at]);
            beds.Remove(at);
        }
    }

    void Grow(Bed bed, int column, int row)
    {
        int count = 0;
        bed.IsOld = false;
        (bed.Low, bed.High) = (float.MaxValue, float.MinValue);
        uint seed = (uint)(column * 73856093 ^ row * 19349663) | 1;
        float highest = RightHere * Renderer.GrassDensity + RankStep;
        for (int i = 0; i < ring.Spots; i++)
        {
            float x = (column + Next(ref seed)) * bedSize;
            float z = (row + Next(ref seed)) * bedSize;
            float chance = Next(ref seed);
            float turn = Next(ref seed) * MathF.Tau;
            float rank = Next(ref seed);
            if (x < 0 || z < 0 || x >= ground.Size || z >= ground.Size || rank > highest)
                continue;
            // The ground layers are only known in cells of a metre or two. Each tuft looks them up a little beside its place, so
            // that grass thins out towards a road instead of ending along the cells' edges.
            int cell = CellAt(x, z, turn, 1.2f * rank);
            float cover = 0;
            float height = 0;
            Vector3 colour = default;
            Vector3 below = default;
            for (
                int layer = 0;
                layer < Math.Min(ground.Weights.Length, ground.Layers.Count);
                layer++
            )
            {
                float weight = ground.Weights[layer][cell] / 255f * ground.Layers[layer].Grass;
                cover += weight;
                height += weight * ground.Layers[layer].GrassHeight;
                colour += weight * ground.Layers[layer].GrassColour;
                below += weight * ground.Averages[layer];
            }
            float pressed = ground.PressedAt(x, z);
            if (cover < 0.15f && ring == Near && ground.LayerBesideLanes(cell, x, z) is int green)
            {
                // Short tufts hold out between the lanes of a dirt road and along its rims.
                cover = 0.3f;
                chance *= 3;
                height = cover * ground.Layers[green].GrassHeight;
                colour = cover * ground.Layers[green].GrassColour;
                below = cover * ground.Averages[green];
            }
            // Skip thin grass: on a road it would appear as single tufts on bare gravel.
            if (cover < 0.15f || chance >= InClumps(cover, x, z) || pressed > TornOut)
                continue;
            (height, colour, below) = (height / cover, colour / cover, below / cover);
            // Mix the grass colour with the ground's. Otherwise blades would stand out one by one.
            colour = Vector3.Lerp(colour * colour, below, 0.75f);
            if (!Gpu.IsSoftware && colour.Y > colour.X)
                colour *= Vector3.Lerp(lush, dry, DrynessAt(x, z));
            if (!Gpu.IsSoftware)
                height *=
                    TallnessAt(x, z)
                    * (0.45f + 0.55f * MathF.Min(CoverAround(x, z, turn) / cover, 1));
            float y = ground.HeightAt(x, z);
            byte shade = ground.ShadeOfLand((int)(x / ground.Cell), (int)(z / ground.Cell));
            float light = 0.85f + 0.6f * shade / 255 + 0.5f * (rank - 0.5f);
            (float sin, float cos) = MathF.SinCos(turn);
            grown[count] = new Piece
            {
                Place = new Vector3(x, y - 0.02f, z),
                Scale =
                    height
                    / 0.55f
                    * (0.7f + 0.6f * rank)
                    * ring.Size
                    * (0.6f + 0.4f * cover)
                    * (pressed > Trodden ? 0.3f : 1),
                Turn = new Vector2(cos, sin),
                Tint = Piece.Pack(colour / tuftColour * light * 0.92f),
                Phase = x * 0.35f + z * 0.22f,
            };
            grownRanks[count++] = rank;
            bed.Low = MathF.Min(bed.Low, y);
            bed.High = MathF.Max(bed.High, y + 1);
        }
        Array.Sort(grownRanks, grown, 0, count);
        bed.Take(grown.AsSpan(0, count), grownRanks.AsSpan(0, count), ring.Spots);
        bed.Changed = true;
    }

    /// <summary>
    /// Factors on the colour of green grass where it is lush and where it is dry. The ground's shader uses the same, so that
    /// grass and ground match.
    /// </summary>
    static readonly Vector3 lush = new(0.72f, 0.88f, 0.80f);
    static readonly Vector3 dry = new(1.40f, 1.13f, 0.84f);

    /// <summary>How dry a meadow is at a point, from 0 to 1.</summary>
    static float DrynessAt(float x, float z)
    {
        // The noise pattern's 256 values cover this many metres in the ground's shader.
        const float Side = 1 / 0.0117f;
        float noise = Renderer.Grain((int)(x / Side * 256), (int)(z / Side * 256)) / 255f;
        float share = Maths.Clamp01((noise - 0.3f) / 0.4f);
        return share * share * (3 - 2 * share);
    }

    /// <summary>
    /// Factor on the height of grass: meadows have patches of long grass, and others that are as short as if sheep had grazed
    /// there.
    /// </summary>
    static float TallnessAt(float x, float z)
    {
        const float Side = 70;
        float noise = Renderer.Grain((int)(x / Side * 256) + 90, (int)(z / Side * 256)) / 255f;
        return 0.6f + 0.75f * Maths.Clamp01((noise - 0.25f) / 0.5f);
    }

    /// <summary>The cell of the ground layers' weights at some distance from a point.</summary>
    int CellAt(float x, float z, float turn, float away)
    {
        float scale = ground.WeightSide / ground.Size;
        int last = ground.WeightSide - 1;
        int column = Math.Clamp((int)((x + away * MathF.Cos(turn * 3)) * scale), 0, last);
        int row = Math.Clamp((int)((z + away * MathF.Sin(turn * 3)) * scale), 0, last);
        return row * ground.WeightSide + column;
    }

    /// <summary>
    /// How much grass grows where there is least within two metres, from 0 to 1. Beside roads and bare earth grass is shorter, so that it doesn't
    /// end like a wall.
    /// </summary>
    float CoverAround(float x, float z, float turn)
    {
        float least = 1;
        for (int side = 0; side < 3; side++)
        {
            int cell = CellAt(x, z, turn + side * MathF.Tau / 9, 1.7f);
            float cover = 0;
            for (
                int layer = 0;
                layer < Math.Min(ground.Weights.Length, ground.Layers.Count);
                layer++
            )
                cover += ground.Weights[layer][cell] / 255f * ground.Layers[layer].Grass;
            least = MathF.Min(least, cover);
        }
        return least;
    }

    /// <summary>
    /// The chance that a tuft grows at a point. Thin grass stands in dense clumps with bare ground between them, not in single
    /// tufts at even distances.
    /// </summary>
    static float InClumps(float cover, float x, float z)
    {
        if (cover > 0.5f)
            return cover;
        // Clumps are one to three metres wide.
        float noise = Renderer.Grain((int)(x * 23), (int)(z * 23)) / 255f;
        return Maths.Clamp01(0.5f + 4 * (cover - 0.8f + Maths.Clamp01((noise - 0.2f) / 0.6f)));
    }

    /// <summary>
    /// Depth in metres of ruts in which grass is pressed flat. In ruts deeper than <see cref="TornOut"/> metres no grass is
    /// left.
    /// </summary>
    const float Trodden = 0.004f;
    public const float TornOut = 0.03f;

    public static float Next(ref uint seed)
    {
        seed ^= seed << 13;
        seed ^= seed >> 17;
        seed ^= seed << 5;
        return (seed & 0xFFFFFF) / (float)0x1000000;
    }
}
