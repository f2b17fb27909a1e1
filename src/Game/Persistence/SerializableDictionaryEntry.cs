namespace Vostrane.Game;

/// <summary>A key with its number, such as a vehicle part and its price.</summary>
[Serializable]
public class SerializableDictionaryEntry
{
    public string key = "";
    public int value;
}
