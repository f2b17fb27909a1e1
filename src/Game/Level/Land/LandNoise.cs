namespace Vostrane.Game;

/// <summary>Smooth random values over the land of a new level. They follow from the level's seed.</summary>
sealed class LandNoise(Chance chance)
{
    readonly float offsetX = chance.Range(0f, 999f);
    readonly float offsetY = chance.Range(0f, 999f);

    /// <summary>Returns a value of about 0 to 1.</summary>
    /// <param name="x">The position in metres.</param>
    /// <param name="z">The position in metres.</param>
    /// <param name="width">The width of the pattern's spots in metres.</param>
    /// <param name="apart">A number that gives each use a pattern of its own.</param>
    public float At(float x, float z, float width, float apart) =>
        Noise.Perlin(x / width + offsetX + apart, z / width + offsetY + apart);

    /// <summary>The same as waves round 0, most of them between -1 and 1.</summary>
    public float Wave(float x, float z, float width, float apart) =>
        6 * (At(x, z, width, apart) - 0.5f);
}
