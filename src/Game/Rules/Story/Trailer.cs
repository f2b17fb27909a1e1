namespace Vostrane.Game;

/// <summary>A loaded trailer behind the player's vehicle. It follows when that is put back on its wheels or on the road.</summary>
sealed class Trailer : Component
{
    const string Model = "Towables/Trailer";
    const string Load = "Props/LostEngine";

    /// <summary>The trailer's eye, and the middle of its load's lower side, in its own space.</summary>
    static readonly Vector3 eye = new(0, 0.46f, 3.16f);
    static readonly Vector3 deck = new(-0.25f, 1.16f, 0);
    const float LoadSize = 0.75f;

    /// <summary>Mass of the trailer in kilograms: a small truck has to pull it up a hill.</summary>
    const float Mass = 420;

    /// <summary>Metres by which the trailer is put higher or lower than the vehicle at most.</summary>
    const float Steepest = 1;

    /// <summary>Metres between coupling and eye from which on the vehicle has been put somewhere else.</summary>
    const float TornApart = 0.6f;

    /// <summary>Seconds after the trailer was put down, and after each slip of the load, in which it stands firm.</summary>
    const double Settling = 1.5;
    const double BetweenSlips = 2.5;

    /// <summary>
    /// Force in newtons on the load, as over a log, and acceleration sideways in metres a second squared, that let it slip.
    /// </summary>
    const float Hold = 1800;
    const float InBends = 7;

    /// <summary>
    /// Speeds in metres a second: at a careful one nothing shakes the load, however the trailer jolts over a log, and at a fast
    /// one it slips on any road.
    /// </summary>
    const float Careful = 10.5f;
    const float Fast = 25;

    /// <summary>
    /// Metres of each slip, metres a second with which the load slides, and how many slips it bears: with the next one it falls.
    /// </summary>
    const float Slip = 0.14f;
    const float Sliding = 0.3f;
    const int MostSlips = 3;

    /// <summary>Seconds over which the load feels an acceleration.</summary>
    const float Smoothing = 0.15f;

    /// <summary>
    /// Metres below the ground at which the trailer has sunk, and seconds for which it may hold a vehicle that is slower than so
    /// many metres a second at full throttle.
    /// </summary>
    const float Sunk = 0.35f;
    const float Patience = 4;
    const float Crawling = 0.5f;

    /// <summary>Upward part of the trailer's own upright axis below which the load slides off.</summary>
    const float Tipped = 0.5f;

    /// <summary>Metres by which the camera stays farther behind and higher, so that the load doesn't hide the road.</summary>
    const float Behind = 5.5f;
    const float Above = 1.6f;

    RigidBody truck = null!;
    RigidBody body = null!;
    GameObject load = null!;
    FixedJoint? lashing;
    Vector3 coupling;
    double settledAt;

    /// <summary>Factor on the number of slips that the load bears.</summary>
    public int Firmness { get; set; } = 1;

    /// <summary>How often the load has slipped, and how many metres it has slid to the left, where no barrel is in its way.</summary>
    int slips;
    float slid;

    /// <summary>The trailer's velocity a step ago, and the acceleration that its load feels.</summary>
    Vector3 lastVelocity;
    Vector3 felt;

    /// <summary>Whether the vehicle is being put somewhere, and seconds for which it has pulled in vain.</summary>
    bool isHeld;
    float stuck;

    /// <summary>Whether the load has been tied to the trailer, be it still there or not.</summary>
    bool isLoaded;

    public bool HasLostLoad => lashing == null;

    public static Trailer Hitch(RigidBody truck)
    {
        GameObject made = ModelTemplates
            .LoadOrStandIn(Model)
            .Copy(truck.Position, truck.Object.Rotation);
        Trailer trailer = made.Add<Trailer>();
        (trailer.truck, trailer.body) = (truck, made.Get<RigidBody>()!);
        trailer.body.Mass = Mass;
        trailer.coupling = truck.Object.InverseTransformPoint(
            (truck.Object.Find("HitchRear") ?? truck.Object).Position
        );
        trailer.load = ModelTemplates
            .LoadOrStandIn(Load)
            .Copy(truck.Position, truck.Object.Rotation);
        trailer.load.LocalScale = new Vector3(LoadSize);
        trailer.Follow();
        BallJoint hitch = made.Add<BallJoint>();
        (hitch.AnchorA, hitch.AnchorB) = (eye, trailer.coupling);
        hitch.ConnectedBody = truck;
        FixedJoint lashing = trailer.load.Add<FixedJoint>();
        (lashing.ConnectedBody, lashing.AnchorB) = (trailer.body, deck);
        (trailer.lashing, trailer.isLoaded) = (lashing, true);
        trailer.MoveCamera(1);
        return trailer;
    }

    /// <summary>Puts the trailer and its load behind the vehicle.</summary>
    void Follow()
    {
        settledAt = Clock.Time + Settling;
        Vector3 hook = truck.Object.TransformPoint(coupling);
        // The ground behind the vehicle may be higher or lower than its own.
        Vector3 axle = hook - eye.Z * Maths.Normal(truck.Object.Forward with { Y = 0 });
        axle.Y = Math.Clamp(Ground(axle) + eye.Y ?? hook.Y, hook.Y - Steepest, hook.Y + Steepest);
        Quaternion turn = Angles.LookRotation(hook - axle, Vector3.UnitY);
        Vector3 place = hook - Vector3.Transform(eye, turn);
        Object.SetPose(place, turn);
        (body.Velocity, body.AngularVelocity) = (truck.Velocity, Vector3.Zero);
        (stuck, felt, slid, slips) = (0, Vector3.Zero, 0, 0);
        if (isLoaded && HasLostLoad)
            return;
        load.SetPose(place + Vector3.Transform(deck, turn), turn);
        RigidBody loaded = load.Get<RigidBody>()!;
        (loaded.Velocity, loaded.AngularVelocity) = (truck.Velocity, Vector3.Zero);
    }

    protected override void OnPhysicsStep()
    {
        if (truck == null)
            return;
        if (HasTroubled())
            Follow();
        else if (lashing != null)
            WatchLoad();
        lastVelocity = body.Velocity;
    }

    /// <summary>
    /// Whether the trailer has to be put behind the vehicle again: that was put somewhere else or back on its wheels, or the
    /// trailer has sunk into the ground or holds the vehicle fast.
    /// </summary>
    bool HasTroubled()
    {
        bool wasHeld = isHeld;
        isHeld = truck.Kinematic;
        Vector3 gap = truck.Object.TransformPoint(coupling) - Object.TransformPoint(eye);
        if (gap.Length() > TornApart)
            return true;
        if (isHeld)
            return false;
        if (wasHeld || Object.Position.Y < Ground(Object.Position) - Sunk)
            return true;
        bool pulls = truck.Get<Drivetrain>() is { throttle: > 0.5f };
        stuck = pulls && truck.Velocity.Length() < Crawling ? stuck + Clock.FixedStep : 0;
        return stuck > Patience;
    }

    static float? Ground(Vector3 place) =>
        LevelInfo.Current.Living()?.File.HeightAt(place.X, place.Z);

    /// <summary>
    /// Lets the load slide a little, with a creak and a word of warning, each time that the trailer is driven roughly. In the end it
    /// falls.
    /// </summary>
    void WatchLoad()
    {
        Vector3 jolt = (body.Velocity - lastVelocity) / Clock.FixedStep;
        felt = Vector3.Lerp(felt, jolt, Clock.FixedStep / Smoothing);
        float aside = Vector3.Dot(felt, Object.Right);
        slid = Maths.MoveTowards(slid, slips * Slip / Firmness, Sliding * Clock.FixedStep);
        lashing!.AnchorB = deck - slid * Vector3.UnitX;
        if (Object.Up.Y < Tipped)
        {
            LetGo();
            return;
        }
        float speed = truck.Velocity.Length();
        if (
            Clock.Time < settledAt
            || speed < Careful
            || speed < Fast && MathF.Abs(aside) < InBends && lashing!.Force < Hold
        )
            return;
        if (slips == MostSlips * Firmness)
        {
            LetGo();
            return;
        }
        slips++;
        settledAt = Clock.Time + BetweenSlips;
        AudioOneShotManager.PlayOneShot(
            AudioOneShotManager.Instance.Living()?.ropeStrain,
            Object,
            1,
            0.6f
        );
        Notices.Current?.TellInPassing(
            Labels.T(slips < MostSlips * Firmness ? "TrailerCreaks" : "TrailerEdge")
        );
    }

    void LetGo()
    {
        RigidBody loaded = load.Get<RigidBody>()!;
        GameObject.DestroyNow(lashing);
        lashing = null;
        loaded.Velocity = truck.Velocity + 2.5f * -Object.Right + 2 * Vector3.UnitY;
    }

    /// <summary>Moves the camera back for the trailer (1), or forwards to its usual place (-1).</summary>
    void MoveCamera(int way)
    {
        if (truck == null || truck.Get<CarDynamics>() is not { } vehicle)
            return;
        vehicle.PlaceCamera(
            vehicle.camDistance + way * Behind,
            vehicle.camHeight + way * Above,
            vehicle.camPitch
        );
        if (PlayerVehicle.Object == truck.Object)
            PlayerVehicle.Views?.Follow(truck.Object);
    }

    public void Remove()
    {
        MoveCamera(-1);
        GameObject.Destroy(load);
        GameObject.Destroy(Object);
    }
}
