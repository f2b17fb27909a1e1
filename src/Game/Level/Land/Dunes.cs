namespace Vostrane.Game;

/// <summary>
/// Dunes of sand or drifts of snow: ridges across the wind that rise gently and fall steeply behind a sharp crest. They lie in
/// fields with flat ground between.
/// </summary>
sealed class Dunes(DuneShape shape, LandNoise noise)
{
    /// <summary>Slope of a dune's steep side, as height per distance. Loose sand and snow can't lie any steeper.</summary>
    const float Lee = 0.64f;

    /// <summary>Fraction of the distance between two crests that stays flat, before the next dune begins to rise.</summary>
    const float Foot = 0.1f;

    /// <summary>
    /// Small ridges lie on the backs of the dunes: this many between two crests. Their height is that of the dune, divided by
    /// <see cref="Lower"/>.
    /// </summary>
    const float Small = 5.5f;
    const float Lower = 13;

    readonly Vector2 wind = new(
        MathF.Sin(shape.Heading * Angles.ToRadians),
        MathF.Cos(shape.Heading * Angles.ToRadians)
    );

    /// <summary>How much dunes cover a position: 1 in the middle of a field, 0 on the flat ground between fields.</summary>
    public float CoverAt(float x, float z)
    {
        if (shape.Height <= 0)
            return 0;
        float from = 2.2f * (0.5f - shape.Cover) - 0.3f;
        return LandRim.Smooth(from, from + 0.6f, noise.Wave(x, z, 210, 103));
    }

    /// <summary>Height in metres that the dunes add to the land.</summary>
    public float HeightAt(float x, float z)
    {
        float cover = CoverAt(x, z);
        if (cover <= 0)
            return 0;
        float length = shape.Length;
        float along = x * wind.X + z * wind.Y;
        float across = x * wind.Y - z * wind.X;
        // Crests bend, join and end, because the wind isn't the same everywhere.
        float place =
            along / length
            + 0.24f * noise.Wave(x, z, 2.2f * length, 107)
            + 0.1f * MathF.Sin(across / (0.5f * length) + 2 * noise.Wave(x, z, 3 * length, 109));
        float top =
            shape.Height
            * Math.Clamp(0.66f + 0.42f * noise.Wave(x, z, 3.2f * length, 113), 0.06f, 1.25f);
        (float dune, bool isLee) = Ridge(place, top, length);
        float small = isLee ? 0 : Ridge(place * Small, top / Lower, length / Small).Height;
        return cover * (0.12f * shape.Height + dune + small);
    }

    /// <summary>Height of a row of ridges at a position, and whether it lies behind a crest, out of the wind.</summary>
    /// <param name="place">The position along the wind, counted in ridges.</param>
    /// <param name="top">The height of the crests in metres.</param>
    /// <param name="length">The distance between two crests in metres.</param>
    static (float Height, bool IsLee) Ridge(float place, float top, float length)
    {
        float at = place - MathF.Floor(place);
        float crest = 1 - top / (Lee * length);
        if (at > crest)
            return (top * (1 - at) / (1 - crest), true);
        float risen = Maths.Clamp01((at - Foot) / (crest - Foot));
        return (top * MathF.Pow(risen, 1.3f), false);
    }
}
