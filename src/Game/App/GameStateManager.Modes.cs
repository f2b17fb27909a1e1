namespace Vostrane.Game;

public partial class GameStateManager
{
    /// <summary>The player drives as he likes, without a mission or a race.</summary>
    public static bool IsFreeRoam() => !isMenu;
}
