namespace Vostrane.Game;

/// <summary>Places the vehicles of a race on its starting grid.</summary>
public partial class AICarCollection
{
    /// <summary>
    /// Factor on the distances between the lanes of a course without bends. Everybody has one of his own there, as on every drag
    /// strip, and nobody has to swing round a slower vehicle at top speed.
    /// </summary>
    const float OnStrip = 9.2f;

    /// <summary>
    /// The race driven last, and the seed of the random numbers that made its rivals. Whoever starts it again meets the same ones in
    /// their own colours, and can have his revenge.
    /// </summary>
    (Mission? Race, int Seed) met;

    /// <summary>Spawns the rivals behind a start line and puts the player on a random slot among them.</summary>
    public void InstantiateRandomRace(
        int amountCars,
        int desiredLevel,
        GameObject StartPos,
        GameObject checkPoint1
    )
    {
        amountCars = Limit(amountCars, gridOffsets.Length);
        activeMission = StartPos.Get<Mission>();
        if (activeMission == null || met.Race != activeMission)
            met = (activeMission, Now);
        int seed = met.Seed;
        Chance.Game.Restart(seed);
        randomPlayerPos = Chance.Game.Range(0, amountCars);
        playerKills = prevPlayerKills = 0;
        AIWaypoints course = StartPos.GetInChildren<AIWaypoints>()!;
        course.OpenGates(true);
        raceManager = Object.Add<RaceManager>();
        raceManager.waypoints = course;
        raceManager.allCars = new CarTracker?[amountCars + 1];
        raceManager.randomPlayerPos = randomPlayerPos;
        raceManager.numberOfLaps = currentRace.Living()?.Laps ?? 1;
        // Turn the starting grid along the road at the first waypoint. Turning it towards the next waypoint would be wrong
        // where the road bends before that.
        Object.SetPose(StartPos.Position, course.Waypoints[0].Rotation);
        PlacePlayer();
        raceManager.Init();
        float own = PlayerVehicle.Current!.vehiclePreset!.OverallLevel();
        raceManager.ExpectedPace = UsualPace.Expect(own);
        int lost = activeMission.Living()?.Failures ?? 0;
        float[] paces = UsualPace.DrawField(
            amountCars,
            LevelList.Current.HardnessOf(desiredLevel),
            lost,
            own
        );
        filling = StartRoutine(
            FillField(
                seed,
                amountCars,
                desiredLevel,
                false,
                (build, slot) =>
                {
                    Chance.Game.Restart(seed + slot);
                    AddRival(
                        build,
                        slot,
                        desiredLevel,
                        paces[slot > randomPlayerPos ? slot - 1 : slot],
                        paces.Max(),
                        own,
                        lost,
                        StartPos,
                        checkPoint1
                    );
                },
                static () => Chance.Game.Restart(Now)
            )
        );
    }

    void AddRival(
        VehiclePreset build,
        int slot,
        int level,
        float pace,
        float best,
        float own,
        int lost,
        GameObject start,
        GameObject goal
    )
    {
        if (Spawn(build, start, goal) is not { } driver)
            return;
        GameObject car = driver.Object;
        car.Add<Loosener>();
        driver.Pace.Drawn = pace;
        driver.Pace.DrawCare(
            NativeManager.playerData3.Progress.racePace <= 0,
            pace == best,
            own,
            lost
        );
        PutOnGrid(car, slot);
        driver.LineUp(
            start,
            gridOffsets[slot] * GridScale,
            sgridOffsets[slot] * (raceManager!.waypoints!.IsStraight ? OnStrip : 1),
            100 + 20 * raceManager.numberOfLaps
        );
        if (invited.Length == 0)
            car.Get<VehicleInfo>()!.AiColor = RandomColour(Chance.Game.Range(0f, 0.9f));
        SetLevels(driver, level);
        if (raceManager.waypoints.IsStraight)
            car.Get<Drivetrain>()!.Engine.RunLikePlayers();
        cars.Add(car);
        raceManager.allCars[slot] = AddTracker(car, level);
    }

    void PutOnGrid(GameObject car, int slot)
    {
        PutDown(car, Object.TransformPoint(gridOffsets[slot] * GridScale));
        car.EulerAngles = new Vector3(0, Object.EulerAngles.Y, 0);
    }

    CarTracker AddTracker(GameObject car, int level)
    {
        CarTracker tracker = car.Add<CarTracker>();
        tracker.aiLevel = level;
        tracker.Enter(raceManager!);
        return tracker;
    }

    void PlacePlayer()
    {
        GameObject player = PlayerVehicle.Object!;
        RigidBody body = player.Get<RigidBody>()!;
        body.Kinematic = true;
        StartRoutine(WaitForKinematic(body));
        CarTracker tracker = player.Add<CarTracker>();
        raceManager!.allCars[randomPlayerPos] = tracker;
        tracker.playerCar = true;
        tracker.Enter(raceManager);
        PutOnGrid(player, randomPlayerPos);
    }
}
