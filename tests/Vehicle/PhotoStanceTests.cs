/*
 * Puts a vehicle into its photo stance, measures how the wheels meet the ground and the body, then
 * ends the stance and checks that wheels and body are back where they were.
 */
namespace Vostrane.Tests;

public class PhotoStanceTests : AssemblyTest
{
    [Theory]
    [InlineData(0)]
    [InlineData(9)]
    [InlineData(11)]
    public void TyresArePressedInALittleAndTheBodySitsAHandsBreadthOverThemAtMost(int model)
    {
        VehicleInfo vehicle = Spawn(new VehiclePreset(model));
        (Vector3 place, Quaternion turn) = (vehicle.Position, vehicle.Object.Rotation);
        Wheel[] wheels = vehicle.axles!.allWheels;
        Vector3[] stood = [.. wheels.Select(static wheel => wheel.model!.Position)];
        PhotoStance stance = new(vehicle);
        // Each wheel needs 1 to 10 cm of room above it and must be sunk by 1 to 8 cm: a radius of
        // 0.5 with its centre at 0.46 is pressed in by 4 cm.
        for (int i = 0; i < wheels.Length; i++)
        {
            Assert.InRange(PhotoStance.RoomAbove(vehicle, wheels[i]), 0.01f, 0.1f);
            // The ground lies at a height of 0.
            Assert.InRange(wheels[i].radius - wheels[i].model!.Position.Y, 0.01f, 0.08f);
        }
        stance.End();
        for (int i = 0; i < wheels.Length; i++)
            Assert.True(Vector3.Distance(stood[i], wheels[i].model!.Position) < 0.001f);
        Assert.True(Vector3.Distance(place, vehicle.Position) < 0.001f);
        Assert.InRange(Angles.Between(turn, vehicle.Object.Rotation), 0, 0.1f);
    }
}
