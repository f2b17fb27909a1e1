namespace Vostrane.Game;

/// <summary>
/// Lets another player's vehicle pass through this player's while the two overlap, for instance after a network delay: the
/// physics would fling them apart. It also passes through a parked truck that it keeps pushing.
/// </summary>
[Order(61)]
public sealed class VehicleOverlap : Component
{
    /// <summary>Overlap in metres from which one body counts as inside the other; even a hard collision causes less.</summary>
    const float Depth = 0.6f;

    /// <summary>Distance in metres beyond which two vehicles can't touch.</summary>
    const float Far = 15;

    VehicleInfo copy = null!;

    /// <summary>
    /// Vehicles that this one passes through at present, each with all pairs of their rigid bodies: a vehicle may have
    /// several, as fuel tanks have their own.
    /// </summary>
    readonly List<(VehicleInfo Vehicle, (RigidBody Mine, RigidBody Its)[] Bodies)> passed = [];
    bool isGhost;

    /// <summary>
    /// Whether this vehicle passes through another one at present. Its wheels dig no ruts then: somebody could otherwise stand
    /// in a parked truck and dig it in.
    /// </summary>
    public bool IsInAnother => passed.Count > 0;

    protected override void OnCreated() => copy = Get<VehicleInfo>()!;

    protected override void OnDisabled() => Forget(static _ => true);

    protected override void OnPhysicsStep()
    {
        if (copy.spawning || copy.myBody is not { } body)
            return;
        BecomeGhost(body, copy.smoother is { Way.HasJustJumped: true });
        if (passed.Count > 0 && !isGhost)
            Forget(IsApart);
        if (
            PlayerVehicle.Current is { spawning: false, myBody: not null } own
            && own != copy
            && Vector3.DistanceSquared(own.Position, copy.Position) < Far * Far
            && (IsEvadedBy(own) || IsOnRoofOf(own) || IsInside(own, copy) || IsInside(copy, own))
        )
            PassThrough(own);
    }

    /// <summary>
    /// Switches off the collisions of another player's vehicle that has just appeared at a new position (on is true), or
    /// switches them on again. Otherwise it would fling away any vehicle that it overlaps there.
    /// </summary>
    void BecomeGhost(RigidBody body, bool on)
    {
        if (on)
            body.Kinematic = true;
        if (on == isGhost)
            return;
        isGhost = on;
        body.DetectCollisions = !on;
        if (!on)
            body.Kinematic = false;
        else
            foreach (VehicleInfo other in GameObject.FindAll<VehicleInfo>())
                if (other != copy && other.myBody != null)
                    PassThrough(other);
    }

    void PassThrough(VehicleInfo other)
    {
        if (passed.Exists(p => p.Vehicle == other))
            return;
        (RigidBody Mine, RigidBody Its)[] bodies =
        [
            .. from mine in copy.Object.GetAllInChildren<RigidBody>(true)
            from its in other.Object.GetAllInChildren<RigidBody>(true)
            select (mine, its),
        ];
        passed.Add((other, bodies));
        foreach ((RigidBody mine, RigidBody its) in bodies)
            Physics.PassThrough(mine, its, true);
    }

    /// <summary>
    /// Whether the player's own vehicle (<c>own</c>) lets this one pass through it, instead of being pushed away or blocked.
    /// </summary>
    bool IsEvadedBy(VehicleInfo own) =>
        own.Parked.Living()?.Evades(copy.myBody!) == true || own.Guard is { HasEnough: true };

    /// <summary>
    /// Whether this vehicle is on top of the player's own one, which has no bed for it. It would weigh that down, so it falls
    /// through.
    /// </summary>
    bool IsOnRoofOf(VehicleInfo own) =>
        !own.inDerbyZone && own.Size.IsAbove(copy.Position) && own.drivetrain is { HasDeck: false };

    void Forget(Predicate<VehicleInfo> which) =>
        passed.RemoveAll(other =>
        {
            if (other.Vehicle != null && !which(other.Vehicle))
                return false;
            foreach ((RigidBody mine, RigidBody its) in other.Bodies)
                if (mine != null && its != null)
                    Physics.PassThrough(mine, its, false);
            return true;
        });

    /// <summary>
    /// Whether a vehicle's body reaches into that of another (<c>within</c>) by more than <see cref="Depth"/>. This is
    /// checked at several points, spread over its length and width at half its height.
    /// </summary>
    static bool IsInside(VehicleInfo one, VehicleInfo within)
    {
        Bounds mine = one.Size.BodyBounds;
        Bounds theirs = within.Size.BodyBounds.Grown(-Depth);
        for (int x = -1; x <= 1; x++)
        for (int z = -2; z <= 2; z++)
        {
            Vector3 point = mine.Centre + mine.Size * new Vector3(x * 0.45f, 0, z * 0.24f);
            if (
                theirs.Contains(
                    within.Object.InverseTransformPoint(one.Object.TransformPoint(point))
                )
            )
                return true;
        }
        return false;
    }

    bool IsApart(VehicleInfo other)
    {
        if (
            (IsEvadedBy(other) || IsOnRoofOf(other))
            && Vector3.DistanceSquared(other.Position, copy.Position) < Far * Far
        )
            return false;
        Matrix4x4 toOther = copy.Object.ToWorld * other.Object.ToLocal;
        return !copy.Size.WithWheels.Transformed(toOther).Overlaps(other.Size.WithWheels);
    }
}
