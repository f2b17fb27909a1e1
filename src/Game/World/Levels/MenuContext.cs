/*
 * Labels the vehicles in the menu's yard and switches the holiday decorations. While enabled, it
 * listens to the UI manager's YardChanged, and ShowNames then matches the boards to Yard's list of
 * cars, slot by slot. Decorations are set on the first frame and again when ShowSeason is called.
 */
namespace Vostrane.Game;

/// <summary>What stands in the menu's scene by the garage and the season: a name at each vehicle, and decorations.</summary>
public sealed class MenuContext : Component
{
    public MenuGarageCarSpawner Yard = null!;

    /// <summary>Holds the name boards.</summary>
    public GameObject WorldSpaceCanvas = null!;

    /// <summary>Stand only during winter's holidays.</summary>
    public GameObject[] WinterHolidayAdditionals = [];

    /// <summary>
    /// The index is the slot in the yard. The list only grows: boards without a vehicle are
    /// switched off and used again later.
    /// </summary>
    readonly List<NameBoard> boards = [];

    protected override void OnEnabled()
    {
        if (UIManager.GetInstance() is { } ui)
            ui.YardChanged += ShowNames;
    }

    protected override void OnDisabled()
    {
        if (UIManager.GetInstance() is { } ui)
            ui.YardChanged -= ShowNames;
    }

    protected override void OnFirstFrame() => ShowSeason();

    public void ShowSeason()
    {
        foreach (GameObject decoration in WinterHolidayAdditionals)
            decoration.Active = BackendLogin.Instance.isWinterHoliday;
    }

    void ShowNames()
    {
        List<GameObject?> cars = Yard.startGame!.cars;
        while (boards.Count < cars.Count)
            boards.Add(NameBoard.Make(WorldSpaceCanvas));
        for (int slot = 0; slot < boards.Count; slot++)
        {
            // With three boards and two cars, slot 2 gives null here, which hides its board below.
            VehicleInfo? vehicle =
                slot < cars.Count ? cars[slot].Living()?.Get<VehicleInfo>() : null;
            boards[slot].Object.Active = vehicle != null;
            if (vehicle is { vehiclePreset: { } build })
                boards[slot]
                    .Show(
                        VehicleNames.Of(build),
                        slot == Yard.garageIndex,
                        Yard.spawnPositions[slot],
                        vehicle.FrontCameraBound!.LocalPosition.Z
                    );
        }
    }
}
