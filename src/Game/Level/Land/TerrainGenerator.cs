namespace Vostrane.Game;

/// <summary>
/// Generates a new level for a landscape: hills from two layers of noise, erosion, ground layers by height and slope, tracks,
/// mud and starting positions. The same seed always gives the same level.
/// </summary>
public sealed class TerrainGenerator(Landscape land, int seed)
{
    const int HeightSide = 2049;
    const int SurfaceSide = 1024;

    /// <summary>
    /// Width and length, in points, of the coarse height grid, whose points are 2 m apart. Finer details are added later.
    /// </summary>
    const int RoughSide = 513;

    /// <summary>Width in metres of the strip along the level's edge in which the terrain rises too steeply to drive over.</summary>
    const float Rim = 50;

    const float RimHeight = 30;

    // Number of cells by which borders between ground layers are blurred. The next values make these borders irregular: the
    // first sets how much, and the other two how small their curves are.
    const int blurRadius = 3;
    const float mapNoiseAmount = 0.25f;
    const float mapNoiseScale = 0.09f;
    const float mapSecondaryNoiseScale = 0.01f;

    readonly Chance chance = new(seed);
    LevelFile level = null!;

    /// <summary>
    /// Offset into the noise function in x, derived from the seed so that each level looks different. The next value is the
    /// offset in the other direction.
    /// </summary>
    float offsetX;
    float offsetY;

    LandGrid rough = null!;

    public LevelFile Generate(string name)
    {
        level = land.Empty(name);
        offsetX = chance.Range(0f, 999f);
        offsetY = chance.Range(0f, 999f);
        rough = Shape();
        LandGrid heights = new LandGrid(HeightSide, level.Size).Fill(Detailed);
        level.Heights = new GroundHeights(heights.Values, HeightSide);
        GenerateBiomMap();
        if (land.Water > 0)
            AddWater();
        new TrackPlanner(land, level, rough, chance).AddTracks();
        new SightPlanner(land, level, rough, chance).AddSights();
        return level;
    }

    /// <summary>Generates the terrain's heights in metres above its lowest point.</summary>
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
        LandGrid whole = new(RoughSide, level.Size);
        return whole.Fill((x, z) => shape.At(x, z) + RimAt(x, z));
    }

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
        x += away * (Read(x, z, width * 0.8f, apart + 11) - 0.5f);
        z += away * (Read(x, z, width * 0.8f, apart + 23) - 0.5f);
        float hill = Read(x, z, width, apart);
        float ridge = 1 - MathF.Abs(2 * hill - 1);
        return hill + (ridge * ridge - hill) * ridges;
    }

    float Read(float x, float z, float width, float apart) =>
        Noise.Perlin(x / width + offsetX + apart, z / width + offsetY + apart);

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

    /// <summary>Height in metres added near the level's edge: a chain of hills of varying width.</summary>
    float RimAt(float x, float z)
    {
        float edge = MathF.Min(MathF.Min(x, z), MathF.Min(level.Size - x, level.Size - z));
        float width = Rim * (0.5f + 1.3f * Read(x, z, 130, 51)) + 9 * (Read(x, z, 21, 61) - 0.5f);
        float up = Maths.Clamp01((width - edge) / (Rim * 0.5f));
        return RimHeight * up * up * (3 - 2 * up) * (0.55f + 0.9f * Read(x, z, 80, 71));
    }

    /// <summary>The final height at a position: the coarse terrain after erosion, with small bumps added.</summary>
    float Detailed(float x, float z) =>
        Soft(x, z)
        + land.Roughness
            * (
                1.6f * (Read(x, z, 23, 81) - 0.5f)
                + 0.7f * (Read(x, z, 7.3f, 91) - 0.5f)
                + 0.25f * (Read(x, z, 2.1f, 97) - 0.5f)
            );

    /// <summary>Height of the coarse terrain, averaged over four points nearby to round off corners.</summary>
    float Soft(float x, float z)
    {
        float r = rough.Cell / 2;
        return (
                rough.At(x - r, z - r)
                + rough.At(x + r, z - r)
                + rough.At(x - r, z + r)
                + rough.At(x + r, z + r)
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
                        Wave(column, row, mapNoiseScale)
                        + 2 * Wave(column, row, mapSecondaryNoiseScale);
                    float height = rough.At(x, z) / land.Height + mapNoiseAmount * 0.1f * wander;
                    float steepness =
                        MathF.Atan(rough.SlopeAt(x, z).Length()) * 180 / MathF.PI
                        + mapNoiseAmount * 10 * wander;
                    int ground = 0;
                    foreach (BiomeDescription biome in land.BiomDescriptions)
                        if (biome.Fits(Maths.Clamp01(height), Math.Clamp(steepness, 0, 90)))
                            ground = biome.GroundTexIndex;
                    weights[ground][column, row] = 1;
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

        float Wave(int column, int row, float scale) =>
            2 * Noise.Perlin(scale * (offsetX + column), scale * (offsetY + row)) - 1;
    }

    /// <summary>Adds a water surface at a single height, which fills all valleys below it.</summary>
    void AddWater()
    {
        float height = rough.Values.Min() + land.Water * land.Height;
        level.Waters.Add(
            new LevelVolume(
                "water",
                new Vector3(level.Size / 2, height, level.Size / 2),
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
