/*
 * Drives the vehicle of the base class through starts, turns, slides, mud, ice, water and
 * obstacles, and measures what its body and wheels do. A test sets the controls with Drive, which
 * stay as they are until the next call, lets frames or physics steps run, and compares speed,
 * direction or position with a range. The ranges are wide enough for small changes of tuning and
 * narrow enough to tell the behaviour from its opposite. Tests of the ground change the material
 * of the existing ground or lay colliders over it. A negative speed means driving backwards.
 */
namespace Vostrane.Tests;

public sealed class DrivingTests : VehicleTest
{
    [Fact]
    public void StandsStillThenGoesTurnsAndStops()
    {
        Vector3 place = Body.Position;
        Frames(300);
        // Creeping on the tyres would add up over 300 frames, so 2 mm is the most it may move.
        Assert.InRange(Vector3.Distance(place, Body.Position), 0, 0.002f);

        Drive(throttle: 1);
        Frames(240);
        Assert.InRange(Speed, 8, 30);
        Drive(throttle: 0.3f, steer: 1);
        Frames(60);
        Assert.InRange(Angles.Difference(0, Vehicle.EulerAngles.Y), 10, 120);
        Drive(brake: 1);
        // No frame has run since the brake was set, so this is still the speed before it takes
        // hold.
        float fastest = Speed;
        Frames(60);
        Assert.True(Speed < fastest - 4, $"{fastest} m/s became {Speed}");
    }

    [Fact]
    public void AHeldBrakeStopsAndRestsBeforeItReverses()
    {
        Drive(throttle: 1);
        Frames(120);
        Drive(brake: 1);
        // Counts the frames to a standstill, which must take neither too few, as if it had hit
        // something, nor too many.
        int frames = 0;
        for (; Speed > 0.1f; frames++)
            Frames(1);
        Assert.InRange(frames, 10, 300);
        // The pedal is still held. Shortly after the stop the vehicle has to rest; only if the
        // pedal stays down for longer does it reverse.
        Frames(18);
        Assert.InRange(Speed, -0.1f, 0.1f);
        Frames(120);
        Assert.True(Speed < -1, $"{Speed}");
        // Pressed anew at a standstill, the pedal reverses at once.
        Drive(handbrake: 1);
        Frames(120);
        // The handbrake has ended the reversing, so this press begins at a standstill and 40
        // frames are enough.
        Drive(brake: 1);
        Frames(40);
        Assert.True(Speed < -0.2f, $"{Speed}");
    }

    /// <summary>
    /// A stock of five that only counts down, so a test can see exactly when a bottle is taken.
    /// </summary>
    sealed class Bottles : INitrousBottles
    {
        public int Left { get; private set; } = 5;

        public void Use(int bottles) => Left -= bottles;
    }

    [Fact]
    public void OnePressOpensOneBottleOfNitrousButNotAgainstAWall()
    {
        Bottles bottles = new();
        PlayerVehicle.Nitrous = bottles;
        MobileCarController driver = Vehicle.Get<MobileCarController>()!;
        // Its face is 4.5 ahead of the vehicle's origin, and the 120 frames of throttle press the
        // vehicle against it before nitrous is tried.
        GameObject wall = new("Wall") { Position = Vehicle.Position + 5 * Vehicle.Forward };
        wall.Add<BoxCollider>().Size = new Vector3(20, 6, 1);
        Drive(throttle: 1);
        Frames(120);
        // Against the wall it shuts off early, the bottle is kept and the reason is given.
        Assert.InRange(Push(), 30, 90);
        Assert.Equal(5, bottles.Left);
        Assert.Equal(NitrousRefusal.Blocked, driver.Nitrous.TakeRefusal());

        GameObject.Destroy(wall);
        Frames(30);
        for (int left = 4; left >= 0; left--)
        {
            // A whole bottle lasts about 180 frames, and one press uses up one, even though it is
            // held throughout.
            Assert.InRange(Push(), 170, 190);
            Assert.Equal(left, bottles.Left);
            Assert.Equal(NitrousRefusal.None, driver.Nitrous.TakeRefusal());
        }
        Assert.Equal(0, Push());
        Assert.Equal(NitrousRefusal.Empty, driver.Nitrous.TakeRefusal());
        // Taking the refusal clears it, so a message for the player would appear once.
        Assert.Equal(NitrousRefusal.None, driver.Nitrous.TakeRefusal());

        // Presses, counts the frames until the nitrous goes out by itself, and releases. The first
        // frame only lets the press take effect and isn't counted. The frame after the release
        // makes the next call a new press. 600 is a limit for nitrous that wouldn't end.
        int Push()
        {
            driver.TouchNitrous(1);
            Frames(1);
            int frames = 0;
            for (; driver.Nitrous.IsOn && frames < 600; frames++)
                Frames(1);
            driver.TouchNitrous(0);
            Frames(1);
            return frames;
        }
    }

    [Fact]
    public void AHeldKeyTurnsTheWheelsFurtherOnlyToItsOwnSide()
    {
        MobileCarController driver = Vehicle.Get<MobileCarController>()!;
        // Set by hand, and no frames run afterwards, so the steering is worked out for the same
        // speed throughout.
        Vehicle.Get<Drivetrain>()!.velo = 15;
        float fresh = Steer(Keys.SteerLeft, 1);
        // Left is negative. If one call to the left gives -0.2, sixty to the right must give more
        // than 0.25: holding the key turns the wheels further.
        Assert.True(Steer(Keys.SteerRight, 60) > 0.05f - fresh);
        // Back on the left key, the steering starts as on the first press; what the long press to
        // the right built up doesn't carry over.
        Assert.Equal(fresh, Steer(Keys.SteerLeft, 1), 0.01f);

        // Asks the controller directly, once for each frame, and returns the last answer. Nothing
        // asks it between two presses, so the keys follow each other without a pause.
        float Steer(InputAction key, int frames)
        {
            key.Written = 1;
            float steer = 0;
            for (int i = 0; i < frames; i++)
                driver.GetInput(out _, out _, out steer, out _, out _, out _, out _);
            key.Written = 0;
            return steer;
        }
    }

    [Fact]
    public void BehindAResultItStopsAndThenDrivesOn()
    {
        MobileCarController driver = Vehicle.Get<MobileCarController>()!;
        Drive(throttle: 1);
        Frames(180);
        // The throttle stays pressed from here to the end: the menu has to brake against it, and
        // ReleaseBrakes alone has to set the vehicle going again.
        driver.showFailureMenu();
        Frames(60);
        Assert.True(Speed > 1, "slow motion shows how it stops");
        Frames(900);
        Assert.InRange(Speed, -0.1f, 0.1f);
        driver.ReleaseBrakes();
        Frames(120);
        Assert.InRange(Speed, 3, 30);
    }

    [Fact]
    public void AVehicleThatDropsOnItsTailEndsOnItsWheels()
    {
        // A pitch of -50 points the nose up, so the tail lands first.
        Vehicle.EulerAngles = new Vector3(-50, 0, 0);
        Vehicle.Position += new Vector3(0, 2, 0);
        float lowest = 0;
        for (int frame = 0; frame < 180; frame++)
        {
            Frames(1);
            // The Y of the forward axis is the sine of the nose's angle: it starts near 0.77, and
            // the limit of -0.3 is about 17 degrees nose down.
            lowest = MathF.Min(lowest, Vehicle.Forward.Y);
        }
        // The ground stops the falling nose: the tail doesn't rise over it.
        Assert.InRange(lowest, -0.3f, 0);
    }

    [Fact]
    public void DeepUnderWaterTheWheelsLoseTheirGripAndNoMore()
    {
        GameObject lake = new("Lake") { Position = new Vector3(100, 3, 100) };
        // Reaches from -3 to 9 in height, so the whole vehicle is under water.
        BoxCollider water = lake.Add<BoxCollider>();
        (water.Size, water.IsTrigger) = (new Vector3(60, 12, 60), true);
        lake.Add<WaterPhysicsManager>();
        Drive(throttle: 1);
        Frames(60);
        Assert.All(Wheels, wheel => Assert.InRange(wheel.Grip.submersionGripMult, 0, 0.5f));
    }

    /// <summary>
    /// Smooth tyres in high range stay stuck within 0.2; low range or tyres with more grip in mud
    /// each suffice to get away.
    /// </summary>
    [Theory]
    [InlineData(0.7f, false, 0, 0.2f)]
    [InlineData(0.7f, true, 2, 50)]
    [InlineData(1.3f, false, 2, 50)]
    public void DeepMudHoldsSmoothTyresButInLowRange(
        float lugs,
        bool isLow,
        float least,
        float most
    )
    {
        PhysicsMaterial mud = GroundKinds.Material(CarDynamics.SurfaceType.mud);
        GameObject.FindByName("Ground")!.Get<BoxCollider>()!.Material = mud;
        GameObject hollow = new("Hollow") { Position = new Vector3(100, 0.1f, 100) };
        // The volume reaches from -0.1 to 0.3, which leaves mud 0.3 deep above the ground.
        BoxCollider deep = hollow.Add<BoxCollider>();
        (deep.Size, deep.IsTrigger) = (new Vector3(60, 0.4f, 60), true);
        hollow.Add<WaterPhysicsManager>().isMud = true;
        foreach (Wheel wheel in Wheels)
            wheel.tireRef!.myFrictions.mudGripMult = lugs;
        Vehicle.Get<MobileCarController>()!.ToggleRange(isLow);
        Frames(60);
        // Taken after the vehicle has settled in the mud, so that sinking doesn't count as
        // progress.
        Vector3 place = Body.Position;
        Drive(throttle: 1);
        Frames(240);
        Assert.InRange(Vector3.Distance(place, Body.Position), least, most);
    }

    [Fact]
    public void TractionControlHoldsSpinningWheelsBack()
    {
        PhysicsMaterial ice = GroundKinds.Material(CarDynamics.SurfaceType.ice);
        GameObject.FindByName("Ground")!.Get<BoxCollider>()!.Material = ice;
        MobileCarController driver = Vehicle.Get<MobileCarController>()!;
        // Sets the threshold and the lowest speed for both measurements, so that the second
        // differs from the first only in TCS being on.
        driver.HelpBy(driver.Aids with { TCS = false, TCSThreshold = 0, TCSMinVelocity = 5 });
        Drive(throttle: 1);
        Frames(240);
        float free = Spin();
        driver.HelpBy(driver.Aids with { TCS = true });
        Frames(120);
        Assert.InRange(Spin(), -1, free / 2);

        // The slip of a wheel that spins under power is negative, so the sign is turned and the
        // worst wheel counts: slips of -0.8 and -0.2 give 0.8.
        float Spin() => Wheels.Max(static w => -w.newContavo.forwardFriction.slip);
    }

    /// <summary>Wheels that spin hold nothing sideways: on loose ground, 600 hp would slide straight on, nose first or not.</summary>
    [Fact]
    public void AStrongTruckTurnsInWithAFootOnTheFloor()
    {
        PhysicsMaterial gravel = GroundKinds.Material(CarDynamics.SurfaceType.offroad);
        GameObject.FindByName("Ground")!.Get<BoxCollider>()!.Material = gravel;
        DrivingAssistanceManager.ApplyTo(Vehicle.Get<MobileCarController>()!);
        CarEngine engine = Vehicle.Get<Drivetrain>()!.Engine;
        // Far stronger than needed for loose ground, so the throttle alone could make the wheels
        // spin through the bend.
        engine.Fit(engine.Spec with { maxPower = 700, maxTorque = 1100 });
        Drive(throttle: 1);
        while (Speed < 12)
            Frames(1);
        float before = Vehicle.EulerAngles.Y;
        Drive(throttle: 1, steer: 0.4f);
        Frames(90);
        // The direction of travel as an angle like the heading: 0 along +Z, 90 along +X. It shows
        // where the truck goes, whatever way its nose points.
        float way = Angles.ToDegrees * MathF.Atan2(Body.Velocity.X, Body.Velocity.Z);
        Assert.InRange(Angles.Difference(before, way), 16, 40);
        // The nose may lead the path by up to 12 degrees. Below 0 it would be pushed outwards,
        // above 12 it would be sliding round.
        Assert.InRange(Angles.Difference(way, Vehicle.EulerAngles.Y), 0, 12);
    }

    [Fact]
    public void ARealisticAutomaticStaysInDriveAfterARestart()
    {
        PlayerVehicle.ChooseShifting(GarageManager.ShiftingType.RealisticAuto);
        MobileCarController driver = Vehicle.Get<MobileCarController>()!;
        driver.RelayTargetAutoGear((int)Gearbox.AutoGears.D);
        Drive(throttle: 1);
        Frames(180);
        Assert.True(Speed > 3);
        driver.RestartCar();
        // Lets go of the controls while the restart runs its course. Drive isn't selected again
        // after it, so the vehicle only moves if the gear was kept.
        Drive();
        Frames(360);
        Drive(throttle: 1);
        Frames(180);
        Assert.True(Speed > 3);
    }

    [Fact]
    public void HandlingHelpRestsWhileAVehicleIsSetUpright()
    {
        Preferences.SetInt("arcaderOn", 1);
        Arcader help = Vehicle.GetOrAdd<Arcader>();
        help.Switch(true);
        // The settling from the vehicle's arrival has to be over.
        Frames(360);
        // The help has to be off as soon as the call returns and to come back by itself within 30
        // frames.
        Vehicle.Get<MobileCarController>()!.ResetCar();
        Assert.False(help.arcaderEnabled);
        Frames(30);
        Assert.True(help.arcaderEnabled);
        // Preferences outlast this test, so the value is put back for those that follow.
        Preferences.SetInt("arcaderOn", 0);
    }

    /// <summary>
    /// The row without help shows that the manoeuvre does throw the vehicle into a slide; otherwise
    /// a small angle with help would prove little.
    /// </summary>
    [Theory]
    [InlineData(false, 45, 90)]
    [InlineData(true, 12, 35)]
    public void HandlingHelpCatchesASlide(bool on, float least, float most)
    {
        PlayerVehicle.SetArcader(on);
        Drive(throttle: 1);
        for (int i = 0; i < 3000 && Speed < 26; i++)
            Frames(1);
        float worst = 0;
        for (int i = 0; i < 180; i++)
        {
            // For 40 frames the handbrake and full lock break the tail loose, then the wheels are
            // set straight at half throttle and the slide is left to the help, or to nothing.
            bool pulls = i < 40;
            Drive(pulls ? 0 : 0.5f, steer: pulls ? 1 : 0, handbrake: pulls ? 1 : 0);
            Frames(1);
            float way = Angles.ToDegrees * MathF.Atan2(Body.Velocity.X, Body.Velocity.Z);
            // The angle between where the nose points and where the vehicle goes; the largest one
            // decides.
            worst = MathF.Max(worst, MathF.Abs(Angles.Difference(way, Vehicle.EulerAngles.Y)));
        }
        Assert.InRange(worst, least, most);
    }

    [Fact]
    public void LockedDifferentialsTurnTheWheelsThatHold()
    {
        // The left wheels stand on ice.
        BoxCollider ice = new GameObject("Ice")
        {
            Position = new Vector3(90, 0.01f, 150),
        }.Add<BoxCollider>();
        (ice.Centre, ice.Size) = (new Vector3(0, -0.5f, 0), new Vector3(20, 1, 200));
        // The sheet covers X from 80 to 100, up to the middle of the vehicle, and its top is 1 cm
        // above the ground, so the left wheels touch ice and the right ones the ground.
        ice.Material = GroundKinds.Material(CarDynamics.SurfaceType.ice);
        Frames(30);
        Drivetrain drivetrain = Vehicle.Get<Drivetrain>()!;
        drivetrain.Differentials.LockBy(0);
        // Arguments are worked out from left to right, so the open run comes first. If the locked
        // one reaches 4 m/s, the open one may reach 3.
        Assert.InRange(Pull(false), 0, 0.75f * Pull(true));

        float Pull(bool locked)
        {
            drivetrain.Differentials.Lock(locked);
            Body.Velocity = Vector3.Zero;
            Drive(throttle: 1);
            Frames(75);
            float reached = Speed;
            // Brings the vehicle to rest again, so that the second run starts under the same
            // conditions.
            Drive(handbrake: 1);
            Frames(120);
            return reached;
        }
    }

    [Fact]
    public void AWheelInTheAirBrakesToAStopButNotBackwards()
    {
        // Without gravity and lifted by 5, the vehicle hangs in the air. With drivetrain and
        // driver switched off, nothing but the test sets the brake or turns the wheel.
        Body.UseGravity = false;
        Body.Position += new Vector3(0, 5, 0);
        Vehicle.Get<Drivetrain>()!.Enabled = false;
        PlayerVehicle.Driver!.Enabled = false;
        Steps(3);
        Contavo solver = Wheels[2].newContavo;
        Assert.False(solver.isGrounded);
        Assert.Equal(0, solver.load);
        solver.wheel.angularVelocity = 20;
        Wheels[2].brake = 1;
        for (int i = 0; i < 60; i++)
        {
            Steps(1);
            // Checked after each step, because a brake that overshoots would turn the wheel
            // backwards for a moment and might still end near 0.
            Assert.InRange(solver.wheel.angularVelocity, -0.001f, 20);
        }
        Assert.InRange(solver.wheel.angularVelocity, 0, 0.01f);
    }

    [Fact]
    public void AKerbAheadOfTheTyreLiftsTheWheel()
    {
        Contavo solver = Wheels[0].newContavo;
        float low = solver.wheel.worldPosition.Y;
        float radius = solver.wheel.radius;
        // It ends just before the wheel's middle, so that a ray straight down would miss it.
        BoxCollider kerb = new GameObject("Kerb")
        {
            Position = solver.wheel.worldPosition + new Vector3(0, -radius, 0.15f + 0.25f),
        }.Add<BoxCollider>();
        // The kerb begins 0.15 ahead of the wheel's middle. Its centre is level with the bottom of
        // the tyre, so 0.1 of its height of 0.2 stands out.
        kerb.Size = new Vector3(1, 0.2f, 0.5f);
        // The vehicle has no time to rise or to roll back from it.
        Steps(1);
        // The tyre's circle through the kerb's edge.
        float edge = 0.1f + MathF.Sqrt(radius * radius - 0.15f * 0.15f) - radius;
        // The tyre meets the edge with its curve, so it rises less than the kerb is high: with a
        // radius of 0.4 the lift is 0.1 + 0.371 - 0.4, about 0.07.
        Assert.InRange(solver.wheel.worldPosition.Y - low, edge - 0.02f, edge + 0.02f);
    }

    [Theory]
    [InlineData("Bridge", 1.2f, 3.9f)]
    [InlineData("Bridge", 1.2f, -3.9f)]
    [InlineData("LogBridge", 1, 3.3f)]
    [InlineData("BeckBridge", 1, 3.9f)]
    [InlineData("Abutment", 1, -3.9f)]
    public void WhoMeetsABridgesEndBesideTheRoadGoesOn(string bridge, float size, float aside)
    {
        // 50 km/h in m/s, about 13.9.
        const float fast = 50 / 3.6f;
        GameObject there = ModelTemplates
            .LoadOrStandIn("Props/" + bridge)
            .Copy(new Vector3(100, 0, 160), Angles.ToRotation(0, 180, 0));
        there.LocalScale = new Vector3(size);
        // Moved sideways to meet the end of the bridge instead of its roadway, and 20 forward to
        // shorten the approach.
        Vehicle.SetPose(Vehicle.Position + new Vector3(aside, 0, 20), Vehicle.Rotation);
        Body.Velocity = new Vector3(0, 0, fast);
        Drive(throttle: 0.6f);
        float slowest = fast;
        for (int i = 0; i < 300 && Vehicle.Position.Z < 160; i++)
        {
            Frames(1);
            slowest = MathF.Min(slowest, Speed);
        }
        // Scraping past is allowed, stopping isn't: it has to pass the middle of the prop within
        // 300 frames, stay above 4 m/s, and tilt by no more than about 45 degrees.
        Assert.True(
            Vehicle.Position.Z >= 160 && slowest > 4 && Vehicle.Up.Y > 0.7f,
            $"At {Vehicle.Position}, {slowest} m/s at the slowest"
        );
    }

    [Fact]
    public void AValueThatIsNoNumberStopsNothing()
    {
        // NaN spreads through each sum it enters, so a single wheel could spoil the body and the
        // other wheels within a few steps.
        Wheels[1].Spin(float.NaN);
        Vehicle.Get<Drivetrain>()!.Engine.TurnAt(float.PositiveInfinity, 100);
        Frames(120);
        Assert.All(Wheels, wheel => Assert.True(float.IsFinite(wheel.angularVelocity)));
        Assert.True(Maths.IsFinite(Body.Position));
        Drive(throttle: 1);
        Frames(180);
        Assert.InRange(Speed, 3, 30);
    }

    [Fact]
    public void WaterTakesHoldAndLetsGo()
    {
        GameObject pool = new("Water")
        {
            Layer = Layers.Water,
            Position = Vehicle.Position with { Y = 0.9f },
        };
        // The centre is 0.75 below the object and the box is 1.5 high, so its surface lies exactly
        // at the object's height of 0.9, the level expected below.
        BoxCollider box = pool.Add<BoxCollider>();
        (box.IsTrigger, box.Size, box.Centre) = (
            true,
            new Vector3(20, 1.5f, 20),
            new Vector3(0, -0.75f, 0)
        );
        pool.Add<WaterPhysicsManager>();
        Steps(60);
        Drivetrain drive = Vehicle.Get<Drivetrain>()!;
        Assert.InRange(drive.submersion, 0.1f, 0.9f);
        Assert.Equal(0.9f, drive.waterLevel);
        Assert.All(Wheels, static w => Assert.True(w.Grip.submersionGripMult < 0.9f));

        // A surface that slopes has no height that foam could lie on.
        pool.LocalEulerAngles = new Vector3(2, 0, 0);
        Steps(2);
        // -1000 is the level that stands for no water. A slope of 2 degrees is enough to give up
        // the submersion as well.
        Assert.Equal((0, -1000), (drive.submersion, drive.waterLevel));
        pool.LocalEulerAngles = default;
        Steps(2);
        Assert.True(drive.submersion > 0.1f);

        // The pool reaches only 10 to each side, so this is well outside. Submersion and grip must
        // return to exactly 0 and 1, with nothing left over.
        Vehicle.Position += new Vector3(50, 0, 0);
        Steps(60);
        Assert.Equal(0, drive.submersion);
        Assert.All(Wheels, static w => Assert.Equal(1, w.Grip.submersionGripMult));
    }
}
