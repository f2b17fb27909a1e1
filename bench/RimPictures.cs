namespace Vostrane.Bench;

/// <summary>Takes each rim's first model before black and before white; art/interface/rims.py makes the pictures of them that players choose from.</summary>
static class RimPictures
{
    const int Side = 512;

    /// <summary>Nothing else in the yard lies on it.</summary>
    const int OwnLayer = 30;

    public static int Run(string folder)
    {
        Window.Open(Side, Side, "Rims", true);
        NativeManager.isUnsaved = true;
        ImageTexture.Install();
        ModelTemplates.Install();
        Managers.Create();
        LevelList.Register();
        UIManager.Instance!.Object.Active = false;
        Loading loading = Scenes.Load(LevelList.Menu, false);
        int frame = Clock.Frame + 120;
        while (!loading.IsDone || Clock.Frame < frame)
            Loop.RunFrame(1 / 60f);
        Camera camera = Camera.Main!;
        camera.Get<MainMenuCameraController>()!.Enabled = false;
        (camera.LayerMask, camera.FieldOfView, camera.Near) = (1u << OwnLayer, 14, 0.1f);
        camera.Background = Camera.Clearing.Colour;
        // Ground is drawn whatever the layer.
        foreach (TerrainRenderer ground in GameObject.FindAll<TerrainRenderer>())
            ground.Enabled = false;
        Directory.CreateDirectory(folder);
        foreach (RimInfo rim in RimInfoContainer.All.rimInfos)
            if (rim.prefabPaths is [var path, ..])
                Take(camera, path, folder);
        Window.Close();
        return 0;
    }

    static void Take(Camera camera, string path, string folder)
    {
        // High above the yard, turned to the sun.
        GameObject rim = Resources.Load<GameObject>($"Rims/{path}")!.Copy();
        rim.SetPose(new Vector3(512, 120, 440), Angles.ToRotation(0, 118, 0));
        foreach (GameObject part in rim.Tree())
            part.Layer = OwnLayer;
        Vector3 way = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(-8, 142, 0));
        camera.Position = rim.Position + 2.35f * way;
        camera.Object.LookAt(rim.Position);
        // What lets the background through differs before black and before white.
        for (int light = 0; light < 2; light++)
        {
            camera.BackgroundColour = new Color(light, light, light);
            Loop.RunFrame(1 / 60f);
            // The first ones fill what chrome shows.
            for (int i = 0; i < 8; i++)
                Renderer.Draw();
            Renderer.SavePicture(Path.Combine(folder, $"{path}-{light}.png"));
        }
        GameObject.Destroy(rim);
    }
}
