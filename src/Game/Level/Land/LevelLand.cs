namespace Vostrane.Game;

/// <summary>
/// Calculates a level's final terrain and plants from the descriptions stored in its file: builds its roads and fills its
/// planted areas.
/// </summary>
public static class LevelLand
{
    /// <summary>Radius in metres around each starting position that stays free of plants.</summary>
    const float Clearing = 3;

    /// <summary>
    /// Finishes a level's roads and plants. This changes the level itself, so callers that still need the unfinished level
    /// must copy it first.
    /// </summary>
    public static void Finish(LevelFile level)
    {
        ClearedGround cleared = new(level.Size);
        float[][] ground =
        [
            .. level.Scatter.Select(kind =>
                Array.ConvertAll(kind.Pieces, p => GroundBelow(level, p))
            ),
        ];
        RoadBuilder roads = new(level, cleared);
        foreach (LevelRoad road in level.Roads)
        {
            roads.Lay(road);
            level.Points[$"road{level.Points.Count}"] = PointsAlong(road);
        }
        foreach (LevelVolume mud in level.Muds)
            Soak(level, mud);
        if (level.Roads.Count > 0)
            for (int i = 0; i < level.Scatter.Count; i++)
                level.Scatter[i] = level.Scatter[i] with
                {
                    Pieces =
                    [
                        .. level
                            .Scatter[i]
                            .Pieces.Zip(ground[i], (piece, before) => Lowered(level, piece, before))
                            .Where(piece => !cleared.IsClear(piece.Position.X, piece.Position.Z)),
                    ],
                };
        LandRim.Raise(level);
        foreach (LevelPlace place in level.Places)
            cleared.Clear(place.Position, ThingCatalogue.RoomOf(place.Path) * place.Scale);
        foreach (LevelVolume mud in level.Muds)
            cleared.Clear(mud.Position, mud.Size.X * 0.7f);
        foreach (LevelPoint start in level.Starts)
            cleared.Clear(start.Position, Clearing);
        new TextureScatterer(level, cleared).Fill();
    }

    static float GroundBelow(LevelFile level, ScatterPiece piece) =>
        level.HeightAt(piece.Position.X, piece.Position.Z);

    /// <summary>
    /// Returns a plant at the height of the ground that a road's cutting or dam has changed. Plants that were put on the
    /// finished bank already stay where they are.
    /// </summary>
    /// <param name="before">Height of the ground below the plant before the roads were built.</param>
    static ScatterPiece Lowered(LevelFile level, ScatterPiece piece, float before)
    {
        float now = GroundBelow(level, piece);
        float height = piece.Position.Y;
        return MathF.Abs(height - now) <= MathF.Abs(height - before)
            ? piece
            : piece with
            {
                Position = piece.Position with { Y = height + now - before },
            };
    }

    /// <summary>Paints muddy ground under and around a mud patch, so that it doesn't lie in the grass. Snow stays as it is.</summary>
    static void Soak(LevelFile level, LevelVolume mud)
    {
        int ground = level.Layers.FindIndex(static layer => layer.Surface == "mud");
        if (ground < 0 || level.LayerAt(mud.Position.X, mud.Position.Z).Surface == "snow")
            return;
        int side = level.SurfaceSide;
        float cell = level.Size / side;
        float reach = mud.Size.X * 0.85f;
        GridArea area = GridArea.Around(
            mud.Position.X / cell - 0.5f,
            mud.Position.Z / cell - 0.5f,
            (reach + 1) / cell,
            side
        );
        for (int row = area.Z0; row <= area.Z1; row++)
        for (int column = area.X0; column <= area.X1; column++)
        {
            (float x, float z) = ((column + 0.5f) * cell, (row + 0.5f) * cell);
            float away = Vector2.Distance(new(x, z), new(mud.Position.X, mud.Position.Z));
            float ragged = 2 * (Noise.Perlin(x / 2.3f, z / 2.3f) - 0.5f);
            float share = LandRim.Smooth(reach + ragged, reach + ragged - 2, away);
            for (int i = 0; i < level.Surfaces.Length; i++)
            {
                float weight = level.Surfaces[i][row * side + column];
                float wanted = i == ground ? byte.MaxValue : 0;
                level.Surfaces[i][row * side + column] = (byte)
                    MathF.Round(weight + (wanted - weight) * share);
            }
        }
    }

    /// <summary>Points along the middle of a road, ten metres apart, which missions and computer drivers follow.</summary>
    static List<LevelPoint> PointsAlong(LevelRoad road)
    {
        const int apart = 10;
        List<Vector3> line = Track.Through(road.Points);
        return
        [
            .. Enumerable
                .Range(0, line.Count / apart)
                .Select(i => new LevelPoint(line[i * apart], Track.HeadingAt(line, i * apart))),
        ];
    }
}
