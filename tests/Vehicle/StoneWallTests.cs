/*
 * Sends a truck at full throttle into a 200 m long stone wall that crosses its way at an angle,
 * then checks how far it got along the wall and how upright it stayed.
 */
namespace Vostrane.Tests;

public sealed class StoneWallTests() : VehicleTest(1)
{
    /// <summary>Whoever touches a wall beside the road slides along it and drives on.</summary>
    [Theory]
    [InlineData(12, 15)]
    [InlineData(25, 15)]
    [InlineData(25, 35)]
    public void AWallLeadsATruckAlongItsSide(float speed, float turn)
    {
        // Serves twice, as the direction the wall is laid in and as the axis on which progress is
        // measured, so the two cannot drift apart.
        Vector3 along = Vector3.Transform(Vehicle.Forward, Angles.ToRotation(0, turn, 0));
        GameObject wall = new("Wall")
        {
            Position = Vehicle.Position + 12 * Vehicle.Forward,
            Rotation = Angles.LookRotation(along, Vector3.UnitY),
        };
        BoxCollider box = wall.Add<BoxCollider>();
        (box.Centre, box.Size) = (new Vector3(0, 0.3f, 0), new Vector3(0.6f, 1.6f, 200));
        wall.Add<StoneWall>();
        Vector3 start = Vehicle.Position;
        Body.Velocity = speed * Vehicle.Forward;
        float leastUp = 1;
        for (int frame = 0; frame < 60 * 5; frame++)
        {
            Drive(throttle: 1);
            Frames(1);
            leastUp = MathF.Min(leastUp, Vehicle.Up.Y);
        }
        // A truck that stuck where it met the wall would score only about 12 m * cos 15° = 11.6 m,
        // far short of 35.
        float gone = Vector3.Dot(Vehicle.Position - start, along);
        Assert.True(gone > 35 && leastUp > 0.8f, $"{gone} m on, leaning to {leastUp}");
    }
}
