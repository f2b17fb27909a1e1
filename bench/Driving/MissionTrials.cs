using System.Numerics;

namespace Vostrane.Bench;

/// <summary>Starts a level's missions one after the other and drives them to their end: how long each takes, and where one can't be won.</summary>
static class MissionTrials
{
    /// <summary>Kilometres an hour of an easy drive, and over rocks.</summary>
    const float Brisk = 44;
    const float Slow = 11;

    /// <summary>Seconds without getting on after which a try is given up.</summary>
    const float Patience = 30;

    /// <summary>Seconds without getting on that are worth a word.</summary>
    const float HeldUp = 5;

    /// <summary>Seconds for which a story's last fireworks go on after the finish: nothing else can be driven until then.</summary>
    const float LastShow = 9;

    /// <summary>"LEVEL MODEL NAME...": only missions with one of the names, if any are given. "keys LEVEL MODEL NAME..." drives with the keys, "strangers" as people do who have never driven here, "strangers:8" eight times each, "racers" as the beginner and the usual driver of races do, and "good" or "quick" as these drivers of races.</summary>
    public static int Run(string[] words)
    {
        string[] who = words.FirstOrDefault("").Split(':');
        int tries = who.Length > 1 ? int.Parse(who[1]) : 1;
        (string, HandTrials.Hands)?[] drivers = who[0] switch
        {
            "keys" => [("", HandTrials.Hands.Practised)],
            "strangers" => [.. HandTrials.Hands.Strangers],
            "racers" => [.. RacePlaces.Drivers.Take(2)],
            _ when RacePlaces.Drivers.Any(driver => driver.Name == who[0]) =>
            [
                .. RacePlaces.Drivers.Where(driver => driver.Name == who[0]),
            ],
            _ => [null],
        };
        if (drivers[0] != null)
            words = words[1..];
        if (Open(words) is not { } missions)
            return 0;
        foreach (Mission mission in missions.missionslist)
            if (
                words.Length < 3
                    ? !mission.Kind.HasRivals
                    : words[2..].Any(mission.missionName.Contains)
            )
                foreach ((string Name, HandTrials.Hands)? driver in drivers)
                {
                    int won = 0;
                    for (int i = 0; i < tries; i++)
                    {
                        Drive(missions, mission, driver);
                        won += result is { Kind.HasRivals: false } or { IsWon: true } ? 1 : 0;
                    }
                    if (tries > 1)
                        Console.WriteLine(
                            $"{mission.missionName, -24}{driver?.Name} wins {won} of {tries}"
                        );
                }
        Window.Close();
        return 0;
    }

    /// <summary>What the mission that is being driven came to.</summary>
    static RunResult? result;

    static MissionTrials() => MissionResults.Ended += static ended => result = ended;

    /// <summary>The whole game in the level of the first word, with a stock build of the model in the second; "1:3" puts tyres of kind 3 on model 1, "1::5" gives it an engine of level 5, "1::5:3" suspension and wheels of level 3, too, "1::5:3:Top0,Beds2" these parts, "lent" is the buggy of the first race, and "Redkite" the vehicle that a day's event lends by that name. Null if the level has no missions.</summary>
    internal static MissionController? Open(string[] words, bool forPictures = false)
    {
        if (forPictures)
            OpenGame.InWindow(1280, 720, "Missions", true);
        else
            OpenGame.InWindow(320, 180, "Missions");
        int level = words.Length > 0 ? int.Parse(words[0]) : 1;
        string[] vehicle = words.Length > 1 ? words[1].Split(':') : ["1"];
        GarageManager.Instance.ReadLentVehicles();
        VehiclePreset build =
            int.TryParse(vehicle[0], out int model) ? new(model)
            : vehicle[0] == "lent" ? GarageManager.Instance.ftuePresetRace!
            : DailyEvent.Current.ReadEventVehicle(vehicle[0])!;
        if (vehicle.Length > 2)
            build.Upgrade(0, int.Parse(vehicle[2]));
        if (vehicle.Length > 3)
            foreach (int part in (int[])[1, 2])
                build.Upgrade(part, int.Parse(vehicle[3]));
        if (vehicle.Length > 1 && vehicle[1] != "")
            build.installedTires = build.installedRearTires = int.Parse(vehicle[1]);
        if (
            vehicle.Length > 4
            && AttachmentManager.FitTo(build, vehicle[4].Split(',')) is { } problem
        )
            throw new ArgumentException(problem);
        VehicleSpawner.presetForNextLevel = build;
        GameStateManager.Instance.LoadSceneConservatively(LevelList.BuildIndexOf(level));
        Until(static () => UIManager.GetInstance() is { Opening.firstMenuShown: true });
        if (MissionController.Current is { } missions)
            return missions;
        Console.WriteLine($"{LevelInfo.Current!.File!.Name} has no missions");
        Window.Close();
        return null;
    }

    /// <summary>A minute of the game is enough for anything but driving.</summary>
    static void Until(Func<bool> done)
    {
        for (int frame = 0; !done(); frame++)
        {
            if (frame > 3600)
                throw new TimeoutException("The mission doesn't begin");
            Loop.RunFrame(ProvingGround.Frame);
        }
    }

    /// <summary>Chooses a mission. One of a story is only there at its stage, for players with an account.</summary>
    internal static void Choose(MissionController missions, Mission mission)
    {
        if (mission is SpecialMission { thisSpecialMissionTrack: var track } step)
        {
            Until(static () => BackendLogin.Instance.LoggedIn);
            SpecialMissionManager.Reach(track, step.thisSpecialMissionId);
            // Those without an object that is active don't get ready.
            Until(() =>
            {
                SpecialMissionManager.RefreshSpecialMissions();
                return mission.started && mission.Object.Active;
            });
            for (int i = 0; i < 120; i++)
                Loop.RunFrame(ProvingGround.Frame);
        }
        missions.Choose(mission);
        Until(() => mission.started);
    }

    /// <summary>Drives a mission to its end and prints how it went; without a person, a program follows the mission's way.</summary>
    internal static void Drive(
        MissionController missions,
        Mission mission,
        (string Name, HandTrials.Hands Hands)? person
    )
    {
        Choose(missions, mission);
        result = null;
        missions.startActiveMission();
        TestDrive drive = new(mission.tPlayer!);
        // Stories wait for the throttle.
        Keys.Throttle.Written = 1;
        Until(() => !drive.Driver.waitToStart);
        Keys.Throttle.Written = 0;
        WayDriver driver = new(
            drive,
            Way(mission, drive.Body.Position),
            mission.Kind.IsSlow ? Slow : Brisk
        );
        drive.Run(0.2f);
        if (mission.Kind.IsSlow)
            drive.Driver.ToggleRange(true);
        float time = 0;
        string end = "won";
        if (person is var (name, hands))
        {
            (time, end) = DriveByKeys(missions, mission, drive, hands);
            if (mission.Kind.HasRivals && result != null)
                end = $"place {result.Place}, {end}";
            end += $" {name}";
            if (missions.restrictMissionStarts)
                mission.FailMission(Mission.Cancelled);
        }
        (float Seconds, Vector3 At) heldUp = default;
        while (missions.restrictMissionStarts)
        {
            driver.Steer();
            if (driver.SinceProgress > heldUp.Seconds)
                heldUp = (driver.SinceProgress, drive.Body.Position);
            Loop.RunFrame(ProvingGround.Frame);
            time += ProvingGround.Frame;
            if (driver.SinceProgress < Patience && drive.Tilt < 80 && !driver.IsThere)
                continue;
            Vector3 at = drive.Body.Position;
            end =
                $"{(drive.Tilt >= 80 ? "rolled over" : driver.IsThere ? "missed a checkpoint" : "stuck")} at {at.X:0}, {at.Z:0} after {mission.checkNo} checkpoints{Touching(drive.Body)}";
            mission.FailMission(Mission.Cancelled);
        }
        // A story goes on instead of showing a result.
        bool isWon = mission is SpecialMission { thisSpecialMissionTrack: var track } step
            ? SpecialMissionManager.StageOf(track) > step.thisSpecialMissionId
            : result != null;
        if (!isWon && end.StartsWith("won"))
            end =
                $"lost with {missions.hitPoints:0} hit points after {mission.checkNo} checkpoints";
        Console.WriteLine(
            $"{mission.missionName, -24}{mission.missionDistance, 6:0} m {time, 5:0} s of {mission.timeLimit, 3}  {missions.hitPoints, 4:0} hp  {end}{(heldUp.Seconds > HeldUp ? $", held up for {heldUp.Seconds:0} s at {heldUp.At.X:0}, {heldUp.At.Z:0}" : "")}"
        );
        drive.Set();
        if (isWon && mission.IsLastShow)
            drive.Run(LastShow);
        GoOn();
        missions.resetHalos();
        mission.StopMissionObjects();
        // One that a story lent is gone by now.
        PlayerVehicle.Object!.Get<VehicleInfo>()!.Health.RepairVehicle();
        for (int i = 0; i < 60; i++)
            Loop.RunFrame(ProvingGround.Frame);
    }

    /// <summary>What else than the ground is within reach of a vehicle's sides: whoever is stuck may be held by it.</summary>
    internal static string Touching(RigidBody vehicle)
    {
        List<Collider> near = [];
        Physics.OverlapSphere(vehicle.Position, 2.5f, uint.MaxValue, near);
        // Vehicles have many parts: their name is enough.
        string[] things =
        [
            .. near.Where(thing => thing.Body != vehicle && thing is not TerrainCollider)
                .Select(static thing =>
                    thing.Body.Living()?.Get<Drivetrain>() is { } other
                        ? other.Name
                        : $"{thing.Name} of {thing.Object.Position:0}"
                )
                .Distinct(),
        ];
        return things is [] ? "" : $", beside {string.Join(", ", things)}";
    }

    /// <summary>Back from the result to the wheel: time is slow until then.</summary>
    internal static void GoOn()
    {
        for (int i = 0; i < 240; i++)
            Loop.RunFrame(ProvingGround.Frame);
        UIManager.GetInstance()!.RunOutcome.DriveOn();
    }

    /// <summary>Who gets stuck goes back to the last checkpoint, and gives up after so many times.</summary>
    static (float Time, string End) DriveByKeys(
        MissionController missions,
        Mission mission,
        TestDrive drive,
        HandTrials.Hands hands
    )
    {
        const int patience = 5;
        List<LevelPoint> road = RoadOf(mission);
        Join(road, drive.Body.Position);
        float time = 0;
        string mishaps = "";
        for (int resets = 0; resets <= patience; resets++)
        {
            HandTrials.Result way = HandTrials.Drive(
                drive,
                road[(int)(mission.Gone / 10)..],
                hands,
                () => !missions.restrictMissionStarts
            );
            time += way.Time;
            mishaps += way.End;
            if (!missions.restrictMissionStarts)
                return (time, "won by keys" + mishaps);
            if (way is { IsThere: true, Time: > 5 } && mission.IsCircuit)
            {
                // The next round.
                resets--;
                continue;
            }
            drive.Driver.ResetCar();
            drive.Run(2);
            time += 2;
        }
        return (time, $"given up after {mission.checkNo} checkpoints{mishaps}");
    }

    /// <summary>The mission's way as roads are: a point each 10 m, and some beyond its end.</summary>
    internal static List<LevelPoint> RoadOf(Mission mission)
    {
        List<Vector3> way = [];
        for (float metres = 0; mission.PlaceOnWay(metres) is { } place; metres += 10)
            way.Add(place);
        for (int i = 1; i <= 4; i++)
            way.Add(mission.IsCircuit ? way[i] : 2 * way[^1] - way[^2]);
        return
        [
            .. way.Zip(
                way.Skip(1),
                static (from, to) =>
                    new LevelPoint(
                        from,
                        MathF.Atan2(to.X - from.X, to.Z - from.Z) * Engine.Angles.ToDegrees
                    )
            ),
        ];
    }

    /// <summary>Markers stand beside the way: whoever starts there heads for where it leads on, not for its beginning.</summary>
    static void Join(List<LevelPoint> road, Vector3 from)
    {
        const int place = 4;
        Vector3 to = road[place].Position;
        float heading = MathF.Atan2(to.X - from.X, to.Z - from.Z) * Engine.Angles.ToDegrees;
        for (int i = 0; i < place; i++)
            road[i] = new LevelPoint(Vector3.Lerp(from, to, i / (float)place), heading);
    }

    /// <summary>From the marker on to the mission's way, and along it to a little beyond its end, so that nobody brakes before that.</summary>
    static List<Vector3> Way(Mission mission, Vector3 from)
    {
        List<Vector3> way = [from];
        if (mission.PlaceOnWay(1) is null)
        {
            // Nothing leads to hidden things, but this driver knows where they lie.
            List<Vector3> hidden = [.. GameObject.FindAll<LostPart>().Select(p => p.Position)];
            while (hidden.Count > 0)
            {
                way.Add(hidden.MinBy(p => Vector3.DistanceSquared(p, way[^1])));
                hidden.Remove(way[^1]);
            }
            way.Add(way[^1] + 12 * Vector3.Normalize(way[^1] - way[^2]));
            return way;
        }
        // The way may begin behind the marker.
        float first = 0;
        for (float metres = 0; metres < 40 && mission.PlaceOnWay(metres) is { } place; metres += 2)
            if (
                Vector3.Distance(place, from)
                < Vector3.Distance(mission.PlaceOnWay(first)!.Value, from)
            )
                first = metres;
        for (float metres = first + 8; mission.PlaceOnWay(metres) is { } place; metres += 8)
            way.Add(place);
        Vector3 end = mission.MissionEndPoint!.Position;
        if (Vector3.Distance(way[^1], end) > 2)
            way.Add(end);
        way.Add(way[^1] + 12 * Vector3.Normalize(way[^1] - way[^2]));
        return way;
    }
}
