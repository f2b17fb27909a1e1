namespace Vostrane.Game;

/// <summary>A named list of named numbers in a stored table.</summary>
[Serializable]
public class SerializableDictionaryNest
{
    public string key = "";
    public List<SerializableDictionaryEntry> dict = [];
}
