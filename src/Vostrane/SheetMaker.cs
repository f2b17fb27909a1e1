using System.Collections;

namespace Vostrane;

/// <summary>
/// Saves images of every finished vehicle from three sides, and of every level from its viewpoints by day and by night.
/// </summary>
public sealed class SheetMaker : Component
{
    static readonly (string Name, float Heading, float Distance, float Height)[] sides =
    [
        ("front", 35, 0.98f, 0.26f),
        ("side", 90, 0.92f, 0.14f),
        ("rear", 148, 0.98f, 0.3f),
    ];

    /// <summary>
    /// Views in which each part is shown: a name, and the direction from the vehicle to the camera in degrees (0 is in front
    /// of it).
    /// </summary>
    static readonly (string Name, float Heading)[] partSides = [("front", 35), ("rear", 215)];

    /// <summary>An example colour for each kind of paint. The colour's alpha is its gloss, which selects the kind.</summary>
    static readonly (string Name, Color Colour)[] paints =
    [
        ("matte", new(0.32f, 0.36f, 0.24f, 0.05f)),
        ("glossy", new(0.75f, 0.06f, 0.04f, 0.4f)),
        ("metallic", new(0.1f, 0.25f, 0.6f, 0.75f)),
        ("chrome", new(0.8f, 0.8f, 0.82f, 1)),
    ];

    /// <summary>Place where vehicles are shown: open sand with the sun on their right side.</summary>
    static readonly (int Level, float X, float Z, float Heading) stage = (2, 402.5f, 786, 235);

    public string Folder { get; set; } = "";

    /// <summary>
    /// Model id of the only vehicle to show, then also in all paints, dirty and by night; null for all vehicles and levels.
    /// </summary>
    public int? Only { get; set; }

    public bool IsDone { get; private set; }

    /// <summary>True while an image is being prepared; frames between two images needn't be drawn.</summary>
    public bool IsShooting { get; private set; }

    public void Begin()
    {
        Directory.CreateDirectory(Folder);
        Object.SurviveSceneLoads();
        StartRoutine(Work());
    }

    IEnumerator Work()
    {
        yield return Vehicles();
        foreach (LevelTraits level in Only is null ? LevelList.Levels : [])
            yield return Level(level.Number);
        IsDone = true;
    }

    IEnumerator Vehicles()
    {
        yield return Open(stage.Level);
        float ground = LevelInfo.Current!.File!.HeightAt(stage.X, stage.Z);
        Vector3 place = new(stage.X, ground, stage.Z);
        int[] bodies = DefaultAttachmentData.amountOfVariants;
        IEnumerable<int> models = Only is { } one
            ? [one]
            : Enumerable.Range(0, DefaultAttachmentData.names.Length).Where(VehicleFactory.HasBody);
        foreach (int model in models)
            for (int body = 0; body < Math.Max(1, bodies[model]); body++)
            {
                string title = body == 0 ? $"{model:00}" : $"{model:00}_{body}";
                GameObject vehicle = VehicleFactory.Create(
                    model,
                    place,
                    stage.Heading,
                    new VehiclePreset(model, true, body)
                );
                for (int i = 0; i < 150; i++)
                    yield return null;
                // The size is measured in the vehicle's own space, because the vehicle stands at an angle in the level.
                Bounds size = Bounds.Empty;
                foreach (MeshRenderer part in vehicle.GetAllInChildren<MeshRenderer>())
                    size.Include(
                        part.LocalBounds.Transformed(part.Object.ToWorld * vehicle.ToLocal)
                    );
                Vector3 centre = vehicle.TransformPoint(size.Centre);
                float length = MathF.Max(size.Size.Z, size.Size.Y * 1.9f);
                foreach ((string name, float heading, float distance, float height) in sides)
                {
                    Vector3 from = Around(centre, length, heading, distance, height);
                    yield return Shoot(from, centre, 38, $"vehicle-{title}-{name}");
                }
                if (Only is not null && body == 0)
                {
                    yield return Parts(vehicle, centre, length, model);
                    yield return Looks(vehicle.Get<VehicleInfo>()!, centre, length, model);
                }
                GameObject.Destroy(vehicle);
                yield return null;
            }
    }

    /// <summary>
    /// Returns a camera position that shows the whole vehicle from a side. Distance and height are fractions of its length.
    /// </summary>
    static Vector3 Around(
        Vector3 centre,
        float length,
        float heading,
        float distance = 0.98f,
        float height = 0.26f
    )
    {
        Quaternion turn = Angles.ToRotation(0, stage.Heading + heading, 0);
        return centre
            + Vector3.Transform(Vector3.UnitZ, turn) * (length * distance + 0.8f)
            + new Vector3(0, length * height, 0);
    }

    /// <summary>
    /// Saves images of the vehicle with each part that can be bought for it, fitted in place of the parts that it replaces.
    /// </summary>
    IEnumerator Parts(GameObject vehicle, Vector3 centre, float length, int model)
    {
        AttachmentManager manager = vehicle.GetInChildren<AttachmentManager>(true)!;
        CategoryAttachmentData[] categories = VehicleDataContainer
            .For(model)
            .attachmentDataCollection.attachmentDatas[..AttachmentManager.Categories];
        foreach (AttachmentDataContainerNonSo part in categories.SelectMany(c => c.attachments))
        {
            (int category, int id) = ((int)part.attachmentCategory, part.attachmentId);
            if (part.attachmentInfo.isDefaultAttachment || !manager.PartExists(category, id))
                continue;
            manager.PreviewAttachment(category, id, false);
            for (int i = 0; i < 8 || manager.spawning; i++)
                yield return null;
            foreach ((string name, float heading) in partSides)
                yield return Shoot(
                    Around(centre, length, heading),
                    centre,
                    38,
                    $"vehicle-{model:00}-{part.attachmentCategory}{id}-{name}"
                );
        }
        manager.LoadInstalledAttachments();
        for (int i = 0; i < 8 || manager.spawning; i++)
            yield return null;
    }

    /// <summary>Saves images of a vehicle in each kind of paint, dirty, washed, and with its lamps on at night.</summary>
    IEnumerator Looks(VehicleInfo vehicle, Vector3 centre, float length, int model)
    {
        Vector3 front = Around(centre, length, 35);
        Vector3 rear = Around(centre, length, 215);
        foreach ((string name, Color colour) in paints)
        {
            vehicle.Paint.RepaintSingleMaterial(VehiclePaint.VehicleMaterialType.Main, colour);
            yield return Shoot(front, centre, 38, $"vehicle-{model:00}-{name}");
        }
        vehicle.Paint.RepaintSingleMaterial(
            VehiclePaint.VehicleMaterialType.Main,
            paints[1].Colour
        );
        foreach (int dirt in new[] { 30, 80, 0 })
        {
            vehicle.Dirt.SetDirty(dirt);
            Vector3 side = Around(centre, length, 140);
            yield return Shoot(side, centre, 38, $"vehicle-{model:00}-dirt{dirt:00}");
        }
        LevelInfo.Current!.ShowLight(true);
        vehicle.hlc!.ToggleLights(true, false);
        yield return Shoot(
            front + (front - centre) * 0.3f,
            centre,
            38,
            $"vehicle-{model:00}-lowbeam"
        );
        vehicle.hlc.ToggleLights(true, true);
        yield return Shoot(
            rear + (rear - centre) * 0.6f + 2 * Vector3.UnitY,
            centre,
            50,
            $"vehicle-{model:00}-highbeam"
        );
        LevelInfo.Current.ShowLight(false);
    }

    IEnumerator Level(int level)
    {
        yield return Open(level);
        LevelInfo info = LevelInfo.Current!;
        List<LevelPoint> views = info.File.Points.GetValueOrDefault("views") ?? info.File.Starts;
        foreach (bool night in new[] { false, true })
        {
            info.ShowLight(night);
            for (int i = 0; i < Math.Min(views.Count, 4); i++)
            {
                Vector3 look = Vector3.Transform(
                    Vector3.UnitZ,
                    Angles.ToRotation(views[i].Pitch, views[i].Heading, 0)
                );
                string name = $"level-{level}-{(night ? "night" : "day")}-{i + 1}";
                yield return Shoot(views[i].Position, views[i].Position + look, 55, name);
            }
        }
    }

    static IEnumerator Open(int level)
    {
        if (GameStateManager.GetMainScene() is { } before)
            yield return Scenes.Unload(before);
        yield return Scenes.Load(LevelList.BuildIndexOf(level));
        // Switches off the game's rules and on-screen controls in the level. The level itself stays loaded, because tyres and
        // materials need its data.
        if (StartGame.Current is { } game)
        {
            Quality.Current!.Apply(2, 3, 1);
            game.Enabled = false;
        }
        if (UIManager.GetInstance() is { } screen)
            screen.canvasParent.Active = false;
        if (Camera.Main is { } camera)
        {
            GameObject.Destroy(camera.Get<CarCamerasController>());
            GameObject.Destroy(camera.Get<CarCameras>());
        }
        yield return null;
    }

    IEnumerator Shoot(Vector3 from, Vector3 at, float view, string name)
    {
        Camera camera = Camera.Main!;
        camera.Position = from;
        camera.Object.LookAt(at);
        camera.FieldOfView = view;
        IsShooting = true;
        // Waits for 20 frames, until the reflections on water and paint are complete: their images for the different
        // directions are drawn one after the other.
        for (int i = 0; i < 20; i++)
            yield return null;
        yield return Wait.EndOfFrame;
        Renderer.SavePicture(Path.Combine(Folder, name + ".png"));
        IsShooting = false;
        Console.WriteLine(name);
    }
}
