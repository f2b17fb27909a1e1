using System.Numerics;
using Vertex = Vostrane.Engine.MeshBuffer.Vertex;

namespace Vostrane.Engine;

/// <summary>
/// Draws small stones, twigs and leaves on the ground around the camera. The same pieces always lie at the same spots.
/// </summary>
sealed class GroundLitter(TerrainRenderer ground)
{
    /// <summary>
    /// Number of sides of the small dome that is the shape of all stones, twigs and leaves. It is stretched for a twig, and
    /// pressed flat for a leaf.
    /// </summary>
    const int DomeSides = 6;
    const int DomeCorners = 2 * DomeSides + 1;
    const int DomeIndices = DomeSides * 9;

    /// <summary>Number of spots in a bed (a square of ground) where a stone, twig or leaf may lie.</summary>
    const int LitterSpots = 320;

    /// <summary>Only the lanes of worn roads are darker than this value of <see cref="TerrainRenderer.ShadeOfLand"/>.</summary>
    const byte DarkLane = 70;

    /// <summary>
    /// Brightness of the material that all stones, twigs and leaves share. Drawing multiplies each piece's own colour by it,
    /// so that colour is divided by it beforehand.
    /// </summary>
    const float LitterGrey = 0.3f;

    sealed class LitterBed
    {
        public readonly float[] Ranks = new float[LitterSpots];
        public readonly Vector3[] Places = new Vector3[LitterSpots];
        public MeshBuffer? Buffer;

        /// <summary>First vertex and first index of the bed in the buffer that all beds share on a graphics card.</summary>
        public (int Vertex, int Index)? Shared;
        public int Life;
        public int Count;
        public Vector3 Middle;
        public int Seen;

        /// <summary>Whether the ground has changed since the bed was created.</summary>
        public bool IsOld;

        /// <summary>Culls triangles on the processor. Only used with a software renderer.</summary>
        public FaceSieve? Sieve;
        public int PickedFirst;
        public int Picked;
    }

    /// <summary>
    /// The position of a stone, twig or leaf, with the slope and colour of the ground there. Pieces with a low rank are
    /// visible from farther away.
    /// </summary>
    readonly record struct LitterSpot(
        Vector3 Place,
        Vector3 Slope,
        Vector3 Ground,
        float Rank,
        float Coarse
    );

    readonly Dictionary<(int X, int Z), LitterBed> litter = [];

    readonly Stack<LitterBed> spareLitter = [];

    readonly LitterKind[] litterKinds = new LitterKind[8];

    readonly List<(int X, int Z)> oldBeds = [];

    /// <summary>
    /// On a graphics card, the stones, twigs and leaves of all beds in one buffer, so that one draw call shows all in view.
    /// </summary>
    SharedBuffer? shared;

    static readonly List<(int First, int Count)> runs = [];

    static readonly int[][] domes = [DomeTriangles()];
    static readonly WorkRoom<Vertex> litterRoom = new();
    static readonly WorkRoom<Vector3> litterPlaces = new();
    static readonly WorkRoom<int> litterPicks = new();
    static Material? litterMaterial;

    static int[] DomeTriangles()
    {
        List<int> corners = [];
        for (int piece = 0; piece < LitterSpots; piece++)
        for (int i = 0; i < DomeSides; i++)
        {
            int low = piece * DomeCorners + i;
            int next = piece * DomeCorners + (i + 1) % DomeSides;
            int top = piece * DomeCorners + 2 * DomeSides;
            corners.AddRange([low, low + DomeSides, next, next, low + DomeSides]);
            corners.AddRange([next + DomeSides, low + DomeSides, top, next + DomeSides]);
        }
        return [.. corners];
    }

    /// <summary>The distance in metres up to which litter is drawn.</summary>
    static float LitterReach =>
        Renderer.GrassDistance * (0.2f + 0.3f * MathF.Min(Renderer.GrassDensity, 1));

    public void Draw(View view)
    {
        float reach = LitterReach;
        if (ground.HeightSide < 2 || reach <= 0 || Renderer.GrassDensity <= 0)
            return;
        litterMaterial ??= new Material("Litter")
        {
            Colour = new Color(
                MathF.Sqrt(LitterGrey),
                MathF.Sqrt(LitterGrey),
                MathF.Sqrt(LitterGrey)
            ),
        };
        FindLitter(view, reach);
        if (litterInSight.Count == 0)
            return;
        SurfaceLook look = SurfaceLook.Of(litterMaterial);
        ShaderProgram program = look.Program(6, Renderer.IsLit(view.Eye, reach));
        if (!program.Use())
            return;
        look.Apply(program);
        program.Set("uSink", new Vector4(reach, Renderer.GrassDensity, LitterSinks, 0));
        if (!Gpu.IsSoftware)
        {
            runs.Clear();
            foreach (LitterBed bed in litterInSight)
                runs.Add((bed.Shared!.Value.Index, CountShown(bed, view, reach) * DomeIndices));
            shared!.Draw(runs);
            return;
        }
        PickLitter(view, reach);
        foreach (LitterBed bed in litterInSight)
        {
            if (bed.Picked == 0)
                continue;
            bed.Buffer!.DrawPicked(bed.PickedFirst, bed.Picked);
            Renderer.Count(bed.Picked / 3);
        }
    }

    /// <summary>Depth in metres by which stones, twigs and leaves sink into the ground with distance, until they disappear.</summary>
    const float LitterSinks = 0.12f;

    /// <summary>
    /// Stones, twigs and leaves sink into the ground before they disappear. Each has a rank from 0 to 1, and disappears when
    /// a limit that falls with distance reaches this rank. It begins to sink when the limit is less than this above the rank.
    /// </summary>
    const float LitterFades = 1 / 8f;

    static readonly List<LitterBed> litterInSight = [];

    void FindLitter(View view, float reach)
    {
        litterInSight.Clear();
        int frame = Clock.Frame;
        int inReach = 0;
        int x1 = (int)MathF.Floor((view.Eye.X + reach) / GroundGrass.BedSize);
        int z1 = (int)MathF.Floor((view.Eye.Z + reach) / GroundGrass.BedSize);
        for (int z = (int)MathF.Floor((view.Eye.Z - reach) / GroundGrass.BedSize); z <= z1; z++)
        for (int x = (int)MathF.Floor((view.Eye.X - reach) / GroundGrass.BedSize); x <= x1; x++)
        {
            Vector2 centre = new(
                (x + 0.5f) * GroundGrass.BedSize,
                (z + 0.5f) * GroundGrass.BedSize
            );
            float far = Vector2.Distance(centre, new Vector2(view.Eye.X, view.Eye.Z));
            if (far > reach + GroundGrass.BedSize * 0.7f)
                continue;
            if (!litter.TryGetValue((x, z), out LitterBed? bed) || bed.Life != Gpu.Life)
                litter[(x, z)] = bed = Strew(x, z, bed);
            bed.Seen = frame;
            inReach++;
            if (bed.Count > 0 && view.Sees(bed.Middle, GroundGrass.BedSize * 0.8f))
                litterInSight.Add(bed);
        }
        if (litter.Count > inReach * 1.3f + 20)
            ForgetLitter(frame);
    }

    /// <summary>The number of a bed's pieces that may be visible. Pieces are sorted by rank, so these are the first ones.</summary>
    static int CountShown(LitterBed bed, View view, float reach)
    {
        float nearest = MathF.Max(
            0,
            Vector3.Distance(bed.Middle, view.Eye) - GroundGrass.BedSize * 0.71f
        );
        int shown = bed
            .Ranks.AsSpan(0, bed.Count)
            .BinarySearch(GroundGrass.Thinned(nearest, reach));
        return shown < 0 ? ~shown : shown;
    }

    /// <summary>
    /// Finds the visible triangles of all stones, twigs and leaves in sight, and sends only these to the driver. Most of the
    /// others are smaller than a pixel, so leaving them out saves much work.
    /// </summary>
    static void PickLitter(View view, float reach)
    {
        // The last value is a tolerance in pixels for the test of which triangles are visible. It is needed because the
        // shader calculates less precisely how deep pieces sink into the ground, which shifts them a little.
        FaceSieve.Sight sight = new(view.ToMiddles, view.Size, 1, 0.3f);
        int room = 0;
        foreach (LitterBed bed in litterInSight)
            room += bed.Count * DomeIndices;
        Span<int> picked = litterPicks.For(room);
        int total = 0;
        foreach (LitterBed bed in litterInSight)
        {
            bed.PickedFirst = total;
            int shown = CountShown(bed, view, reach);
            // Number of successive pieces that haven't begun to sink into the ground. Their triangles are tested together,
            // which is quicker than piece by piece.
            int whole = 0;
            for (int i = 0; i <= shown; i++)
            {
                float left =
                    i < shown
                        ? GroundGrass.Thinned(Vector3.Distance(bed.Places[i], view.Eye), reach)
                            - bed.Ranks[i]
                        : -1;
                if (left >= LitterFades)
                {
                    whole++;
                    continue;
                }
                total += Pick(bed, i - whole, whole, sight, picked[total..]);
                whole = 0;
                if (left < 0)
                    continue;
                float sunk = (1 - left / LitterFades) * LitterSinks;
                total += Pick(bed, i, 1, sight.Moved(new Vector3(0, -sunk, 0)), picked[total..]);
            }
            bed.Picked = total - bed.PickedFirst;
        }
        MeshBuffer.Pick(picked[..total]);
    }

    static int Pick(
        LitterBed bed,
        int first,
        int pieces,
        in FaceSieve.Sight sight,
        Span<int> into
    ) => bed.Sieve!.Pick(first * DomeIndices / 3, pieces * DomeIndices / 3, sight, into);

    /// <summary>Looks up for each ground layer how many stones, twigs and leaves lie on it.</summary>
    public void Learn(IReadOnlyList<GroundLayer> layers)
    {
        for (int i = 0; i < Math.Min(litterKinds.Length, layers.Count); i++)
            litterKinds[i] = LitterKind.Of(layers[i].Texture);
    }

    /// <summary>Beds that have to be created again, because the ground has changed.</summary>
    readonly Queue<(int X, int Z)> renewals = [];

    /// <summary>Marks the stones, twigs and leaves to be created again in all beds where the ground has changed.</summary>
    public void Mark(TerrainRenderer.Area area, float cell)
    {
        int x1 = (int)((area.X + area.Width) * cell / GroundGrass.BedSize);
        int z1 = (int)((area.Z + area.Length) * cell / GroundGrass.BedSize);
        for (int z = (int)(area.Z * cell / GroundGrass.BedSize); z <= z1; z++)
        for (int x = (int)(area.X * cell / GroundGrass.BedSize); x <= x1; x++)
            if (litter.TryGetValue((x, z), out LitterBed? strewn) && !strewn.IsOld)
            {
                strewn.IsOld = true;
                renewals.Enqueue((x, z));
            }
    }

    /// <summary>Creates some of the marked beds again. Called in each frame.</summary>
    public void Renew()
    {
        for (
            int i = 0;
            i < GroundGrass.RenewedAtOnce && renewals.TryDequeue(out (int X, int Z) at);
            i++
        )
            if (litter.TryGetValue(at, out LitterBed? strewn))
                Strew(at.X, at.Z, strewn);
    }

    public void Forget()
    {
        litter.Clear();
        renewals.Clear();
        // Drop the spare beds too: their data lie in the shared buffer, which is given up in the next line.
        spareLitter.Clear();
        shared = null;
    }

    void ForgetLitter(int frame)
    {
        oldBeds.Clear();
        foreach (((int, int) at, LitterBed bed) in litter)
            if (bed.Seen != frame)
                oldBeds.Add(at);
        foreach ((int, int) at in oldBeds)
        {
            spareLitter.Push(litter[at]);
            litter.Remove(at);
        }
    }

    /// <summary>Creates the stones, twigs and leaves of a bed.</summary>
    LitterBed Strew(int column, int row, LitterBed? bed)
    {
        bed ??= spareLitter.TryPop(out LitterBed? spare) ? spare : new LitterBed();
        bed.IsOld = false;
        Span<Vertex> vertices = litterRoom.For(LitterSpots * DomeCorners);
        (bed.Count, float low, float high) = (0, float.MaxValue, float.MinValue);
        uint seed = (uint)(column * 19349663 ^ row * 83492791) | 1;
        // The first spots get the largest stones. These have the lowest ranks, and so stay visible the longest with distance.
        for (int i = 0; i < LitterSpots; i++)
        {
            float x = (column + GroundGrass.Next(ref seed)) * GroundGrass.BedSize;
            float z = (row + GroundGrass.Next(ref seed)) * GroundGrass.BedSize;
            // Stones and twigs gather in some places and leave others bare.
            float gather = Renderer.Grain((int)(x * 17), (int)(z * 17)) / 255f;
            float chance =
                GroundGrass.Next(ref seed)
                * LitterSpots
                / (GroundGrass.BedSize * GroundGrass.BedSize)
                / (0.25f + 7 * gather * gather * gather);
            uint own = seed;
            if (x < 1 || z < 1 || x >= ground.Size - 1 || z >= ground.Size - 1)
                continue;
            int cell =
                Math.Min((int)(z / ground.Size * ground.WeightSide), ground.WeightSide - 1)
                    * ground.WeightSide
                + Math.Min((int)(x / ground.Size * ground.WeightSide), ground.WeightSide - 1);
            (float stones, float twigs, float leaves, float coarse) = LitterOn(
                cell,
                out Vector3 soil
            );
            if (chance >= stones + twigs + leaves)
                continue;
            if (ground.PressedAt(x, z) > GroundGrass.TornOut)
                continue;
            // Wheels have cleared the dark lanes of worn roads.
            if (ground.ShadeOfLand((int)(x / ground.Cell), (int)(z / ground.Cell)) < DarkLane)
                continue;
            float y = ground.HeightAt(x, z);
            Vector3 slope = new(
                ground.HeightAt(x - 0.2f, z) - ground.HeightAt(x + 0.2f, z),
                0.4f,
                ground.HeightAt(x, z - 0.2f) - ground.HeightAt(x, z + 0.2f)
            );
            // Leave steep ground without any pieces.
            if (slope.X * slope.X + slope.Z * slope.Z > 0.12f)
                continue;
            float rank = i / (float)LitterSpots;
            Span<Vertex> into = vertices.Slice(bed.Count * DomeCorners, DomeCorners);
            LitterSpot spot = new(new Vector3(x, y, z), slope, soil, rank, coarse);
            if (chance < stones)
                WriteStone(into, spot, ref own);
            else if (chance < stones + twigs)
                WriteTwig(into, spot, ref own);
            else
                WriteLeaf(into, spot, ref own);
            bed.Places[bed.Count] = spot.Place;
            bed.Ranks[bed.Count++] = rank;
            low = MathF.Min(low, y);
            high = MathF.Max(high, y);
        }
        bed.Middle = new Vector3(
            (column + 0.5f) * GroundGrass.BedSize,
            bed.Count == 0 ? 0 : (low + high) / 2,
            (row + 0.5f) * GroundGrass.BedSize
        );
        vertices = vertices[..(bed.Count * DomeCorners)];
        if (Gpu.IsSoftware)
            SendForProcessor(bed, vertices);
        else
            SendForCard(bed, vertices);
        bed.Life = Gpu.Life;
        return bed;
    }

    static void SendForProcessor(LitterBed bed, Span<Vertex> vertices)
    {
        Span<Vector3> places = litterPlaces.For(vertices.Length);
        Bounds box = new(bed.Middle, bed.Middle);
        for (int i = 0; i < places.Length; i++)
            box.Include(places[i] = vertices[i].Place);
        bed.Sieve ??= new FaceSieve();
        bed.Sieve.Take(domes[0].AsSpan(0, bed.Count * DomeIndices), box);
        bed.Sieve.Measure(0, bed.Count * DomeIndices / 3, places, 0);
        bool fresh = bed.Buffer is null || bed.Life != Gpu.Life;
        if (fresh)
            bed.Buffer = new MeshBuffer();
        if (bed.Count > 0 || fresh)
            bed.Buffer!.Fill(vertices, fresh ? domes : [], fresh);
    }

    void SendForCard(LitterBed bed, Span<Vertex> vertices)
    {
        if (shared is not { IsCurrent: true })
            shared = new SharedBuffer();
        if (bed.Shared is null || bed.Life != Gpu.Life)
        {
            bed.Shared = shared.Take(LitterSpots * DomeCorners, domes[0].Length);
            (int firstVertex, int firstIndex) = bed.Shared.Value;
            shared.Fill(firstIndex, [.. domes[0].Select(corner => firstVertex + corner)]);
        }
        shared.Fill(bed.Shared.Value.Vertex, vertices);
    }

    /// <summary>
    /// How many stones, twigs and leaves lie on a cell's mixture of ground layers. Also returns the ground's colour.
    /// </summary>
    LitterKind LitterOn(int cell, out Vector3 soil)
    {
        (float stones, float twigs, float leaves, float coarse) = (0, 0, 0, 0);
        soil = default;
        for (int layer = 0; layer < ground.LayerCount; layer++)
        {
            float weight = ground.Weights[layer][cell] / 255f;
            stones += weight * litterKinds[layer].Stones;
            twigs += weight * litterKinds[layer].Twigs;
            leaves += weight * litterKinds[layer].Leaves;
            coarse += weight * litterKinds[layer].Coarse;
            soil += weight * ground.Averages[layer];
        }
        return new LitterKind(stones, twigs, leaves, coarse);
    }

    static void WriteStone(Span<Vertex> into, in LitterSpot spot, ref uint seed)
    {
        // Half a stone's length in metres. Sizes are spread so that most stones are small and few are as large as a fist.
        float size =
            (0.01f + 0.05f * MathF.Pow(1 - spot.Rank, 5) + 0.014f * GroundGrass.Next(ref seed))
            * spot.Coarse;
        Vector3 shape = new(
            size,
            size * (0.3f + 0.35f * GroundGrass.Next(ref seed)),
            size * (0.6f + 0.3f * GroundGrass.Next(ref seed))
        );
        float grey = Vector3.Dot(spot.Ground, new Vector3(0.34f));
        Vector3 colour = Vector3.Lerp(
            spot.Ground,
            new Vector3(grey),
            0.2f * GroundGrass.Next(ref seed)
        );
        WriteDome(into, spot, shape, colour * (0.5f + 0.6f * GroundGrass.Next(ref seed)), ref seed);
    }

    static void WriteTwig(Span<Vertex> into, in LitterSpot spot, ref uint seed)
    {
        float length = 0.06f + 0.2f * GroundGrass.Next(ref seed);
        Vector3 colour = new Vector3(0.16f, 0.115f, 0.075f) * (0.5f + GroundGrass.Next(ref seed));
        Vector3 shape = new(length, 0.012f, 0.009f);
        WriteDome(into, spot, shape, Vector3.Lerp(colour, spot.Ground, 0.25f), ref seed);
    }

    static void WriteLeaf(Span<Vertex> into, in LitterSpot spot, ref uint seed)
    {
        float size = 0.028f + 0.03f * GroundGrass.Next(ref seed);
        Vector3 colour = Vector3.Lerp(
            new Vector3(0.13f, 0.065f, 0.025f),
            new Vector3(0.36f, 0.22f, 0.05f),
            GroundGrass.Next(ref seed)
        );
        Vector3 shape = new(size, 0.009f, size * 0.6f);
        WriteDome(into, spot, shape, Vector3.Lerp(colour, spot.Ground, 0.3f), ref seed);
    }

    static void WriteDome(
        Span<Vertex> into,
        in LitterSpot spot,
        Vector3 shape,
        Vector3 colour,
        ref uint seed
    )
    {
        Vector3 up = Vector3.Normalize(spot.Slope);
        (float sin, float cos) = MathF.SinCos(GroundGrass.Next(ref seed) * MathF.Tau);
        Vector3 along = Vector3.Normalize(Vector3.Cross(up, new Vector3(sin, 0, cos)));
        Vector3 aside = Vector3.Cross(along, up);
        Vector3 tint = Vector3.Min(colour / LitterGrey * 15.9f, new Vector3(31));
        short packed = (short)((int)tint.X << 10 | (int)tint.Y << 5 | (int)tint.Z);
        uint second = (uint)(Maths.Clamp01(spot.Rank) * 255) << 8;
        for (int i = 0; i < DomeCorners; i++)
        {
            bool top = i == 2 * DomeSides;
            bool upper = i >= DomeSides;
            float turn =
                (i % DomeSides + 0.35f * GroundGrass.Next(ref seed)) * MathF.Tau / DomeSides;
            (float s, float c) = MathF.SinCos(turn);
            // The rings lie on a ball that is half sunk into the ground, with dents.
            float wide =
                top ? 0.15f
                : upper ? 0.45f + 0.4f * GroundGrass.Next(ref seed)
                : 0.75f + 0.45f * GroundGrass.Next(ref seed);
            Vector3 p = new(
                c * wide,
                top ? 0.85f
                    : upper ? 0.35f + 0.5f * GroundGrass.Next(ref seed)
                    : -0.3f,
                s * wide
            );
            Vector3 n = top
                ? Vector3.UnitY
                : new Vector3(c / shape.X, (upper ? 1.1f : 0.15f) / shape.Y, s / shape.Z);
            Vector3 q = p * shape;
            // Use a different normal for each corner, so that broken stones seem to have flat sides.
            n =
                Vector3.Normalize(n)
                + new Vector3(
                    GroundGrass.Next(ref seed) - 0.5f,
                    0,
                    GroundGrass.Next(ref seed) - 0.5f
                ) * 0.9f;
            // Stones are lit almost like the ground around them. In a low sun their sides would otherwise be white, or black
            // when lit from behind.
            n.Y += 1;
            ref Vertex v = ref into[i];
            v.Place = spot.Place + along * q.X + up * q.Y + aside * q.Z;
            v.SetNormal(Vector3.Normalize(along * n.X + up * n.Y + aside * n.Z));
            v.Part = packed;
            v.Picture = default;
            // Give the dome's lower edge a darker colour, as if little light reached the ground beside a stone or twig.
            v.Colour = (upper ? 0xFFu : 0x80u) | second;
        }
    }
}
