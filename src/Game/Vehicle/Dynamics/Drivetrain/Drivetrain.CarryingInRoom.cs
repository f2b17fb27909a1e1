using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Carrying in a multiplayer room: the game of the player whose vehicle carries another one simulates both. When the carried
/// vehicle is put down, its own player's game takes over again.
/// </summary>
public partial class Drivetrain
{
    /// <summary>
    /// The vehicle on which this one stands and which carries it (masterTransform; null for none), and the number of the
    /// player who created that vehicle (masterId).
    /// </summary>
    GameObject? masterTransform;
    public int masterId { get; private set; } = -1;

    NetworkView View => vehicleInfo!.networkView!;

    /// <summary>After parking on another player's vehicle, lets that player's game simulate this vehicle.</summary>
    void GiveToCarrier(RigidBody carrier)
    {
        if (
            !Membership.InRoom
            || !vehicleInfo!.MyCarMp()
            || carrier.GetInParents<NetworkView>() is not { } view
            || view.Get<Drivetrain>() is { enslavedTransform: not null }
        )
            return;
        View.TransferOwnership(view.owner);
        View.Call(Calls.CheckForSlave, NetworkView.Targets.All, view.viewId);
    }

    [RemoteCall(Calls.CheckForSlave, About = 0, Within = 12)]
    void CheckForSlave(int viewID)
    {
        if (
            NetworkView.Find(viewID) is not { } view
            || view.Get<Drivetrain>() is not { } carrier
            || carrier == this
            || carrier.CarriesOther(Object)
        )
            return;
        // Refuse calls from other games unless the parked vehicle stands on the carrier's bed and the carrier's game already
        // simulates it. Otherwise a player could seize vehicles anywhere, or weigh them down.
        if (
            NetworkView.IsCalledFromOutside
            && (
                View.owner != view.owner
                || !carrier.HasDeck
                || !carrier.vehicleInfo!.Size.IsAbove(Position)
            )
        )
            return;
        // In the game of this vehicle's driver, the joint to the carrier was created when the vehicle came to rest. Other
        // players' games don't have it yet, so create it here.
        if (rbJoint == null)
            TieTo(carrier.body!);
        isSlavedToAnotherVehicle = true;
        (carrier.enslavedTransform, carrier.enslavedJoint) = (Object, rbJoint);
        (masterTransform, masterId) = (carrier.Object, view.creator);
        groundedAt = togetherAt = Clock.Time;
        StartRoutine(WaitForEnslavedFixedJoint(carrier));
    }

    IEnumerator WaitForEnslavedFixedJoint(Drivetrain towDrivetrain)
    {
        while (Get<FixedJoint>() == null)
            yield return Wait.RealSeconds(0.1f);
        if (towDrivetrain == null)
            yield break;
        towDrivetrain.enslavedJoint = Get<FixedJoint>();
        towDrivetrain.SetupChildDummy();
        carController!.PullHandbrake(0);
        yield return Wait.RealSeconds(2);
        carController.PullHandbrake(0);
    }

    void OnJointBreak(float breakForce)
    {
        Log.Detail($"Joint broken! Force: {breakForce}");
        DisconnectJointAndReturnOwnership(false);
    }

    /// <summary>Separates this vehicle from the one that carries it, or from the one that it carries.</summary>
    /// <param name="byForce">
    /// True for a reset, which moves the vehicle suddenly: the visible driver is then held still for some seconds.
    /// </param>
    public void DisconnectJointAndReturnOwnership(bool byForce)
    {
        if (!Membership.InRoom)
        {
            ReleaseFromCarrier();
            return;
        }
        if (isSlavedToAnotherVehicle)
        {
            AskForRelease(this);
            isSlavedToAnotherVehicle = false;
        }
        if (enslavedTransform.Living()?.Get<Drivetrain>() is { } carried)
            AskForRelease(carried);

        void AskForRelease(Drivetrain whose) =>
            whose.View.Call(
                Calls.ExecuteDisconnectJointAndReturnOwnership,
                NetworkView.Targets.All,
                byForce
            );
    }

    /// <summary>
    /// Separates this copy of another player's vehicle from the one that it carries, and from the one that carries it, because
    /// it is about to vanish from this player's level. Joints would drag the others along.
    /// </summary>
    internal void Part()
    {
        if (enslavedTransform.Living()?.Get<Drivetrain>() is { } carried)
        {
            if (carried.vehicleInfo!.networkView!.creator == Membership.Me)
                carried.DisconnectJointAndReturnOwnership(true);
            carried.ReleaseFromCarrier();
        }
        masterTransform.Living()?.Get<Drivetrain>().Living()?.Carry((GameObject?)null, null);
        (enslavedTransform, enslavedJoint, masterTransform) = (null, null, null);
        ReleaseFromCarrier();
    }

    [RemoteCall(Calls.ExecuteDisconnectJointAndReturnOwnership)]
    void ExecuteDisconnectJointAndReturnOwnership(bool byForce)
    {
        Log.Detail($"ExecuteDisconnectJointAndReturnOwnership {byForce}");
        bool simulated = View.IsMine;
        if (rbJoint != null || masterTransform != null)
        {
            NetworkView? tow = masterTransform.Living()?.Get<NetworkView>();
            if (tow.Living()?.Get<Drivetrain>() is { } carrier)
                (carrier.enslavedTransform, carrier.enslavedJoint) = (null, null);
            Log.Detail(
                $"ExecuteDisconnectJointAndReturnOwnership towTruckView {tow.Living()?.viewId}, networkView {View.viewId}, isMine {View.IsMine}, myActorNr {Membership.Me}"
            );
            masterTransform = null;
            ReleaseFromCarrier();
            if (byForce)
                vehicleInfo!.HoldDriverStill(5);
        }
        if (!simulated)
        {
            TakeBack();
            return;
        }
        // Tell all games to remove the joint between the vehicles: the driver's game may still receive an older message that
        // says his vehicle is carried.
        View.Call(Calls.MakeSureJointIsRemoved, NetworkView.Targets.All, byForce);
        View.TransferOwnership(View.creator);
    }

    [RemoteCall(Calls.MakeSureJointIsRemoved)]
    void MakeSureJointIsRemoved(bool byForce) => StartRoutine(JointRemover(byForce));

    /// <summary>
    /// Removes the joint that holds the vehicle, and does so again a second later, in case a delayed message has created it
    /// again.
    /// </summary>
    IEnumerator JointRemover(bool byForce)
    {
        if (byForce)
            vehicleInfo!.HoldDriverStill(5);
        ReleaseFromCarrier();
        yield return Wait.RealSeconds(1);
        ReleaseFromCarrier();
    }

    /// <summary>Takes back the vehicles of this player that other players' games simulate.</summary>
    public void FindAllMineAndReturn()
    {
        if (!Membership.InRoom)
            return;
        View.Call(Calls.ExecuteFindAllMineAndReturn, NetworkView.Targets.All, View.creator);
        TakeBack();
    }

    /// <summary>Greatest distance in metres between a carrier's origin and that of a vehicle on its bed.</summary>
    const float LongestBed = 15;

    /// <summary>Seconds after which the vehicle is taken back if it is reported away from its carrier.</summary>
    const float LongestApart = 1;
    double togetherAt;

    /// <summary>Seconds that it may take until the carrier's game simulates this vehicle.</summary>
    const float LongestHandover = 3;

    /// <summary>
    /// Lets go of the carrier if its game has given this player's vehicle back without putting it down, for instance because
    /// the carrier's player has muted this one. The vehicle would hang on an invisible flatbed.
    /// </summary>
    void LeaveIfGivenBack()
    {
        if (
            masterTransform != null
            && View is { IsMine: true }
            && View.creator == Membership.Me
            && Clock.Time > togetherAt + LongestHandover
        )
            DisconnectJointAndReturnOwnership(false);
    }

    /// <summary>
    /// Seconds for which the carrier may be in the air, as over a crest. If it flies on, this vehicle is put back on the ground.
    /// </summary>
    const float LongestFlight = 1;
    double groundedAt;

    /// <summary>
    /// Speed in metres a second up, down or sideways at which a vehicle on a bed has been thrown, as no carrier drives like
    /// that; and the seconds after it has left the bed in which this still counts.
    /// </summary>
    const float Thrown = 6;
    const float ThrownFor = 1.5f;

    bool IsThrown => Maths.ProjectOnPlane(body!.Velocity, Object.Forward).Length() > Thrown;

    /// <summary>Speed in metres a second that no vehicle reaches with another one on its bed.</summary>
    const float FastestRide = 40;

    bool IsTooFast => body!.Velocity.Length() > FastestRide;

    /// <summary>
    /// Puts this player's vehicle back on free ground if another player's vehicle has thrown it off, or let go of it in the
    /// air.
    /// </summary>
    IEnumerator LeaveCarrierSafely()
    {
        for (double end = Clock.Time + ThrownFor; Clock.Time < end; )
        {
            if (IsTooFast || IsThrown && !AnyOnGround())
                Get<MobileCarController>().Living()?.ResetCar();
            yield return null;
        }
    }

    /// <summary>
    /// Whether the game that carries this player's vehicle reports it at a position that isn't on the carrier. It isn't moved
    /// there, and soon taken back: who parks on a flatbed wants a ride, not to be put on a mountain.
    /// </summary>
    internal bool IsLedAstray(Vector3 place)
    {
        if (View.creator != Membership.Me)
        {
            // Its own player's game moves it again. Still tied to the vehicle that has carried it, it would drag that along.
            if (masterTransform != null && View.owner == View.creator)
                Part();
            return false;
        }
        if (
            !IsTooFast
            && (
                masterTransform.Living()?.Get<Drivetrain>() is not { } carrier
                || carrier.AnyOnGround()
            )
        )
            groundedAt = Clock.Time;
        else if (Clock.Time > groundedAt + LongestFlight || IsTooFast || IsThrown)
        {
            DisconnectJointAndReturnOwnership(true);
            Get<MobileCarController>().Living()?.ResetCar();
            return true;
        }
        if (
            masterTransform != null
            && Vector3.Distance(masterTransform!.Position, place) < LongestBed
        )
        {
            togetherAt = Clock.Time;
            return false;
        }
        if (Clock.Time > togetherAt + LongestApart)
        {
            togetherAt = Clock.Time;
            DisconnectJointAndReturnOwnership(true);
            TakeBack();
        }
        return true;
    }

    /// <summary>The object that marks where this player's vehicle stands on another player's one, and that one's body.</summary>
    internal (GameObject Bed, RigidBody Carrier)? PlaceOnCarrier =>
        View.creator == Membership.Me
        && masterTransform.Living()?.Get<Drivetrain>() is { } carrier
        && carrier.enslavedTransform == Object
        && carrier.enslavedChildOfMoverDummy != null
            ? (carrier.enslavedChildOfMoverDummy!, carrier.body!)
            : null;

    /// <summary>
    /// Lets this player's game simulate his vehicle again, whether or not the game that has carried it gives it back.
    /// </summary>
    void TakeBack()
    {
        if (View.creator == Membership.Me)
            View.TransferOwnership(View.creator);
    }

    [RemoteCall(Calls.ExecuteFindAllMineAndReturn)]
    void ExecuteFindAllMineAndReturn(int playerId)
    {
        // A player can only call back his own vehicles, so ignore the request if somebody else created this one.
        if (playerId != View.creator)
            return;
        foreach (NetworkView view in NetworkView.All)
            if (view.creator == playerId && view.owner != playerId && view.IsMine)
            {
                view.TransferOwnership(playerId);
                Log.Detail($"Returned {view.Name} to {playerId} from {Membership.Me}");
            }
    }
}
