namespace Vostrane.Game;

/// <summary>Design data of a vehicle model. Everybody shares it; nobody changes it.</summary>
public partial class VehicleDataContainer : Asset
{
    public DefaultAttachmentData.ReadableVehicleNames vehicleName;
    public VehicleStats vehicleStats = new();
    public AttachmentDataCollection attachmentDataCollection = new();
    public SpecData specData = new();
}
