namespace Vostrane.Game;

public partial class VehiclePreset
{
    /// <summary>The tyres that an axle may wear, by number; twin wheels have their own.</summary>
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
