namespace Vostrane.Game;

/// <summary>
/// The place that the player has chosen on the map. While he drives freely, an arrow on the screen and a line on the maps lead
/// him there.
/// </summary>
public sealed class Waypoint
{
    /// <summary>Distance in metres at which the player has arrived.</summary>
    const float Near = 12;

    LevelInfo? level;
    RoadGuide? guide;
    Vector2 chosen;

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
        guide = place is not null
            ? new RoadGuide(here.File, chosen) { IsBarred = here.IsBarred }
            : null;
    }

    /// <summary>
    /// Leads a player without a destination to the person whose story he has begun, if that person is in this level. Who has
    /// only heard of such people is led to the first one.
    /// </summary>
    public void LeadToStory()
    {
        SpecialMission? next = SpecialMissionManager.Next;
        if (next == null && AccountNews.IsAwaited)
            next = SpecialMissionManager.Any;
        if (Place is null && next is { } story)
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
    }

    static Vector2 Flat(Vector3 way) => new(way.X, way.Z);

    /// <summary>
    /// Ends the way at its destination. In a crate's circle, which lies only roughly around it, the arrow leads on to the crate:
    /// its sign vanishes from the screen whenever the player turns away.
    /// </summary>
    void Arrive(Vector2 goal)
    {
        guide = null;
        if (CrateManager.Current.Living()?.CrateAt(goal) is { } crate && crate != goal)
            Propose(crate);
    }

    /// <summary>
    /// Finds the point that lies some metres ahead on the way, and the straight distance to the destination, as the map tells it.
    /// Null without a destination, and as soon as the player has arrived.
    /// </summary>
    public (Vector2 Point, float Metres)? Lead(GameObject vehicle, float ahead)
    {
        if (Place is not { } goal)
            return null;
        Vector2 from = Flat(vehicle.Position);
        float distance = Vector2.Distance(from, goal);
        if (distance < Near)
        {
            Arrive(goal);
            return null;
        }
        way.Clear();
        Trace(vehicle, way);
        (Vector2 point, Vector2 last, float metres) = (goal, from, 0);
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
