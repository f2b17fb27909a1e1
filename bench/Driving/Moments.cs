using System.Numerics;
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>
/// Pictures from random moments of drives, as a player sees them on a graphics card: five of a level with five vehicles, three on
/// a road and two beside it, the last one by night.
/// </summary>
static class Moments
{
    const int PerLevel = 5;

    /// <summary>Tries for each picture: a vehicle that is stuck or on its side gets another start.</summary>
    const int Tries = 6;

    /// <summary>
    /// Whether pictures are smaller, so that somebody who changes the look of a level sees them sooner.
    /// </summary>
    static bool isDraft;

    /// <summary>
    /// "DIR LEVEL SEED [PICTURES [draft]]": the same seed gives the same drives; "14" draws only the pictures 1 and 4.
    /// </summary>
    public static int Run(string[] words)
    {
        (string folder, int level) = (words[0], int.Parse(words[1]));
        int seed = words.Length > 2 ? int.Parse(words[2]) : 1;
        string wanted = words.Length > 3 ? words[3] : "01234";
        isDraft = words is [.., "draft"];
        Directory.CreateDirectory(folder);
        OpenGame.InWindow(isDraft ? 1280 : 1920, isDraft ? 720 : 1080, "Moments", true);
        Preferences.SetInt("QUAL", 2);
        UIManager.Instance!.Object.Active = false;
        Loading loading = Scenes.Load(LevelList.BuildIndexOf(level), false);
        while (!loading.IsDone || PlayerVehicle.Current == null)
            Loop.RunFrame(ProvingGround.Frame);
        GameObject.Destroy(PlayerVehicle.Object);
        Random random = new(seed * 100 + level);
        for (int i = 0; i < PerLevel; i++)
        {
            LevelInfo.Current!.ShowLight(i == PerLevel - 1);
            for (int tried = 0; tried < Tries; tried++)
                if (
                    Take(
                        random,
                        i is 1 or 3,
                        wanted.Contains($"{i}") ? Path.Combine(folder, $"{level}-{i}.png") : null
                    )
                )
                    break;
        }
        Window.Close();
        return 0;
    }

    /// <summary>
    /// Drives for some seconds and saves what the chase camera shows then, if a file is named; false if the vehicle doesn't drive
    /// by then.
    /// </summary>
    static bool Take(Random random, bool offRoad, string? file)
    {
        if (Drive(random, offRoad) is not var (drive, driver))
            return false;
        using TestDrive driven = drive;
        if (file == null)
            return true;
        // Grass takes half a second to grow in a new place, for which coarse pictures are enough. After that, each picture adds
        // detail to the one before it.
        Loop.Draw += Renderer.Draw;
        Renderer.RenderScale = 0.35f;
        drive.Run(26 * ProvingGround.Frame, driver.Steer);
        Renderer.RenderScale = 1;
        drive.Run(10 * ProvingGround.Frame, driver.Steer);
        Loop.Draw -= Renderer.Draw;
        Renderer.SavePicture(file);
        Console.WriteLine(
            $"{Path.GetFileName(file)}: {drive.Vehicle.Name}, {drive.Kmh:F0} km/h at {drive.Body.Position}, {Renderer.Work}"
        );
        return true;
    }

    /// <summary>Drives a random vehicle for some seconds; null if it doesn't drive by then.</summary>
    public static (TestDrive Drive, WayDriver Driver)? Drive(Random random, bool offRoad)
    {
        LevelFile level = LevelInfo.Current!.File!;
        List<LevelPoint>[] roads =
        [
            .. level
                .Points.Where(static p => p.Key.StartsWith("road") && p.Value.Count > 12)
                .Select(static p => p.Value),
        ];
        List<LevelPoint> road = roads[random.Next(roads.Length)];
        int at = random.Next(road.Count - 10);
        int model = random.Next(1, 31);
        float seconds = 4 + random.NextSingle() * 10;
        TestDrive drive = RoadTrials.Start(road, at, model);
        Vector3[] way = [.. road.Skip(at).Select(static point => point.Position)];
        if (offRoad)
        {
            float heading = road[at].Heading + (random.Next(2) == 0 ? -1 : 1) * random.Next(35, 80);
            Vector3 step = RoadTrials.Forward(heading) * 10;
            way = [.. Enumerable.Range(0, 20).Select(i => road[at].Position + i * step)];
        }
        drive.Vehicle.Get<VehicleInfo>()!.hlc!.ToggleLights(LevelInfo.Current.IsNight, true);
        CarCameras chase = GameObject.FindAll<CarCameras>(true)[0];
        chase.UpdateTarget(drive.Vehicle);
        chase.ResetCamera();
        WayDriver driver = new(drive, way, offRoad ? 28 : 45);
        drive.Run(seconds, driver.Steer);
        if (drive.Kmh > 5 && drive.Tilt < 45)
            return (drive, driver);
        drive.Dispose();
        return null;
    }
}
