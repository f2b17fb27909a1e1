namespace Vostrane.Game;

/// <summary>Movement and visibility of the vehicle.</summary>
public partial class VehicleInfo
{
    const int CapperPause = 50;

    // Whether the camera may see the vehicle: it is near and not behind the camera. Always true for the player's own.
    public bool visible { get; private set; } = true;

    /// <summary>
    /// Angle in degrees that tells whether the camera looks towards the vehicle: 180 if it looks straight at it, 90 if the
    /// vehicle is beside the camera, 0 if it is right behind it.
    /// </summary>
    float camAngle;

    /// <summary>Distance in metres to the camera.</summary>
    public float camDistance { get; private set; }
    Vector3 CamToTransform;
    int framesSinceVisCheck;

    /// <summary>Vector from this vehicle to the player's own in multiplayer, and its length, in metres.</summary>
    Vector3 toMainPlayer;
    float mainPlayerDistance;

    /// <summary>Speed of the vehicle in metres per second.</summary>
    public float velocityMagnitude { get; private set; }
    public float previousYVelo;
    public Vector3 previousAngularVelo;

    /// <summary>
    /// True just after the vehicle was moved elsewhere or thrown. For a moment, sudden changes of its speed and spin are not
    /// limited.
    /// </summary>
    public bool ignoreCapper;
    int ignoreCapperFrames;
    bool airTime;
    double airTimeEndTime = -10;

    // Low colliders, which are switched off at speed and in jumps, as they would catch on the ground.
    public Collider[] FrontCollidersToDisableAtSpeed = [];
    public Collider[] RearCollidersToDisableAtSpeed = [];

    // Each vehicle starts to count frames at a random number, so that not all vehicles check their visibility in the same
    // frame.
    void StartVisibility() => framesSinceVisCheck = Chance.Effects.Range(0, 10);

    protected override void OnFrame()
    {
        if (myBody == null || axles == null)
            return;
        if (NotMyCar())
            CheckSight();
        else
            FollowOwn();
        framesSinceVisCheck++;
        bool inMenu = GameStateManager.isMenu;
        if (!inMenu)
            CountAirTime();
        bool flying = IsFastOrFlying();
        Switch(FrontCollidersToDisableAtSpeed, axles!.frontAxle);
        Switch(RearCollidersToDisableAtSpeed, axles.rearAxle);

        void Switch(Collider[] low, Axle axle)
        {
            if (axle.Spec.suspensionTravel >= 0.26f && inMenu)
                return;
            bool on = axle.Spec.suspensionTravel >= 0.26f && !flying;
            foreach (Collider collider in low)
                if (collider != null)
                    collider.Enabled = on;
        }
    }

    void FollowOwn()
    {
        (visible, camAngle) = (true, 180);
        if (framesSinceVisCheck % 3 == 0 && Camera.Main is { } camera)
        {
            camDistance = Vector3.Distance(camera.Position, Position);
        }
        // Fast bodies need continuous collision detection, or they would pass through thin objects.
        myBody!.Continuous = velocityMagnitude > 5;
        if (animated)
            myBody.Kinematic = true;
    }

    /// <summary>
    /// Checks whether the vehicle is visible. The work is spread over several frames, to save time with many vehicles.
    /// </summary>
    void CheckSight()
    {
        if (Camera.Main is not { } camera)
            return;
        VehicleInfo? player =
            aiCar || !Membership.InRoom
                ? null
                : MultiplayerManager.instance.registeredSender.Living();
        switch (framesSinceVisCheck)
        {
            case 10:
                CamToTransform = camera.Position - Position;
                if (player != null)
                    toMainPlayer = player!.Position - Position;
                break;
            case 12:
                camDistance = CamToTransform.Length();
                mainPlayerDistance = toMainPlayer.Length();
                break;
            case 14:
                camAngle = Angles.Between(camera.Object.Forward, CamToTransform);
                break;
            case >= 16:
                visible = camDistance < 100 && camAngle > 80;
                // A vehicle that is still being built waits at a hidden place far below the level. If it were made movable
                // there, it would fall.
                if (player != null && !spawning)
                    KeepMovable();
                framesSinceVisCheck = 0;
                break;
        }
    }

    /// <summary>Keeps another player's vehicle movable while it is near, because players push and pull each other.</summary>
    void KeepMovable()
    {
        winchedOrWinching |= mainPlayerDistance < 20;
        myBody!.Kinematic = myBody.Continuous = false;
        drivetrain!.AllowParking(true);
    }

    void CountAirTime()
    {
        bool onGround = carDynamics!.AnyWheelOnGround();
        if (airTime == !onGround)
            return;
        airTime = !onGround;
        if (!airTime)
            airTimeEndTime = Clock.Time;
    }

    bool IsFastOrFlying() =>
        MathF.Abs(Vector3.Dot(myBody!.Velocity, Object.Forward)) >= 13
        || MathF.Abs(myBody.Velocity.Y) >= 3
        || airTime
        || Clock.Time < airTimeEndTime + 2;

    protected override void OnPhysicsStep()
    {
        if (myBody == null)
            return;
        if (!aiCar && !GameStateManager.isMenu)
            Ropes.ProcessWinching();
        velocityMagnitude = myBody!.Velocity.Length();
        if (ignoreCapper)
        {
            if (++ignoreCapperFrames >= CapperPause)
                (ignoreCapper, ignoreCapperFrames) = (false, 0);
        }
        else if (!spawning)
        {
            CapVerticalVelo();
            CapAngularVelo();
        }
        previousYVelo = myBody.Velocity.Y;
        previousAngularVelo = myBody.AngularVelocity;
    }

    // Greatest gain of upward speed (metres a second) and of spin (radians a second) in one physics step.
    const float MaxYVeloGain = 7;
    const float MaxAngularVeloGain = 0.27f;

    /// <summary>
    /// Limits the upward speed: rough ground can throw a vehicle up in a single step, which never happens to a real
    /// one.
    /// </summary>
    public void CapVerticalVelo()
    {
        Vector3 v = myBody!.Velocity;
        if (v.Y <= 0.35f * MaxYVeloGain || v.Y - previousYVelo <= MaxYVeloGain)
            return;
        Log.Detail($"Capped velo from {v.Y} to {previousYVelo}");
        myBody.Velocity = new Vector3(0.95f * v.X, previousYVelo, 0.95f * v.Z);
    }

    public void CapAngularVelo()
    {
        Vector3 spin = myBody!.AngularVelocity;
        Vector3 gain = spin - previousAngularVelo;
        const float most = MaxAngularVeloGain;
        // Only a growing spin is limited. Rough ground may stop a turning vehicle in a single step; if it kept turning, it
        // would land on its roof.
        if (gain.Length() <= most || spin.Length() <= MathF.Max(most, previousAngularVelo.Length()))
            return;
        if (spin.Length() > 3 * most)
        {
            Log.Detail($"Capped IGNORED angular velo from {spin} to {previousAngularVelo}");
            myBody.AngularVelocity = previousAngularVelo;
            return;
        }
        myBody.AngularVelocity = previousAngularVelo + most * Maths.Normal(gain);
        Log.Detail($"Capped angular velo from {spin} to {myBody.AngularVelocity}");
    }

    void RecordRestValues()
    {
        if (vehiclePreset is not { } build || axles == null)
            return;
        build.NoteRest(
            1 - axles!.frontAxle.leftWheel!.newContavo.spring.compression,
            1 - axles.rearAxle.leftWheel!.newContavo.spring.compression,
            Object.LocalEulerAngles.X
        );
    }
}
