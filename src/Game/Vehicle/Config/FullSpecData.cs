namespace Vostrane.Game;

/// <summary>A package of parts that is sold for a vehicle model as a whole.</summary>
[Serializable]
public class FullSpecData
{
    public FullSpecEntry[] FullSpecs = [];
}
