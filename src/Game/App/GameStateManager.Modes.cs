namespace Vostrane.Game;

public partial class GameStateManager
{
    /// <summary>What is driven is the event of the day, in a vehicle lent for it.</summary>
    public bool dailyRaceMode;

    /// <summary>The player drives as he likes, without a mission or a race.</summary>
    public static bool IsFreeRoam() => !isMenu;
}
