namespace Vostrane.Game;

/// <summary>Parts that the lists of a vehicle model mark.</summary>
[Serializable]
public class PartialSpecData
{
    public PartialSpecEntry[] PartialSpecs = [];
}
