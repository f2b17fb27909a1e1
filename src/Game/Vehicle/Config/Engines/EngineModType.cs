namespace Vostrane.Game;

/// <summary>Power train area that a modification belongs to.</summary>
public enum EngineModType
{
    Internals = 0,
    Induction = 1,
    Cooling = 2,
    FuelDelivery = 3,
    Exhaust = 4,
    Drivetrain = 5,
}
