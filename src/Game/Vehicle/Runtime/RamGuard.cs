namespace Vostrane.Game;

/// <summary>
/// Protects the player's vehicle in multiplayer from players who ram or block it. Outside of derby zones, it passes through
/// all other players' vehicles for a while if they have pushed it about too much, or if it can't get past them.
/// </summary>
[Order(63)]
public sealed class RamGuard : Component, IContactBegin, IContactStay
{
    /// <summary>
    /// Speed in metres a second that collisions may give the vehicle in quick succession. <see cref="Forgiven"/> is the part
    /// of it that is forgiven in each second.
    /// </summary>
    const float MostShoved = 12;
    const float Forgiven = 0.2f;

    /// <summary>Greatest speed in metres a second that the vehicle can gain by itself in a physics step.</summary>
    const float OwnGain = 0.25f;

    /// <summary>Greatest speed in radians a second at which others can make the vehicle turn.</summary>
    const float MostSpin = 2.5f;

    /// <summary>
    /// Seconds for which the vehicle presses against another one without getting anywhere, until it passes through.
    /// </summary>
    const float LongestBlocked = 4;

    /// <summary>Metres that a vehicle has to move in that time; otherwise it gets nowhere.</summary>
    const float Progress = 1;

    /// <summary>Seconds for which other players' vehicles can't touch this one after that.</summary>
    const float Peace = 15;

    VehicleInfo truck = null!;
    MobileCarController driver = null!;

    /// <summary>
    /// Whether anything movable touched the vehicle in the last physics step, and whether another vehicle stood in its way.
    /// </summary>
    bool isHit;
    bool isAtVehicle;
    float speedBefore;
    float spinBefore;
    float shoved;
    float blocked;

    /// <summary>Position at which another vehicle began to stand in the way.</summary>
    Vector3 blockedAt;
    double peaceUntil;

    /// <summary>Whether other players' vehicles pass through this one now.</summary>
    public bool HasEnough => Clock.Time < peaceUntil && !truck.inDerbyZone;

    /// <summary>
    /// The vehicle that has carried this one until now, and the seconds for which the driver has tried to get off its bed. It
    /// could move along below him, so that he gets nowhere; after <see cref="LongestBlocked"/> seconds he falls through it.
    /// </summary>
    VehicleInfo? carrier;
    float leaving;

    /// <summary>Metres from the carrier at which the vehicle has surely left it.</summary>
    const float Gone = 20;

    /// <summary>Notes that the vehicle isn't tied to its carrier any more.</summary>
    public void Leave(VehicleInfo? carrier) => (this.carrier, leaving) = (carrier, 0);

    void WatchLeaving(float gas)
    {
        if (
            carrier == null
            || truck.drivetrain is { isSlavedToAnotherVehicle: true }
            || Vector3.Distance(carrier!.Position, Position) > Gone
        )
            carrier = null;
        else if (
            gas > 0.3f
            && carrier.Size.IsAbove(Position)
            && (leaving += Clock.FixedStep) > LongestBlocked
        )
            (peaceUntil, carrier) = (Clock.Time + Peace, null);
    }

    protected override void OnCreated()
    {
        truck = Get<VehicleInfo>()!;
        driver = Get<MobileCarController>()!;
    }

    public void OnContactBegin(Contact collision) => OnContactStay(collision);

    public void OnContactStay(Contact collision)
    {
        if (collision.OtherBody == null)
            return;
        isHit = true;
        // A vehicle on whose bed this one stands isn't in its way. A trailer is, if another player moves it.
        isAtVehicle |= collision.OtherBody!.Get<VehicleInfo>() is { } other
            ? !other.Size.IsAbove(Position)
            : collision.OtherBody.Get<NetworkView>() is { viewId: > 0, IsMine: false };
    }

    protected override void OnPhysicsStep()
    {
        RigidBody body = truck.myBody!;
        float speed = body.Velocity.Length();
        float dt = Clock.FixedStep;
        (shoved, blocked) = (MathF.Max(shoved - Forgiven * dt, 0), MathF.Max(blocked - dt, 0));
        bool isFair =
            truck.inDerbyZone
            || truck.IsSettling
            || truck.spawning
            || truck.drivetrain is { isSlavedToAnotherVehicle: true };
        float spin = body.AngularVelocity.Length();
        // In reverse, an automatic gearbox swaps the pedals.
        float gas = driver.reverse ? driver.brakeInput : driver.throttleInput;
        WatchLeaving(gas);
        if (isHit && !isFair)
        {
            speed = Resist(body, speed);
            // A blow may turn the vehicle, but not over.
            float most = MathF.Max(spinBefore, MostSpin);
            if (isAtVehicle && spin > most)
                (body.AngularVelocity, spin) = (body.AngularVelocity * (most / spin), most);
            if (isAtVehicle && gas > 0.3f)
            {
                if (
                    Vector3.DistanceSquared(Position, blockedAt) > Progress * Progress
                    && !IsPushedAside(body.Velocity)
                )
                    (blockedAt, blocked) = (Position, 0);
                blocked += 2 * dt;
            }
        }
        if (shoved > MostShoved || blocked > LongestBlocked)
            (peaceUntil, shoved, blocked) = (Clock.Time + Peace, MostShoved / 2, 0);
        (speedBefore, spinBefore, isHit, isAtVehicle) = (speed, spin, false, false);
    }

    /// <summary>Whether the vehicle moves sideways or backwards, although its driver gives gas.</summary>
    bool IsPushedAside(Vector3 velocity)
    {
        float ahead = Vector3.Dot(velocity, truck.Object.Forward) * (driver.reverse ? -1 : 1);
        return velocity.Length() > 0.5f && ahead < 0.5f * velocity.Length();
    }

    /// <summary>Notes how much speed a collision has given the vehicle. If that was too much, takes it away again.</summary>
    float Resist(RigidBody body, float speed)
    {
        float most = speedBefore + OwnGain;
        if (speed <= most)
            return speed;
        shoved += speed - most;
        if (shoved <= MostShoved)
            return speed;
        body.Velocity *= most / speed;
        return most;
    }
}
