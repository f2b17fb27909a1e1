/*
 * Compares levels by what they cost to load, keep in memory and drive in. Run opens one window for
 * all of them, loads level 1 unmeasured, then lets Measure print a row for each level asked for.
 * Measure starts from the menu scene, times Load, then steers along the first road for a fixed
 * number of frames. Loading advances only while frames are run, so both methods pump the loop by
 * hand until the game's global state says it is done.
 */
using System.Diagnostics;

namespace Vostrane.Bench;

/// <summary>
/// What each level costs beside the first one: to load, to keep and to drive in, on its first road at an easy pace. Processor
/// time tells levels apart on a busy machine too.
/// </summary>
static class LevelCosts
{
    const int Seconds = 4;

    /// <summary>"LEVEL...", or all.</summary>
    public static int Run(string[] words)
    {
        OpenGame.InWindow(1280, 720, "Levels");
        Loop.Draw += Renderer.Draw;
        // What all levels share is read once.
        Load(1);
        Console.WriteLine(
            "level         load, s   of processors   MB kept   MB in all   step, ms   frame, ms   95 %   drawing, all processors"
        );
        int[] levels = words.Length > 0 ? [.. words.Select(int.Parse)] : [1, 2, 3, 4, 5, 6, 7, 8];
        foreach (int level in levels)
            Measure(level);
        Window.Close();
        return 0;
    }

    static void Load(int level)
    {
        VehicleSpawner.presetForNextLevel = new VehiclePreset(1);
        GameStateManager.Instance.LoadSceneConservatively(LevelList.BuildIndexOf(level));
        // The pattern fails while there is no UIManager or Opening yet, so the wait covers the
        // whole start of the level.
        do Loop.RunFrame(ProvingGround.Frame);
        while (UIManager.GetInstance() is not { Opening.firstMenuShown: true });
    }

    static void Measure(int level)
    {
        GameStateManager.Instance.LoadSceneConservatively(LevelList.Menu);
        do Loop.RunFrame(ProvingGround.Frame);
        while (GameStateManager.Instance.IsLoading);
        // Time of all threads: 6 s spent in 2 s passed means three processors were busy on
        // average.
        TimeSpan spent = Environment.CpuUsage.TotalTime;
        long start = Stopwatch.GetTimestamp();
        Load(level);
        double passed = Stopwatch.GetElapsedTime(start).TotalSeconds;
        spent = Environment.CpuUsage.TotalTime - spent;

        TestDrive drive = new(PlayerVehicle.Object!);
        drive.Run(1);
        WayDriver driver = new(
            drive,
            [.. LevelInfo.Current!.File!.Points["road0"].Select(static point => point.Position)]
        );
        List<double> steps = [];
        List<double> frames = [];
        TimeSpan all = Environment.CpuUsage.TotalTime;
        double own = 0;
        for (int frame = 0; frame < Seconds * 60; frame++)
        {
            // At the road's end only the steering stops, so each level still gives 240 samples.
            if (!driver.IsThere)
                driver.Steer();
            double before = DrawingCost.OwnTime();
            Loop.RunStep();
            double between = DrawingCost.OwnTime();
            Loop.RunFrame(ProvingGround.Frame);
            Renderer.Wait();
            Window.Present();
            double after = DrawingCost.OwnTime();
            steps.Add(between - before);
            frames.Add(after - between);
            own += after - before;
        }
        // Read before the sorting and the forced collection, which would otherwise count as
        // drawing.
        all = Environment.CpuUsage.TotalTime - all;
        // Sorted for the percentiles: of 240 frames, index 120 is the median and 228 the 95 %
        // mark.
        frames.Sort();
        long kept = GC.GetTotalMemory(true) >> 20;
        Console.WriteLine(
            $"{LevelInfo.Current!.File!.Name, -12}{passed, 9:0.0}{spent.TotalSeconds, 16:0.0}{kept, 10}{Environment.WorkingSet >> 20, 12}{steps.Average(), 11:0.00}{frames[frames.Count / 2], 12:0.0}{frames[frames.Count * 95 / 100], 7:0.0}{(all.TotalMilliseconds - own) / frames.Count, 12:0.0}"
        );
    }
}
