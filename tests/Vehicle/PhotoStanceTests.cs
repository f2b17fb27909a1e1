namespace Vostrane.Tests;

public class PhotoStanceTests : AssemblyTest
{
    [Theory]
    [InlineData(0)]
    [InlineData(9)]
    [InlineData(11)]
    public void ABodySitsAHandsBreadthOverItsTyresAtMost(int model)
    {
        VehicleInfo vehicle = Spawn(new VehiclePreset(model));
        (Vector3 place, Quaternion turn) = (vehicle.Position, vehicle.Object.Rotation);
        Wheel[] wheels = vehicle.axles!.allWheels;
        Vector3[] stood = [.. wheels.Select(static wheel => wheel.model!.Position)];
        PhotoStance stance = new(vehicle);
        for (int i = 0; i < wheels.Length; i++)
        {
            Assert.InRange(PhotoStance.RoomAbove(vehicle, wheels[i]), 0.01f, 0.1f);
            Assert.True(Vector3.Distance(stood[i], wheels[i].model!.Position) < 0.001f);
        }
        stance.End();
        Assert.True(Vector3.Distance(place, vehicle.Position) < 0.001f);
        Assert.InRange(Angles.Between(turn, vehicle.Object.Rotation), 0, 0.1f);
    }
}
