using System.Globalization;
using System.Numerics;

namespace Vostrane.Bench;

/// <summary>
/// Races driven with the keys by a beginner, a usual, a good and a quick driver: the place of each, the seconds between him and his
/// nearest rival at the finish, and how much of the race he had company.
/// </summary>
static class RacePlaces
{
    internal static readonly (string Name, HandTrials.Hands Hands)[] Drivers =
    [
        ("beginner", new(18, 1.7f, 65, 1.2f)),
        ("usual", new(16, 3, 90, 0.8f)),
        ("good", new(12, 4.2f, 120)),
        ("quick", new(8, 5.5f, 150)),
    ];

    /// <summary>Seconds from the offer to put the vehicle back to the key, and seconds after which a race is given up.</summary>
    const float Reading = 1;
    const float Longest = 900;

    /// <summary>The most km/h of everybody on a course without bends: there even a beginner keeps his foot down.</summary>
    const float FlatOut = 400;

    /// <summary>Gaps in seconds that feel like a race.</summary>
    const float Closest = 0.3f;
    const float Widest = 6;

    /// <summary>The parts of a race whose times are told after a drive without rivals.</summary>
    const int Splits = 20;

    /// <summary>Seconds after which the rivals' distances are told again.</summary>
    const int Glance = 8;

    /// <summary>The part of a race at which the driver hangs on something, if he does, and for how many seconds.</summary>
    static float slipAt = 2;
    const float Slip = 8;

    static RunResult? result;

    static RacePlaces() => MissionResults.Ended += static ended => result = ended;

    /// <summary>"LEVEL MODEL ROUNDS NAME...": only races with one of the names, if any are given. In the first round a driver's rivals are those of a newcomer. "quick LEVEL ..." drives only as that driver does, "quick:0.9 LEVEL ..." after races at that pace, "quick:0.9:0.5 LEVEL ..." with a mishap halfway, "alone:good LEVEL ..." drives without rivals: a race's par time is 0.85 of those seconds with "1::2".</summary>
    public static int Run(string[] words)
    {
        string[] who = words.FirstOrDefault("").Split(':');
        bool isAlone = who[0] == "alone";
        string only = isAlone ? who.ElementAtOrDefault(1) ?? "good" : who[0];
        float pace =
            !isAlone && who.Length > 1 ? float.Parse(who[1], CultureInfo.InvariantCulture) : 0;
        slipAt = who.Length > 2 ? float.Parse(who[2], CultureInfo.InvariantCulture) : 2;
        (string Name, HandTrials.Hands Hands)[] chosen =
        [
            .. Drivers.Where(driver => driver.Name == only),
        ];
        if (chosen.Length > 0)
            words = words[1..];
        else
            chosen = Drivers;
        if (MissionTrials.Open(words) is not { } missions)
            return 0;
        // Rivals expect more of whoever drives a lent truck.
        if (words.ElementAtOrDefault(1)?.StartsWith("lent") != true)
            GarageManager.Instance.garageData.ownedVehicles!.Add(
                PlayerVehicle.Current!.vehiclePreset!
            );
        int rounds = words.Length > 2 ? int.Parse(words[2]) : 1;
        foreach (Mission race in missions.missionslist)
            if (
                race.Kind == MissionKind.Race
                && (
                    words.Length < 4
                        ? race is not SpecialMission
                        : words[3..].Any(race.missionName.Contains)
                )
            )
                foreach ((string name, HandTrials.Hands hands) in chosen)
                {
                    if (isAlone)
                        race.aiOpponents = 0;
                    // Nobody's rivals follow from how another one drove.
                    NativeManager.playerData3.Progress.KeepRacePace(pace);
                    for (int round = 0; round < rounds; round++)
                        Console.WriteLine(
                            $"{race.missionName, -22} skill {race.missionAiLevel}  {name, -9}{Drive(missions, race, hands)}"
                        );
                }
        Window.Close();
        return Limits.Result();
    }

    /// <summary>Metres from a place to the middle of the course beside it.</summary>
    static float Aside(AIWaypoints course, Vector3 place) =>
        MathF.Abs(
            course
                .Waypoints.MinBy(point => Vector3.DistanceSquared(point.Position, place))!
                .InverseTransformPoint(place)
                .X
        );

    static string Drive(MissionController missions, Mission race, HandTrials.Hands hands)
    {
        MissionTrials.Choose(missions, race);
        result = null;
        if (race.aiWP is { IsStraight: true })
            hands = hands with { Kmh = FlatOut };
        missions.startActiveMission();
        TestDrive drive = new(race.tPlayer!);
        // Stories wait for the throttle.
        Keys.Throttle.Written = race is SpecialMission ? 1 : 0;
        drive.Until(() => !drive.Driver.waitToStart, 60);
        Keys.Throttle.Written = 0;
        RaceManager standings = AICarCollection.Current!.raceManager!;
        CarTracker?[] field = [.. standings.allCars];
        CarTracker player = field[standings.randomPlayerPos]!;
        Dictionary<CarTracker, float> arrived = [];
        Dictionary<CarTracker, float> held = [];
        List<LevelPoint> road = MissionTrials.RoadOf(race);
        float time = 0;
        float slipped = 0;
        float hung = 0;
        int putBack = 0;
        string mishaps = "";
        float done = 0;
        float company = 0;
        float apart = 0;
        int changes = 0;
        int lastPlace = 0;
        float widest = 0;
        string leads = "";
        List<float> splits = [];
        Dictionary<CarTracker, List<float>> theirs = field
            .OfType<CarTracker>()
            .Where(rival => rival != player)
            .ToDictionary(static rival => rival, static _ => new List<float>());
        while (missions.restrictMissionStarts && time < Longest)
        {
            HandTrials.Result way = HandTrials.Drive(
                drive,
                road[(int)(race.Gone / 10)..],
                hands,
                IsOver
            );
            if (way is { IsThere: true, Time: > 5 } || !missions.restrictMissionStarts)
                continue;
            putBack++;
            mishaps += $" {drive.Body.Position.X:0},{drive.Body.Position.Z:0}{way.End}";
            mishaps += MissionTrials.Touching(drive.Body);
            slipped = 0;
            drive.Driver.ResetCar();
        }
        // A story ends with thanks or a failure, and reports no result.
        if (race is SpecialMission && !missions.restrictMissionStarts)
            result = new(race.Kind, race.missionIndex)
            {
                Place = race.Results.Standing,
                Times = race.Times(),
            };
        string told = Tell();
        if (missions.restrictMissionStarts)
            race.FailMission(Mission.Cancelled);
        MissionTrials.GoOn();
        missions.resetHalos();
        race.StopMissionObjects();
        PlayerVehicle.Object!.Get<VehicleInfo>()!.Health.RepairVehicle();
        drive.Run(1);
        return told;

        bool IsOver()
        {
            if (!missions.restrictMissionStarts)
                return true;
            if ((int)(time / Glance) != (int)((time + ProvingGround.Frame) / Glance))
                leads +=
                    $" {string.Join("/", field.Where(rival => rival != player).Select(static rival => $"{rival!.Lead:0}"))}";
            foreach (CarTracker? rival in field)
                if (rival != player && rival is { place: 0 })
                    widest = MathF.Max(widest, Aside(standings.waypoints!, rival.Position));
            foreach (CarTracker? rival in field)
            {
                if (rival == null || rival == player || rival.place > 0 || time < 6)
                    continue;
                RigidBody body = rival.Get<RigidBody>()!;
                float still = held.GetValueOrDefault(rival);
                held[rival] = body.Velocity.Length() < 1.5f ? still + ProvingGround.Frame : 0;
                if (still <= 1 && held[rival] > 1)
                    leads +=
                        $" [a rival is held up at {body.Position.X:0},{body.Position.Z:0}, {Aside(standings.waypoints!, body.Position):0} m aside{MissionTrials.Touching(body)}]";
            }
            time += ProvingGround.Frame;
            done = player.GetDistance();
            if (player.PartDone >= slipAt && hung < Slip)
            {
                hung += ProvingGround.Frame;
                drive.Body.Velocity = Vector3.Zero;
            }
            foreach ((CarTracker rival, List<float> parts) in theirs)
                while (parts.Count < Splits - 1 && rival.PartDone >= (parts.Count + 1f) / Splits)
                    parts.Add(standings.Elapsed);
            while (splits.Count < Splits - 1 && player.PartDone >= (splits.Count + 1f) / Splits)
                splits.Add(standings.Elapsed);
            changes += standings.playerPosition != lastPlace ? 1 : 0;
            lastPlace = standings.playerPosition;
            float near = Widest * MathF.Max(done / time, 3);
            float next = field
                .Where(rival => rival != player)
                .Select(rival => MathF.Abs(rival!.Lead))
                .DefaultIfEmpty()
                .Min();
            company += next < near ? ProvingGround.Frame : 0;
            apart += next * ProvingGround.Frame;
            foreach (CarTracker? rival in field)
                if (rival is { place: > 0 } && rival != player)
                    arrived.TryAdd(rival, time);
            slipped =
                race.HasMissedCheckpoint || race.NeedsWayBack ? slipped + ProvingGround.Frame : 0;
            return slipped > Reading;
        }

        // How much the rivals' speed changes beside that of the driver whose splits the race has: whoever drives evenly is always by the
        // same factor slower, and doesn't seem to wait anywhere.
        float Unevenness()
        {
            float[] par = standings.waypoints!.Splits;
            if (par.Length != Splits - 1)
                return 0;
            return 100
                * theirs
                    .Values.Where(static parts => parts.Count > 4)
                    .Select(parts =>
                    {
                        float[] shares =
                        [
                            .. parts
                                .Skip(1)
                                .Zip(parts, static (end, start) => end - start)
                                .Select((time, i) => time / (par[i + 1] - par[i])),
                        ];
                        float mean = shares.Average();
                        return MathF.Sqrt(shares.Average(share => (share - mean) * (share - mean)))
                            / mean;
                    })
                    .DefaultIfEmpty()
                    .Average();
        }

        // What the rival had in mind, in seconds, beside what he needed.
        string PlanOf(RaceTime driver) =>
            field.FirstOrDefault(car =>
                car != player && car!.Get<VehicleInfo>()!.vehiclePreset == driver.Truck
            )
                is { } rival
                ? $" ({rival.ParTime / (rival.Get<SimpleAICarController>()!.Pace.Drawn * standings.PlayersForm):0.0})"
                : "";

        string Tell()
        {
            if (result is null)
                return $"gave up after {time:0} s, put back {putBack} times{mishaps}";
            if (field.Length == 1)
                return $"{player.Seconds:0.0} s alone, par {player.ParTime:0.0} s, lost {race.Trouble.LostBeside:0} s beside, {race.Trouble.LostAtHits:0} at hits, {race.Trouble.LostPutBack:0} put back{mishaps}\nsplits {string.Join(" ", splits.Select(split => $"{1000 * split / player.Seconds:0}"))}";
            float pace = done / time;
            float gap =
                result.Place > 1
                    ? time - arrived.Values.DefaultIfEmpty(time).Max()
                    : (result.Times.ElementAtOrDefault(1)?.Seconds ?? float.PositiveInfinity)
                        - player.Seconds;
            float lost = result.Place > 1 ? time - arrived.Values.Min() : 0;
            string times = string.Join(
                ", ",
                result.Times.Select(driver =>
                    $"{(driver.IsPlayer ? "player" : (DefaultAttachmentData.ReadableVehicleNames)driver.Truck.modelId)} {driver.Seconds:0.0}{PlanOf(driver)}"
                )
            );
            return $"{times}: place {result.Place} of {field.Length}, {Limits.Check(gap, Closest, Widest, "F1")} s {(result.Place > 1 ? $"behind the next, {lost:0.0} behind the first" : "ahead")}, {time:0} s, {pace * 3.6f:0} km/h, company for {100 * company / time:0} %, the next car {apart / time:0} m away, {changes} changes of place, lost {race.Trouble.LostBeside:0} s beside, {race.Trouble.LostAtHits:0} at hits, {race.Trouble.LostPutBack:0} put back; the rivals took the player for one of {100 * standings.PlayersForm:0} % where he had {100 * player.ParTime / (player.Seconds - race.Trouble.LostByMishap) / standings.Meeting.Usual:0} %; their speed varies by {Unevenness():0} %, they were up to {widest:0} m aside, ahead by metres every {Glance} s:{leads}{(putBack > 0 ? $", put back {putBack} times:{mishaps}" : "")}";
        }
    }
}
