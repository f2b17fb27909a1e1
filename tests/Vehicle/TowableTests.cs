/*
 * Checks how things that can be towed behave at rest, when pushed, on a winch and on a carrier's
 * bed. Cart builds a plain box on four wheels for the first four tests, and the last one uses a
 * loaded vehicle. A towable can be still in two ways: put away as optimized, with a kinematic
 * body, or merely asleep in the physics. The tests let frames pass after a change before they look
 * at its outcome, and compare positions with ones noted earlier.
 */
namespace Vostrane.Tests;

public class TowableTests : AssemblyTest
{
    /// <summary>A box of 900 kg on four simple wheels.</summary>
    static VehicleOptimization Cart(Vector3 at, Quaternion? turned = null)
    {
        // Built inactive and switched on last, so that the collider, wheels and mainCollider are
        // in place by the time the cart comes to life.
        GameObject cart = new("Cart", null, false);
        cart.SetPose(at + new Vector3(0, 0.45f, 0), turned ?? Quaternion.Identity);
        BoxCollider body = cart.Add<BoxCollider>();
        (body.Centre, body.Size) = (new Vector3(0, 0.5f, 0), new Vector3(1.4f, 0.5f, 3));
        RigidBody rb = cart.Add<RigidBody>();
        rb.Mass = 900;
        foreach (float x in (float[])[-0.6f, 0.6f])
        foreach (float z in (float[])[-0.9f, 0.9f])
            new GameObject("Wheel", cart) { LocalPosition = new Vector3(x, 0.1f, z) }
                .Add<WheelCollider>()
                .Spring = 40000;
        VehicleOptimization towable = cart.Add<VehicleOptimization>();
        towable.mainCollider = body;
        cart.Active = true;
        return towable;
    }

    [Fact]
    public void ItRestsRollsAndStopsLikeACart()
    {
        GameObject slope = new("Slope")
        {
            Position = new Vector3(100, 3, 160),
            LocalEulerAngles = new Vector3(1.2f, 0, 0),
        };
        slope.Add<BoxCollider>().Size = new Vector3(20, 1, 60);
        Spawn(new VehiclePreset(0));
        VehicleOptimization level = Cart(new Vector3(100, 0, 110));
        // The slope's box is 1 m thick, so local height 0.5 is its upper face. The cart stands
        // turned by 60 degrees there, so it must hold against both rolling and sliding.
        VehicleOptimization tilted = Cart(
            slope.TransformPoint(new Vector3(0, 0.5f, 0)),
            slope.Rotation * Angles.ToRotation(0, 60, 0)
        );
        // The carts settle first; only what they creep in the 600 frames after that counts.
        Frames(240);
        (Vector3 a, Vector3 b) = (level.Position, tilted.Position);
        Frames(600);
        Assert.InRange(Vector3.Distance(a, level.Position), 0, 0.01f);
        Assert.InRange(Vector3.Distance(b, tilted.Position), 0, 0.05f);
        // Pushed along it rolls on for some way, pushed aside it stops at once.
        level.rb!.Velocity = new Vector3(0, 0, 3);
        Frames(300);
        Assert.InRange(level.Position.Z - a.Z, 6, 20);
        // Noted only after the roll, so that sideways drift from it is not counted as part of the
        // push aside.
        float x = level.Position.X;
        level.rb.Velocity = new Vector3(2, 0, 0);
        Frames(240);
        Assert.InRange(level.Position.X - x, 0, 0.8f);
        Assert.InRange(level.Object.Up.Y, 0.99f, 1.01f);
    }

    [Fact]
    public void ItSleepsUntilSomethingTouchesIt()
    {
        VehicleInfo car = Spawn(new VehiclePreset(0));
        VehicleOptimization towable = Cart(new Vector3(100, 0, 110));
        Frames(60);
        Assert.False(towable.isOptimized);
        // The car is about 10 m away, so a threshold of 5 puts the cart out of range and lets it
        // be optimized.
        towable.distanceThreshold = 5;
        Frames(60);
        Assert.True(towable.isOptimized && towable.rb!.Kinematic);
        car.drivetrain!.AllowParking(false);
        car.myBody!.Kinematic = false;
        car.myBody.Velocity = new Vector3(0, 0, 12);
        Frames(60);
        // Contact must make the body dynamic again, and the blow must also move it, by at least
        // 0.3 m.
        Assert.False(towable.rb!.Kinematic);
        Assert.InRange(towable.Position.Z, 110.3f, 130);
    }

    [Fact]
    public void ParkedInSightItStandsStillUntilItIsPushed()
    {
        VehicleInfo car = Spawn(new VehiclePreset(0));
        VehicleOptimization towable = Cart(car.Position + new Vector3(0, 0.3f, 32));
        Frames(120);
        for (int i = 0; i < 30; i++)
        {
            Frames(1);
            // Asleep but not optimized: the cart is near enough to stay simulated, yet costs
            // nothing at rest. Looking at 30 frames in a row catches one that keeps waking up.
            Assert.True(!towable.isOptimized && towable.rb!.IsAsleep);
        }
        Vector3 parked = towable.Position;
        car.drivetrain!.AllowParking(false);
        car.myBody!.Kinematic = false;
        car.myBody.Velocity = new Vector3(0, 0, 25);
        Frames(60);
        // The car is still on its way over the 32 m here, so nothing but contact may move the
        // cart. The next 120 frames bring the hit.
        Assert.True(Vector3.Distance(parked, towable.Position) < 0.01f);
        Frames(120);
        Assert.True(towable.Position.Z > parked.Z + 1, $"{parked} {towable.Position}");
    }

    [Fact]
    public void AWinchPullsItAndLetsItGo()
    {
        VehiclePreset build = new(11);
        // The winch level belongs to the preset, so it has to be set before the vehicle is spawned
        // from it.
        build.auxValues[AuxIndex.WinchLevel] = 4;
        VehicleInfo truck = Spawn(build);
        VehicleOptimization towable = Cart(new Vector3(100, 0, 118));
        Frames(30);
        truck.drivetrain!.AllowParking(false);
        // A kinematic truck cannot be dragged by its own rope, so the distance closes by the
        // cart's movement alone.
        truck.myBody!.Kinematic = true;
        Winch winch = truck.Ropes.GetWinch(false)!;
        // The hook sits on the cart's front face: its centre is at 118 and its body is 3 m long,
        // so the face is at 118 - 1.5 = 116.5.
        winch.ConnectWinch(towable.Object, new Vector3(100, 0.8f, 116.5f));
        Frames(3);
        Assert.True(towable.isWinched && towable.Wincher == winch);
        winch.winchSpeed = 1;
        float fastest = 0;
        for (int i = 0; i < 600; i++)
        {
            Frames(1);
            // The top speed is kept because the cart stands still again at the end. It must have
            // moved properly, but not been yanked.
            fastest = MathF.Max(fastest, towable.rb!.Velocity.Length());
        }
        Assert.InRange(fastest, 1, 5);
        Assert.InRange(winch.actualWinchDistance, 0, 2);
        Assert.InRange(towable.rb!.Velocity.Length(), 0, 0.1f);
        Assert.InRange(towable.Object.Up.Y, 0.97f, 1.01f);
        winch.Disconnect();
        Assert.False(towable.isWinched);
        Assert.Equal(0, towable.Object.Layer);
    }

    /// <summary>The real things: a dead vehicle goes up a tilted bed on its winch, and rides along.</summary>
    [Fact]
    public void ACarrierWinchesADeadVehicleUpAndDrivesOffWithIt()
    {
        VehiclePreset build = new(5);
        // The bed is exchanged in the preset, since the truck is built from that.
        build.Remove(DefaultAttachmentData.AttachmentCategories.Beds, 0);
        build.Fit(DefaultAttachmentData.AttachmentCategories.Beds, 2);
        VehicleInfo truck = Spawn(build);
        truck.myBody!.Kinematic = true;
        List<AuxControl> controls = truck.RefreshAuxControls();
        // Puts the bed's controls at their far end at once, so that it is down before the winch
        // starts to pull.
        foreach (AuxControl control in controls)
            control.SetPercentage(1);
        GameObject dead = Resources.Load<GameObject>("Towables/Runabout")!.Copy();
        dead.SetPose(new Vector3(100, 0.05f, 88), Quaternion.Identity);
        dead.Active = true;
        VehicleOptimization towable = dead.Get<VehicleOptimization>()!;
        Frames(120);
        Assert.InRange(dead.Position.Y, -0.05f, 0.05f);
        Winch winch = truck.Ropes.GetWinch(true)!;
        winch.ConnectWinch(dead, dead.TransformPoint(new Vector3(0, 0.45f, 1.75f)));
        Frames(2);
        winch.winchSpeed = 1;
        Frames(900);
        Assert.InRange(dead.Position.Y, 0.5f, 1.2f);
        // While the winch still pulls, the load must stay free to move. It is joined to the truck
        // only after the winch has stopped.
        Assert.False(towable.isSlavedToAnotherVehicle);
        winch.winchSpeed = 0;
        Frames(120);
        Assert.True(towable.isSlavedToAnotherVehicle);
        Assert.Equal(dead, truck.drivetrain!.enslavedTransform);

        // The bed comes up and forward, and then the truck drives off.
        GameObject deck = controls[0].transformToMove!;
        // The load's place is noted in the deck's space, so it should stay the same while the deck
        // moves and the truck drives.
        Vector3 place = deck.InverseTransformPoint(dead.Position);
        // The controls are run back in reverse order, one after the other, and the input is set to
        // 0 after each so that it does not go on running.
        foreach (AuxControl control in (AuxControl[])[controls[1], controls[0]])
        {
            control.HandleInput(-1);
            Frames(480);
            control.HandleInput(0);
        }
        Assert.InRange(deck.Up.Y, 0.999f, 1.001f);
        Assert.InRange(
            Vector3.Distance(place, deck.InverseTransformPoint(dead.Position)),
            0,
            0.15f
        );
        truck.drivetrain.AllowParking(false);
        truck.myBody.Kinematic = false;
        truck.myBody.Velocity = new Vector3(0, 0, 5);
        Frames(30);
        // From z = 100 at 5 m/s, the truck must get away with its load on: held fast by it, it
        // would not reach 101.
        Assert.InRange(truck.Position.Z, 101, 104);
        Assert.InRange(Vector3.Distance(place, deck.InverseTransformPoint(dead.Position)), 0, 0.2f);

        // Letting go of the rope must also undo the joint that held the load on the bed.
        winch.Disconnect();
        Frames(30);
        Assert.False(towable.hasSlaveJoint);
    }
}
