using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>
/// Lets the player change to another of his vehicles in the middle of a level. One that he has earned with a story and not
/// fetched yet moves into his garage when he chooses it.
/// </summary>
sealed class SwapScreen : Screen
{
    readonly GameObject list;

    public SwapScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        GameObject panel = root.AddDialog(T("SwapTitle"), T("SwapBody"), Room.Huge);
        list = panel.AddVehicleList().AddVehicleGrid();
        panel.AddWayBack(ui, root);
    }

    protected override void Open()
    {
        foreach (GameObject old in list.Children.ToArray())
            GameObject.Destroy(old);
        foreach (VehiclePreset earned in SpecialMissionManager.EarnedVehicles)
            list.AddVehicle(earned).OnClick = () => Ui.Story.Fetch(earned, () => Select(0));
        List<VehiclePreset> owned = GarageManager.Instance.garageData.ownedVehicles!;
        VehiclePreset? driven = PlayerVehicle.Current is { } vehicle ? vehicle.vehiclePreset : null;
        for (int i = 0; i < owned.Count; i++)
        {
            int id = i;
            // A player who drives a lent vehicle can also change back to his own last one.
            if (owned[id] != driven)
                list.AddVehicle(owned[id]).OnClick = () => Select(id);
        }
    }

    void Select(int garageId)
    {
        Ui.Leave(Root);
        Ui.Pause.Resume();
        // The new vehicle appears where the old one stands, unless that one is stuck or stands in water: another one may sink there.
        GarageManager.Instance.SelectVehicleAtIndex(garageId, StandsWell);
    }

    static bool StandsWell =>
        PlayerVehicle.Object is { } vehicle
        && vehicle.Get<CarDynamics>()!.EveryWheelOnGround()
        && vehicle.Get<Drivetrain>() is { Engine.IsDrowned: false }
        && !IsInWater(vehicle.Position);

    /// <summary>Metres of water that every vehicle can drive through.</summary>
    const float Shallow = 0.5f;

    static bool IsInWater(Vector3 place) =>
        LevelInfo.Current.Living()?.File is { } land
        && land.WaterAt(place.X, place.Z) - land.HeightAt(place.X, place.Z) > Shallow;
}
