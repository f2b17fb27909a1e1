namespace Vostrane.Game;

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
