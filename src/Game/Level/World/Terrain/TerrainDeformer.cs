namespace Vostrane.Game;

/// <summary>
/// Lets wheels and bodies press ruts into soft ground. The heights sink around each contact, down to a limit below the
/// original ground, and deep ruts turn to dirt and mud.
/// </summary>
public partial class TerrainDeformer : BaseComponent
{
    /// <summary>
    /// The depth that each wheel contact adds to a rut is divided by this. At 200, a wheel leaves a visible rut after one
    /// pass and a deep one after ten.
    /// </summary>
    public const float HeightScale = 200;

    /// <summary>Largest width and length of a rut, in height samples.</summary>
    const int LargestPatch = 10;

    const float PaintStep = 0.05f;

    /// <summary>
    /// Rut depth in metres that separates earth from firm ground: layers in which ruts can't get this deep are gravel or
    /// stone.
    /// </summary>
    const float FirmRut = 0.035f;

    /// <summary>
    /// Rut depth in metres that separates soft ground from roads and race tracks. Those are packed so hard that they never turn to
    /// mud; else every race on the same track would be slower than the one before.
    /// </summary>
    const float SoftRut = 0.1f;

    /// <summary>
    /// Index of the ground layer that shallow ruts turn into. Deep ruts turn into <see
    /// cref="terrainDeformationTextureDeepNum"/>. -1 means that the level has no such layer.
    /// </summary>
    int terrainDeformationTextureNum = 1;
    int terrainDeformationTextureDeepNum;
    float intensityPerDeformationMeters = 0.1f;
    float maxDeformMeters = 0.6f;

    /// <summary>
    /// Depth in metres from which a rut turns to dirt; from <see cref="mudDepthMeters"/> on it turns to mud. Both are meant
    /// for soft ground, where ruts can be <see cref="maxDeformMeters"/> deep. On firmer ground they are smaller, in
    /// proportion to the deepest possible rut.
    /// </summary>
    float dirtDepthMeters = 0.25f;
    float mudDepthMeters = 0.45f;
    float widthMult = 1;

    /// <summary>
    /// Factor for the width of ruts; <see cref="testLengthMult"/> is the one for their length. 1 is the normal size; other
    /// values are for trials during development.
    /// </summary>
    float testWidthMult = 1;
    float testLengthMult = 1;

    /// <summary>
    /// Factor for the dirt or mud that each contact adds to a rut: so small that a truck can dig for a while before it gets
    /// stuck.
    /// </summary>
    float textureIntesity = 0.1f;

    /// <summary>
    /// How deep the last rut is, compared with the deepest one that its ground allows: from 0 to <see
    /// cref="maxDeformMeters"/> / <see cref="HeightScale"/>. From <see cref="dirtDepth"/> on the rut turns to dirt, from <see
    /// cref="mudDepth"/> on to mud.
    /// </summary>
    float lastDeform;
    float intensityMult = 1;
    float dirtDepth = 0.06f;
    float mudDepth = 0.05f;
    public bool deformEnabled { get; private set; }

    /// <summary>Original heights of the ground.</summary>
    [NotCopied]
    KeptHeights? heightMapBackup;

    /// <summary>Original layers of the ground cells that ruts have turned to dirt or mud, by index of the cell.</summary>
    [NotCopied]
    readonly Dictionary<int, int> alphaMapBackup = [];

    /// <summary>
    /// Cache of the cells that wheels stood on last (counted from 1) with their ground layers, since finding the layer means
    /// reading every layer's map.
    /// </summary>
    [NotCopied]
    readonly (int Cell, int Layer)[] recent = new (int, int)[256];
    LevelFile level = null!;
    TerrainCollider terr = null!;
    TerrainRenderer picture = null!;

    protected override void OnDestroyed() => heightMapBackup = null;

    /// <summary>
    /// Number of free entries to keep in <see cref="alphaMapBackup"/>, so that physics steps needn't allocate memory for it.
    /// </summary>
    const int PaintedAhead = 400;

    protected override void OnFrame()
    {
        heightMapBackup?.MakeReady();
        if (deformEnabled && alphaMapBackup.Capacity - alphaMapBackup.Count < PaintedAhead)
            alphaMapBackup.EnsureCapacity(2 * alphaMapBackup.Capacity + PaintedAhead);
    }

    protected override void OnFirstFrame()
    {
        deformEnabled = SettingsDataManager.hqTerrain.Value;
        if (LevelInfo.Current is not { } info || Get<TerrainCollider>() is not { } collider)
        {
            deformEnabled = false;
            return;
        }
        (level, terr, picture) = (info.File, collider, Get<TerrainRenderer>()!);
        // Finds the level's layers for bare earth, which appears in shallow ruts, and for mud, which appears in deep ones.
        terrainDeformationTextureNum = level.Layers.FindIndex(static l =>
            l.Surface == "offroad" && l.Rut >= FirmRut
        );
        terrainDeformationTextureDeepNum = level.Layers.FindIndex(static l => l.Surface == "mud");
        if (deformEnabled)
            InitHeight();
    }

    /// <summary>Stores the present heights of the ground as the original ones.</summary>
    public void InitHeight()
    {
        RefreshNormalizedHeights();
        heightMapBackup = picture.KeepHeights();
    }

    /// <summary>
    /// Calculates <see cref="dirtDepth"/> and <see cref="mudDepth"/> from the depths in metres. Call this after changing one
    /// of those.
    /// </summary>
    void RefreshNormalizedHeights() => InitHeightNormalized(HeightScale);

    void InitHeightNormalized(float heightScale)
    {
        intensityMult = intensityPerDeformationMeters / heightScale;
        dirtDepth = dirtDepthMeters / heightScale;
        mudDepth = mudDepthMeters / heightScale;
    }

    /// <summary>
    /// Position relative to the corner of the ground: x and z as fractions of the ground's width and length, y in metres
    /// divided by <see cref="HeightScale"/>.
    /// </summary>
    static Vector3 GetNormalizedPositionRelativeToTerrain(Vector3 pos, TerrainCollider terrain) =>
        (pos - terrain.Position) / (terrain.Size with { Y = HeightScale });

    /// <summary>Presses a rut into the ground where a wheel or body touches it.</summary>
    /// <param name="pos">The point of contact.</param>
    /// <param name="craterSizeInMeters">The rut's width in metres.</param>
    /// <param name="intensity">How hard the ground is pressed, from 0 to 1.</param>
    /// <param name="updateTexture">Whether the ground also turns to dirt or mud if the rut is deep.</param>
    /// <param name="matInt">The ground's softness, from 0 to 1000.</param>
    public void DestroyTerrain(
        Vector3 pos,
        float craterSizeInMeters,
        float intensity,
        bool updateTexture,
        float matInt
    )
    {
        lastDeform = 0;
        float strength = Maths.Clamp01(intensity) * Math.Clamp(matInt, 0, 1000);
        if (!deformEnabled || !(strength * HeightScale > 0.1f) || heightMapBackup is null)
            return;
        Deform(new QueuedDeform(pos, craterSizeInMeters, strength, updateTexture));
        if (updateTexture && lastDeform > dirtDepth)
            Paint(pos, craterSizeInMeters);
    }

    /// <summary>
    /// Depth in metres of the ground at a point below its original height. In levels without ruts, returns half of the
    /// greatest depth that a rut could have there.
    /// </summary>
    public float DepthAt(Vector3 place)
    {
        if (terr == null || heightMapBackup is null)
            return level is null ? 0 : FirmGround(place) / 2;
        float cells = (terr.Side - 1) / terr.Size.X;
        int x = Math.Clamp((int)MathF.Round((place.X - Position.X) * cells), 0, terr.Side - 1);
        int z = Math.Clamp((int)MathF.Round((place.Z - Position.Z) * cells), 0, terr.Side - 1);
        return heightMapBackup[x, z] - terr.Heights[z * terr.Heights.Row + x];
    }

    void Deform(QueuedDeform rut)
    {
        int side = terr.Side;
        Vector3 place = GetNormalizedPositionRelativeToTerrain(rut.pos, terr) * (side - 1);
        float width = MathF.Max(widthMult * rut.craterSizeInMeters, 0.6f);
        // Number of height samples that the rut reaches from the contact along x (<c>across</c>) and z (<c>along</c>). Those
        // farther from the contact sink less.
        float across = Reach(width * testWidthMult / terr.Size.X * (side - 1));
        float along = Reach(width * testLengthMult / terr.Size.Z * (side - 1));
        int x0 = (int)MathF.Ceiling(place.X - across);
        int z0 = (int)MathF.Ceiling(place.Z - along);
        int x1 = (int)MathF.Floor(place.X + across);
        int z1 = (int)MathF.Floor(place.Z + along);
        // Ruts that would reach past the level's edge are skipped.
        if (x0 < 0 || z0 < 0 || x1 >= side || z1 >= side)
            return;
        float drop = intensityMult * rut.intensity * (width / 3);
        float deepest = MathF.Min(maxDeformMeters, FirmGround(rut.pos));
        if (!(deepest > 0))
            return;
        GroundHeights heights = terr.Heights;
        KeptHeights before = heightMapBackup!;
        before.Keep(x0, z0, x1, z1);
        bool changed = false;
        float deep = 0;
        for (int row = z0; row <= z1; row++)
        for (int column = x0; column <= x1; column++)
        {
            float inside = MathF.Min(
                across - MathF.Abs(column - place.X),
                along - MathF.Abs(row - place.Z)
            );
            float share = Maths.Clamp01(inside * 2);
            int i = row * heights.Row + column;
            float untouched = before[column, row];
            float floor = untouched - deepest * share;
            float sunk = MathF.Min(heights[i], MathF.Max(heights[i] - drop * share, floor));
            changed |= sunk != heights[i];
            heights[i] = sunk;
            deep = MathF.Max(deep, untouched - sunk);
        }
        lastDeform = deep / deepest * maxDeformMeters / HeightScale;
        if (!changed)
            return;
        terr.NotifyEdited(x0, z0, x1, z1);
        picture.HeightsChanged(x0, z0, x1 - x0 + 1, z1 - z0 + 1);
    }

    /// <summary>Number of height samples that the rut reaches to each side of the contact.</summary>
    static float Reach(float samples) => Math.Clamp(samples / 2 + 0.5f, 1, LargestPatch / 2);

    /// <summary>
    /// Greatest depth in metres of a rut here. It is small on roads, so that a truck with spinning wheels doesn't dig itself
    /// in.
    /// </summary>
    float FirmGround(Vector3 place) => level.Layers[LayerAt(place)].Rut;

    int LayerAt(Vector3 place)
    {
        float perMetre = level.SurfaceSide / level.Size;
        int x = Math.Clamp((int)((place.X - Position.X) * perMetre), 0, level.SurfaceSide - 1);
        int z = Math.Clamp((int)((place.Z - Position.Z) * perMetre), 0, level.SurfaceSide - 1);
        int cell = z * level.SurfaceSide + x;
        ref (int Cell, int Layer) known = ref recent[cell % recent.Length];
        if (known.Cell != cell + 1)
            known = (cell + 1, FirstLayerOf(cell));
        return known.Layer;
    }

    int FirstLayerOf(int cell)
    {
        if (alphaMapBackup.TryGetValue(cell, out int most))
            return most;
        for (int i = 1; i < level.Surfaces.Length; i++)
            if (level.Surfaces[i][cell] > level.Surfaces[most][cell])
                most = i;
        return most;
    }

    static int Patch(float samples) => (int)samples < 2 ? 1 : Math.Min((int)samples, LargestPatch);

    void Paint(Vector3 pos, float size)
    {
        // Only earth turns to dirt and mud. Sand and stones look the same all the way down.
        GroundLayer ground = level.Layers[LayerAt(pos)];
        if (ground is { Surface: "sand" } or { Rut: < FirmRut })
            return;
        int wanted =
            lastDeform > mudDepth && ground.Rut >= SoftRut
                ? terrainDeformationTextureDeepNum
                : terrainDeformationTextureNum;
        if (wanted < 0)
            return;
        int side = level.SurfaceSide;
        float perMetre = side / level.Size;
        int across = Patch(widthMult * size * perMetre);
        int x0 = (int)((pos.X - Position.X) * perMetre - across / 2);
        int z0 = (int)((pos.Z - Position.Z) * perMetre - across / 2);
        if (x0 < 0 || z0 < 0 || x0 + across > side || z0 + across > side)
            return;
        int step = (int)(PaintStep * textureIntesity * 255);
        bool rose = false;
        for (int z = z0; z < z0 + across; z++)
        for (int x = x0; x < x0 + across; x++)
        {
            int i = z * side + x;
            if (level.Surfaces[wanted][i] >= 242)
                continue;
            rose = true;
            if (alphaMapBackup.TryAdd(i, LayerAt(pos)))
                recent[i % recent.Length] = default;
            level.Surfaces[wanted][i] = (byte)Math.Min(255, level.Surfaces[wanted][i] + step);
            for (int layer = 0; layer < level.Surfaces.Length; layer++)
                if (
                    layer != wanted
                    && !(
                        wanted == terrainDeformationTextureNum
                        && layer == terrainDeformationTextureDeepNum
                    )
                )
                    level.Surfaces[layer][i] = (byte)Math.Max(0, level.Surfaces[layer][i] - step);
        }
        if (rose)
            picture.WeightsChanged(x0, z0, across, across);
    }
}
