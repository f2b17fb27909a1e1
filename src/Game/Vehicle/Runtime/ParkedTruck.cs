namespace Vostrane.Game;

/// <summary>
/// Keeps the player's parked truck in its place in multiplayer: a collision pushes it a little, but a vehicle that keeps
/// pushing passes through it until the truck's driver accelerates again.
/// </summary>
[Order(62)]
public sealed class ParkedTruck : Component, IContactBegin, IContactStay
{
    /// <summary>Total distance in metres by which other vehicles can push a parked truck before it stands fast.</summary>
    const float MostPushed = 0.6f;

    /// <summary>Metres a second lost in each second by a truck that slides on locked tyres.</summary>
    const float Grip = 8;

    /// <summary>
    /// Greatest speed in metres a second at which another vehicle can hit a parked truck. A faster one passes through it,
    /// because it would push the truck too far in a single physics step.
    /// </summary>
    const float FastestBump = 25;

    /// <summary>
    /// Seconds that a truck must stand still before it counts as parked. After another vehicle has touched the parked truck,
    /// its sliding is limited for the same time.
    /// </summary>
    const float Rest = 1;

    /// <summary>Metres a second below which a truck stands still.</summary>
    const float Still = 0.1f;

    VehicleInfo truck = null!;
    CarController driver = null!;
    double movedAt;
    double touchedAt = double.NegativeInfinity;
    bool isParked;
    float pushed;

    /// <summary>
    /// True once other players' vehicles have pushed the truck as far as they can. From then on it doesn't move, and they
    /// pass through it.
    /// </summary>
    public bool HoldsFast => pushed >= MostPushed;

    /// <summary>Whether another player's vehicle passes through the truck instead of hitting it.</summary>
    public bool Evades(RigidBody other) =>
        HoldsFast || isParked && other.Velocity.LengthSquared() > FastestBump * FastestBump;

    protected override void OnCreated()
    {
        truck = Get<VehicleInfo>()!;
        driver = Get<CarController>()!;
    }

    public void OnContactBegin(Contact collision) => OnContactStay(collision);

    public void OnContactStay(Contact collision)
    {
        // A winch may pull the truck through loose things, and they don't slow it down. Other vehicles can't push it then
        // either.
        if (
            collision.OtherBody != null
            && (!truck.winchedOrWinching || collision.OtherBody!.Get<VehicleInfo>() is not null)
        )
            touchedAt = Clock.Time;
    }

    protected override void OnPhysicsStep()
    {
        RigidBody body = truck.myBody!;
        // A vehicle isn't parked while it is driven, fights in a derby or is carried, nor until it has settled after being put
        // back.
        if (
            driver.throttleInput > 0.01f
            || truck.IsSettling
            || truck is { spawning: true } or { inDerbyZone: true }
            || truck.drivetrain is { isSlavedToAnotherVehicle: true }
            || !truck.MySim()
        )
        {
            (isParked, pushed, movedAt) = (false, 0, Clock.Time);
            return;
        }
        Vector3 velocity = body.Velocity;
        float speed = velocity.Length();
        if (!isParked)
        {
            if (speed > Still)
                movedAt = Clock.Time;
            isParked = Clock.Time > movedAt + Rest;
        }
        if (!isParked || speed < Still || Clock.Time > touchedAt + Rest)
            return;
        pushed += speed * Clock.FixedStep;
        float most = MathF.Sqrt(2 * Grip * MathF.Max(MostPushed - pushed, 0));
        if (speed <= most)
            return;
        // Limits the speed at which the truck is pushed, but not the speed at which it falls.
        body.Velocity = (velocity * (most / speed)) with
        {
            Y = MathF.Min(velocity.Y, most),
        };
        body.AngularVelocity *= most / speed;
    }
}
