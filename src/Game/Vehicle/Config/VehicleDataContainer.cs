namespace Vostrane.Game;

/// <summary>Unchanging data of a vehicle model, shared by all vehicles of that model.</summary>
public partial class VehicleDataContainer : Asset
{
    public VehicleStats vehicleStats = new();
    public AttachmentDataCollection attachmentDataCollection = new();
    public SpecData specData = new();
}
