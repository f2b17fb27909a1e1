namespace Vostrane.Game;

/// <summary>Keys for developers; they do nothing without the start option for them.</summary>
public class DevelopmentKeys : Component
{
    /// <summary>
    /// Whether the developers' keys work. Page Up and Page Down: try every model in the yard. F12: sun shadows. F11: dirt. M:
    /// map camera. F3: follow the vehicle from above. F6: record a drive. F7: play it back; the photo mode can pause it
    /// anywhere.
    /// </summary>
    public static bool Allowed { get; set; }

    VehicleSpawner Spawner => Get<VehicleSpawner>()!;

    protected override void OnFrame()
    {
        if (!Allowed)
            return;
        if (Spawner.cars.Count > 0 && Input.Released(Key.PageUp))
            TryModel(1);
        if (Spawner.cars.Count > 0 && Input.Released(Key.PageDown))
            TryModel(-1);
        if (Input.Released(Key.M))
            ToggleMapCamera();
        if (Input.Pressed(Key.F11) && PlayerVehicle.Current != null)
            PlayerVehicle.Current!.Dirt.DebugDirty();
        if (PlayerVehicle.Object is { } vehicle && !GameStateManager.isMenu)
            Record(vehicle);
        if (Input.Pressed(Key.F3) && Camera.Main.Living()?.Get<CarCameras>() is { } rig)
            LookDown(rig);
        if (Input.Pressed(Key.F12))
            Renderer.ShadowDistance =
                Renderer.ShadowDistance > 0 ? 0 : Get<Quality>()!.shadowDistance;
    }

    /// <summary>Height in metres above the vehicle of the view from above, which shows it as on a map.</summary>
    const float MapHeight = 60;

    static void LookDown(CarCameras rig)
    {
        bool isMap = rig.mycamera == CarCameras.Cameras.Map;
        rig.mycamera = isMap ? CarCameras.Cameras.SmoothLookAt : CarCameras.Cameras.Map;
        if (isMap)
            return;
        rig.Object.Position += new Vector3(0, MapHeight, 0);
        rig.Object.LocalEulerAngles = new Vector3(88, 0, 0);
    }

    static void Record(GameObject vehicle)
    {
        if (Input.Pressed(Key.F6))
        {
            VehicleRecorder recorder = vehicle.GetOrAdd<VehicleRecorder>();
            recorder.ToggleRecording();
            Log.Info(
                recorder.recording ? "Recording the drive" : $"Recorded {recorder.Length:0.0} s"
            );
        }
        if (Input.Pressed(Key.F7))
            vehicle.Get<VehicleRecorder>()?.TogglePlaying();
    }

    /// <summary>Switches between a view of the whole level from above and the driver's view.</summary>
    void ToggleMapCamera()
    {
        if (mapCamera == null)
        {
            if (LevelInfo.Current is not { } level)
                return;
            mapCamera = new GameObject("MapCamera") { Tag = "MapCamera", Active = false };
            float size = level.File.Size;
            mapCamera.Position = new Vector3(size / 2, 600, size / 2);
            mapCamera.LocalEulerAngles = new Vector3(90, 0, 0);
            Camera camera = mapCamera.Add<Camera>();
            (camera.Orthographic, camera.OrthographicSize, camera.Far) = (true, size / 2, 1000);
            camera.Order = 1;
        }
        mapCamera!.Active = !mapCamera.Active;
    }

    GameObject? mapCamera;

    /// <summary>
    /// Replaces the selected vehicle in the scene with a new one of the next or previous model. The player's saved vehicles
    /// aren't changed.
    /// </summary>
    void TryModel(int step)
    {
        int slot = PlayerVehicle.Object == null ? -1 : Spawner.cars.IndexOf(PlayerVehicle.Object);
        if (slot < 0)
            return;
        int models = DefaultAttachmentData.defaultRim.Length;
        // Uses the position where the previous vehicle was placed, because that vehicle may still be falling to the ground.
        Vector3 place = PlayerVehicle.Current!.spawnPos;
        Quaternion turned = PlayerVehicle.Object!.Rotation;
        int model = (Spawner.index + step + models) % models;
        GameObject.Destroy(PlayerVehicle.Object);
        PlayerVehicle.Select(Spawner.Replace(slot, new VehiclePreset(model), place, turned));
        if (PlayerVehicle.Object == null)
            return;
        Spawner.EnableObject(PlayerVehicle.Object!);
    }
}
