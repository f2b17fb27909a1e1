namespace Vostrane.Game;

/// <summary>
/// Overlapping vehicles: another player's that stands inside this player's, as after a jump or late news, passes
/// through it until both are apart. Otherwise the physics would fling them away.
/// </summary>
[Order(61)]
public sealed class VehicleOverlap : Component
{
    /// <summary>
    /// Overlap in metres from which one body counts as inside the other; a hard blow presses them less.
    /// </summary>
    const float Depth = 0.6f;

    /// <summary>Metres beyond which two vehicles can't touch.</summary>
    const float Far = 15;

    VehicleInfo copy = null!;

    /// <summary>Vehicle of the player, while this one passes through it.</summary>
    VehicleInfo? other;

    protected override void OnCreated() => copy = Get<VehicleInfo>()!;

    protected override void OnDisabled() => End();

    protected override void OnPhysicsStep()
    {
        if (other != null)
        {
            if (!HasJustJumped && IsApart(other!))
                End();
            return;
        }
        other = null;
        if (
            PlayerVehicle.Current is not { spawning: false, myBody: not null } own
            || own == copy
            || copy.spawning
            || Vector3.DistanceSquared(own.Position, copy.Position) > Far * Far
            || !(HasJustJumped || IsInside(own, copy) || IsInside(copy, own))
        )
            return;
        other = own;
        Physics.IgnorePair(copy.myBody!, own.myBody!, true);
    }

    bool HasJustJumped => copy.smoother is { HasJustJumped: true };

    void End()
    {
        if (other != null && copy.myBody != null)
            Physics.IgnorePair(copy.myBody!, other!.myBody!, false);
        other = null;
    }

    /// <summary>Whether a point along the middle of one body lies deep in the other.</summary>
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

    bool IsApart(VehicleInfo own)
    {
        Matrix4x4 toOwn = copy.Object.ToWorld * own.Object.ToLocal;
        return !copy.Size.BodyBounds.Transformed(toOwn).Overlaps(own.Size.BodyBounds);
    }
}
