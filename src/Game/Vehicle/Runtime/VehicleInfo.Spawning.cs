using System.Collections;

namespace Vostrane.Game;

public partial class VehicleInfo
{
    /// <summary>
    /// Seconds without a change to paint or parts after which a new vehicle counts as finished (waitTime), and the longest
    /// wait for that (maxWaitTime).
    /// </summary>
    const float waitTime = 0.25f;
    const float maxWaitTime = 3;

    /// <summary>Hidden position far below the level, for vehicles that are still being built.</summary>
    static readonly Vector3 parkingPlace = new(0, -5000, 0);

    /// <summary>Number of hidden positions, side by side, at which vehicles wait while they are being built.</summary>
    const int ParkingPlaces = 50;
    static int parked;
    int space;

    /// <summary>
    /// The vehicle's own hidden position. Pushed against each other, vehicles that are built at the same time would start
    /// tilted.
    /// </summary>
    internal Vector3 HiddenPlace =>
        parkingPlace + new Vector3(20 * (networkView!.creator % ParkingPlaces), 0, 20 * space);

    /// <summary>True while paint and parts are still being applied.</summary>
    public bool spawning { get; private set; }
    public bool painting;
    public Vector3 spawnPos;

    /// <summary>
    /// Whether the vehicle waits at the hidden position while it is being built, and is placed in the level at the end.
    /// </summary>
    public bool forcePosAfterSpawn = true;

    bool IsBusy =>
        painting
        || carUpgrader is { firstRefresh: true }
        || otherPlayersCar && smoother is not { IsGuided: true }
        || attachmentManager != null && attachmentManager!.spawning
        || WheelsAreBusy;

    public bool WheelsAreBusy =>
        Get<WheelManager>() is { } wheels
        && (wheels.instantiatingFrontWheels || wheels.instantiatingRearWheels);

    /// <summary>Keeps a new vehicle out of sight until it is finished, then puts it in its place.</summary>
    public void StartSpawnWaiter(Vector3 posToSet)
    {
        spawnPos = posToSet;
        space = parked++ % ParkingPlaces;
        StartRoutine(SpawnWaiter());
    }

    IEnumerator SpawnWaiter()
    {
        Log.Detail($"Starting spawn waiter on {Name}");
        double start = Clock.Time;
        spawning = true;
        try
        {
            if (forcePosAfterSpawn)
                Object.Position = HiddenPlace;
            while (IsBusy)
                yield return null;
            Log.Detail(
                $"Spawn waiter waited {Clock.Time - start} seconds for painting and attachments on {Name}"
            );
            start = Clock.Time;
            float quiet = 0;
            float total = 0;
            while (quiet < waitTime && total < maxWaitTime)
            {
                quiet = IsBusy ? 0 : quiet + Clock.Delta;
                total += Clock.Delta;
                yield return null;
            }
            Log.Detail(
                $"Spawn waiter waited {Clock.Time - start} seconds to finish spawning on {Name}"
            );
        }
        finally
        {
            if (Object != null)
                Release();
        }
    }

    void Release()
    {
        RigidBody body = myBody!;
        if (forcePosAfterSpawn)
        {
            Object.Position = spawnPos;
            ResetCameraToStartPosIfMine();
        }
        if (!animated && !painting)
            body.Kinematic = false;
        body.Velocity = body.AngularVelocity = Vector3.Zero;
        previousYVelo = 0;
        previousAngularVelo = Vector3.Zero;
        spawning = false;
        Moved();
        if (!NotMyCar())
            PlayerVehicle.Controls?.RefreshAvailableControlsWithWait();
    }

    /// <summary>
    /// In the menu, waits until the vehicle stands still on its wheels. Then it stores in the build how far the springs are
    /// compressed and how the vehicle is tilted.
    /// </summary>
    IEnumerator WaiterForRest()
    {
        while (myBody!.Kinematic || spawning || axles!.frontAxle.leftWheel == null)
            yield return Wait.RealSeconds(0.1f);
        while (velocityMagnitude > 0.1f)
            yield return Wait.RealSeconds(0.2f);
        RecordRestValues();
    }
}
