namespace Vostrane.Tests;

public class DesignDataTests
{
    [Fact]
    public void SetupBlocksComeFromTheVehiclesText()
    {
        var setup = VehicleSetupData.Read(
            """
            [body]
            weight=1450   # with driver
            centerOfMass=(0.00, -0.25, 0.10)

            [engine]
            maxRPM=5200
            torque-curve=1000, 150
            torque-curve=3000, 310.5
            torque-curve=5000, 200

            [transmission]
            transmissionType=AWD
            gears=4
            gear-ratio-r=-3.5
            gear-ratio-1=3.2
            gear-ratio-2=2.1
            gear-ratio-3=1.4
            gear-ratio-4=1

            [suspensions-frontAxle]
            suspensionRate=21000
            [suspensions-rearAxle]
            suspensionRate=19000
            [tires-rearAxle]
            tireType=truck_rear
            [wheels-rearAxle-left]
            radius=0.42
            """,
            "setup",
            9
        );
        Assert.Equal(
            (1450f, new Vector3(0, -0.25f, 0.1f)),
            (setup.bodyData.weight, setup.bodyData.centerOfMass)
        );
        Assert.Equal(
            (310.5f, 5200f, true),
            (setup.engineData.maxTorque, setup.engineData.maxRPM, setup.engineData.canStall)
        );
        Assert.Equal(
            (4, 6),
            (setup.transmissionData.forwardGears(), setup.transmissionData.gears!.Count)
        );
        SetupAxleData rear = setup.suspensionData.AxleDatas[1];
        Assert.Equal(
            (21000f, 19000f),
            (setup.suspensionData.AxleDatas[0].suspensionRate, rear.suspensionRate)
        );
        Assert.Equal(
            (CarDynamics.Tires.truck_rear, 0.42f, 0.5f),
            (rear.tireType, rear.wheelRadius, rear.wheelWidth)
        );
    }

    [Fact]
    public void ModelsFindTheirSetupAndParts()
    {
        var data = VehicleDataContainer.For(30);
        Assert.Equal(("MULE", 0.35f), (data.vehicleStats.name, data.vehicleStats.handling));
        Assert.InRange(data.setup.bodyData.weight, 500, 5000);
        Assert.InRange(data.setup.transmissionData.forwardGears(), 3, 10);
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
        Assert.Equal(
            [0, 1, 2],
            new[] { 0, 4, 5 }.Select(id => fascia[id].attachmentInfo.nonExclusiveID)
        );
        Assert.Equal("", fascia[1].prefabPath);
    }
}
