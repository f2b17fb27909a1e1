using System.Diagnostics;
using System.Numerics;
using System.Runtime.InteropServices;
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>What a full level costs to draw at medium quality, with vehicles near and far: time, draws and garbage a frame.</summary>
static class DrawingCost
{
    const int Frames = 90;

    /// <summary>"LEVEL PICTURE window": the first level, no picture and no real window, if they aren't said.</summary>
    public static int Run(string[] words)
    {
        Window.Open(1280, 720, "Drawing", !words.Contains("window"));
        NativeManager.isUnsaved = true;
        ProvingGround.Open(LevelList.BuildIndexOf(words.Length > 0 ? int.Parse(words[0]) : 1));
        // With it the scene is drawn as small as a new player's settings ask for.
        new GameObject("Settings").Add<SettingsDataManager>();
        Quality.Current!.Apply(false, 1, 2, 1);
        foreach (CarCameras rig in GameObject.FindAll<CarCameras>(true))
            rig.Enabled = false;
        LevelPoint start = GameObject.FindAll<LevelInfo>()[0].File!.Starts[0];
        Vector3 ahead = new(MathF.Sin(start.Heading / 57.3f), 0, MathF.Cos(start.Heading / 57.3f));
        DrawingGroup near = Park(1, start.Position, start.Heading);
        DrawingGroup middle = Park(5, start.Position + ahead * 14, start.Heading);
        DrawingGroup far = Park(7, start.Position + ahead * 48, start.Heading);
        Camera camera = Camera.Main!;
        camera.Position = start.Position - ahead * 7 + new Vector3(0, 2.6f, 0);
        camera.Object.LookAt(start.Position + new Vector3(0, 1, 0));

        List<double> times = [];
        Dictionary<
            string,
            (double Time, double Busy, double Own, double Driver, int Triangles)
        > steps = [];
        int counted = 0;
        long bytes = 0;
        TimeSpan busy = default;
        double own = 0;
        double spentUntil = 0;
        double ownUntil = 0;
        double driverUntil = 0;
        for (int i = 0; i < Frames * 2; i++)
        {
            // The steps are measured in a second round: waiting for each one costs time of its own.
            if (i == Frames)
                Renderer.Measure = (step, milliseconds) =>
                {
                    // Each frame counts anew.
                    if (Renderer.Work.Triangles < counted)
                        counted = 0;
                    (double time, double spent, double self, double placed, _) =
                        steps.GetValueOrDefault(step);
                    double ownNow = OwnTime();
                    double driverNow = DriverTime();
                    double now = Environment.CpuUsage.TotalTime.TotalMilliseconds;
                    steps[step] = (
                        time + milliseconds / Frames,
                        spent + (now - spentUntil) / Frames,
                        self + (ownNow - ownUntil) / Frames,
                        placed + (driverNow - driverUntil) / Frames,
                        Renderer.Work.Triangles - counted
                    );
                    (counted, spentUntil) = (Renderer.Work.Triangles, now);
                    (ownUntil, driverUntil) = (OwnTime(), driverNow);
                };
            if (i == Frames / 3)
                (busy, own) = (Environment.CpuUsage.TotalTime, OwnTime());
            if (i == Frames)
            {
                busy = Environment.CpuUsage.TotalTime - busy;
                own = OwnTime() - own;
                spentUntil = Environment.CpuUsage.TotalTime.TotalMilliseconds;
                ownUntil = OwnTime();
                driverUntil = DriverTime();
            }
            long before = GC.GetAllocatedBytesForCurrentThread();
            long began = Stopwatch.GetTimestamp();
            Renderer.Draw();
            Renderer.Wait();
            if (i is >= Frames / 3 and < Frames)
            {
                times.Add(Stopwatch.GetElapsedTime(began).TotalMilliseconds);
                bytes += GC.GetAllocatedBytesForCurrentThread() - before;
            }
            Window.Present();
        }
        Renderer.Measure = null;
        // In the game nobody waits: a frame is put together while the last one is still being drawn.
        double driver = DriverTime();
        long flowed = Stopwatch.GetTimestamp();
        for (int i = 0; i < Frames * 3; i++)
        {
            Renderer.Draw();
            Window.Present();
        }
        Renderer.Wait();
        double flowing = Stopwatch.GetElapsedTime(flowed).TotalMilliseconds / Frames / 3;
        driver = (DriverTime() - driver) / Frames / 3;
        if (words.Length > 1 && words[1] != "window")
        {
            Renderer.Draw();
            Renderer.SavePicture(words[1]);
        }
        times.Sort();
        Print("full level, ms a frame", flowing, 20);
        Console.WriteLine(
            $"  {times[times.Count / 2]:0.0} ms if each frame waits for the one before, as none does in the game"
        );
        Console.WriteLine(
            $"  each frame drawn at {Renderer.DrawnScale:0.00} of the window's width"
        );
        Console.WriteLine(
            $"  {busy.TotalMilliseconds / times.Count:0.0} ms a frame of all processors together"
        );
        Console.WriteLine($"  {own / times.Count:0.0} ms a frame of the game's own thread");
        Console.WriteLine($"  {driver:0.0} ms a frame of the one that places all triangles");
        Print("garbage, bytes a frame", bytes / times.Count, 1024);
        Print("draws of a near vehicle", near.Draws, 25);
        Print("draws of the second vehicle", middle.Draws, 25);
        Print("draws of a far vehicle", far.Draws, 3);
        Print("draws of a vehicle's shadow", near.ShadowDraws, 1);
        Console.WriteLine(
            $"  {Play():0.0} ms a frame in play, where slow ones are drawn narrower: at {Renderer.DrawnScale:0.00} of the window's width"
        );
        Console.WriteLine(
            "                   passed   all processors   own thread   placing triangles"
        );
        foreach ((string step, var cost) in steps)
            Console.WriteLine(
                $"  {step, -14}{cost.Time, 7:0.00} ms {cost.Busy, 7:0.0} ms {cost.Own, 12:0.00} ms {cost.Driver, 12:0.00} ms {cost.Triangles, 7} triangles"
            );
        Console.WriteLine($"  {Renderer.Work.Draws} draws, {Renderer.Work.Triangles} triangles");
        Window.Close();
        return 0;
    }

    /// <summary>Milliseconds of a frame once the game has had time to choose their width.</summary>
    static double Play()
    {
        Clock.IsStepped = false;
        long began = Stopwatch.GetTimestamp();
        while (Stopwatch.GetElapsedTime(began).TotalSeconds < 4)
            Show();
        began = Stopwatch.GetTimestamp();
        for (int i = 0; i < Frames; i++)
            Show();
        return Stopwatch.GetElapsedTime(began).TotalMilliseconds / Frames;

        static void Show()
        {
            Renderer.Draw();
            Window.Present();
        }
    }

    static DrawingGroup Park(int model, Vector3 place, float heading)
    {
        GameObject vehicle = VehicleFactory.Create(
            model,
            place with
            {
                Y = GameObject.FindAll<TerrainRenderer>()[0].HeightAt(place.X, place.Z),
            },
            heading
        );
        for (int frame = 0; frame < 60 || vehicle.Get<VehicleInfo>()!.spawning; frame++)
            Loop.RunFrame(ProvingGround.Frame);
        return vehicle.Get<DrawingGroup>()!;
    }

    /// <summary>Milliseconds for which this thread has worked.</summary>
    internal static double OwnTime()
    {
        if (!OperatingSystem.IsLinux())
            return 0;
        // Seconds and nanoseconds.
        Span<long> spent = stackalloc long[2];
        _ = clock_gettime(ThreadTime, ref spent[0]);
        return spent[0] * 1e3 + spent[1] / 1e6;
    }

    const int ThreadTime = 3;

    /// <summary>Milliseconds for which a driver without a graphics card has worked on its own thread, which nobody can help; else 0.</summary>
    static double DriverTime()
    {
        if (!OperatingSystem.IsLinux())
            return 0;
        string? thread = Directory
            .GetDirectories("/proc/self/task")
            .FirstOrDefault(static task => File.ReadAllText(task + "/comm").Contains(":gl"));
        // Nanoseconds at work, then others.
        return thread is null
            ? 0
            : long.Parse(File.ReadAllText(thread + "/schedstat").Split(' ')[0]) / 1e6;
    }

    [DllImport("libc")]
    static extern int clock_gettime(int clock, ref long time);

    static void Print(string what, double value, double goal) =>
        Console.WriteLine($"{what, -32}{value, 9:0.00}   goal {goal, 6:0}   x {value / goal:0.00}");
}
