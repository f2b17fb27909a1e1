using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// This part places vehicles outside the yard's normal rows: restoration projects, the vehicle of the day's event, and the
/// two that a new player chooses from.
/// </summary>
public partial class MenuGarageCarSpawner
{
    /// <summary>Index of the first restoration project in <see cref="spawnPositions"/>.</summary>
    const int FirstProjectPlace = 12;

    public GameObject? dailySpawnPosition;
    public GameObject? ftuePositionRace;
    public GameObject? ftuePositionCrawl;

    /// <summary>
    /// Index of the selected restoration project in <see cref="projectCars"/>. That list holds the projects' vehicles, and
    /// null where one couldn't be loaded.
    /// </summary>
    public int activeProjectCar { get; private set; }

    /// <summary>Selects the next or previous restoration project.</summary>
    public void CycleProject(bool forwards)
    {
        int count = projectCars.Count;
        activeProjectCar = (activeProjectCar + (forwards ? 1 : count - 1)) % count;
    }

    public List<GameObject?> projectCars { get; private set; } = [];

    public GameObject? DailyCar { get; private set; }
    public GameObject? FtueVehicleRace { get; private set; }
    public GameObject? FtueVehicleCrawl { get; private set; }

    IEnumerator SpawnProjects(List<VehicleInfo> building)
    {
        List<VehiclePreset> projects = GarageManager.Instance.garageData.ownedProjects ?? [];
        for (int i = 0; i < projects.Count; i++)
        {
            if (FirstProjectPlace + i >= spawnPositions.Length)
                break;
            VehiclePreset build = projects[i];
            int track = Math.Clamp(build.auxValues[AuxIndex.ProjectTrack], 0, 2);
            int done = SpecialMissionManager.StageOf(track);
            int left = GarageManager.ProjectSteps - done;
            build.Restore(left);
            GameObject? vehicle = Stand(build, spawnPositions[FirstProjectPlace + i]);
            projectCars.Add(vehicle);
            if (vehicle == null)
                continue;
            VehicleInfo info = vehicle!.Get<VehicleInfo>()!;
            info.SetProjectStage(done);
            GameObject place = spawnPositions[FirstProjectPlace + i];
            foreach (GameObject old in place.Children.ToArray())
                GameObject.Destroy(old);
            if (left >= Axles.StepsWithoutWheels)
                PutOnBlocks(info, place);
            LayOut(
                Favour
                    .Of(track, done)
                    .Where(static one => one is { IsDone: true, IsLetter: false }),
                info,
                place
            );
            building.Add(info);
            yield return Renderer.SceneIsCovered ? null : Wait.Seconds(0.1f);
        }
    }

    /// <summary>Puts a vehicle without wheels on wooden blocks, at the height at which its wheels would hold it.</summary>
    static void PutOnBlocks(VehicleInfo vehicle, GameObject place)
    {
        const float thick = 0.14f;
        const float apart = 0.17f;
        vehicle.animated = true;
        Mesh beam = Shapes.Box(new Vector3(0.5f, thick, thick));
        foreach (Wheel wheel in vehicle.axles!.allWheels)
        {
            // The blocks go under the axle, not under the wheel hub at its end.
            Vector3 hub = vehicle.Object.InverseTransformPoint(wheel.Position);
            (hub.X, hub.Y) = (0.78f * hub.X, hub.Y - 0.08f);
            for (int layer = 0; (layer + 1) * thick < hub.Y; layer++)
            for (int side = -1; side <= 1; side += 2)
            {
                bool across = layer % 2 == 0;
                Vector3 off = across ? new(0, 0, side * apart) : new(side * apart, 0, 0);
                GameObject made = new("Beam", place)
                {
                    LocalPosition = new Vector3(hub.X, (layer + 0.5f) * thick, hub.Z) + off,
                    LocalEulerAngles = new Vector3(0, across ? 0 : 90, 0),
                };
                MeshRenderer wood = made.Add<MeshRenderer>();
                (wood.Mesh, wood.Materials) = (beam, [MaterialLibrary.Get("PropPaleWood")]);
            }
        }
    }

    /// <summary>
    /// Lays what the player has brought for a vehicle on the ground before its nose, until the next mission builds it in.
    /// </summary>
    static void LayOut(IEnumerable<Favour> brought, VehicleInfo vehicle, GameObject place)
    {
        const float before = 0.7f;
        const float apart = 1.3f;
        // Not behind the fuel pump, as one sees them.
        const float aside = 0.9f;
        string[] things = [.. brought.Select(static one => one.Look)];
        for (int i = 0; i < things.Length; i++)
        {
            GameObject thing = ModelTemplates.LoadOrStandIn("Props/" + things[i]).Copy(place);
            thing.LocalPosition = new Vector3(
                aside + apart * (i - (things.Length - 1) / 2f),
                0,
                vehicle.Size.BodyBounds.Max.Z + before
            );
            thing.LocalEulerAngles = new Vector3(0, 20 - 25 * i, 0);
        }
    }

    /// <summary>
    /// Places a vehicle in the main menu's yard, outside the rows where the player's vehicles are parked. Returns null if
    /// there is no place for it or it can't be loaded.
    /// </summary>
    internal static GameObject? Stand(VehiclePreset build, GameObject? place)
    {
        if (place == null)
            return null;
        GameObject? vehicle = VehicleSpawner.Current!.SpawnNewVehicleNoStrings(
            build,
            place!.Position,
            place.Rotation,
            false
        );
        if (vehicle != null)
            HoldHeading(vehicle!);
        return vehicle;
    }

    /// <summary>Shows the vehicle that the day's event is driven in.</summary>
    public GameObject? SpawnDailyCar(VehiclePreset build)
    {
        DespawnDailyCar();
        build.HandleNewParts();
        DailyCar = Stand(build, dailySpawnPosition);
        if (DailyCar != null)
            SetCameraPositionInstant(DailyCar!, dailySpawnPosition);
        return DailyCar;
    }

    public void DespawnDailyCar() => GameObject.Destroy(DailyCar);

    /// <summary>Shows the two vehicles that a newcomer chooses his first drive with.</summary>
    public void SpawnFtueVehicle()
    {
        DespawnFtueVehicles();
        GarageManager garage = GarageManager.Instance;
        garage.ReadLentVehicles();
        FtueVehicleRace = Stand(garage.ftuePresetRace!, ftuePositionRace);
        FtueVehicleCrawl = Stand(garage.ftuePresetCrawl!, ftuePositionCrawl);
    }

    public bool AreFtueVehiclesSpawning =>
        IsSpawning(FtueVehicleRace) || IsSpawning(FtueVehicleCrawl);

    static bool IsSpawning(GameObject? vehicle) =>
        vehicle != null && vehicle!.Get<VehicleInfo>() is { spawning: true };

    public void DespawnFtueVehicles()
    {
        GameObject.Destroy(FtueVehicleRace);
        GameObject.Destroy(FtueVehicleCrawl);
    }
}
