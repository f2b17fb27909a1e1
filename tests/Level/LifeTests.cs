/*
 * Puts animals, people, signals, parked vehicles, wind and decorations into a scene, lets time
 * pass with Frames and looks at where things stand or what they show. Sixty frames count as a
 * second. The truck from VehicleTest serves as the disturbance that animals and people run from.
 * Some results are in shared state, such as Sky.Wind and ServiceClock.ForcedDate, which has to be
 * back to normal when a test ends.
 */
namespace Vostrane.Tests;

/// <summary>What stands and moves in a level without anybody driving it.</summary>
public sealed class LifeTests : VehicleTest
{
    [Fact]
    public void AHerdGrazesWhereItLivesAndRunsFromATruck()
    {
        GameObject camera = new("Camera") { Tag = "MainCamera", Position = Vehicle.Position };
        camera.Add<Camera>();
        LevelFile level = LevelFile.Read(Path.Combine(Resources.Folder, "Levels/ProvingGround"));
        new GameObject("Level").Add<LevelInfo>().File = level;
        Vector3 place = Vehicle.Position + 110 * Vehicle.Forward;
        // A single point replaces whatever the level has, so every distance can be measured from
        // one place. It must be set before DeerManager.Add gets the level.
        level.Points["deer"] = [new LevelPoint(place, 0)];
        DeerManager.Add(level);
        Frames(600);
        List<Animal> herd = GameObject.FindAll<Animal>();
        Assert.NotEmpty(herd);
        Assert.All(herd, animal => Assert.InRange(Far(animal, place), 0, 18));

        // The truck appears 6 units from the herd's home and stays. After 8 seconds all must be at
        // least 45 away, and 10 seconds later they must have calmed down.
        Vehicle.Position = place + new Vector3(6, 0, 0);
        Frames(480);
        Assert.All(herd, animal => Assert.InRange(Far(animal, place), 45, 140));
        Frames(600);
        Assert.All(herd, static animal => Assert.False(animal.IsRunning));

        static float Far(Animal animal, Vector3 place) =>
            new Vector2(animal.Position.X - place.X, animal.Position.Z - place.Z).Length();
    }

    /// <param name="together">Whether they are drawn together with many others, as at a race.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void PeopleJumpOutOfATrucksWayAndComeBack(bool together)
    {
        LevelFile level = LevelFile.Read(Path.Combine(Resources.Folder, "Levels/ProvingGround"));
        // Only 0.3 off the truck's middle line, so it would surely hit anyone who stood still. At
        // 12 units a second, 150 frames take it 30 units, well past them.
        Vector3 home = Vehicle.Position + 16 * Vehicle.Forward + 0.3f * Vehicle.Right;
        home.Y = level.HeightAt(home.X, home.Z);
        GameObject? alone = null;
        if (together)
        {
            ScatterKind kind = new("Props/Friends4", [new ScatterPiece(home, 0, 1)]);
            GameObject model = ModelTemplates.LoadOrStandIn(kind.Path);
            Onlookers.Teach(LevelPlants.Add(kind), model, kind, level);
        }
        else
            alone = LevelThings.Add(level, new LevelPlace("Props/Friends4", home, 0, 1, [], ""));
        Frames(1);
        RigidBody body = Vehicle.Get<RigidBody>()!;
        Bounds hull = Vehicle.Get<VehicleInfo>()!.Size.BodyBounds;
        for (int i = 0; i < 150; i++)
        {
            // Set anew in each frame, so that friction and slopes can't slow the truck down before
            // it gets there.
            body.Velocity = Vehicle.Forward * 12;
            Frames(1);
            // In the truck's own space the hull is a plain box whatever the heading. Height is
            // left out, so jumping up doesn't count as getting away.
            Vector3 here = Vehicle.InverseTransformPoint(Place());
            Assert.False(
                here.Z > hull.Min.Z && here.Z < hull.Max.Z && MathF.Abs(here.X) < hull.Max.X,
                $"run over after {i} frames"
            );
        }
        // Takes the truck out of the way, since people are to come back to where they stood.
        Vehicle.Position += 60 * Vehicle.Forward;
        Frames(480);
        Assert.InRange(Vector3.Distance(Place(), home), 0, 0.05f);

        // Those drawn together may have no object of their own. As long as no Bystanders is found,
        // they count as standing at home.
        Vector3 Place() =>
            alone != null ? alone!.Position
            : GameObject.FindFirst<Bystanders>() is { } one ? one.Position
            : home;
    }

    [Theory]
    [InlineData(0.5, SyncedTrafficSignal.SignalPhase.Green, 9)]
    [InlineData(10.5, SyncedTrafficSignal.SignalPhase.Amber, 1)]
    [InlineData(17.9, SyncedTrafficSignal.SignalPhase.Red, 4)]
    [InlineData(22.5, SyncedTrafficSignal.SignalPhase.RedAmber, 0)]
    [InlineData(23.4, SyncedTrafficSignal.SignalPhase.Green, 9)]
    public void ASignalCountsThroughItsPhases(
        double seconds,
        SyncedTrafficSignal.SignalPhase phase,
        int left
    )
    {
        // The rows fit phases that end at 10, 12, 22 and 23 seconds, with the seconds left rounded
        // down: at 17.9, red has 4.1 left and shows 4. The last row is 0.4 seconds into the next
        // round.
        SyncedTrafficSignal signal = new GameObject("Signal").Add<SyncedTrafficSignal>();
        Frames(1);
        Frames((int)(seconds * 60));
        Assert.Equal((phase, left), (signal.currentPhase, signal.secondsBeforePhaseChange));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(70)]
    [InlineData(200)]
    public void AParkedVehicleStandsOnASlopeWithAllWheels(float heading)
    {
        LevelFile level = LevelFile.Read(Path.Combine(Resources.Folder, "Levels/ProvingGround"));
        int side = level.HeightSide;
        // An even plane, rising 0.08 per column and 0.04 per row. On uneven ground four wheels of
        // a stiff vehicle couldn't all touch.
        level.Heights.Set([
            .. Enumerable.Range(0, side * side).Select(i => i % side * 0.08f + i / side * 0.04f),
        ]);
        GameObject wagon = ModelTemplates
            .LoadOrStandIn("Props/ParkedWagon")
            .Copy(
                new Vector3(300, level.HeightAt(300, 200), 200),
                Angles.ToRotation(0, heading, 0)
            );
        wagon.Get<GroundRest>()!.Settle(level);
        foreach (Vector2 wheel in new Vector2[] { new(1, 1), new(-1, 1), new(1, -1), new(-1, -1) })
        {
            // The wheels are 0.91 to the side and 1.65 to the front or back of the middle. Turning
            // them into world space includes the tilt that Settle gave the wagon.
            Vector3 foot = wagon.TransformPoint(new Vector3(0.91f * wheel.X, 0, 1.65f * wheel.Y));
            Assert.Equal(level.HeightAt(foot.X, foot.Z), foot.Y, 0.03f);
        }
    }

    [Fact]
    public void OfTwoEqualVehiclesOnlyOneWearsTheColourOfItsPlace()
    {
        GameObject model = ModelTemplates.LoadOrStandIn("Props/ParkedWagon");
        (GameObject painted, GameObject other) = (model.Copy(), model.Copy());
        // Read before anything is painted, to compare with afterwards.
        Color usual = PaintOf(other);
        Assert.Null(ObjectText.Set(painted, painted, "Lacquer.colour", "#37523c"));
        painted.Get<Lacquer>()!.Dry();
        Assert.Equal(Color.Parse("#37523c"), PaintOf(painted));
        Assert.Equal(usual, PaintOf(other));
        // A copy made after the painting shows that the model itself kept its colour.
        Assert.Equal(usual, PaintOf(model.Copy()));

        static Color PaintOf(GameObject wagon) =>
            wagon
                .GetAllInChildren<MeshRenderer>(true)
                .SelectMany(static part => part.Materials)
                .First(static material => material?.Name == "ParkedBlue")!
                .Colour;
    }

    [Fact]
    public void TheWindRisesAndFallsWithoutAJump()
    {
        WindControl wind = new GameObject("Wind").Add<WindControl>();
        List<float> strengths = [];
        for (int i = 0; i < 60 * 60; i++)
        {
            Frames(1);
            strengths.Add(Sky.Wind.Length());
        }
        // Over a minute the wind has to vary noticeably, yet at its weakest it keeps at least an
        // eighth of its greatest strength.
        Assert.InRange(strengths.Max() / strengths.Min(), 1.5f, 8);
        // Pairs each strength with the next one, so the maximum is the largest change within a
        // single frame.
        Assert.InRange(
            strengths.Zip(strengths.Skip(1), static (a, b) => MathF.Abs(a - b)).Max(),
            0,
            0.1f
        );
        // Once the control is gone, the wind must be back at its fixed value and not stay at the
        // last gust.
        GameObject.Destroy(wind.Object);
        Frames(1);
        Assert.Equal(new Vector2(2.5f, 1.2f), Sky.Wind);
    }

    [Theory]
    [InlineData("2026-12-24", "Snowman")]
    [InlineData("2026-07-04", "Pennants")]
    [InlineData("2026-10-31", "Pumpkins")]
    [InlineData("2026-05-01", null)]
    public void HolidaysAreSeenAtTheStart(string date, string? thing)
    {
        ServiceClock.ForcedDate = DateTime.Parse(date);
        try
        {
            OpenAccount();
            DecorManager.Add(LevelFile.Read(Path.Combine(Resources.Folder, "Levels/Tundra")));
            Frames(240);
            string[] stands =
            [
                .. GameObject.FindFirst<DecorManager>()!.Object.Tree(false).Select(o => o.Name),
            ];
            string[] all = ["Snowman", "Pennants", "Pumpkins"];
            // Intersect keeps only these three names, so a decoration of another holiday fails the
            // test too, and on an ordinary day none may stand.
            Assert.Equal(thing == null ? [] : [thing], all.Intersect(stands));
        }
        finally
        {
            // The date is shared by all tests, so it is given back even when an assertion fails.
            ServiceClock.ForcedDate = null;
        }
    }
}
