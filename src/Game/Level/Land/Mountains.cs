namespace Vostrane.Game;

/// <summary>
/// The mountains of a new level: a chain along the edge, too steep to drive over, and table mountains within the land.
/// </summary>
sealed class Mountains
{
    /// <summary>A mountain with a flat top. Its sizes are metres.</summary>
    readonly record struct Table(Vector2 Middle, float Radius, float Height);

    readonly MountainShape shape;
    readonly LandNoise noise;
    readonly float size;
    readonly Table[] tables;

    public Mountains(MountainShape shape, LandNoise noise, Chance chance, float size)
    {
        (this.shape, this.noise, this.size) = (shape, noise, size);
        tables = new Table[shape.Tables];
        for (int i = 0; i < tables.Length; i++)
            tables[i] = new Table(
                new Vector2(chance.Range(0.16f, 0.84f), chance.Range(0.16f, 0.84f)) * size,
                chance.Range(26f, 64f),
                shape.Height * chance.Range(0.6f, 1)
            );
    }

    /// <summary>Height in metres that mountains add to the land.</summary>
    public float HeightAt(float x, float z)
    {
        float edge = MathF.Min(MathF.Min(x, z), MathF.Min(size - x, size - z));
        float up = shape.IsPeaked ? PeaksAt(x, z, edge) : ChainAt(x, z, edge);
        foreach (Table table in tables)
        {
            float away = Vector2.Distance(new Vector2(x, z), table.Middle) / table.Radius;
            if (away < 2)
                up = MathF.Max(
                    up,
                    table.Height
                        * LandRim.Smooth(1.3f, 0.75f, away + 0.17f * noise.Wave(x, z, 48, 131))
                );
        }
        return shape.Beds > 0 && up > 0 ? Stepped(x, z, up) : up;
    }

    /// <summary>A chain of hills with broad tops, and of varying width.</summary>
    float ChainAt(float x, float z, float edge)
    {
        float width =
            shape.Width * (0.5f + 1.3f * noise.At(x, z, 130, 51))
            + 9 * (noise.At(x, z, 21, 61) - 0.5f);
        float up = Maths.Clamp01((width - edge) / (shape.Width * 0.5f));
        return shape.Height * up * up * (3 - 2 * up) * (0.55f + 0.9f * noise.At(x, z, 80, 71));
    }

    /// <summary>Peaks with ridges that run down from them.</summary>
    float PeaksAt(float x, float z, float edge)
    {
        float width = shape.Width * (0.65f + 0.7f * noise.At(x, z, 170, 51));
        float up = Maths.Clamp01((width - edge) / width);
        if (up <= 0)
            return 0;
        float rough =
            0.5f
            + 0.5f * Crest(x, z, 140, 61)
            + 0.2f * Crest(x, z, 43, 71)
            + 0.08f * Crest(x, z, 17, 73);
        return shape.Height * up * up * (3 - 2 * up) * rough;
    }

    /// <summary>Returns noise from 0 to 1 that is 1 on sharp ridges.</summary>
    float Crest(float x, float z, float width, float apart) =>
        MathF.Max(1 - MathF.Abs(noise.Wave(x, z, width, apart)), 0);

    /// <summary>Turns a slope into steps: hard beds of rock stand upright, and rubble lies on the soft ones between them.</summary>
    float Stepped(float x, float z, float up)
    {
        float bed =
            (up + 1.6f * noise.Wave(x, z, 60, 137) + 0.4f * noise.Wave(x, z, 11, 139)) / shape.Beds;
        float within = bed - MathF.Floor(bed);
        float risen =
            0.24f * MathF.Min(within / 0.45f, 1)
            + 0.5f * LandRim.Smooth(0.45f, 0.68f, within)
            + 0.26f * LandRim.Smooth(0.76f, 0.92f, within);
        float stepped = (MathF.Floor(bed) + risen) * shape.Beds;
        return up + (stepped - up) * 0.92f * LandRim.Smooth(1.5f, 5, up);
    }
}
