namespace Vostrane.Game;

/// <summary>Parts that occur in a vehicle model's ready-made packages of parts, by category.</summary>
[Serializable]
public class PartialSpecData
{
    public PartialSpecEntry[] PartialSpecs = [];
}
