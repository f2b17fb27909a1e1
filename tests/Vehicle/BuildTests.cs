/*
 * Spawns vehicles from a build and checks what becomes of it: stance, parts, engine figures,
 * wheels and workshop stats. The build stays shared with the vehicle made from it, so a test
 * changes it in place, calls Refresh on the upgrader, lets frames run where something has to
 * settle, and then reads the vehicle. Spawn returns a finished vehicle at rest; tests that must
 * step in earlier call VehicleFactory.Create themselves and wait until spawning ends. World
 * positions in the checks rely on the vehicle standing at (100, 0, 100) with heading 0, on ground
 * whose top is at height 0.
 */
using static Vostrane.Game.DefaultAttachmentData;

namespace Vostrane.Tests;

public class BuildTests : AssemblyTest
{
    /// <summary>
    /// Range takes a start and a count, so these are the models 0 to 30. A model added after them
    /// is only tested once the count grows, here and in the test of the figures below.
    /// </summary>
    public static TheoryData<int> Models => [.. Enumerable.Range(0, 31)];

    /// <summary>
    /// Spawn has already let the vehicle settle, so what still moves or leans here does so for
    /// good. An upward axis with Y above 0.99 allows a tilt of about 8 degrees.
    /// </summary>
    [Theory]
    [MemberData(nameof(Models))]
    public void EveryModelStandsOnItsWheels(int model)
    {
        VehicleInfo vehicle = Spawn(new VehiclePreset(model));
        Assert.True(vehicle.carDynamics!.EveryWheelOnGround());
        Assert.True(vehicle.velocityMagnitude < 0.05f, $"{vehicle.velocityMagnitude} m/s");
        Assert.True(vehicle.Object.Up.Y > 0.99f);
        // A tyre that doesn't hang under a Wheel, such as a spare, isn't counted. The totals are
        // compared, not the wheels one by one.
        Assert.Equal(
            vehicle.axles!.allWheels.Length,
            vehicle
                .Object.GetAllInChildren<TireReference>()
                .Count(t => t.GetInParents<Wheel>() != null)
        );
        // A body whose solid shape ends above its frame would have its weight lifted, and topple.
        CarUpgrader upgrader = vehicle.carUpgrader!;
        Assert.True(vehicle.vCom.centerOfMass.Y <= upgrader.defaultComHeight + 0.001f);
    }

    /// <summary>
    /// Reads the setup texts directly and spawns nothing. Two models may share a weight or a power,
    /// but not both: the two lines are joined into one string for each model, and 31 different
    /// strings must remain.
    /// </summary>
    [Fact]
    public void EachModelDrivesByItsOwnFigures()
    {
        string[] figures =
        [
            .. Enumerable
                .Range(0, 31)
                .Select(model => Resources.Load<TextAsset>($"Vehicles/Setups/{model}")!.Text)
                .Select(text =>
                    string.Join(
                        ' ',
                        text.Split('\n')
                            .Where(l => l.StartsWith("weight=") || l.StartsWith("maxPower="))
                    )
                ),
        ];
        Assert.Equal(31, figures.Distinct().Count());
    }

    /// <summary>On leaves, coils and arms alike the body rests as high as its model was drawn.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(7)]
    [InlineData(11)]
    [InlineData(16)]
    public void BodiesRestWhereTheirModelsStand(int model)
    {
        VehicleInfo vehicle = Spawn(new VehiclePreset(model));
        // The ground is a box 10 high with its centre at -5, so its top is at 0. The origin of a
        // model is drawn at ground level, and the springs have to hold it there to within 2 cm
        // under the body's weight.
        Assert.InRange(vehicle.Object.Position.Y, -0.02f, 0.02f);
    }

    /// <summary>Steps, wings and mud flaps lie on both sides: none may close the space between the wheels.</summary>
    [Theory]
    [InlineData(7)]
    [InlineData(11)]
    [InlineData(17)]
    public void PartsLeaveTheBellyFree(int model)
    {
        VehicleInfo vehicle = Spawn(new VehiclePreset(model));
        // The corners are in world space and fit only a vehicle at Spawn's default place: a box
        // 0.8 wide and 0.6 high around X = 100, reaching 0.7 along the vehicle.
        Bounds belly = new(new Vector3(99.6f, 0, 99.5f), new Vector3(100.4f, 0.6f, 100.2f));
        // The pattern with "or" binds tighter than the && after it, so a collider fails only if
        // its part is of one of the two categories and also reaches into the box. Parts of other
        // categories may lie there.
        foreach (Attachment part in vehicle.Object.GetAllInChildren<Attachment>())
        foreach (Collider collider in part.Object.GetAllInChildren<Collider>())
            Assert.False(
                part.myCategory is AttachmentCategories.FenderFlares or AttachmentCategories.Mid
                    && collider.Bounds.Overlaps(belly),
                $"{part.Name} {collider.Bounds}"
            );
    }

    /// <summary>A build without a level, or with its winch taken off, shows none.</summary>
    [Fact]
    public void TheWinchIsThatOfItsLevel()
    {
        VehiclePreset build = new(11);
        // One vehicle goes through the whole table, so each row also has to clear away what the
        // row before it showed. That is why the removed winch follows a level 10 that was visible,
        // and why the last row returns to level 0.
        VehicleInfo vehicle = Spawn(build);
        foreach (
            (int level, int removed, string shown) in new[]
            {
                (0, 0, ""),
                (1, 0, "Level1"),
                (10, 0, "Level10"),
                (10, 1, ""),
                (4, 0, "Level4"),
                (0, 0, ""),
            }
        )
        {
            // The vehicle holds this same build, so the values written here reach it with the next
            // Refresh.
            build.auxValues[AuxIndex.WinchLevel] = level;
            build.auxValues[AuxIndex.WinchRemoved] = removed;
            vehicle.carUpgrader!.Refresh();
            Frames(6);
            // Joining the names lets a winch that was left behind show up: after level 1 a stale
            // one would give "Level1 Level10" instead of "Level10". The hook isn't named after a
            // level and is left out.
            Assert.Equal(
                shown,
                string.Join(
                    ' ',
                    vehicle
                        .Object.Find("FrontWinch")!
                        .GetAllInChildren<MeshRenderer>()
                        .Select(r => r.Object.Name)
                        .Where(name => name != "Hook")
                )
            );
        }
    }

    [Fact]
    public void SpacersReachFromWheelToWheelOfAPair()
    {
        VehiclePreset build = new(11) { rearDually = true };
        VehicleInfo vehicle = Spawn(build);
        MeshRenderer[] spacers =
        [
            .. vehicle
                .Object.GetAllInChildren<MeshRenderer>()
                .Where(r => r.Object.GetInParents<Wheel>() != null && r.Object.Name == "Spacer"),
        ];
        // One for each side of the rear axle; the single front wheels get none.
        Assert.Equal(2, spacers.Length);
        foreach (MeshRenderer spacer in spacers)
        {
            // The spacer sits two levels below the wheel's mount, and the second wheel of the pair
            // hangs on DuallyParent below that same mount. The vector between the two is the gap
            // that the spacer has to bridge.
            GameObject mount = spacer.Object.Parent!.Parent!;
            Vector3 apart = mount.Find("DuallyParent")!.Position - mount.Position;
            Assert.True(apart.Length() > 0.1f, $"{apart}");
            // Taken to world space, the bounds can be measured along X, because the vehicle stands
            // with heading 0 and its axles lie along that axis.
            Bounds size = spacer.LocalBounds.Transformed(spacer.Object.ToWorld);
            Assert.True(
                Vector3.Distance(size.Centre, mount.Position + apart / 2) < 0.01f,
                $"{size} between {mount.Position} and {mount.Position + apart}"
            );
            // The spacer covers 95% of the distance: for wheels 0.3 apart it must be 0.285 long,
            // give or take 0.02.
            Assert.Equal(0.95f * apart.Length(), size.Size.X, 0.02f);
        }
    }

    /// <summary>
    /// Refresh has to start from the build and not from what the last Refresh left. If it
    /// multiplied a figure that was already raised, the text would differ after the first round;
    /// the second round catches what builds up more slowly.
    /// </summary>
    [Fact]
    public void AnotherRefreshGivesTheSameVehicle()
    {
        VehiclePreset build = new(11)
        {
            engineUpgradeLevel = 5,
            suspensionUpgradeLevel = 4,
            wheelUpgradeLevel = 7,
        };
        VehicleInfo vehicle = Spawn(build);
        string first = Describe(vehicle);
        for (int time = 0; time < 2; time++)
        {
            vehicle.carUpgrader!.Refresh();
            // The description holds wheel positions, which are only comparable once the springs
            // have come to rest again.
            Frames(120);
            Assert.Equal(first, Describe(vehicle));
        }
    }

    [Fact]
    public void ARivalKeepsItsTuning()
    {
        // Created without Spawn because aiCar has to be set in the callback, before the vehicle is
        // finished.
        VehicleInfo rival = VehicleFactory.Create(
            new VehiclePreset(11) { vehicleName = "AI_1" },
            new Vector3(100, 0, 100),
            0,
            vehicle => vehicle.aiCar = true
        );
        while (rival.spawning)
            Frames(1);
        CarUpgrader upgrader = rival.carUpgrader!;
        VehicleSpec first = upgrader.Spec;
        // If a Refresh drew the tuning anew, one round might give the same by chance, but hardly
        // eight in a row. The tuples compare by value, part by part.
        for (int time = 0; time < 8; time++)
        {
            upgrader.Refresh();
            Assert.Equal(
                (first.Front, first.Rear, first.FrontWheel, first.Gearbox),
                (
                    upgrader.Spec.Front,
                    upgrader.Spec.Rear,
                    upgrader.Spec.FrontWheel,
                    upgrader.Spec.Gearbox
                )
            );
        }
    }

    /// <summary>
    /// Writes the engine, the brakes, the wheels and the names of the parts as text, so that two
    /// states can be compared at once and a failure shows the figure that differs. Rounding, such
    /// as F3 for three decimals, hides the small movements of a vehicle at rest. The order of
    /// wheels and parts counts too.
    /// </summary>
    static string Describe(VehicleInfo v)
    {
        Drivetrain d = v.drivetrain!;
        List<string> lines =
        [
            $"{d.Engine.maxPower:F1} {d.Engine.maxTorque:F1} {d.Engine.maxRPM:F0} {d.Gearbox.finalDriveRatio:F3} {d.Engine.engineInertia:F3}",
            $"{v.myBody!.Mass:F1} {v.carUpgrader!.cMCC!.Spec.brakesTime:F3} {v.carUpgrader.cMCC.Spec.steerTime:F3}",
        ];
        foreach (Wheel w in v.axles!.allWheels)
            lines.Add(
                $"{w.Object.LocalPosition:F3} {w.radius:F3} {w.width:F3} {w.suspensionTravel:F3} {w.suspensionRate:F0} {w.axle.Spec.bumpRate:F0} {w.axle.Spec.forwardGripFactor:F3} {w.brakeFrictionTorque:F0}"
            );
        foreach (List<Attachment> parts in v.attachmentManager!.SpawnedAttachments)
            lines.AddRange(parts.Select(part => part.Name));
        return string.Join('\n', lines);
    }

    /// <summary>The workshop shows what a level brings before it is bought.</summary>
    [Theory]
    [InlineData(11, 1)]
    [InlineData(11, 5)]
    [InlineData(5, 7)]
    public void AnEngineLevelBringsThePowerThatIsPromised(int model, int level)
    {
        VehiclePreset build = new(model);
        VehicleInfo vehicle = Spawn(build);
        float stock = vehicle.drivetrain!.Engine.maxPower;
        // The figure is asked for while the build is still at its stock level. Engine power is
        // what it is compared with, so the 0 picks the engine.
        float promised = vehicle.carUpgrader!.With(0, level).Figure;
        // Keeps the promise from being an empty one: level 5 must bring more than 10% over stock,
        // level 7 more than 14%.
        Assert.True(promised > (1 + 0.02f * level) * stock);
        build.engineUpgradeLevel = level;
        vehicle.carUpgrader.Refresh();
        // No frames run in between, so Refresh has to have fitted the engine by the time it
        // returns.
        Assert.Equal(promised, vehicle.drivetrain.Engine.maxPower, 0.1f);
    }

    /// <summary>Who pays for one of the first levels gets about as much as with the one before or after it.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(11)]
    public void EachOfTheFirstEngineLevelsIsFelt(int model)
    {
        CarUpgrader upgrader = Spawn(new VehiclePreset(model)).carUpgrader!;
        // Power at levels 0 to 3, asked of the upgrader without changing the build. Each gain is
        // then measured against level 0, not against the level before it: with 200 at stock, a
        // step must bring between 24 and 100.
        float[] power = [.. Enumerable.Range(0, 4).Select(l => upgrader.With(0, l).Figure)];
        for (int level = 1; level < power.Length; level++)
            Assert.InRange((power[level] - power[level - 1]) / power[0], 0.12f, 0.5f);
    }

    [Fact]
    public void ChangesReachTheWheelsAndTheRoad()
    {
        VehiclePreset build = new(11);
        VehicleInfo vehicle = Spawn(build);
        // Height and power are noted before the build changes, as the same vehicle is measured
        // again afterwards.
        float height = vehicle.Position.Y;
        float power = vehicle.drivetrain!.Engine.maxPower;
        build.engineUpgradeLevel = 4;
        build.frontSuspensionType = build.rearSuspensionType =
            SuspensionTypes.CompSolidAxleCoiloverHD;
        // The first wheel setting is the tyre's diameter in inches: 38 * 0.0254 / 2 gives the
        // radius of 0.4826 m that is expected below.
        build.frontWheelSetup[0] = build.rearWheelSetup[0] = 38;
        vehicle.carUpgrader!.Refresh();
        // The body needs time to rise on its new wheels and springs and to come to rest before its
        // height means anything.
        Frames(180);
        Assert.True(vehicle.drivetrain.Engine.maxPower > 1.1f * power);
        Assert.Equal(0.4826f, vehicle.axles!.allWheels[0].radius, 3);
        // Larger tyres lift by their radius, the axles by some more.
        Assert.InRange(vehicle.Position.Y - height, 0.12f, 0.6f);
        Assert.True(vehicle.carDynamics!.EveryWheelOnGround());
        // The drawn tyre has to follow the radius used for driving, or the vehicle would seem to
        // float or to sink in. Its height is twice the radius, about 0.965.
        Bounds tyre = vehicle.axles.allWheels[0].tireRef!.TireRenderer!.LocalBounds;
        Assert.Equal(2 * 0.4826f, tyre.Size.Y, 0.05f);
    }

    [Fact]
    public void LargeTyresAndLongSpringsShowInTheHandlingBar()
    {
        VehiclePreset build = new(2) { wheelUpgradeLevel = 5, suspensionUpgradeLevel = 3 };
        CarUpgrader upgrader = Spawn(build).carUpgrader!;
        float stock = Handling();
        build.frontWheelSetup[0] = build.rearWheelSetup[0] = 39.5f;
        // The tyres stay on for the next measurement, so the loss from the longer springs is
        // counted on top of theirs.
        float tall = Handling();
        int length = (int)SuspensionSetupCategories.SpringLength;
        build.frontSuspensionSetup[length] *= 1.6f;
        build.rearSuspensionSetup[length] *= 1.6f;
        float lifted = Handling();
        Assert.InRange(stock - tall, 0.04f, 0.15f);
        Assert.InRange(tall - lifted, 0.03f, 0.15f);

        // Rebuilds the vehicle, lets it settle, and then works out the stats once more, so that
        // they are those of the vehicle as it now stands.
        float Handling()
        {
            upgrader.Refresh();
            Frames(60);
            upgrader.RefreshStatsOnly();
            return upgrader.upgradedStats.handling;
        }
    }

    [Fact]
    public void TheSpringTowersOfALoweredTruckMakeRoomForItsBody()
    {
        VehiclePreset build = new(11)
        {
            suspensionUpgradeLevel = 5,
            rearSuspensionType = SuspensionTypes.CompSolidAxleCoiloverHD,
        };
        VehicleInfo vehicle = Spawn(build);
        Frames(60);
        // Looked up anew at each call, since a Refresh may put another axle in place of the one
        // found before. The first axle with an upper spring mount is taken.
        AxleRefs Axle() =>
            vehicle
                .Object.GetAllInChildren<AxleRefs>(true)
                .First(static axle => axle.Object.Find("SpringHighL") != null);
        float stock = Axle().Object.Find("SpringHighL")!.LocalPosition.Y;
        Assert.True(Axle().Object.Find("Towers")!.Active);

        int length = (int)SuspensionSetupCategories.SpringLength;
        // With springs as short as this the body comes down over the axle: the towers have to
        // vanish and the upper mounts to move up.
        build.frontSuspensionSetup[length] = build.rearSuspensionSetup[length] = 0.03f;
        vehicle.carUpgrader!.Refresh();
        Frames(60);
        Assert.False(Axle().Object.Find("Towers")!.Active);
        Assert.True(Axle().Object.Find("SpringHighL")!.LocalPosition.Y > stock);
    }

    [Fact]
    public void TyresLowOnAirBulge()
    {
        // The level has chosen its quality by then, and keeps it.
        Frames(2);
        Preferences.SetInt("QUAL", 2);
        VehiclePreset build = new(11);
        VehicleInfo vehicle = Spawn(build);
        MeshRenderer tyre = vehicle.axles!.allWheels[0].tireRef!.TireRenderer!;
        Vector4 full = tyre.Press;
        build.frontWheelSetup[WheelSetupSliders.TirePressure] = 10;
        vehicle.carUpgrader!.Refresh();
        Frames(120);
        // The Refresh may have fitted another tyre, so its renderer is fetched again.
        tyre = vehicle.axles.allWheels[0].tireRef!.TireRenderer!;
        Assert.InRange(full.W, 0.05f, 0.2f);
        // W grows as the tyre flattens: from 0.1 at full pressure it has to reach at least 0.2,
        // and it stays within 1.
        Assert.InRange(tyre.Press.W, 2 * full.W, 1);
        // Turned round, this asks for a Press.Y that is more than 0.01 above that of the full
        // tyre.
        Assert.True(-tyre.Press.Y < -full.Y - 0.01f, $"{tyre.Press} instead of {full}");
        // Lifted off the ground and read while it is still falling, the tyre carries nothing and
        // must lose its bulge entirely.
        vehicle.Object.Position += new Vector3(0, 5, 0);
        Frames(5);
        Preferences.SetInt("QUAL", 1);
        Assert.Equal(0, tyre.Press.W);
    }

    [Fact]
    public void PartsOutsideTheCatalogueBecomeStock()
    {
        // The tyres are out of range from the start, one too high and one negative. The rim and
        // the front part go bad only after Create, while the vehicle is still being put together,
        // so Spawn can't be used here.
        VehiclePreset build = new(11) { installedTires = 77, installedRearTires = -3 };
        VehicleInfo vehicle = VehicleFactory.Create(build, new Vector3(100, 0, 100), 0);
        build.installedRim = new(99, 9);
        build.Fit(AttachmentCategories.Front, 99);
        while (vehicle.spawning)
            Frames(1);
        WheelManager wheels = vehicle.Get<WheelManager>()!;
        Assert.Equal(defaultRim[11], wheels.Front.Selected.Rim);
        // A wheel load that gave up halfway would leave one of these set.
        Assert.False(wheels.instantiatingFrontWheels || wheels.instantiatingRearWheels);
        Assert.Equal(4, vehicle.axles!.allWheels.Count(wheel => wheel.tireRef != null));
    }

    [Fact]
    public void WholeWheelsTakeTheSizeOfTheirAxle()
    {
        GameObject model = new("Whole", null, false);
        // Two units high and deep, larger than any tyre here, so the wheel only fits if the model
        // is scaled to its axle.
        model.Add<MeshRenderer>().Mesh = Shapes.Box(new Vector3(0.3f, 2, 2));
        VehicleInfo vehicle = VehicleFactory.Create(
            new VehiclePreset(11),
            new Vector3(100, 0, 100),
            0,
            vehicle =>
            {
                // The callback runs before the wheels are made, so the model is there when they
                // look for it.
                WheelManager wheels = vehicle.Get<WheelManager>()!;
                // Just long enough for the stock rim to be the last index; the slots before it
                // stay null.
                wheels.WheelPrefabs = new GameObject?[defaultRim[11] + 1];
                wheels.WheelPrefabs[^1] = model;
            }
        );
        for (int frame = 0; vehicle.spawning && frame < 300; frame++)
            Frames(1);
        Assert.False(vehicle.spawning);
        // With a radius of 0.4, the box of 2 has to shrink to 0.8.
        foreach (Wheel wheel in vehicle.axles!.allWheels)
            Assert.Equal(
                2 * wheel.radius,
                wheel.model!.GetInChildren<MeshRenderer>(true)!.Bounds.Size.Y,
                0.01f
            );
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void OnlyPortalAxlesHaveGearsAtTheirHubs(int portals)
    {
        VehiclePreset build = new(11);
        // Set before the vehicle is made, so this covers the first assembly and not a later
        // Refresh.
        build.setupValues[SetupIndex.PortalAxles] = portals;
        VehicleInfo vehicle = Spawn(build);
        Assert.Equal(
            portals == 1 ? 4 : 0,
            vehicle.axles!.allWheels.Count(static wheel =>
                wheel.caliperModel!.Find("GearCase") != null
            )
        );
    }
}
