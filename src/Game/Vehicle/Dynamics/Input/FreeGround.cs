namespace Vostrane.Game;

/// <summary>
/// Finds where a vehicle can be put back on its wheels: on the road or level ground if there is some close by, else on the
/// nearest dry ground on which it can stand.
/// </summary>
public sealed class FreeGround
{
    /// <summary>Radii in metres of the circles around the vehicle on which ground is searched, one after the other.</summary>
    static readonly float[] rings =
    [
        0,
        2,
        4,
        6,
        9,
        12,
        16,
        20,
        25,
        32,
        40,
        50,
        65,
        80,
        100,
        130,
        170,
        220,
        300,
    ];
    const int PlacesInRing = 12;

    /// <summary>
    /// Roads are searched for within RoadsWithin metres of the vehicle. Along a road, a place is tried every AlongRoads
    /// metres.
    /// </summary>
    const float RoadsWithin = 150;
    const float AlongRoads = 1.5f;

    /// <summary>A place on a road is preferred to one off the road if it is at most this many times as far away.</summary>
    const float RoadIsWorth = 1.5f;

    /// <summary>
    /// Distance in metres within which a road is preferred to any other place, as a driver expects to find himself there. It
    /// doesn't count in crawls, which lead over rocks beside roads.
    /// </summary>
    const float BesideRoad = 18;

    /// <summary>
    /// Level ground is preferred to rough ground for putting the vehicle down. When places are compared, a rough one counts
    /// as farther away: its distance is multiplied by LevelIsWorthMore, and LevelIsWorth metres are added. Beyond RoughWithin
    /// metres, rough places aren't tried at all.
    /// </summary>
    const float LevelIsWorth = 6;
    const float LevelIsWorthMore = 1.3f;
    const float RoughWithin = 80;

    /// <summary>Greatest height in metres of a bridge above the river's bed.</summary>
    const float HighestBridge = 9;

    /// <summary>Distance in metres from a road's middle within which only the road itself is used.</summary>
    const float RoadWidth = 6;

    /// <summary>
    /// Height in metres above the vehicle at which the search for ground starts, so that a buried vehicle finds it too.
    /// </summary>
    const float Above = 60;

    /// <summary>What ground has to be like.</summary>
    /// <param name="Soft">
    /// Least upward part of the normal (1 is level ground) of soft ground, where a vehicle would slide sideways.
    /// </param>
    /// <param name="Hard">The same for hard ground.</param>
    /// <param name="Uneven">
    /// Greatest height difference in metres between the ground under a wheel and the plane that the vehicle stands on.
    /// </param>
    /// <param name="WayOut">Distance in metres ahead of the vehicle that must be free, so that it can drive away.</param>
    /// <param name="Rise">Most metres that the way out may rise for each metre.</param>
    /// <param name="LooseRise">The same on loose or slippery ground, where the wheels spin earlier.</param>
    /// <param name="MayBeMud">Whether deep mud will do, too.</param>
    readonly record struct Demands(
        float Soft,
        float Hard,
        float Uneven,
        float WayOut,
        float Rise,
        float LooseRise,
        bool MayBeMud = false
    );

    /// <summary>Ground from which every vehicle drives away easily.</summary>
    static readonly Demands level = new(0.965f, 0.9f, 0.1f, 24, 0.26f, 0.12f);

    /// <summary>Rough ground from which most vehicles drive away.</summary>
    static readonly Demands rough = new(0.955f, 0.9f, 0.2f, 16, 0.26f, 0.12f);

    /// <summary>Ground on the route of a crawl, such as a climb in a canyon: its vehicle can drive on from there.</summary>
    static readonly Demands climb = new(0.9f, 0.86f, 0.35f, 6, 0.45f, 0.3f);

    /// <summary>
    /// Ground where the vehicle has just driven by itself. It needs less room there than on unknown ground, such as on a small
    /// island.
    /// </summary>
    static readonly Demands driven = new(0.93f, 0.88f, 0.3f, 5, 0.35f, 0.2f);

    /// <summary>
    /// Ground on a mission's route, even in deep mud: low range or the winch pulls the vehicle on from there, and a firm place far
    /// away would cost the mission.
    /// </summary>
    static readonly Demands route = new(0.9f, 0.86f, 0.4f, 5, 0.45f, 0.45f, true);

    /// <summary>A firm place is preferred to one in the mud of the route if it is at most this many metres farther away.</summary>
    const float FirmIsWorth = 30;

    /// <summary>Metres by which a place that isn't on the running mission's route counts as farther away: only if there is no other.</summary>
    const float Astray = 1000;

    /// <summary>Depth of water in metres in which any vehicle can stand.</summary>
    const float Ford = 0.3f;

    /// <summary>
    /// Depth of water in metres that the vehicle isn't put back beyond, and the distance between the points at which it is
    /// measured.
    /// </summary>
    const float Deep = 0.6f;
    const float Sounding = 2;

    /// <summary>
    /// A vehicle beside water soon rolls into it again. So outside missions a place is preferred that has no water within
    /// FromWater metres, and none within AheadToWater metres before the nose, even if it is DryIsWorth metres farther away.
    /// Water counts from a depth of Wet metres on.
    /// </summary>
    const float FromWater = 12;
    const float AheadToWater = 26;
    const float DryIsWorth = 25;
    const float Wet = 0.1f;

    /// <summary>Least distance in metres between a tree or rock and the vehicle's middle.</summary>
    const float BesideTrees = 2;

    /// <summary>Height in metres above the ground from which on obstacles count; lower ones fit under the vehicle.</summary>
    const float Clearance = 0.4f;

    /// <summary>
    /// The ground ahead of the vehicle is checked at points that are Step metres apart, to see whether it can drive away.
    /// From one point to the next it may drop by at most MostDrop metres for each metre.
    /// </summary>
    const float Step = 1.5f;
    const float MostDrop = 0.6f;

    /// <summary>Radius in metres around a marked point of deep mud, within which a vehicle without a winch would get stuck.</summary>
    const float DeepMud = 14;

    static readonly PhysicsMaterial[] loose =
    [
        GroundKinds.Material(CarDynamics.SurfaceType.sand),
        GroundKinds.Material(CarDynamics.SurfaceType.snow),
        GroundKinds.Material(CarDynamics.SurfaceType.ice),
        GroundKinds.Material(CarDynamics.SurfaceType.oil),
    ];

    /// <summary>
    /// A place where the vehicle could be put down; places with the lowest cost are tried first. For a place on a road,
    /// <c>Road</c> contains the road's points and <c>Next</c> is the index of this place among them. Elsewhere <c>Road</c> is
    /// null.
    /// </summary>
    readonly record struct Candidate(
        Vector3 At,
        float Cost,
        Demands Needs,
        List<Vector3>? Road = null,
        int Next = 0
    );

    readonly VehicleInfo vehicle;
    readonly Vector3 from;
    readonly IReadOnlyList<Vector3> way;
    readonly List<WaterPhysicsManager> waters = GameObject.FindAll<WaterPhysicsManager>();
    readonly LevelInfo? land = LevelInfo.Current;
    readonly List<List<Vector3>> roads = [];
    readonly List<Vector3> mud = [];
    readonly List<Collider> touched = [];

    FreeGround(VehicleInfo vehicle, Vector3 from)
    {
        (this.vehicle, this.from) = (vehicle, from);
        way = vehicle.Get<CarDynamics>().Living()?.Way.Places ?? [];
        if (land.Living()?.File is not { } file)
            return;
        foreach ((string name, List<LevelPoint> points) in file.Points)
            if (name.StartsWith("road", StringComparison.Ordinal) && points.Count > 1)
                roads.Add(Dense(points));
            else if (name.StartsWith("soft", StringComparison.Ordinal))
                mud.AddRange(points.Select(static point => point.Position));
    }

    /// <summary>
    /// Returns a pose near a position in which the vehicle has room and can drive away; null if there is none within 300
    /// metres.
    /// </summary>
    public static (Vector3 Place, Quaternion Turn)? Near(VehicleInfo vehicle, Vector3 from) =>
        new FreeGround(vehicle, from).Find();

    (Vector3 Place, Quaternion Turn)? Find()
    {
        Vector3? shore = Shore();
        (Vector3 Place, Quaternion Turn)? beyond = null;
        (Vector3 Place, Quaternion Turn)? besideWater = null;
        float farthest = float.PositiveInfinity;
        IEnumerable<Candidate> allowed = Places()
            .Where(static place => PlayerVehicle.Run?.MayStandAt(place.At) != false);
        foreach (
            Candidate place in allowed.OrderBy(static place =>
                place.Cost + (PlayerVehicle.Run?.IsAstray(place.At) == true ? Astray : 0)
            )
        )
            if (place.Cost > farthest)
                break;
            else if (shore is { } near && beyond is not null && IsAcrossWater(near, place.At))
                continue;
            else if (
                (place.Road is null ? OnLand(place.At, place.Needs) : OnRoad(place)) is { } pose
            )
            {
                if (shore is { } home && IsAcrossWater(home, pose.Place))
                    beyond ??= pose;
                else if (place.Road is not null || !IsBesideWater(pose.Place, pose.Turn))
                    return pose;
                else if (besideWater is null)
                    (besideWater, farthest) = (pose, place.Cost + DryIsWorth);
            }
        return besideWater ?? beyond;
    }

    /// <summary>Whether a vehicle at this place would be close to water, or point to it.</summary>
    bool IsBesideWater(Vector3 place, Quaternion turn)
    {
        if (waters.Count == 0 || PlayerVehicle.Run is { IsChosen: true })
            return false;
        Vector3 nose = Flattened(Vector3.Transform(Vector3.UnitZ, turn));
        // Also a little to both sides, as a slope towards the water turns the vehicle there.
        Vector3 aside = 0.6f * Vector3.Cross(Vector3.UnitY, nose);
        for (float ahead = FromWater; ahead <= AheadToWater; ahead += 2 * Sounding)
        for (int side = -1; side <= 1; side++)
            if (IsUnderWater(place + ahead * (nose + side * aside), Wet))
                return true;
        for (int i = 1; i < 8; i++)
            if (
                IsUnderWater(
                    place
                        + FromWater
                            * Vector3.Transform(
                                nose,
                                Quaternion.CreateFromAxisAngle(Vector3.UnitY, i * MathF.Tau / 8)
                            ),
                    Wet
                )
            )
                return true;
        return false;
    }

    /// <summary>
    /// The dry place from which the vehicle came: where it is, or else the last one on its way. Null if it is unknown.
    /// </summary>
    Vector3? Shore()
    {
        if (!IsDeep(from))
            return from;
        for (int i = way.Count - 1; i >= 0; i--)
            if (!IsDeep(way[i]))
                return way[i];
        return null;
    }

    /// <summary>Whether deep water lies between two places.</summary>
    bool IsAcrossWater(Vector3 a, Vector3 b)
    {
        int parts = (int)(Flat(b - a) / Sounding);
        for (int i = 1; i < parts; i++)
            if (IsDeep(Vector3.Lerp(a, b, i / (float)parts)))
                return true;
        return false;
    }

    /// <summary>Whether the water is deep at a place, where no bridge leads over it.</summary>
    bool IsDeep(Vector3 place) => IsUnderWater(place, Deep);

    /// <summary>Whether the water at a place has at least this depth in metres, where no bridge leads over it.</summary>
    bool IsUnderWater(Vector3 place, float depth) =>
        waters.Count > 0
        && Physics.RayCast(
            place + new Vector3(0, HighestBridge, 0),
            -Vector3.UnitY,
            HighestBridge + Above,
            GroundKinds.LayerMask,
            out Hit bed,
            vehicle.myBody
        )
        && waters.Exists(water => water.Holds(bed.Point + new Vector3(0, depth, 0)));

    /// <summary>Returns a road as points at short, even distances.</summary>
    static List<Vector3> Dense(List<LevelPoint> points)
    {
        List<Vector3> line = [];
        for (int i = 1; i < points.Count; i++)
        {
            (Vector3 a, Vector3 b) = (points[i - 1].Position, points[i].Position);
            int parts = Math.Max((int)(Vector3.Distance(a, b) / AlongRoads), 1);
            for (int part = 0; part < parts; part++)
                line.Add(Vector3.Lerp(a, b, part / (float)parts));
        }
        line.Add(points[^1].Position);
        return line;
    }

    IEnumerable<Candidate> Places()
    {
        bool crawls = PlayerVehicle.Run is { IsCrawl: true } run && run.WayFrom(from) is not null;
        foreach (List<Vector3> road in roads)
            for (int i = 0; i < road.Count; i++)
                if (Flat(road[i] - from) < RoadsWithin)
                {
                    road[i] = OnBridge(road[i]);
                    float far = Far(road[i]) / RoadIsWorth;
                    // Below 0, so that these places are tried first, the nearest before the others.
                    float cost = !crawls && Far(road[i]) < BesideRoad ? far - BesideRoad : far;
                    yield return new(road[i], cost, level, road, i);
                }
        foreach (Vector3 at in PlayerVehicle.Run?.WayBehind ?? [])
        {
            yield return new(at, LevelIsWorth + Flat(at - from), driven);
            yield return new(at, FirmIsWorth + Flat(at - from), route);
        }
        foreach (Vector3 at in way)
            if (Flat(at - from) < RoughWithin)
                yield return new(at, LevelIsWorth + LevelIsWorthMore * Flat(at - from), driven);
        foreach (float radius in rings)
            for (int i = 0; i < (radius == 0 ? 1 : PlacesInRing); i++)
            {
                float angle = i * MathF.Tau / PlacesInRing;
                Vector3 at = from + radius * new Vector3(MathF.Sin(angle), 0, MathF.Cos(angle));
                // Beside a crawl's trail the level places are those at the edge.
                yield return new(at, radius, crawls && radius < RoughWithin ? climb : level);
                if (radius < RoughWithin && !crawls)
                    yield return new(at, LevelIsWorth + LevelIsWorthMore * radius, rough);
            }
    }

    /// <summary>
    /// Moves a road's point up onto the bridge if there is one, because roads are drawn along the river's bed there.
    /// </summary>
    static Vector3 OnBridge(Vector3 point) =>
        Physics.RayCast(
            point + new Vector3(0, HighestBridge, 0),
            -Vector3.UnitY,
            HighestBridge,
            GroundKinds.LayerMask,
            out Hit deck
        )
            ? deck.Point
            : point;

    /// <summary>
    /// Distance in metres to a place. Height differences count more, because a road above or below is hard to reach.
    /// </summary>
    float Far(Vector3 place) =>
        Vector3.Distance(place, from) + 2 * MathF.Max(MathF.Abs(place.Y - from.Y) - 2, 0);

    /// <summary>Returns a pose in the middle of a road and along it, in the direction closer to the vehicle's present one.</summary>
    (Vector3 Place, Quaternion Turn)? OnRoad(Candidate place)
    {
        List<Vector3> road = place.Road!;
        int ahead = Vector3.Dot(Way(road, place.Next, 1), vehicle.Object.Forward) >= 0 ? 1 : -1;
        if (Ground(place.At, 2.5f, level) is not { } ground)
            return null;
        foreach (int step in (ReadOnlySpan<int>)[ahead, -ahead])
            if (
                Stand(ground, Way(road, place.Next, step), level) is { } pose
                && LeadsOn(road, place.Next, step)
            )
                return pose;
        return null;
    }

    static Vector3 Way(List<Vector3> road, int at, int step)
    {
        int next = Math.Clamp(at + 2 * step, 0, road.Count - 1);
        int last = Math.Clamp(at - step, 0, road.Count - 1);
        return (road[next] - road[last]) with { Y = 0 };
    }

    /// <summary>Whether a road is dry and free for some distance from a point on. The direction, <c>step</c>, is 1 or -1.</summary>
    bool LeadsOn(List<Vector3> road, int at, int step)
    {
        int points = (int)(level.WayOut / AlongRoads);
        Vector3 before = road[at];
        for (int i = 1; i <= points; i++)
        {
            int next = at + i * step;
            if (
                next < 0
                || next >= road.Count
                || Ground(road[next], 2.5f, level) is not { } ground
                || Stand(ground, Way(road, next, step), level) is null
                || !CanDrive(before, ground, level)
            )
                return false;
            before = ground.Point;
        }
        return true;
    }

    /// <summary>
    /// Pose on open land, turned along a mission's route, along the nearest road, or to where the vehicle can drive away.
    /// </summary>
    (Vector3 Place, Quaternion Turn)? OnLand(Vector3 at, Demands needs)
    {
        // Free height above the vehicle in metres, up to 3. Under a bridge, this makes the search for ground begin below the
        // bridge.
        float room = Physics.RayCast(
            from,
            Vector3.UnitY,
            3,
            GroundKinds.LayerMask,
            out Hit roof,
            vehicle.myBody
        )
            ? roof.Distance
            : 3;
        if ((Ground(at, room, needs) ?? Ground(at, Above, needs)) is not { } ground)
            return null;
        (List<Vector3> Road, int At)? near = NearestRoad(ground.Point);
        if (
            needs == level
            && near is { } beside
            && Flat(beside.Road[beside.At] - ground.Point) < RoadWidth
        )
            return null;
        Vector3 nose = Flattened(vehicle.Object.Forward);
        Vector3 first = near is var (road, i) ? Flattened(Way(road, i, 1)) : nose;
        if (Vector3.Dot(first, nose) < 0)
            first = -first;
        Vector3? route = PlayerVehicle.Run?.WayFrom(ground.Point);
        if (route is { } next)
            first = Flattened(next - ground.Point);
        (Vector3 Place, Quaternion Turn)? toWater = null;
        for (int turn = 0; turn < (route is null ? 8 : 1); turn++)
        {
            // Tries headings for the vehicle: first straight on, then ever farther to both sides.
            float angle = (turn + 1) / 2 * (turn % 2 == 0 ? 45 : -45) * Angles.ToRadians;
            Vector3 way = Vector3.Transform(
                first,
                Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle)
            );
            if (Stand(ground, way, needs) is not { } pose || !IsWayOut(ground.Point, way, needs))
                continue;
            if (!IsBesideWater(pose.Place, pose.Turn))
                return pose;
            toWater ??= pose;
        }
        return toWater;
    }

    (List<Vector3> Road, int At)? NearestRoad(Vector3 place)
    {
        (List<Vector3>, int)? best = null;
        float nearest = 40;
        foreach (List<Vector3> road in roads)
            for (int i = 0; i < road.Count; i++)
                if (
                    MathF.Abs(road[i].Y - place.Y) < 4
                    && Flat(road[i] - place) is var far
                    && far < nearest
                )
                    (best, nearest) = ((road, i), far);
        return best;
    }

    static float Flat(Vector3 way) => (way with { Y = 0 }).Length();

    static Vector3 Flattened(Vector3 way) =>
        Flat(way) < 0.1f ? Vector3.UnitZ : Vector3.Normalize(way with { Y = 0 });

    /// <summary>
    /// Searches downwards for dry ground that meets the demands, from a point <c>height</c> metres above <c>at</c>. Returns
    /// null if there is none.
    /// </summary>
    Hit? Ground(Vector3 at, float height, Demands needs) =>
        Physics.RayCast(
            at + new Vector3(0, height - 0.05f, 0),
            -Vector3.UnitY,
            height + Above,
            GroundKinds.LayerMask,
            out Hit ground,
            vehicle.myBody
        )
        && ground.Normal.Y >= (ground.Collider is TerrainCollider ? needs.Soft : needs.Hard)
        && !waters.Exists(water => water.Holds(ground.Point + new Vector3(0, Ford, 0)))
        && (
            needs.MayBeMud
            || !mud.Exists(place => Flat(place - ground.Point) < DeepMud) && !IsMud(ground)
        )
            ? ground
            : null;

    /// <summary>Returns the pose of the vehicle standing on this ground, or null if there isn't enough room for it.</summary>
    (Vector3 Place, Quaternion Turn)? Stand(Hit ground, Vector3 way, Demands needs)
    {
        Quaternion turn = Angles.LookRotation(
            Maths.ProjectOnPlane(way, ground.Normal),
            ground.Normal
        );
        if (Bump(ground, turn, needs) is not { } bump)
            return null;
        Vector3 place = ground.Point + ground.Normal * (vehicle.Size.HeightOnWheels + 0.05f + bump);
        return IsFree(place, turn) ? (place, turn) : null;
    }

    /// <summary>
    /// Height in metres of the highest ground under a wheel above the plane that the vehicle stands on; null if not all
    /// wheels would touch the ground, because with two in the air a vehicle goes nowhere.
    /// </summary>
    float? Bump(Hit ground, Quaternion turn, Demands needs)
    {
        float highest = 0;
        foreach (Wheel wheel in vehicle.axles!.allWheels)
        {
            Vector3 at =
                ground.Point
                + Vector3.Transform(wheel.Object.LocalPosition with { Y = 0 }, turn)
                + ground.Normal;
            if (
                !Physics.RayCast(
                    at,
                    -ground.Normal,
                    1 + needs.Uneven,
                    GroundKinds.LayerMask,
                    out Hit below,
                    vehicle.myBody
                )
                || below.Distance < 1 - needs.Uneven
                || !needs.MayBeMud && IsMud(below)
            )
                return null;
            highest = MathF.Max(highest, 1 - below.Distance);
        }
        return highest;
    }

    /// <summary>Whether the ground ahead is dry, even and free far enough for the vehicle to drive off.</summary>
    bool IsWayOut(Vector3 ground, Vector3 way, Demands needs)
    {
        Vector3 before = ground;
        for (float far = Step; far <= needs.WayOut; far += Step)
        {
            Vector3 at = (ground + far * way) with { Y = before.Y };
            if (
                Ground(at, 2, needs) is not { } next
                || !CanDrive(before, next, needs)
                || Stand(next, way, needs) is null
            )
                return false;
            before = next.Point;
        }
        return true;
    }

    /// <summary>Whether any vehicle could drive from one point to the next: the slope, up or down, isn't too steep.</summary>
    static bool CanDrive(Vector3 from, Hit to, Demands needs)
    {
        float rise = (to.Point.Y - from.Y) / MathF.Max(Flat(to.Point - from), 0.5f);
        bool isLoose =
            MaterialOf(to) is { } ground
            && Array.Exists(loose, kind => ReferenceEquals(kind, ground));
        return rise > -MostDrop && rise < (isLoose ? needs.LooseRise : needs.Rise);
    }

    static bool IsMud(Hit ground) =>
        ReferenceEquals(MaterialOf(ground), GroundKinds.Material(CarDynamics.SurfaceType.mud));

    static PhysicsMaterial? MaterialOf(Hit ground) =>
        SurfacePhysicMaterial.GetPhysicMaterial(
            ground.Point,
            ground.Collider.Object,
            ground.Collider,
            out _,
            out _
        );

    bool IsFree(Vector3 place, Quaternion turn)
    {
        if (land.Living()?.IsOvergrown(place, BesideTrees) == true)
            return false;
        Bounds body = vehicle.Size.BodyBounds;
        // Things that fit under the vehicle, such as the road, are no obstacles.
        float lowest = MathF.Max(body.Min.Y, Clearance - vehicle.Size.HeightOnWheels);
        body.Min = body.Min with { Y = lowest };
        Physics.OverlapBox(
            place + Vector3.Transform(body.Centre, turn),
            body.Size * 0.5f,
            turn,
            Layers.Solid,
            touched
        );
        return !touched.Exists(thing =>
            !thing.IsTrigger
            && thing is not TerrainCollider
            && thing.GetInParents<VehicleInfo>(true) != vehicle
        );
    }
}
