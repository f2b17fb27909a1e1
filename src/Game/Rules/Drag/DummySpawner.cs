namespace Vostrane.Game;

/// <summary>Puts vehicles for show into a level: parked ones, or a row in which each follows the one before it.</summary>
public sealed class DummySpawner : Component
{
    public List<DummyController> dummies = [];
    public VehiclePreset presetToSpawn = null!;

    /// <summary>A stored build, for the others.</summary>
    public TextAsset? jsonPreset;

    // What new ones, and the one of that number, are given.
    public float dirtToSet;
    Color priCol = new(0.23f, 0.23f, 0.23f, 0.23f);
    Color secCol = new(0.23f, 0.23f, 0.23f);
    Color terCol = new(0.23f, 0.23f, 0.23f);
    public int idToSetColor;

    protected override void OnCreated()
    {
        presetToSpawn = new VehiclePreset(9, true, 0);
    }

    public void SpawnFromPreset() =>
        dummies.Add(new DummyController(presetToSpawn, 0, true, Object));

    public void SpawnFromJson() => Spawn(false);

    bool Spawn(bool migrate)
    {
        if (
            jsonPreset is not { } asset
            || GarageManager.Instance.DeserializeJsonPreset(asset) is not { } build
        )
            return false;
        if (migrate)
            BuildMigration.HandleNewParts(build);
        build.dirtiness = dirtToSet;
        dummies.Add(new DummyController(build, 0, true, Object));
        return true;
    }

    /// <summary>One more that drives behind the last one.</summary>
    public void SpawnFollower()
    {
        if (!Spawn(true) || dummies[^1] is not { dummyObject: { } vehicle } || vehicle == null)
            return;
        int place = dummies.Count - 1;
        bool tankSteer = dummies[place].dummyController is { tankSteer: true };
        GameObject.Destroy(dummies[place].dummyController);
        SimpleAICarController driver = vehicle.Add<SimpleAICarController>();
        (driver.followPlayerMode, driver.dummyId, driver.tankSteer) = (true, place, tankSteer);
        if (place > 0)
            driver.dummyToFollow = dummies[place - 1].dummyObject;
        if (StartGame.Current is { isNight: true })
            vehicle.GetInChildren<HeadlightController>(true)?.ToggleLights(true, true);
    }

    public void ClearDummies()
    {
        foreach (DummyController dummy in dummies)
            GameObject.Destroy(dummy.dummyObject);
        dummies.Clear();
    }

    public void RefreshControls()
    {
        foreach (DummyController dummy in dummies)
            dummy.RefreshControls();
    }

    public void SetDirtAndColor()
    {
        if ((uint)idToSetColor < (uint)dummies.Count)
        {
            VehiclePreset build = dummies[idToSetColor].preset;
            build.mainColor = new SerializableColor(priCol);
            build.secColor = new SerializableColor(secCol);
            build.terColor = new SerializableColor(terCol);
            build.dirtiness = dirtToSet;
        }
        RefreshControls();
    }
}
