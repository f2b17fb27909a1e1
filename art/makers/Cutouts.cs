using AttachmentCategories = Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Makers;

/// <summary>
/// Takes things that players choose from, alone before black and before white; art/interface/cutouts.py makes their pictures.
/// </summary>
static class Cutouts
{
    const int Side = 512;

    /// <summary>Nothing else in the yard lies on it.</summary>
    const int OwnLayer = 30;

    /// <summary>Degrees from which the camera looks, and how far down; the sun shines from there.</summary>
    const float Heading = 142;
    const float Down = -8;

    /// <summary>Each rim's first model.</summary>
    public static int Rims(string folder)
    {
        Camera camera = OpenStudio(folder);
        foreach (RimInfo rim in RimInfoContainer.All.rimInfos)
            if (rim.prefabPaths is [var path, ..])
                Take(camera, $"Rims/{path}", 118, Down, 2.35f, Path.Combine(folder, path));
        Window.Close();
        return 0;
    }

    /// <summary>One of each kind of bolt-on part, from where it is seen best.</summary>
    public static int Parts(string folder)
    {
        Camera camera = OpenStudio(folder);
        HashSet<string> done = [];
        for (int model = 0; model < DefaultAttachmentData.names.Length; model++)
            foreach (
                AttachmentDataContainerNonSo part in VehicleDataContainer
                    .For(model)
                    .attachmentDataCollection.attachmentDatas.SelectMany(static set =>
                        set.attachments
                    )
            )
            {
                string name = PartEntry.PictureOf(part.attachmentName);
                if (Resources.FileOf(part.prefabPath, ".glb") is null || !done.Add(name))
                    continue;
                bool isBehind =
                    part.attachmentCategory
                    is AttachmentCategories.Rear
                        or AttachmentCategories.Tailgate
                        or AttachmentCategories.Taillights
                        or AttachmentCategories.Beds
                        or AttachmentCategories.Exhaust;
                float around = isBehind ? 215 : 35;
                Take(camera, part.prefabPath, Heading - around, -16, 0, Path.Combine(folder, name));
            }
        Window.Close();
        return 0;
    }

    static Camera OpenStudio(string folder)
    {
        OpenGame.InWindow(Side, Side, "Cut-outs");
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
        return camera;
    }

    /// <summary>From a distance in metres, or with 0 from where all of it is seen.</summary>
    static void Take(
        Camera camera,
        string path,
        float heading,
        float down,
        float distance,
        string picture
    )
    {
        // High above the yard, turned to the sun.
        GameObject thing = Resources.Load<GameObject>(path)!.Copy();
        thing.SetPose(new Vector3(512, 120, 440), Angles.ToRotation(0, heading, 0));
        foreach (GameObject part in thing.Tree())
            part.Layer = OwnLayer;
        Vector3 middle = thing.Position;
        if (distance == 0)
        {
            Bounds size = Bounds.Empty;
            foreach (MeshRenderer part in thing.GetAllInChildren<MeshRenderer>())
                size.Include(part.LocalBounds.Transformed(part.Object.ToWorld));
            middle = size.Centre;
            distance =
                size.Size.Length() / 2 / MathF.Tan(camera.FieldOfView / 2 * Angles.ToRadians);
        }
        Vector3 way = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(down, Heading, 0));
        camera.Position = middle + distance * way;
        camera.Object.LookAt(middle);
        // What lets the background through differs before black and before white.
        for (int light = 0; light < 2; light++)
        {
            camera.BackgroundColour = new Color(light, light, light);
            Loop.RunFrame(1 / 60f);
            // The first ones fill what chrome shows, and each adds to the picture.
            for (int i = 0; i < 32; i++)
                Renderer.Draw();
            Renderer.SavePicture($"{picture}-{light}.png");
        }
        GameObject.Destroy(thing);
    }
}
