namespace Vostrane.Game;

/// <summary>
/// Packages of parts that the dealership offers for a vehicle model, and for each category the parts that occur in them.
/// </summary>
[Serializable]
public class SpecData
{
    public FullSpecData[] fullSpecDatas = [];
    public PartialSpecData[] partialSpecDatas = [];
}
