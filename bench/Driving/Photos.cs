using System.Diagnostics;
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>
/// Photos of random moments of drives, as photo mode offers them to a player with a graphics card: all its views of three
/// vehicles in a level, one on a road, one beside it and one that stands still.
/// </summary>
static class Photos
{
    const int Drives = 3;
    const int Views = 6;

    /// <summary>"DIR LEVEL SEED [DRIVES]": the same seed gives the same drives; "02" takes photos of the first and the last only.</summary>
    public static int Run(string[] words)
    {
        (string folder, int level) = (words[0], int.Parse(words[1]));
        int seed = words.Length > 2 ? int.Parse(words[2]) : 1;
        string wanted = words.Length > 3 ? words[3] : "012";
        Open(folder, level, 1280, 720);
        Random random = new(seed * 100 + level);
        for (int i = 0; i < Drives; i++)
        {
            (TestDrive Drive, WayDriver Driver)? found;
            do found = Moments.Drive(random, i == 1);
            while (found is null);
            using TestDrive drive = found.Value.Drive;
            if (i == 2)
                drive.Run(4, () => drive.Set(handbrake: 1));
            if (wanted.Contains($"{i}"))
                Take(drive, Path.Combine(folder, $"{level}-{i}"));
        }
        Window.Close();
        return 0;
    }

    /// <summary>Opens a level without the player's vehicle, in a window of this size, for photos that go into the folder.</summary>
    public static void Open(string folder, int level, int width, int height)
    {
        Directory.CreateDirectory(folder);
        OpenGame.InWindow(width, height, "Photos", true);
        Preferences.SetInt("QUAL", 2);
        Loading loading = Scenes.Load(LevelList.BuildIndexOf(level));
        while (
            !loading.IsDone
            || PlayerVehicle.Current == null
            || !UIManager.Instance!.Opening.firstMenuShown
        )
            Loop.RunFrame(ProvingGround.Frame);
        GameObject.Destroy(PlayerVehicle.Object);
    }

    public static void Take(TestDrive drive, string name, string views = "012345")
    {
        // Grass takes half a second to grow in a new place.
        Loop.Draw += Renderer.Draw;
        UIManager ui = UIManager.Instance!;
        ui.Pause.PauseGame(true);
        long begun = Stopwatch.GetTimestamp();
        ui.ShowPhotoMode();
        Console.WriteLine(
            $"{drive.Vehicle.Name}, {drive.Kmh:F0} km/h at {drive.Body.Position}: opened in {Stopwatch.GetElapsedTime(begun).TotalMilliseconds:F0} ms"
        );
        for (int view = 0; view < Views; view++)
        {
            if (view > views.Max(static c => c - '0'))
                break;
            for (int frame = 0; frame < 4; frame++)
                Loop.RunFrame(ProvingGround.Frame);
            begun = Stopwatch.GetTimestamp();
            if (views.Contains($"{view}"))
            {
                Renderer.SaveStill($"{name}-{view}.png");
                Console.WriteLine(
                    $"{Path.GetFileName(name)}-{view}: saved in {Stopwatch.GetElapsedTime(begun).TotalSeconds:F1} s"
                );
            }
            ui.canvasParent.GetAllInChildren<Button>()
                .Find(static button => button.Label == Labels.T("PhotoAnother"))!
                .Click();
        }
        ui.ShowLastScreenshotMenu();
        ui.Pause.PauseGame(false);
        Loop.Draw -= Renderer.Draw;
    }
}
