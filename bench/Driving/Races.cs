using System.Diagnostics;
using System.Numerics;
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>Whole races that nobody watches: who arrives, and who gets stuck where.</summary>
static class Races
{
    /// <summary>"LEVEL MODEL ROUNDS NAME...": only races with one of the names, if any are given.</summary>
    public static int Run(string[] words)
    {
        Window.Open(320, 180, "Races", true);
        NativeManager.isUnsaved = true;
        ImageTexture.Install();
        ModelTemplates.Install();
        Managers.Create();
        LevelList.Register();
        int level = words.Length > 0 ? int.Parse(words[0]) : 1;
        StartGame.presetForNextLevel = new VehiclePreset(
            words.Length > 1 ? int.Parse(words[1]) : 1
        );
        GameStateManager.Instance.LoadSceneConservatively(LevelList.BuildIndexOf(level));
        for (int i = 0; UIManager.GetInstance() is not { firstMenuShown: true }; i++)
        {
            if (i > 3000)
                throw new Exception("no menu");
            Loop.RunFrame(ProvingGround.Frame);
        }
        Console.Error.WriteLine("@ menu");
        MissionController missions = MissionController.Current!;
        int rounds = words.Length > 2 ? int.Parse(words[2]) : 1;
        for (int i = 0; i < rounds; i++)
            foreach (Mission mission in missions.missionslist)
                if (
                    mission.onlyRace
                    && (words.Length < 4 || words[3..].Any(mission.missionName.Contains))
                )
                    Drive(missions, mission);
        Window.Close();
        return 0;
    }

    sealed class Rival
    {
        public SimpleAICarController Driver = null!;
        public CarTracker Tracker = null!;
        public int Stuck,
            Passed = 1;
        public float Top,
            Done;
        public bool Was;
        public List<string> Where = [];
    }

    static void Drive(MissionController missions, Mission mission)
    {
        missions.activatedMission = mission;
        for (int i = 0; !mission.started; i++)
        {
            if (i > 3000)
                throw new Exception(
                    $"not started sg {mission.sg != null} way {mission.aiWP != null} start {mission.MissionStart != null} label {mission.CurrentTextScript != null} {mission.Object.ActiveInHierarchy}"
                );
            Loop.RunFrame(ProvingGround.Frame);
        }
        Console.Error.WriteLine("@ starting");
        mission.raceSelected = true;
        long t = Stopwatch.GetTimestamp();
        missions.startActiveMission();
        double spawn = Stopwatch.GetElapsedTime(t).TotalMilliseconds;
        AICarCollection field = mission.aiCarCol!;
        double worst = 0;
        TestDrive drive = new(mission.tPlayer!);
        Console.Error.WriteLine("@ started");
        for (int i = 0; drive.Driver.waitToStart; i++)
        {
            if (i > 3000)
                throw new Exception("waits");
            t = Stopwatch.GetTimestamp();
            Loop.RunFrame(ProvingGround.Frame);
            worst = Math.Max(worst, Stopwatch.GetElapsedTime(t).TotalMilliseconds);
        }
        GameObject[] way = mission.aiWP!.Waypoints;
        List<Vector3> points = [];
        int laps = Math.Max(1, mission.circuitLapCount);
        for (int lap = 0; lap < laps; lap++)
            points.AddRange(way.Select(static w => w.Position));
        if (laps > 1)
            points.AddRange(way.Take(3).Select(static w => w.Position));
        WayDriver driver = new(
            drive,
            points,
            float.Parse(Environment.GetEnvironmentVariable("PACE") ?? "40")
        );
        List<Rival> rivals =
        [
            .. field.cars.Select(c => new Rival
            {
                Driver = c!.Get<SimpleAICarController>()!,
                Tracker = c.Get<CarTracker>()!,
            }),
        ];
        float time = 0;
        int last = way.Length - 1;
        float limit = float.Parse(Environment.GetEnvironmentVariable("LIMIT") ?? "600");
        float trace = float.Parse(Environment.GetEnvironmentVariable("TRACE") ?? "0");
        string player = "";
        while (time < limit && rivals.Any(r => r.Done == 0 && !r.Driver.deadCar))
        {
            if (missions.restrictMissionStarts && !driver.IsThere)
                driver.Steer();
            else
                drive.Set(0, 1);
            Loop.RunFrame(ProvingGround.Frame);
            time += ProvingGround.Frame;
            if (player == "" && !missions.restrictMissionStarts)
            {
                player =
                    $"player ended after {time:0} s at place {UIManager.GetInstance()!.playerPosition} with {missions.hitPoints:0} hp";
                break;
            }
            foreach (Rival r in rivals)
            {
                if (r.Done > 0)
                    continue;
                if (trace > 0 && (int)(time / trace) != (int)((time - ProvingGround.Frame) / trace))
                {
                    SimpleAICarController ai = r.Driver;
                    Console.WriteLine(
                        $"{time, 5:0.0} {ai.Name, -9} wp {r.Tracker.oldWaypointIndex}/{r.Tracker.newWaypointIndex}->{ai.currentTarget!.Name[8..]} at {ai.Position.X:0},{ai.Position.Z:0} {ai.velo * 3.6f, 3:0} of {ai.wantedSpeed, 4:0} gear {ai.drivetrain!.gear} thr {ai.throttle:0.0} brk {ai.brake:0.0} steer {ai.steerInput:0.00} rev {(ai.needReverse ? 1 : 0)} hb {(ai.handBraking ? 1 : 0)} dist {ai.distanceToTarget:0} veer {(ai.needToVeerLeft ? "L" : "")}{(ai.needToVeerRight ? "R" : "")} perf {ai.drivetrain.aiPerfMult:0.0} lim {ai.drivetrain.aiSpeedLimit:0} pos {r.Tracker.carPosition} up {ai.Object.Up.Y:0.0} cr {(ai.crashed ? 1 : 0)} low {(ai.drivetrain.lowGearEngaged ? 1 : 0)} mud {(ai.drivetrain.mudding ? 1 : 0)} hp {ai.hitPoints:0}"
                    );
                }
                r.Top = MathF.Max(r.Top, r.Driver.velo * 3.6f);
                if (r.Driver.crashed && !r.Was)
                {
                    r.Stuck++;
                    r.Where.Add(
                        $"{r.Tracker.newWaypointIndex}:{r.Driver.Position.X:0},{r.Driver.Position.Z:0}"
                    );
                }
                r.Was = r.Driver.crashed;
                if (r.Tracker.currentLap > laps || laps == 1 && r.Tracker.oldWaypointIndex == last)
                    r.Done = time;
            }
        }
        Console.WriteLine(
            $"{mission.missionName}: {way.Length} waypoints, {laps} laps, {rivals.Count} rivals of level {mission.missionAiLevel}, spawned in {spawn:0} ms, then frames up to {worst:0} ms; {player} {(player == "" ? $"player at {driver.Next} of {points.Count}, checkpoint {mission.checkNo}" : "")}"
        );
        foreach (Rival r in rivals)
            Console.WriteLine(
                $"   {r.Driver.Name, -12} {(r.Done > 0 ? $"done in {r.Done:0} s" : $"at {r.Tracker.currentLap}/{r.Tracker.oldWaypointIndex}/{r.Tracker.newWaypointIndex}")}, top {r.Top:0} km/h, stuck {r.Stuck}, hp {r.Driver.hitPoints:0} {string.Join(" ", r.Where.Take(8))}"
            );
        drive.Set();
        if (missions.restrictMissionStarts)
            mission.FailMission(Mission.Cancelled);
        missions.resetHalos();
        mission.StopMissionObjects();
        for (int i = 0; i < 60; i++)
            Loop.RunFrame(ProvingGround.Frame);
    }
}
