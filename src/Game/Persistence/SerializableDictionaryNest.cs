namespace Vostrane.Game;

/// <summary>A list with a name, used for the prices of one category of parts.</summary>
[Serializable]
public class SerializableDictionaryNest
{
    public string key = "";
    public List<SerializableDictionaryEntry> dict = [];
}
