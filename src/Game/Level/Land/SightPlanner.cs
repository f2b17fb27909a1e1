namespace Vostrane.Game;

/// <summary>Places landmarks beside a new level's tracks, as defined by its landscape: cabins, wrecks, camps and fences.</summary>
/// <param name="water">World height of the lakes; a very low value if there are none.</param>
sealed class SightPlanner(
    Landscape landscape,
    LevelFile level,
    LandGrid land,
    Chance chance,
    float water
)
{
    /// <summary>
    /// Number of random positions that are tried for each landmark. A single object gets the most level one, a fence the
    /// first free one.
    /// </summary>
    const int Tries = 50;

    /// <summary>
    /// Smallest distance in metres between two landmarks. A third of it is enough between a landmark and a starting position.
    /// </summary>
    const float Apart = 45;

    /// <summary>Length of a piece of fence in metres.</summary>
    const float PieceLength = 3;

    readonly List<Vector3>[] tracks =
    [
        .. level.Roads.Select(static road => Track.Through(road.Points)),
    ];

    /// <summary>
    /// The first landmark is placed where drivers see it from the first starting position: at least this many metres ahead
    /// along the track. The next value is the greatest distance.
    /// </summary>
    const int FirstFrom = 28;
    const int FirstTo = 75;

    public void AddSights()
    {
        foreach (Sight sight in landscape.Sights)
            for (int i = 0; i < sight.Count; i++)
                if (sight.Pieces > 1)
                    AddRow(sight);
                else if (level.Places.Count > 0 || !AddSingle(sight, true))
                    AddSingle(sight, false);
    }

    /// <summary>Adds a landmark, and returns whether a place was found for it.</summary>
    /// <param name="isFirst">True to place it where drivers look from the first start.</param>
    bool AddSingle(Sight sight, bool isFirst)
    {
        int start = isFirst
            ? tracks[0].IndexOf(tracks[0].MinBy(p => Vector3.Distance(p, level.Starts[0].Position)))
            : 0;

        float reach = ThingCatalogue.RoomOf(sight.Model);
        (Vector3 Place, float Heading)? best = null;
        float least = 0.22f;
        for (int i = 0; i < Tries; i++)
        {
            List<Vector3> track = isFirst ? tracks[0] : tracks[chance.Range(0, tracks.Length)];
            int at = isFirst
                ? (start + chance.Range(FirstFrom, FirstTo)) % track.Count
                : chance.Range(0, track.Count);
            float side = chance.Value < 0.5f ? -1 : 1;
            float heading = Track.HeadingAt(track, at);
            Vector3 place = track[at] + Aside(heading) * (side * (sight.Away + reach));
            float slope = land.SlopeAt(place.X, place.Z).Length();
            if (slope >= least || !IsFree(place, sight.Away + reach - 1))
                continue;
            // Turns the landmark so that its front faces the track. The front of all models is on the side of -z.
            (best, least) = ((place, heading + 90 * side), slope);
        }
        if (best is not var (found, facing))
            return false;
        found.Y = level.HeightAt(found.X, found.Z);
        Level(found, reach);
        level.Places.Add(new LevelPlace(sight.Model, found, (facing + 360) % 360, 1, []));
        return true;
    }

    /// <summary>Adds a row of fence pieces along one side of the track.</summary>
    void AddRow(Sight sight)
    {
        List<Vector3> track = tracks[0];
        int length = (int)(sight.Pieces * PieceLength);
        for (int i = 0; i < Tries; i++)
        {
            int first = chance.Range(0, Math.Max(track.Count - length, 1));
            float side = chance.Value < 0.5f ? -1 : 1;
            List<Vector3> row = [];
            for (float along = 0; along <= length; along += PieceLength)
            {
                int at = Math.Min(first + (int)along, track.Count - 1);
                row.Add(track[at] + Aside(Track.HeadingAt(track, at)) * (side * sight.Away));
            }
            if (!row.TrueForAll(place => IsFree(place, sight.Away - 0.7f)))
                continue;
            for (int k = 0; k + 1 < row.Count; k++)
            {
                Vector3 way = row[k + 1] - row[k];
                Vector3 middle = (row[k] + row[k + 1]) / 2;
                middle.Y = level.HeightAt(middle.X, middle.Z);
                float heading = MathF.Atan2(way.X, way.Z) / Angles.ToRadians + 90;
                level.Places.Add(new LevelPlace(sight.Model, middle, (heading + 360) % 360, 1, []));
            }
            return;
        }
    }

    static Vector3 Aside(float heading)
    {
        (float sin, float cos) = MathF.SinCos(heading * Angles.ToRadians);
        return new Vector3(cos, 0, -sin);
    }

    /// <summary>Whether a position is dry, inside the level, and far enough from tracks, starts, mud and other landmarks.</summary>
    bool IsFree(Vector3 place, float fromTracks)
    {
        float edge = MathF.Min(place.X, place.Z);
        edge = MathF.Min(edge, level.Size - MathF.Max(place.X, place.Z));
        return edge > 2 * LandRim.Width
            && land.At(place.X, place.Z) > water + 0.6f
            && !level.Starts.Exists(start => IsNear(start.Position, Apart / 3))
            && !level.Muds.Exists(mud => IsNear(mud.Position, 8))
            && !level.Places.Exists(other => IsNear(other.Position, Apart))
            && !Array.Exists(tracks, track => track.Exists(point => IsNear(point, fromTracks)));

        bool IsNear(Vector3 other, float metres) =>
            Vector2.Distance(new(place.X, place.Z), new(other.X, other.Z)) < metres;
    }

    /// <summary>Flattens the ground under a landmark, with a smooth transition at the edge.</summary>
    void Level(Vector3 middle, float radius)
    {
        GroundHeights heights = level.Heights;
        float cell = level.Size / (heights.Side - 1);
        float reach = radius * 1.7f;
        for (int row = (int)((middle.Z - reach) / cell); row <= (middle.Z + reach) / cell; row++)
        for (
            int column = (int)((middle.X - reach) / cell);
            column <= (middle.X + reach) / cell;
            column++
        )
        {
            float far = Vector2.Distance(new(column * cell, row * cell), new(middle.X, middle.Z));
            ref float height = ref heights[row * heights.Row + column];
            height += (middle.Y - height) * LandRim.Smooth(reach, radius * 0.9f, far);
        }
    }
}
