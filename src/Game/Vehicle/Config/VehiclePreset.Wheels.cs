namespace Vostrane.Game;

/// <summary>A build's wheels: which are fitted and owned, and their sliders. All changes to them go through these methods.</summary>
public partial class VehiclePreset
{
    public void FitWheels(WheelParts front, WheelParts rear)
    {
        (installedRim, installedRearRim) = (
            new(front.Rim, front.Variant),
            new(rear.Rim, rear.Variant)
        );
        (installedFrontBeadlock, installedRearBeadlock) = (front.Bead, rear.Bead);
        FitTyres(front.Tire, rear.Tire);
    }

    public void FitTyres(int front, int rear) =>
        (installedTires, installedRearTires) = (front, rear);

    public void ChooseTyreLook(int front, int rear) =>
        (frontTireMaterial, rearTireMaterial) = (front, rear);

    /// <summary>Sets the slider values of size, offset and pressure for the wheels of both axles.</summary>
    public void SetWheels(float[] front, float[] rear)
    {
        (frontWheelSetup, rearWheelSetup) = (front, rear);
        hasNewWheelValues = true;
    }

    /// <summary>Adds a tyre and a beadlock ring to those that the player owns for an axle, or for its twin wheels.</summary>
    public void OwnWheelParts(bool front, bool dually, int tyre, int beadlock) =>
        TyresOf(front, dually)[tyre] = BeadlocksOf(front, dually)[beadlock] = true;

    public bool OwnsTyre(bool front, bool dually, int id) => TyresOf(front, dually)[id];

    public bool OwnsBeadlock(bool front, bool dually, int id) => BeadlocksOf(front, dually)[id];

    bool[] TyresOf(bool front, bool dually) =>
        front
            ? dually
                ? ownedDuallyTires
                : ownedTires
            : dually
                ? ownedRearDuallyTires
                : ownedRearTires;

    bool[] BeadlocksOf(bool front, bool dually) =>
        front
            ? dually
                ? ownedDuallyBeadlocks
                : ownedFrontBeadLock
            : dually
                ? ownedRearDuallyBeadlocks
                : ownedRearBeadLock;
}
