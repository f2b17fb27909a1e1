namespace Vostrane.Game;

/// <summary>Puts vehicles for show into a level: parked ones, or a row in which each follows the one before it.</summary>
public sealed class DummySpawner : Component
{
    public List<DummyController> dummies { get; private set; } = [];

    /// <summary>Adds a parked vehicle.</summary>
    public void SpawnFromPreset(VehiclePreset presetToSpawn) =>
        dummies.Add(new DummyController(presetToSpawn, 0, true, Object));

    /// <summary>
    /// Adds a truck that drives behind the one added before it. The first truck drives behind <c>ahead</c>, or behind the
    /// player's vehicle if that is null.
    /// </summary>
    public void SpawnFollower(VehiclePreset presetToSpawn, GameObject? ahead = null)
    {
        presetToSpawn.HandleNewParts();
        DummyController dummy = new(presetToSpawn, 0, false, Object);
        if (dummies.Count > 0)
            ahead = dummies[^1].dummyVehicleInfo.Living()?.Object;
        dummies.Add(dummy);
        if (dummy.dummyVehicleInfo.Living() is not { } vehicle)
            return;
        MobileCarController hands = dummy.dummyController!;
        bool tracks = hands.tankSteer;
        GameObject.DestroyNow(hands);
        SimpleAICarController driver = vehicle.Object.Add<SimpleAICarController>();
        driver.SteerByTracks(tracks);
        vehicle.Get<CarDynamics>()!.SetController("ai");
        driver.Follow(ahead);
    }

    public void RefreshControls()
    {
        foreach (DummyController dummy in dummies)
            dummy.RefreshControls();
    }
}
