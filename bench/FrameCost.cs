using System.Diagnostics;
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>
/// What a level's frames ask of the game's own thread on a drive and while fields of rivals come: with a graphics card that
/// is what decides. Mesa can be told to draw nothing, and then stands in for a card.
/// </summary>
static class FrameCost
{
    const int Seconds = 20;
    const string DrawNothing = "GALLIUM_NOOP";

    /// <summary>Milliseconds of an idle machine's thread: half the frames of a drive, and any single one.</summary>
    const float Usual = 4;
    internal const float Longest = 50;

    /// <summary>Bytes in half the frames, and on average: meshes and signs are made when they are first seen.</summary>
    const float Garbage = 1024;
    const float GarbageOfAll = 16_000;

    /// <summary>"LEVEL", or the first one.</summary>
    public static int Run(string[] words)
    {
        if (Environment.GetEnvironmentVariable(DrawNothing) is null)
            // A driver that draws nothing falls over its own second thread.
            return SecondRun.Start(
                ["frames", .. words],
                (DrawNothing, "1"),
                ("GALLIUM_THREAD", "0")
            );
        OpenGame.InWindow(1280, 720, "Frames");
        Loop.Draw += Renderer.Draw;
        // As for a player: what takes long may come a frame later.
        Clock.IsStepped = false;
        Quality.askedQuality = 1;
        VehiclePreset build = new(1);
        build.auxValues[AuxIndex.WinchLevel] = 1;
        VehicleSpawner.presetForNextLevel = build;
        int level = words.Length > 0 ? int.Parse(words[0]) : 1;
        GameStateManager.Instance.LoadSceneConservatively(LevelList.BuildIndexOf(level));
        Until(static () => UIManager.GetInstance() is { Opening.firstMenuShown: true });
        Drive();
        FirstTimes.Run(PlayerVehicle.Current!);
        // Some levels are without missions.
        if (MissionController.Current is { } missions)
        {
            FirstTimes.Run(missions);
            // Races of a story are only there at their stage.
            IEnumerable<Mission> races = missions.missionslist.Where(static m =>
                m.Kind == MissionKind.Race && m is not SpecialMission
            );
            foreach (Mission race in races.Take(2))
                Start(missions, race);
        }
        Window.Close();
        return Limits.Result();
    }

    static void Drive()
    {
        TestDrive drive = new(PlayerVehicle.Object!);
        drive.Run(3);
        WayDriver driver = new(
            drive,
            [.. LevelInfo.Current!.File!.Points["road0"].Select(static point => point.Position)]
        );
        List<double> times = [];
        List<long> garbage = [];
        for (int frame = 0; frame < Seconds * 60; frame++)
        {
            if (!driver.IsThere)
                driver.Steer();
            long before = GC.GetAllocatedBytesForCurrentThread();
            times.Add(Frame());
            garbage.Add(GC.GetAllocatedBytesForCurrentThread() - before);
        }
        times.Sort();
        garbage.Sort();
        string usual = Limits.Check((float)times[times.Count / 2], 0, Usual);
        string longest = Limits.Check((float)times[^1], 0, Longest);
        Console.WriteLine(
            $"{LevelInfo.Current.File.Name}, own thread: half the frames below {usual} ms, 99 % below {times[times.Count * 99 / 100]:F1}, the longest {longest}"
        );
        string half = Limits.Check(garbage[garbage.Count / 2], 0, Garbage, "F0");
        string average = Limits.Check((float)garbage.Average(), 0, GarbageOfAll, "F0");
        Console.WriteLine($"  garbage in half the frames {half} bytes, on average {average}");
    }

    static void Start(MissionController missions, Mission race)
    {
        missions.Choose(race);
        Until(() => race.started);
        double longest = Frame(missions.startActiveMission);
        MobileCarController driver = PlayerVehicle.Object!.Get<MobileCarController>()!;
        Until(() => !driver.waitToStart, milliseconds => longest = Math.Max(longest, milliseconds));
        Console.WriteLine(
            $"  {AICarCollection.Current!.cars.Count} rivals come: the longest frame {Limits.Check((float)longest, 0, Longest)} ms"
        );
        race.FailMission(Mission.Cancelled);
        missions.resetHalos();
        race.StopMissionObjects();
        for (int i = 0; i < 60; i++)
            Frame();
    }

    static void Until(Func<bool> done, Action<double>? each = null)
    {
        while (!done())
        {
            long begun = Stopwatch.GetTimestamp();
            double milliseconds = Frame();
            each?.Invoke(milliseconds);
            // At the pace of play: other threads read the rivals' models meanwhile.
            Pace.Keep(begun, ProvingGround.Frame);
        }
    }

    /// <summary>Milliseconds for which this thread worked on one frame, and on what the player does before it.</summary>
    internal static double Frame(Action? first = null)
    {
        double before = DrawingCost.OwnTime();
        first?.Invoke();
        Loop.RunFrame(ProvingGround.Frame);
        Window.Present();
        return DrawingCost.OwnTime() - before;
    }
}
