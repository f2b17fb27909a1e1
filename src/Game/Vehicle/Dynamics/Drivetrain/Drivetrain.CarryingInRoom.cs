using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Carrying in a room: a carried vehicle is simulated by the player whose vehicle carries it, and goes back to its own
/// when it is put down.
/// </summary>
public partial class Drivetrain
{
    /// <summary>Vehicle that carries this one, and the number of the player who made that vehicle.</summary>
    GameObject? masterTransform;
    public int masterId { get; private set; } = -1;

    NetworkView View => vehicleInfo!.networkView!;

    /// <summary>Hands the vehicle to the player on whose vehicle its driver has parked.</summary>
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
        )
            return;
        // A vehicle parked on another player's has first been handed over to him. Calls without that are refused, or a
        // player could move both.
        if (
            NetworkView.IsCalledFromOutside
            && (View.owner != view.owner || !carrier.vehicleInfo!.Size.IsAbove(Position))
        )
            return;
        // Only the driver's own game has seen the vehicle come to rest; others tie it as they see it stand.
        if (rbJoint == null)
            TieTo(carrier.body!);
        isSlavedToAnotherVehicle = true;
        (carrier.enslavedTransform, carrier.enslavedJoint) = (Object, rbJoint);
        (masterTransform, masterId) = (carrier.Object, view.creator);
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
        carController!.handbrakeInput = 0;
        yield return Wait.RealSeconds(2);
        carController.handbrakeInput = 0;
    }

    void OnJointBreak(float breakForce)
    {
        Log.Detail($"Joint broken! Force: {breakForce}");
        DisconnectJointAndReturnOwnership(false);
    }

    /// <summary>
    /// Ends the carrying, whether this vehicle is carried or carries another; a reset does so by force.
    /// </summary>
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

    [RemoteCall(Calls.ExecuteDisconnectJointAndReturnOwnership, By = Callers.OwnerOrMaster)]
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
            return;
        // A late message may still tell the driver that he is carried, so the player who knew it last has the last
        // word.
        View.Call(Calls.MakeSureJointIsRemoved, NetworkView.Targets.All, byForce);
        View.TransferOwnership(View.creator);
    }

    [RemoteCall(Calls.MakeSureJointIsRemoved)]
    void MakeSureJointIsRemoved(bool byForce) => StartRoutine(JointRemover(byForce));

    /// <summary>
    /// Removes the joint that ties the vehicle, and once more a moment later: another player's may come after it was
    /// given up.
    /// </summary>
    IEnumerator JointRemover(bool byForce)
    {
        if (byForce)
            vehicleInfo!.HoldDriverStill(5);
        ReleaseFromCarrier();
        yield return Wait.RealSeconds(1);
        ReleaseFromCarrier();
    }

    /// <summary>Calls back the vehicles that others simulate for this player.</summary>
    public void FindAllMineAndReturn()
    {
        if (Membership.InRoom)
            View.Call(Calls.ExecuteFindAllMineAndReturn, NetworkView.Targets.All, View.creator);
    }

    [RemoteCall(Calls.ExecuteFindAllMineAndReturn)]
    void ExecuteFindAllMineAndReturn(int playerId)
    {
        foreach (NetworkView view in NetworkView.All)
            if (view.creator == playerId && view.owner != playerId && view.IsMine)
            {
                view.TransferOwnership(playerId);
                Log.Detail($"Returned {view.Name} to {playerId} from {Membership.Me}");
            }
    }
}
