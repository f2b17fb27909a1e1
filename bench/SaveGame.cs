using System.Diagnostics;

namespace Vostrane.Bench;

/// <summary>
/// The part of the game that saves, without a window. In every state it saves, points, distance and tuning are the same
/// number, so a mixture of two states shows.
/// </summary>
static class SaveGame
{
    public const int Refused = 3;
    public const string InUse = "the folder is in use";

    /// <summary>The state with that many points as <see cref="Look"/> describes it.</summary>
    public static string Describe(int score) => $"{score} {score} {score % 100}";

    /// <summary>
    /// "look FOLDER", "play FOLDER TIMES", "play-on FOLDER", which saves until it is killed, or "cost FOLDER", which
    /// answers how long a save of a large garage holds up a frame.
    /// </summary>
    public static int Run(string[] arguments)
    {
        DataFolder.Path = arguments[1];
        using var hold = FolderLock.Take(arguments[1]);
        if (hold == null)
        {
            Console.WriteLine(InUse);
            return Refused;
        }
        List<string> told = [];
        NativeManager.Notice = text =>
        {
            told.Add(text);
            return true;
        };
        new GameObject("Account").Add<BackendLogin>();
        new GameObject("Garage").Add<GarageManager>();
        new GameObject("Saves").Add<NativeManager>();
        Frames(150);
        if (GarageManager.Instance.garageData.ownedVehicles!.Count == 0 && arguments[0] != "look")
            for (int model = 0; model < 20; model++)
                GarageManager.Instance.AddStockVehicleToGarage(model, 0);

        if (arguments[0] == "cost")
        {
            Console.WriteLine($"{MeasureSaves():F1} ms");
            return 0;
        }
        int times =
            arguments[0] == "play" ? int.Parse(arguments[2])
            : arguments[0] == "play-on" ? int.MaxValue
            : 0;
        for (int time = 0; time < times; time++)
        {
            Earn();
            // More than a second, so that a copy of the last save is due.
            Frames(arguments[0] == "play" ? 70 : 1);
            if (arguments[0] == "play-on" && time % 4 > 0)
                continue;
            NativeManager.Instance.FinishSaves();
            if (arguments[0] == "play-on")
                Console.WriteLine(NativeManager.playerData.score);
        }
        Frames(2);
        Loop.End();
        Console.WriteLine(string.Join(' ', [Look(), .. told]));
        return 0;
    }

    static double MeasureSaves()
    {
        for (int model = 0; model < 40; model++)
            GarageManager.Instance.AddStockVehicleToGarage(model % 31, 0);
        foreach (VehiclePreset build in GarageManager.Instance.garageData.ownedVehicles!)
            for (int layer = 0; layer < 10; layer++)
                build.wrapLayers!.Add(new() { text = "7", layerGuid = Guid.NewGuid().ToString() });
        List<double> costs = [];
        for (int time = 0; time < 100; time++)
        {
            long start = Stopwatch.GetTimestamp();
            NativeManager.SaveData(false, true);
            costs.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            NativeManager.Instance.FinishSaves();
        }
        return costs.Order().ElementAt(costs.Count / 2);
    }

    static void Frames(int count)
    {
        for (int i = 0; i < count; i++)
            Loop.RunFrame(1 / 60f);
    }

    static void Earn()
    {
        VehiclePreset vehicle = GarageManager.Instance.garageData.ownedVehicles![0];
        int score = ++NativeManager.playerData.score;
        vehicle.kilometrage = score;
        vehicle.setupValues[SetupIndex.FrontSpring] = score % 100;
        NativeManager.SaveData(false, true);
    }

    static string Look()
    {
        List<VehiclePreset> vehicles = GarageManager.Instance.garageData.ownedVehicles!;
        VehiclePreset vehicle =
            vehicles.Count > 0 ? vehicles[0] : new() { setupValues = new int[39] };
        int spring = vehicle.setupValues[SetupIndex.FrontSpring];
        return $"{NativeManager.playerData.score} {vehicle.kilometrage} {spring}";
    }
}
