using System.Globalization;

namespace Vostrane.Bench;

/// <summary>
/// Pictures of levels without interface, as a graphics card draws them: for the level cards and the loading screen, and to look
/// at a level while it is made.
/// </summary>
static class LevelViews
{
    const int SettlingFrames = 120;

    /// <summary>
    /// "DIR": one picture for each view of all levels, named by level and number. "DIR LEVEL day|night|both": one level only (or "yard", or a new level
    /// of a landscape, such as "Hills" or "Hills7");
    /// what follows chooses views by their numbers, or other places to look from: "X,HEIGHT,Z,HEADING,PITCH", with the height
    /// above the ground.
    /// </summary>
    public static int Run(string[] words)
    {
        OpenGame.InWindow(1600, 900, "Views", true);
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
        Loading loading = Scenes.Load(SceneOf(level), false);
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
        List<LevelPoint> views =
            info.File!.Points.GetValueOrDefault("views") ?? AlongRoad(info.File);
        if (places.Any())
            views =
            [
                .. places.Select(word =>
                    int.TryParse(word, out int view) ? views[view] : Read(word, info.File)
                ),
            ];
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
                OpenGame.DrawWell();
                Renderer.SavePicture(
                    Path.Combine(
                        folder,
                        times == "both" ? $"{level}-{time}-{i}.png" : $"{level}-{i}.png"
                    )
                );
            }
    }

    static int SceneOf(string level)
    {
        if (level == "yard")
            return LevelList.Menu;
        if (int.TryParse(level, out int number))
            return LevelList.BuildIndexOf(number);
        string landscape = level.TrimEnd("0123456789".ToCharArray());
        int seed = int.TryParse(level[landscape.Length..], out int named) ? named : 1;
        LevelFile made = new TerrainGenerator(new Landscape(landscape), seed).Generate(level);
        LevelList.Choose(new PlayersLevel(LevelId.Draft, made));
        return LevelList.EditorTrial;
    }

    /// <summary>What a driver sees in some places of the first road.</summary>
    static List<LevelPoint> AlongRoad(LevelFile level) =>
        level.Points.GetValueOrDefault("road0") is not { Count: > 6 } road
            ? level.Starts
            :
            [
                .. Enumerable
                    .Range(0, 6)
                    .Select(i => road[i * road.Count / 6])
                    .Select(static p =>
                        p with
                        {
                            Position = p.Position + new Vector3(0, 3.5f, 0),
                            Pitch = 4,
                        }
                    ),
            ];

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
