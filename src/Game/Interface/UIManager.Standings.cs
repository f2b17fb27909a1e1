namespace Vostrane.Game;

/// <summary>What the driving screen shows of a race or derby.</summary>
public partial class UIManager
{
    public void SetPlayerPositionText(int playerPosition, int amountCars) =>
        controlUIManager.Living()?.SetPositionText(playerPosition, amountCars);

    public void SetLapText(int currentLap, int amountLaps) =>
        controlUIManager.Living()?.SetLapText(currentLap, amountLaps);
}
