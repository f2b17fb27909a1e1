/*
 * Selects the figure that the value in a StatModifier belongs to. An EngineMod holds a list of
 * such pairs, so one modification can change several figures.
 */
namespace Vostrane.Game;

/// <summary>An engine figure that a modification changes.</summary>
public enum StatType
{
    MaxRPM = 0,
    EngineInertia = 1,
    RotationalMass = 2,
    FrictionLoss = 3,
    TurboSize = 4,
    SuperchargerSize = 5,
    BoostLevel = 6,
    CoolingCapacity = 7,
    FuelFlowRate = 8,
    DrivetrainInertia = 9,
    GearEfficiency = 10,
    ClutchStrength = 11,
    OverRevTolerance = 12,
    PistonDurability = 13,
    RodDurability = 14,
    CrankDurability = 15,
    CamDurability = 16,
}
