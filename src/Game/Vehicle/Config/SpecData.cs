namespace Vostrane.Game;

/// <summary>Part packages that the shop offers for a vehicle model, and parts marked first in its lists.</summary>
[Serializable]
public class SpecData
{
    public FullSpecData[] fullSpecDatas = [];
    public PartialSpecData[] partialSpecDatas = [];
}
