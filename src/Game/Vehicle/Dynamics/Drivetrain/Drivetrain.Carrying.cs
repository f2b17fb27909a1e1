using System.Collections;

namespace Vostrane.Game;

/// <summary>Carrying: a vehicle that is parked on this one goes with the piece that it stands on.</summary>
public partial class Drivetrain
{
    // The vehicle that is carried, and the joint that holds it here.
    public GameObject? enslavedTransform;
    public FixedJoint? enslavedJoint;

    /// <summary>Place of the carried vehicle on the moving piece.</summary>
    GameObject? enslavedChildOfMoverDummy;

    void Carry(Drivetrain other)
    {
        if (enslavedJoint != null)
            return;
        (enslavedTransform, enslavedJoint) = (other.Object, other.rbJoint);
        SetupChildDummy();
    }

    public void SetupChildDummy()
    {
        GameObject? mover = GetInChildren<AuxController>() is { } parts ? parts.platform : null;
        if (enslavedChildOfMoverDummy == null)
            enslavedChildOfMoverDummy = new GameObject("slaveMoverDummy", Object);
        enslavedChildOfMoverDummy!.SetParent(mover.Living() ?? Object, false);
        enslavedChildOfMoverDummy.SetPose(enslavedTransform!.Position, enslavedTransform.Rotation);
    }

    /// <summary>Seconds between two messages about a carried vehicle, while a bed moves it in every frame.</summary>
    const float TellingPause = 0.25f;
    Routine? telling;

    /// <summary>
    /// Moves carried vehicles along after a piece of this vehicle has moved. In a room its owner tells the others.
    /// </summary>
    public void SendUpdateSlavePosition()
    {
        if (enslavedTransform == null || !vehicleInfo!.MySim())
            return;
        UpdateSlavePosition();
        if (Membership.InRoom)
            telling ??= StartRoutine(TellOfCarried());
    }

    IEnumerator TellOfCarried()
    {
        yield return Wait.RealSeconds(TellingPause);
        telling = null;
        View.Call(Calls.UpdateSlavePosition, NetworkView.Targets.Others);
    }

    [RemoteCall(Calls.UpdateSlavePosition)]
    void UpdateSlavePosition()
    {
        if (enslavedJoint == null || enslavedTransform == null || enslavedChildOfMoverDummy == null)
            return;
        enslavedTransform!.SetPose(
            enslavedChildOfMoverDummy!.Position,
            enslavedChildOfMoverDummy.Rotation
        );
        // Setting the body ties the vehicle anew, as it stands now.
        enslavedJoint!.ConnectedBody = body;
    }
}
