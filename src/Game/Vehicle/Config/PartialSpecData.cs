namespace Vostrane.Game;

/// <summary>
/// All parts that occur in a vehicle model's ready-made packages, by category, so that the workshop can show them one after
/// the other.
/// </summary>
[Serializable]
public class PartialSpecData
{
    public PartialSpecEntry[] PartialSpecs = [];
}
