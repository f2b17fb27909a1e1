namespace Vostrane.Game;

/// <summary>
/// Prices of parts: a list for each variant and category, named "3Front" for the front parts of variant 3 and "Front" for
/// those of variant 0. A part's place in its list is its id.
/// </summary>
[Serializable]
public class SerializableDictionaryNestParent
{
    public List<SerializableDictionaryNest> dict = [];
}
