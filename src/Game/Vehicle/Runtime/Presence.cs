namespace Vostrane.Game;

/// <summary>
/// Keeps another player's vehicle out of this player's level while he has muted its driver, or while it is reported where it
/// can't have driven. It then waits at a hidden place, where nobody sees, hears or touches it.
/// </summary>
[Order(64)]
public sealed class Presence : Component
{
    /// <summary>
    /// Metres by which a vehicle's origin may be below the ground, for instance on the crest of a hill. <see cref="Buried"/>
    /// is the depth at which it can't be at all.
    /// </summary>
    const float Sunk = 0.8f;
    const float Buried = 2.5f;

    /// <summary>Metres above the ground from which on a vehicle needs something else below it.</summary>
    const float High = 4;

    /// <summary>
    /// Metres between two points at which the ground between two positions is checked. Shorter ways aren't checked.
    /// </summary>
    const float Between = 6;

    VehicleInfo vehicle = null!;
    TransformSmoother smoother = null!;

    /// <summary>Whether the vehicle is kept out of the level.</summary>
    public bool IsAway { get; private set; }

    protected override void OnCreated()
    {
        vehicle = Get<VehicleInfo>()!;
        smoother = Get<TransformSmoother>()!;
        smoother.Way.PlaceOf = PlaceOf;
        if (vehicle.RoomStart is { } start)
            smoother.Way.Begin(start);
    }

    protected override void OnPhysicsStep()
    {
        bool was = IsAway;
        WatchWall();
        bool leaves = !smoother.Way.IsPossible || vehicle.IsMuted || inSight > LongestWall;
        smoother.IsOff = IsAway = leaves && !IsLedHere();
        if (!IsAway)
            return;
        if (vehicle.spawning)
        {
            vehicle.spawnPos = vehicle.HiddenPlace;
            return;
        }
        if (!was)
        {
            vehicle.Ropes.CutAll();
            vehicle.drivetrain.Living()?.Part();
        }
        RigidBody body = vehicle.myBody!;
        body.Kinematic = true;
        if (Vector3.Distance(Position, vehicle.HiddenPlace) < 1)
            return;
        Object.Position = vehicle.HiddenPlace;
        vehicle.Moved();
    }

    /// <summary>
    /// Metres ahead up to which several vehicles that go along with this player's hide the road from him, the least speed in
    /// metres a second at which he needs to see it, and the seconds for which they may do so.
    /// </summary>
    const float RightBefore = 12;
    const float Driving = 4;
    const float LongestWall = 2;

    /// <summary>Seconds for which this vehicle has been a part of such a wall. Half of them are forgiven in each second.</summary>
    float inSight;

    /// <summary>
    /// Counts how long this vehicle drives right before this player's one together with others from its address. One person can
    /// build a wall of several games; only the first of them stays then.
    /// </summary>
    void WatchWall()
    {
        bool isWall =
            PlayerVehicle.Current is { velocityMagnitude: > Driving } own
            && RoomConnection.Current is { } room
            && IsBefore(own)
            && GameObject
                .FindAll<Presence>()
                .Exists(other =>
                    other.Creator < Creator
                    && other.IsBefore(own)
                    && room.Conduct.HouseholdOf(other.Creator) == room.Conduct.HouseholdOf(Creator)
                );
        inSight = Math.Clamp(inSight + (isWall ? 1 : -0.5f) * Clock.FixedStep, 0, 3 * LongestWall);
    }

    int Creator => vehicle.networkView!.creator;

    bool IsBefore(VehicleInfo own)
    {
        Vector3 way = smoother.ReportedPlace - own.Position;
        return way.Length() < RightBefore && Vector3.Dot(way, own.Object.Forward) > 0;
    }

    bool isGivenBack;

    /// <summary>
    /// Whether this player's game simulates the vehicle, because his own carries it. It is given back before it leaves:
    /// otherwise it would vanish from all games.
    /// </summary>
    bool IsLedHere()
    {
        NetworkView view = vehicle.networkView!;
        if (!view.IsMine)
            return isGivenBack = false;
        if (!isGivenBack)
        {
            isGivenBack = true;
            vehicle.drivetrain.Living()?.Part();
            view.TransferOwnership(view.creator);
        }
        return true;
    }

    ReportedWay.Place PlaceOf(Vector3 from, Vector3 place) =>
        PlaceOf(from, place, vehicle.myBody!, vehicle.Ropes.HoldAt(place));

    /// <summary>Judges a position that another player's game reports for a vehicle or thing, after another one.</summary>
    /// <param name="hangs">Whether a rope may hold it there.</param>
    internal static ReportedWay.Place PlaceOf(
        Vector3 from,
        Vector3 place,
        RigidBody body,
        bool hangs
    )
    {
        if (LevelInfo.Current is not { File: { } land } level)
            return ReportedWay.Place.OnGround;
        float above = place.Y - land.HeightAt(place.X, place.Z);
        if (above < -Buried || LeadsThroughHill(land, from, place))
            return ReportedWay.Place.Nowhere;
        if (above < -Sunk)
            return ReportedWay.Place.Sunk;
        if (above < High || hangs)
            return ReportedWay.Place.OnGround;
        // Bridges, roofs, rocks and other vehicles can carry it, too.
        Vector3 top = place + Vector3.UnitY;
        level.Solidify(top, -Vector3.UnitY, High);
        return Physics.RayCast(top, -Vector3.UnitY, High, Layers.Solid, out _, body)
            ? ReportedWay.Place.OnGround
            : ReportedWay.Place.InAir;
    }

    static bool LeadsThroughHill(LevelFile land, Vector3 from, Vector3 to)
    {
        int points = Math.Min((int)(Vector3.Distance(from, to) / Between), 50);
        for (int i = 1; i < points; i++)
        {
            Vector3 at = Vector3.Lerp(from, to, i / (float)points);
            if (at.Y < land.HeightAt(at.X, at.Z) - Buried)
                return true;
        }
        return false;
    }
}
