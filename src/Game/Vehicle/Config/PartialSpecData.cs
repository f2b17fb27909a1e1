namespace Vostrane.Game;

/// <summary>For each category of parts, those that belong to a package of the vehicle model.</summary>
[Serializable]
public class PartialSpecData
{
    public PartialSpecEntry[] PartialSpecs = [];
}
