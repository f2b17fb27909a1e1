namespace Vostrane.Game;

/// <summary>
/// Translates an old rim number to a rim and its variant in the catalogue. One old number can have several entries.
/// </summary>
[Serializable]
public class LUTEntry
{
    public int oldId;
    public int newId;
    public int variant;
}
