namespace Vostrane.Game;

/// <summary>All of the player's records together.</summary>
[Serializable]
public class SaveBackup
{
    public PlayerData? data1;
    public PlayerData2? data2;
    public PlayerData3? data3;
    public PlayerGarageData? garageData;
}
