namespace Vostrane.Game;

/// <summary>A reserved place in a room's level: the first vehicle to enter keeps it, and others are put outside until that one has left.</summary>
public sealed class BadBoyDetector : Component, ITriggerEnter, ITriggerStay, ITriggerExit
{
    /// <summary>The place to which intruders are moved.</summary>
    public GameObject? BadBoySpot;

    /// <summary>The layer of the vehicle that has the place, -1 for none. In a room each player has a layer of his own.</summary>
    public int goodBoyLayer { get; private set; } = -1;

    /// <summary>The neighbouring place, whose vehicle may also enter this one.</summary>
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
        // Vehicles of other players are moved by their own games.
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
