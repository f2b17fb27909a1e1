namespace Vostrane.Game;

/// <summary>Follows the player's vehicle.</summary>
public class Pointer : BaseComponent
{
    StartGame? sg;
    GameObject? tPlayer;

    protected override void OnFirstFrame()
    {
        sg = GameObject.FindByTag("CarCol")?.Get<StartGame>();
        tPlayer = sg == null ? null : sg!.selectedCar;
    }

    protected override void OnFrame()
    {
        if (tPlayer != null)
            Position = tPlayer!.Position;
        else if (sg != null)
            tPlayer = sg!.selectedCar;
    }
}
