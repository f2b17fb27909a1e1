namespace Vostrane.Game;

/// <summary>A number with a name, used in the list of part prices.</summary>
[Serializable]
public class SerializableDictionaryEntry
{
    public string key = "";
    public int value;
}
