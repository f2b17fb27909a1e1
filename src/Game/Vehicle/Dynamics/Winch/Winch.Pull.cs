namespace Vostrane.Game;

public sealed partial class Winch
{
    /// <summary>Distance in metres that the rope stretches before the motor stalls.</summary>
    const float Stretch = 1.5f;
    const float ShortestRope = 0.5f;

    /// <summary>
    /// Distance in metres between winch and hook at which the winch stops winding in. If the hook is on a tree, pulling on
    /// would bring the tree down on the cab.
    /// </summary>
    const float Arrived = 1.3f;

    /// <summary>The winch slows down over these last metres before it stops in front of the hook.</summary>
    const float Approach = 3;

    /// <summary>True once the vehicle has been pulled all the way to the hook.</summary>
    public bool HasArrived =>
        hasWinchTarget && winchSpeed == 0 && actualWinchDistance < Arrived + 0.2f;

    /// <summary>Stretch of the rope in metres at which the drum slips and lets out more rope.</summary>
    const float MostSlip = 4;

    /// <summary>The tree that the hook is attached to; null if it holds on to something else.</summary>
    PhysicalTree? tree;

    void SetUpJoint(Vector3 way)
    {
        tree = WinchTarget!.GetInParents<PhysicalTree>(true);
        if (tree != null)
            WinchTarget = tree!.TakeRope(vehicle!) ?? WinchTarget;
        RigidBody? load = BodyOf(WinchTarget!);
        if (load != null && load == vehicle!.myBody)
        {
            Disconnect();
            return;
        }
        WinchJoint = vehicle!.Object.Add<SpringJoint>();
        WinchJoint.AnchorA = vehicle.Object.InverseTransformPoint(WinchPos!.Position);
        (WinchJoint.Spring, WinchJoint.Damper) = (winchForce, 100000);
        (WinchJoint.Tolerance, WinchJoint.BodiesCollide) = (0.05f, true);
        if (load != null)
        {
            TakeLoad(load!);
            // The joint is gone if the other vehicle's owner has refused the rope.
            if (WinchJoint == null)
                return;
            WinchJoint.ConnectedBody = load;
            Vector3 anchor = load!.Object.InverseTransformPoint(WinchPosOnTarget);
            WinchJoint.AnchorB =
                anchor.Length() > AnchorReach ? Maths.Normal(anchor) * AnchorReach : anchor;
        }
        else
            WinchJoint.AnchorB = WinchPosOnTarget;
        lastWinchDist = actualWinchDistance = WinchJoint.MaxDistance = way.Length() + 1;
        MakeRope();
    }

    /// <summary>
    /// Force in newtons that a fixed object holds before the hook slips off: little for thin poles and signs, unlimited for
    /// all others.
    /// </summary>
    static float Bears(GameObject target)
    {
        const float Stout = 0.16f;
        const float PerSquareMetre = 800_000;
        if (target.Get<Collider>() is not { } solid || solid is TerrainCollider)
            return float.PositiveInfinity;
        Vector3 size = solid.Bounds.Size;
        float thick = MathF.Min(size.X, size.Z);
        return thick < Stout ? PerSquareMetre * thick * thick : float.PositiveInfinity;
    }

    /// <summary>
    /// The body that a rope on this object pulls. On a vehicle it is always the vehicle's own: fuel tanks have bodies of
    /// their own, and a rope on one of them holds the vehicle, too.
    /// </summary>
    static RigidBody? BodyOf(GameObject target) =>
        target.GetInParents<VehicleInfo>(true) is { myBody: { } vehicle } ? vehicle
        : target.Get<Collider>() is { } solid ? solid.Body.Living()
        : target.GetInChildren<RigidBody>().Living() ?? target.GetInParents<RigidBody>();

    void UpdateJoint(Vector3 way)
    {
        SpringJoint joint = WinchJoint!;
        RigidBody? body = joint.ConnectedBody;
        if (body != null)
        {
            WinchPosOnTarget = body!.Object.TransformPoint(joint.AnchorB!.Value);
            way = WinchPosOnTarget - WinchPos!.Position;
        }
        joint.AnchorA = vehicle!.Object.InverseTransformPoint(WinchPos!.Position);
        float distance = way.Length();
        if (IsMovedByOthers(body))
        {
            PayOut(joint, distance);
            return;
        }
        // Cargo is pulled all the way on to the vehicle's bed. In all other cases the winch stops a little earlier.
        bool isCargo = body.Living()?.Get<VehicleOptimization>() != null;
        if (distance < Arrived && winchSpeed > 0 && !isCargo)
            winchSpeed = 0;
        actualWinchSpeed = distance - actualWinchDistance;
        actualWinchDistance = distance;
        winchStruggling = distance - joint.MaxDistance > Stretch && winchSpeed > 0;
        float length = winchStruggling ? distance - Stretch : joint.MaxDistance;
        length = length < 0.4f ? 0.4f : MathF.Min(length, reach);
        length = Slip(length, distance);
        ropeTightness = distance / (length + 0.00001f);
        lastWinchDist = length;
        Tune(joint, body);
        PullFairly(joint);
        float slow = isCargo || winchSpeed < 0 ? 1 : (distance - Arrived) / Approach;
        joint.MaxDistance = winchJointMaxDistance = Wind(length, Math.Clamp(slow, 0.3f, 1));
        float turned =
            (joint.MaxDistance - lastWinchDist) / (Clock.FixedStep * (winchSpeedMult + 0.00001f));
        realWinchSpeed += (turned - realWinchSpeed) * Maths.Clamp01(2 * Clock.FixedStep);
        MeasureLoad();
        if (tree != null)
            tree!.Bear(-Maths.Normal(way) * Tension);
        else if (body == null && Tension > Bears(WinchTarget!))
            Disconnect();
    }

    /// <summary>
    /// Whether another player's game moves a load that nobody drives, such as a wreck. He could move it anywhere, and tear
    /// this vehicle along.
    /// </summary>
    static bool IsMovedByOthers(RigidBody? load) =>
        load.Living()?.Get<NetworkView>() is { viewId: > 0, IsMine: false } view
        && view.Get<VehicleInfo>() is null;

    /// <summary>Lets the rope hang slack, until this player's game moves the load or the rope is at its end.</summary>
    void PayOut(SpringJoint joint, float distance)
    {
        (actualWinchDistance, Tension) = (distance, 0);
        joint.MaxDistance = winchJointMaxDistance = distance + 1;
        if (distance > reach)
            Disconnect();
    }

    /// <summary>
    /// Returns the rope's new length: if the load is suddenly far away, such as a vehicle that was reset, the drum slips and
    /// lets out rope. Otherwise the rope would hurl the load back.
    /// </summary>
    static float Slip(float length, float distance) => MathF.Max(length, distance - MostSlip);

    void MeasureLoad()
    {
        SpringJoint joint = WinchJoint!;
        // The joint measures no force on a parked vehicle, so the tension is worked out from the rope's stretch.
        Tension = vehicle!.myBody!.Kinematic
            ? joint.Spring * MathF.Max(0, actualWinchDistance - joint.MaxDistance)
            : joint.Force;
        // Tells the vehicles at both ends of the rope how hard it pulls: a parked one starts to slide if the tension is high
        // enough. If the load is a towable object, such as a trailer, the winch's own vehicle stays parked.
        if (joint.ConnectedBody.Living()?.Get<VehicleOptimization>() == null)
            vehicle.drivetrain.Living()?.GiveWay(Tension);
        joint.ConnectedBody.Living()?.Get<Drivetrain>().Living()?.GiveWay(Tension);
        float load = Maths.Clamp01(Tension / (winchForce * Stretch));
        Load += (load - Load) * Maths.Clamp01(8 * Clock.FixedStep);
        if (Load > Stalls && !vehicle!.myBody!.Kinematic)
            LiftOut();
    }

    /// <summary>
    /// Stalls: motor load, as a fraction of the winch's full force, above which the winch also lifts a stuck vehicle. Lift:
    /// fraction of the rope's force that then pulls the vehicle upwards.
    /// </summary>
    const float Stalls = 0.9f;
    const float Lift = 0.75f;

    /// <summary>
    /// Lifts the vehicle at the winch if most of its wheels hang or are stuck in mud. Pulled only forward, it would dig in
    /// deeper.
    /// </summary>
    void LiftOut()
    {
        int hanging = 0;
        foreach (Wheel wheel in vehicle!.axles!.allWheels)
            if (!wheel.newContavo.isGrounded || wheel.Effects.Mired > 0.5f)
                hanging++;
        if (hanging > 2)
            vehicle.myBody!.AddForceAt(
                new Vector3(0, Lift * Tension, 0),
                WinchPos!.Position,
                ForceKind.Force
            );
    }

    /// <summary>Sets the spring and damper of the rope: a tightening rope resists strongly, a slackening one hardly at all.</summary>
    void Tune(SpringJoint joint, RigidBody? load)
    {
        if (springDamperMult == 0)
            springDamperMult = 7;
        float tight = tightnessCurve.Evaluate(ropeTightness);
        // The damping of the rope grows with its tightness to this power. The power is higher for light loads, so that a
        // loose rope hardly damps them; otherwise they would tremble.
        float power =
            load == null ? 0.5f
            : load!.Mass < 500 ? 3
            : load.Mass < 1200 ? 2
            : 0.5f;
        float stretching =
            actualWinchSpeed < -0.01f ? 0.05f : Maths.Clamp01(10 * actualWinchSpeed + 0.05f);
        float share = Maths.Clamp01(MathF.Pow(tight, power) * stretching);
        float most = winchForce * springDamperMult;
        float winding = MathF.Min(MathF.Abs(0.25f * realWinchSpeed), 1);
        joint.Damper = 100 + (most * (1 - 0.9f * winding) - 100) * share;
        joint.Spring = 50 + (winchForce - 50) * MathF.Min(tight * tight, 1);
    }

    /// <summary>
    /// Returns the rope's length in metres after the drum has turned for one physics step. <c>share</c> is the fraction of
    /// its full speed at which the drum turns, because it slows down near the hook.
    /// </summary>
    float Wind(float length, float share)
    {
        float layer = share * winchSpeed * winchSpeedMult * Clock.FixedStep;
        if (length > ShortestRope && winchSpeed > 0)
            length -= layer;
        else if (winchSpeed < 0)
            length -= 0.4f * layer;
        return Math.Clamp(length, ShortestRope, 500) - layer;
    }
}
