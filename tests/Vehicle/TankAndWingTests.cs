/*
 * Checks two parts fitted to vehicles. The tank must keep its place on the truck through settling
 * and a jump to another spot, and lose a little fuel; the wing must add load to the wheels at
 * speed. Both tests release the spawned vehicle from parking and from kinematic mode before they
 * measure.
 */
namespace Vostrane.Tests;

public class TankAndWingTests : AssemblyTest
{
    [Fact]
    public void TheHaulersTanksRideAlongAndEmpty()
    {
        VehicleInfo truck = Spawn(new VehiclePreset(5));
        FuelTank tank = truck.Object.GetInChildren<FuelTank>(true)!;
        Vector3 place = Place();
        Assert.InRange(truck.myBody!.Velocity.Length(), 0, 0.05f);
        float before = tank.currentFuel;
        truck.drivetrain!.AllowParking(false);
        truck.myBody.Kinematic = false;
        Frames(240);
        Assert.InRange(Vector3.Distance(place, Place()), 0, 0.03f);
        Assert.InRange(tank.currentFuel, before - 1, before - 0.0002f);

        // After a jump the old speeds are cleared and Moved is called, and the tank must arrive
        // with the truck instead of staying behind.
        truck.Object.SetPose(new Vector3(60, 0.3f, 130), Angles.ToRotation(0, 90, 0));
        truck.myBody.Velocity = truck.myBody.AngularVelocity = Vector3.Zero;
        truck.Moved();
        Frames(90);
        Assert.InRange(Vector3.Distance(place, Place()), 0, 0.03f);
        Assert.InRange(Vector3.Distance(truck.Position, new Vector3(60, 0, 130)), 0, 3);

        // Measured in the truck's own space, so the truck's travel and turning cancel out.
        Vector3 Place() => truck.Object.InverseTransformPoint(tank.Position);
    }

    [Fact]
    public void AWingPressesTheCarDownAtSpeed()
    {
        // Subtracting the load without a wing removes the car's weight, which both runs share.
        Assert.InRange(Load(35, true) - Load(35, false), 100, 2000);

        // How heavily the springs are loaded at a speed, in newtons.
        static float Load(float speed, bool hasWing)
        {
            VehicleInfo car = Spawn(new VehiclePreset(23));
            car.Object.GetInChildren<Wing>(true)!.Enabled = hasWing;
            car.drivetrain!.AllowParking(false);
            car.myBody!.Kinematic = false;
            float sum = 0;
            for (int frame = 0; frame < 90; frame++)
            {
                // Speed is renewed before each frame so drag cannot slow the car, while Y is left
                // to the springs.
                car.myBody.Velocity = car.myBody.Velocity with { X = 0, Z = speed };
                Frames(1);
                // The first 60 frames let the springs settle; the other 30 are averaged by adding
                // a thirtieth of each.
                if (frame >= 60)
                    sum += car.drivetrain!.axles!.allWheels.Sum(wheel => wheel.normalForce) / 30;
            }
            GameObject.Destroy(car.Object);
            Frames(2);
            return sum;
        }
    }
}
