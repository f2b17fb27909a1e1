namespace Vostrane.Game;

public partial class VehiclePreset
{
    /// <summary>Owned tyres by id, for the front or rear axle; twin wheels have separate ones.</summary>
    public bool[] OwnedTires(bool front, bool dually) =>
        front
            ? dually
                ? ownedDuallyTires
                : ownedTires
            : dually
                ? ownedRearDuallyTires
                : ownedRearTires;

    public bool[] OwnedBeadlocks(bool front, bool dually) =>
        front
            ? dually
                ? ownedDuallyBeadlocks
                : ownedFrontBeadLock
            : dually
                ? ownedRearDuallyBeadlocks
                : ownedRearBeadLock;
}
