/*
 * Plays missions on a test ground with a real vehicle. A mission is written as section text,
 * MissionScene.Add builds it, and after it reports started it is chosen and begun through
 * MissionController.Current; the tests then step frames and wait for a state. Choose has to come
 * before startActiveMission, and a vehicle can drive only once waitToStart has ended. Results are
 * read from checkpoints, balances, offers and story stages. The tests at the end look at the
 * stored definitions and the lists that menus take from them.
 */
using System.Text;

namespace Vostrane.Tests;

/// <summary>
/// While a mission is running, restrictMissionStarts is true; waiting for it to become false
/// therefore means waiting for the end, whether won or lost.
/// </summary>
public sealed class MissionTests : VehicleTest
{
    readonly MissionController missions;
    readonly Mission run;
    readonly Mission crawl;

    /// <summary>Straight ahead of the player's place; the crawl lies apart.</summary>
    public MissionTests()
    {
        // Places are given as x and z. The run leads from z 150 over two checkpoints to its end at
        // 215, so a complete drive leaves checkNo at 2. Crawls are numbered from 11 on.
        MissionScene.Add(
            SectionText.Parse(
                """
                [run Straight]
                number 1
                marker 100 150 0
                check 100 175
                check 100 195
                end 100 215
                [crawl CrawlAside]
                number 11
                marker 300 100 0
                check 300 130
                end 300 150
                """,
                "missions"
            ),
            null
        );
        missions = MissionController.Current!;
        OpenAccount();
        (run, crawl) = (Mission("Straight"), Mission("CrawlAside"));
        // The time limits are set only after both missions have started, so that nothing done
        // during their start-up can replace them.
        Until(() => run.started && crawl.started);
        run.timeLimit = crawl.timeLimit = 60;

        static Mission Mission(string name) =>
            GameObject.FindByName(name)!.GetInChildren<Mission>()!;
    }

    /// <summary>
    /// Steps one frame between two questions and fails after 3601 frames, which is a minute of game
    /// time at 60 frames a second.
    /// </summary>
    static void Until(Func<bool> done)
    {
        for (int frame = 0; !done(); frame++)
        {
            Assert.InRange(frame, 0, 3600);
            Frames(1);
        }
    }

    MobileCarController Driver => Vehicle.Get<MobileCarController>()!;

    /// <summary>
    /// Choose only picks the mission, and startActiveMission begins whichever is picked, so the two
    /// calls can't change places.
    /// </summary>
    void Start(Mission mission)
    {
        missions.Choose(mission);
        missions.startActiveMission();
    }

    [Fact]
    public void ARunIsCountedDownDrivenWonAndPaidAlsoWithoutAnInterfaceButLessIfMerelyRepeated()
    {
        (int points, int gold, int parts) = Balances();
        // Each time well below the target time. The mission pays 1200 points.
        foreach (int share in (int[])[100, 50, 25])
        {
            // The share is read before the start because winning changes it. The three wins pay
            // 1200, 600 and 300 points, 2100 together.
            Assert.Equal(share, new MissionOffer(run).PayShare);
            Start(run);
            Assert.Equal(140, missions.hitPoints);
            Drive(throttle: 1);
            // The throttle is fully open during these frames, so only the hold at the start keeps
            // the vehicle near the marker.
            Frames(390);
            // Nobody gets away before "GO!".
            Assert.InRange(Vector3.Distance(Vehicle.Position, run.Position), 0, 1.5f);
            Until(() => !missions.restrictMissionStarts);
            Assert.Equal(2, run.checkNo);
            Assert.Equal(run, missions.lastMission);
            // The comparison is written out because a destroyed object equals null although the
            // reference is still set; Assert.Null would look at the reference alone.
            Assert.True(missions.activatedMission == null);
            missions.resetHalos();
            points += 1200 * share / 100;
        }
        Assert.Equal((points, gold + 2, parts + 1), Balances());
        // It pays in full again after another mission, and on the next day.
        PlayerProgress progress = NativeManager.playerData3.Progress;
        // Each condition is tried alone: first the run is still the last one won, but yesterday;
        // then the day is today again, but another mission was won last. Either is enough for full
        // pay.
        progress.lastWonOn = DateTime.Today.AddDays(-1);
        Assert.Equal(100, new MissionOffer(run).PayShare);
        progress.lastWonOn = DateTime.Today;
        progress.KeepLastWon("another");
        Assert.Equal(100, new MissionOffer(run).PayShare);
    }

    [Fact]
    public void AnotherVehicleDoesNotMoveTheRunOn()
    {
        Start(run);
        Until(() => !Driver.waitToStart);
        // The other vehicle is set down 12 before the checkpoint and must end more than 5 beyond
        // it, a way of 17. At a speed of 15, 90 frames allow for about 22, so it surely passes
        // through the checkpoint without moving checkNo.
        Vector3 next = run.nextMissionObjective!.Position + new Vector3(0, 1, -12);
        GameObject other = VehicleSpawner.Current!.SpawnNewVehicleNoStrings(
            new VehiclePreset(0),
            next,
            Quaternion.Identity,
            false
        )!;
        Frames(60);
        other.Get<RigidBody>()!.Velocity = 15 * other.Forward;
        Frames(90);
        Assert.True(other.Position.Z > next.Z + 5);
        Assert.Equal(0, run.checkNo);
    }

    /// <summary>The road goes north and then east; its first checkpoint lies behind the bend.</summary>
    [Theory]
    [InlineData(300, 310, 300, 335)]
    [InlineData(300, 340, 315, 350)]
    [InlineData(318, 312, 300, 337)]
    [InlineData(325, 350, 340, 350)]
    public void TheWayToACheckpointFollowsTheRoad(float x, float z, float aheadX, float aheadZ)
    {
        // The road runs from (300, 300) to (300, 350) and on to the checkpoint at (340, 350). From
        // (300, 340) the 25 ahead are 10 to the bend and 15 to the east, which gives (315, 350).
        // From (318, 312) they are measured from the nearest point of the road, z 312, and end at
        // 337. From (325, 350) only 15 are left, and the point stops at the checkpoint instead of
        // going beyond it.
        Mission bend = StartRoundTheBend();
        Vehicle.Position = new Vector3(x, 0, z);
        Vector3 ahead = bend.Ahead(25);
        Assert.Equal((aheadX, aheadZ), (ahead.X, ahead.Z));
        // A vehicle that is put back on its wheels stays there, and looks down the road.
        bend.Reach(bend.Checkpoints[0], Vehicle);
        Until(() => !Driver.waitToStart);
        Vector3 place = Vehicle.Position = bend.Checkpoints[0].Position;
        Driver.ResetCar();
        Assert.InRange(Vector3.Dot(Vehicle.Forward, -Vector3.UnitZ), 0.99f, 1);
        Assert.InRange(Vector3.Distance(Vehicle.Position, place), 0, 2);
    }

    /// <summary>
    /// Somebody who has cut the bend, or left out the next checkpoint, too, is put back before the first one and has to drive
    /// through it. Who is beside the road comes back to it where he is, and on the road he stays there.
    /// </summary>
    [Theory]
    [InlineData(362, 315, 318, 350)]
    [InlineData(385, 300, 318, 350)]
    [InlineData(300, 335, 300, 335)]
    [InlineData(315, 365, 315, 350)]
    public void PuttingBackLeadsToTheRoadBeforeAMissedCheckpoint(
        float x,
        float z,
        float backX,
        float backZ
    )
    {
        // The point (362, 315) is 15 from the last leg but 22 from the one before it, so it counts
        // as beyond the first checkpoint and leads back to (318, 350), 22 before that checkpoint.
        // From (315, 365) the nearest road is the leg still to be driven, so the vehicle only
        // moves across to z 350.
        Mission bend = StartRoundTheBend();
        Until(() => !Driver.waitToStart);
        Vehicle.Position = new Vector3(x, 0, z);
        Driver.ResetCar();
        Assert.InRange(Vector3.Distance(Vehicle.Position, new Vector3(backX, 0, backZ)), 0, 3);
        Frames(60);
        Assert.Equal(0, bend.checkNo);
        Drive(throttle: 1);
        // Only the cases that were put back to x 318 must go on to drive through the checkpoint.
        // This also shows that the vehicle was turned towards it.
        if (backX > 315)
            Until(() => bend.checkNo == 1);
    }

    /// <summary>A player who is put back before a thing that has already held him would only drive into it once more.</summary>
    [Fact]
    public void WhoIsPutBackTwiceAtTheSamePlaceGoesOnBeyondIt()
    {
        StartRoundTheBend();
        Until(() => !Driver.waitToStart);
        // The first reset leaves the vehicle close to z 310, the second one from the same spot
        // must carry it at least 8 further along the road.
        foreach ((float least, float most) in new[] { (306f, 314f), (318, 345) })
        {
            Vehicle.Position = new Vector3(300, 0, 310);
            Frames(2);
            Driver.ResetCar();
            Assert.InRange(Vehicle.Position.Z, least, most);
            // The next ResetCar has to wait until the timeout of this one is over.
            Until(() => !Driver.resetTimeout);
        }
    }

    /// <summary>Where all ground is deep mud, a firm place would be so far away that the mission was lost.</summary>
    [Fact]
    public void PuttingBackStaysCloseBehindOnARoadThroughMud()
    {
        GameObject.FindByName("Ground")!.Get<BoxCollider>()!.Material = GroundKinds.Material(
            CarDynamics.SurfaceType.mud
        );
        StartRoundTheBend();
        Until(() => !Driver.waitToStart);
        // From z 340 the vehicle may go back by 2 to 15, although no firm ground is to be found
        // there or anywhere else.
        Vehicle.Position = new Vector3(300, 0, 340);
        Driver.ResetCar();
        Assert.InRange(Vehicle.Position.X, 298, 302);
        Assert.InRange(Vehicle.Position.Z, 325, 338);
    }

    /// <summary>
    /// Beside a crawl's trail is often the edge from which its driver has just fallen. In a run he is put back on to the road only
    /// from far below, such as out of a gorge.
    /// </summary>
    [Theory]
    [InlineData("crawl", 0, 300)]
    [InlineData("run", 0, 306)]
    [InlineData("run", -6, 300)]
    public void PuttingBackLeadsOnToATrailAndOutOfGorges(string kind, float y, float x)
    {
        StartRoundTheBend(kind);
        Until(() => !Driver.waitToStart);
        // The vehicle stands 6 beside the road. That is enough to be put back in a crawl, while in
        // a run at road height it stays at x 306; from 6 below, the run takes it back to x 300,
        // too.
        Vehicle.Position = new Vector3(306, y, 325);
        Driver.ResetCar();
        Assert.InRange(Vector3.Distance(Vehicle.Position, new Vector3(x, 0, 325)), 0, 2);
    }

    /// <summary>
    /// Whoever drowns in a pond beside the road, or stands far off it, is soon back on it without any key. Who waits on the road or
    /// close beside it stays there.
    /// </summary>
    [Theory]
    [InlineData(320, true, 7, 300)]
    [InlineData(320, false, 14, 300)]
    [InlineData(304, false, 20, 304)]
    public void WhoIsStuckOffTheRoadIsPutBackByHimself(
        float x,
        bool isPond,
        int seconds,
        float backX
    )
    {
        StartRoundTheBend();
        Until(() => !Driver.waitToStart && !Driver.resetTimeout);
        if (isPond)
        {
            // The water reaches from x 310 to 340 and from z 305 to 335. The vehicle at x 320 is
            // in it, but the road at x 300 is dry, so being put back there ends the drowning.
            GameObject pond = new("Pond")
            {
                Layer = Layers.Water,
                Position = new Vector3(325, 3, 320),
            };
            BoxCollider water = pond.Add<BoxCollider>();
            (water.Size, water.IsTrigger) = (new Vector3(30, 12, 30), true);
            pond.Add<WaterPhysicsManager>();
        }
        Vehicle.Position = new Vector3(x, 0, 320);
        // Sixty frames make a second. A drowned vehicle has 7 seconds to be back, one on dry land
        // 14, and the one only 4 beside the road must still be there after 20.
        Frames(60 * seconds);
        Assert.InRange(Vector3.Distance(Vehicle.Position, new Vector3(backX, 0, 320)), 0, 3);
    }

    /// <summary>Where a road is driven twice, whoever reaches a checkpoint is on the later leg to it, too.</summary>
    [Fact]
    public void NobodyHasMissedACheckpointThatHeWillPassAgain()
    {
        // The stretch from z 300 to 350 at x 300 belongs to the first leg and to the third. At
        // (300, 350) the vehicle is thus at the first and the third checkpoint alike, and a search
        // for the nearest leg could take the second one for missed.
        Mission laps = StartRoute(
            """
            [run Bend]
            number 2
            marker 300 300 0
            way 300 300  300 350
            check 300 350
            way 300 390  340 390
            check 340 390
            way 340 300  300 300  300 350
            check 300 350
            end 300 390
            """
        );
        Until(() => !Driver.waitToStart);
        Drive(throttle: 1);
        // The assertion is inside the condition so that it is checked before every frame of the
        // drive and not only at its end.
        Until(() =>
        {
            Assert.False(laps.HasMissedCheckpoint);
            return Vehicle.Position.Z > 360;
        });
        Assert.Equal(1, laps.checkNo);
    }

    /// <summary>
    /// The road goes 50 north and 40 east to the first checkpoint, 50 south to the second one and
    /// 60 east to the end. Its legs lie far enough apart that a place beside the road belongs
    /// clearly to one of them. The kind decides which rules for putting back apply.
    /// </summary>
    Mission StartRoundTheBend(string kind = "run") =>
        StartRoute(
            $"""
            [{kind} Bend]
            number 2
            marker 300 300 0
            way 300 300  300 350  340 350
            check 340 350
            way 340 300
            check 340 300
            way 400 300
            end 400 300
            """
        );

    /// <summary>
    /// The section has to name its mission "Bend", since it is looked up by that name. The method
    /// returns while the start may still hold the vehicle, so whoever wants to drive or reset waits
    /// for waitToStart first.
    /// </summary>
    static Mission StartRoute(string section)
    {
        MissionScene.Add(SectionText.Parse(section, "missions"), null);
        Mission bend = GameObject.FindByName("Bend")!.GetInChildren<Mission>()!;
        Until(() => bend.started);
        MissionController.Current!.Choose(bend);
        MissionController.Current.startActiveMission();
        return bend;
    }

    [Fact]
    public void WhatGoesOnlyOnceIsClosedWhenItIsWon()
    {
        MissionScene.Add(
            SectionText.Parse(
                """
                [run Jubilee]
                number 3
                marker 500 150 0
                check 500 175
                end 500 195
                once
                """,
                "missions"
            ),
            null
        );
        Mission jubilee = GameObject.FindByName("Jubilee")!.GetInChildren<Mission>()!;
        Until(() => jubilee.started);
        MissionController control = MissionController.Current!;
        control.Choose(jubilee);
        control.startActiveMission();
        Drive(throttle: 1);
        Until(() => !control.restrictMissionStarts);
        Assert.Equal(jubilee, control.lastMission);
        control.resetHalos();
        Assert.True(new MissionOffer(jubilee).IsSpent);
        // A spent mission can still be chosen, but starting it must have no effect, so
        // restrictMissionStarts stays false.
        control.Choose(jubilee);
        control.startActiveMission();
        Assert.False(control.restrictMissionStarts);
    }

    [Fact]
    public void WhoArrivesAsTheClockRunsOutHasWonForTheList()
    {
        MissionScene.Add(
            SectionText.Parse(
                """
                [run Hop]
                number 2
                marker 500 150 0
                end 500 168
                """,
                "missions"
            ),
            null
        );
        Mission hop = GameObject.FindByName("Hop")!.GetInChildren<Mission>()!;
        Until(() => hop.started);
        MissionController.Current!.Choose(hop);
        // One second is too short for the 18 to the end, so the clock runs out on the way and the
        // vehicle arrives during the time of grace.
        hop.timeLimit = 1;
        List<RunResult> results = [];
        // The event is static, so the handler is removed in the finally block; otherwise a failed
        // test would go on collecting the results of later ones.
        MissionResults.Ended += results.Add;
        try
        {
            Assert.False(new MissionOffer(hop).IsDone);
            MissionController.Current.startActiveMission();
            Drive(throttle: 1);
            Until(() => hop.failGraceHappening);
            Until(() => !MissionController.Current.restrictMissionStarts);
        }
        finally
        {
            MissionResults.Ended -= results.Add;
        }
        RunResult won = Assert.Single(results);
        // The result shows the limit of 1 second and not the longer time really driven. There was
        // no best time before, which makes this one a record.
        Assert.Equal((1, null, true), (won.Seconds, won.BestBefore, won.IsRecord));
        Assert.True(new MissionOffer(hop).IsDone);
    }

    /// <summary>
    /// The target of 40 is itself still in time; the bonus is gone one second later. The result is
    /// made by hand, so nothing has to be driven.
    /// </summary>
    [Theory]
    [InlineData(40, 50)]
    [InlineData(41, 0)]
    public void WhoTakesExactlyTheTargetTimeIsInTimeAndPaidForIt(int seconds, int bonus)
    {
        RunResult result = new(MissionKind.Run, 1) { Seconds = seconds };
        Assert.Equal(bonus, new MissionResults(run).InTime(result, 40).TimeBonus);
    }

    [Fact]
    public void ACrateOfRocketsStandsInTheWayUntilItsFuseEnds()
    {
        // The crate stands 8 ahead. Under half throttle the truck must have moved, but by no more
        // than 7 after 200 frames, which shows that the crate blocks it.
        GameObject crate = ModelTemplates
            .LoadOrStandIn("Props/FireworkCrate")
            .Copy(Vehicle.Position + new Vector3(0, 0, 8), Quaternion.Identity);
        float before = Vehicle.Position.Z;
        float highest = 0;
        Drive(throttle: 0.5f);
        Frames(200);
        Assert.InRange(Vehicle.Position.Z, before + 1, before + 7);
        Assert.True(crate != null);
        // The variable is not assigned again; it equals null once the crate has been destroyed,
        // which marks the end of the fuse.
        Until(() => crate == null);
        // The height is followed for 90 frames after the crate is gone, because the truck is
        // thrown up and comes down again. A peak below 2 would be no real push, one above 6 too
        // much.
        for (int frame = 0; frame < 90; frame++)
        {
            Frames(1);
            highest = MathF.Max(highest, Vehicle.Position.Y);
        }
        Assert.InRange(highest, 2, 6);
    }

    [Fact]
    public void ACancelledStartLetsGoAtOnceAndLeavesNothingThatEndsTheNextRun()
    {
        Start(run);
        // After 300 frames the start still holds the vehicle, so the cancellation has to undo that
        // hold, the limit on turning included.
        Frames(300);
        missions.CancelMission();
        Assert.False(Driver.waitToStart);
        Assert.True(Body.MaxAngularVelocity > 1);
        // One run dies of its clock's last second, the next one begins in its time of grace.
        run.timeLimit = 1;
        Start(run);
        Until(() => run.failGraceHappening);
        // The longer limit is set before the restart, so that only the old run's grace could end
        // the new one. It is still running 600 frames later.
        run.timeLimit = 60;
        missions.RestartMission();
        Frames(600);
        Assert.True(missions.restrictMissionStarts);
        // A short limit then shows that the clock still ends a restarted run in the usual way.
        run.timeLimit = 1;
        missions.RestartMission();
        Until(() => !missions.restrictMissionStarts);
        Assert.Equal(0, run.checkNo);
    }

    [Fact]
    public void AnotherTryBeginsInARepairedVehicle()
    {
        Start(run);
        Until(() => !Driver.waitToStart);
        CarDamage damage = Vehicle.Get<CarDamage>()!;
        // The wall is put 6 ahead and hit at a speed of 18, which damages at least one component
        // by more than a tenth.
        GameObject wall = new("Wall") { Position = Vehicle.Position + 6 * Vehicle.Forward };
        wall.Add<BoxCollider>().Size = new Vector3(10, 4, 1);
        Body.Velocity = 18 * Vehicle.Forward;
        Until(() => damage.componentHealthPercentages.Any(static health => health < 0.9f));
        missions.RestartMission();
        // The wall is removed while the start still holds the vehicle, so that it can't do damage
        // again on the next try.
        GameObject.Destroy(wall);
        Until(() => !Driver.waitToStart);
        Assert.All(
            damage.componentHealthPercentages,
            static health => Assert.InRange(health, 0.99f, 1)
        );
    }

    [Fact]
    public void ARacesParIsThatOfAllItsLaps()
    {
        MissionScene.Add(
            SectionText.Parse(
                """
                [race Round]
                number 1
                par 90
                laps 3
                marker 300 300 0
                way 300 300  300 350  340 350
                check 340 350
                way 340 300
                end 340 300
                """,
                "missions"
            ),
            null
        );
        Mission race = GameObject.FindByName("Round")!.GetInChildren<Mission>()!;
        Until(() => race.started);
        AIWaypoints course = race.aiWP!;
        // The par of 90 is for all three laps, not for one. Half of that way would take 45 seconds
        // at an even pace; the wide range below leaves room for an uneven one.
        Assert.Equal(90, course.ParTo(3 * course.Length), 0.1f);
        Assert.InRange(course.ParTo(1.5f * course.Length), 35, 55);
    }

    [Fact]
    public void ARunSetsUpItsOwnThingsAndPutsTheOthersBack()
    {
        GameObject ramps = new("ramps");
        GameObject playground = new("playground");
        GameObject crates = new("crates");
        MissionScene.Add(
            SectionText.Parse(
                """
                [run SetUp]
                number 2
                marker 100 300 0
                adds ramps
                hides playground
                renews crates
                end 100 330
                """,
                "missions"
            ),
            null
        );
        Mission mission = GameObject.FindByName("SetUp")!.GetInChildren<Mission>()!;
        Until(() => mission.started);
        // Before the first start, things to be added are hidden, things to be hidden are there,
        // and the pattern for renewed things is switched off, since only copies of it are used.
        Assert.Equal((false, true, false), (ramps.Active, playground.Active, crates.Active));
        GameObject? first = null;
        for (int round = 0; round < 2; round++)
        {
            mission.mControl!.Choose(mission);
            mission.mControl.startActiveMission();
            Frames(3);
            Assert.Equal((true, false), (ramps.Active, playground.Active));
            GameObject fresh = GameObject.FindByName("crates(Clone)")!;
            // In the first round this shows that a copy exists at all, in the second one that it
            // is a new copy and not the one from before.
            Assert.False(fresh == first);
            first = fresh;
            mission.mControl.CancelMission();
            // Cancelling and clearing away are separate calls, and the two frames after them let
            // the copy's destruction take effect.
            mission.StopMissionObjects();
            Frames(2);
            Assert.Equal((false, true), (ramps.Active, playground.Active));
            Assert.True(fresh == null);
        }
    }

    [Fact]
    public void ALostPartIsLoadedUpAtItsCheckpointAndLiesThereAgainAtTheNextStart()
    {
        // Each part lies about 11 from its own point of the mission, "Near" from the checkpoint
        // and "Far" from the end, but some 90 from the other one, so a checkpoint can take only
        // its own part.
        GameObject lost = new("lost");
        new GameObject("Near", lost) { Position = new Vector3(104, 0, 320) }.Add<LostPart>();
        new GameObject("Far", lost) { Position = new Vector3(104, 0, 420) }.Add<LostPart>();
        MissionScene.Add(
            SectionText.Parse(
                """
                [run Search]
                number 2
                marker 100 300 0
                renews lost
                check 100 330
                end 100 430
                """,
                "missions"
            ),
            null
        );
        Mission mission = GameObject.FindByName("Search")!.GetInChildren<Mission>()!;
        Until(() => mission.started);
        for (int round = 0; round < 2; round++)
        {
            mission.mControl!.Choose(mission);
            mission.mControl.startActiveMission();
            Frames(3);
            // The parts are looked for under the copy, since the pattern keeps both. A new copy at
            // the second start is what brings "Near" back.
            GameObject parts = GameObject.FindByName("lost(Clone)")!;
            Assert.Equal(["Near", "Far"], parts.Children.Select(static o => o.Name));
            mission.Reach(mission.Checkpoints[0], Vehicle);
            Frames(2);
            Assert.Equal(["Far"], parts.Children.Select(static o => o.Name));
            mission.mControl.CancelMission();
            mission.StopMissionObjects();
            Frames(2);
        }
    }

    [Fact]
    public void HiddenPartsAreFoundInAnyOrderAndOnlyTheLastEndsTheSearch()
    {
        GameObject lost = new("hidden");
        foreach (float z in (float[])[340, 380])
            new GameObject("Part", lost) { Position = new Vector3(130, 0, z) }.Add<LostPart>();
        MissionScene.Add(
            SectionText.Parse(
                """
                [story-run Hunt]
                number 2
                track 2
                id 2
                stage 4
                time 90
                marker 100 300 0
                end 100 330
                search
                renews hidden
                """,
                "missions"
            ),
            null
        );
        // A story mission is open when its track stands at the mission's id, here track 2 at 2.
        // Winning it moves the track on to the mission's stage, here 4.
        SpecialMissionManager.Reach(2, 2);
        Mission hunt = GameObject.FindByName("Hunt")!.GetInChildren<Mission>()!;
        Until(() => hunt.started);
        hunt.mControl!.Choose(hunt);
        hunt.mControl.startActiveMission();
        Drive(throttle: 1);
        Until(() => hunt.IsUnderWay);
        Drive();
        List<MapSign> signs = [];
        hunt.AddWay(signs, default, default);
        Assert.Empty(signs);
        // The first place is the mission's end point, where a search neither finds anything nor
        // ends. The second one is beside the part that was added last, which shows that the order
        // is free.
        foreach ((float x, float z, int found) in new[] { (100f, 330f, 0), (128, 380, 1) })
        {
            Go(x, z);
            Assert.Equal((found, 2), hunt.Status.Checkpoints);
        }
        // Who finds nothing for a while is shown the next part.
        Frames(620, 0.1f);
        hunt.AddWay(signs, default, default);
        // One part is already found, so the sign must point to the other one, given as x and z.
        Assert.Equal(new Vector2(130, 340), Assert.Single(signs).Place);
        Go(128, 340);
        Assert.Equal(4, SpecialMissionManager.StageOf(2));

        // Puts the vehicle down without a drive. The places used are 2 beside a part, near enough
        // to find it, and the five frames give the search time to notice.
        void Go(float x, float z)
        {
            Vehicle.Position = new Vector3(x, 1, z);
            Vehicle.Get<VehicleInfo>()!.Moved();
            Frames(5);
        }
    }

    [Fact]
    public void EachLostTryGivesTheDriverOfAStoryMoreTime()
    {
        MissionScene.Add(
            SectionText.Parse(
                """
                [story-run Errand]
                number 2
                track 2
                id 2
                stage 4
                time 100
                marker 100 300 0
                end 100 430
                """,
                "missions"
            ),
            null
        );
        SpecialMissionManager.Reach(2, 2);
        Mission errand = GameObject.FindByName("Errand")!.GetInChildren<Mission>()!;
        Until(() => errand.started);
        // Each failed try adds 20 seconds to the 100 of the section. The limit is read straight
        // after the start, before the clock has taken anything off.
        foreach (int limit in new[] { 100, 120, 140 })
        {
            Start(errand);
            Assert.Equal(limit, errand.Status.Seconds);
            errand.FailMission(Mission.OutOfTime);
            errand.StopMissionObjects();
            Frames(2);
        }
    }

    /// <summary>Who loses the load goes on from the last checkpoint; before the first one he has lost the mission.</summary>
    [Theory]
    [InlineData("")]
    [InlineData("check 100 310")]
    public void ATrailerFollowsWhereverTheTruckIsPutAndItsLoadDecides(string check)
    {
        // An empty check leaves a blank line in the section and so a mission without checkpoints,
        // in which a lost load has nowhere to go back to.
        MissionScene.Add(
            SectionText.Parse(
                $"""
                [story-run Tow]
                number 4
                track 2
                id 4
                stage 6
                time 90
                marker 100 300 0
                {check}
                end 100 600
                trailer
                """,
                "missions"
            ),
            null
        );
        SpecialMissionManager.Reach(2, 4);
        Mission tow = GameObject.FindByName("Tow")!.GetInChildren<Mission>()!;
        Until(() => tow.started);
        tow.mControl!.Choose(tow);
        tow.mControl.startActiveMission();
        Drive(throttle: 1);
        Until(() => tow.IsUnderWay);
        Frames(300);
        Trailer trailer = GameObject.FindFirst<Trailer>(true)!;
        Assert.InRange(Vehicle.Position.Z, 320, 500);
        AssertBehind();

        // The truck is put 30 to the side in one step. The trailer has to be behind it again
        // within 60 frames, with its load still on.
        Vehicle.Position = new Vector3(130, 1, 400);
        Vehicle.Get<VehicleInfo>()!.Moved();
        Frames(60);
        AssertBehind();
        Assert.False(trailer.HasLostLoad);

        // The load hangs on this joint, so destroying it makes the load fall off.
        GameObject.Destroy(GameObject.FindFirst<FixedJoint>(true));
        // Either outcome ends the wait: the mission is over, or there is a trailer with its load
        // on. The trailer is looked up anew because being put back may bring another one.
        Until(() =>
            !tow.mControl.restrictMissionStarts
            || GameObject.FindFirst<Trailer>(true) is { HasLostLoad: false }
        );
        Assert.Equal(check != "", tow.mControl.restrictMissionStarts);
        if (check != "")
            Assert.InRange(Vector3.Distance(Vehicle.Position, new Vector3(100, 0, 310)), 0, 20);
        // Losing the load must not move the story on in either case, so the track stays at 4.
        Assert.Equal(4, SpecialMissionManager.StageOf(2));

        void AssertBehind()
        {
            // Measured in the truck's own space, so that it holds for any heading: 4 to 7 behind
            // and at most 1.5 to the side.
            Vector3 place = Vehicle.InverseTransformPoint(trailer.Position);
            Assert.InRange(place.Z, -7, -4);
            Assert.InRange(place.X, -1.5f, 1.5f);
        }
    }

    [Fact]
    public void ALorryDrivesAwayUntilItIsCaughtAndIsGoneAfterACancelledChase()
    {
        MissionScene.Add(
            SectionText.Parse(
                """
                [story-run Chase]
                number 4
                track 0
                id 0
                stage 2
                time 90
                marker 100 300 0
                way 100 300 100 500
                end 100 900
                lorry 60
                """,
                "missions"
            ),
            null
        );
        Mission chase = GameObject.FindByName("Chase")!.GetInChildren<Mission>()!;
        Until(() => chase.started);
        // The mission's end point travels with the lorry, so its place is noted here and must be
        // restored when the chase is cancelled.
        Vector3 end = chase.MissionEndPoint!.Position;
        for (int round = 0; round < 2; round++)
        {
            chase.mControl!.Choose(chase);
            chase.mControl.startActiveMission();
            Drive(throttle: 1);
            Until(() => chase.IsUnderWay);
            Frames(60);
            Assert.InRange(chase.ToObjective, 50, 75);
            // The second chase is left running, and the rest of the test goes on with it.
            if (round > 0)
                break;
            chase.mControl.CancelMission();
            chase.StopMissionObjects();
            Frames(2);
            Assert.Equal(end, chase.MissionEndPoint.Position);
        }
        // It stays ahead of a truck that only goes straight on. Who comes up beside it has caught it.
        Until(() => Vehicle.Position.Z > 600);
        Assert.InRange(chase.ToObjective, 15, 60);
        // Five behind the lorry counts as caught. The last assertion shows that the chase ended on
        // the way and not at the road's end at z 900.
        Vehicle.Position = chase.MissionEndPoint!.Position - 5 * Vector3.UnitZ;
        Until(() => !chase.mControl!.restrictMissionStarts);
        Assert.Equal(2, SpecialMissionManager.StageOf(0));
        Assert.InRange(Vehicle.Position.Z, 600, 880);
    }

    [Fact]
    public void BlowsCountTwiceInACrawlButNotAtOnceNorTooOften()
    {
        // The points run from 140 to 80 to 20 and then below zero, as a blow of 50 takes off 60
        // here. A blow right after the start doesn't count, nor does one that follows another
        // after only 60 frames; after 100 frames it does.
        Start(crawl);
        missions.modHp(-50);
        Assert.Equal(140, missions.hitPoints);
        Frames(130);
        missions.modHp(-50);
        Assert.Equal(80, missions.hitPoints);
        Frames(60);
        missions.modHp(-50);
        Assert.Equal(80, missions.hitPoints);
        Until(() => !Driver.waitToStart);
        missions.modHp(-50);
        // About 20 points are left, and the vehicle burns. The next blow makes it explode, and the
        // end of the mission brings it back to life.
        Assert.True(missions.fire!.Active);
        Frames(100);
        missions.modHp(-50);
        Frames(2);
        Assert.True(Driver.deadCar && missions.exploded);
        Until(() => !missions.restrictMissionStarts);
        Assert.False(Driver.deadCar);
    }

    [Fact]
    public void DamagedDefinitionsLeaveTheOldOnesAndMissionsWithoutAnyKeepTheirValues()
    {
        MissionSelectionManager known = new GameObject("UI").Add<MissionSelectionManager>();
        known.FindMissions();
        Assert.Equal([run, crawl], known.missions);
        string text =
            """{"levelIndex":1,"missionInfos":[{"missionIndex":1,"timeLimit":33}],"raceInfos":[],"derbyInfos":[]}""";
        known.DeserializeOnlineMissionInfos([text]);
        // One broken text among the new ones must leave the definitions as they were: still a
        // single level, with its limit of 33.
        known.DeserializeOnlineMissionInfos([text, "{"]);
        ExpectError("can't be read");
        Assert.Equal(33, Assert.Single(known.allMissionInfos).missionInfos[0].timeLimit);
        // The text names only mission 1, so the crawl keeps the limit set in the constructor.
        Assert.Equal(60, crawl.timeLimit);
    }

    /// <summary>Menus list what a level defines without loading it, and the events of the day name places in these lists.</summary>
    [Theory]
    [InlineData(1, 9, 5, "PitCircuit BridgeSprint ForestCircuit RidgeRace")]
    [InlineData(2, 8, 5, "HighwaySprint CanyonRace SandCircuit DuneRace")]
    [InlineData(6, 4, 0, "")]
    public void EachLevelsMissionsAreListedByNumberAndItsRacesFromTheEasiestOn(
        int level,
        int runs,
        int crawls,
        string races
    )
    {
        MissionSelectionManager known = new GameObject("UI").Add<MissionSelectionManager>();
        known.DeserializeMissionInfos();
        // Levels are counted from 1 and the list from 0.
        SerializedMissionInfoContainer defined = known.allMissionInfos[level - 1];
        // With 9 runs and 5 crawls the numbers must be 1 to 9 and then 11 to 15, without gaps and
        // in this order. A level with no crawls adds an empty range.
        Assert.Equal(
            [.. Enumerable.Range(1, runs), .. Enumerable.Range(11, crawls)],
            defined.missionInfos.Select(static info => info.missionIndex)
        );
        // Race names are compared by the part after their first underscore.
        Assert.Equal(
            races,
            string.Join(' ', defined.raceInfos.Select(static i => i.missionName.Split('_')[1]))
        );
        Assert.All(defined.missionInfos, static info => Assert.InRange(info.distance, 50, 5000));
    }
}
