namespace Vostrane.Game;

/// <summary>References to objects of the menu scene that the interface needs. Also shows name boards beside the vehicles.</summary>
public sealed class MenuContext : Component
{
    public MenuGarageCarSpawner Yard = null!;
    public CarShowSpawner Show = null!;

    /// <summary>Parent object of the boards in the yard that show the vehicles' names.</summary>
    public GameObject WorldSpaceCanvas = null!;

    /// <summary>The pivot of the menu's camera.</summary>
    public GameObject GameCameraParent = null!;

    /// <summary>Decorations that stand only during winter's holidays.</summary>
    public GameObject[] WinterHolidayAdditionals = [];

    /// <summary>Decorations that stand only in the first days of July.</summary>
    public GameObject[] JulyHolidayAdditionals = [];

    readonly List<NameBoard> boards = [];

    /// <summary>Updates the name boards, for example after another vehicle was selected or renamed.</summary>
    public void ShowNames()
    {
        List<GameObject?> cars = VehicleSpawner.Current!.cars;
        while (boards.Count < cars.Count)
            boards.Add(NameBoard.Make(WorldSpaceCanvas));
        for (int slot = 0; slot < boards.Count; slot++)
        {
            VehicleInfo? vehicle =
                slot < cars.Count ? cars[slot].Living()?.Get<VehicleInfo>() : null;
            boards[slot].Object.Active = vehicle != null;
            if (vehicle is { vehiclePreset: { } build })
                boards[slot]
                    .Show(
                        VehicleNames.Of(build),
                        slot == Yard.garageIndex,
                        Yard.spawnPositions[slot],
                        vehicle.Size.FrontCameraBound!.LocalPosition.Z,
                        MenuGarageCarSpawner.IsLeftRow(slot)
                    );
        }
    }
}
