namespace Vostrane.Game;

/// <summary>
/// Handles overlapping vehicles: if another player's vehicle appears inside this player's, as after a reset or a network
/// delay, they don't collide until they are apart. Otherwise the physics would fling them away.
/// </summary>
[Order(61)]
public sealed class VehicleOverlap : Component
{
    /// <summary>Overlap in metres from which one body counts as inside the other; even a hard collision causes less.</summary>
    const float Depth = 0.6f;

    /// <summary>Distance in metres beyond which two vehicles can't touch.</summary>
    const float Far = 15;

    VehicleInfo copy = null!;

    /// <summary>Vehicles that this one doesn't collide with at the moment.</summary>
    readonly List<VehicleInfo> passed = [];
    bool isGhost;

    protected override void OnCreated() => copy = Get<VehicleInfo>()!;

    protected override void OnDisabled() => Forget(static _ => true);

    protected override void OnPhysicsStep()
    {
        if (copy.spawning || copy.myBody is not { } body)
            return;
        BecomeGhost(body, copy.smoother is { HasJustJumped: true });
        if (passed.Count > 0 && !isGhost)
            Forget(IsApart);
        if (
            PlayerVehicle.Current is { spawning: false, myBody: not null } own
            && own != copy
            && Vector3.DistanceSquared(own.Position, copy.Position) < Far * Far
            && (IsInside(own, copy) || IsInside(copy, own))
        )
            PassThrough(own);
    }

    /// <summary>
    /// Switches off the collisions of a vehicle that has just appeared, or it would fling away any vehicle that it overlaps.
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
        if (passed.Contains(other))
            return;
        passed.Add(other);
        Physics.PassThrough(copy.myBody!, other.myBody!, true);
    }

    void Forget(Predicate<VehicleInfo> which) =>
        passed.RemoveAll(other =>
        {
            bool isGone = other == null;
            if (!isGone && !which(other!))
                return false;
            if (!isGone && copy.myBody != null && other!.myBody != null)
                Physics.PassThrough(copy.myBody!, other.myBody!, false);
            return true;
        });

    /// <summary>Whether the middle of one body reaches deep into the other.</summary>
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
        Matrix4x4 toOther = copy.Object.ToWorld * other.Object.ToLocal;
        return !copy.Size.BodyBounds.Transformed(toOther).Overlaps(other.Size.BodyBounds);
    }
}
