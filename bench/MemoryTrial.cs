using System.Diagnostics;

namespace Vostrane.Bench;

/// <summary>
/// Anonymous memory (RssAnon) while driving. The player owns six vehicles and visits all levels in turn. Without a graphics
/// card it includes what would otherwise lie in the card's memory.
/// </summary>
static class MemoryTrial
{
    const int Seconds = 6;
    const float Megabytes = 450;

    /// <summary>Game seconds between two frames. The frame rate doesn't change what is held in memory.</summary>
    const float Between = 0.1f;

    static readonly int[] vehicles = [1, 4, 7, 12, 17, 23];

    /// <summary>"LEVEL...", or all.</summary>
    public static int Run(string[] words)
    {
        OpenGame.InWindow(1280, 720, "Memory");
        // Sounds that play are unpacked into memory.
        Sound.Open();
        Loop.Draw += Renderer.Draw;
        // As for a player: slow work may be put off to a later frame.
        Clock.IsStepped = false;
        Quality.askedQuality = 1;
        // The first menu gives a new player his first garage, so ours comes after it.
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
            $"{where, -12}{most, 20} MB anonymous, of them {GC.GetTotalMemory(false) >> 20} MB .NET objects"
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

    /// <summary>The most anonymous memory, in megabytes, on a drive along a level's first road.</summary>
    static long Drive()
    {
        TestDrive drive = new(PlayerVehicle.Object!);
        // Frames that are never presented would pile up in the driver.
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
            most = Math.Max(most, Anonymous() >> 10);
        }
        return most;
    }

    /// <summary>
    /// Kilobytes of the process's anonymous memory that are in RAM: all it has allocated, without files and without memory that
    /// it shares. Only Linux tells.
    /// </summary>
    static long Anonymous() =>
        long.Parse(
            File.ReadLines("/proc/self/status")
                .First(static line => line.StartsWith("RssAnon:"))
                .Split(' ', StringSplitOptions.RemoveEmptyEntries)[1]
        );

    /// <summary>Runs a frame in real time, because some memory is given back only seconds after loading.</summary>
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
