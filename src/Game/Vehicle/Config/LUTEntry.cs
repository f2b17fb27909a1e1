namespace Vostrane.Game;

/// <summary>Catalogue rim that an old rim number stands for; a number may have several.</summary>
[Serializable]
public class LUTEntry
{
    public int oldId;
    public int newId;
    public int variant;
}
