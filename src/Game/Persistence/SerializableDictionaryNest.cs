namespace Vostrane.Game;

/// <summary>Prices of one category of parts: <c>key</c> is the category's name, and <c>dict</c> the list of its prices.</summary>
[Serializable]
public class SerializableDictionaryNest
{
    public string key = "";
    public List<SerializableDictionaryEntry> dict = [];
}
