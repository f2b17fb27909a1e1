using System.Collections;

namespace Vostrane.Game;

/// <summary>Fills a level's races and derbies with rivals: chooses their builds, sets them up and clears them away.</summary>
public partial class AICarCollection : BaseComponent
{
    const float GridScale = 1.3f;

    /// <summary>
    /// Vehicles of the current race or derby. A derby's list includes the player's own at index randomPlayerPos; a race's
    /// holds rivals only.
    /// </summary>
    public List<GameObject?> cars { get; private set; } = [];
    public Mission? currentRace;
    Mission? activeMission;
    public RaceManager? raceManager { get; private set; }

    /// <summary>Index of the player's slot on the starting grid, or among a derby's start places.</summary>
    int randomPlayerPos;

    /// <summary>The player's current place in a race or derby.</summary>
    public int PlayerPosition =>
        activeMission is { Kind.HasWay: false } ? placeOfWreck ?? EvaluatePlayerDerbyPlacing()
        : raceManager != null ? raceManager!.playerPosition
        : 0;

    // Offsets in metres for each vehicle: gridOffsets from the middle of the starting grid, sgridOffsets from the middle of
    // the course while it drives.
    Vector3[] gridOffsets =
    [
        new(-2, 0, 2),
        new(2, 0, 4),
        new(-2, 0, -8),
        new(2, 0, -6),
        new(-2, 0, 10),
        new(2, 0, 12),
        new(6, 0, 2),
        new(6, 0, -8),
        new(6, 0, 10),
        new(-6, 0, 4),
        new(-6, 0, -6),
        new(-6, 0, 12),
    ];
    Vector3[] sgridOffsets =
    [
        new(0, 0, 0),
        new(1.5f, 0, 0),
        new(-1.5f, 0, 0),
        new(-3, 0, 0),
        new(3, 0, 0),
        new(4.5f, 0, 0),
        new(-4.5f, 0, 0),
        new(-6, 0, 0),
        new(6, 0, 0),
        new(0, 0, 0),
        new(1.5f, 0, 0),
        new(-1.5f, 0, 0),
        new(-3, 0, 0),
    ];

    /// <summary>The loaded level's collection of rivals.</summary>
    public static AICarCollection? Current { get; private set; }

    protected override void OnEnabled()
    {
        Current = this;
        GameStateManager.Releaser += ReleaseReferences;
    }

    void ReleaseReferences()
    {
        GameStateManager.Releaser -= ReleaseReferences;
        DestroyCars(true);
    }

    protected override void OnDestroyed()
    {
        ReleaseReferences();
        if (ReferenceEquals(Current, this))
            Current = null;
    }

    /// <summary>Limits the number of rivals to the slots on the grid and the available vehicle models.</summary>
    int Limit(int wanted, int places) =>
        Math.Clamp(wanted, 0, Math.Min(places, AvailableAiCars.Length) - 1);

    /// <summary>
    /// Frames between the creation of one rival and the next. Creating all of them in one frame would freeze the game. The
    /// screen is dark meanwhile, so that the player doesn't see them appear.
    /// </summary>
    const int FramesEach = 3;

    /// <summary>Most frames that creating a rival waits for its models to be read from a slow disk.</summary>
    const int Patience = 30;

    Routine? filling;

    /// <summary>Seconds that the last rival may take to stand on its wheels; after that nobody waits for it.</summary>
    const float Landing = 4;

    /// <summary>Game time until which rivals are awaited that don't stand on their wheels yet.</summary>
    double landsUntil;

    /// <summary>
    /// True while rivals are still being created or drop on to their wheels. The screen stays dark meanwhile, and the countdown
    /// waits: a rival created after "GO!" would never start.
    /// </summary>
    public bool IsFilling =>
        filling is { IsDone: false }
        || Clock.Time < landsUntil
            && cars.Exists(static car =>
                car.Living()?.Get<SimpleAICarController>() is { nonStart: true }
            );

    /// <summary>A seed for random numbers that differs from one moment to the next.</summary>
    static int Now => (int)Math.Round(Clock.Time * 1000, MidpointRounding.ToEven);

    /// <summary>Chooses a build for each slot but the player's, then creates the vehicles one after the other.</summary>
    /// <param name="seed">Seed of the random numbers from which the builds are chosen.</param>
    IEnumerator FillField(
        int seed,
        int amountCars,
        int level,
        bool derby,
        Action<VehiclePreset, int> add,
        Action? then = null
    )
    {
        // Wait for the next frame, because the one in which the mission starts has much other work to do.
        yield return null;
        ForgetBuilds(amountCars, level, derby);
        List<(VehiclePreset Build, int Slot)> field = [];
        for (int slot = 0; slot <= amountCars; slot++)
        {
            if (slot == randomPlayerPos)
                continue;
            yield return null;
            Chance.Game.Restart(seed + slot);
            field.Add((ChooseBuild(level, derby), slot));
        }
        foreach ((VehiclePreset build, int slot) in field)
        {
            for (int frame = 0; frame < Patience && !VehicleFactory.IsRead(build); frame++)
                yield return null;
            add(build, slot);
            for (int frame = 0; frame < FramesEach; frame++)
                yield return null;
        }
        landsUntil = Clock.Time + Landing;
        then?.Invoke();
    }

    /// <summary>
    /// Creates a rival's vehicle at the given start place, facing its first target. Its first frame hasn't run yet when this
    /// returns.
    /// </summary>
    SimpleAICarController? Spawn(VehiclePreset build, GameObject at, GameObject goal)
    {
        GameObject? car = VehicleSpawner.Current!.SpawnNewVehicleNoStrings(
            build,
            at.Position,
            Quaternion.Identity,
            true
        );
        if (car == null)
            return null;
        VehicleInfo vehicle = car!.Get<VehicleInfo>()!;
        vehicle.forcePosAfterSpawn = false;
        car.SetParent(Object, true);
        car.Tag = "AiCar";
        car.Position = at.Position;
        MobileCarController player = car.Get<MobileCarController>()!;
        bool tracks = player.tankSteer;
        GameObject.DestroyNow(player);
        SimpleAICarController driver = car.Add<SimpleAICarController>();
        driver.SteerByTracks(tracks);
        car.Get<CarDynamics>()!.SetController("ai");
        BoxCollider ahead = car.Add<BoxCollider>();
        ahead.IsTrigger = true;
        (ahead.Centre, ahead.Size) = (new Vector3(0, 1, 5), new Vector3(3, 1, 10));
        Face(car, goal);
        driver.Enter(this, goal);
        return driver;
    }

    /// <summary>Puts a vehicle down a little above the ground.</summary>
    void PutDown(GameObject car, Vector3 place)
    {
        if (
            Physics.RayCast(
                place + new Vector3(0, 40, 0),
                -Vector3.UnitY,
                100,
                GroundKinds.LayerMask,
                out Hit hit,
                car.Get<RigidBody>()
            )
        )
            place.Y = hit.Point.Y + 1;
        car.Position = place;
    }

    static void Face(GameObject car, GameObject goal)
    {
        car.LookAt(goal.Position);
        car.EulerAngles = new Vector3(0, car.EulerAngles.Y, 0);
    }

    /// <summary>
    /// Gives a rival random upgrade levels of engine, suspension and wheels, all close to <c>level</c>.
    /// </summary>
    static void SetLevels(SimpleAICarController driver, int level)
    {
        CarUpgrader upgrader = driver.Get<CarUpgrader>()!;
        Drivetrain d = driver.Get<Drivetrain>()!;
        driver.Get<Setup>()!.needToLoad = true;
        upgrader.aiEngineUpgradeLevel = Near(-1, 1);
        d.Engine.LimitRival(CarEngine.SpeedLimitOf(upgrader.aiEngineUpgradeLevel) - 5);
        upgrader.aiSuspensionUpgradeLevel = Near(-2, 2);
        upgrader.aiWheelUpgradeLevel = Near(-1, 2);

        int Near(int from, int to) => Math.Clamp(level + Chance.Game.Range(from, to), 0, 5);
    }

    static Color RandomColour(float alpha) =>
        Color
            .FromHsv(Chance.Game.Value, Chance.Game.Range(0f, 0.7f), Chance.Game.Range(0.1f, 0.9f))
            .WithAlpha(alpha);

    /// <summary>Lets all rivals go when the countdown is over.</summary>
    public void ForceStartCars()
    {
        raceManager.Living()?.Begin();
        foreach (GameObject? car in cars)
            car.Living()?.Get<SimpleAICarController>()?.StartDriving();
    }

    public void DestroyCars(bool unloadingScene)
    {
        StopRoutine(filling);
        if (raceManager != null && randomPlayerPos < raceManager!.allCars.Length)
            GameObject.Destroy(raceManager.allCars[randomPlayerPos]);
        for (int i = 0; i < cars.Count; i++)
        {
            if (cars[i] == null)
                continue;
            foreach (Wheel wheel in cars[i]!.Get<Axles>()!.allWheels)
                wheel.Health.UnBreak();
            bool isPlayer = activeMission is { Kind.HasWay: false } && i == randomPlayerPos;
            if (isPlayer)
            {
                // The dashboard and the saved build would show the old damage otherwise.
                cars[i]!.Get<CarDamage>()?.RefreshComponentDamage();
                continue;
            }
            VehicleSpawner.Current!.Forget(cars[i]!);
            GameObject.Destroy(cars[i]);
        }
        bool any = cars.Count > 0;
        cars.Clear();
        if (raceManager != null)
            raceManager!.waypoints.Living()?.OpenGates(false);
        GameObject.Destroy(raceManager);
        raceManager = null;
        if (any && !unloadingScene && IsActiveAndEnabled)
            StartRoutine(UnloaderWait());
    }

    static IEnumerator UnloaderWait()
    {
        yield return Wait.RealSeconds(0.1f);
        Resources.FreeUnused();
    }

    /// <summary>Keeps the player's vehicle fixed on its grid slot for a moment while the rivals are placed.</summary>
    static IEnumerator WaitForKinematic(RigidBody body)
    {
        yield return Wait.RealSeconds(0.25f);
        if (body == null)
            yield break;
        (body.Kinematic, body.Continuous) = (false, true);
    }
}
