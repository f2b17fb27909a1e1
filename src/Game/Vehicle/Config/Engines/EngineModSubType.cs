/*
 * Gives EngineMod its finer grouping, next to the wider area in EngineModType. The numbers are
 * written out, so moving a line doesn't change a member's value.
 */
namespace Vostrane.Game;

/// <summary>The component that a modification replaces.</summary>
public enum EngineModSubType
{
    Pistons = 0,
    Rods = 1,
    Crankshaft = 2,
    Camshaft = 3,
    Valvetrain = 4,
    Flywheel = 5,
    Turbocharger = 6,
    Supercharger = 7,
    Intercooler = 8,
    Intake = 9,
    Radiator = 10,
    OilCooler = 11,
    WaterPump = 12,
    FuelPump = 13,
    Injectors = 14,
    Carburetor_ThrottleBody = 15,
    FuelType = 16,
    Resonator = 17,
    Clutch = 18,
    Differential = 19,
    Gearbox = 20,
    Block = 21,
    Head = 22,
}
