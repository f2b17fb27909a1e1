namespace Vostrane.Game;

/// <summary>
/// Plans the tracks of a new level: a loop through suitable places, a rougher shortcut across it, mud patches and starting
/// positions.
/// </summary>
/// <param name="water">World height of the lakes; a very low value if there are none.</param>
sealed class TrackPlanner(
    Landscape landscape,
    LevelFile level,
    LandGrid land,
    Chance chance,
    float water
)
{
    const int Corners = 6;

    /// <summary>Metres between the stored points of a track, which players can drag in the editor.</summary>
    const int Apart = 26;

    /// <summary>
    /// Number of starting positions for an online room. The next value, StartGap, is the distance in metres between them.
    /// </summary>
    const int Starts = 10;
    const int StartGap = 8;

    /// <summary>Metres of straight road in front of the first starting position.</summary>
    const int RunUp = 50;

    /// <summary>Greatest depth of water on a track, in metres. Trucks can wade through it.</summary>
    const float Ford = 0.35f;

    public void AddTracks()
    {
        Vector3[] corners = [.. Enumerable.Range(0, Corners).Select(Corner)];
        PathFinder paths = new(land, landscape.Grade, water);
        List<Vector3> loop = [];
        for (int i = 0; i < Corners; i++)
        {
            List<Vector3> leg = paths.Find(corners[i], corners[(i + 1) % Corners]);
            loop.AddRange(leg.SkipLast(1));
            paths.Avoid(leg);
        }
        // The loop starts halfway between its first two corners, where the road runs straight. This is the index of that
        // point.
        int half = loop.FindIndex(place => place == corners[1]) / 2;
        loop = [.. loop[half..], .. loop[..half], loop[half]];
        List<Vector3> line = Lay(loop, landscape.RoadType, landscape.RoadLook, landscape.Grade);
        AddStarts(line);
        AddMud(line);
        // Adds a steep shortcut across the loop, as a challenge. It keeps away from the loop: beside a higher road, its cutting
        // would take that road's edge away.
        PathFinder shortcut = new(land, landscape.Grade * 2, water);
        shortcut.Avoid(line);
        List<Vector3> across = shortcut.Find(
            line.MinBy(place => Vector3.Distance(place, corners[1])),
            line.MinBy(place => Vector3.Distance(place, corners[1 + Corners / 2]))
        );
        AddMud(Lay(across, RoadNodeType.Dirt, 1, landscape.Grade * 2));
    }

    /// <summary>Finds the flattest dry place near one corner of the loop.</summary>
    /// <param name="number">The corner's index.</param>
    Vector3 Corner(int number)
    {
        Vector3 best = default;
        float least = float.MaxValue;
        for (int i = 0; i < 40; i++)
        {
            float angle = (number + chance.Range(-0.3f, 0.3f)) * MathF.Tau / Corners;
            float away = chance.Range(0.2f, 0.38f) * level.Size;
            float x = level.Size / 2 + away * MathF.Sin(angle);
            float z = level.Size / 2 + away * MathF.Cos(angle);
            float height = land.At(x, z);
            // Prefers flat and low places for the corners, so that the loop needs no hairpin bends.
            float cost = land.SlopeAt(x, z).Length() + height / landscape.Height;
            if (height < water + 0.5f)
                cost += 5;
            if (cost < least)
                (best, least) = (new Vector3(x, height, z), cost);
        }
        return best;
    }

    /// <summary>Adds a road along a route, and returns the points of its middle line, a metre apart.</summary>
    /// <param name="way">The route.</param>
    /// <param name="type">The type of road.</param>
    /// <param name="look">Index of the road's look among those of its type.</param>
    /// <param name="grade">The road's greatest slope, as height per distance.</param>
    List<Vector3> Lay(List<Vector3> way, RoadNodeType type, int look, float grade)
    {
        List<Vector3> line = Track.Widen(Track.Soften(WithoutSpurs(Track.Through(way)), 13, 6));
        for (int i = 0; i < line.Count; i++)
            line[i] = line[i] with { Y = MathF.Max(land.At(line[i].X, line[i].Z), water - Ford) };
        Ease(line, grade);
        List<Vector3> points = [];
        int parts = Math.Max(line.Count / Apart, 1);
        for (int i = 0; i <= parts; i++)
            points.Add(line[i * (line.Count - 1) / parts]);
        level.Roads.Add(new LevelRoad(type, look, points));
        List<Vector3> road = Track.Through(points);
        Imprint(road);
        return road;
    }

    /// <summary>Writes the road's heights into the terrain grid, so that later tracks meet it at the same height.</summary>
    void Imprint(List<Vector3> road)
    {
        foreach (Vector3 place in road)
        {
            (int column, int row) = ((int)(place.X / land.Cell), (int)(place.Z / land.Cell));
            for (int z = row - 1; z <= row + 2; z++)
            for (int x = column - 1; x <= column + 2; x++)
                land[x, z] = place.Y;
        }
    }

    /// <summary>
    /// Removes spurs, where a line runs to a corner and back beside itself: no truck could turn there.
    /// </summary>
    static List<Vector3> WithoutSpurs(List<Vector3> line)
    {
        const int longest = 400;
        const float near = 22;
        List<Vector3> whole = [];
        for (int i = 0; i < line.Count; i++)
        {
            whole.Add(line[i]);
            int last = Math.Min(i + longest, line.Count - 1);
            for (int k = last; k > i + 2 * near; k--)
                if (Vector3.Distance(line[i], line[k]) < near)
                {
                    i = k;
                    break;
                }
        }
        return whole;
    }

    /// <summary>Limits the slope of a line to what trucks can climb, by lowering high parts and raising low ones equally.</summary>
    static void Ease(List<Vector3> line, float grade)
    {
        float[] over = [.. line.Select(static p => p.Y)];
        float[] under = [.. over];
        for (int i = 1; i < line.Count; i++)
            Limit(i, i - 1);
        for (int i = line.Count - 2; i >= 0; i--)
            Limit(i, i + 1);
        for (int i = 0; i < line.Count; i++)
            line[i] = line[i] with { Y = (over[i] + under[i]) / 2 };
        List<Vector3> soft = Track.Soften(line, 8, 2);
        for (int i = 0; i < line.Count; i++)
            line[i] = line[i] with { Y = soft[i].Y };

        void Limit(int i, int neighbour)
        {
            over[i] = MathF.Min(over[i], over[neighbour] + grade);
            under[i] = MathF.Max(under[i], under[neighbour] - grade);
        }
    }

    /// <summary>Places the starting positions of an online room one behind the other on the straightest part of the loop.</summary>
    void AddStarts(List<Vector3> line)
    {
        int length = Starts * StartGap + RunUp;
        int best = length;
        float straightest = 0;
        for (int i = length; i < line.Count; i += 4)
        {
            float straight =
                Vector3.Distance(line[i], line[i - length])
                - 8 * MathF.Abs(line[i].Y - line[i - length].Y);
            if (straight > straightest)
                (best, straightest) = (i, straight);
        }
        for (int i = 0; i < Starts; i++)
        {
            int at = Math.Clamp(best - RunUp - i * StartGap, 0, line.Count - 1);
            level.Starts.Add(
                new LevelPoint(line[at] + new Vector3(0, 0.1f, 0), Track.HeadingAt(line, at))
            );
        }
    }

    /// <summary>
    /// Greatest rise in metres of ten metres of track on which a mud patch can lie. Mud is level: on a steeper track, its lower
    /// edge would be a step that stops trucks.
    /// </summary>
    const float MostRise = 0.5f;

    /// <summary>Adds mud patches where a track is level and low, because water would collect there.</summary>
    void AddMud(List<Vector3> line)
    {
        List<int> taken = [];
        IEnumerable<int> wettest = Enumerable
            .Range(0, Math.Max(line.Count / 5 - 4, 0))
            .Select(static i => 10 + 5 * i)
            .OrderBy(i => 200 * MathF.Abs(line[i + 5].Y - line[i - 5].Y) + line[i].Y);
        foreach (int i in wettest)
        {
            if (taken.Count >= landscape.MudHoles)
                return;
            Vector3 place = line[i];
            bool isNear =
                taken.Exists(other => Math.Abs(other - i) < 60)
                || level.Starts.Exists(s => Vector3.Distance(s.Position, place) < 30);
            bool isSloping = MathF.Abs(line[i + 5].Y - line[i - 5].Y) > MostRise;
            if (isNear || isSloping || place.Y < water + 0.2f)
                continue;
            taken.Add(i);
            float size = chance.Range(5f, 7f);
            level.Muds.Add(
                new LevelVolume(
                    "mud",
                    place - new Vector3(0, 0.03f, 0),
                    new Vector3(size, 0.5f, size),
                    Track.HeadingAt(line, i),
                    []
                )
            );
        }
    }
}
