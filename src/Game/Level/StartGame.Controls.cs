namespace Vostrane.Game;

public partial class StartGame
{
    /// <summary>Gamepads count; a setting of the player's.</summary>
    public bool controllerEnabled = true;

    /// <summary>Switches the handling help of the player's vehicle.</summary>
    public void SetArcader(bool state)
    {
        if (selectedCar == null || selectedMobileCarController == null)
            return;
        Arcader help = selectedCar!.GetOrAdd<Arcader>();
        help.arcaderEnabled = state;
        if (!state)
            help.ResetParameters();
    }
}
