namespace Vostrane.Game;

/// <summary>
/// Towable object on wheels without a driver, such as a trailer. It sleeps while no vehicle is near. A winch can pull it, and
/// once it stands on the vehicle that pulled it up, it is carried along.
/// </summary>
public sealed partial class VehicleOptimization : Component, IObserved, IContactBegin
{
    /// <summary>
    /// Collision layer of objects on a winch rope. In multiplayer, it is also the layer of the first player's vehicle,
    /// because the players' layers begin with the same number.
    /// </summary>
    const int WinchedLayer = 20;

    /// <summary>Distance in metres within which a vehicle keeps the object awake.</summary>
    public float distanceThreshold = 150;

    /// <summary>Speed in metres a second below which the object's physics may be switched off.</summary>
    float velocityThreshold = 0.1f;

    /// <summary>
    /// Distance in metres within which a vehicle makes the object movable. Farther away it stands still until something
    /// touches it.
    /// </summary>
    const float Stirring = 25;

    // Number of frames between two checks of whether the object may sleep (updateInterval), and between two searches for the
    // level's vehicles (refreshVehicleInfoInterval).
    int updateInterval = 10;
    int refreshVehicleInfoInterval = 100;

    /// <summary>Main collider, the only one that stays on while the object sleeps.</summary>
    [LevelValue]
    public Collider? mainCollider;
    public NetworkView? networkView { get; private set; }
    public RigidBody? rb { get; private set; }
    WheelCollider[] wheelColliders = [];
    Collider[] colliders = [];
    BasicWheelControl[] wheelControl = [];
    List<VehicleInfo> vehicleInfos = [];

    /// <summary>True while the object sleeps.</summary>
    public bool isOptimized { get; private set; }
    int frameCounter;
    int refreshCounter;

    /// <summary>
    /// Number of consecutive checks at which the object stood still. Once it reaches Settled, the object may sleep even with
    /// a wheel in the air.
    /// </summary>
    int stillFor;
    const int Settled = 6;

    /// <summary>Whether the object's physics were on at the last check, because it moved or a vehicle was near.</summary>
    public bool awake { get; private set; }

    /// <summary>Winch that holds the object.</summary>
    public Winch? Wincher;
    public bool isWinched;

    /// <summary>Whether the winch that pulls the object is still there. Nobody else may take the object then.</summary>
    internal bool IsHeld => isWinched && Wincher != null;

    /// <summary>Whether the winch that pulls the object is on a player's own vehicle.</summary>
    internal bool IsHeldBy(int player) =>
        IsHeld && Wincher!.networkView.Living()?.creator == player;

    int defaultLayer;

    // Game time at which a winch was attached (winchStartTime), and the seconds since then (winchedTime).
    float winchStartTime;
    float winchedTime;

    /// <summary>
    /// Seconds after which the object is free again if the winch that is said to hold it doesn't exist, or doesn't any more.
    /// </summary>
    const float LongestWithoutWinch = 5;

    // allOnGround: whether all wheels stand on something. allOnRigidbody: whether all of them stand on movable bodies, such
    // as a vehicle's load bed.
    bool allOnRigidbody;
    bool allOnGround;
    bool setAllOnGround;

    protected override void OnFirstFrame()
    {
        rb = Get<RigidBody>();
        wheelColliders = [.. Object.GetAllInChildren<WheelCollider>(true)];
        colliders = [.. Object.GetAllInChildren<Collider>(true)];
        wheelControl = [.. Object.GetAllInChildren<BasicWheelControl>(true)];
        networkView = Get<NetworkView>();
        if (mainCollider == null)
            Log.Error($"Main collider not assigned!");
        defaultLayer = Object.Layer;
        RefreshVehicleInfoList();
    }

    void RefreshVehicleInfoList() => vehicleInfos = GameObject.FindAll<VehicleInfo>();

    bool IsWithinDistanceToAnyVehicleInfo(float distance)
    {
        foreach (VehicleInfo vehicle in vehicleInfos)
            if (
                vehicle != null
                && Vector3.DistanceSquared(vehicle.Position, Position) <= distance * distance
            )
                return true;
        return false;
    }

    protected override void OnFrame()
    {
        if (rb == null)
            return;
        CountWinchTime();
        setAllOnGround = false;
        if (++refreshCounter >= refreshVehicleInfoInterval)
        {
            refreshCounter = 0;
            RefreshVehicleInfoList();
        }
        if (++frameCounter < updateInterval)
            return;
        frameCounter = 0;
        float speed = rb!.Velocity.Length();
        if (IsWithinDistanceToAnyVehicleInfo(distanceThreshold) || speed >= velocityThreshold)
            Deoptimize();
        else
            Optimize();
        AllOnGround();
        DecideToRide(speed);
        awake = !isOptimized;
        foreach (WheelCollider wheel in wheelColliders)
            wheel.MotorTorque = awake ? 0.001f : 0;
        if (!awake)
            return;
        stillFor = speed < velocityThreshold ? stillFor + 1 : 0;
        if (
            stillFor == 0
            || isWinched
            || !allOnGround && stillFor < Settled
            || IsWithinDistanceToAnyVehicleInfo(Stirring)
        )
            rb.WakeUp();
        else
            rb.Sleep();
    }

    void CountWinchTime()
    {
        float now = (float)Clock.Time;
        if (!isWinched)
            winchStartTime = winchedTime = 0;
        else if (winchStartTime == 0)
            winchStartTime = now;
        else
            winchedTime = now - winchStartTime;
        if (winchedTime > LongestWithoutWinch && !IsHeld)
            DoGetUnwinched();
    }

    /// <summary>
    /// Whether all wheels stand on something, be it the ground or a body. Also updates allOnRigidbody: whether all of them
    /// stand on movable bodies, such as a vehicle.
    /// </summary>
    bool AllOnGround()
    {
        if (setAllOnGround)
            return allOnGround;
        setAllOnGround = allOnGround = allOnRigidbody = true;
        foreach (WheelCollider wheel in wheelColliders)
        {
            allOnGround = wheel.GetGroundHit(out Hit hit);
            allOnRigidbody &= allOnGround && hit.Body != null;
            if (!allOnGround)
                break;
        }
        return allOnGround;
    }

    void Optimize()
    {
        if (!isOptimized)
            Switch(false);
    }

    void Deoptimize()
    {
        if (isOptimized)
            Switch(true);
    }

    void Switch(bool on)
    {
        isOptimized = !on;
        rb!.Kinematic = !on;
        foreach (Collider collider in colliders)
            if (collider != null && collider != mainCollider)
                collider.Enabled = on;
        foreach (WheelCollider wheel in wheelColliders)
            wheel.Enabled = on;
        foreach (BasicWheelControl control in wheelControl)
            control.Enabled = on;
    }

    public void OnContactBegin(Contact contact)
    {
        if (rb != null)
            Deoptimize();
    }

    /// <summary>Sends no data of its own: the body's movement is sent by another component.</summary>
    public void Serialize(RoomStream stream) { }

    /// <summary>Attaches this object to the winch with the given network id; in single player, the id isn't used.</summary>
    public void GetWinched(int viewId)
    {
        if (Membership.InRoom && networkView != null)
            networkView!.Call(Calls.DoGetWinched, NetworkView.Targets.All, viewId);
        else
            DoGetWinched(-1);
    }

    [RemoteCall(Calls.DoGetWinched)]
    void DoGetWinched(int winchViewId)
    {
        Winch? winch = NetworkView.Find(winchViewId)?.Get<Winch>();
        // A player may only name winches of his own vehicle. Otherwise he could tie this object to somebody else's.
        if (
            NetworkView.IsCalledFromOutside
            && winch.Living()?.networkView.Living() is { } its
            && its.creator != NetworkView.Caller
        )
            return;
        isWinched = true;
        SetLayerAllChildren(Object, WinchedLayer);
        if (winch != null)
            Wincher = winch;
    }

    public void GetUnwinched()
    {
        if (!Membership.InRoom || networkView == null)
            DoGetUnwinched();
        else if (networkView!.IsMine)
            networkView.Call(Calls.DoGetUnwinched, NetworkView.Targets.All);
    }

    [RemoteCall(Calls.DoGetUnwinched)]
    void DoGetUnwinched()
    {
        Wincher = null;
        isWinched = isSlavedToAnotherVehicle = false;
        SetLayerAllChildren(Object, defaultLayer);
    }

    static void SetLayerAllChildren(GameObject root, int layer)
    {
        foreach (GameObject part in root.Tree(true))
            part.Layer = layer;
    }
}
