namespace Vostrane.Game;

/// <summary>
/// Winches in multiplayer: the owner's game does the pulling. Copies in other games follow it, and pull the vehicles that
/// belong to those players.
/// </summary>
public sealed partial class Winch
{
    /// <summary>
    /// Physics steps that the copy of another player's winch waits before it attaches its rope. By then, its target has
    /// reached the same position as in that player's game.
    /// </summary>
    const int StepsBeforeJoint = 15;

    /// <summary>
    /// The copy of another player's rope is too long at first, by the factor EaseLength, and tightens within EaseTime
    /// seconds.
    /// </summary>
    const float EaseTime = 0.2f;
    const float EaseLength = 8;

    /// <summary>
    /// Greatest length in metres of another player's rope. Its force is limited by the winch that his vehicle has.
    /// </summary>
    const float MostLength = 500;

    /// <summary>
    /// Greatest distance in metres at which another player's winch may be attached to a vehicle; longer than any rope, to
    /// allow for network delay.
    /// </summary>
    public const float Farthest = 150;

    /// <summary>Model of the hook at the end of the rope.</summary>
    static GameObject BuiltInWinchTargetPrefab => ModelTemplates.LoadOrStandIn("Winches/Hook");

    /// <summary>Network ids of the body that the rope holds and of the hook's marker; -1 for none.</summary>
    int winchTargetViewId = -1;
    int builtInWinchTargetViewId = -1;
    public NetworkView? networkView;
    bool needToWaitForWinch = true;
    int framesWaitedForWinch;

    /// <summary>
    /// How far a copy's rope has tightened since it was attached: 0 is slack, 1 is as tight as in the owner's game.
    /// </summary>
    float winchLerper;

    // Values received from the game of the winch's owner: the rope's attachment point on the load, its spring force and its
    // damping.
    Vector3 connectedAnchor;
    float springForce;
    float damperRate;

    [NotCopied]
    readonly List<Collider> near = [];

    GameObject? hookModel;

    /// <summary>
    /// Point at which the copy's rope was attached, in the load's space. The owner's game may move the hook by up to
    /// <see cref="MostAside"/> metres from there: he could otherwise hold it before somebody's camera, or pull a vehicle by a
    /// point beside it, which would turn it over.
    /// </summary>
    Vector3 attachedAt;
    const float MostAside = 2;

    void MakeMarker()
    {
        BuiltinWinchTarget = BuiltInWinchTargetPrefab.Copy();
        BuiltinWinchTarget.Name = "WinchTarget";
        foreach (MeshRenderer part in BuiltinWinchTarget.GetAllInChildren<MeshRenderer>(true))
            part.LeavesSightFree = true;
        hookModel = BuiltinWinchTarget.Children.FirstOrDefault() ?? BuiltinWinchTarget;
        hookModel.Active = false;
        if (networkView == null)
            return;
        if (networkView!.IsMine && RoomConnection.Current is { } room)
            builtInWinchTargetViewId = room.AllocateViewId();
        NetworkView view = BuiltinWinchTarget.Add<NetworkView>();
        (view.viewId, view.owner) = (builtInWinchTargetViewId, networkView.owner);
        view.creator = networkView.creator;
        view.ObservedComponents.Add(BuiltinWinchTarget.Add<WinchMarker>());
    }

    void TakeLoad(RigidBody load)
    {
        if (!vehicle!.MySim())
            return;
        VehicleOptimization? towable = load.Get<VehicleOptimization>();
        if (Membership.InRoom && load.Get<NetworkView>() is { viewId: > 0 } view)
        {
            winchTargetViewId = view.viewId;
            if (load.Get<VehicleInfo>() != null)
            {
                vehicle.Ropes.WinchSomeone(view.viewId, this);
                return;
            }
            if (towable is { IsHeld: true })
                return;
            view.RequestOwnership();
        }
        if (towable == null)
            return;
        (towable!.Wincher, towable.isWinched) = (this, true);
        towable.GetWinched(networkView.Living()?.viewId ?? -1);
    }

    static void FreeLoad(RigidBody? load)
    {
        if (load.Living()?.Get<VehicleOptimization>() is not { } towable)
            return;
        (towable.Wincher, towable.isWinched) = (null, false);
        towable.GetUnwinched();
    }

    void TellOfRelease()
    {
        if (
            Membership.InRoom
            && winchTargetViewId > 0
            && vehicle.Living() is { networkView.IsMine: true } mine
        )
            mine.Ropes.UnWinchSomeone(winchTargetViewId);
    }

    public void Serialize(RoomStream stream)
    {
        if (stream.IsWriting)
        {
            connectedAnchor = default;
            if (hasWinchTarget && WinchJoint != null)
                (connectedAnchor, springForce, damperRate) = (
                    WinchJoint!.AnchorB ?? default,
                    WinchJoint.Spring,
                    WinchJoint.Damper
                );
            stream.Send(hasWinchTarget);
            stream.Send(winchSpeed);
            stream.Send(lastWinchDist);
            stream.Send(winchForce);
            stream.Send(realWinchSpeed);
            stream.Send(winchTargetViewId);
            stream.Send(actualWinchDistance);
            stream.Send(builtInWinchTargetViewId);
            stream.Send(winchJointMaxDistance);
            stream.Send(connectedAnchor);
            stream.Send(springForce);
            stream.Send(damperRate);
            return;
        }
        hasWinchTarget = stream.Receive(hasWinchTarget);
        winchSpeed = Math.Clamp(stream.Receive(winchSpeed), -1, 1);
        lastWinchDist = Math.Clamp(stream.Receive(lastWinchDist), 0, MostLength);
        // The force isn't taken from the message: it follows from the vehicle's build.
        stream.Receive(winchForce);
        realWinchSpeed = Math.Clamp(stream.Receive(realWinchSpeed), -10, 10);
        winchTargetViewId = stream.Receive(winchTargetViewId);
        actualWinchDistance = Math.Clamp(stream.Receive(actualWinchDistance), 0, MostLength);
        int marker = stream.Receive(builtInWinchTargetViewId);
        winchJointMaxDistance = Math.Clamp(stream.Receive(winchJointMaxDistance), 0, MostLength);
        connectedAnchor = stream.Receive(connectedAnchor);
        springForce = Math.Clamp(stream.Receive(springForce), 0, winchForce);
        damperRate = Math.Clamp(stream.Receive(damperRate), 0, springDamperMult * winchForce);
        if (
            (marker != builtInWinchTargetViewId || BuiltinWinchTarget == null)
            && NetworkView.IsFree(marker, networkView!.creator)
            && networkView.MayCause("hooks", 16, 1)
        )
        {
            builtInWinchTargetViewId = marker;
            GameObject.Destroy(BuiltinWinchTarget);
            MakeMarker();
        }
    }

    /// <summary>Updates the copy of another player's winch: it pulls the same object as in the owner's game.</summary>
    void ProcessRemote()
    {
        if (
            !hasWinchTarget
            || vehicle!.Presence is { IsAway: true }
            || WinchTarget.Living()?.GetInParents<VehicleInfo>(true) is { } held
                && !held.Ropes.IsHeldBy(vehicle!)
        )
        {
            needToWaitForWinch = true;
            Disconnect();
            vehicle!.winchedOrWinching = false;
            return;
        }
        if (needToWaitForWinch && ++framesWaitedForWinch <= StepsBeforeJoint)
            return;
        (framesWaitedForWinch, needToWaitForWinch) = (0, false);
        if (WinchJoint == null)
            WinchPosOnTarget = BuiltinWinchTarget!.Position;
        if (WinchTarget == null)
            WinchTarget = FindTarget();
        if (WinchJoint != null)
            FollowOwner(WinchJoint!);
        else if (WinchTarget != null)
        {
            winchLerper = 0;
            SetUpJoint(WinchPosOnTarget - WinchPos!.Position);
            if (WinchJoint == null)
                return;
            attachedAt = WinchJoint!.AnchorB!.Value;
            WinchJoint!.BodiesCollide = false;
            lastWinchDist = actualWinchDistance = EaseLength * winchJointMaxDistance;
            (WinchJoint.MaxDistance, WinchJoint.Spring) = (lastWinchDist, 1);
            WinchJoint.Damper = 1000;
        }
    }

    /// <summary>Finds the object at the position where the hook is attached in the owner's game.</summary>
    GameObject? FindTarget()
    {
        LevelInfo.Current.Living()?.Solidify(WinchPosOnTarget + Vector3.UnitY, -Vector3.UnitY, 2);
        Physics.OverlapSphere(WinchPosOnTarget, 1, uint.MaxValue, near);
        GameObject? found = null;
        foreach (Collider collider in near)
        {
            if (collider is TerrainCollider)
                continue;
            RigidBody? body = BodyOf(collider.Object);
            bool isRoad = collider.Object.Name.Contains("road", StringComparison.OrdinalIgnoreCase);
            if (body == vehicle!.myBody || body == null && isRoad)
                continue;
            // Another player's vehicle is only pulled if its driver's game has confirmed that this winch is attached to it.
            // The same is true of a trailer on its rope or bed.
            if (OwnerOf(body) is { } held && held != vehicle && !held.Ropes.IsHeldBy(vehicle))
                continue;
            if (
                winchTargetViewId == -1
                || body.Living()?.Get<NetworkView>()?.viewId == winchTargetViewId
            )
                found = collider.Object;
        }
        return found;
    }

    /// <summary>The vehicle that a body belongs to, or whose winch holds it; null for none.</summary>
    static VehicleInfo? OwnerOf(RigidBody? body)
    {
        if (body.Living() is not { } load)
            return null;
        return load.Get<VehicleOptimization>() is { IsHeld: true, Wincher: { } winch }
            ? winch.GetInParents<VehicleInfo>(true)
            : load.GetInParents<VehicleInfo>(true);
    }

    /// <summary>
    /// Whether the rope of another player's winch can hold his vehicle at a position. Only the object that the hook was found
    /// on counts, as his game can move the hook anywhere.
    /// </summary>
    internal bool Holds(Vector3 place) =>
        WinchTarget.Living() is { } target
        && Vector3.Distance(target.Position, place) < 2 * reach
        && (target.GetInParents<VehicleInfo>(true) is not { } other || other.Position.Y > place.Y);

    /// <summary>
    /// Speed in metres a second that a rope between two players' vehicles can give at once; after that it rises by as much each
    /// second.
    /// </summary>
    const float Jerk = 4;

    /// <summary>Speed of this player's vehicle while such a rope holds it, smoothed over a second.</summary>
    float towSpeed;

    /// <summary>
    /// Weakens a rope between this player's vehicle and that of another one, so that it pulls no faster than somebody who
    /// really drives there. The rope of a vehicle that flies or jumps about doesn't pull at all.
    /// </summary>
    void PullFairly(SpringJoint joint)
    {
        if (
            joint.ConnectedBody.Living()?.Get<VehicleInfo>() is not { } load
            || load.MySim() == vehicle!.MySim()
        )
            return;
        (VehicleInfo mine, VehicleInfo theirs) = load.MySim() ? (load, vehicle) : (vehicle, load);
        float speed = mine.myBody!.Velocity.Length();
        towSpeed += (speed - towSpeed) * Clock.FixedStep;
        float share = theirs.smoother is { Way: { HasJustJumped: true } or { IsInAir: true } }
            ? 0
            : Maths.Clamp01(towSpeed + Jerk - speed);
        joint.Spring *= share;
        joint.Damper *= share;
    }

    /// <summary>Copies the owner's rope. It starts slack and soft, so that the load isn't jerked.</summary>
    void FollowOwner(SpringJoint joint)
    {
        float dt = Clock.FixedStep;
        winchLerper = Maths.Clamp01(winchLerper + dt / EaseTime);
        joint.BodiesCollide = winchLerper > 0.99f;
        RigidBody? load = joint.ConnectedBody;
        if (Vector3.Distance(connectedAnchor, attachedAt) < MostAside)
            joint.AnchorB = connectedAnchor;
        if (load != null)
            WinchPosOnTarget = load!.Object.TransformPoint(joint.AnchorB!.Value);
        joint.AnchorA = vehicle!.Object.InverseTransformPoint(WinchPos!.Position);
        float distance = Vector3.Distance(WinchPosOnTarget, WinchPos.Position);
        float length = Maths.Lerp(
            EaseLength * winchJointMaxDistance,
            winchJointMaxDistance,
            winchLerper
        );
        joint.Spring = Maths.Lerp(1, springForce, winchLerper);
        joint.Damper = Maths.Lerp(1000, damperRate, winchLerper);
        PullFairly(joint);
        winchStruggling = distance - length > Stretch && winchSpeed != 0;
        if (winchStruggling)
            length = distance - Stretch;
        length = length < 0.4f ? 0.4f : MathF.Min(length, reach);
        length = MathF.Max(length, distance - Stretch);
        lastWinchDist = length;
        joint.MaxDistance = length -= winchSpeed * winchSpeedMult * dt;
        realWinchSpeed = (length - lastWinchDist) / dt;
        ropeTightness = distance / (length + 0.0001f);
        actualWinchDistance = distance;
        MeasureLoad();
    }

    /// <summary>Sets up the winch on the copy of another player's vehicle.</summary>
    public void FinishNotMineWinchSetup(int vehicleViewId, bool rear, string pathToWinchRef)
    {
        Log.Detail($"winch setup: {Name} belongs to vehicle {vehicleViewId}");
        // A fitted winch stays where it is, however often its owner's game says so.
        if (SlackCurve is not null)
            return;
        if (NetworkView.Find(vehicleViewId)?.Get<CarUpgrader>() is not { } upgrader)
            return;
        Log.Detail($"winch setup: vehicle found, looking for {pathToWinchRef}");
        if (upgrader.Object.Find(pathToWinchRef)?.Get<WinchRef>() is not { } mount)
            return;
        Log.Detail($"winch setup: mount found");
        upgrader.ContinueWinchSetup(mount, rear, Object);
        upgrader.vehicleInfo!.Ropes.RefreshWinches();
    }
}
