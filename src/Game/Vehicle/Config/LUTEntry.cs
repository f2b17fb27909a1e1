namespace Vostrane.Game;

/// <summary>
/// Says which rim of the catalogue, in which variant, replaces an old rim number. If an old number has several entries, its
/// owner gets all of these rims.
/// </summary>
[Serializable]
public class LUTEntry
{
    public int oldId;
    public int newId;
    public int variant;
}
