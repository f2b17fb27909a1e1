using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>
/// A light map for the ground of the whole level: shadows of hills and of all fixed objects, darkness at the foot of objects,
/// and lamps. It is calculated once for each position of the sun, and is cheap to read. It also covers distant ground, which
/// the sun's own shadow maps don't reach.
/// </summary>
sealed unsafe class GroundLight(TerrainRenderer ground)
{
    /// <summary>Width and height of the light map in texels.</summary>
    const int Side = 2048;

    /// <summary>Width and height of the grid for shadows of hills. These are soft, so half the resolution is enough.</summary>
    const int LandSide = Side / 2;

    /// <summary>Width and height in texels of a part of the light map that is calculated at once.</summary>
    const int PartSide = 512;

    readonly StandingShadows shadows = new();

    DrawnTexture? picture;

    int life;

    Vector3 lightFrom;

    int scatters = -1;

    byte[] openness = [];

    /// <summary>How much sunlight reaches each point of the ground past the hills.</summary>
    byte[] sun = [];

    /// <summary>Distance in metres over which the floodlights' light fades out around the areas that they light.</summary>
    const float FloodEdge = 26;

    /// <summary>
    /// By night, the glow of floodlights brightens the sky over the areas that they light. This is how much light the sky
    /// gives elsewhere, as a fraction of that inside these areas.
    /// </summary>
    const float WithoutGlow = 0.3f;

    /// <summary>Areas lit by floodlights at night.</summary>
    public IReadOnlyList<LevelVolume> Floodlit { get; set; } = [];

    /// <summary>Fraction of the floodlights' light that reaches a point.</summary>
    float FloodAt(Vector2 at)
    {
        float light = 0;
        foreach (LevelVolume area in Floodlit)
        {
            StandingBox box = new(
                new Vector2(area.Position.X, area.Position.Z),
                new Vector2(area.Size.X, area.Size.Z) / 2,
                area.Heading
            );
            float near = 1 - MathF.Min(box.DistanceTo(at) / FloodEdge, 1);
            light = MathF.Max(light, near * near * (3 - 2 * near));
        }
        return light;
    }

    /// <summary>Lamps that light the ground around them by night.</summary>
    public IReadOnlyList<StandingLamp> Lamps
    {
        get;
        set
        {
            field = value;
            scatters = -1;
        }
    } = [];

    /// <summary>Outlines of houses, rocks and other objects that darken the ground around their foot.</summary>
    public IReadOnlyList<StandingBox> Feet
    {
        get;
        set
        {
            field = value;
            scatters = -1;
        }
    } = [];

    /// <summary>Objects that never move and cast shadows, in addition to scattered plants and stones.</summary>
    public IReadOnlyList<MeshRenderer> Things
    {
        get;
        set
        {
            field = value;
            scatters = -1;
        }
    } = [];

    /// <summary>Distance in metres up to which an object darkens the ground around its foot.</summary>
    const float FootReach = 1.5f;

    /// <summary>
    /// A square part of the light map. Each texel has four values: sunlight on bare ground, sunlight below trees, openness to
    /// the sky, and lamps.
    /// </summary>
    readonly record struct Part(int X, int Z, int Side, byte[] Light)
    {
        /// <summary>The first and last texel of this part within a distance of a point, along one axis.</summary>
        /// <param name="at">The point, in texels of the whole light map.</param>
        /// <param name="reach">The distance in texels.</param>
        /// <param name="from">The part's first texel along this axis.</param>
        public (int First, int Last) Around(float at, float reach, int from) =>
            (Math.Max((int)(at - reach) - from, 0), Math.Min((int)(at + reach) - from, Side - 1));
    }

    void Darken(in StandingBox foot, Part part)
    {
        float step = ground.Size / Side;
        float reach = foot.Half.Length() + FootReach;
        (int x0, int x1) = part.Around(foot.Middle.X / step, reach / step, part.X);
        (int z0, int z1) = part.Around(foot.Middle.Y / step, reach / step, part.Z);
        for (int z = z0; z <= z1; z++)
        for (int x = x0; x <= x1; x++)
        {
            Vector2 at = new(part.X + x + 0.5f, part.Z + z + 0.5f);
            float near = 1 - MathF.Min(foot.DistanceTo(at * step) / FootReach, 1);
            ref byte open = ref part.Light[(z * part.Side + x) * 4 + 2];
            open = Math.Min(open, (byte)(255 * (1 - 0.75f * near * near)));
        }
    }

    /// <summary>Darkens the ground around the foot of each plant or stone in a part of the light map.</summary>
    void Darken(Scatter scatter, Part part)
    {
        if (scatter.Mesh is not { } mesh || !scatter.CastShadows || mesh.Bounds.Size.Y < 0.3f)
            return;
        Vector3 box = mesh.Bounds.Size;
        float scale = Side / ground.Size;
        // Objects higher than 3 m count as trees. A tree's crown takes some light from a wide area, and its trunk nearly all
        // light from a narrow ring. A stone only does the latter.
        bool isTree = box.Y > 3;
        // Only grass and flowers bend in the wind. They darken the ground less, because they let light through and disappear
        // at a distance where a dark spot below them would still be seen.
        bool isThin =
            !isTree && Array.Exists(mesh.Colours, static colour => (colour >> 16 & 255) > 0);
        float strength =
            isTree ? 0.40f
            : isThin ? 0.12f
            : 0.55f;
        float wide = (box.X + box.Z) / 4;
        foreach (ScatterPiece piece in scatter.Pieces)
        {
            Vector2 foot = new Vector2(piece.Position.X, piece.Position.Z) * scale;
            float reach = (wide * piece.Scale + (isTree ? 0.5f : 0.45f)) * scale;
            if (
                foot.X + reach < part.X
                || foot.Y + reach < part.Z
                || foot.X - reach > part.X + part.Side
                || foot.Y - reach > part.Z + part.Side
            )
                continue;
            Spot(part, foot, reach, strength, isTree ? BelowCrowns : Deepest);
            if (isTree)
                Spot(part, foot, 1.1f * piece.Scale * scale, 0.45f, Deepest);
        }
    }

    /// <summary>
    /// How dark the ground below trees can get: the least openness to the sky, from 0 (closed) to 255 (open). Right beside
    /// trunks and stones it can get as low as <see cref="Deepest"/>.
    /// </summary>
    const byte BelowCrowns = 205;
    const byte Deepest = 110;

    static void Spot(Part part, Vector2 at, float radius, float strength, byte deepest)
    {
        radius = MathF.Max(radius, 1.2f);
        (int x0, int x1) = part.Around(at.X, radius, part.X);
        (int z0, int z1) = part.Around(at.Y, radius, part.Z);
        at -= new Vector2(part.X + 0.5f, part.Z + 0.5f);
        for (int z = z0; z <= z1; z++)
        for (int x = x0; x <= x1; x++)
        {
            float far = Vector2.DistanceSquared(new Vector2(x, z), at) / (radius * radius);
            if (far >= 1)
                continue;
            ref byte open = ref part.Light[(z * part.Side + x) * 4 + 2];
            open = Math.Max((byte)(open * (1 - strength * (1 - far))), Math.Min(open, deepest));
        }
    }

    /// <summary>
    /// How quickly the light of lamps and fires fades: at a distance d, as a fraction of the lamp's range, it is divided by 1
    /// + 40 d².
    /// </summary>
    const float Fall = 40;

    /// <summary>
    /// Adds a lamp's light to the ground around it. The light map stores square roots, because dim areas need finer steps.
    /// </summary>
    void Shine(StandingLamp lamp, Part part)
    {
        // Lamps on high posts are stronger, so that the ground below them is as bright as below a lamp at a door.
        float high =
            MathF.Max(lamp.Place.Y - ground.HeightAt(lamp.Place.X, lamp.Place.Z), 0) / lamp.Range;
        float strength = 1 + 0.7f * high * high * Fall;
        float step = ground.Size / Side;
        (int x0, int x1) = part.Around(lamp.Place.X / step, lamp.Range / step, part.X);
        (int z0, int z1) = part.Around(lamp.Place.Z / step, lamp.Range / step, part.Z);
        for (int z = z0; z <= z1; z++)
        for (int x = x0; x <= x1; x++)
        {
            Vector2 at = new Vector2(part.X + x + 0.5f, part.Z + z + 0.5f) * step;
            Vector3 way = new Vector3(at.X, ground.HeightAt(at.X, at.Y), at.Y) - lamp.Place;
            float far = way.Length();
            float share = far / lamp.Range;
            float edge = Maths.Clamp01(1 - share * share);
            // Light gets weaker with distance, and fades out completely at the end of its range.
            share = strength * edge * edge / (1 + share * share * Fall);
            if (lamp.Aim != default)
            {
                float ahead = Vector3.Dot(way, lamp.Aim);
                float cone = Maths.Clamp01(1.4f * ahead / far - 0.3f);
                // Leave out the ground directly in front of the lamp. Texels are half a metre apart, so the object that
                // carries the lamp would seem to be lit by it.
                share *= 0.7f * cone * cone * Maths.Clamp01(ahead - 0.5f);
            }
            ref byte value = ref part.Light[(z * part.Side + x) * 4 + 3];
            // Overlapping lamps add up to less than their sum, so that the ground isn't dazzling.
            float dark = (1 - value * value / (255f * 255)) * (1 - MathF.Min(share, 0.7f));
            value = (byte)(MathF.Sqrt(1 - dark) * 255);
        }
    }

    /// <summary>
    /// Whether the light map is updated part by part over several frames when the level changes, so that no frame takes long.
    /// True in the level editor.
    /// </summary>
    public bool Waits { get; set; }

    /// <summary>Whether the ground has changed since the light map was last calculated.</summary>
    bool isDated;

    /// <summary>Calculates the light map again, after the ground's shape has been changed for good.</summary>
    public void Relight() => isDated = true;

    /// <summary>Background task that calculates the parts of the light map that have changed, for a direction of the sun.</summary>
    Task<(Vector3 ToSun, Part[] Parts)>? relighting;

    /// <summary>
    /// Newly calculated parts of the light map that aren't shown yet, sorted so that the one nearest to the camera is last.
    /// Each frame shows the last one and removes it from the list.
    /// </summary>
    readonly List<Part> finished = [];

    /// <summary>
    /// Keeps the light map up to date in the level editor: a background task calculates the parts that have changed, and each
    /// frame shows one of them, beginning near the camera.
    /// </summary>
    void RenewSlice(Vector3 toSun, SunShadow.CasterDrawing drawCasters)
    {
        if (relighting is { IsCompletedSuccessfully: true })
        {
            (lightFrom, Part[] parts) = relighting.Result;
            relighting = null;
            Vector3 eye = (Camera.Main?.Position ?? default) * (Side / ground.Size);
            finished.AddRange(parts.OrderByDescending(part => DistanceTo(part, eye)));
        }
        if (finished.Count > 0)
        {
            Part part = finished[^1];
            finished.RemoveAt(finished.Count - 1);
            if (Fill(part, lightFrom, drawCasters))
                Measure(part);
        }
        else if (relighting is null && (isDated || scatters < 0 || !IsLitFrom(toSun)))
        {
            bool all = !IsLitFrom(toSun);
            Scatter[] plants = [.. Scatter.All];
            (isDated, scatters) = (false, Scatter.Changes);
            relighting = Task.Run(() => (toSun, ChangedParts(toSun, plants, all)));
        }
    }

    /// <summary>Number of parts along each edge of the light map that the level editor renews one by one.</summary>
    const int Slices = 8;

    /// <summary>
    /// A checksum for each part of the light map that the level editor can renew by itself. If it differs from the new one,
    /// the part has changed.
    /// </summary>
    readonly int[] sums = new int[Slices * Slices];

    Part[] ChangedParts(Vector3 toSun, Scatter[] plants, bool all)
    {
        const int side = Side / Slices;
        openness = Openness();
        sun = SunRows(toSun);
        Part[] parts = new Part[Slices * Slices];
        bool[] differs = new bool[parts.Length];
        Parallel.For(
            0,
            parts.Length,
            i =>
            {
                parts[i] = Compose(i % Slices * side, i / Slices * side, side, plants);
                HashCode sum = new();
                sum.AddBytes(parts[i].Light);
                differs[i] = all || sums[i] != sum.ToHashCode();
                sums[i] = sum.ToHashCode();
            }
        );
        // A part is also renewed if a neighbouring one has changed, because shadows of trees and houses reach across the
        // border.
        return
        [
            .. parts.Where(
                (part, i) =>
                    parts
                        .Where((_, other) => differs[other])
                        .Any(other =>
                            Math.Abs(other.X - part.X) <= side && Math.Abs(other.Z - part.Z) <= side
                        )
            ),
        ];
    }

    /// <summary>Squared distance in texels between the middle of a part and a position.</summary>
    static float DistanceTo(Part part, Vector3 eye) =>
        Vector2.DistanceSquared(
            new Vector2(part.X, part.Z) + new Vector2(part.Side / 2),
            new Vector2(eye.X, eye.Z)
        );

    /// <summary>Whether the light map was calculated for this direction of the sun, or nearly so.</summary>
    bool IsLitFrom(Vector3 toSun) => Vector3.Dot(toSun, lightFrom) > 0.9998f;

    /// <summary>Positions where trees were felled or set up again since the light map was calculated.</summary>
    readonly List<Vector3> changed = [];

    /// <summary>Marks the light around a point to be recalculated, after an object there has disappeared.</summary>
    public void Change(Vector3 place) => changed.Add(place);

    /// <summary>
    /// Returns the light map for a position of the sun, recalculated if that has changed. This draws shadows, so the render
    /// target and the shared shader values must be set again afterwards.
    /// </summary>
    public uint Picture(Vector3 toSun, SunShadow.CasterDrawing drawCasters)
    {
        bool fresh = life != Gpu.Life || picture is null;
        if (Waits && !fresh)
        {
            RenewSlice(toSun, drawCasters);
            return picture!.Read;
        }
        bool stays = !fresh && IsLitFrom(toSun) && scatters == Scatter.Changes;
        if (stays && changed.Count == 0)
            return picture!.Read;
        if (fresh)
        {
            picture = new DrawnTexture(Side, Side);
            Gpu.Bind(0, picture.Read);
            Gpu.Filter(TextureTarget.Texture2D, true, false, false);
            TerrainRenderer.Mirror(TextureTarget.Texture2D);
            life = Gpu.Life;
        }
        if (stays)
        {
            FillAround(changed[^1], toSun, drawCasters);
            changed.RemoveAt(changed.Count - 1);
            return picture!.Read;
        }
        if (openness.Length == 0)
            openness = Openness();
        sun = sunlit is { } ahead && ahead.ToSun == toSun ? ahead.Rows : SunRows(toSun);
        sunlit = null;
        changed.Clear();
        Part[] parts = new Part[Side / PartSide * (Side / PartSide)];
        Parallel.For(
            0,
            parts.Length,
            i =>
                parts[i] = Compose(
                    i % (Side / PartSide) * PartSide,
                    i / (Side / PartSide) * PartSide,
                    PartSide,
                    Scatter.All
                )
        );
        foreach (Part part in parts)
            if (Fill(part, toSun, drawCasters))
                Measure(part);
        (lightFrom, scatters) = (toSun, Scatter.Changes);
        return picture!.Read;
    }

    /// <summary>Width in metres of the square that is recalculated around a felled tree.</summary>
    const float ChangedSize = 64;

    void FillAround(Vector3 place, Vector3 toSun, SunShadow.CasterDrawing drawCasters)
    {
        float scale = Side / ground.Size;
        int side = Math.Min((int)(ChangedSize * scale), Side);
        // The recalculated square isn't centred on the felled tree, but shifted away from the sun, because the tree's shadow
        // falls to that side.
        Vector2 middle = new Vector2(place.X - toSun.X * 12, place.Z - toSun.Z * 12) * scale;
        int x = Math.Clamp((int)middle.X - side / 2, 0, Side - side);
        int z = Math.Clamp((int)middle.Y - side / 2, 0, Side - side);
        Fill(Compose(x, z, side, Scatter.All), toSun, drawCasters);
    }

    bool Fill(Part part, Vector3 toSun, SunShadow.CasterDrawing drawCasters)
    {
        fixed (byte* p = part.Light)
            picture!.Change(part.X, part.Z, part.Side, part.Side, p, part.Side);
        return shadows.Draw(
            picture,
            new TerrainRenderer.Area(part.X, part.Z, part.Side, part.Side),
            ground,
            toSun,
            drawCasters
        );
    }

    /// <summary>The ground is divided into this many squares along each side, to store the average sunlight of each.</summary>
    const int SquareSide = 128;

    /// <summary>Fraction of the sunlight that reaches the ground in each square, past trees and rocks.</summary>
    readonly float[] sunny = new float[SquareSide * SquareSide];

    /// <summary>
    /// Calculates how much sunlight reaches each square of a part of the light map, so that the frame's brightness can adapt
    /// to the shade. Reads the part back from the graphics card first, as only there the shadows of objects are included.
    /// Done once for each position of the sun.
    /// </summary>
    void Measure(Part part)
    {
        const int texels = Side / SquareSide;
        shadows.Read(part.X, part.Z, part.Side, part.Light);
        for (int z = 0; z < part.Side; z += texels)
        for (int x = 0; x < part.Side; x += texels)
        {
            int sum = 0;
            for (int i = 0; i < texels * texels; i++)
                sum += part.Light[((z + i / texels) * part.Side + x + i % texels) * 4 + 1];
            sunny[(part.Z + z) / texels * SquareSide + (part.X + x) / texels] =
                sum / (255f * texels * texels);
        }
    }

    /// <summary>Fraction of the sunlight that reaches the ground around a point.</summary>
    public float SunAround(Vector2 place)
    {
        Vector2 at = place * (SquareSide / ground.Size);
        int x = Math.Clamp((int)at.X, 0, SquareSide - 1);
        int z = Math.Clamp((int)at.Y, 0, SquareSide - 1);
        return picture is null ? 1 : sunny[z * SquareSide + x];
    }

    /// <summary>Calculates a part of the light map, except for the shadows of objects.</summary>
    Part Compose(int left, int top, int side, IReadOnlyList<Scatter> plants)
    {
        Part part = new(left, top, side, new byte[side * side * 4]);
        for (int z = 0; z < side; z++)
        {
            // Along each axis, two texels of the light map share one point of the grid with the hills' shadows. Each texel is
            // therefore blended from the nearest grid point and those beside it.
            int row = Math.Min((top + z) / 2, LandSide - 1);
            int other = Math.Clamp(row + ((top + z) % 2 == 0 ? -1 : 1), 0, LandSide - 1);
            for (int x = 0; x < side; x++)
            {
                int column = Math.Min((left + x) / 2, LandSide - 1);
                int beside = Math.Clamp(column + ((left + x) % 2 == 0 ? -1 : 1), 0, LandSide - 1);
                int near = row * LandSide;
                int far = other * LandSide;
                int at = (z * side + x) * 4;
                part.Light[at] = part.Light[at + 1] = (byte)(
                    (
                        9 * sun[near + column]
                        + 3 * (sun[near + beside] + sun[far + column])
                        + sun[far + beside]
                    ) >> 4
                );
                part.Light[at + 2] = open[near + column];
            }
        }
        foreach (Scatter scatter in plants)
            Darken(scatter, part);
        foreach (StandingBox foot in Feet)
            Darken(foot, part);
        foreach (StandingLamp lamp in Lamps)
            Shine(lamp, part);
        return part;
    }

    /// <summary>
    /// Light from the sky at each grid point: how much of the sky is visible there, reduced outside floodlit areas, where the
    /// floodlights' glow is missing.
    /// </summary>
    byte[] open = [];

    /// <summary>
    /// The sunlight that reaches each grid point past the hills, calculated in advance for the sun's direction ToSun.
    /// </summary>
    (Vector3 ToSun, byte[] Rows)? sunlit;

    /// <summary>Calculates the shadows of hills in advance, on a background thread.</summary>
    public void Prepare()
    {
        openness = Openness();
        sunlit = (Sky.ToSun, SunRows(Sky.ToSun));
    }

    public void Forget()
    {
        picture?.Dispose();
        picture = null;
        (openness, sunlit) = ([], null);
        changed.Clear();
        finished.Clear();
    }

    byte[] SunRows(Vector3 toSun)
    {
        byte[] light = new byte[LandSide * LandSide];
        open = new byte[LandSide * LandSide];
        LandRows land = new(ground.Heights, ground.Size, LandSide);
        Parallel.For(
            0,
            LandSide,
            z => SunRow(land, z, toSun, light.AsSpan(z * LandSide, LandSide))
        );
        return light;
    }

    /// <summary>A height so low that no ray of sunlight is blocked by it, used beyond the level's border.</summary>
    const float Abyss = -1e6f;

    void SunRow(LandRows land, int z, Vector3 toSun, Span<byte> into)
    {
        float step = ground.Size / LandSide;
        Vector2 flat = new(toSun.X, toSun.Z);
        float run = flat.Length();
        float rise = run < 0.001f ? 1000 : toSun.Y / run;
        flat = run < 0.001f ? Vector2.UnitX : flat / run;
        Span<float> from = stackalloc float[land.Width];
        Span<float> there = stackalloc float[land.Width];
        // For each point of the row: how closely its ray towards the sun passes above the hills. From this follows how much
        // of the sun is visible at the point.
        Span<float> gaps = stackalloc float[land.Width];
        gaps.Fill(1);
        land.Read(0, (z + 0.5f) * step, from);
        if (rise < 4)
            for (float far = 1.5f; far < 420; far *= 1.22f)
            {
                float row = (z + 0.5f) * step + flat.Y * far;
                if (row < 0 || row > ground.Size)
                    break;
                land.Read(flat.X * far, row, there, Abyss);
                Narrow(gaps, from, there, rise * far + 0.05f, 1 / (far * 0.06f + 0.25f));
            }
        for (int x = 0; x < LandSide; x++)
        {
            float flood = Sky.Unlit < 1 ? FloodAt(new Vector2(x + 0.5f, z + 0.5f) * step) : 1;
            float gap = Maths.Clamp01(gaps[land.IndexOf(x)]);
            into[x] = (byte)(gap * float.Lerp(Sky.Unlit, 1, flood) * 255);
            open[z * LandSide + x] = (byte)(
                openness[z * LandSide + x] * float.Lerp(WithoutGlow, 1, flood)
            );
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void Narrow(
        Span<float> gaps,
        Span<float> from,
        Span<float> there,
        float rise,
        float scale
    )
    {
        Span<Vector256<float>> gap = MemoryMarshal.Cast<float, Vector256<float>>(gaps);
        Span<Vector256<float>> low = MemoryMarshal.Cast<float, Vector256<float>>(from);
        Span<Vector256<float>> high = MemoryMarshal.Cast<float, Vector256<float>>(there);
        Vector256<float> up = Vector256.Create(rise);
        Vector256<float> half = Vector256.Create(0.5f);
        for (int i = 0; i < gap.Length; i++)
            gap[i] = Vector256.Min(gap[i], (low[i] + up - high[i]) * scale + half);
    }

    /// <summary>
    /// Calculates how much of the sky is visible past the hills at each grid point, from the ground's height in eight
    /// directions.
    /// </summary>
    byte[] Openness()
    {
        byte[] open = new byte[LandSide * LandSide];
        LandRows land = new(ground.Heights, ground.Size, LandSide);
        Parallel.For(0, LandSide, z => OpenRow(land, z, open.AsSpan(z * LandSide, LandSide)));
        return open;
    }

    void OpenRow(LandRows land, int z, Span<byte> into)
    {
        ReadOnlySpan<float> ways = [1.5f, 5, 14, 40];
        float row = (z + 0.5f) * ground.Size / LandSide;
        Span<float> from = stackalloc float[land.Width];
        Span<float> there = stackalloc float[land.Width];
        Span<float> steepest = stackalloc float[land.Width];
        Span<float> hidden = stackalloc float[land.Width];
        hidden.Clear();
        land.Read(0, row, from);
        for (int i = 0; i < 8; i++)
        {
            (float dz, float dx) = MathF.SinCos(i * MathF.PI / 4);
            steepest.Clear();
            foreach (float far in ways)
            {
                land.Read(dx * far, row + dz * far, there);
                Steepen(steepest, from, there, 1 / far);
            }
            Hide(hidden, steepest);
        }
        for (int x = 0; x < LandSide; x++)
            into[x] = (byte)(255 * Math.Clamp(1.04f - hidden[land.IndexOf(x)] / 8, 0.5f, 1));
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void Steepen(Span<float> steepest, Span<float> from, Span<float> there, float scale)
    {
        Span<Vector256<float>> most = MemoryMarshal.Cast<float, Vector256<float>>(steepest);
        Span<Vector256<float>> low = MemoryMarshal.Cast<float, Vector256<float>>(from);
        Span<Vector256<float>> high = MemoryMarshal.Cast<float, Vector256<float>>(there);
        for (int i = 0; i < most.Length; i++)
            most[i] = Vector256.Max(most[i], (high[i] - low[i]) * scale);
    }

    /// <summary>
    /// Adds up, for a row of ground points, how much of the sky is hidden by hills. Each call adds one direction: 0 for flat
    /// land, almost 1 for a cliff.
    /// </summary>
    /// <param name="hidden">The sum for each point.</param>
    /// <param name="steepest">The steepest slope from each point up to a hill in this direction.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void Hide(Span<float> hidden, Span<float> steepest)
    {
        Span<Vector256<float>> sum = MemoryMarshal.Cast<float, Vector256<float>>(hidden);
        Span<Vector256<float>> slope = MemoryMarshal.Cast<float, Vector256<float>>(steepest);
        for (int i = 0; i < sum.Length; i++)
            sum[i] += slope[i] / Vector256.Sqrt(slope[i] * slope[i] + Vector256<float>.One);
    }
}
