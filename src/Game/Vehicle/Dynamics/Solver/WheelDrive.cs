namespace Vostrane.Game;

/// <summary>Drive torque and spin limit that the drivetrain gives a wheel in a physics step.</summary>
/// <param name="Torque">Drive torque in newton metres.</param>
/// <param name="FastestSpin">Fastest spin in radians per second that the gear allows.</param>
/// <param name="EngineInertia">The engine's inertia as this wheel feels it through the gears.</param>
/// <param name="Locked">State shared with the other wheels of a locked differential; null if it isn't locked.</param>
public readonly record struct WheelDrive(
    float Torque,
    float FastestSpin,
    float EngineInertia,
    LockedWheels? Locked
);
