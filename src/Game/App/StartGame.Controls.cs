namespace Vostrane.Game;

public partial class StartGame
{
    /// <summary>Gamepads count; a setting of the player's.</summary>
    public bool controllerEnabled = true;
}
