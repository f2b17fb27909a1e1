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
