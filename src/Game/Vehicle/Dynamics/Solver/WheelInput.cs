namespace Vostrane.Game;

/// <summary>Everything that a wheel tells its solver for one physics step. Torques in newton metres, angles in degrees.</summary>
/// <param name="BrakeTorque">Torque of the brakes and of everything else that slows the wheel.</param>
/// <param name="DragTorque">Rolling resistance.</param>
/// <param name="RimOffset">Sideways distance in metres from the solver's object to the wheel.</param>
/// <param name="Roughness">Extra metres that the contact point sinks on rough ground.</param>
/// <param name="LostInWater">Fraction of the drive torque lost in water.</param>
/// <param name="MudHold">Holding force of deep mud, in newtons for each kilogram on the wheel; a stronger push overcomes it.</param>
/// <param name="IsRigid">Whether the wheel is fixed in the middle of its travel, as on tracks.</param>
/// <param name="IsDragged">Whether the vehicle turns by driving one side harder, which drags its tyres sideways.</param>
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
    bool IsRigid,
    bool IsDragged
);
