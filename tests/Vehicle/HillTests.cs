namespace Vostrane.Tests;

public sealed class HillTests : VehicleTest
{
    /// <summary>Puts the vehicle on a long slope of tarmac, nose down.</summary>
    void GoToSlope(float degrees)
    {
        GameObject hill = new("Hill") { Position = new Vector3(300, 100, 300) };
        hill.Add<BoxCollider>().Size = new Vector3(30, 2, 400);
        hill.EulerAngles = new Vector3(degrees, 0, 0);
        Vehicle.SetPose(hill.TransformPoint(new Vector3(0, 1.05f, 0)), hill.Rotation);
        Body.Velocity = Body.AngularVelocity = Vector3.Zero;
    }

    [Theory]
    [InlineData(10, 0)]
    [InlineData(30, 1)]
    public void StandsWhereItIsLeft(float degrees, float handbrake)
    {
        Drive(handbrake: handbrake);
        GoToSlope(degrees);
        Frames(20);
        Vector3 place = Body.Position;
        Frames(300);
        Assert.InRange(Vector3.Distance(place, Body.Position), 0, 0.1f);
    }

    /// <summary>After a pause the driving screen takes hold of the vehicle again.</summary>
    [Fact]
    public void StandsWhereItIsDuringAPause()
    {
        MobileCarController driver = Vehicle.Get<MobileCarController>()!;
        driver.FindButtons();
        Frames(400);
        Drive(handbrake: 1);
        GoToSlope(25);
        Frames(120);
        (Vector3 place, Vector3 up) = (Body.Position, Vehicle.Up);
        driver.FindButtons();
        Frames(60);
        Assert.InRange(Vector3.Distance(place, Body.Position), 0, 0.05f);
        Assert.InRange(Vector3.Dot(up, Vehicle.Up), 0.999f, 1.001f);
    }

    /// <summary>A reset lets it drop from a height on to the slope.</summary>
    [Fact]
    public void StandsWhereItIsPutBackOnItsWheels()
    {
        // The settling from the vehicle's arrival has to be over.
        Frames(360);
        Drive();
        GoToSlope(20);
        Vector3 place = Body.Position;
        Vehicle.Get<MobileCarController>()!.ResetCar();
        Frames(480);
        Assert.InRange(Vector3.Distance(place, Body.Position), 0, 1.5f);
        Assert.InRange(Body.Velocity.Length(), 0, 0.05f);
    }

    [Fact]
    public void PutBackUnderABridgeItStaysBelow()
    {
        // The settling from the vehicle's arrival has to be over.
        Frames(360);
        Vector3 place = Vehicle.Position;
        GameObject bridge = new("Bridge") { Position = place + new Vector3(0, 3, 0) };
        bridge.Add<BoxCollider>().Size = new Vector3(20, 0.4f, 20);
        Vehicle.Get<MobileCarController>()!.ResetCar();
        Frames(240);
        Assert.InRange(Vector3.Distance(place, Vehicle.Position), 0, 0.4f);
    }

    /// <summary>In a canyon the ground is nowhere as even as a road.</summary>
    [Fact]
    public void PutBackOnRoughGroundItStaysWhereItLay()
    {
        // The settling from the vehicle's arrival has to be over.
        Frames(360);
        Vector3 place = Vehicle.Position;
        GameObject ridges = new("Ridges") { Position = place with { Y = 0 } };
        for (int i = -60; i <= 60; i++)
        {
            BoxCollider ridge = ridges.Add<BoxCollider>();
            (ridge.Centre, ridge.Size) = (new Vector3(0, 0, 2 * i), new Vector3(240, 0.3f, 0.7f));
        }
        Vehicle.SetPose(place + new Vector3(0, 1, 0), Angles.ToRotation(0, 0, 100));
        Frames(60);
        Vehicle.Get<MobileCarController>()!.ResetCar();
        Frames(240);
        Assert.InRange(Vector3.Distance(place, Vehicle.Position), 0, 8);
        Assert.InRange(Vehicle.Up.Y, 0.9f, 1);
    }

    /// <summary>
    /// On an island in a swamp there is less room than beyond the water, but whoever drove into it wants to get back to what he
    /// came for.
    /// </summary>
    [Fact]
    public void PutBackFromASwampItStandsOnItsIsland()
    {
        // The settling from the vehicle's arrival has to be over.
        Frames(360);
        Vector3 island = Vehicle.Position;
        GameObject swamp = new("Swamp") { Layer = Layers.Water, Position = island };
        foreach (
            Vector3 way in (Vector3[])[Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ]
        )
        {
            GameObject arm = new("Arm", swamp)
            {
                Layer = Layers.Water,
                Position = island + 21 * way,
            };
            BoxCollider water = arm.Add<BoxCollider>();
            (water.IsTrigger, water.Size) = (
                true,
                way.X != 0 ? new Vector3(26, 6, 68) : new Vector3(68, 6, 26)
            );
            arm.Add<WaterPhysicsManager>();
        }
        Drive(throttle: 1);
        while (Vector3.Distance(island, Vehicle.Position) < 20)
            Frames(1);
        Drive();
        Vehicle.Get<MobileCarController>()!.ResetCar();
        Assert.InRange(Vector3.Distance(island, Vehicle.Position), 0, 9);
    }

    /// <summary>At the water's edge, or with the nose towards it, the driver would soon be in the lake again.</summary>
    [Fact]
    public void PutBackFromALakeItStandsAwayFromTheWater()
    {
        // The settling from the vehicle's arrival has to be over.
        Frames(360);
        Vector3 place = Vehicle.Position;
        GameObject lake = new("Lake") { Layer = Layers.Water, Position = place };
        BoxCollider water = lake.Add<BoxCollider>();
        (water.IsTrigger, water.Size) = (true, new Vector3(60, 6, 60));
        lake.Add<WaterPhysicsManager>();
        Frames(2);
        Vehicle.Get<MobileCarController>()!.ResetCar();
        Assert.InRange(FromShore(Vehicle.Position), 8, 25);
        Assert.InRange(FromShore(Vehicle.Position + 20 * Vehicle.Forward), 3, 50);

        float FromShore(Vector3 at) =>
            MathF.Max(MathF.Abs(at.X - place.X), MathF.Abs(at.Z - place.Z)) - 30;
    }

    [Fact]
    public void FallenFromTheLandItIsPutBack()
    {
        // The settling from the vehicle's arrival has to be over.
        Frames(360);
        LandEnd.Add(new LevelFile("") { Size = 600, Heights = new GroundHeights(2) });
        Body.Position = new Vector3(620, -20, 300);
        Frames(60);
        Assert.InRange(Vehicle.Position.X, 560, 600);
        Assert.InRange(Vehicle.Position.Y, -0.1f, 3);
    }

    [Fact]
    public void TheEngineHoldsItBackInLowRange()
    {
        MobileCarController driver = Vehicle.Get<MobileCarController>()!;
        driver.ForceRange(true);
        Drive(throttle: 0.3f);
        Frames(30);
        GoToSlope(20);
        Frames(20);
        Drive();
        Frames(600);
        Assert.InRange(Speed, 2, 6);
        Assert.True(Vehicle.Get<Drivetrain>()!.Engine.rpm > 2500);
    }

    [Fact]
    public void RockedFreeItsWheelsTurnForwardsAgain()
    {
        MobileCarController driver = Vehicle.Get<MobileCarController>()!;
        driver.ForceRange(true);
        Vehicle.Get<Drivetrain>()!.Differentials.Lock(true);
        // High-centred: no wheel finds ground.
        Body.UseGravity = false;
        Body.Position += new Vector3(0, 2, 0);
        Drive(brake: 1);
        Frames(240);
        Assert.InRange(Wheels[0].angularVelocity, -30, -10);
        Drive(throttle: 1);
        Frames(240);
        Assert.InRange(Wheels[0].angularVelocity, 10, 30);
    }
}
