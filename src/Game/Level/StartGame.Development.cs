namespace Vostrane.Game;

/// <summary>Keys for developers; they do nothing without the start option for them.</summary>
public partial class StartGame
{
    /// <summary>Page Up and Page Down try every model in the yard, F12 switches the sun's shadows, F11 shows dirt, M the map's camera.</summary>
    public static bool AllowDevelopmentKeys { get; set; }

    protected override void OnFrame()
    {
        if (!AllowDevelopmentKeys)
            return;
        if (cars.Count > 0 && Input.Released(Key.PageUp))
            TryModel(1);
        if (cars.Count > 0 && Input.Released(Key.PageDown))
            TryModel(-1);
        if (Input.Released(Key.M))
            ToggleMapCamera();
        if (Input.Pressed(Key.F11) && selectedVehicleInfo != null)
            selectedVehicleInfo!.DebugDirty();
        if (Input.Pressed(Key.F12))
            Renderer.ShadowDistance = Renderer.ShadowDistance > 0 ? 0 : shadowDistance;
    }

    /// <summary>Shows the level from far above, and the driver's view again.</summary>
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

    /// <summary>Puts a fresh vehicle of the next model in the place of the selected one. The garage keeps its own.</summary>
    void TryModel(int step)
    {
        int slot = selectedCar == null ? -1 : cars.IndexOf(selectedCar);
        if (slot < 0)
            return;
        int models = DefaultAttachmentData.defaultRim.Length;
        // The one before may still be on its way there.
        Vector3 place = selectedCar!.Get<VehicleInfo>()!.spawnPos;
        Quaternion turned = selectedCar.Rotation;
        int model = (index + step + models) % models;
        GameObject.Destroy(selectedCar);
        cars[slot] = SpawnNewVehicleNoStrings(new VehiclePreset(model), place, turned, true, false);
        selectedCar = cars[slot];
        if (selectedCar == null)
            return;
        CacheSelected(selectedCar!);
        EnableObject(selectedCar!);
    }
}
