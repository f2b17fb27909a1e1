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
