namespace Vostrane.Game;

/// <summary>
/// Keeps a drag strip's starting place free for the vehicle that is waiting there. Others that drive into it are moved behind
/// the strip until that vehicle has left.
/// </summary>
public sealed class BadBoyDetector : Component, ITriggerEnter, ITriggerStay, ITriggerExit
{
    /// <summary>
    /// Object behind the drag strip to which other vehicles are moved if they drive into the reserved starting place.
    /// </summary>
    public GameObject? BadBoySpot;

    /// <summary>
    /// Physics layer of the vehicle for which this starting place is reserved; -1 for none. In a room, each player's vehicle
    /// has a layer of its own.
    /// </summary>
    public int goodBoyLayer { get; private set; } = -1;

    /// <summary>The starting place of the neighbouring lane. The vehicle that waits there may also enter this one.</summary>
    public BadBoyDetector? otherBadBoyDetector;

    /// <summary>Physics time at which a vehicle was last moved out of the reserved starting place.</summary>
    double movedAt = -1;

    /// <summary>Reserves the drag strip's starting place for a vehicle. With null, the place is free for everybody.</summary>
    public void KeepFor(VehicleInfo? vehicle)
    {
        Object.Active = vehicle != null;
        goodBoyLayer = vehicle != null ? vehicle!.Object.Layer : -1;
    }

    static VehicleInfo? VehicleOf(Collider other) =>
        other.GetInParents<RigidBody>(true).Living()?.Get<VehicleInfo>();

    public void OnTriggerEnter(Collider other) => OnTriggerStay(other);

    public void OnTriggerStay(Collider other)
    {
        if (VehicleOf(other) is not { } vehicle)
            return;
        int layer = vehicle.Object.Layer;
        if (goodBoyLayer == -1)
            goodBoyLayer = layer;
        if (layer == goodBoyLayer || layer == otherBadBoyDetector.Living()?.goodBoyLayer)
            return;
        // Other players' vehicles are skipped here, because their own games move them.
        if (!vehicle.MySim() || BadBoySpot == null || movedAt == Clock.StepTime)
            return;
        // Stores the time, because this method is called again in the same physics step for the vehicle's other colliders.
        movedAt = Clock.StepTime;
        if (vehicle.Get<RigidBody>() is { } body)
            body.Velocity = body.AngularVelocity = default;
        vehicle.Object.Position = BadBoySpot!.Position;
        vehicle.Get<MobileCarController>().Living()?.ResetCar();
    }

    public void OnTriggerExit(Collider other)
    {
        if (VehicleOf(other) is { } vehicle && vehicle.Object.Layer == goodBoyLayer)
            goodBoyLayer = -1;
    }
}
