using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Carrying: a towable object that a winch has pulled on to a vehicle's bed is fixed there and moves with the vehicle.
/// </summary>
public sealed partial class VehicleOptimization
{
    /// <summary>Force and torque that tear the object off its carrier, in newtons and newton metres.</summary>
    const float BreakForce = 2000000;

    public bool isSlavedToAnotherVehicle { get; private set; }
    FixedJoint? SlaveJoint;
    public bool hasSlaveJoint { get; private set; }

    /// <summary>The vehicle that carries this object; null if none does.</summary>
    GameObject? masterTransform;

    void DecideToRide(float speed)
    {
        if (allOnRigidbody)
        {
            if (!isWinched)
                isSlavedToAnotherVehicle = false;
            else if (speed < 0.2f && winchedTime > 1.5f)
                isSlavedToAnotherVehicle =
                    Wincher != null && MathF.Abs(Wincher!.winchSpeed) < 0.01f;
        }
        if (isSlavedToAnotherVehicle && !hasSlaveJoint)
            BeginToRide();
        else if (!isSlavedToAnotherVehicle && hasSlaveJoint)
            EndRide();
    }

    void BeginToRide()
    {
        if (!Membership.InRoom || networkView == null)
        {
            if (SetupSlaveJoint(true)?.Get<Drivetrain>() is { } carrier)
                Enslave(carrier);
        }
        else if (
            networkView!.IsMine
            && SetupSlaveJoint(true)?.GetInParents<NetworkView>() is { } view
            && view.Get<Drivetrain>() is { } carrier
            && carrier.enslavedTransform == null
        )
        {
            networkView.TransferOwnership(view.owner);
            networkView.Call(Calls.CheckForSlave, NetworkView.Targets.All, view.viewId);
        }
    }

    void EndRide()
    {
        if (Membership.InRoom && networkView != null)
        {
            if (networkView!.IsMine)
                networkView.Call(
                    Calls.ExecuteDisconnectJointAndReturnOwnership,
                    NetworkView.Targets.All
                );
            return;
        }
        LeaveCarrier();
        SetLayerAllChildren(Object, defaultLayer);
    }

    /// <summary>
    /// Fixes the object to the vehicle whose winch pulls it, and returns that vehicle's body. <c>mine</c> is true if this
    /// game simulates the object; only then can the joint break.
    /// </summary>
    RigidBody? SetupSlaveJoint(bool mine)
    {
        if (Wincher == null)
            return null;
        RigidBody? carrier = Wincher!.GetInParents<RigidBody>();
        SlaveJoint = Object.Add<FixedJoint>();
        hasSlaveJoint = true;
        SlaveJoint.ConnectedBody = carrier;
        SlaveJoint.Broke += _ => isSlavedToAnotherVehicle = false;
        if (mine)
            SlaveJoint.BreakForce = SlaveJoint.BreakTorque = BreakForce;
        SetLayerAllChildren(Object, WinchedLayer);
        return carrier;
    }

    /// <summary>
    /// Registers this object as cargo of the vehicle that carries it, so that it also follows the movements of that vehicle's
    /// loading platform.
    /// </summary>
    void Enslave(Drivetrain towDrivetrain)
    {
        towDrivetrain.Carry(Object, SlaveJoint);
        masterTransform = towDrivetrain.Object;
        StartRoutine(WaitForEnslavedFixedJoint(towDrivetrain));
    }

    IEnumerator WaitForEnslavedFixedJoint(Drivetrain towDrivetrain)
    {
        while (Get<FixedJoint>() == null)
            yield return Wait.RealSeconds(0.1f);
        if (towDrivetrain == null)
            yield break;
        towDrivetrain.Carry(towDrivetrain.enslavedTransform, Get<FixedJoint>());
        towDrivetrain.SetupChildDummy();
    }

    /// <summary>
    /// Fixes this object to the vehicle that has loaded it, given by its network id. Called in the games of all players, so
    /// that the object rides along in each of them.
    /// </summary>
    [RemoteCall(Calls.CheckForSlave, About = 0, Within = 15)]
    void CheckForSlave(int viewID)
    {
        if (
            NetworkView.Find(viewID) is not { } view
            || view.Get<Drivetrain>() is not { } towDrivetrain
            || towDrivetrain.CarriesOther(Object)
            // Players may only carry objects with their own vehicles, and only what stands on them.
            || NetworkView.IsCalledFromOutside
                && (
                    view.creator != NetworkView.Caller
                    || !towDrivetrain.vehicleInfo!.Size.IsAbove(Position)
                )
            || Wincher != null && Wincher!.GetInParents<Drivetrain>() != towDrivetrain
            || !networkView!.IsMine && !hasSlaveJoint && SetupSlaveJoint(false) == null
        )
            return;
        Enslave(towDrivetrain);
    }

    void LeaveCarrier()
    {
        if (SlaveJoint != null)
            GameObject.Destroy(SlaveJoint!);
        if (
            masterTransform != null
            && masterTransform!.Get<Drivetrain>() is { } carrier
            && carrier.enslavedTransform == Object
        )
            carrier.Carry(null, null);
        (SlaveJoint, hasSlaveJoint, masterTransform) = (null, false, null);
    }

    [RemoteCall(Calls.ExecuteDisconnectJointAndReturnOwnership)]
    void ExecuteDisconnectJointAndReturnOwnership()
    {
        Log.Detail($"ExecuteDisconnectJointAndReturnOwnership ");
        if (isSlavedToAnotherVehicle && masterTransform != null)
            Log.Detail(
                $"ExecuteDisconnectJointAndReturnOwnership towTruckView {masterTransform.Get<NetworkView>()?.viewId}, networkView {networkView!.viewId}, isMine {networkView.IsMine}, myActorNr {Membership.Me}"
            );
        LeaveCarrier();
        isSlavedToAnotherVehicle = false;
        SetLayerAllChildren(Object, defaultLayer);
        if (networkView!.IsMine)
            networkView.Call(Calls.MakeSureJointIsRemoved, NetworkView.Targets.All);
    }

    [RemoteCall(Calls.MakeSureJointIsRemoved)]
    void MakeSureJointIsRemoved() => StartRoutine(JointRemover());

    /// <summary>
    /// Removes the joint, and again a second later: another player's message may have created it anew in the meantime.
    /// </summary>
    IEnumerator JointRemover()
    {
        RemoveJoint();
        yield return Wait.RealSeconds(1);
        RemoveJoint();
        hasSlaveJoint = false;

        void RemoveJoint()
        {
            if (Get<FixedJoint>() is { } joint)
                GameObject.Destroy(joint);
        }
    }
}
