namespace Vostrane.Game;

/// <summary>Keys for developers; they do nothing without the start option for them.</summary>
public partial class StartGame
{
    /// <summary>Page Up and Page Down try every model in the yard, F12 switches the sun's shadows, M the map's camera.</summary>
    public static bool AllowDevelopmentKeys { get; set; }

    protected override void OnFrame()
    {
        if (!AllowDevelopmentKeys)
            return;
        if (cars.Count > 0 && Input.Released(Key.PageUp))
            TryModel(1);
        if (cars.Count > 0 && Input.Released(Key.PageDown))
            TryModel(-1);
        if (Input.Pressed(Key.F12))
            Renderer.ShadowDistance = Renderer.ShadowDistance > 0 ? 0 : shadowDistance;
    }

    /// <summary>Puts a fresh vehicle of the next model in the place of the selected one. The garage keeps its own.</summary>
    void TryModel(int step)
    {
        int slot = cars.IndexOf(selectedCar);
        if (slot < 0)
            return;
        const int models = 31;
        Vector3 place = selectedCar!.Position;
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
