namespace Vostrane.Game;

/// <summary>A named number in a stored table.</summary>
[Serializable]
public class SerializableDictionaryEntry
{
    public string key = "";
    public int value;
}
