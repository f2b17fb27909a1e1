using System.Collections;

namespace Vostrane.Game;

/// <summary>Carries a vehicle that is parked on this one: it moves along with the part that it stands on.</summary>
public partial class Drivetrain
{
    // The vehicle that stands on this one and is carried by it (enslavedTransform), and the joint that holds it in place
    // (enslavedJoint). Both are null if this vehicle carries none.
    public GameObject? enslavedTransform { get; private set; }
    FixedJoint? enslavedJoint;

    /// <summary>
    /// Whether the vehicle already carries something else than this object. Only one thing is carried at a time: two would
    /// share the marker of their place.
    /// </summary>
    internal bool CarriesOther(GameObject load) =>
        enslavedTransform != null && enslavedTransform != load;

    /// <summary>Sets the object that this vehicle carries, and the joint that holds it; null for none.</summary>
    public void Carry(GameObject? load, FixedJoint? joint) =>
        (enslavedTransform, enslavedJoint) = (load, joint);

    /// <summary>
    /// Empty object on this vehicle's moving part, such as a tipping bed. It marks where the carried vehicle stands, so that
    /// this vehicle can move along with the part.
    /// </summary>
    GameObject? enslavedChildOfMoverDummy;

    void Carry(Drivetrain other)
    {
        if (enslavedJoint != null)
            return;
        (enslavedTransform, enslavedJoint) = (other.Object, other.rbJoint);
        SetupChildDummy();
    }

    /// <summary>Whether the vehicle has a bed that others can drive on to.</summary>
    internal bool HasDeck =>
        Object.GetAllInChildren<AuxController>().Exists(static part => part.platform != null);

    public void SetupChildDummy()
    {
        GameObject? mover = GetInChildren<AuxController>() is { } parts ? parts.platform : null;
        if (enslavedChildOfMoverDummy == null)
            enslavedChildOfMoverDummy = new GameObject("slaveMoverDummy", Object);
        enslavedChildOfMoverDummy!.SetParent(mover.Living() ?? Object, false);
        enslavedChildOfMoverDummy.SetPose(enslavedTransform!.Position, enslavedTransform.Rotation);
    }

    /// <summary>
    /// Seconds between two network messages about a carried vehicle, while a moving load bed changes its position in every
    /// frame.
    /// </summary>
    const float TellingPause = 0.25f;
    Routine? telling;

    /// <summary>
    /// Moves the carried vehicle after a part of this vehicle has moved. In a multiplayer room, the owner's game tells the
    /// others.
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
        // The joint holds the carried vehicle where it was when the joint's body was set. So set the same body again after
        // the vehicle was moved.
        enslavedJoint!.ConnectedBody = body;
    }
}
