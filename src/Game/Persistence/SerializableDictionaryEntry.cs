namespace Vostrane.Game;

/// <summary>
/// A name with a whole number, such as a vehicle part with its price. Lists of these are used in place of a dictionary.
/// </summary>
[Serializable]
public class SerializableDictionaryEntry
{
    public string key = "";
    public int value;
}
