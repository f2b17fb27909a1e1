namespace Vostrane.Game;

/// <summary>Owns the player's vehicles while the game runs: brings stored builds up to date, adds, removes, selects.</summary>
public partial class GarageManager
{
    /// <summary>How a vehicle's gears are shifted.</summary>
    public enum ShiftingType
    {
        SimpleAuto = 0,
        RealisticAuto = 1,
        SequentialManual = 2,
        HPatternManual = 3,
    }
}
