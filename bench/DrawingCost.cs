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

    /// <summary>Milliseconds of a frame, and of the game's own thread in it.</summary>
    const float Budget = 20;
    const float OwnBudget = 6;

    /// <summary>Bytes of garbage in a frame.</summary>
    const float Garbage = 1024;

    /// <summary>How many frames make a round, how many rounds count, and after how many seconds the trial gives up waiting for a machine that has all its speed.</summary>
    const int RoundFrames = 30;
    const int Counted = 5;
    const double Patience = 40;

    /// <summary>Draws and triangles of a frame on a graphics card.</summary>
    const int CardDraws = 300;
    const int CardTriangles = 500_000;

    /// <summary>
    /// "LEVEL PICTURE window": all levels, no picture and no real window, if they aren't said. "LEVEL card" counts what a
    /// graphics card would draw instead, "LEVEL card high" the same at high quality.
    /// </summary>
    public static int Run(string[] words)
    {
        if (words.Length == 0)
            return Enumerable
                .Range(1, 8)
                .Max(static level => SecondRun.Start(["drawing", level.ToString()]));
        bool card = words.Contains("card");
        Window.Open(1280, 720, "Drawing", !words.Contains("window"), card);
        NativeManager.isUnsaved = true;
        ProvingGround.Open(LevelList.BuildIndexOf(int.Parse(words[0])));
        // With it the scene is drawn as small as a new player's settings ask for.
        new GameObject("Settings").Add<SettingsDataManager>();
        Quality.Current!.Apply(words.Contains("high") ? 2 : 1, 2, 1);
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

        if (card)
            return CountForCard();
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
        double driver = DriverTime();
        List<(MachineSpeed Machine, double Frame)> rounds = Flow();
        driver = (DriverTime() - driver) / rounds.Count / RoundFrames;
        if (words.Length > 1 && words[1] != "window")
        {
            Renderer.Draw();
            Renderer.SavePicture(words[1]);
        }
        times.Sort();
        Console.WriteLine($"{LevelInfo.Current!.File!.Name}:");
        PrintFrame(rounds);
        Console.WriteLine(
            $"  {times[times.Count / 2]:0.0} ms if each frame waits for the one before, as none does in the game"
        );
        Console.WriteLine(
            $"  each frame drawn at {Renderer.DrawnScale:0.00} of the window's width"
        );
        Console.WriteLine(
            $"  {busy.TotalMilliseconds / times.Count:0.0} ms a frame of all processors together"
        );
        Print("own thread, ms a frame", own / times.Count, OwnBudget, "F1");
        Console.WriteLine($"  {driver:0.0} ms a frame of the one that places all triangles");
        Print("garbage, bytes a frame", bytes / times.Count, Garbage);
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
        return Limits.Result();
    }

    /// <summary>Prints the draws and triangles of each step of a frame. Their number doesn't depend on how busy the machine is.</summary>
    static int CountForCard()
    {
        const int Settling = 6;
        for (int i = 0; i < Settling; i++)
        {
            Renderer.Draw();
            Window.Present();
        }
        Console.WriteLine($"{LevelInfo.Current!.File!.Name} on a graphics card:");
        (int draws, int triangles) = (0, 0);
        Renderer.Measure = (step, _) =>
        {
            if (Renderer.Work.Triangles < triangles)
                (draws, triangles) = (0, 0);
            Console.WriteLine(
                $"  {step, -14}{Renderer.Work.Draws - draws, 5} draws {Renderer.Work.Triangles - triangles, 8} triangles"
            );
            (draws, triangles) = (Renderer.Work.Draws, Renderer.Work.Triangles);
        };
        Renderer.Draw();
        Renderer.Measure = null;
        Print("draws", Renderer.Work.Draws, CardDraws);
        Print("triangles", Renderer.Work.Triangles, CardTriangles);
        Window.Close();
        return Limits.Result();
    }

    /// <summary>
    /// Milliseconds of a frame, round by round, as in the game: nobody waits for a frame, the next one is put together while it
    /// is still being drawn.
    /// </summary>
    static List<(MachineSpeed Machine, double Frame)> Flow()
    {
        List<(MachineSpeed Machine, double Frame)> rounds = [];
        long start = Stopwatch.GetTimestamp();
        while (
            rounds.Count(static r => r.Machine.IsFull) < Counted
            && Stopwatch.GetElapsedTime(start).TotalSeconds < Patience
        )
        {
            MachineSpeed machine = new(together: true);
            machine.Sample();
            long began = Stopwatch.GetTimestamp();
            for (int i = 0; i < RoundFrames; i++)
            {
                Renderer.Draw();
                Window.Present();
            }
            Renderer.Wait();
            double passed = Stopwatch.GetElapsedTime(began).TotalMilliseconds;
            machine.Sample();
            rounds.Add((machine, passed / RoundFrames));
        }
        return rounds;
    }

    /// <summary>Which rounds count is decided by the machine's speed alone, never by what they came to.</summary>
    static void PrintFrame(List<(MachineSpeed Machine, double Frame)> rounds)
    {
        List<(MachineSpeed Machine, double Frame)> full =
        [
            .. rounds.Where(static r => r.Machine.IsFull),
        ];
        List<(MachineSpeed Machine, double Frame)> told = full.Count > 0 ? full : rounds;
        float median = (float)told.Select(static r => r.Frame).Order().ElementAt(told.Count / 2);
        string text =
            full.Count > 0
                ? Limits.Check(median, 0, Budget)
                : Limits.Unmeasured($"below {median:F1}");
        Console.WriteLine(
            $"  full level, ms a frame {text} (machine at {told.Average(static r => r.Machine.Share):F2} of its speed, {full.Count} of {rounds.Count} rounds)"
        );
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

    static void Print(string what, double value, float most, string format = "F0") =>
        Console.WriteLine($"  {what} {Limits.Check((float)value, 0, most, format)}");
}
