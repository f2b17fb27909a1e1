namespace Vostrane.Game;

/// <summary>Tells for one vehicle model which rim of today's catalogue each rim number in old saves stands for.</summary>
[Serializable]
public class VehicleLUT
{
    public int vehicleModelId;
    public List<LUTEntry> lutEntries = [];
}
