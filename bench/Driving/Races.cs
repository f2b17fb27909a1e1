using System.Diagnostics;
using System.Numerics;

namespace Vostrane.Bench;

/// <summary>Whole races that nobody watches: who arrives and when, who gets stuck and where, and what a field costs.</summary>
static class Races
{
    /// <summary>Seconds after which a race is given up, and an easy pace for the player's vehicle in km/h.</summary>
    const float Longest = 420;
    const float Easy = 30;

    /// <summary>Metres beside its way at which a vehicle has left the road.</summary>
    const float Beside = 6.5f;

    /// <summary>Points of the way that the player's vehicle leaves out at its end.</summary>
    const int Before = 5;

    /// <summary>"LEVEL MODEL ROUNDS NAME...": only races with one of the names, if any are given.</summary>
    public static int Run(string[] words)
    {
        if (MissionTrials.Open(words) is not { } missions)
            return 0;
        List<Rival> all = [];
        for (int round = words.Length > 2 ? int.Parse(words[2]) : 1; round > 0; round--)
            foreach (Mission race in missions.missionslist)
                if (
                    race.Kind == MissionKind.Race
                    && (words.Length < 4 || words[3..].Any(race.missionName.Contains))
                )
                    all.AddRange(Drive(missions, race));
        Console.WriteLine(
            $"{all.Count(static rival => rival.Time > 0)} of {all.Count} rivals arrived; {all.Count(static rival => rival.Stops.Count > 0)} stood on their way, {all.Sum(static rival => rival.Stops.Count)} times in all, and left the road {all.Sum(static rival => rival.Leaves.Count)} times"
        );
        Window.Close();
        return 0;
    }

    sealed class Rival(GameObject car)
    {
        public readonly SimpleAICarController Driver = car.Get<SimpleAICarController>()!;
        public readonly CarTracker Tracker = car.Get<CarTracker>()!;
        public readonly List<string> Stops = [];

        /// <summary>Seconds from the start to the end; 0 is under way.</summary>
        public float Time;
        float top;
        bool stood;
        bool isOff;

        /// <summary>Where it left the road.</summary>
        public readonly List<string> Leaves = [];

        public bool IsDone(int laps) => Tracker.currentLap > laps || Tracker.place > 0;

        public void Watch(float time, int laps)
        {
            if (Time > 0)
                return;
            top = MathF.Max(top, Driver.Get<Drivetrain>()!.velo * 3.6f);
            if (Driver.crashed && !stood)
                Stops.Add(
                    $"{Driver.Position.X:0},{Driver.Position.Z:0}{MissionTrials.Touching(Driver.body!)}"
                );
            stood = Driver.crashed;
            GameObject near = Tracker.manager!.waypoints!.Waypoints.MinBy(point =>
                Vector3.Distance(point.Position, Driver.Position)
            )!;
            bool wasOff = isOff;
            isOff = MathF.Abs(near.InverseTransformPoint(Driver.Position).X) > Beside;
            if (isOff && !wasOff)
                Leaves.Add($"{Driver.Position.X:0},{Driver.Position.Z:0}");
            if (IsDone(laps))
                Time = time;
        }

        public override string ToString() =>
            $"   {Driver.Name, -12}{(Time > 0 ? $"{Time, 4:0} s" : $"lap {Tracker.currentLap}, waypoint {Tracker.oldWaypointIndex} at {Driver.Position.X:0},{Driver.Position.Z:0}")}, up to {top:0} km/h, {Driver.hitPoints:0} hit points{(Leaves.Count > 0 ? $", left the road {Leaves.Count} times: {string.Join(" ", Leaves.Take(5))}" : "")}{(Stops.Count > 0 ? $", stood {Stops.Count} times: {string.Join(" ", Stops.Take(5))}" : "")}";
    }

    static List<Rival> Drive(MissionController missions, Mission race)
    {
        MissionTrials.Choose(missions, race);
        TestDrive player = new(race.tPlayer!);
        player.Driver.RestartCar();
        long start = Stopwatch.GetTimestamp();
        missions.startActiveMission();
        double spawning = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        while (player.Driver.waitToStart)
            Loop.RunFrame(ProvingGround.Frame);
        int laps = Math.Max(1, race.Laps);
        List<Vector3> way = [];
        for (int lap = 0; lap < laps; lap++)
            way.AddRange(race.aiWP!.Waypoints.Select(static point => point.Position));
        way.AddRange(way.Take(laps > 1 ? 3 : 0).ToArray());
        // A race ends with the player: he doesn't drive to its end.
        int left = Before + (laps > 1 ? 0 : race.aiWP!.RunOut);
        way.RemoveRange(way.Count - left, left);
        WayDriver driver = new(player, way, Easy);
        List<Rival> rivals =
        [
            .. AICarCollection.Current!.cars.Select(static car => new Rival(car!)),
        ];
        float time = 0;
        for (; time < Longest && rivals.Any(static r => r.Time == 0); time += ProvingGround.Frame)
        {
            if (!missions.restrictMissionStarts)
                break;
            if (!driver.IsThere)
                driver.Steer();
            else if (!player.Body.Kinematic)
            {
                // Out of the others' way.
                player.Body.Kinematic = true;
                player.Vehicle.Position += 40 * Vector3.UnitY;
            }
            Loop.RunFrame(ProvingGround.Frame);
            foreach (Rival rival in rivals)
                rival.Watch(time, laps);
        }
        Console.WriteLine(
            $"{race.missionName}, {laps} laps, level {race.missionAiLevel}: {rivals.Count} rivals spawned in {spawning:0} ms"
        );
        foreach (Rival rival in rivals)
            Console.WriteLine(rival);
        player.Body.Kinematic = false;
        player.Set();
        if (missions.restrictMissionStarts)
            race.FailMission(Mission.Cancelled);
        missions.resetHalos();
        race.StopMissionObjects();
        player.Run(1);
        return rivals;
    }
}
