using System.Diagnostics;

namespace Vostrane.Bench;

/// <summary>
/// What the game holds in memory while its player drives: he owns six vehicles and visits all levels in turn. Without a
/// graphics card that is also what would else lie on the card.
/// </summary>
static class MemoryTrial
{
    const int Seconds = 6;
    const float Megabytes = 500;

    /// <summary>Game seconds between two pictures: how many are drawn changes nothing here.</summary>
    const float Between = 0.1f;

    /// <summary>As ./play sets it.</summary>
    const string Arenas = "MALLOC_ARENA_MAX";
    static readonly (string, string) pages = ("GLIBC_TUNABLES", "glibc.malloc.hugetlb=1");

    static readonly int[] vehicles = [1, 4, 7, 12, 17, 23];

    /// <summary>"LEVEL...", or all.</summary>
    public static int Run(string[] words)
    {
        if (Environment.GetEnvironmentVariable(Arenas) is null)
            return SecondRun.Start(["memory", .. words], (Arenas, "1"), pages);
        OpenGame.InWindow(1280, 720, "Memory");
        // What plays is unpacked, and that takes memory too.
        Sound.Open();
        Loop.Draw += Renderer.Draw;
        // As for a player: what takes long may come a frame later.
        Clock.IsStepped = false;
        Quality.askedQuality = 1;
        // Before this, a new player's garage would take the place of his.
        Go(LevelList.Menu);
        GarageManager garage = GarageManager.Instance;
        garage.garageData.ownedVehicles = [];
        foreach (int vehicle in vehicles)
            garage.AddStockVehicleToGarage(vehicle, 0);
        Go(LevelList.Menu);
        int[] levels = words.Length > 0 ? [.. words.Select(int.Parse)] : [1, 2, 3, 4, 5, 6, 7, 8];
        for (int i = 0; i < levels.Length; i++)
        {
            garage.Select(i % vehicles.Length);
            Go(LevelList.BuildIndexOf(levels[i]));
            long most = Drive();
            Print(LevelInfo.Current!.File!.Name, Limits.Check(most, 0, Megabytes, "F0"));
            Go(LevelList.Menu);
        }
        Sound.Close();
        Window.Close();
        return Limits.Result();
    }

    static void Print(string where, string most) =>
        Console.WriteLine(
            $"{where, -12}{most, 20} MB in all, objects {GC.GetTotalMemory(false) >> 20}"
        );

    static void Go(int scene)
    {
        GameStateManager.Instance.LoadSceneConservatively(scene);
        do Frame();
        while (
            GameStateManager.Instance.IsLoading
            || UIManager.GetInstance() is not { Opening.firstMenuShown: true }
        );
        for (int i = 0; i < 4 / Between; i++)
            PlayFrame();
    }

    /// <summary>The most megabytes on the way along a level's first road.</summary>
    static long Drive()
    {
        TestDrive drive = new(PlayerVehicle.Object!);
        // Pictures that nobody shows would pile up in the driver.
        drive.Run(1, Window.Present);
        WayDriver driver = new(
            drive,
            [.. LevelInfo.Current!.File!.Points["road0"].Select(static point => point.Position)]
        );
        long most = 0;
        for (int frame = 0; frame < Seconds / Between; frame++)
        {
            if (!driver.IsThere)
                driver.Steer();
            PlayFrame();
            most = Math.Max(most, Environment.WorkingSet >> 20);
        }
        return most - CountedTwice();
    }

    /// <summary>
    /// Megabytes that the system counts once for each place from which they are seen: the game looks into pictures that the
    /// driver draws, and .NET writes machine code through a second door.
    /// </summary>
    static long CountedTwice()
    {
        const string map = "/proc/self/smaps";
        if (!File.Exists(map))
            return 0;
        long kilobytes = 0;
        bool isShared = false;
        foreach (string line in File.ReadLines(map))
            if (line.Contains("/memfd:"))
                isShared = true;
            else if (isShared && line.StartsWith("Rss:"))
                kilobytes += Number(line);
            else if (isShared && line.StartsWith("Pss:"))
                kilobytes -= Number(line);
            else if (line.StartsWith("VmFlags:"))
                isShared = false;
        return kilobytes >> 10;

        static long Number(string line) =>
            long.Parse(line.Split(' ', StringSplitOptions.RemoveEmptyEntries)[1]);
    }

    /// <summary>Some of what loading took is given back only after seconds of play.</summary>
    static void PlayFrame()
    {
        long begun = Stopwatch.GetTimestamp();
        Frame();
        Pace.Keep(begun, Between);
    }

    static void Frame()
    {
        Loop.RunFrame(Between);
        Window.Present();
    }
}
