using System.Globalization;

namespace Vostrane.Bench;

/// <summary>Pictures of levels without interface: for the level cards and the loading screen, and to look at a level while it is made.</summary>
static class LevelViews
{
    const int SettlingFrames = 300;

    /// <summary>
    /// "DIR": one picture for each view of all levels, named by level and number. "DIR LEVEL day|night|both": one level only (or "yard");
    /// "X,HEIGHT,Z,HEADING,PITCH ..." after that are other places to look from, with the height above the ground.
    /// </summary>
    public static int Run(string[] words)
    {
        OpenGame.InWindow(1600, 900, "Views");
        UIManager.Instance!.Object.Active = false;
        Directory.CreateDirectory(words[0]);
        string[] levels =
            words.Length > 1 ? [words[1]] : [.. LevelList.Levels.Select(static l => $"{l.Number}")];
        foreach (string level in levels)
            Take(level, words[0], words.ElementAtOrDefault(2) ?? "day", words.Skip(3));
        Window.Close();
        return 0;
    }

    static void Take(string level, string folder, string times, IEnumerable<string> places)
    {
        VehicleSpawner.presetForNextLevel = new VehiclePreset(level == "2" ? 15 : 1);
        Loading loading = Scenes.Load(
            level == "yard" ? LevelList.Menu : LevelList.BuildIndexOf(int.Parse(level)),
            false
        );
        // However long the load took, each picture belongs to the same frame: waves, clouds and leaves move.
        int frame = Clock.Frame + SettlingFrames;
        while (!loading.IsDone || Clock.Frame < frame)
            Loop.RunFrame(1 / 60f);
        Quality.Current!.Apply(2, 3, 1);
        Camera camera = Camera.Main!;
        foreach (Component part in camera.Object.Components.ToArray())
            if (
                part
                is CarCameras
                    or CarCamerasController
                    or KCameraResolutionScaler
                    or MainMenuCameraController
            )
                part.Enabled = false;
        foreach (Mission mission in GameObject.FindAll<Mission>())
            mission.Object.Active = false;
        LevelInfo info = LevelInfo.Current!;
        List<LevelPoint> views = [.. places.Select(word => Read(word, info.File!))];
        if (views.Count == 0)
            views = info.File!.Points.GetValueOrDefault("views") ?? info.File.Starts;
        foreach (string time in times == "both" ? ["day", "night"] : new[] { times })
            for (int i = 0; i < views.Count; i++)
            {
                info.ShowLight(time == "night");
                camera.Position = views[i].Position;
                camera.Object.EulerAngles = new Vector3(views[i].Pitch, views[i].Heading, 0);
                camera.FieldOfView = 50;
                // Fires and falls begin to play where the camera comes near.
                for (int k = 0; k < 10; k++)
                    Loop.RunFrame(0.08f);
                // The first ones fill what mirrors show, and each adds to the picture.
                for (int k = 0; k < 20; k++)
                    Renderer.Draw();
                Renderer.SavePicture(
                    Path.Combine(
                        folder,
                        times == "both" ? $"{level}-{time}-{i}.png" : $"{level}-{i}.png"
                    )
                );
            }
    }

    static LevelPoint Read(string word, LevelFile level)
    {
        float[] n = [.. word.Split(',').Select(n => float.Parse(n, CultureInfo.InvariantCulture))];
        return new LevelPoint(
            new Vector3(n[0], level.HeightAt(n[0], n[2]) + n[1], n[2]),
            n[3],
            n.ElementAtOrDefault(4)
        );
    }
}
