/*
 * Checks a motorbike and a plane from the traffic models, both made at the same spot by Make. The
 * tests set the controllers' inputs, let frames pass and read lean, position and heading from the
 * running physics.
 */
namespace Vostrane.Tests;

public class TrafficTests : AssemblyTest
{
    static GameObject Make(string name) =>
        ModelTemplates
            .LoadOrStandIn("Traffic/" + name)
            .Copy(new Vector3(100, 0.1f, 100), Quaternion.Identity);

    [Fact]
    public void AMotorbikeLeansIntoItsTurnAndRightsTheRiderAfterAFall()
    {
        GameObject made = Make("Motorcycle");
        MotorbikeController bike = made.Get<MotorbikeController>()!;
        GameObject weight = made.Find("RiderMass")!;
        // The weight's resting place need not be zero, so its shifts are measured from here.
        float middle = weight.LocalPosition.X;
        bike.wantedSpeed = 9;
        Frames(240);
        Assert.InRange(bike.currentLeanAngle, -3, 3);
        bike.steering = 0.7f;
        Frames(120);
        Assert.InRange(bike.currentLeanAngle, 12, 32);
        Assert.InRange(weight.LocalPosition.X - middle, 0.1f, 0.75f);
        // The bike starts out facing +Z, so 0.3 towards X means that it has really turned by some
        // 17 degrees, not just leaned.
        Assert.True(Vector3.Dot(made.Forward, Vector3.UnitX) > 0.3f);

        (bike.steering, bike.wantedSpeed) = (0, 0);
        // Dropped from a metre up, lying on its side, with speed and steering at zero.
        made.SetPose(made.Position + Vector3.UnitY, Angles.ToRotation(0, 0, -100));
        Frames(180);
        Assert.InRange(weight.LocalPosition.X - middle, -0.02f, 0.02f);
    }

    [Fact]
    public void APlaneLeavesTheGroundOnlyAboveItsTakeOffSpeed()
    {
        // The player's vehicle is moved away first, as it starts where the plane is made.
        Spawn(new VehiclePreset(0)).Object.Position = new Vector3(60, 1, 60);
        GameObject made = Make("Plane");
        // Keeps the plane from being put to sleep however far it gets from the player's vehicle.
        made.Get<VehicleOptimization>()!.distanceThreshold = float.MaxValue;
        LiftForceGenerator wings = made.Get<LiftForceGenerator>()!;
        Frames(60);
        float ground = made.Position.Y;
        wings.ForceForwardSpeed();
        while (wings.currentSpeed < wings.takeoffSpeed * 0.95f)
            Frames(1);
        Assert.InRange(made.Position.Y, ground - 0.1f, ground + 0.3f);
        Frames(420);
        Assert.True(made.Position.Y > ground + 4);
        Assert.True(made.Up.Y > 0.9f);
    }
}
