using System.Collections;

namespace Vostrane.Game;

/// <summary>Creates vehicles from their builds (model, parts and colours): for the player, for the yard and for rivals.</summary>
[Order(-1500)]
public partial class VehicleSpawner : Component
{
    /// <summary>Vehicle spawner of the running level.</summary>
    public static VehicleSpawner? Current
    {
        get => field.Living();
        private set;
    }

    /// <summary>
    /// Vehicle (model, parts and colours) to drive in the next level instead of the player's own; null if none was chosen.
    /// The game's start options can set it.
    /// </summary>
    public static VehiclePreset? presetForNextLevel;

    /// <summary>Model id of the vehicle that the player chose last.</summary>
    public int index { get; private set; }

    /// <summary>
    /// Vehicles that stand in the yard, which is the scene behind the menu. The index is the number of the parking space; the
    /// entry is null if the vehicle couldn't be created.
    /// </summary>
    public List<GameObject?> cars { get; private set; } = [];
    public List<GameObject> SelectableVehicles { get; private set; } = [];
    Vector3 startpos;

    /// <summary>True if the player's vehicle couldn't be created, so that the level can't be driven.</summary>
    public bool vehicleFailed { get; private set; }

    /// <summary>Stops waiting for the player's vehicle, because creating it takes too long. The level then can't be driven.</summary>
    public void GiveUp() => vehicleFailed = true;

    /// <summary>
    /// Removes a vehicle from the list of those that the player can change to, because it is about to be removed from the
    /// level.
    /// </summary>
    public void Forget(GameObject vehicle) => SelectableVehicles.Remove(vehicle);

    /// <summary>
    /// Empties the list of vehicles that stand in the scene behind the menu (the yard), after they have been removed from it.
    /// </summary>
    public void ForgetYard() => cars.Clear();

    /// <summary>
    /// Replaces the vehicle on a parking space in the yard, which is the scene behind the menu. <c>slot</c> is the number of
    /// the space.
    /// </summary>
    public GameObject? Replace(int slot, VehiclePreset build, Vector3 place, Quaternion turn) =>
        cars[slot] = SpawnNewVehicleNoStrings(build, place, turn, false);

    public GameObject? SpawnNewVehicleNoStrings(
        VehiclePreset build,
        Vector3 position,
        Quaternion rotation,
        bool ai
    )
    {
        GameObject? vehicle = LoadCar(build, position, rotation, ai);
        if (vehicle == null)
            return null;
        SelectableVehicles.Add(vehicle!);
        return vehicle;
    }

    /// <summary>
    /// Creates a vehicle on a parking space in the yard, which is the scene behind the menu, and adds it to the list of
    /// vehicles there.
    /// </summary>
    public GameObject? SpawnNewVehicleInGarage(
        VehiclePreset build,
        Vector3 position,
        Quaternion rotation,
        int slot
    )
    {
        build.FillTransparentColours();
        GameObject? vehicle = LoadCar(build, position, rotation, false);
        while (cars.Count < slot)
            cars.Add(null);
        cars.Add(vehicle);
        if (vehicle == null)
            return null;
        SelectableVehicles.Add(vehicle!);
        return vehicle;
    }

    /// <summary>Creates a vehicle at a position. If that fails, writes to the log and returns null.</summary>
    GameObject? LoadCar(
        VehiclePreset build,
        Vector3 position,
        Quaternion rotation,
        bool ai,
        Action<VehicleInfo>? prepare = null
    )
    {
        if ((uint)build.modelId >= (uint)DefaultAttachmentData.defaultRim.Length)
        {
            Log.Error($"There is no vehicle model {build.modelId}");
            return null;
        }
        try
        {
            index = build.modelId;
            VehicleInfo info = VehicleFactory.Create(
                build,
                position,
                Angles.FromRotation(rotation).Y,
                made =>
                {
                    made.aiCar = ai;
                    prepare?.Invoke(made);
                }
            );
            GameObject vehicle = info.Object;
            vehicle.SetParent(Object, true);
            return vehicle;
        }
        catch (Exception e)
        {
            Log.Error($"Vehicle {build.modelId}", e);
            return null;
        }
    }

    /// <summary>Creates the vehicle with this build (model, parts and colours) for the player to drive.</summary>
    public void SelectVehicleByPreset(VehiclePreset build) =>
        SelectVehicleByPreset(build, Position, Object.Rotation);

    void SelectVehicleByPreset(VehiclePreset build, Vector3 place, Quaternion turn)
    {
        index = build.modelId;
        vehicleFailed = false;
        if (MultiplayerManager.InRoom)
        {
            StartRoutine(SpawnNetworkedVehicle(build));
            return;
        }
        SpawnNewVehicleNoStringsAsync(
            build,
            place,
            turn,
            false,
            vehicle => OnCarSpawned(vehicle, build)
        );
    }

    void SpawnNewVehicleNoStringsAsync(
        VehiclePreset build,
        Vector3 position,
        Quaternion rotation,
        bool ai,
        Action<GameObject?> completion
    ) => StartRoutine(SpawnVehicleRoutine(build, position, rotation, ai, completion));

    IEnumerator SpawnVehicleRoutine(
        VehiclePreset build,
        Vector3 position,
        Quaternion rotation,
        bool ai,
        Action<GameObject?> completion
    )
    {
        VehicleFactory.ReadAhead([build]);
        yield return null;
        GameObject? vehicle = SpawnNewVehicleNoStrings(build, position, rotation, ai);
        yield return null;
        completion(vehicle);
    }

    void OnCarSpawned(GameObject? vehicle, VehiclePreset build)
    {
        vehicleFailed = vehicle == null;
        if (vehicle == null)
            return;
        PlayerVehicle.Select(vehicle);
        startpos = PlayerVehicle.Current!.spawnPos;
        EnableObject(vehicle);
        if (!Renderer.Reflections)
            Get<Quality>()!.SetCubeMaps();
        if (MultiplayerManager.InRoom)
            FinishMpProcessing(vehicle);
        if (PlayerVehicle.Driver is { } controller)
            controller.FindButtons();
    }

    /// <summary>Moves the player's new vehicle to the start point that belongs to his slot in the multiplayer room.</summary>
    public void FinishMpProcessing(GameObject vehicle)
    {
        PlayerVehicle.StartPlace = SlotPlace(MultiplayerManager.instance.Places.mySlot);
        VehicleInfo info = vehicle.Get<VehicleInfo>()!;
        info.spawnPos = startpos = PlayerVehicle.StartPlace.Position;
        vehicle.Rotation = PlayerVehicle.StartPlace.Rotation;
        // A vehicle that is still being created is placed at the start point later, when it is complete.
        if (!info.spawning)
            vehicle.Position = startpos;
    }

    /// <summary>Activates a vehicle and connects it to the player's controls.</summary>
    public void EnableObject(GameObject vehicle)
    {
        vehicle.Active = true;
        if (vehicle.Get<Setup>() is { } setup)
            setup.Enabled = true;
        vehicle.Get<CarDynamics>()!.SetController("axis");
    }

    /// <summary>
    /// Lets the player use the vehicle on this parking space in the yard, which is the scene behind the menu, instead of his
    /// present one.
    /// </summary>
    public GameObject? ChangeCarWithoutReload(int slot)
    {
        PlayerVehicle.Select((uint)slot < (uint)cars.Count ? cars[slot] : null);
        if (PlayerVehicle.Current is not { } vehicle)
            return null;
        index = vehicle.vehiclePreset?.modelId ?? index;
        return PlayerVehicle.Object;
    }

    public void DestroyCurrentVehicle()
    {
        if (MultiplayerManager.InRoom && PlayerVehicle.Current is { } vehicle)
            DestroyNetworkedVehicle(vehicle);
        else
            GameObject.Destroy(PlayerVehicle.Object);
    }

    /// <summary>
    /// Switches off all vehicles except the player's before a level is unloaded, so that none of them drives or sounds any
    /// more.
    /// </summary>
    public void DisableOthersVehiclesBeforeMapUnload()
    {
        foreach (VehicleInfo vehicle in GameObject.FindAll<VehicleInfo>(true))
            if (vehicle.Object != PlayerVehicle.Object)
                vehicle.Object.Active = false;
    }

    /// <summary>Metres above the old vehicle's place at which a new one is put down, as its wheels may be larger.</summary>
    const float Drop = 1;

    /// <summary>Replaces the player's present vehicle by another one of his.</summary>
    /// <param name="stays">Whether the new vehicle appears where the old one stood, not at the level's start.</param>
    public void SwapVehicle(VehiclePreset build, bool stays = false)
    {
        (Vector3 place, Quaternion turn) =
            stays && PlayerVehicle.Object is { } old
                ? (old.Position + Drop * Vector3.UnitY, old.Rotation)
                : (Position, Object.Rotation);
        DestroyCurrentVehicle();
        PlayerVehicle.Select(null);
        SelectVehicleByPreset(build, place, turn);
        StartRoutine(WaitForCar());
    }

    /// <summary>Raised with true when the player's vehicle is being replaced, and with false when the new one is ready.</summary>
    public static event Action<bool>? Replacing;

    /// <summary>
    /// Waits until the player's new vehicle is complete. The driving screen is paused meanwhile. If the vehicle can't be
    /// created, the player leaves the level.
    /// </summary>
    IEnumerator WaitForCar()
    {
        Log.Detail($"Calling WaitForCar");
        Replacing?.Invoke(true);
        while (!vehicleFailed && PlayerVehicle.Current is not { spawning: false })
            yield return null;
        if (vehicleFailed)
        {
            Notices.Current?.LeaveLevel("VehicleDamaged");
            yield break;
        }
        yield return null;
        Replacing?.Invoke(false);
        PlayerVehicle.Views?.Follow(PlayerVehicle.Object!);
    }

    /// <summary>Lets the player drive this vehicle, which is already in the level, instead of his present one.</summary>
    public void SelectCarNew(GameObject vehicle)
    {
        PlayerVehicle.Select(vehicle);
        foreach (GameObject other in SelectableVehicles)
        {
            if (other == null)
                continue;
            if (other!.Get<MobileCarController>() is { } controller)
                controller.Activate(other == vehicle);
            VehicleInfo info = other.Get<VehicleInfo>()!;
            info.Choose(other == vehicle);
        }
        PlayerVehicle.Views?.Follow(vehicle);
        Replacing?.Invoke(false);
    }

    protected override void OnCreated() => Current = this;

    protected override void OnDestroyed() => cars.Clear();

    /// <summary>Vehicles that will be shown first in the next scene, so that their files can be loaded ahead.</summary>
    /// <param name="menu">
    /// True for the menu, which shows vehicles from the player's garage; false for a level, which begins with the one he
    /// drives.
    /// </param>
    public static IEnumerable<VehiclePreset> ExpectedBuilds(bool menu) =>
        !menu ? [ChooseBuild()]
        : GarageManager.Instance == null ? []
        : (GarageManager.Instance.garageData.ownedVehicles ?? []).Take(6);

    internal static VehiclePreset ChooseBuild()
    {
        if ((presetForNextLevel ?? Session.LentBuild) is { } asked)
            return asked;
        GarageManager garage = GarageManager.Instance;
        return garage != null && garage.garageData.ownedVehicles is { Count: > 0 }
            ? garage.GetActiveVehiclePreset()
            : new VehiclePreset(0);
    }
}
