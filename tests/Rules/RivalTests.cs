/*
 * Checks rivals in races and derbies: how they are chosen, start, keep to the course, fight, and
 * what the player earns against them. The constructor lays a small circuit and leaves its race
 * ready in the shared fields, anew for each test, as xUnit makes an instance per test. A test
 * first changes the race's settings, then begins it with Start or BeginDerby, and moves time on
 * with Frames, 60 to the second. Many tests then place vehicles or set their velocity directly, so
 * that a situation arises at once and doesn't depend on how somebody drives there.
 */
namespace Vostrane.Tests;

public class RivalTests : VehicleTest
{
    /// <summary>
    /// The start of the round at (400, 0, 400). Its parent groups what belongs to this race, and
    /// the parent above that is the controller, under which some tests hang a second mission.
    /// </summary>
    readonly GameObject marker;
    readonly Mission race;
    /// <summary>
    /// In a race its cars are the rivals alone; in a derby the player's vehicle is among them and
    /// has to be filtered out.
    /// </summary>
    readonly AICarCollection field;

    /// <summary>A round of 100 m straights and bends of 20 m, from the player's place north.</summary>
    public RivalTests()
    {
        OpenAccount();
        // Which vehicles rivals drive depends on what these cost.
        new GameObject("Prices").Add<VehiclePriceSerializer>();
        // Created inactive and switched on below, once the race has its collider, settings and
        // course, so that the mission doesn't start up half built.
        GameObject controller = new("MissionController", null, false);
        controller.Add<MissionController>();
        marker = new GameObject("Marker", new GameObject("Round", controller))
        {
            Position = new Vector3(400, 0, 400),
        };
        marker.Add<CapsuleCollider>().IsTrigger = true;
        race = marker.Add<Mission>();
        race.Kind = MissionKind.Race;
        (race.circuitLapCount, race.aiOpponents) = (2, 2);
        race.missionAiLevel = 2;
        // The first straight runs along x = 400 from z = 400 to 500. The bends join it to a second
        // one along x = 440, which leads back south.
        List<Vector3> way = [new(400, 0, 400), new(400, 0, 500)];
        // Round (420, 500) from west over north to east: 180 degrees gives (400, 500), 90 gives
        // (420, 520) and 0 gives (440, 500).
        for (int degrees = 180; degrees >= 0; degrees -= 15)
            way.Add(Around(420, 500, degrees));
        // Round (420, 400) from east over south. It stops at -165, because -180 would give (400,
        // 400), the first point again. The round is 2 * 100 + 2 * pi * 20, or about 326 m.
        for (int degrees = 0; degrees > -180; degrees -= 15)
            way.Add(Around(420, 400, degrees));
        CourseMaker.Lay(new GameObject("Course", marker), way, null);
        controller.Active = true;
        field = new GameObject("AiCarCollection").Add<AICarCollection>();
        while (!race.started)
            Frames(1);

        static Vector3 Around(float x, float z, float degrees)
        {
            (float sin, float cos) = MathF.SinCos(degrees * Angles.ToRadians);
            return new Vector3(x + 20 * cos, 0, z + 20 * sin);
        }
    }

    /// <summary>
    /// Begins the race with the settings that it has by now and returns the player's tracker. It
    /// waits for the whole field but not for the signal, so a test that needs moving vehicles must
    /// also wait until waitToStart is off. Without opponents the loop ends at once.
    /// </summary>
    CarTracker Start()
    {
        MissionController.Current!.Choose(race);
        MissionController.Current.startActiveMission();
        // They come one by one.
        while (field.cars.Count < race.aiOpponents)
            Frames(1);
        return race.tPlayer!.Get<CarTracker>()!;
    }

    [Fact]
    public void WhoGivesUpBeforeTheWholeFieldStandsIsLeftAlone()
    {
        MissionController.Current!.Choose(race);
        MissionController.Current.startActiveMission();
        // Stops at the first of two rivals, while the second is still to come. The 60 frames after
        // the end give that one time to appear, which it must not.
        while (field.cars.Count == 0)
            Frames(1);
        race.FailMission(Mission.Cancelled);
        race.StopMissionObjects();
        Frames(60);
        Assert.Null(GameObject.FindFirst<SimpleAICarController>());
    }

    [Fact]
    public void WhoTriesARaceAgainMeetsTheSameRivals()
    {
        Start();
        // Taken before the race is ended, as the rivals are removed below.
        string[] met = Names();
        race.FailMission(Mission.Cancelled);
        race.StopMissionObjects();
        field.DestroyCars(false);
        Frames(100);
        Start();
        // Compares position by position, so the same rivals in another order fail too. The colour
        // is part of the name, so that a truck painted differently isn't taken for the same one.
        Assert.Equal(met, Names());

        string[] Names() =>
            [
                .. field.cars.Select(static car =>
                {
                    VehicleInfo vehicle = car!.Get<VehicleInfo>()!;
                    return $"{vehicle.vehiclePreset!.vehicleName} {vehicle.AiColor}";
                }),
            ];
    }

    /// <summary>As after a story's race, which has no result whose button would remove them.</summary>
    [Fact]
    public void TheNextMissionBeginsWithoutTheRivalsThatTheLastOneLeft()
    {
        Start();
        // StopMissionObjects isn't called here, unlike in the other tests that give up a race, so
        // the rivals are still there when the next mission begins.
        race.FailMission(Mission.Cancelled);
        GameObject place = new("Marker", new GameObject("Next", marker.Parent!.Parent))
        {
            Position = new Vector3(400, 0, 450),
        };
        place.Add<CapsuleCollider>().IsTrigger = true;
        // A timed run has no rivals of its own, so a driver found after its start can only be left
        // from the race.
        Mission next = place.Add<Mission>();
        (next.Kind, next.timeLimit) = (MissionKind.Run, 60);
        while (!next.started)
            Frames(1);
        MissionController.Current!.Choose(next);
        MissionController.Current.startActiveMission();
        Frames(60);
        Assert.Null(GameObject.FindFirst<SimpleAICarController>());
    }

    [Fact]
    public void FinishedRivalsWearTheirOwnPartsOnly()
    {
        // A larger field than usual, as the test needs at least one rival whose build is among the
        // finished ones.
        race.aiOpponents = 6;
        // Read from the resources by the test itself, apart from the builds that the rivals drive.
        // The name is the key, and ToDictionary throws if two builds share one.
        Dictionary<string, VehiclePreset> finished = Enumerable
            .Range(0, 10)
            .Select(static i => Resources.Load<TextAsset>($"Rivals/RaceMed{i}")!)
            .Select(static asset => GarageManager.DeserializeStaticJsonPreset(asset)!)
            .ToDictionary(static build => build.vehicleName);
        Start();
        Frames(60);
        VehiclePreset[] driven =
        [
            .. field
                .cars.Select(static car => car!.Get<VehicleInfo>()!.vehiclePreset!)
                .Where(build => finished.ContainsKey(build.vehicleName)),
        ];
        // Without this the loop below would pass when nobody drives a finished build.
        Assert.NotEmpty(driven);
        foreach (VehiclePreset build in driven)
        {
            // A player would drive it with the same ones.
            VehiclePreset own = finished[build.vehicleName];
            // The build goes through the same steps as a player's vehicle, new parts first and
            // then the spawner, well away from the round. What it wears after a second is the
            // measure for the rival's parts.
            own.HandleNewParts();
            VehicleSpawner.Current!.SpawnNewVehicleNoStrings(
                own,
                new Vector3(800, 1, 800),
                Quaternion.Identity,
                false
            );
            Frames(60);
            Assert.Equal(own.WornParts, build.WornParts);
        }
    }

    [Fact]
    public void RivalsWaitForTheStartAndThenDriveTheirRoundsInTheirLanes()
    {
        Start();
        Frames(180);
        SimpleAICarController[] rivals =
        [
            .. field.cars.Select(static car => car!.Get<SimpleAICarController>()!),
        ];
        Assert.Equal(2, rivals.Length);
        // Three seconds after the field is complete the signal is still to come, so the rivals may
        // only settle on their springs, not roll.
        Assert.All(rivals, static rival => Assert.True(rival.body!.Velocity.Length() < 0.5f));
        while (Vehicle.Get<MobileCarController>()!.waitToStart)
            Frames(1);
        // The largest distance from the course, measured once a second. The loop ends early when
        // both are in their second round, and after 90 s at the latest.
        float widest = 0;
        // A round takes half a minute.
        for (int second = 0; second < 90 && !rivals.All(IsInSecondRound); second++)
        {
            Frames(60);
            foreach (SimpleAICarController rival in rivals)
                widest = MathF.Max(widest, Aside(rival.Position));
        }
        // Aside gives metres beside the line of the course, so a lane off the middle is allowed,
        // but leaving the road by 6 m isn't.
        Assert.True(widest < 6, $"{widest} m beside the course");
        Assert.All(rivals, static rival => Assert.True(IsInSecondRound(rival)));
        race.FailMission(Mission.Cancelled);
        race.StopMissionObjects();
        Frames(2);
        Assert.Null(GameObject.FindFirst<SimpleAICarController>());
        Assert.Null(Vehicle.Get<CarTracker>());
    }

    /// <summary>Who drove through the next gate before the last one would turn round for it.</summary>
    [Fact]
    public void GatesComeInTheOrderOfTheirWaypointsAlsoOutOfABend()
    {
        GameObject[] way = race.aiWP!.Waypoints;
        for (int i = 0; i < way.Length; i++)
        {
            // The remainder makes the first gate follow the last, so the place where the round
            // closes is checked as well.
            GameObject next = way[(i + 1) % way.Length];
            BoxCollider gate = way[i].Get<BoxCollider>()!;
            Vector3 after = next.TransformPoint(next.Get<BoxCollider>()!.Centre);
            // How far ahead the next gate's middle stands, seen along this gate's own direction.
            // It must be more than this gate's depth: with a depth of 2, a next gate only 1.5
            // ahead fails, and so does one behind, which gives a negative value.
            float on = way[i].InverseTransformPoint(after).Z - gate.Centre.Z;
            Assert.True(on > gate.Size.Z, $"gate {i + 1} stands {on} m after gate {i}");
        }
    }

    [Fact]
    public void WhoIsPutBackOnAFastStretchDrivesOn()
    {
        Start();
        SimpleAICarController rival = field.cars[0]!.Get<SimpleAICarController>()!;
        // At z = 470 the rival is at speed on the first straight, 30 m before the bend.
        while (rival.Position.Z < 470)
            Frames(1);
        rival.Reset(false);
        Frames(60 * 14);
        // The first straight is at x = 400 and the second at 440, so x > 430 means that he has
        // come through the bend. A rival who stays where he was put back fails.
        Assert.True(rival.Position.X > 430, $"only got to {rival.Position}");
    }

    [Fact]
    public void WhoFallsFromTheLandIsPutBackOnTheCourse()
    {
        Start();
        // Gives the land an edge at 600, so that the place below, at x = 620 and 20 m down, lies
        // outside it.
        LandEnd.Add(new LevelFile("") { Size = 600, Heights = new GroundHeights(2) });
        SimpleAICarController rival = field.cars[0]!.Get<SimpleAICarController>()!;
        while (rival.Position.Z < 450)
            Frames(1);
        rival.Position = new Vector3(620, -20, 450);
        Frames(10);
        // The fall leaves him about 221 m from this point of the course, so the 70 m can't be met
        // unless he is put back. They leave room for where on the course that is.
        Assert.InRange(Vector3.Distance(rival.Position, new Vector3(400, 0, 450)), 0, 70);
    }

    /// <summary>
    /// Behind a barrier or in deep snow beside the road, the player is put back on it and drives on. Who is only wide in a
    /// bend stays where he is.
    /// </summary>
    [Theory]
    [InlineData(413, 7, true)]
    [InlineData(407, 3, true)]
    [InlineData(407, 9, false)]
    [InlineData(404, 0, true)]
    public void WhoHasSlippedOffTheRoadIsPutBackOnItAndRollsOn(float x, float speed, bool isHeld)
    {
        // The race of the constructor has no end point and no route. This test gives it both, as
        // it asks how far the player is from his way.
        GameObject end = new("EndPoint", marker.Parent) { Position = new Vector3(420, 0, 340) };
        race.MissionEndPoint = end.Add<CapsuleCollider>();
        race.MissionEndPoint.IsTrigger = true;
        // The route follows the course's own waypoints and closes at the marker, so the road
        // beside the player is the straight at x = 400.
        foreach (GameObject point in race.aiWP!.Waypoints)
            race.Way.Add(point.Position);
        race.Way.AddStop(marker.Position);
        // A rival could push him from behind.
        race.aiOpponents = 0;
        Start();
        MobileCarController player = Vehicle.Get<MobileCarController>()!;
        while (player.waitToStart)
            Frames(1);
        // Put beside the straight at z = 415. At 7 m/s he gets about 13 m on in the 110 frames, so
        // he stays beside the same straight throughout.
        Vehicle.SetPose(new Vector3(x, Vehicle.Position.Y, 415), Quaternion.Identity);
        Body.Velocity = new Vector3(0, 0, 8);
        Frames(2);
        for (int frame = 0; frame < 110; frame++)
        {
            // Set again before each frame, so that neither the ground nor the engine changes the
            // speed that the case is about.
            Body.Velocity = new Vector3(0, 0, speed);
            Frames(1);
        }
        // Only away from the road he is told which key puts him back: beside it he finds back by himself.
        Assert.Equal(x > 410, race.NeedsWayBack);
        // Only the case with speed 0 counts as hanging. Whoever rolls at 3 m/s beside the road is
        // slow but not stuck.
        Assert.Equal(speed == 0, race.Trouble.Hangs);
        player.ResetCar();
        Frames(20);
        // At 407 with 3 m/s he is put back to about 400, but with 9 m/s he is only wide in a bend
        // and must stay between 405 and 409.
        Assert.InRange(Vehicle.Position.X, isHeld ? 398 : x - 2, isHeld ? 402 : x + 2);
        // Whoever is put back on the road rolls on at 6 to 11 m/s. Whoever is set upright on the
        // spot comes nearly to rest.
        Assert.InRange(Body.Velocity.Length(), isHeld ? 6 : 0, isHeld ? 11 : 2);
    }

    /// <summary>A checkpoint counts from its edge on, 20 m before its middle: whoever rolls slowly up to it is on his way.</summary>
    [Fact]
    public void WhoDrivesSlowlyThroughACheckpointHasNotSlippedOffTheRoad()
    {
        AddCheckpoint();
        Start();
        while (Vehicle.Get<MobileCarController>()!.waitToStart)
            Frames(1);
        // At z = 422, 8 m before the checkpoint's edge at 430. In 240 frames at 4 m/s he moves 16
        // m, to about 438, so he crosses the edge but not the middle at 450.
        Vehicle.SetPose(new Vector3(400, Vehicle.Position.Y, 422), Quaternion.Identity);
        Body.Velocity = new Vector3(0, 0, 8);
        Frames(2);
        for (int frame = 0; frame < 240; frame++)
        {
            Body.Velocity = new Vector3(0, 0, 4);
            Frames(1);
            // Asked after each frame, because an offer of the way back that shows only for a
            // moment would be wrong too.
            Assert.Null(race.WayBack);
        }
        // The checkpoint has counted although its middle is still some 12 m away.
        Assert.Equal(1, race.checkNo);
    }

    /// <summary>A circuit's grid stands on its last leg, and whoever starts there hasn't left out the legs before.</summary>
    [Fact]
    public void NobodyHasMissedACheckpointOnTheGridOfACircuit()
    {
        AddCheckpoint();
        // Lengthens the route by another round, whose last leg runs from (400, 340) north to the
        // marker. The grid lies on that leg.
        race.Way.Add(new Vector3(440, 0, 450));
        race.Way.AddStop(new Vector3(420, 0, 340));
        race.Way.Add(new Vector3(400, 0, 340));
        race.Way.AddStop(marker.Position);
        race.aiOpponents = 0;
        Start();
        while (Vehicle.Get<MobileCarController>()!.waitToStart)
            Frames(1);
        // 14 m before the line, which is on the last leg. If the legs before it were held against
        // him, he would have missed the checkpoint already.
        Vehicle.SetPose(new Vector3(400, Vehicle.Position.Y, 386), Quaternion.Identity);
        Frames(2);
        Assert.False(race.HasMissedCheckpoint);
        // A shortcut from the first leg to the second is noticed all the same.
        Vehicle.SetPose(new Vector3(430, Vehicle.Position.Y, 400), Quaternion.Identity);
        // At (430, 400) he is 10 m from the second straight, which comes after the checkpoint, and
        // he has never been at that.
        Frames(2);
        Assert.True(race.HasMissedCheckpoint);
        // Whoever then looks for the way back is told that this cost him his time.
        Assert.Null(race.Trouble.WorstDelay);
        // Six seconds without progress are needed before the delay has a cause. Asked directly
        // after the shortcut, there is none yet.
        Frames(360);
        Assert.Equal(Setback.MissedCheckpoint, race.Trouble.WorstDelay?.What);
    }

    /// <summary>Without a checkpoint, nobody gains a place by driving over to the course's other side.</summary>
    [Theory]
    [InlineData(440)]
    [InlineData(480)]
    public void WhoIsLostIsBehindThoseOnTheirWay(float x)
    {
        AddCheckpoint();
        race.aiOpponents = 1;
        CarTracker player = Start();
        RaceManager standings = field.raceManager!;
        Frames(2);
        // Measured along the round, (440, 450) is about 100 + 63 + 50 = 213 m from the start and
        // the rival only 30 m, so by distance alone the player would lead. The case with 480 lies
        // 40 m outside the course.
        player.Object.Position = new Vector3(x, 0, 450);
        standings.allCars.First(car => car != player)!.Object.Position = new Vector3(400, 0, 430);
        // Works out the places from the positions just set, before a frame can move anybody.
        standings.ManualUpdate();
        Assert.Equal(2, standings.playerPosition);
    }

    /// <summary>Adds a checkpoint on the first straight, and the route that leads through it.</summary>
    void AddCheckpoint()
    {
        // Stands in the middle of the first straight. The scale widens the collider's reach. Each
        // test that uses it calls this before Start, so that the race begins with its checkpoint
        // and route.
        GameObject check = new("Checkpoint0", marker.Parent)
        {
            Position = new Vector3(400, 0, 450),
            LocalScale = new Vector3(10.5f, 10, 10.5f),
        };
        CapsuleCollider reach = check.Add<CapsuleCollider>();
        reach.IsTrigger = true;
        check.Add<CheckpointTrigger>();
        race.Checkpoints = [reach];
        race.MissionEndPoint = new GameObject("EndPoint", marker.Parent)
        {
            Position = new Vector3(420, 0, 340),
        }.Add<CapsuleCollider>();
        race.MissionEndPoint.IsTrigger = true;
        // The order is the order of driving: from the line to the checkpoint, through the first
        // bend, to the end point and back to the line. Add gives a point to pass, AddStop one that
        // ends a leg.
        race.Way.Add(marker.Position);
        race.Way.AddStop(check.Position);
        // Points up to z = 460 are left out, as the first ones lie before or at the checkpoint and
        // would lead back to it.
        foreach (GameObject point in race.aiWP!.Waypoints.Where(static p => p.Position.Z > 460))
            race.Way.Add(point.Position);
        race.Way.AddStop(race.MissionEndPoint.Position);
        race.Way.AddStop(marker.Position);
    }

    /// <summary>The player's vehicle goes wherever the rival drags it.</summary>
    [Fact]
    public void ARivalOnWhoseSideThePlayerHangsDoesNotSlowDownForHim()
    {
        race.aiOpponents = 1;
        Start();
        while (Vehicle.Get<MobileCarController>()!.waitToStart)
            Frames(1);
        SimpleAICarController rival = field.cars[0]!.Get<SimpleAICarController>()!;
        Frames(60);
        float slowest = float.PositiveInfinity;
        for (int frame = 0; frame < 60 * 10; frame++)
        {
            // Kept 2.6 m to the rival's side and 4 m behind him, in his own directions, so the
            // player stays at his flank in bends as well.
            Vehicle.SetPose(
                rival.Object.TransformPoint(new Vector3(2.6f, 0, -4)),
                rival.Object.Rotation
            );
            // With the rival's own velocity the player neither pushes nor holds him, so a slower
            // rival has slowed down by himself.
            Body.Velocity = rival.body!.Velocity;
            Frames(1);
            // The first four seconds are left out, because the rival may still be getting up to
            // speed. The slowest moment of the other six counts.
            if (frame > 60 * 4)
                slowest = MathF.Min(slowest, rival.body.Velocity.Length());
        }
        Assert.True(slowest > 4.5f, $"{slowest} m/s");
    }

    [Fact]
    public void RivalsGoRoundAPlayerWhoCreepsAlong()
    {
        Start();
        MobileCarController player = Vehicle.Get<MobileCarController>()!;
        Frames(180);
        while (player.waitToStart)
            Frames(1);
        Vehicle.Position = new Vector3(400, 1, 425);
        Vehicle.EulerAngles = Vector3.Zero;
        // Compares z only, which suits the first straight. The loop stops at the first frame in
        // which this holds, before the rivals come back south on the other straight.
        bool ArePast() => field.cars.All(car => car!.Position.Z > Vehicle.Position.Z + 5);
        float fastest = 0;
        for (int frame = 0; frame < 60 * 16 && !ArePast(); frame++)
        {
            float speed = player.body!.Velocity.Length();
            // He gives gas below 3 m/s only, so a speed far above that comes from somebody pushing
            // him.
            player.TouchThrottle(speed < 3 ? 0.4f : 0);
            // Steers back to x = 400, harder the farther he is off: at 402 by -0.2, and from 3 m
            // on by no more than 0.3.
            player.TouchSteering(Math.Clamp((400 - Vehicle.Position.X) * 0.1f, -0.3f, 0.3f));
            Frames(1);
            fastest = MathF.Max(fastest, speed);
        }
        Assert.True(ArePast());
        // Nearly three times the speed that he keeps by himself. A light touch in passing is
        // allowed, a real push isn't.
        Assert.True(fastest < 8, $"pushed to {fastest} m/s");
    }

    [Fact]
    public void APlayerWhoMissesTheStartIsPassedAndNotPushed()
    {
        race.aiOpponents = 5;
        Start();
        while (Vehicle.Get<MobileCarController>()!.waitToStart)
            Frames(1);
        // Taken at the signal, so that the distance below measures how far the rivals have come
        // from the player's place on the grid.
        Vector3 start = Vehicle.Position;
        float fastest = 0;
        for (int frame = 0; frame < 60 * 15; frame++)
        {
            Frames(1);
            fastest = MathF.Max(fastest, Body.Velocity.Length());
        }
        // The player touches no pedal, so his speed shows how hard others bump into him.
        Assert.True(fastest < 1.5f, $"pushed to {fastest} m/s");
        Assert.All(field.cars, car => Assert.True(Vector3.Distance(car!.Position, start) > 20));
    }

    /// <summary>Right behind him they would fill his view. Whoever goes by is there for a moment.</summary>
    [Fact]
    public void RivalsStartWithRoomForTheViewBehindAPlayerWhoIsSlower()
    {
        race.aiOpponents = 5;
        Start();
        MobileCarController player = Vehicle.Get<MobileCarController>()!;
        while (player.waitToStart)
            Frames(1);
        int covered = 0;
        for (int frame = 0; frame < 60 * 6; frame++)
        {
            // Holds about 8 m/s, slower than the rivals want to go, so that they have a reason to
            // pass him.
            player.TouchThrottle(player.body!.Velocity.Length() < 8 ? 0.7f : 0);
            Frames(1);
            // Counts a frame once, however many rivals are in the box: 3 m wide and from the
            // vehicle's middle to 8 m behind it.
            covered += field.cars.Any(car =>
                Vehicle.InverseTransformPoint(car!.Position)
                    is { X: > -1.5f and < 1.5f, Z: > -8 and < 0 }
            )
                ? 1
                : 0;
        }
        // 30 of the 360 frames are half a second in all, enough for somebody who crosses behind
        // him but not for one who follows.
        Assert.True(covered < 30, $"{covered} frames");
    }

    /// <summary>
    /// Rivals suit a player by how he drove before. In a race they have times of their own, so that a driver who tries again has to beat
    /// the same ones, however he drives.
    /// </summary>
    [Fact]
    public void ARivalsTimeFollowsThePlayersLastRacesAndNotThisOne()
    {
        UsualPace.Learn(0.8f, 0);
        NameRace("SlowRound");
        float besideASnail = TimeForARound(3);
        // In the same race the rivals' time must stay alike, though the player is now eight times
        // as fast. If they took 40 s beside a slow player, 34 to 48 s are allowed.
        Assert.InRange(TimeForARound(25) / besideASnail, 0.85f, 1.2f);
        // The loop's own race is a counter that hides the field of that name. NameRace below uses
        // the field again.
        for (int race = 0; race < 4; race++)
            UsualPace.Learn(1.1f, 0);
        NameRace("FastRound");
        // The player is as slow as in the first round, so a shorter time can't come from his
        // driving now. With 40 s before, the new race must take 24 to 38.8 s.
        Assert.InRange(TimeForARound(3) / besideASnail, 0.6f, 0.97f);

        void NameRace(string name)
        {
            // The race takes its name from its group, so RefreshName has to follow. To the game it
            // is then another race.
            marker.Parent!.Name = name;
            race.RefreshName();
        }
    }

    /// <summary>On a strip a rival has the power of his own truck, even if the player is known to be fast.</summary>
    [Fact]
    public void OnAStraightRivalsGetAsFarAsTheirTrucksCan()
    {
        NativeManager.playerData3.Progress.KeepRacePace(1.25f);
        GameObject place = new("Marker", new GameObject("Strip", marker.Parent!.Parent))
        {
            Position = new Vector3(400, 0, 400),
        };
        place.Add<CapsuleCollider>().IsTrigger = true;
        Mission strip = place.Add<Mission>();
        (strip.Kind, strip.aiOpponents, strip.missionAiLevel) = (MissionKind.Race, 3, 1);
        // 900 m straight on. In 15 s nobody gets to its end, so the distance isn't cut short by an
        // arrival.
        CourseMaker.Lay(
            new GameObject("Course", place),
            [new(400, 0, 400), new(400, 0, 1300)],
            null
        );
        while (!strip.started)
            Frames(1);
        MissionController.Current!.Choose(strip);
        MissionController.Current.startActiveMission();
        // Start isn't used, because it begins the circuit and not this strip. Both waits are
        // needed: for the field, then for the signal.
        while (field.cars.Count < 3 || Vehicle.Get<MobileCarController>()!.waitToStart)
            Frames(1);
        Frames(60 * 15);
        float farthest = field.cars.Max(static car => car!.Get<CarTracker>()!.GetDistance());
        // An average of 16 to 26 m/s from standing. The upper limit shows that the player's high
        // pace doesn't give the trucks more than they have.
        Assert.InRange(farthest, 240, 390);
    }

    /// <summary>
    /// A better truck wins by more, also where its owner must win to go on, and so does somebody who has lost there before. Who wins
    /// one race after the other meets somebody as fast as he is.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0, 0.91f, 0.96f)]
    [InlineData(4, 0, 0, 0.89f, 0.94f)]
    [InlineData(0, 2, 0, 0.86f, 0.9f)]
    [InlineData(0, 0, 9, 0.98f, 1.02f)]
    public void TheBestRivalIsSlowerThanThePlayerUsuallyIsAndMoreSoForABetterTruck(
        float level,
        int lost,
        int won,
        float slowest,
        float fastest
    )
    {
        UsualPace.Learn(0.8f, level);
        float usual = UsualPace.Expect(level);
        // The highest pace of a field belongs to its fastest rival. Divided by the player's usual
        // pace, 0.93 means that the best one is 7 % slower than he is, and 1 that they are equals.
        float best = UsualPace.DrawField(3, 0, lost, new("", 0, 0, usual, level, won)).Max();
        Assert.InRange(best / usual, slowest, fastest);
    }

    /// <summary>Whoever misses the signal isn't taken for a slow driver, for whom easier rivals would come.</summary>
    [Fact]
    public void StandingAtTheStartSaysNothingOfHowSomebodyDrives()
    {
        AddCheckpoint();
        // Follows AddCheckpoint, because the race needs a route before it can say what was lost on
        // the way.
        Start();
        while (Vehicle.Get<MobileCarController>()!.waitToStart)
            Frames(1);
        Frames(60 * 10);
        // He stands for ten seconds, of which 4 to 8 must be put down to mishap and not to his
        // driving.
        Assert.InRange(race.Trouble.LostByMishap, 4, 8);
    }

    /// <summary>A beginner meets rivals of his own pace after one slow race, and isn't taken for an average driver.</summary>
    [Fact]
    public void WhoWasSlowInHisFirstRaceCanKeepUpInTheNext()
    {
        const float slow = 0.62f;
        UsualPace.Learn(slow, 0);
        // Learn comes first, as both the field and Expect rest on what has been learned by then.
        float[] paces = UsualPace.DrawField(3, 0, 0, new("", 0, 0, UsualPace.Expect(0), 0, 0));
        // With 0.62 learned, the best rival may have a pace of about 0.59 to 0.67.
        Assert.InRange(paces.Max() / slow, 0.95f, 1.08f);
    }

    /// <summary>Rivals hurry at the beginning of a newcomer's first race, in which nobody knows how fast he is.</summary>
    [Fact]
    public void NobodyLeavesEverybodyBehindAtTheStartOfHisFirstRace()
    {
        CarTracker player = Start();
        // 200 m at 10 m/s take about 20 s, so this looks at the beginning of the race only.
        Ride(10, () => player.GetDistance() > 200);
        // The largest lead is that of the foremost rival. It is negative while he is behind the
        // player, so the sign is turned to get metres.
        float behind = -field.cars.Max(static car => car!.Get<CarTracker>()!.Lead);
        Assert.True(behind < 26, $"{behind} m behind");
    }

    /// <summary>Seconds that the best rival needs for a round while the player drives at a steady speed, out of everybody's way.</summary>
    float TimeForARound(float playersSpeed)
    {
        // Each call begins a new race and ends it again, so calls can follow each other in one
        // test. The time counts from the signal until the first rival has a whole round behind
        // him.
        CarTracker player = Start();
        int frames = Ride(
            playersSpeed,
            () => field.cars.Any(static car => car!.Get<CarTracker>()!.Laps > 1)
        );
        // Makes sure that the tracker followed the player, or the comparison would mean little. At
        // 25 m/s for 2400 frames he has come 1000 m, so his rounds times 326 m must give 800 to
        // 1200.
        Assert.InRange(
            player.Laps * 326,
            0.8f * playersSpeed * frames / 60,
            1.2f * playersSpeed * frames / 60
        );
        race.FailMission(Mission.Cancelled);
        race.StopMissionObjects();
        // Gives the game a second to clear up before the next call begins the race again.
        Frames(60);
        return frames / 60f;
    }

    /// <summary>Moves the player along the course at a steady speed, above everybody, and returns the frames that it took.</summary>
    int Ride(float speed, Func<bool> done)
    {
        while (Vehicle.Get<MobileCarController>()!.waitToStart)
            Frames(1);
        GameObject[] way = race.aiWP!.Waypoints;
        // High above the road he can't touch or block anybody, while his place along the course
        // still counts.
        Vector3 above = 40 * Vector3.UnitY;
        Vector3 at = way[0].Position;
        int next = 1;
        int frames = 0;
        // Physics must not pull him down or add a movement of its own, as his position is set in
        // each frame.
        Body.Kinematic = true;
        while (!done())
        {
            Vector3 on = way[next % way.Length].Position - at;
            // Within a metre the waypoint counts as reached, and this frame only turns to the next
            // one. A frame's step is shorter than that, 0.42 m at 25 m/s, so he can't jump over
            // it.
            if (on.Length() < 1)
                next++;
            else
                at += Maths.Normal(on) * speed / 60;
            Vehicle.Position = at + above;
            Frames(1);
            // Ends the test after 90 s if the condition never comes true.
            Assert.True(++frames < 60 * 90, "nobody gets round");
        }
        return frames;
    }

    /// <summary>
    /// A missing tracker gives false. The waypoint must be past the first few, so that touching the
    /// line isn't enough, and a third round wouldn't match.
    /// </summary>
    static bool IsInSecondRound(SimpleAICarController rival) =>
        rival.tracker is { currentLap: 2, oldWaypointIndex: > 2 };

    /// <summary>
    /// Metres beside the course. Near a waypoint it is the smallest sideways offset from any
    /// waypoint's line. Those lines have no end, so far away the offset could be small by chance;
    /// from 30 m on, the distance to the nearest waypoint is taken instead.
    /// </summary>
    float Aside(Vector3 place) =>
        race.aiWP!.Waypoints.Min(point => Vector3.Distance(point.Position, place)) is var near
        && near > 30
            ? near
            : race.aiWP.Waypoints.Min(point => MathF.Abs(point.InverseTransformPoint(place).X));

    /// <summary>Where player and rival are, one after the other, and the player's place then. The round is 326 m long.</summary>
    [Fact]
    public void TheStandingsFollowTheWayOverLinesAndOffTheRoad()
    {
        // One rival makes the place either 1 or 2, so each moment says plainly who is ahead.
        race.aiOpponents = 1;
        CarTracker player = Start();
        RaceManager standings = field.raceManager!;
        Frames(2);
        CarTracker rival = standings.allCars.First(car => car != player)!;
        (Vector3 Player, Vector3 Rival, int Place)[] moments =
        [
            // On the grid, which reaches back beyond the line.
            (new(402, 0, 395), new(398, 0, 390), 1),
            (new(400, 0, 440), new(400, 0, 460), 2),
            // Off the road, and nearer to the other straight than to his own.
            (new(422, 0, 480), new(400, 0, 470), 1),
            (new(402, 0, 490), new(420, 0, 520), 2),
            (new(420, 0, 520), new(440, 0, 450), 2),
            (new(440, 0, 450), new(420, 0, 380), 2),
            // The rival is over the line, and his second round counts at once.
            (new(420, 0, 380), new(400, 0, 420), 2),
            (new(400, 0, 430), new(400, 0, 425), 1),
        ];
        // The moments must run in this order, because the rounds count on from one to the next. In
        // the last two the rival is at 326 + 20 = 346 m against the player's 294, then at 351
        // against 356, so the player leads again.
        foreach ((Vector3 own, Vector3 other, int place) in moments)
        {
            (player.Object.Position, rival.Object.Position) = (own, other);
            standings.ManualUpdate();
            Assert.Equal(place, standings.playerPosition);
        }
    }

    [Fact]
    public void BlowsWearARivalDownUntilItIsOut()
    {
        Start();
        Frames(20);
        SimpleAICarController rival = field.cars[0]!.Get<SimpleAICarController>()!;
        rival.ModHp(-50);
        // Before StartDriving a blow takes nothing, whatever its size.
        Assert.Equal(140, rival.hitPoints);
        rival.StartDriving();
        // A blow of 5 leaves the 140 as they are, one of 50 takes all its points, and even one of
        // 500 leaves 20, so a single hit can't finish him off from 90.
        foreach ((float blow, float left) in ((float, float)[])[(-5, 140), (-50, 90), (-500, 20)])
        {
            // Blows that follow each other too closely don't count, so each one gets 40 frames of
            // distance.
            Frames(40);
            rival.StartDriving();
            rival.ModHp(blow);
            Assert.Equal(left, rival.hitPoints);
        }
        Assert.False(rival.deadCar);
        rival.ModHp(-50);
        // This blow comes in the same frame as the last one and is ignored. The same blow 40
        // frames later puts him out.
        Assert.Equal(20, rival.hitPoints);
        Frames(40);
        rival.StartDriving();
        rival.ModHp(-50);
        Assert.True(rival.deadCar);
        Assert.Contains(rival.allWheels, static wheel => wheel.Health.isBroken);
        // Nobody else had a part in it.
        Assert.Equal(0, race.playerKills);
    }

    [Fact]
    public void ARivalThatThePlayerRamsToPiecesInARaceCountsForHim()
    {
        Start();
        while (Vehicle.Get<MobileCarController>()!.waitToStart)
            Frames(1);
        SimpleAICarController rival = field.cars[0]!.Get<SimpleAICarController>()!;
        rival.LineUp(rival.prevTarget!, rival.gridOffset, rival.startingGridOffset, 20);
        // 9 m to the rival's left, turned towards his flank. At 25 m/s the blow comes after about
        // a third of a second, well within the 90 frames.
        Vehicle.SetPose(rival.Position - 9 * rival.Object.Right, rival.Object.Rotation);
        Vehicle.LookAt(rival.Position);
        Body.Velocity = 25 * Vehicle.Forward;
        float dealt = 0;
        void Note(float damage) => dealt += damage;
        PlayerVehicle.Hurt += Note;
        for (int frame = 0; frame < 90 && !rival.deadCar; frame++)
            Frames(1);
        PlayerVehicle.Hurt -= Note;
        Assert.Equal(1, race.playerKills);
        // Ramming costs the player something as well, even when the rival is wrecked by it.
        Assert.InRange(dealt, 20, 200);
    }

    [Fact]
    public void WhoArrivesLastIsPaidAsTheLast()
    {
        // Read before the race, so that the check at the end sees only what this race has paid.
        int points = Balances().Points;
        RunResult? result = null;
        void Note(RunResult told) => result = told;
        MissionResults.Ended += Note;
        // 30 m before the line, on the way that the rivals take at the end of each round.
        GameObject end = new("EndPoint", marker.Parent) { Position = new Vector3(400, 0, 370) };
        race.MissionEndPoint = end.Add<CapsuleCollider>();
        race.MissionEndPoint.IsTrigger = true;
        end.Add<CheckpointTrigger>();
        Start();
        // Waits until both rivals have arrived, so that the player can only be third.
        for (int second = 0; second < 150 && Arrived() < 2; second++)
            Frames(60);
        Assert.Equal(2, Arrived());
        // End point and line, twice, as the race has two rounds. The frames after each jump let
        // the triggers notice him.
        foreach (GameObject place in (GameObject[])[end, marker, end, marker])
        {
            Vehicle.Position = place.Position + Vector3.UnitY;
            Frames(10);
        }
        Assert.False(MissionController.Current!.restrictMissionStarts);
        MissionResults.Ended -= Note;
        // A third of the reward, and 150 start money.
        Assert.Equal(points + 483, Balances().Points);
        // His stock engine races against rivals of level 2.
        Assert.Equal(Setback.Engine, result!.LostBy!.Value.What);

        // A place above 0 is given on arrival, so this counts who is at the finish.
        int Arrived() => field.raceManager!.allCars.Count(static car => car!.place > 0);
    }

    /// <summary>Whoever comes second is paid for it, and needn't win at the next try.</summary>
    [Theory]
    [InlineData(1, 0, 1, 1200)]
    [InlineData(2, 0, 0, 800)]
    [InlineData(2, 1, 1, 1200)]
    public void AStorysRaceHasToBeWonAtTheFirstTry(int place, int failures, int stage, int pay)
    {
        // Sets the story to stage 0 first, so that a stage of 1 afterwards can only come from this
        // race.
        SpecialMissionManager.Reach(1, 0);
        GameObject group = new("Bet", marker.Parent!.Parent);
        GameObject start = new("Marker", group) { Position = new Vector3(600, 0, 300) };
        start.Add<CapsuleCollider>().IsTrigger = true;
        SpecialMission bet = start.Add<SpecialMission>();
        (bet.Kind, bet.aiOpponents, bet.missionAiLevel) = (MissionKind.Race, 2, 2);
        bet.missionReward = 1200;
        (bet.thisSpecialMissionTrack, bet.thisSpecialMissionId) = (1, 0);
        bet.thisSpecialMissionCompletionToSet = 1;
        GameObject end = new("EndPoint", group) { Position = new Vector3(600, 0, 420) };
        bet.MissionEndPoint = end.Add<CapsuleCollider>();
        bet.MissionEndPoint.IsTrigger = true;
        end.Add<CheckpointTrigger>();
        CourseMaker.Lay(new GameObject("Course", start), [start.Position, end.Position], null);
        while (!bet.started)
            Frames(1);
        // Stored before the mission is chosen, as if he had lost it before. With one failure,
        // second place is paid the full 1200 and moves the story on; without, it pays 800 and the
        // stage stays 0.
        if (failures > 0)
            Session.Current.StoryFailures[bet.missionName] = failures;
        int points = Balances().Points;
        MissionController.Current!.Choose(bet);
        MissionController.Current.startActiveMission();
        // A story's mission waits for the player to give gas.
        Drive(throttle: 1);
        while (Vehicle.Get<MobileCarController>()!.waitToStart)
            Frames(1);
        Drive();
        // For first place the condition is false at once and he arrives before everybody. For
        // second place it waits for one rival, at most 2400 frames.
        for (int i = 0; i < 1200 && field.raceManager!.Arrived < place - 1; i++)
            Frames(2);
        // Nobody sees an arrived rival go.
        Assert.Equal(place == 1, field.cars.TrueForAll(static car => car!.ActiveInHierarchy));
        // Puts the player into the end point, which fixes his place behind those who have arrived.
        Vehicle.Position = end.Position + Vector3.UnitY;
        Frames(10);
        Assert.False(MissionController.Current.restrictMissionStarts);
        Assert.Equal(stage, SpecialMissionManager.StageOf(1));
        Assert.Equal(points + pay, Balances().Points);
    }

    /// <summary>Two rivals and the player on the same ground, from the countdown's end on.</summary>
    void BeginDerby()
    {
        // Turns the circuit race into a derby on the same marker. Number and level of the rivals
        // come from the race's settings, so a test has to set them before this call. It may be
        // called again once the derby before has been stopped.
        race.Kind = MissionKind.Derby;
        // Four places 20 m apart along z = 430, enough for the player and three rivals.
        race.Checkpoints =
        [
            .. Enumerable
                .Range(0, 4)
                .Select(static i =>
                    new GameObject("Place")
                    {
                        Position = new Vector3(400 + 20 * i, 0, 430),
                    }.Add<CapsuleCollider>()
                ),
        ];
        foreach (CapsuleCollider place in race.Checkpoints)
            place.IsTrigger = true;
        MissionController.Current!.Choose(race);
        MissionController.Current.startActiveMission();
        while (Vehicle.Get<MobileCarController>()!.waitToStart)
            Frames(1);
    }

    [Fact]
    public void ADerbyEndsWithItsLastRivalAndPaysForThePlayersWrecks()
    {
        (int points, int gold, int parts) = Balances();
        BeginDerby();
        SimpleAICarController[] rivals =
        [
            .. field
                .cars.Where(car => car != Vehicle)
                .Select(static car => car!.Get<SimpleAICarController>()!),
        ];
        Assert.Equal(2, rivals.Length);
        // Each rival must be able to choose the player as a target, or he could stand aside
        // unharmed.
        Assert.All(rivals, rival => Assert.Contains(Vehicle, rival.chaseTargets));
        foreach (SimpleAICarController rival in rivals)
        {
            // Says that no rival struck last, so the wreck is put down to the player.
            rival.Get<VehicleInfo>()!.Health.lastHitByAi = false;
            rival.Fight(20);
            // Blows shortly after one another are ignored, so the last one is dated back. The 30
            // points then go beyond the 20 that Fight left.
            rival.lastDmgTime = -10;
            rival.ModHp(-30);
            Assert.True(rival.deadCar);
            // Others may push the wreck about, which stays the player's.
            rival.Get<VehicleInfo>()!.Health.lastHitByAi = true;
        }
        Assert.Equal(2, race.playerKills);
        Assert.True(race.derbyFinished);
        // The derby's end takes some frames, and the pay is complete only when missions may start
        // again.
        while (MissionController.Current!.restrictMissionStarts)
            Frames(1);
        // 1000 for the place, 150 start money, and for each wreck twice 500, as its rivals are of level 2.
        Assert.Equal((points + 3150, gold + 3, parts + 1), Balances());
    }

    [Fact]
    public void ADerbysPlaceIsTheSameBeforeAndAfterItsTimeIsOver()
    {
        RunResult? result = null;
        void Note(RunResult told) => result = told;
        MissionResults.Ended += Note;
        BeginDerby();
        GameObject[] rivals = [.. field.cars.Where(car => car != Vehicle).Select(car => car!)];
        SimpleAICarController wreck = rivals[0].Get<SimpleAICarController>()!;
        // The second one rams the first from behind.
        Vector3 way = rivals[0].Forward;
        // 6 m behind and 12 m/s faster than a standing rival, so the blow falls within the 60
        // frames. The rammed one then remembers who hit him last.
        rivals[1].SetPose(rivals[0].Position - 6 * way, rivals[0].Rotation);
        rivals[1].Get<RigidBody>()!.Velocity = 12 * way;
        Frames(60);
        wreck.Fight(20);
        wreck.lastDmgTime = -10;
        wreck.ModHp(-30);
        // Two vehicles still run, but the other one has destroyed more.
        Assert.Equal((2, 0, 2, 3), race.Status.Derby);
        // Names who went out and who did it, without the prefix that the builds of rivals carry.
        Assert.Equal((Name(rivals[0]), Name(rivals[1])), race.Status.LastOut);
        race.EndDerbyByTime();
        MissionResults.Ended -= Note;
        // Place 2 with no wreck, against one of the best rival. The end by time must give the same
        // place as the standing before it.
        Assert.Equal((2, 0, 1), (result!.Place, result.Kills, result.BestRivalKills));

        static string Name(GameObject car) =>
            car.Get<VehicleInfo>()!.vehiclePreset!.vehicleName.Replace("AI_", "");
    }

    [Fact]
    public void WhoStillRunsComesBeforeAWreckThatDestroyedMore()
    {
        race.aiOpponents = 3;
        BeginDerby();
        GameObject[] rivals = [.. field.cars.Where(car => car != Vehicle).Select(car => car!)];
        Vector3 way = rivals[0].Forward;
        rivals[1].SetPose(rivals[0].Position - 6 * way, rivals[0].Rotation);
        rivals[1].Get<RigidBody>()!.Velocity = 12 * way;
        Frames(60);
        // After the first wreck the player is behind the rival who caused it. When that one is out
        // too, the player comes before him, though he has destroyed nothing.
        foreach ((GameObject wreck, int place) in new[] { (rivals[0], 2), (rivals[1], 1) })
        {
            SimpleAICarController driver = wreck.Get<SimpleAICarController>()!;
            driver.Fight(20);
            driver.lastDmgTime = -10;
            // Keeps the wreck from being credited to the player, whose own count would change the
            // places.
            driver.Get<VehicleInfo>()!.Health.lastHitByAi = true;
            driver.ModHp(-30);
            Assert.Equal(place, field.PlayerPosition);
        }
    }

    [Fact]
    public void WhoBurnsAfterThePlayerStillComesBeforeHim()
    {
        RunResult? told = null;
        void Note(RunResult result) => told = result;
        MissionResults.Ended += Note;
        BeginDerby();
        // Far from the others, who would push him about.
        Vehicle.SetPose(new Vector3(600, 0.5f, 600), Quaternion.Identity);
        MissionController run = MissionController.Current!;
        // Single blows with frames between them, as long as it takes, since a blow can be weakened
        // or ignored.
        while (run.hitPoints >= 1)
        {
            run.modHp(-30);
            Frames(10);
        }
        // Long enough after the last blow for the reward for a wreck to count; it mustn't repair his own.
        Frames(100);
        SimpleAICarController rival = field
            .cars.First(car => car != Vehicle)!
            .Get<SimpleAICarController>()!;
        rival.Fight(20);
        rival.lastDmgTime = -10;
        rival.ModHp(-30);
        Assert.True(rival.deadCar);
        while (run.restrictMissionStarts)
            Frames(1);
        MissionResults.Ended -= Note;
        // Last of three, although this rival is wrecked as well: he held out longer than the
        // player.
        Assert.Equal((3, Setback.Standing), (told!.Place, told.LostBy!.Value.What));
    }

    [Theory]
    [InlineData(90, 0, 0, 9)]
    [InlineData(180, 10, 10, 30)]
    public void RammingAFlankSparesThePlayerAndNoseToNoseHurtsBoth(
        float turn,
        float speed,
        float least,
        float most
    )
    {
        BeginDerby();
        MissionController run = MissionController.Current!;
        GameObject rival = field.cars.First(car => car != Vehicle)!;
        // Far from the others until blows count, and long enough after the last one.
        Vehicle.SetPose(new Vector3(600, 0.5f, 600), Quaternion.Identity);
        Frames(60 * 3);
        // Set again after the wait, as he may have been moved in the three seconds before.
        Vehicle.SetPose(new Vector3(600, 0.5f, 600), Quaternion.Identity);
        rival.SetPose(new Vector3(600, 0.5f, 607), Angles.ToRotation(0, turn, 0));
        float before = run.hitPoints;
        SimpleAICarController driver = rival.Get<SimpleAICarController>()!;
        driver.Fight(100);
        // Both cases have the player driving at 10 m/s. At 90 degrees he meets the side of a
        // standing rival; at 180 the rival comes towards him just as fast, so they close at 20
        // m/s.
        Vehicle.Get<RigidBody>()!.Velocity = new Vector3(0, 0, 10);
        rival.Get<RigidBody>()!.Velocity = speed * rival.Forward;
        Frames(40);
        Assert.InRange(before - run.hitPoints, least, most);
        // Fight gave the rival 100 points, so the difference is his damage. He must be hurt in
        // both cases.
        Assert.InRange(100 - driver.hitPoints, 15, 100);
    }

    [Fact]
    public void AMonsterTruckCrushesACarUnderItsWheels()
    {
        BeginDerby();
        GameObject under = field.cars.First(car => car != Vehicle)!;
        SimpleAICarController car = under.Get<SimpleAICarController>()!;
        // Dropped from 2 m above the rival, so that the wheels come down on him without anybody
        // having to drive there.
        VehicleSpawner.Current!.SpawnNewVehicleNoStrings(
            new VehiclePreset((int)DefaultAttachmentData.ReadableVehicleNames.LilTimmy),
            under.Position + new Vector3(0, 2, 0),
            under.Rotation,
            false
        );
        float before = car.hitPoints;
        Frames(60 * 4);
        Assert.InRange(before - car.hitPoints, 8, 150);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(90)]
    public void AMonsterTruckRollsOverABurningWreck(float turn)
    {
        BeginDerby();
        SimpleAICarController wreck = field
            .cars.First(car => car != Vehicle)!
            .Get<SimpleAICarController>()!;
        wreck.Fight(20);
        wreck.lastDmgTime = -10;
        wreck.ModHp(-30);
        Assert.True(wreck.deadCar);
        // The wreck lies 12 m ahead of the truck, lengthwise or across. The truck gets there from
        // standing, so it has no great run-up.
        wreck.Object.SetPose(new Vector3(600, 0.5f, 612), Angles.ToRotation(0, turn, 0));
        GameObject truck = VehicleSpawner.Current!.SpawnNewVehicleNoStrings(
            new VehiclePreset((int)DefaultAttachmentData.ReadableVehicleNames.LilTimmy),
            new Vector3(600, 0, 600),
            Quaternion.Identity,
            false
        )!;
        PlayerVehicle.Select(truck);
        // Lets the truck come down and settle on its wheels before it gets gas.
        Frames(120);
        Drive(throttle: 1);
        // A light wreck may also be pushed along.
        for (int frame = 0; frame < 60 * 5 && truck.Position.Z < 615; frame++)
            Frames(1);
        // Past the wreck's middle by 3 m and not tipped over. Up.Y is 1 when it stands level and 0
        // when it lies on its side.
        Assert.True(
            truck.Position.Z >= 615 && truck.Up.Y > 0.4f,
            $"got to {truck.Position.Z} over the {wreck.Name} at 612, leaning to {truck.Up.Y}"
        );
    }

    [Theory]
    [InlineData(0, 2)]
    [InlineData(4, 3)]
    public void InADerbyAMonsterTruckMeetsItsLike(int skill, int expected)
    {
        const int giant = (int)DefaultAttachmentData.ReadableVehicleNames.LilTimmy;
        // Selected before the derby begins, because the field is chosen to suit the vehicle that
        // the player drives then.
        PlayerVehicle.Select(
            VehicleSpawner.Current!.SpawnNewVehicleNoStrings(
                new VehiclePreset(giant),
                new Vector3(420, 0, 420),
                Quaternion.Identity,
                false
            )!
        );
        Frames(120);
        (race.aiOpponents, race.missionAiLevel) = (3, skill);
        BeginDerby();
        Frames(60);
        // Of three rivals, two are monster trucks at level 0 and all three at level 4. The
        // player's own truck is in the list too and is left out.
        Assert.Equal(
            expected,
            field.cars.Count(car =>
                car != PlayerVehicle.Object
                && car!.Get<VehicleInfo>()!.vehiclePreset!.modelId == giant
            )
        );
    }

    /// <summary>An arena that nobody leaves for long.</summary>
    static GameObject Dig()
    {
        GameObject pit = new("Arena") { Position = new Vector3(430, 0, 430) };
        BoxCollider room = pit.Add<BoxCollider>();
        (room.IsTrigger, room.Size) = (true, new Vector3(80, 80, 80));
        pit.Add<DerbyAllowedArea>();
        return pit;
    }

    [Fact]
    public void WhoIsThrownOverTheWallOfADerbyIsPutBack()
    {
        GameObject pit = Dig();
        BeginDerby();
        // 2 m outside the area, whose edge is at z = 470.
        Vehicle.Position = new Vector3(430, 1, 472);
        Frames(60);
        // A second outside isn't enough to be put back; it happens within the four seconds that
        // follow.
        Assert.True(Vehicle.Position.Z > 460);
        Frames(60 * 4);
        Assert.True(Vector3.Distance(Vehicle.Position, pit.Position) < 40);
        // The key for it, pressed on the wall, doesn't put him outside either.
        Vehicle.Position = new Vector3(430, 1, 469);
        // Clears the wait between two resets, so that the key works at once after the automatic
        // one.
        Vehicle.Get<MobileCarController>()!.resetTimeout = false;
        Vehicle.Get<MobileCarController>()!.ResetCar();
        // He was 39 m from the middle, so simply being set upright there would fail.
        Assert.True(Vector3.Distance(Vehicle.Position, pit.Position) < 35);
    }

    [Fact]
    public void WhoLiesOnHisRoofInADerbyIsSoonPutBackOnHisWheels()
    {
        Dig();
        BeginDerby();
        Vehicle.Rotate(Vector3.UnitZ, 180);
        // Raised, so that the turned body doesn't begin inside the ground.
        Vehicle.Position += 2 * Vector3.UnitY;
        Frames(60);
        Assert.True(Vehicle.Up.Y < 0, $"{Vehicle.Up.Y}");
        // A rival may push him about first.
        for (int second = 0; second < 15 && Vehicle.Up.Y < 0.7f; second++)
            Frames(60);
        Assert.True(Vehicle.Up.Y > 0.7f, $"{Vehicle.Up.Y}");
    }

    /// <summary>
    /// Solid, as the collider isn't made a trigger. It takes the middle and the full size, not half
    /// of it.
    /// </summary>
    static void Wall(Vector3 middle, Vector3 size) =>
        new GameObject("Wall") { Position = middle }
            .Add<BoxCollider>()
            .Size = size;

    [Theory]
    [InlineData(1, 0)]
    [InlineData(0, 1)]
    public void WhoCantGetOnInADerbyIsSetFree(float throttle, float brake)
    {
        Dig();
        BeginDerby();
        Vector3 pen = new(430, 0.5f, 405);
        foreach (int side in (int[])[-1, 1])
        {
            // Walls 0.6 m thick at 2 m to each side and 3.5 m to each end leave 3.4 by 6.4 m, too
            // little to get going.
            Wall(pen + 2 * side * Vector3.UnitX, new Vector3(0.6f, 6, 7));
            Wall(pen + 3.5f * side * Vector3.UnitZ, new Vector3(5, 6, 0.6f));
        }
        Vehicle.SetPose(pen, Quaternion.Identity);
        Drive(throttle, brake);
        Frames(60 * 5);
        // Shows that the pen really holds him for five seconds, so that only being set free can
        // take him out of it.
        Assert.InRange(Vector3.Distance(Vehicle.Position, pen), 0, 2);
        Frames(60 * 4);
        Assert.InRange(Vector3.Distance(Vehicle.Position, pen), 4, 60);
    }

    /// <summary>The rival stands in the player's flank, and a wreck behind the rival, whose nose is at the wall, too.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void ARivalLetsGoOfAPlayerInACornerOfWalls(int skill)
    {
        race.missionAiLevel = skill;
        BeginDerby();
        Vector3 corner = new(600, 0.5f, 600);
        // The wall's near face is 1.1 m to the left of the player's middle; the next one's is 2.7
        // m ahead of it.
        Wall(corner + new Vector3(-1.6f, 0, 0), new Vector3(1, 6, 30));
        Wall(corner + new Vector3(0, 0, 3.2f), new Vector3(30, 6, 1));
        GameObject[] rivals = [.. field.cars.Where(car => car != Vehicle).Select(car => car!)];
        SimpleAICarController wreck = rivals[0].Get<SimpleAICarController>()!;
        wreck.Fight(20);
        wreck.lastDmgTime = -10;
        wreck.ModHp(-30);
        Vehicle.SetPose(corner, Quaternion.Identity);
        // To the right and slightly behind, so that with both walls he is shut in. The wreck
        // behind this rival hinders him from backing off straight.
        rivals[1].SetPose(corner + new Vector3(1.6f, 0, -2.1f), Quaternion.Identity);
        rivals[0].SetPose(corner + new Vector3(5.5f, 0, -5), Quaternion.Identity);
        Drive(throttle: 1);
        float held = 0;
        float longest = 0;
        for (int i = 0; i < 60 * 12; i++)
        {
            Frames(1);
            bool isHeld =
                MathF.Abs(Speed) < 1 && Vector3.Distance(rivals[1].Position, Vehicle.Position) < 6;
            // Counts seconds without a break and begins at 0 again as soon as the player moves or
            // the rival is 6 m away.
            held = isHeld ? held + 1 / 60f : 0;
            longest = MathF.Max(longest, held);
        }
        Assert.InRange(longest, 0, 4);
    }

    [Fact]
    public void WhoNeverMovesInADerbyComesLastOrNearlySo()
    {
        Dig();
        (race.missionAiLevel, race.aiOpponents) = (2, 3);
        BeginDerby();
        for (int second = 0; second < 180 && MissionController.Current!.hitPoints >= 1; second++)
            Frames(60);
        Assert.True(MissionController.Current!.hitPoints < 1);
        // Of four vehicles, so he has outlasted one rival at most.
        Assert.InRange(field.PlayerPosition, 3, 4);
    }

    [Fact]
    public void ACrateOfRocketsGoesOffAndHurtsWhoeverIsNear()
    {
        BeginDerby();
        MissionController run = MissionController.Current!;
        GameObject crate = new("Crate") { Position = Vehicle.Position + 4 * Vector3.UnitX };
        crate.Add<RocketCrate>().burning = 2.2f;
        float before = run.hitPoints;
        // A destroyed object compares equal to null, which ends the loop in the frame of the
        // blast. The hit points are read again before each frame, so only that frame's damage is
        // measured and not what rivals did earlier.
        while (crate != null)
        {
            before = run.hitPoints;
            Frames(1);
        }
        Assert.InRange(before - run.hitPoints, 10, 30);
        // The blast also throws him upwards.
        Assert.True(Vehicle.Get<RigidBody>()!.Velocity.Y > 1);
    }

    [Fact]
    public void InAnEasyDerbyNoRivalIsMuchHeavierThanThePlayer()
    {
        (race.missionAiLevel, race.aiOpponents) = (1, 3);
        BeginDerby();
        Assert.Equal(4, field.cars.Count);
        // The player's own vehicle is in the list and passes with a ratio of 1. If it weighs 2000,
        // no rival may weigh more than 2600.
        Assert.All(field.cars, car => Assert.InRange(Weight(car!), 1, 1.3f * Weight(Vehicle)));

        static float Weight(GameObject car) =>
            Setup.WeightOf(car.Get<VehicleInfo>()!.vehiclePreset!.modelId);
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(2, 2)]
    public void FewRivalsComeToANewcomerAtOnceAndTheyLetGoOfHimAgain(int skill, int most)
    {
        (race.missionAiLevel, race.aiOpponents) = (skill, 3);
        BeginDerby();
        // Who touches no pedal is everybody's target in the second one.
        Drive(throttle: 0.2f, steer: 1);
        SimpleAICarController[] rivals =
        [
            .. field
                .cars.Where(car => car != Vehicle)
                .Select(static car => car!.Get<SimpleAICarController>()!),
        ];
        int meetings = 0;
        // For each rival: the seconds for which it has been close to the player.
        float[] held = new float[rivals.Length];
        float longest = 0;
        for (int i = 0; i < 60 * 60 && MissionController.Current!.hitPoints >= 1; i++)
        {
            Frames(1);
            for (int at = 0; at < rivals.Length; at++)
            {
                bool isClose =
                    !rivals[at].deadCar
                    && Vector3.Distance(rivals[at].Position, Vehicle.Position) < 6;
                // Must come before the time is counted up: a meeting begins in the frame in which
                // a rival is close and his time is still 0.
                meetings += isClose && held[at] == 0 ? 1 : 0;
                held[at] = isClose ? held[at] + 1 / 60f : 0;
                longest = MathF.Max(longest, held[at]);
            }
            // Checked in each frame: at level 0 one rival at a time may be after him, at level 2
            // two. Wrecks don't count.
            Assert.InRange(
                rivals.Count(rival => !rival.deadCar && rival.currentTarget == Vehicle),
                0,
                most
            );
        }
        // Too few meetings would mean that the rivals avoid him, which the limits on targets and
        // time alone wouldn't show.
        Assert.InRange(meetings, 3, 30);
        Assert.InRange(longest, 0, 6);
    }

    /// <summary>
    /// A newcomer who steers at the nearest rival, not too fast in bends, and backs off when he is stuck is seldom out before
    /// he has wrecked somebody. A single fight says little, because luck decides many blows.
    /// </summary>
    [Fact]
    public void WhoRamsInADerbyIsSeldomOutBeforeHeHasWreckedSomebody()
    {
        const int Fights = 6;
        (race.missionAiLevel, race.aiOpponents) = (0, 3);
        int won = 0;
        int lost = 0;
        for (int fight = 0; fight < Fights; fight++)
        {
            BeginDerby();
            float seconds = RamUntilSomebodyIsOut();
            // Counted apart from the losses, as a fight can end with a wreck on both sides.
            won += race.playerKills > 0 ? 1 : 0;
            if (MissionController.Current!.hitPoints < 1)
            {
                Assert.True(seconds > 30, $"Wrecked after {seconds:0} s");
                lost++;
            }
            // Ends this derby, mends the vehicle and lets go of the pedals, so that the next one
            // begins alike. RamUntilSomebodyIsOut needs the count of wrecks at 0 again, or it
            // would end at once.
            race.FailMission(Mission.Cancelled);
            race.StopMissionObjects();
            Vehicle.Get<VehicleInfo>()!.Health.RepairVehicle();
            Drive();
            Frames(60);
        }
        // Luck may cost him two of the six fights, but not three.
        Assert.True(won > 0 && lost <= Fights / 3, $"{won} won, {lost} lost of {Fights}");
    }

    /// <summary>Fights until the player has wrecked somebody or is wrecked, and returns after how many seconds that was.</summary>
    float RamUntilSomebodyIsOut()
    {
        MissionController run = MissionController.Current!;
        int slow = 0;
        int backs = 0;
        int i = 0;
        for (; i < 60 * 150 && run.hitPoints >= 1 && race.playerKills == 0; i++)
        {
            // The nearest rival that still exists and isn't wrecked. With none left MinBy gives
            // null, and the fight is over.
            GameObject? nearest = field
                .cars.Where(static car =>
                    car.Living()?.Get<SimpleAICarController>() is { deadCar: false }
                )
                .MinBy(car => Vector3.Distance(car!.Position, Vehicle.Position));
            if (nearest == null)
                break;
            Vector3 at = Vehicle.InverseTransformDirection(nearest.Position - Vehicle.Position);
            // The angle to the rival, 0 straight ahead and positive to the right. At 30 degrees it
            // is 0.52, which gives 0.79; from about 38 degrees on he steers fully.
            float steer = Math.Clamp(1.5f * MathF.Atan2(at.X, at.Z), -1, 1);
            slow = MathF.Abs(Speed) < 1.5f ? slow + 1 : 0;
            // After more than 40 slow frames he backs off. The 80 are set anew while he is still
            // stuck, so they run down only once he moves, and the negative values after that do
            // nothing.
            backs = slow > 40 ? 80 : backs - 1;
            // Backwards he steers the other way, which turns the nose towards the rival.
            if (backs > 0)
                Drive(brake: 1, steer: -steer);
            else
                Drive(throttle: Speed < (MathF.Abs(steer) < 0.9f ? 12 : 6) ? 1 : 0, steer: steer);
            Frames(1);
        }
        return i / 60f;
    }
}
