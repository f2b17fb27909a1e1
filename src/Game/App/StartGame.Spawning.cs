namespace Vostrane.Game;

public partial class StartGame
{
    /// <summary>Vehicles that the player can be switched to.</summary>
    public List<GameObject> SelectableVehicles = [];

    /// <summary>A vehicle from a build, standing on the ground at a place.</summary>
    public GameObject? SpawnNewVehicleNoStrings(
        VehiclePreset build,
        Vector3 position,
        Quaternion rotation,
        bool setRef,
        bool ai
    )
    {
        GameObject vehicle = VehicleFactory.Create(
            build.modelId,
            position,
            Angles.FromRotation(rotation).Y,
            build
        );
        SelectableVehicles.Add(vehicle);
        vehicle.Get<VehicleInfo>()!.aiCar = ai;
        if (setRef)
        {
            carUpgrader = vehicle.Get<CarUpgrader>();
            carDamage = vehicle.Get<CarDamage>();
        }
        return vehicle;
    }

    /// <summary>The player's vehicle, at the level's start.</summary>
    public void SelectVehicleByPreset(VehiclePreset build)
    {
        if (SpawnNewVehicleNoStrings(build, Position, Object.Rotation, true, false) is { } vehicle)
            OnCarSpawned(vehicle, build);
    }

    public void OnCarSpawned(GameObject? vehicle, VehiclePreset build)
    {
        if (vehicle == null)
            return;
        selectedCar = vehicle;
        selectedMobileCarController = vehicle!.Get<MobileCarController>();
        selectedVehicleInfo = vehicle.Get<VehicleInfo>();
        EnableObject(vehicle);
    }

    /// <summary>Gives the player a vehicle to drive.</summary>
    public void EnableObject(GameObject vehicle)
    {
        vehicle.Active = true;
        vehicle.Get<Setup>()!.Enabled = true;
        vehicle.Get<CarDynamics>()!.SetController("axis");
    }

    /// <summary>The player's vehicle stands still on its wheels, and its engine runs.</summary>
    public bool PlayerIsReady =>
        selectedCar != null
        && selectedCar!.Get<Drivetrain>() is { initialized: true }
        && selectedCar.Get<CarDynamics>()!.EveryWheelOnGround()
        && selectedCar.Get<RigidBody>()!.Velocity.LengthSquared() < 0.0025f;
}
