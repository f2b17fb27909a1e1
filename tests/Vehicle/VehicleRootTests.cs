/*
 * Checks the behaviour of a whole vehicle: dirt on rivals, ownership in a room, syncing of wheel
 * health, capping of jolts, crates, exhaust, driver, project stages and camera distance. The tests
 * share no state of their own; each spawns its vehicle and then either calls a method on it
 * directly or changes something and lets frames pass. Those that need a moving vehicle first
 * release it from parking and kinematic mode.
 */
namespace Vostrane.Tests;

public class VehicleRootTests : AssemblyTest
{
    [Fact]
    public void RivalsComeAsDirtyAsChanceWills()
    {
        // Four equal builds, because chance may leave a single one close to the 0.5 it started
        // with. One that differs by more than 0.01 is enough.
        VehiclePreset[] builds = [new(11), new(11), new(11), new(11)];
        foreach (VehiclePreset build in builds)
        {
            build.dirtiness = 0.5f;
            VehicleFactory.Create(
                build,
                new Vector3(100, 0, 100),
                0,
                static vehicle => vehicle.aiCar = true
            );
            Frames(2);
        }
        Assert.Contains(builds, static build => MathF.Abs(build.dirtiness - 0.5f) > 0.01f);
    }

    /// <summary>A vehicle that is towed changes hands, but stays its driver's.</summary>
    [Theory]
    [InlineData(3, 3, true, true, true)]
    [InlineData(3, 5, true, false, false)]
    [InlineData(5, 5, false, false, false)]
    public void ARoomTellsWhoseVehicleItIs(
        int owner,
        int creator,
        bool simulatedHere,
        bool mine,
        bool joins
    )
    {
        // The player here is actor 3. With owner 3 and creator 5 the vehicle is simulated here but
        // is not his, as when he tows someone else's.
        MultiplayerManager room = EnterRoom();
        (room.myActor, room.Naming.myName) = (3, "Jo");
        List<string> calls = [];
        VehicleInfo vehicle = VehicleFactory.Create(
            new VehiclePreset(11),
            new Vector3(100, 0, 100),
            0,
            vehicle =>
            {
                NetworkView view = vehicle.networkView = vehicle.Object.GetOrAdd<NetworkView>();
                (view.viewId, view.owner, view.creator) = (7, owner, creator);
                // Turns a call into one line of text, such as "RequestMuteList Others 3", so that
                // the expected calls can be compared as plain strings.
                view.Called += (call, to, values) =>
                    calls.Add($"{call} {to} {string.Join('|', values)}");
            }
        );
        Frames(60);
        Assert.Equal(simulatedHere, vehicle.MySim());
        Assert.Equal(!simulatedHere, vehicle.NotMyCar());
        Assert.Equal((mine, mine), (vehicle.MyCarMp(), vehicle.MyCarMpOnlineOnly()));
        vehicle.myName = "Kim";
        // The tag follows who simulates the vehicle, not whose it is: a towed one with owner 3 and
        // creator 5 shows none.
        Assert.Equal(!simulatedHere, vehicle.NameTag!.IsActiveAndEnabled);
        Assert.StartsWith("Kim", vehicle.NameTag.text!.Content);
        // Only the vehicle that is the player's own announces him, with these two calls in this
        // order. Preset refreshes are filtered out because they do not bear on joining.
        Assert.Equal(
            joins
                ?
                [
                    "ReceiveChat All <color=yellow>INFO|Jo has joined the game</color>|-1",
                    "RequestMuteList Others 3",
                ]
                : [],
            calls.Where(static call => !call.StartsWith("ReceivePresetRefresh"))
        );
    }

    [Fact]
    public void ACopyOfASoundTruckIsSound()
    {
        VehiclePreset build = new((int)DefaultAttachmentData.ReadableVehicleNames.LilTimmy);
        Wheel[] own = Spawn(build).drivetrain!.axles!.allWheels;
        VehicleInfo copy = Spawn(build, new Vector3(110, 0, 100));
        // An empty stream collects what the first drivetrain writes; a second one built from those
        // values hands them to the copy in the same order.
        RoomStream state = new();
        own[0].drivetrain!.Serialize(state);
        copy.drivetrain!.Serialize(new RoomStream(state.Values));
        Wheel same = copy.drivetrain.axles!.allWheels[0];
        // Guards the comparison below, which two wheels with no health at all would pass as well.
        Assert.True(own[0].Health.springHealth > 1);
        Assert.Equal(
            (
                own[0].Health.springHealth,
                own[0].Health.damperHealth,
                own[0].Health.steeringHealth,
                own[0].Health.hubHealth
            ),
            (
                same.Health.springHealth,
                same.Health.damperHealth,
                same.Health.steeringHealth,
                same.Health.hubHealth
            )
        );
    }

    [Fact]
    public void OnlyJoltsThatNoGroundCanGiveAreCapped()
    {
        VehicleInfo vehicle = Spawn(new VehiclePreset(11));
        RigidBody body = vehicle.myBody!;

        // From 1 to 9 is a jolt: the vertical speed goes back to the earlier 1, and the sideways
        // speed drops from 10 to 9.5. From 1 to 1.7 is left alone.
        Assert.Equal(new Vector3(9.5f, 1, 0), Capped(1, new Vector3(10, 9, 0)));
        Assert.Equal(new Vector3(10, 1.7f, 0), Capped(1, new Vector3(10, 1.7f, 0)));
        // Turning is damped harder the bigger the jolt from rest: 0.75 is cut to 0.27, and 1.05 to
        // nothing.
        Assert.Equal(0.27f, Turned(0.75f), 3);
        Assert.Equal(0, Turned(1.05f), 3);

        // Put somewhere by hand, it may do anything for 50 steps.
        vehicle.ignoreCapper = true;
        vehicle.Object.Position += new Vector3(0, 20, 0);
        body.Velocity = new Vector3(0, 12, 0);
        Steps(1);
        // Just one step's worth of slowing is allowed. With the cap at work, a leap to 12 would
        // have been taken back.
        Assert.InRange(body.Velocity.Y, 11, 12);
        Steps(50);
        // The exemption has to end by itself, as nothing here resets it.
        Assert.False(vehicle.ignoreCapper);

        Vector3 Capped(float before, Vector3 velocity)
        {
            (vehicle.previousYVelo, body.Velocity) = (before, velocity);
            vehicle.CapVerticalVelo();
            return body.Velocity;
        }

        float Turned(float speed)
        {
            vehicle.previousAngularVelo = Vector3.Zero;
            body.AngularVelocity = new Vector3(0, speed, 0);
            vehicle.CapAngularVelo();
            return body.AngularVelocity.Y;
        }
    }

    [Fact]
    public void CratesOpenOneAtATimeAndNotInWater()
    {
        VehicleInfo vehicle = Spawn(new VehiclePreset(11));
        // The crates stand side by side across the car's way at x = 99.3, 100 and 100.7. Each is
        // 0.6 wide, so the car meets them together.
        Crate sunk = Place(-1);
        // The water is only 0.2 wide and centred on the first crate, from 99.2 to 99.4, so it does
        // not reach the next one, which begins at 99.7.
        GameObject puddle = new("Puddle") { Position = sunk.Position };
        BoxCollider water = puddle.Add<BoxCollider>();
        (water.Size, water.IsTrigger) = (new Vector3(0.2f), true);
        puddle.Add<WaterPhysicsManager>();
        Crate first = Place(0);
        Crate second = Place(1);
        vehicle.drivetrain!.AllowParking(false);
        vehicle.myBody!.Kinematic = false;
        vehicle.myBody.Velocity = new Vector3(0, 0, 6);
        Frames(40);
        // An opened crate is destroyed and then compares equal to null, although the variable
        // still refers to it.
        Assert.True(sunk != null);
        Assert.Single((Crate[])[first, second], crate => crate != null);

        static Crate Place(float x)
        {
            GameObject crate = new("Crate")
            {
                Tag = "Crate",
                Position = new Vector3(100 + 0.7f * x, 0.9f, 104),
            };
            crate.Add<BoxCollider>().Size = new Vector3(0.6f);
            return crate.Add<Crate>();
        }
    }

    [Fact]
    public void AnExhaustUnderWaterBubblesAllTheTime()
    {
        VehicleInfo vehicle = Spawn(new VehiclePreset(11));
        // The pond reaches from y = -1 to 3, so the exhaust is well under water until the vehicle
        // is lifted by 20.
        GameObject pond = new("Pond") { Position = new Vector3(100, 1, 100) };
        BoxCollider water = pond.Add<BoxCollider>();
        (water.Size, water.IsTrigger) = (new Vector3(20, 4, 20), true);
        pond.Add<WaterPhysicsManager>();
        ParticleSystem gas = vehicle.Object.Find("ExhaustOutlet/Smoke")!.Get<ParticleSystem>()!;
        Frames(2);
        // Looks at 60 frames in a row, since a material that flickers between bubbles and smoke
        // could pass a single look.
        for (int frame = 0; frame < 60; frame++)
        {
            Frames(1);
            Assert.Same(GroundEffects.Look("ring"), gas.Material);
        }
        vehicle.Object.Position += new Vector3(0, 20, 0);
        Frames(3);
        Assert.Same(GroundEffects.Look("smoke"), gas.Material);
    }

    [Fact]
    public void ADriverKeepsHisHandsOnTheWheel()
    {
        VehicleInfo vehicle = Spawn(new VehiclePreset(11));
        GameObject torso = vehicle.Object.Find("Driver Rig/Driver Figure/Torso")!;
        GameObject wheel = vehicle.Object.Find("SteeringWheel")!;
        // Half the mesh's width in the wheel's own space, the same space in which the grip is
        // measured below.
        float rim = wheel.Get<MeshRenderer>()!.LocalBounds.Size.X / 2;
        foreach (float steering in (float[])[0, -1, 0.6f])
        {
            CarController driver = vehicle.drivetrain!.carController!;
            // Without smoothing, the steering can take full effect in the one frame that passes
            // before the hands are checked.
            driver.SmoothPedals(false);
            driver.PressPedals(0, 0, steering, 0);
            Frames(1);
            foreach (string arm in (string[])["ForearmL", "ForearmR"])
            {
                Vector3 hand = torso.Find(arm)!.TransformPoint(new Vector3(0, 0, 0.255f));
                Vector3 grip = wheel.InverseTransformPoint(hand);
                // No depth along the wheel's axis and a distance from its centre equal to the
                // radius: together these put the hand on the rim, at whatever angle.
                Assert.Equal(0, grip.Z, 0.03f);
                Assert.Equal(rim, grip.Length(), 0.03f);
            }
        }
        vehicle.EnableDriver(false);
        Assert.False(torso.ActiveInHierarchy);
    }

    [Fact]
    public void AProjectLacksWhatComesLater()
    {
        VehicleInfo vehicle = Spawn(new VehiclePreset(11));
        vehicle.SetProjectStage(5);
        Assert.True(Shows("Hoods") && Shows("FrontAttachments"));
        Assert.False(Shows("Headlights") || Shows("FenderFlares"));

        bool Shows(string holder) => vehicle.Object.Find($"VisualAttachments/{holder}")!.Active;
    }

    [Fact]
    public void TheCameraStandsBackForALongBedAndReturns()
    {
        VehicleInfo vehicle = Spawn(new VehiclePreset(11));
        (float distance, Vector3 rear) = Seen();
        // The bed is extended by 1, yet the camera must move back by 1.35. Changing these fields
        // does nothing to the camera until UpdateRearBound is called.
        vehicle.Size.rearExtensionDistance = 1;
        vehicle.Size.rearDistanceExtended = true;
        vehicle.Size.UpdateRearBound();
        Assert.Equal((distance + 1.35f, rear - new Vector3(0, 0, 1.35f)), Seen());
        // Clearing the flag is enough, even though the distance is still 1. The exact return shows
        // that the bound must be worked out from a fixed base, not added to its last value.
        vehicle.Size.rearDistanceExtended = false;
        vehicle.Size.UpdateRearBound();
        Assert.Equal((distance, rear), Seen());

        (float, Vector3) Seen() =>
            (vehicle.carDynamics!.camDistance, vehicle.Size.RearCameraBound!.LocalPosition);
    }
}
