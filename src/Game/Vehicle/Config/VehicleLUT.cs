namespace Vostrane.Game;

/// <summary>Maps the old rim numbers of one vehicle model to rims of the catalogue.</summary>
[Serializable]
public class VehicleLUT
{
    public int vehicleModelId;
    public List<LUTEntry> lutEntries = [];
}
