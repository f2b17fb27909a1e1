namespace Vostrane.Game;

/// <summary>What the designers decided for one vehicle model. Everybody shares it; nobody changes it.</summary>
public partial class VehicleDataContainer : Asset
{
    public DefaultAttachmentData.ReadableVehicleNames vehicleName;
    public VehicleSetupData setup = new();
    public VehicleStats vehicleStats = new();
    public AttachmentDataCollection attachmentDataCollection = new();
    public SpecData specData = new();

    /// <summary>
    /// The replace groups that any part of the model belongs to, in rising order. A group's place in this list is its
    /// number on the screen.
    /// </summary>
    public List<int> CacheVisibleNonExclusiveIds() =>
        [.. Parts().Select(part => part.Info.nonExclusiveID).Distinct().Order()];

    IEnumerable<(int Category, int Id, AttachmentInfo Info)> Parts()
    {
        for (
            int category = 0;
            category < attachmentDataCollection.attachmentDatas.Length;
            category++
        )
        for (
            int id = 0;
            id < attachmentDataCollection.attachmentDatas[category].attachments.Length;
            id++
        )
            yield return (
                category,
                id,
                attachmentDataCollection.attachmentDatas[category].attachments[id].attachmentInfo
            );
    }
}
