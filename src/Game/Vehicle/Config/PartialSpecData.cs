namespace Vostrane.Game;

/// <summary>
/// All bolt-on parts that occur in any ready-made package for a vehicle model, with an entry for each category of parts.
/// </summary>
[Serializable]
public class PartialSpecData
{
    public PartialSpecEntry[] PartialSpecs = [];
}
