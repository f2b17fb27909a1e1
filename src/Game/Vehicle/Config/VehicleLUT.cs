namespace Vostrane.Game;

/// <summary>The old rim numbers of one vehicle model.</summary>
[Serializable]
public class VehicleLUT
{
    public int vehicleModelId;
    public List<LUTEntry> lutEntries = [];
}
