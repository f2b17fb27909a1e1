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

    /// <summary>Metres between coupling and eye from which on the vehicle has been put somewhere else.</summary>
    const float TornApart = 0.6f;

    /// <summary>
    /// Force in newtons that throws the load off, and seconds for which it can't fall after the trailer was put down.
    /// </summary>
    const float Hold = 9000;
    const double Settling = 1.5;

    /// <summary>Speed in metres a second below which nothing shakes the load off, however the trailer jolts over a log.</summary>
    const float Careful = 5.5f;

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

    /// <summary>Factor on the force that the load bears.</summary>
    public float Firmness { get; set; } = 1;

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
        lashing.ConnectedBody = trailer.body;
        (trailer.lashing, trailer.isLoaded) = (lashing, true);
        trailer.MoveCamera(1);
        return trailer;
    }

    /// <summary>Puts the trailer and its load behind the vehicle.</summary>
    void Follow()
    {
        settledAt = Clock.Time + Settling;
        Quaternion turn = truck.Object.Rotation;
        Vector3 place = truck.Object.TransformPoint(coupling) - Vector3.Transform(eye, turn);
        Object.SetPose(place, turn);
        (body.Velocity, body.AngularVelocity) = (truck.Velocity, Vector3.Zero);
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
        if (lashing != null)
            lashing!.BreakForce =
                Object.Up.Y < Tipped ? 0
                : Clock.Time < settledAt || truck.Velocity.Length() < Careful
                    ? float.PositiveInfinity
                : Hold * Firmness;
        Vector3 gap = truck.Object.TransformPoint(coupling) - Object.TransformPoint(eye);
        if (gap.Length() > TornApart)
            Follow();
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
