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
        foreach (Mission mission in missions.missionslist)
            if (
                words.Length < 3 ? !mission.HasRivals : words[2..].Any(mission.missionName.Contains)
            )
                Drive(missions, mission);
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
        Until(static () => UIManager.GetInstance() is { Opening.firstMenuShown: true });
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

    static void Drive(MissionController missions, Mission mission)
    {
        Choose(missions, mission);
        missions.startActiveMission();
        TestDrive drive = new(mission.tPlayer!);
        Until(() => !drive.Driver.waitToStart);
        WayDriver driver = new(
            drive,
            Way(mission, drive.Body.Position),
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

    /// <summary>From the marker on to the mission's way, and along it to a little beyond its end, so that nobody brakes before that.</summary>
    static List<Vector3> Way(Mission mission, Vector3 from)
    {
        List<Vector3> way = [from];
        for (float metres = 12; mission.PlaceOnWay(metres) is { } place; metres += 8)
            way.Add(place);
        way.Add(mission.MissionEndPoint!.Position);
        way.Add(way[^1] + 12 * Vector3.Normalize(way[^1] - way[^2]));
        return way;
    }
}
