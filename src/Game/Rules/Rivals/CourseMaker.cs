namespace Vostrane.Game;

/// <summary>
/// Creates a race's waypoints along its path, each with the speed that bend and ground allow there, and with a trigger across
/// the road that no vehicle can miss.
/// </summary>
static class CourseMaker
{
    /// <summary>Distance in metres between the points into which the path is divided, and between waypoints.</summary>
    const float Step = 2;
    const float Gap = 9;

    /// <summary>
    /// Distance in metres from the waypoint before a bend, where rivals begin to slide round it with the handbrake, to the
    /// next waypoint, which lies beyond the bend.
    /// </summary>
    const float Slide = 26;

    /// <summary>Metres from the start line to the second waypoint, so that the whole starting grid stands before it.</summary>
    const float Grid = 42;

    /// <summary>If a path's two ends are less than this many metres apart, the race is a circuit.</summary>
    const float Circuit = 60;

    /// <summary>
    /// Length in metres of the course that is added beyond a sprint's finish. It follows a road that comes within <see
    /// cref="ToRoad"/> metres of the finish, if there is one.
    /// </summary>
    const float RunOut = 55;
    const float ToRoad = 12;

    /// <summary>
    /// Seconds of driving from a waypoint's trigger to the waypoint. At the trigger, rivals already turn towards the next
    /// waypoint.
    /// </summary>
    const float Ahead = 0.6f;

    /// <summary>Least distance in metres from one waypoint's trigger to the next, and from a trigger to its own waypoint.</summary>
    const float BetweenGates = 4;
    const float Nearest = 5;

    /// <summary>
    /// Factor on the distance of each rival's lane from the middle of the course. At 1 some rivals would drive 6 m from the
    /// middle, which is beside the road.
    /// </summary>
    const float Spread = 0.25f;

    /// <summary>
    /// Distances in metres at which rivals start to drive in single file. BeforeBridge: before the middle of a bridge.
    /// BeforeGate: before viaducts, gateposts and other narrow places.
    /// </summary>
    const float BeforeBridge = 45;
    const float BeforeGate = 25;

    /// <summary>Metres that a waypoint's trigger reaches to each side of the path where no other part of the path is near.</summary>
    const float Reach = 16;

    /// <summary>Cosine of the least angle at which a part of the path that comes near another one crosses it.</summary>
    const float Crossing = 0.7f;

    /// <summary>
    /// Slowest, Fastest: the lowest and the highest speed in metres per second that is planned for any part of a course.
    /// </summary>
    const float Slowest = 6;
    const float Fastest = 35;

    /// <summary>
    /// Highest speed in metres per second at which rivals drive into a mud hole, because mud can brake one side of a vehicle
    /// before the other. This limit begins <see cref="BesideMud"/> metres before the hole's edge.
    /// </summary>
    const float IntoMud = 14;
    const float BesideMud = 3;

    /// <summary>Sideways acceleration in metres per second squared that tyres easily hold on loose ground.</summary>
    const float Gravel = 3.7f;

    /// <summary>
    /// Downward acceleration in metres per second squared that is allowed over a crest; more would lift the vehicle off the
    /// ground.
    /// </summary>
    const float Lift = 7;

    /// <summary>
    /// Creates the waypoints along a path. If the path ends near its beginning, the race is a circuit. Rivals slide round the
    /// bends that begin at the positions in <paramref name="slides"/>.
    /// </summary>
    public static void Lay(
        GameObject course,
        IReadOnlyList<Vector3> points,
        LevelFile? level,
        IReadOnlyList<Vector3>? slides = null
    )
    {
        bool closed = IsCircuit(points);
        int end = int.MaxValue;
        if (!closed)
        {
            end = Divide(points, false).Count;
            points = [.. points, .. LeadOn(points, level)];
        }
        Vector3[] line = Soften(Divide(points, closed), closed);
        float since = float.PositiveInfinity;
        CheckpointTrigger? last = null;
        int beyond = 0;
        for (int i = 0; i < line.Length; i++, since += Step)
        {
            float gap =
                course.Children.Count == 1 ? Grid
                : last is { handbrakeTurn: true } ? Slide
                : Gap;
            if (since < gap)
                continue;
            if (closed && i > 0 && (line.Length - i) * Step < Gap / 2)
                break;
            last = AddWaypoint(course, line, i, closed, level);
            last.handbrakeTurn =
                slides?.Any(slide => Vector3.Distance(slide, line[i]) < Gap * 0.6f) == true;
            since = 0;
            if (i >= end)
                beyond++;
        }
        course.Add<AIWaypoints>().RunOut = beyond;
        for (int i = 0; i < course.Children.Count; i++)
            if (i > 0 || closed)
                KeepOrder(course.Children[i > 0 ? i - 1 : ^1], course.Children[i]);
    }

    /// <summary>Whether a path ends near its beginning.</summary>
    internal static bool IsCircuit(IReadOnlyList<Vector3> path) =>
        Vector3.Distance(path[0], path[^1]) < Circuit;

    /// <summary>
    /// Moves a waypoint's trigger forwards if it would stand before the previous waypoint's, as can happen on a fast straight
    /// after a tight bend. Otherwise rivals would turn round to drive back to it.
    /// </summary>
    static void KeepOrder(GameObject last, GameObject next)
    {
        BoxCollider gate = next.Get<BoxCollider>()!;
        float first =
            last.Get<BoxCollider>()!.Centre.Z - Vector3.Distance(last.Position, next.Position);
        gate.Centre = new Vector3(0, 0, Math.Clamp(first + BetweenGates, gate.Centre.Z, -Nearest));
    }

    /// <summary>
    /// Continues a sprint's course beyond its finish, along the road that leads on most directly, or straight ahead if there
    /// is none.
    /// </summary>
    static List<Vector3> LeadOn(IReadOnlyList<Vector3> points, LevelFile? level)
    {
        Vector3 end = points[^1];
        Vector3 ahead = Maths.Normal((end - points[^2]) with { Y = 0 });
        List<Vector3> best = [];
        float straightest = 0.5f;
        foreach ((string name, List<LevelPoint> road) in level?.Points ?? [])
        {
            if (!name.StartsWith("road") || road.Count == 0)
                continue;
            int near = road.IndexOf(road.MinBy(p => Vector3.Distance(p.Position, end)));
            if (Vector3.Distance(road[near].Position, end) > ToRoad)
                continue;
            foreach (int step in (int[])[1, -1])
            {
                List<Vector3> way = [];
                for (int i = near; i >= 0 && i < road.Count; i += step)
                {
                    Vector3 from = road[i].Position - end;
                    if (from.Length() > RunOut)
                        break;
                    if (Vector3.Dot(from, ahead) > 4)
                        way.Add(road[i].Position);
                }
                if (way.Count == 0 || Vector3.Distance(way[^1], end) < RunOut / 3)
                    continue;
                float straight = Vector3.Dot(Maths.Normal(way[0] - end), ahead);
                if (straight > straightest)
                    (best, straightest) = (way, straight);
            }
        }
        if (best.Count == 0)
            best.Add(end + ahead * (RunOut / 3));
        // Where the road ends before the course is long enough, the course goes straight on over open ground, until the
        // ground gets too steep.
        Vector3 on = Maths.Normal((best[^1] - (best.Count > 1 ? best[^2] : end)) with { Y = 0 });
        while (Vector3.Distance(best[^1], end) < RunOut - Gap)
        {
            Vector3 next = best[^1] + on * Gap;
            next.Y = level?.HeightAt(next.X, next.Z) ?? next.Y;
            if (MathF.Abs(next.Y - best[^1].Y) > Gap / 6)
                break;
            best.Add(next);
        }
        return best;
    }

    static CheckpointTrigger AddWaypoint(
        GameObject course,
        Vector3[] line,
        int at,
        bool closed,
        LevelFile? level
    )
    {
        float speed = SpeedAt(line, at, closed, level);
        Vector3 along = Place(line, at + 2, closed) - Place(line, at - 2, closed);
        GameObject made = new($"Waypoint{course.Children.Count}", course)
        {
            Position = line[at],
            Rotation = Angles.LookRotation(along with { Y = 0 }, Vector3.UnitY),
            Layer = Layers.IgnoreRays,
        };
        BoxCollider gate = made.Add<BoxCollider>();
        gate.IsTrigger = true;
        gate.Centre = new Vector3(0, 0, -Math.Clamp(speed * Ahead, Nearest, 18));
        gate.Size = new Vector3(2 * RoomBeside(line, at, closed), 12, 2);
        CheckpointTrigger way = made.Add<CheckpointTrigger>();
        (way.AIOnlyWaypoint, way.targetSpeed) = (true, speed * 3.6f);
        way.maxSpread =
            IsNarrow(line[at], level) || IsOnEdge(line[at], made.Right, level) ? 0 : Spread;
        return way;
    }

    /// <summary>
    /// Whether the course has room for one vehicle only at this place: near bridges, viaducts, gateposts and traffic lights.
    /// </summary>
    internal static bool IsNarrow(Vector3 place, LevelFile? level)
    {
        return level is not null
            && (
                level.Places.Any(thing =>
                    thing.Path.Contains("Bridge") && IsNear(thing.Position, BeforeBridge)
                    || thing.Path.Contains("Viaduct") && IsNear(thing.Position, BeforeGate)
                )
                || level.Scatter.Any(kind =>
                    kind.Path.Contains("GatePost")
                    && kind.Pieces.Any(post => IsNear(post.Position, BeforeGate))
                )
                || level.Points.TryGetValue("crossing", out List<LevelPoint>? crossings)
                    && crossings.Any(lights => IsNear(lights.Position, BeforeGate))
            );

        bool IsNear(Vector3 thing, float metres) => Vector3.Distance(thing, place) < metres;
    }

    /// <summary>
    /// Whether the course leads over a dam or along an edge: a vehicle that drives beside another would fall off there.
    /// </summary>
    internal static bool IsOnEdge(Vector3 place, Vector3 right, LevelFile? level)
    {
        // Metres from the course's middle, and how much lower the ground is there on both sides of a dam, or below an edge.
        const float Aside = 6;
        const float Dam = 0.7f;
        const float Edge = 1.8f;
        if (level is null)
            return false;
        (float one, float other) = (Drop(right), Drop(-right));
        return MathF.Min(one, other) > Dam || MathF.Max(one, other) > Edge;

        float Drop(Vector3 way) =>
            place.Y - level.HeightAt(place.X + Aside * way.X, place.Z + Aside * way.Z);
    }

    /// <summary>
    /// Metres that a waypoint's trigger may reach to each side of the course here, so that it doesn't touch another part of
    /// the course. A part that crosses this one doesn't count, or the trigger would be too narrow there for anybody to drive through.
    /// </summary>
    static float RoomBeside(Vector3[] line, int at, bool closed)
    {
        float room = Reach;
        Vector3 heading = Heading(at);
        for (int i = 0; i < line.Length; i++)
        {
            int apart = Math.Abs(i - at);
            if (closed)
                apart = Math.Min(apart, line.Length - apart);
            if (apart * Step > 3 * Reach && MathF.Abs(Vector3.Dot(Heading(i), heading)) > Crossing)
                room = MathF.Min(room, Vector3.Distance(line[i], line[at]) / 2);
        }
        return room;

        Vector3 Heading(int i) =>
            Maths.Normal(Place(line, i + 1, closed) - Place(line, i - 1, closed));
    }

    static List<Vector3> Divide(IReadOnlyList<Vector3> points, bool closed)
    {
        List<Vector3> line = [];
        float at = 0;
        for (int i = 0; i < (closed ? points.Count : points.Count - 1); i++)
        {
            Vector3 way = points[(i + 1) % points.Count] - points[i];
            float length = way.Length();
            for (; at < length; at += Step)
                line.Add(points[i] + way * (at / length));
            at -= length;
        }
        return line;
    }

    /// <summary>
    /// Rounds the path's corners. A sprint's first and last point stay: if they moved, the points beside them would come
    /// closer together, which looks like a bend to <see cref="SpeedAt"/>, and all rivals would start slowly.
    /// </summary>
    static Vector3[] Soften(List<Vector3> points, bool closed)
    {
        Vector3[] line = [.. points];
        int end = closed ? 0 : 1;
        for (int round = 0; round < 6; round++)
        {
            Vector3[] before = [.. line];
            for (int i = end; i < line.Length - end; i++)
                line[i] =
                    (Place(before, i - 1, closed) + 2 * before[i] + Place(before, i + 1, closed))
                    / 4;
        }
        return line;
    }

    static Vector3 Place(Vector3[] line, int at, bool closed) =>
        line[closed ? (at + line.Length) % line.Length : Math.Clamp(at, 0, line.Length - 1)];

    /// <summary>
    /// Planned speed in metres per second at a point of the path. It is lower where the path bends sharply or goes over a
    /// crest.
    /// </summary>
    static float SpeedAt(Vector3[] line, int at, bool closed, LevelFile? level)
    {
        const int reach = 4;
        const float metres = reach * Step;
        // A sprint's line has no points before its first and after its last. Without them its ends would look like tight bends.
        if (!closed)
            at = Math.Clamp(at, reach, line.Length - 1 - reach);
        Vector3 before = (line[at] - Place(line, at - reach, closed)) / metres;
        Vector3 after = (Place(line, at + reach, closed) - line[at]) / metres;
        Vector3 turn = (after - before) / metres;
        float bend = MathF.Max(new Vector2(turn.X, turn.Z).Length(), 0.0001f);
        float crest = MathF.Max(-turn.Y, 0.0001f);
        return Math.Clamp(
            MathF.Sqrt(MathF.Min(Hold(level, line[at]) / bend, Lift / crest)),
            Slowest,
            level?.Muds.Any(IsIn) == true ? IntoMud : Fastest
        );

        // Whether this point lies in a mud hole, or so near that a vehicle could swing into it.
        bool IsIn(LevelVolume mud) =>
            level.LayerAt(mud.Position.X, mud.Position.Z).Surface != "snow"
            && Vector3.Distance(mud.Position, line[at])
                < MathF.Max(mud.Size.X, mud.Size.Z) / 2 + BesideMud;
    }

    /// <summary>Sideways acceleration in metres per second squared that tyres easily hold in a bend, by kind of ground.</summary>
    static float Hold(LevelFile? level, Vector3 place)
    {
        if (level is null)
            return Gravel;
        return level.LayerAt(place.X, place.Z).Surface switch
        {
            "track" => 4.2f,
            "grass" => 3.3f,
            "sand" => 2.7f,
            "mud" => 1.9f,
            "snow" => 1.8f,
            "ice" or "oil" => 0.9f,
            _ => Gravel,
        };
    }
}
