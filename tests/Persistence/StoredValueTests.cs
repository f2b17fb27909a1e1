/*
 * Checks that stored values compare by nearness and that a hit survives being saved relative to
 * its vehicle. Both tests build their values in place and share nothing.
 */
namespace Vostrane.Tests;

public class StoredValueTests
{
    [Fact]
    public void NearValuesAreEqual()
    {
        SerializableColor red = new(0.5f, 0.2f, 0.2f, 1);
        Assert.True(red == new SerializableColor(0.54f, 0.24f, 0.16f, 1));
        Assert.True(red != new SerializableColor(0.56f, 0.2f, 0.2f, 1));
        // Three axes are off by 0.1 and still match, while 0.25 on one axis is enough to differ.
        SerializableVector3 place = new(1, 2, 3);
        Assert.True(place == new SerializableVector3(1.1f, 2.1f, 2.9f));
        Assert.True(place != new SerializableVector3(1.25f, 2, 3));
    }

    [Fact]
    public void HitsAreStoredInTheVehiclesSpaceAndComeBackTurnedRound()
    {
        var vehicle = new GameObject("Vehicle") { EulerAngles = new(0, 90, 0) };
        var hit = new PendingHit
        {
            relVelocity = new(0, 0, 4),
            attachmentId = (1, 2),
            impulseMagnitude = 9,
        };
        var stored = new SavedHitInfo(hit, vehicle);
        Assert.Equal(new SerializableVector3(4, 0, 0), stored.relVelocity);
        // With the vehicle's turn gone, the stored velocity must come out as it went in.
        vehicle.EulerAngles = default;
        PendingHit back = stored.ToPendingHit(vehicle);
        Assert.Equal(new SerializableVector3(4, 0, 0), (SerializableVector3)back.relVelocity);
        Assert.Equal((1, 2), back.attachmentId);
    }
}
