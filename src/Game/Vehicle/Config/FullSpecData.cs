namespace Vostrane.Game;

/// <summary>
/// A package of bolt-on parts that is sold as a whole for a vehicle model. It has an entry for each category of parts.
/// </summary>
[Serializable]
public class FullSpecData
{
    public FullSpecEntry[] FullSpecs = [];
}
