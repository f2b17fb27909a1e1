namespace Vostrane.Game;

/// <summary>
/// Makes a level ready to be driven in: adds the start points, the component that starts the drive, and the camera.
/// </summary>
static class LevelDrive
{
    /// <summary>Kilometres that a truck may have moved in the yard, as it settles on its springs, and still be new.</summary>
    const float Unmoved = 0.05f;

    /// <summary>
    /// Whether the player sets out with trucks that have never been driven. Such a drive begins at the level's point "first",
    /// from where a bend, water and a hill come within the first minute.
    /// </summary>
    static bool IsMaidenDrive =>
        VehicleSpawner.presetForNextLevel is null
        && Session.LentBuild is null
        && !MultiplayerManager.InRoom
        && GarageManager.Instance.Living()?.garageData.ownedVehicles is { Count: > 0 } owned
        && owned.TrueForAll(static build => build.kilometrage < Unmoved);

    static LevelPoint StartOf(LevelFile level) =>
        IsMaidenDrive && level.Points.TryGetValue("first", out List<LevelPoint>? first) ? first[0]
        : level.Starts.Count > 0 ? level.Starts[0]
        : new LevelPoint(new Vector3(level.Size / 2), 0);

    /// <summary>
    /// Adds an object with the start points and the <see cref="StartGame"/> component, which starts the drive. Call this
    /// last, because that component needs the complete level in its first frame.
    /// </summary>
    public static void AddController(LevelFile level)
    {
        LevelPoint start = StartOf(level);
        GameObject controller = new("CarCollection")
        {
            Tag = "CarCol",
            Position = start.Position,
            EulerAngles = new Vector3(0, start.Heading, 0),
        };
        controller.Add<StartGame>();
        controller.Add<SpawnLocationManager>().spawnLocations =
        [
            .. level.Starts.Select(
                (place, slot) =>
                    new GameObject($"Start{slot}", controller)
                    {
                        Position = place.Position,
                        EulerAngles = new Vector3(0, place.Heading, 0),
                    }
            ),
        ];
    }

    public static void AddCamera(LevelFile level)
    {
        LevelPoint start = StartOf(level);
        GameObject camera = new("Camera Main") { Tag = "MainCamera" };
        camera.Add<Camera>();
        GameObject lens = new("Water Detector", camera);
        lens.Add<RigidBody>().Kinematic = true;
        SphereCollider reach = lens.Add<SphereCollider>();
        (reach.Radius, reach.IsTrigger, reach.SensesTriggers) = (0.05f, true, true);
        lens.Add<CameraWaterDetector>();
        camera.Add<AudioListener>();
        camera.Add<CarCameras>();
        camera.Add<CarCamerasController>();
        Vector3 back = Vector3.Transform(
            new Vector3(0, 0, -7),
            Angles.ToRotation(0, start.Heading, 0)
        );
        camera.Position = start.Position + back + new Vector3(0, 2.6f, 0);
        camera.LookAt(start.Position + new Vector3(0, 1, 0));
    }
}
