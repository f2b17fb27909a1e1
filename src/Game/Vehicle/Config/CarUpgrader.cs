namespace Vostrane.Game;

/// <summary>Applies a build to a living vehicle, over what its set-up text says.</summary>
public partial class CarUpgrader : Component
{
    public VehiclePreset? selectedPreset;
    public Drivetrain? cDrivetrain;
    public Axles? cAxles;
    public VehicleInfo? vehicleInfo;

    // Levels of the build.
    public float EngUpgradeLevel;
    public float EngUpgradeMult = 1;
    public int SuspUpgradeLevel;
    public int WhlUpgradeLevel;

    /// <summary>Metres.</summary>
    public float wheelRearRadius = 0.35f;
    public DefaultAttachmentData.SuspensionTypes myFrontSuspension;
    public DefaultAttachmentData.SuspensionTypes myRearSuspension;

    /// <summary>The front's part of the braking.</summary>
    public float brakeBias = 0.6f;

    /// <summary>Kilograms.</summary>
    public float defaultMass;
}
