using System.Collections;

namespace Vostrane.Game;

/// <summary>Places the player's vehicles in the yard, handles which one is selected, and points the menu's camera at it.</summary>
public partial class MenuGarageCarSpawner : BaseComponent
{
    /// <summary>
    /// The parking places in the main menu's yard. Those from index 12 on are for vehicles that the player restores.
    /// </summary>
    public GameObject[] spawnPositions = [];
    public GameObject? garagePosition;

    /// <summary>The pivot that the menu's camera hangs on.</summary>
    public GameObject? cameraParent;

    /// <summary>Positions from which the camera starts its way back from the dealership to the yard.</summary>
    public GameObject[] camReturnPositions = [];
    public MainMenuCameraController? mmcc;

    /// <summary>Index of the selected vehicle's parking place in the main menu's yard.</summary>
    public int garageIndex => GarageManager.Instance.activeGarageId;
    public bool fromShop { get; private set; }

    /// <summary>Index of the parking place whose vehicle is in the workshop at present; -1 if the workshop is empty.</summary>
    public int slotInGarage { get; private set; } = -1;
    public int maxGarageCount = 6;

    /// <summary>True once all vehicles stand in the yard and have settled on their wheels.</summary>
    public bool initialized { get; private set; }

    /// <summary>Whether the parking place with the given index is in the left row of the main menu's yard.</summary>
    public static bool IsLeftRow(int slot) => slot is 0 or 3 or 4 or 7 or 8;

    /// <summary>The camera's heading in degrees when it shows the vehicle on the parking place with the given index.</summary>
    public static float YawOf(int slot) => IsLeftRow(slot) ? 290 : 359;

    /// <summary>The camera's heading in degrees at which a vehicle in the workshop shows its front and its lit side.</summary>
    public const float WorkshopYaw = 300;

    protected override void OnCreated()
    {
        long memory = GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20;
        maxGarageCount = memory < 1300 ? 3 : 6;
        ReadLists();
        GarageManager.Grown += BuildAnew;
        StartRoutine(WaitForLoad());
    }

    protected override void OnDestroyed()
    {
        GarageManager.Grown -= BuildAnew;
        base.OnDestroyed();
    }

    void BuildAnew() => StartRoutine(WaitToBuildAnew());

    IEnumerator WaitToBuildAnew()
    {
        while (!initialized)
            yield return null;
        DestroyAll(true);
    }

    IEnumerator WaitForLoad()
    {
        // Waits until the player's saved data is loaded, which says what vehicles stand in the yard.
        do yield return null;
        while (!NativeManager.dataLoaded);
        Init();
        while (!initialized)
            yield return null;
        while (!ShaderWarmUp.IsDone(Object.Scene.Name, false))
            yield return null;
        if (UIManager.GetInstance() is { } ui)
        {
            if (
                !ui.Opening.firstMenuShown
                && ui.currentMenu != (int)UIManager.MenusEnum.CarSelectionMenu
            )
                ui.ShowMenuEnum(ui.Opening.FirstMenu);
            ui.Opening.firstMenuShown = true;
        }
        // Take the pictures of the player's vehicles a second later, while he looks at the first menu.
        yield return Wait.Seconds(1);
        PortraitOf(0);
    }

    public void Init() => StartRoutine(Initializer());

    IEnumerator Initializer()
    {
        GarageManager garage = GarageManager.Instance;
        List<VehiclePreset> owned = garage.garageData.ownedVehicles ?? [];
        bool isTaught = Session.Current is { ftueActive: true, ftueStage: < 3 };
        if (initialized || owned.Count == 0 || isTaught || Session.Current.postDailyRace)
            yield break;
        MakeRoomForSelected(owned);
        VehicleFactory.ReadAhead(owned.Take(maxGarageCount));
        List<VehicleInfo> building = [];
        for (int i = 0; i < owned.Count && i < maxGarageCount && i < spawnPositions.Length; i++)
        {
            GameObject place = spawnPositions[i];
            if (
                VehicleSpawner.Current!.SpawnNewVehicleInGarage(
                    owned[i],
                    place.Position,
                    place.Rotation,
                    i
                )
                is not { } vehicle
            )
                continue;
            if (vehicle.Get<MobileCarController>() is { } controller)
                controller.menuSteerSign = IsLeftRow(i) ? 1 : -1;
            building.Add(vehicle.Get<VehicleInfo>()!);
            HoldHeading(vehicle);
            yield return Renderer.SceneIsCovered ? null : Wait.Seconds(0.1f);
        }
        yield return SpawnProjects(building);
        while (building.Exists(static v => v != null && v.spawning))
            yield return null;
        activeProjectCar = 0;
        SelectOwnedCar(garageIndex, out _);
        StartRoutine(InitWaiter());
    }

    /// <summary>
    /// If the selected vehicle has no slot in the yard, exchanges it with the vehicle in the yard's last slot, so that the
    /// player sees it when he returns to the menu.
    /// </summary>
    void MakeRoomForSelected(List<VehiclePreset> owned)
    {
        int selected = garageIndex;
        int last = Math.Min(maxGarageCount, spawnPositions.Length) - 1;
        if (selected <= last)
            return;
        (owned[last], owned[selected]) = (owned[selected], owned[last]);
        GarageManager.Instance.Select(last);
        NativeManager.SaveData(false, false);
    }

    /// <summary>Waits until the vehicles have settled on their wheels, and then marks the yard as ready.</summary>
    IEnumerator InitWaiter()
    {
        if (!Renderer.SceneIsCovered)
            yield return Wait.Seconds(0.25f);
        initialized = true;
        Log.Info("The yard stands");
        if (UIManager.GetInstance() is { } ui)
            ui.YardWalk.RefreshCarSelectionMenu();
    }

    /// <summary>
    /// Rebuilds the yard after a visit to the dealership, for which its vehicles were removed. yaw receives the heading, in
    /// degrees, from which the camera shows the selected vehicle.
    /// </summary>
    public void ReturnFromShop(out float yaw)
    {
        StartRoutine(ReturnFromShopWaiter());
        yaw = YawOf(garageIndex);
    }

    IEnumerator ReturnFromShopWaiter()
    {
        fromShop = true;
        DespawnShopCar();
        if (camReturnPositions.Length > 0 && cameraParent != null)
            cameraParent!.SetPose(camReturnPositions[0].Position, camReturnPositions[0].Rotation);
        Init();
        while (!initialized)
            yield return null;
        if (Car(garageIndex) is not { } car)
            yield break;
        SetCameraPositionInstant(car, car);
        // The main menu shows the vehicle that was just bought, not the one before it.
        FaceMainMenu(car.Get<VehicleInfo>()!);
    }

    /// <summary>
    /// Selects the vehicle in a slot of the yard. Also aims the camera at it, unless the player is just coming back from the
    /// dealership: the camera then starts from a position of its own.
    /// </summary>
    public void SelectOwnedCar(int slot, out float yaw)
    {
        GarageManager.Instance.SelectVehicleAtIndex(slot);
        if (!fromShop)
            AimAtSelected();
        fromShop = false;
        yaw = YawOf(garageIndex);
    }

    public void CycleOwnedCar(bool forwards, out float yaw)
    {
        int count = Math.Min(
            GarageManager.Instance.garageData.ownedVehicles?.Count ?? 0,
            maxGarageCount
        );
        int next = count == 0 ? 0 : (garageIndex + (forwards ? 1 : count - 1)) % count;
        SelectOwnedCar(next, out yaw);
    }

    void AimAtSelected()
    {
        if (slotInGarage != garageIndex)
            ClearGarage();
        if (PlayerVehicle.Object == null)
            return;
        SetCameraPosition(PlayerVehicle.Object!);
        FaceMainMenu(PlayerVehicle.Current!);
    }

    /// <summary>Turns the main menu's camera to the selected vehicle, from the side where no neighbour stands.</summary>
    void FaceMainMenu(VehicleInfo vehicle)
    {
        if (mmcc == null || mmcc!.MainMenuPosSec == null || garageIndex >= spawnPositions.Length)
            return;
        GameObject place = spawnPositions[garageIndex];
        float length = Vector3.Distance(
            vehicle.Size.FrontCameraBound!.LocalPosition,
            vehicle.Size.RearCameraBound!.LocalPosition
        );
        Vector3 aside = IsLeftRow(garageIndex) ? place.Right : -place.Right;
        Vector3 way = Vector3.Normalize(place.Forward + 0.8f * aside);
        Vector3 eye = place.Position + (2.4f + 0.7f * length) * way + new Vector3(0, 1.45f, 0);
        const float besideMenu = 9;
        float heading = MathF.Atan2(-way.X, -way.Z) / Angles.ToRadians - besideMenu;
        mmcc.MainMenuPosSec!.SetPose(eye, Angles.ToRotation(1.5f, heading, 0));
    }

    public void SetCameraPosition(GameObject pos)
    {
        VehicleInfo? vehicle =
            pos.Get<VehicleInfo>() ?? (pos.Parent == null ? null : pos.Parent!.Get<VehicleInfo>());
        if (mmcc == null || vehicle == null)
            return;
        (mmcc!.frontTarget, mmcc.rearTarget) = (
            vehicle!.Size.FrontCameraBound,
            vehicle.Size.RearCameraBound
        );
    }

    /// <summary>
    /// Turns the camera to a vehicle at once. A new vehicle is still being built far below the ground, so the camera is told the
    /// place where it will stand.
    /// </summary>
    void SetCameraPositionInstant(GameObject vehicle, GameObject? place)
    {
        if (cameraParent != null && place != null)
            cameraParent!.SetPose(place!.Position, place.Rotation);
        SetCameraPosition(vehicle);
    }

    /// <summary>The lift in the workshop.</summary>
    public TruckLift? Lift => mmcc.Living()?.halls.FirstOrDefault()?.Lift;

    /// <summary>Brings a vehicle into the workshop; all others stand in the yard.</summary>
    public void PutVehicleInGarage(int garageId)
    {
        ParkAll();
        if (Car(garageId) is not { } car || garagePosition == null)
            return;
        PlayerVehicle.Select(car);
        slotInGarage = garageId;
        Lift.Living()?.Reset();
        Place(car, garagePosition!, 0);
        SetCameraPosition(car);
    }

    /// <summary>Puts the vehicle in the workshop back into its place in the yard.</summary>
    public void ClearGarage()
    {
        Park(slotInGarage);
        slotInGarage = -1;
    }

    void ParkAll()
    {
        slotInGarage = -1;
        for (int i = 0; i < VehicleSpawner.Current!.cars.Count; i++)
            Park(i);
    }

    public void ParkVehicleFromGarage(int garageId)
    {
        Park(garageId);
        slotInGarage = -1;
        if (Car(garageId) is not { } car)
            return;
        SetCameraPosition(car);
        StartRoutine(RetakePortrait(garageId));
    }

    void Park(int slot)
    {
        if (Car(slot) is { } car)
            Place(car, spawnPositions[slot], IsLeftRow(slot) ? 1 : -1);
    }

    GameObject? Car(int slot) =>
        (uint)slot < (uint)VehicleSpawner.Current!.cars.Count
        && VehicleSpawner.Current!.cars[slot] is { } car
        && car != null
            ? car
            : null;

    static void Place(GameObject car, GameObject place, int steer)
    {
        if (car.Get<MobileCarController>() is { } controller)
            controller.menuSteerSign = steer;
        car.SetPose(place.Position + new Vector3(0, Clearance(car), 0), place.Rotation);
        HoldHeading(car);
        if (car.Get<RigidBody>() is { } body)
            body.Velocity = body.AngularVelocity = Vector3.Zero;
    }

    /// <summary>
    /// Height at which to place a vehicle so that its wheels just touch the ground. Any lower, its compressed springs would
    /// throw it into the air.
    /// </summary>
    static float Clearance(GameObject car)
    {
        float lowest = car.Position.Y;
        if (car.Get<Axles>() is { } axles)
            foreach (Axle axle in new[] { axles.frontAxle, axles.rearAxle })
            foreach (Wheel? wheel in new[] { axle.leftWheel, axle.rightWheel })
                if (wheel is { newContavo: { } solver })
                    lowest = MathF.Min(lowest, solver.wheel.worldPosition.Y - wheel.radius);
        return car.Position.Y - lowest + 0.05f;
    }

    /// <summary>Makes the vehicle keep its present heading in the menu, because its springs could turn it.</summary>
    static void HoldHeading(GameObject car)
    {
        if (car.Get<Drivetrain>() is { } drive)
            drive.menuYAngle = car.LocalEulerAngles.Y;
    }

    /// <summary>Removes all vehicles from the yard, and rebuilds it if reInit is true.</summary>
    public void DestroyAll(bool reInit)
    {
        if (!initialized)
            return;
        slotInGarage = -1;
        foreach (GameObject? car in VehicleSpawner.Current!.cars.Concat(projectCars))
            GameObject.Destroy(car);
        StartRoutine(DestroyWaiter(reInit));
    }

    IEnumerator DestroyWaiter(bool reInit)
    {
        yield return Wait.Seconds(0.05f);
        VehicleSpawner.Current!.ForgetYard();
        projectCars.Clear();
        portraits.Clear();
        initialized = taking = false;
        if (reInit)
            Init();
    }
}
