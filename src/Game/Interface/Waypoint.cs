namespace Vostrane.Game;

/// <summary>
/// The place that the player has chosen on the map. While he drives freely, an arrow on the screen and a line on the maps lead
/// him there.
/// </summary>
public sealed class Waypoint
{
    /// <summary>Distance in metres at which the player has arrived.</summary>
    const float Near = 12;

    /// <summary>Speed in metres a second above which he only drives past.</summary>
    const float Passing = 4;

    /// <summary>Half the width in metres that a truck needs between trees.</summary>
    const float HalfWidth = 1.8f;

    /// <summary>How many metres of road a way may count as that is easy enough for a player's first drive.</summary>
    const float Easy = 450;

    LevelInfo? level;
    RoadGuide? guide;
    Vector2 chosen;

    /// <summary>
    /// The place that the way leads to. In a crate's circle that is the crate itself: who leaves the road for the middle of the
    /// circle may end up at the wrong side of a river.
    /// </summary>
    Vector2 goal;

    /// <summary>Whether the player has chosen the destination himself, not the game for him.</summary>
    bool isOwn;
    readonly List<Vector2> way = [];

    static bool IsMissionRunning => MissionController.Current is { restrictMissionStarts: true };

    /// <summary>Metres east and north of the level's corner; null while there is no destination, or a mission is driven.</summary>
    public Vector2? Place =>
        guide is not null && level == LevelInfo.Current && !IsMissionRunning ? chosen : null;

    /// <summary>
    /// Leads the player to a place that he chooses; null, or the place that he chose before, ends that. A choice that the game
    /// made for him stays when he confirms it: he wants to go there.
    /// </summary>
    public void Choose(Vector2? place) => Lead(place != Place || !isOwn ? place : null, true);

    /// <summary>Leads the player to a place that he hasn't chosen, until he chooses another one.</summary>
    public void Propose(Vector2 place) => Lead(place, false);

    void Lead(Vector2? place, bool own)
    {
        if (IsMissionRunning || LevelInfo.Current.Living() is not { } here)
            return;
        (level, chosen, isOwn) = (here, place ?? default, own);
        goal = CrateManager.Current.Living()?.CrateAt(chosen) ?? chosen;
        guide = place is not null ? GuideTo(goal, here, overland: true) : null;
    }

    /// <summary>A place at least this many metres from all roads is looked for over open ground, too.</summary>
    const float OffRoads = 60;

    static RoadGuide GuideTo(Vector2 place, LevelInfo level, bool overland = false)
    {
        bool isFar =
            overland
            && !level.File.Points.Any(line =>
                line.Key.StartsWith("road", StringComparison.Ordinal)
                && line.Value.Exists(point =>
                    Vector2.Distance(Flat(point.Position), place) < OffRoads
                )
            );
        return new(
            level.File,
            place,
            IsWooded,
            level.IsBarred,
            level.IsWalled,
            isFar ? new RoughWay(level.File, place, IsNearWood, level.IsWalled) : null
        );

        bool IsWooded(Vector2 at) => IsOvergrown(at, HalfWidth);

        // Nobody keeps to a way over open ground to the metre.
        bool IsNearWood(Vector2 at) => IsOvergrown(at, 1.7f * HalfWidth);

        bool IsOvergrown(Vector2 at, float distance) =>
            level.IsOvergrown(new Vector3(at.X, level.File.HeightAt(at.X, at.Y), at.Y), distance);
    }

    /// <summary>
    /// Leads the player to the one of the crates beside roads that is the easiest to drive to, unless all are hard to get to. Returns
    /// whether it does.
    /// </summary>
    public bool ProposeCrate(GameObject vehicle)
    {
        if (
            LevelInfo.Current.Living() is not { } here
            || CrateManager.Current.Living() is not { } crates
        )
            return false;
        Vector2 from = Flat(vehicle.Position);
        // Right to the crate: who has never found one doesn't know yet that it lies somewhere around the circle.
        (Vector2 crate, float effort) = crates
            .BesideRoads.Select(crate => (crate, GuideTo(crate, here).Effort(from)))
            .Append((default, Easy))
            .MinBy(static way => way.Item2);
        if (effort >= Easy)
            return false;
        Propose(crate);
        return true;
    }

    /// <summary>
    /// Leads a player without a destination to the person whose story he has begun, if that person is in this level. Who has
    /// heard of such people is also led to one whom he hasn't met yet. To somebody who first needs things from elsewhere he isn't
    /// led.
    /// </summary>
    public void LeadToStory()
    {
        SpecialMission? next = SpecialMissionManager.Next;
        if (next == null)
            next = SpecialMissionManager.Find(static mission =>
                AccountNews.IsAwaitedBy(mission.thisSpecialMissionTrack)
            );
        if (Place is null && next is { IsWaiting: false } story)
            Propose(new Vector2(story.Position.X, story.Position.Z));
    }

    /// <summary>Adds the way from the player's vehicle to his destination to a line.</summary>
    public void Trace(GameObject vehicle, List<Vector2> line)
    {
        if (Place is null)
            return;
        Vector2 ahead = Flat(vehicle.Forward);
        guide!.Trace(
            Flat(vehicle.Position),
            line,
            ahead == Vector2.Zero ? ahead : Vector2.Normalize(ahead)
        );
        line[^1] = chosen;
    }

    /// <summary>
    /// Whether the player is at his destination but may still need the arrow: he drives past a crate that he hasn't opened, or
    /// past a mission's marker.
    /// </summary>
    bool IsPassing(GameObject vehicle) =>
        CrateManager.Current.Living()?.IsMarked(goal) is true
        || vehicle.Get<RigidBody>() is { } body
            && body.Velocity.Length() > Passing
            && MissionController.Current.Living()?.NameAt(chosen) is { Length: > 0 };

    static Vector2 Flat(Vector3 way) => new(way.X, way.Z);

    /// <summary>
    /// Finds the point that lies some metres ahead on the way, and the straight distance to the destination, as the map tells it.
    /// Null without a destination, and as soon as the player has arrived.
    /// </summary>
    public (Vector2 Point, float Metres)? Lead(GameObject vehicle, float ahead)
    {
        if (Place is null)
            return null;
        Vector2 from = Flat(vehicle.Position);
        // A crate's sign shows as soon as he is near it, and from then on the arrow points to the same place.
        if (
            Vector2.Distance(from, chosen) < Near
            || CrateManager.Current.Living()?.IsSigned(goal, vehicle.Position) is true
        )
            chosen = goal;
        float distance = Vector2.Distance(from, chosen);
        if (distance < Near)
        {
            if (IsPassing(vehicle))
                return (chosen, distance);
            guide = null;
            return null;
        }
        way.Clear();
        Trace(vehicle, way);
        (Vector2 point, Vector2 last, float metres) = (chosen, from, 0);
        foreach (Vector2 stop in way)
        {
            float leg = Vector2.Distance(last, stop);
            if (metres < ahead && metres + leg >= ahead)
                point = Vector2.Lerp(last, stop, (ahead - metres) / leg);
            (last, metres) = (stop, metres + leg);
        }
        return (point, distance);
    }
}
