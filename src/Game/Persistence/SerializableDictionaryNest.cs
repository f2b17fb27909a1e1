namespace Vostrane.Game;

/// <summary>A named list of named numbers in a stored table.</summary>
[Serializable]
public class SerializableDictionaryNest
{
    public string key = "";
    public List<SerializableDictionaryEntry> dict = [];

    /// <summary>The first entry of that name, or none.</summary>
    public SerializableDictionaryEntry? GetByKey(string key) =>
        dict.Find(entry => string.Equals(entry.key, key, StringComparison.Ordinal));
}
