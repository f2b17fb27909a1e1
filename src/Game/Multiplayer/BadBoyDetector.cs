namespace Vostrane.Game;

/// <summary>
/// Reserved spot in a room's level: the first vehicle to enter keeps it, and others are moved outside until it has left.
/// </summary>
public sealed class BadBoyDetector : Component, ITriggerEnter, ITriggerStay, ITriggerExit
{
    /// <summary>Object at the position to which intruding vehicles are moved.</summary>
    public GameObject? BadBoySpot;

    /// <summary>Physics layer of the vehicle that holds the spot; -1 for none. In a room each player has his own layer.</summary>
    public int goodBoyLayer { get; private set; } = -1;

    /// <summary>The neighbouring spot, whose vehicle may also enter this one.</summary>
    public BadBoyDetector? otherBadBoyDetector { get; private set; }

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
        if (!vehicle.MySim() || BadBoySpot == null)
            return;
        vehicle.Object.Position = BadBoySpot!.Position;
        vehicle.Get<MobileCarController>().Living()?.ResetCar();
    }

    public void OnTriggerExit(Collider other)
    {
        if (VehicleOf(other) is { } vehicle && vehicle.Object.Layer == goodBoyLayer)
            goodBoyLayer = -1;
    }
}
