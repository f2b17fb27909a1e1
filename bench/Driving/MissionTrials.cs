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

    /// <summary>"LEVEL MODEL NAME...": only missions with one of the names, if any are given.</summary>
    public static int Run(string[] words)
    {
        MissionController missions = Open(words);
        List<(string Road, Vector3 Place)> roads =
        [
            .. LevelInfo
                .Current!.File.Points.Where(static points => points.Key.StartsWith("road"))
                .SelectMany(static points => points.Value.Select(p => (points.Key, p.Position))),
        ];
        foreach (Mission mission in missions.missionslist)
            if (words.Length < 3 || words[2..].Any(mission.missionName.Contains))
                Drive(missions, mission, roads);
        Window.Close();
        return 0;
    }

    /// <summary>The whole game in the level of the first word, with a stock build of the model in the second.</summary>
    internal static MissionController Open(string[] words)
    {
        OpenGame.InWindow(320, 180, "Missions");
        int level = words.Length > 0 ? int.Parse(words[0]) : 1;
        VehicleSpawner.presetForNextLevel = new VehiclePreset(
            words.Length > 1 ? int.Parse(words[1]) : 1
        );
        GameStateManager.Instance.LoadSceneConservatively(LevelList.BuildIndexOf(level));
        Until(static () => UIManager.GetInstance() is { firstMenuShown: true });
        return MissionController.Current!;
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
            SpecialMissionManager.StageOf(track) = step.thisSpecialMissionId;
            // Those without an object that is active don't get ready.
            Until(() =>
            {
                SpecialMissionManager.RefreshSpecialMissions();
                return mission.started && mission.Object.Active;
            });
            for (int i = 0; i < 120; i++)
                Loop.RunFrame(ProvingGround.Frame);
        }
        missions.activatedMission = mission;
        Until(() => mission.started);
    }

    static void Drive(
        MissionController missions,
        Mission mission,
        List<(string Road, Vector3 Place)> roads
    )
    {
        Choose(missions, mission);
        missions.startActiveMission();
        TestDrive drive = new(mission.tPlayer!);
        Until(() => !drive.Driver.waitToStart);
        WayDriver driver = new(
            drive,
            Way(mission, drive.Body.Position, roads),
            mission.crawlRoute ? Slow : Brisk
        );
        drive.Run(0.2f);
        if (mission.crawlRoute)
            drive.Driver.ToggleRange(true);
        float time = 0;
        string end = "won";
        while (missions.restrictMissionStarts)
        {
            driver.Steer();
            Loop.RunFrame(ProvingGround.Frame);
            time += ProvingGround.Frame;
            if (driver.SinceProgress < Patience && drive.Tilt < 80 && !driver.IsThere)
                continue;
            Vector3 at = drive.Body.Position;
            end =
                $"{(drive.Tilt >= 80 ? "rolled over" : driver.IsThere ? "missed a checkpoint" : "stuck")} at {at.X:0}, {at.Z:0} after {mission.checkNo} checkpoints";
            mission.FailMission(Mission.Cancelled);
        }
        if (missions.lastMission is { } last && missions.activatedMission != null && end == "won")
            end =
                $"lost with {missions.hitPoints:0} hit points after {mission.checkNo} checkpoints";
        Console.WriteLine(
            $"{mission.missionName, -24}{mission.missionDistance, 6:0} m {time, 5:0} s of {mission.timeLimit, 3}  {missions.hitPoints, 4:0} hp  {end}"
        );
        drive.Set();
        missions.resetHalos();
        mission.StopMissionObjects();
        // One that a story lent is gone by now.
        PlayerVehicle.Object!.Get<VehicleInfo>()!.Health.RepairVehicle();
        for (int i = 0; i < 60; i++)
            Loop.RunFrame(ProvingGround.Frame);
    }

    /// <summary>From checkpoint to checkpoint by the roads; where there is none, straight on.</summary>
    static List<Vector3> Way(
        Mission mission,
        Vector3 from,
        List<(string Road, Vector3 Place)> roads
    )
    {
        List<Vector3> way = [from];
        foreach (
            Engine.CapsuleCollider stop in mission.Checkpoints.Append(mission.MissionEndPoint!)
        )
        {
            way.AddRange(Between(way[^1], stop.Position, roads, way.Count == 1 ? 20 : 7));
            way.Add(stop.Position);
        }
        // A little beyond the end, so that nobody brakes before it.
        way.Add(way[^1] + 12 * Vector3.Normalize(way[^1] - way[^2]));
        return way;
    }

    /// <summary>The shortest chain of road points between two places on roads.</summary>
    static IEnumerable<Vector3> Between(
        Vector3 from,
        Vector3 to,
        List<(string Road, Vector3 Place)> roads,
        float apart
    )
    {
        const float reach = 14;
        int start = Nearest(from);
        int end = Nearest(to);
        if (start < 0 || end < 0)
            return [];
        float[] cost = new float[roads.Count];
        int[] before = new int[roads.Count];
        Array.Fill(cost, float.PositiveInfinity);
        PriorityQueue<int, float> open = new();
        (cost[start], before[start]) = (0, -1);
        open.Enqueue(start, 0);
        while (open.TryDequeue(out int at, out float here))
        {
            if (at == end)
                break;
            if (here > cost[at])
                continue;
            for (int i = 0; i < roads.Count; i++)
            {
                float step = Vector3.Distance(roads[at].Place, roads[i].Place);
                if (step > reach)
                    continue;
                // Who knows the way stays on his road as long as it leads there.
                if (roads[at].Road != roads[i].Road)
                    step += 25;
                if (here + step >= cost[i])
                    continue;
                (cost[i], before[i]) = (here + step, at);
                open.Enqueue(i, cost[i]);
            }
        }
        List<Vector3> chain = [];
        // Not where a wide detour would be needed.
        if (cost[end] > 1.7f * Vector3.Distance(from, to) + 20)
            return [];
        for (int i = end; i >= 0; i = before[i])
            if (
                Vector3.Distance(roads[i].Place, from) > apart
                && Vector3.Distance(roads[i].Place, to) > 7
            )
                chain.Add(roads[i].Place);
        chain.Reverse();
        return chain;

        int Nearest(Vector3 place)
        {
            int nearest = -1;
            float least = 18;
            for (int i = 0; i < roads.Count; i++)
                if (Vector3.Distance(roads[i].Place, place) is var d && d < least)
                    (nearest, least) = (i, d);
            return nearest;
        }
    }
}
