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
    /// The meeting of the race driven last. It outlives the level, so that somebody who has lost can improve his truck in the workshop
    /// and meet the same rivals again.
    /// </summary>
    static Meeting? last;

    /// <summary>Returns the player's meeting with the rivals of a race: the last one, if he still has to win it.</summary>
    static Meeting Meet(string race, VehiclePreset own)
    {
        bool isSame = last?.Race == race;
        if (!isSame || last!.IsWon || last.Usual <= 0 || last.Model != own.modelId)
        {
            float level = own.OverallLevel();
            int seed = isSame ? last!.Seed : Now;
            int wins = last is { IsWon: true } ? last.Wins + 1 : 0;
            int losses = isSame && !last!.IsWon ? last.Losses : 0;
            last = new(race, seed, own.modelId, UsualPace.Expect(level), level, wins)
            {
                Losses = losses,
            };
        }
        return last;
    }

    /// <summary>Hardness of a race from which on a player's mishap doesn't move his rivals, and whether it does in this one.</summary>
    const float Pitiless = 2;
    bool areKind;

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
        VehiclePreset truck = PlayerVehicle.Current!.vehiclePreset!;
        Meeting meeting = Meet(activeMission.Living()?.missionName ?? "", truck);
        int seed = meeting.Seed;
        Chance.Game.Restart(seed);
        randomPlayerPos = Chance.Game.Range(0, amountCars);
        playerKills = 0;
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
        float own = truck.OverallLevel();
        raceManager.Meeting = meeting;
        if (
            meeting.Pull == 0
            && PlayerVehicle.Current is { drivetrain: { body: { } body } drivetrain }
        )
            meeting.Pull = drivetrain.Engine.maxPower / body.Mass;
        // Stories only go on for those who are well placed, so that their rivals are more merciful.
        bool isStory = activeMission is SpecialMission;
        float hardness = LevelList.Current.HardnessOf(desiredLevel);
        areKind = isStory || hardness < Pitiless;
        Chance today = new(Now);
        float[] paces = UsualPace.DrawField(amountCars, hardness, meeting.Losses, meeting);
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
                        paces.Min(),
                        own,
                        today,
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
        float slowest,
        float own,
        Chance today,
        GameObject start,
        GameObject goal
    )
    {
        if (Spawn(build, start, goal) is not { } driver)
            return;
        GameObject car = driver.Object;
        car.Add<Loosener>();
        (driver.Pace.Drawn, driver.Pace.IsSlowest) = (pace, pace == slowest);
        driver.Pace.IsKind = areKind;
        driver.Pace.WakeUp(today);
        driver.Pace.Meet(NativeManager.playerData3.Progress.racePace <= 0, own);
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
