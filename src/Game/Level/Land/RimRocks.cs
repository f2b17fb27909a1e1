namespace Vostrane.Game;

/// <summary>Makes the walls at a level's edge look like rock, and adds stones at their foot.</summary>
sealed class RimRocks(LevelFile level, LandRim rim)
{
    /// <summary>Average distance in metres between stones along the wall.</summary>
    const float Apart = 2.5f;

    /// <summary>Models with one of these words in their name are stones, and can be scattered at the foot of the wall.</summary>
    static readonly string[] stones = ["Boulder", "Stone", "Block", "Slab"];

    readonly Chance chance = new(1);

    public void Add()
    {
        Paint();
        Strew();
    }

    /// <summary>Paints steep parts of the wall as rock, or as bare earth if the level has no rocky ground layer.</summary>
    void Paint()
    {
        int rock = level.Layers.FindIndex(static layer => layer.Surface == "stone");
        if (rock < 0)
            rock = level.Layers.FindIndex(static layer => layer.Surface == "offroad");
        if (rock < 0)
            return;
        int side = level.SurfaceSide;
        float cell = level.Size / side;
        int width = (int)(LandRim.Width / cell);
        for (int row = 0; row < side; row++)
        {
            bool isWhole = row < width || row >= side - width;
            for (int column = 0; column < side; column++)
            {
                if (!isWhole && column == width)
                    column = side - width;
                float bare = BareAt((column + 0.5f) * cell, (row + 0.5f) * cell);
                if (bare > 0)
                    Cover(row * side + column, rock, bare);
            }
        }
    }

    float BareAt(float x, float z)
    {
        float wall = rim.WallAt(x, z);
        if (wall == 0)
            return 0;
        Vector2 slope = new(
            level.HeightAt(x + 1, z) - level.HeightAt(x - 1, z),
            level.HeightAt(x, z + 1) - level.HeightAt(x, z - 1)
        );
        return wall * LandRim.Smooth(0.6f, 1.1f, slope.Length() / 2);
    }

    /// <summary>Paints a grid cell with one ground layer, as strongly as share says, and reduces the others.</summary>
    void Cover(int cell, int with, float share)
    {
        for (int i = 0; i < level.Surfaces.Length; i++)
        {
            float whole = i == with ? byte.MaxValue : 0;
            byte now = level.Surfaces[i][cell];
            level.Surfaces[i][cell] = (byte)MathF.Round(Maths.Lerp(now, whole, share));
        }
    }

    /// <summary>Scatters stones at the foot of the wall, using the types of stones found elsewhere in the level.</summary>
    void Strew()
    {
        int[] kinds =
        [
            .. Enumerable
                .Range(0, level.Scatter.Count)
                .Where(i => level.Scatter[i].Pieces.Length > 0)
                .Where(i => stones.Any(level.Scatter[i].Path.Contains)),
        ];
        if (kinds.Length == 0)
            return;
        List<ScatterPiece>[] fallen = [.. kinds.Select(static _ => new List<ScatterPiece>())];
        for (int side = 0; side < 4; side++)
        for (float along = 0; along < level.Size; along += chance.Range(0, 2 * Apart))
            if (rim.Before(side, along, chance.Range(0.5f, 5)) is { } place)
            {
                int kind = chance.Range(0, kinds.Length);
                fallen[kind].Add(Like(level.Scatter[kinds[kind]].Pieces, place));
            }
        for (int i = 0; i < kinds.Length; i++)
        {
            ScatterKind kind = level.Scatter[kinds[i]];
            level.Scatter[kinds[i]] = kind with { Pieces = [.. kind.Pieces, .. fallen[i]] };
        }
    }

    /// <summary>Creates a stone that copies a random existing one: its model, its size, and how deep it lies in the ground.</summary>
    ScatterPiece Like(ScatterPiece[] others, Vector2 place)
    {
        ScatterPiece other = others[chance.Range(0, others.Length)];
        float ground = level.HeightAt(other.Position.X, other.Position.Z);
        float above = MathF.Min(other.Position.Y - ground, 0);
        ground = level.HeightAt(place.X, place.Y);
        return other with
        {
            Position = new Vector3(place.X, ground + above, place.Y),
            Heading = chance.Range(0f, 360f),
        };
    }
}
