namespace Vostrane.Game;

/// <summary>Maps an old rim number to a rim of the catalogue; one number may have several entries.</summary>
[Serializable]
public class LUTEntry
{
    public int oldId;
    public int newId;
    public int variant;
}
