/*
 * Checks the camera that follows the vehicle: how it shakes, gets round obstacles, widens at
 * speed, leans in bends and frames a derby. Each test starts after the constructor has given the
 * camera 120 frames, two seconds, to settle. Tests then put things in its way or move the vehicle,
 * run frames and measure the camera's place, direction or picture. Velocities are set again before
 * each frame, so that physics doesn't slow the vehicle meanwhile.
 */
namespace Vostrane.Tests;

/// <summary>The view from behind the vehicle.</summary>
public sealed class CameraTests : VehicleTest
{
    readonly GameObject camera;

    public CameraTests()
    {
        camera = new GameObject("Camera Main") { Tag = "MainCamera" };
        camera.Add<Camera>();
        camera.Add<CarCameras>();
        camera.Add<CarCamerasController>();
        Frames(120);
    }

    [Fact]
    public void WhenTheVehicleExplodesThePictureShakesForAMoment()
    {
        new GameObject("MissionController").Add<MissionController>();
        Frames(30);
        // Calm is measured before and after with the same limit of 2 cm a frame, so the jolt of at
        // least 20 cm can't come from an unsettled camera.
        Assert.InRange(LargestStep(20), 0, 0.02f);
        MissionController.Current!.Explode();
        Assert.InRange(LargestStep(20), 0.2f, 2);
        Frames(120);
        Assert.InRange(LargestStep(20), 0, 0.02f);
    }

    /// <summary>Metres that the camera moves from one frame to the next.</summary>
    float LargestStep(int frames)
    {
        float most = 0;
        for (int frame = 0; frame < frames; frame++)
        {
            Vector3 before = camera.Position;
            Frames(1);
            most = MathF.Max(most, Vector3.Distance(camera.Position, before));
        }
        return most;
    }

    [Fact]
    public void WithAWallCloseBehindTheViewGoesUpButStillLooksAhead()
    {
        float height = camera.Position.Y;
        GameObject wall = new("Wall") { Position = Vehicle.Position - 4 * Vehicle.Forward };
        wall.Rotation = Vehicle.Rotation;
        wall.Add<BoxCollider>().Size = new Vector3(20, 10, 0.5f);
        // The view gets five seconds to climb, then one more to show that it has come to rest and
        // doesn't swing between two places.
        Frames(300);
        Assert.True(camera.Position.Y > height + 1, $"{height} -> {camera.Position.Y}");
        float settled = camera.Position.Y;
        Frames(60);
        Assert.Equal(settled, camera.Position.Y, 0.05f);
        // 0.7 is the cosine of about 46 degrees, the most that the view may turn away from
        // straight ahead.
        Assert.InRange(Vector3.Dot(camera.Forward, Vehicle.Forward), 0.7f, 1);
    }

    [Fact]
    public void WhileTheVehicleDrivesAWallCloseBehindOnlyBringsTheViewNearer()
    {
        Vector3 usual = camera.Position - Vehicle.Position;
        GameObject wall = new("Wall") { Rotation = Vehicle.Rotation };
        wall.Add<BoxCollider>().Size = new Vector3(20, 10, 0.5f);
        for (int frame = 0; frame < 180; frame++)
        {
            Body.Velocity = Vehicle.Forward * 3;
            // The wall is carried along 4 m behind, so it stays in the way while the vehicle
            // drives at 3 m/s.
            wall.Position = Vehicle.Position - 4 * Vehicle.Forward;
            Frames(1);
        }
        Vector3 now = camera.Position - Vehicle.Position;
        Assert.True(now.Length() < usual.Length() - 2, $"{usual} -> {now}");
        Assert.InRange(now.Y, 0.5f, usual.Y + 0.2f);
    }

    [Fact]
    public void OverAnotherTruckInItsPlaceItRisesAndSinksAgainAfterwards()
    {
        float height = camera.Position.Y;
        GameObject other = new("Other") { Layer = Layers.Vehicle };
        other.Position = camera.Position with { Y = Vehicle.Position.Y + 1 };
        other.Add<RigidBody>().Kinematic = true;
        other.Add<BoxCollider>().Size = new Vector3(2, 2, 4);
        Frames(60);
        // The box is 2 m high, so its top is 1 m above its position and the view must clear it by
        // 0.3 m.
        Assert.True(camera.Position.Y > other.Position.Y + 1.3f, $"{camera.Position.Y}");
        Assert.InRange(LargestStep(30), 0, 0.1f);
        GameObject.Destroy(other);
        Frames(120);
        Assert.Equal(height, camera.Position.Y, 0.1f);
    }

    [Fact]
    public void UnderALowBridgeItStaysBelowTheDeck()
    {
        // Half of the deck's 0.6 m lies below its centre at 2.6 m, which puts the underside at 2.3
        // m, the upper limit in the assertion. The view gets two frames, so it has to duck at
        // once.
        GameObject deck = new("Deck") { Position = Vehicle.Position + new Vector3(0, 2.6f, 0) };
        deck.Add<BoxCollider>().Size = new Vector3(30, 0.6f, 30);
        Frames(2);
        Assert.InRange(camera.Position.Y, Vehicle.Position.Y, Vehicle.Position.Y + 2.3f);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AtSpeedItOpensAndComesNearerUnlessThePlayerWantsNoEffects(bool wanted)
    {
        camera.Get<CarCameras>()!.speedFx = wanted;
        (float angle, float metres) standing = Look(0);
        (float angle, float metres) brisk = Look(60);
        (float angle, float metres) fast = Look(110);
        if (wanted)
        {
            Assert.True(brisk.angle > standing.angle + 5, $"{standing} {brisk}");
            Assert.True(fast.angle > brisk.angle + 8, $"{brisk} {fast}");
            Assert.True(fast.metres < standing.metres, $"{standing} {fast}");
        }
        else
            Assert.InRange(fast.angle, standing.angle, standing.angle + 6);
        // The last Look left the vehicle at 110 km/h, so blur is expected here unless the effects
        // are off.
        Assert.Equal(wanted, PostEffects.RadialBlur > 0);
    }

    [Fact]
    public void ItLeansIntoABendAndStraightensAfterwards()
    {
        camera.Get<CarCameras>()!.speedFx = true;
        Turn(0.7f);
        // Right.Y is the sine of the lean: 0.01 to 0.06 is about 0.6 to 3.4 degrees, with the
        // right side lower in a right bend.
        Assert.InRange(camera.Right.Y, -0.06f, -0.01f);
        Turn(-0.7f);
        Assert.InRange(camera.Right.Y, 0.01f, 0.06f);
        Turn(0);
        Assert.InRange(camera.Right.Y, -0.005f, 0.005f);
    }

    [Fact]
    public void InADerbyItSeesAheadAndOverWallsAndABlowDoesNotSwingItRound()
    {
        CarCameras view = camera.Get<CarCameras>()!;
        view.overFight = true;
        Frames(180);
        Camera eye = camera.Get<Camera>()!;
        // The horizon and a rival at the arena's other side are in the picture, one above the other.
        float horizon = HeightInPicture(1000, camera.Position.Y);
        float rival = HeightInPicture(40, Vehicle.Position.Y);
        float own = HeightInPicture(0, Vehicle.Position.Y);
        // Heights are parts of the picture from its top, so a smaller number is higher up. The
        // horizon is taken as a point 1000 m ahead at the camera's own height.
        Assert.InRange(horizon, 0.15f, 0.42f);
        Assert.InRange(rival, horizon + 0.03f, 0.5f);
        Assert.InRange(own, 0.6f, 0.85f);

        GameObject wall = new("Wall") { Position = Vehicle.Position - 4 * Vehicle.Forward };
        wall.Rotation = Vehicle.Rotation;
        wall.Add<BoxCollider>().Size = new Vector3(20, 7, 0.5f);
        float usual = camera.Position.Y;
        Frames(180);
        Assert.InRange(camera.Position.Y - usual, 1, 7);
        Vector3 before = camera.Forward;
        // A blow throws the vehicle round within half a second.
        for (int frame = 0; frame < 30; frame++)
        {
            Vehicle.Rotate(Vector3.UnitY, 6);
            Frames(1);
        }
        // Thirty turns of 6 degrees bring the vehicle half round. The camera may follow by about 8
        // to 46 degrees, cosines 0.99 and 0.7, so it starts to turn but doesn't swing along.
        Assert.InRange(Vector3.Dot(Vehicle.Forward, camera.Forward), -1, 0);
        Assert.InRange(Vector3.Dot(camera.Forward, before), 0.7f, 0.99f);

        // Part of the picture's height, from its top, at which a place ahead of the vehicle is seen.
        float HeightInPicture(float metresAhead, float height) =>
            eye.WorldToScreen(
                (Vehicle.Position + metresAhead * Vehicle.Forward) with
                {
                    Y = height,
                }
            ).Y / Window.Size.Height;
    }

    /// <summary>Drives for two seconds at 70 km/h, turning to the right by so many radians a second.</summary>
    void Turn(float right)
    {
        for (int frame = 0; frame < 120; frame++)
        {
            Body.Velocity = Vehicle.Forward * 19;
            Body.AngularVelocity = new Vector3(0, right, 0);
            Frames(1);
        }
    }

    /// <summary>The view's angle in degrees and its metres behind the vehicle after two seconds at a speed.</summary>
    (float, float) Look(float kmh)
    {
        for (int frame = 0; frame < 120; frame++)
        {
            Body.Velocity = Vehicle.Forward * (kmh / 3.6f);
            Frames(1);
        }
        return (
            camera.Get<Camera>()!.FieldOfView,
            Vector3.Distance(camera.Position, Vehicle.Position)
        );
    }
}
