namespace Vostrane.Game;

/// <summary>What the driving screen shows of a race or derby, kept for the result.</summary>
public partial class UIManager
{
    public int playerPosition;

    /// <summary>Rivals that the player destroyed.</summary>
    public int derbyKills;

    public void SetPlayerPositionText(int playerPosition2, int amountCars)
    {
        playerPosition = Math.Abs(playerPosition2);
        controlUIManager.Living()?.SetPositionText(playerPosition, amountCars);
    }

    public void SetLapText(int currentLap, int amountLaps) =>
        controlUIManager.Living()?.SetLapText(currentLap, amountLaps);
}
