namespace Vostrane.Game;

/// <summary>
/// Prices of parts: one list for each body variant and category, named "3Front" for front parts of variant 3 and "Front" for
/// those of variant 0. The index in a list is the part's id.
/// </summary>
[Serializable]
public class SerializableDictionaryNestParent
{
    public List<SerializableDictionaryNest> dict = [];
}
