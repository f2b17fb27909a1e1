namespace Vostrane.Game;

/// <summary>Everything that a wheel tells its solver for one physics step. Torques in newton metres, angles in degrees.</summary>
/// <param name="BrakeTorque">Brakes, and what else stops the wheel.</param>
/// <param name="DragTorque">Rolling resistance.</param>
/// <param name="RimOffset">Metres that the wheel stands to the side of the solver.</param>
/// <param name="Roughness">Metres that the contact sinks further on rough ground.</param>
/// <param name="LostInWater">Share of the drive that water takes.</param>
/// <param name="MudHold">Holding force of deep mud, in newtons for each kilogram on the wheel; a stronger push gets through.</param>
/// <param name="IsRigid">The wheel is fixed in the middle of its travel, as on tracks.</param>
public readonly record struct WheelInput(
    WheelDrive Drive,
    TyreHold Hold,
    float BrakeTorque,
    float DragTorque,
    float SteerAngle,
    float Camber,
    float RimOffset,
    float Roughness,
    float LostInWater,
    float MudHold,
    bool IsRigid
);

/// <summary>Drive torque and spin limit that the drivetrain gives a wheel in a physics step.</summary>
/// <param name="Torque">Newton metres.</param>
/// <param name="FastestSpin">Radians per second that the gear allows.</param>
/// <param name="EngineInertia">The engine's inertia as this wheel feels it.</param>
/// <param name="Locked">Locked differential that ties the wheel to others; null without one.</param>
public readonly record struct WheelDrive(
    float Torque,
    float FastestSpin,
    float EngineInertia,
    LockedWheels? Locked
);

/// <summary>How a tyre holds on the ground below it.</summary>
/// <param name="Ahead">Grip along the tyre; 1 is usual.</param>
/// <param name="Aside">Grip across it.</param>
/// <param name="SideStiffness">How soon a tyre that is pushed aside finds that grip.</param>
/// <param name="CircleStrength">How much grip a tyre that slides one way loses the other way, 0 to 1.</param>
/// <param name="Hardness">How hard the ground pushes a sunken wheel out, 0 to 1.</param>
/// <param name="Settling">Part of the way to the ground's height that the wheel makes in a step; 1 on hard ground.</param>
/// <param name="HeatsUp">The tyre holds more once it slides, as on asphalt.</param>
public readonly record struct TyreHold(
    FrictionPreset Preset,
    float Ahead,
    float Aside,
    float SideStiffness,
    float CircleStrength,
    float CircleShape,
    float Hardness,
    float Settling,
    bool HeatsUp
)
{
    /// <summary>A usual tyre on a road, until the wheel has found its ground.</summary>
    public static TyreHold Usual => new(FrictionPresets.Default, 1, 1, 1, 1, 1.4f, 1, 1, false);
}
