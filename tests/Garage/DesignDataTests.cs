/*
 * Looks up the design data of model 30 and checks that a bed's place in its list equals its id,
 * and that nonExclusiveID tells which parts take each other's place.
 */
namespace Vostrane.Tests;

public class DesignDataTests
{
    [Fact]
    public void ModelsFindTheirSetupAndParts()
    {
        var data = VehicleDataContainer.For(30);
        Assert.Equal(("MULE", 0.35f), (data.vehicleStats.name, data.vehicleStats.handling));
        var beds = data.attachmentDataCollection
            .attachmentDatas[(int)DefaultAttachmentData.AttachmentCategories.Beds]
            .attachments;
        Assert.Equal(
            ("Vehicles/30/Beds1", 1),
            (beds[1].prefabPath, beds[1].attachmentInfo.attachmentID)
        );
        // One bed replaces the other; grille and face are worn together.
        Assert.Equal(beds[0].attachmentInfo.nonExclusiveID, beds[1].attachmentInfo.nonExclusiveID);
        var fascia = data.attachmentDataCollection
            .attachmentDatas[(int)DefaultAttachmentData.AttachmentCategories.Fascia]
            .attachments;
        // Ids 0, 4 and 5 have three different numbers, so none of them replaces another.
        Assert.Equal(
            [0, 1, 2],
            new[] { 0, 4, 5 }.Select(id => fascia[id].attachmentInfo.nonExclusiveID)
        );
        Assert.Equal("", fascia[1].prefabPath);
    }
}
