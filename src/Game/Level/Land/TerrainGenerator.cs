namespace Vostrane.Game;

/// <summary>
/// Generates a new level for a landscape: hills from two layers of noise, erosion, dunes, mountains, ground layers by height
/// and slope, tracks, mud and starting positions. The same seed always gives the same level.
/// </summary>
public sealed class TerrainGenerator(Landscape land, int seed)
{
    const int HeightSide = 2049;
    const int SurfaceSide = 1024;

    /// <summary>
    /// Width and length, in points, of the coarse height grid, whose points are 2 m apart. Finer details are added later.
    /// </summary>
    const int RoughSide = 513;

    /// <summary>Width in metres of the strip along the level's edge that stays free of water.</summary>
    const float Rim = 50;

    // Number of cells by which borders between ground layers are blurred. The next values make these borders irregular: the
    // first sets how much, and the others how wide their curves are, in metres.
    const int blurRadius = 3;
    const float mapNoiseAmount = 0.25f;
    const float mapNoiseWidth = 11;
    const float mapSecondaryNoiseWidth = 100;
    const float mapFinestNoiseWidth = 3.3f;

    /// <summary>Height in metres above a frozen lake up to which its shore is flattened.</summary>
    const float Shore = 1.5f;

    readonly Chance chance = new(seed);
    LevelFile level = null!;
    LandNoise noise = null!;
    Dunes dunes = null!;
    Mountains mountains = null!;

    /// <summary>The hills alone; <see cref="rough"/> also has the dunes and mountains.</summary>
    LandGrid hills = null!;
    LandGrid rough = null!;

    /// <summary>World height of the lakes, open or frozen; a very low value if there are none.</summary>
    float lake = float.MinValue;

    public LevelFile Generate(string name)
    {
        level = land.Empty(name);
        noise = new LandNoise(chance);
        dunes = new Dunes(land.Dunes, noise);
        mountains = new Mountains(land.Mountains, noise, chance, level.Size);
        hills = Shape();
        if (land.Water > 0 || land.Ice > 0)
            lake = hills.Values.Min() + MathF.Max(land.Water, land.Ice) * land.Height;
        if (land.Ice > 0)
            Freeze();
        rough = new LandGrid(RoughSide, level.Size).Fill((x, z) => hills.At(x, z) + AddedAt(x, z));
        LandGrid heights = new LandGrid(HeightSide, level.Size).Fill(Detailed);
        level.Heights = new GroundHeights(heights.Values, HeightSide);
        GenerateBiomMap();
        if (land.Water > 0)
            AddWater();
        // Tracks and landmarks keep away from lakes, even from frozen ones.
        float shore = land.Ice > 0 ? lake + 0.3f : lake;
        new TrackPlanner(land, level, rough, chance, shore).AddTracks();
        new SightPlanner(land, level, rough, chance, shore).AddSights();
        return level;
    }

    /// <summary>Generates the hills' heights in metres above their lowest point.</summary>
    LandGrid Shape()
    {
        LandGrid shape = new LandGrid(RoughSide, level.Size).Fill(
            (x, z) =>
            {
                float coarse = Hills(x / land.Stretch, z, land.Level1Step, 0, land.Ridges);
                float fine = Hills(x / land.Stretch, z, land.Level2Step, 37, land.Crests);
                // Makes the small hills higher on mountains and lower in valleys.
                fine *= 1 + land.Crests * (2.4f * coarse - 1);
                return coarse / land.Level1Div + fine / land.Level2Div;
            }
        );
        shape.Blur(1);
        shape.Normalise();
        foreach (ref float height in shape.Values.AsSpan())
            height = Remap(height);
        // The curve that converts the generated heights to the final ones has corners, which leave edges in the terrain.
        // Smooth these.
        shape.Blur(3);
        shape.Normalise();
        foreach (ref float height in shape.Values.AsSpan())
            height *= land.Height;
        shape.Slide(MathF.Tan(land.Steepest * MathF.PI / 180));
        if (land.Wear > 0)
            new Rain(shape, chance).Fall(land.Wear);
        return shape;
    }

    /// <summary>Fills the lowest valleys with ice, and lets their shores rise gently from it.</summary>
    void Freeze()
    {
        foreach (ref float height in hills.Values.AsSpan())
        {
            float above = MathF.Max(height - lake, 0);
            height = lake + above * above / (above + Shore);
        }
    }

    /// <summary>Height in metres that dunes and mountains add to the hills.</summary>
    float AddedAt(float x, float z)
    {
        float rock = mountains.HeightAt(x, z);
        return rock + dunes.HeightAt(x, z) * BesideRock(rock);
    }

    /// <summary>Height of dunes on a mountain, as a fraction of that on flat land: they only reach its foot.</summary>
    /// <param name="rock">The mountain's height there in metres.</param>
    static float BesideRock(float rock) => LandRim.Smooth(9, 1, rock);

    /// <summary>Returns noise from 0 to 1 that forms hills.</summary>
    /// <param name="x">The position in metres.</param>
    /// <param name="z">The position in metres.</param>
    /// <param name="width">The hills' width in metres.</param>
    /// <param name="apart">An offset that gives each kind of hill a pattern of its own.</param>
    /// <param name="ridges">0 for round hills, up to 1 for sharp ridges.</param>
    float Hills(float x, float z, float width, float apart, float ridges)
    {
        // Perfectly straight ridges would look artificial, so the position is shifted randomly: along each axis, by up to an
        // eighth of the hills' width.
        float away = width / 4;
        x += away * (noise.At(x, z, width * 0.8f, apart + 11) - 0.5f);
        z += away * (noise.At(x, z, width * 0.8f, apart + 23) - 0.5f);
        float hill = noise.At(x, z, width, apart);
        float ridge = 1 - MathF.Abs(2 * hill - 1);
        return hill + (ridge * ridge - hill) * ridges;
    }

    float Remap(float height)
    {
        float inStart = 0;
        float outStart = 0;
        foreach (LayerDefinition layer in land.LayerDefinitions)
        {
            if (height < inStart + layer.InputRange)
                return outStart + layer.OutputRange / layer.InputRange * (height - inStart);
            inStart += layer.InputRange;
            outStart += layer.OutputRange;
        }
        return outStart;
    }

    /// <summary>The final height at a position: eroded hills, dunes and mountains, with small bumps added.</summary>
    float Detailed(float x, float z)
    {
        float ground = Soft(x, z);
        float bumps =
            1.6f * (noise.At(x, z, 23, 81) - 0.5f)
            + 0.7f * (noise.At(x, z, 7.3f, 91) - 0.5f)
            + 0.25f * (noise.At(x, z, 2.1f, 97) - 0.5f);
        // Ice is nearly flat.
        float share = land.Ice > 0 ? LandRim.Smooth(0, 0.4f, ground - lake) : 1;
        return ground + AddedAt(x, z) + land.Roughness * bumps * (0.1f + 0.9f * share);
    }

    /// <summary>Height of the hills, averaged over four points nearby to round off corners.</summary>
    float Soft(float x, float z)
    {
        float r = hills.Cell / 2;
        return (
                hills.At(x - r, z - r)
                + hills.At(x + r, z - r)
                + hills.At(x - r, z + r)
                + hills.At(x + r, z + r)
            ) / 4;
    }

    /// <summary>Paints the kinds of ground by height and steepness.</summary>
    void GenerateBiomMap()
    {
        LandGrid[] weights = [.. level.Layers.Select(_ => new LandGrid(SurfaceSide, level.Size))];
        Parallel.For(
            0,
            SurfaceSide,
            row =>
            {
                for (int column = 0; column < SurfaceSide; column++)
                {
                    (float x, float z) = (column * weights[0].Cell, row * weights[0].Cell);
                    // Varies height and slope randomly, because borders between ground layers that follow one height exactly
                    // would look like lines on a map.
                    float wander =
                        Wave(x, z, mapNoiseWidth)
                        + 2 * Wave(x, z, mapSecondaryNoiseWidth)
                        + Wave(x, z, mapFinestNoiseWidth);
                    float height = rough.At(x, z) / land.Height + mapNoiseAmount * 0.1f * wander;
                    float steepness =
                        MathF.Atan(rough.SlopeAt(x, z).Length()) * 180 / MathF.PI
                        + mapNoiseAmount * 10 * wander;
                    weights[GroundAt(x, z, height, steepness, wander)][column, row] = 1;
                }
            }
        );
        byte[] cells = new byte[SurfaceSide * SurfaceSide];
        level.SurfaceSide = SurfaceSide;
        level.Surfaces = new LayerWeights[weights.Length];
        for (int i = 0; i < weights.Length; i++)
        {
            weights[i].Blur(blurRadius);
            for (int cell = 0; cell < cells.Length; cell++)
                cells[cell] = (byte)MathF.Round(weights[i].Values[cell] * byte.MaxValue);
            level.Surfaces[i] = new LayerWeights(cells);
        }

        float Wave(float x, float z, float width) => 2 * noise.At(x, z, width, 0) - 1;
    }

    /// <summary>Returns the index of the ground layer for a position.</summary>
    /// <param name="x">The position in metres.</param>
    /// <param name="z">The position in metres.</param>
    /// <param name="height">The height as a fraction of the land's height.</param>
    /// <param name="steepness">The slope in degrees.</param>
    /// <param name="wander">A random value round 0, which makes borders between layers irregular.</param>
    int GroundAt(float x, float z, float height, float steepness, float wander)
    {
        if (land.Ice > 0 && wander > -0.35f && rough.At(x, z) < lake + 0.05f)
            return land.IceGround;
        float cover = dunes.CoverAt(x, z) * BesideRock(mountains.HeightAt(x, z));
        if (cover > 0 && cover + 0.12f * wander > 0.45f)
            return land.Dunes.Ground;
        int ground = 0;
        foreach (BiomeDescription biome in land.BiomDescriptions)
            if (biome.Fits(Maths.Clamp01(height), Math.Clamp(steepness, 0, 90)))
                ground = biome.GroundTexIndex;
        return ground;
    }

    /// <summary>Adds a water surface at a single height, which fills all valleys below it.</summary>
    void AddWater()
    {
        level.Waters.Add(
            new LevelVolume(
                "water",
                new Vector3(level.Size / 2, lake, level.Size / 2),
                new Vector3(level.Size - Rim, 4, level.Size - Rim),
                0,
                [
                    new("WaterSurface.Shallow", "#55563c"),
                    new("WaterSurface.Deep", "#1e2c28"),
                    new("WaterSurface.Clarity", "1.2"),
                ]
            )
        );
    }
}
