namespace Vostrane.Bench;

/// <summary>Pictures of the levels from their views, without interface: for the level cards and the loading screen.</summary>
static class LevelViews
{
    /// <summary>"DIR": one picture for each view, named by level and number.</summary>
    public static int Run(string[] words)
    {
        Window.Open(1600, 900, "Views", true);
        NativeManager.isUnsaved = true;
        ImageTexture.Install();
        ModelTemplates.Install();
        Managers.Create();
        LevelList.Register();
        UIManager.Create().Object.Active = false;
        Loop.Draw += Renderer.Draw;
        Directory.CreateDirectory(words[0]);
        foreach (int level in new[] { 1, 2 })
            Take(level, words[0]);
        Window.Close();
        return 0;
    }

    static void Take(int level, string folder)
    {
        StartGame.presetForNextLevel = new VehiclePreset(level == 1 ? 1 : 15);
        Loading loading = Scenes.Load(LevelList.BuildIndexOf(level), false);
        while (!loading.IsDone)
            Loop.RunFrame(1 / 60f);
        for (int i = 0; i < 60; i++)
            Loop.RunFrame(1 / 60f);
        GameObject.FindByTag("CarCol")!.Get<StartGame>()!.SetQuality(true, 2, 3, 1);
        Camera camera = Camera.Main!;
        foreach (Component part in camera.Object.Components.ToArray())
            if (part is CarCameras or CarCamerasController or KCameraResolutionScaler)
                part.Enabled = false;
        LevelInfo info = LevelInfo.Current!;
        List<LevelPoint> views = info.File.Points.GetValueOrDefault("views") ?? info.File.Starts;
        for (int i = 0; i < views.Count; i++)
        {
            camera.Position = views[i].Position;
            camera.Object.EulerAngles = new Vector3(views[i].Pitch, views[i].Heading, 0);
            camera.FieldOfView = 50;
            Loop.RunFrame(1 / 60f);
            Renderer.SavePicture(Path.Combine(folder, $"{level}-{i}.png"));
        }
    }
}
