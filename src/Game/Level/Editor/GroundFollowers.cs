namespace Vostrane.Game;

/// <summary>
/// Moves what is on the ground up or down after the terrain was changed: objects, plants, mud, zones, starting positions and
/// roads. Lakes and rivers keep their height.
/// </summary>
static class GroundFollowers
{
    /// <summary>
    /// Metres by which the ground below a road must have risen or sunk before the road gets additional points there. The next
    /// value is the distance in metres between such points.
    /// </summary>
    const float Noticed = 0.3f;
    const float RoadStep = 9;

    /// <summary>
    /// Moves objects, plants, roads and other things on the ground up or down with it after the terrain was changed.
    /// </summary>
    /// <param name="riseAt">Returns the metres by which the ground has risen at x and z.</param>
    /// <param name="before">
    /// The level's contents from before the change. Only these are moved, because newer things are at the right height
    /// already.
    /// </param>
    public static void Carry(LevelFile level, Func<float, float, float> riseAt, LevelLists before)
    {
        Carry(
            level.Places,
            before,
            static p => p.Position,
            static (p, at) => p with { Position = at }
        );
        Carry(
            level.Muds,
            before,
            static m => m.Position,
            static (m, at) => m with { Position = at }
        );
        Carry(
            level.Zones,
            before,
            static z => z.Position,
            static (z, at) => z with { Position = at }
        );
        Carry(
            level.Starts,
            before,
            static s => s.Position,
            static (s, at) => s with { Position = at }
        );
        CarryRoads(level.Roads, before, riseAt);
        for (int i = 0; i < level.Scatter.Count; i++)
        {
            ScatterKind kind = level.Scatter[i];
            int known = before.PlantsOf(kind.Path);
            ScatterPiece[]? carried = null;
            for (int k = 0; k < Math.Min(known, kind.Pieces.Length); k++)
            {
                Vector3 place = kind.Pieces[k].Position;
                if (riseAt(place.X, place.Z) is not 0 and var rise)
                    (carried ??= [.. kind.Pieces])[k] = kind.Pieces[k] with
                    {
                        Position = place with { Y = place.Y + rise },
                    };
            }
            if (carried is not null)
                level.Scatter[i] = kind with { Pieces = carried };
        }

        void Carry<T>(
            List<T> list,
            LevelLists known,
            Func<T, Vector3> placeOf,
            Func<T, Vector3, T> moved
        )
            where T : notnull
        {
            for (int i = 0; i < list.Count; i++)
            {
                Vector3 place = placeOf(list[i]);
                if (riseAt(place.X, place.Z) is not 0 and var rise && known.Has(list[i]))
                    list[i] = moved(list[i], place with { Y = place.Y + rise });
            }
        }
    }

    static void CarryRoads(
        List<LevelRoad> roads,
        LevelLists before,
        Func<float, float, float> riseAt
    )
    {
        for (int i = 0; i < roads.Count; i++)
            if (before.Has(roads[i]))
                roads[i] = roads[i] with { Points = Carried(roads[i].Points, riseAt) };
    }

    /// <summary>
    /// Returns a road's points moved up or down with the ground, and adds points where the ground between two has changed.
    /// </summary>
    static List<Vector3> Carried(List<Vector3> points, Func<float, float, float> riseAt)
    {
        List<Vector3> line = Track.Through(points, RoadStep);
        List<Vector3> carried = [];
        for (int i = 0, first = 0; i < points.Count; i++)
        {
            carried.Add(Raised(points[i]));
            if (i + 1 == points.Count)
                break;
            int steps = Track.StepsBetween(points[i], points[i + 1], RoadStep);
            for (int k = 1; k < steps; k++)
                if (MathF.Abs(riseAt(line[first + k].X, line[first + k].Z)) > Noticed)
                    carried.Add(Raised(line[first + k]));
            first += steps;
        }
        return carried.SequenceEqual(points) ? points : carried;

        Vector3 Raised(Vector3 place) => place + new Vector3(0, riseAt(place.X, place.Z), 0);
    }
}
