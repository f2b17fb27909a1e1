namespace Vostrane.Game;

/// <summary>
/// Keeps a trailer, plane or motorbike that another player moves out of this player's level while he has muted that player. It
/// also lets it pass through his truck once others have pushed or blocked that too much.
/// </summary>
[Order(59)]
public sealed class OthersThing : Component
{
    /// <summary>Distance in metres within which the thing can be in the truck's way.</summary>
    const float Near = 20;

    /// <summary>Metres between the hidden positions of two things.</summary>
    const float Space = 30;

    /// <summary>
    /// Seconds for which a plane or motorbike of the room's traffic may stay near this player's truck while that stands. It
    /// only passes by, unless somebody wants to annoy him with its noise. While he drives, three times as long.
    /// </summary>
    const float LongestVisit = 20;
    const float Earshot = 60;
    float lingered;

    void CountLingering(bool isLed)
    {
        if (
            !isLed
            || view.creator == 0
            || lingered > LongestVisit
            || PlayerVehicle.Current is not { } own
        )
            return;
        bool isNear = Vector3.DistanceSquared(own.Position, Position) < Earshot * Earshot;
        float seconds = own.velocityMagnitude < 3 ? Clock.FixedStep : Clock.FixedStep / 3;
        lingered = isNear ? lingered + seconds : MathF.Max(lingered - seconds, 0);
    }

    NetworkView view = null!;
    TransformSmoother smoother = null!;

    protected override void OnCreated()
    {
        view = Get<NetworkView>()!;
        smoother = Object.GetOrAdd<TransformSmoother>();
        smoother.Way.PlaceOf = PlaceOf;
    }

    /// <summary>
    /// Judges a position that another player's game reports. Things without an engine lie on something: what comes up through
    /// the ground or hangs in the air touches nobody.
    /// </summary>
    ReportedWay.Place PlaceOf(Vector3 from, Vector3 place) =>
        Get<RigidBody>() is { } body
        && Presence.PlaceOf(from, place, body, false) != ReportedWay.Place.OnGround
            ? ReportedWay.Place.Nowhere
            : ReportedWay.Place.OnGround;

    protected override void OnPhysicsStep()
    {
        // Things that belong to nobody are moved by the room's master.
        bool isLed = !view.IsMine && (view.owner > 0 || smoother.IsGuided);
        CountLingering(isLed);
        bool leaves =
            isLed
            && (
                lingered > LongestVisit
                || MultiplayerManager.instance.Blocks.isActorIdBlocked(view.owner)
            );
        if (smoother.IsOff && !leaves)
            smoother.ComeBack();
        smoother.IsOff = leaves;
        if (leaves)
            Object.Position = new Vector3(Space * (view.viewId % 100), -5000, -Space);
        smoother.IsEvaded =
            isLed
            && PlayerVehicle.Current is { } own
            && Vector3.DistanceSquared(own.Position, Position) < Near * Near
            && (
                own.Guard is { HasEnough: true }
                || own.Parked is { HoldsFast: true }
                || IsIn(own)
                || IsOnRoofOf(own)
                || StaysGhostBeside(own)
            );
        PassThrough(
            isLed && (smoother.IsEvaded || smoother.Way.HasJustJumped)
                ? PlayerVehicle.Current.Living()?.myBody
                : null
        );
    }

    /// <summary>Body of the player's truck while the thing passes through it; null while it doesn't.</summary>
    RigidBody? passed;

    /// <summary>Lets the wheels of a truck not stand on the thing while the two pass through each other: it could lift them.</summary>
    void PassThrough(RigidBody? truck)
    {
        if (truck == passed || Get<RigidBody>() is not { } body)
            return;
        if (passed != null)
            Physics.PassThrough(body, passed!, false);
        passed = truck;
        if (passed != null)
            Physics.PassThrough(body, passed!, true);
    }

    /// <summary>Metres between the thing's origin and that of a truck from which on the two are surely apart.</summary>
    const float Apart = 7;

    /// <summary>
    /// Whether the thing passes through the truck until the two are apart, because it did so before or has just appeared there:
    /// solid again, it would fling the truck away.
    /// </summary>
    bool StaysGhostBeside(VehicleInfo own) =>
        (smoother.IsEvaded || smoother.Way.HasJustJumped)
        && Vector3.DistanceSquared(own.Position, Position) < Apart * Apart;

    /// <summary>
    /// Half the length in metres of a usual trailer, and heights above its origin at which it is checked. It may come from below.
    /// </summary>
    const float HalfLength = 1.5f;
    static readonly float[] heights = [0.3f, 0.8f, 1.3f];

    /// <summary>
    /// Metres by which the thing must reach into the truck to pass through it; it does so until it is as far away from it.
    /// </summary>
    const float Depth = 0.3f;

    /// <summary>
    /// Whether the thing reaches into the player's truck, for instance because the truck was put back to its start place. The
    /// physics would fling it away.
    /// </summary>
    bool IsIn(VehicleInfo own)
    {
        Bounds truck = own.Size.BodyBounds.Grown(smoother.IsEvaded ? Depth : -Depth);
        foreach (float height in heights)
            for (int i = -1; i <= 1; i++)
                if (
                    truck.Contains(
                        own.Object.InverseTransformPoint(
                            Object.TransformPoint(new Vector3(0, height, i * HalfLength))
                        )
                    )
                )
                    return true;
        return false;
    }

    /// <summary>Whether the thing lies on the truck, which has no bed for it, and would weigh it down.</summary>
    bool IsOnRoofOf(VehicleInfo own) =>
        !own.inDerbyZone && own.Size.IsAbove(Position) && own.drivetrain is { HasDeck: false };
}
