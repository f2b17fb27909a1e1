namespace Vostrane.Game;

/// <summary>Holds a parked vehicle still, on the ground or on another vehicle.</summary>
public partial class Drivetrain
{
    bool canFreeze;
    bool controllingFreeze;

    /// <summary>
    /// Sets whether the vehicle may be frozen in place while it is parked. A frozen vehicle can't roll or be pushed.
    /// </summary>
    public void AllowParking(bool allowed) => controllingFreeze = allowed;

    /// <summary>Wakes a parked vehicle, so that it can be pushed.</summary>
    public void Wake() => canFreeze = false;

    int canFreezeTimer;
    int cantFreezeTimer;
    public float auxInput;
    bool isVelocityLow;

    /// <summary>Seconds for which the vehicle has been standing.</summary>
    float timeSinceLowVelocity;
    FixedJoint? rbJoint;

    /// <summary>Whether the vehicle is carried by another one.</summary>
    public bool isSlavedToAnotherVehicle { get; private set; }

    /// <summary>Sets whether the vehicle counts as carried by another one, while a recorded drive is played back.</summary>
    public void ShowCarried(bool carried) => isSlavedToAnotherVehicle = carried;

    /// <summary>Whether a drag strip holds the vehicle at its start line.</summary>
    public bool isHeldOnBeam;

    void HandleSlaving()
    {
        if (Membership.InRoom)
            LeaveIfGivenBack();
        float speed = vehicleInfo!.velocityMagnitude;
        if (speed < 0.1f)
        {
            timeSinceLowVelocity = isVelocityLow ? timeSinceLowVelocity + Clock.FixedStep : 0;
            isVelocityLow = true;
        }
        else
            isVelocityLow = false;
        if (vehicleInfo.spawning || vehicleInfo.animated || vehicleInfo.painting || isHeldOnBeam)
            return;
        if (vehicleInfo.Parked.Living() is { HoldsFast: true } && AnyOnGround())
        {
            body!.Kinematic = true;
            return;
        }
        float handbrake = carController!.handbrakeInput;
        bool isPedalPressed = carController.throttleInput + carController.brakeInput > 0.1f;
        isDriven |= isPedalPressed;
        // A carried vehicle stays fixed until its driver wants to drive off. In a room, the carrying player's game has to be
        // asked first.
        if (
            isSlavedToAnotherVehicle
            && handbrake < 0.88f
            && carController.throttleInput > 0.1f
            && !Membership.InRoom
        )
            ReleaseFromCarrier();
        if (!canFreeze || !AllOnGround())
        {
            cantFreezeTimer++;
            body!.Kinematic = false;
            if (cantFreezeTimer > 10)
                (cantFreezeTimer, canFreeze) = (0, true);
            return;
        }
        bool ready = canFreezeTimer > 10 && MathF.Abs(auxInput) < 0.01f;
        bool still = speed < 0.1f && isVelocityLow && timeSinceLowVelocity > 1.5f;
        bool isOnVehicle = allOnRigidbody && contactBody != null && contactBody != body;
        if (still && !isOnVehicle)
        {
            if (Vector3.Distance(stoodAt, Position) < 0.1f)
                (restedAt, isDriven) = (Position, isPedalPressed);
            stoodAt = Position;
        }
        // Don't freeze a vehicle that stands on another one, because it must be able to move along.
        body!.Kinematic = ready && still && handbrake > 0.99f && !isOnVehicle && !IsAboutToBeHit();
        canFreezeTimer = handbrake < 0.88f || speed > 0.1f ? 0 : canFreezeTimer + 1;
        if (!isOnVehicle)
            return;
        if (
            ready
            && rbJoint == null
            && handbrake > 0.99f
            && (body.Velocity - contactBody!.Velocity).LengthSquared() < 0.2f
            && (!Membership.InRoom || HasDrivenOn(contactBody))
        )
        {
            TieTo(contactBody!);
            GiveToCarrier(contactBody!);
            contactBody.Get<Drivetrain>().Living()?.Carry(this);
        }
    }

    /// <summary>
    /// Position at which the vehicle last stood on the ground for more than a physics step. stoodAt is its position in the
    /// last such step: just after it was put elsewhere, its wheels still count as standing.
    /// </summary>
    Vector3 restedAt;
    Vector3 stoodAt;

    /// <summary>Whether the driver has pressed a pedal since the vehicle last stood on the ground.</summary>
    bool isDriven;

    /// <summary>
    /// Whether the player has driven this vehicle on to the carrier. In a room, somebody could also push his bed under a
    /// parked vehicle to take it away, pull it up by a winch, or park on a roof. A carrier that another player moves takes only
    /// one vehicle along.
    /// </summary>
    bool HasDrivenOn(RigidBody carrier) =>
        vehicleInfo!.MySim()
        && isDriven
        && Vector3.Distance(restedAt, Position) > 1
        && (
            carrier.Get<Drivetrain>() is { } other
                ? other.HasDeck && !other.CarriesOther(Object)
                : carrier.Get<NetworkView>() is null or { IsMine: true }
        );

    /// <summary>
    /// A parked vehicle is frozen, unless another one comes near. LookPause is the number of physics steps between two checks
    /// for such vehicles. Only those count that are nearer than NearVehicle metres, faster than SlowVehicle metres a second
    /// and heavier than LightVehicle kilograms.
    /// </summary>
    const int LookPause = 5;
    const float NearVehicle = 14;
    const float SlowVehicle = 1.5f;
    const float LightVehicle = 200;
    int stepsToLook;
    bool isAboutToBeHit;

    /// <summary>Whether another vehicle is approaching. A parked vehicle that is frozen would be like a wall to it.</summary>
    bool IsAboutToBeHit()
    {
        if (--stepsToLook > 0)
            return isAboutToBeHit;
        stepsToLook = LookPause;
        isAboutToBeHit = false;
        foreach (RigidBody other in RigidBody.Stirring)
            if (
                other != body
                && other.DetectCollisions
                && other.Mass > LightVehicle
                && Vector3.DistanceSquared(other.Position, Position) < NearVehicle * NearVehicle
                && Vector3.Dot(other.Velocity, Maths.Normal(Position - other.Position))
                    > SlowVehicle
            )
                isAboutToBeHit = true;
        return isAboutToBeHit;
    }

    void TieTo(RigidBody carrier)
    {
        rbJoint = Object.Add<FixedJoint>();
        rbJoint.ConnectedBody = carrier;
        rbJoint.BreakForce = rbJoint.BreakTorque = axles!.allWheels.Length * 500000;
        rbJoint.Broke += OnJointBreak;
        isSlavedToAnotherVehicle = true;
    }

    /// <summary>
    /// Releases a parked vehicle that a rope pulls, if the pull (in newtons) is at least half of the vehicle's weight. Its
    /// locked tyres can't hold more.
    /// </summary>
    public void GiveWay(float pull)
    {
        if (
            pull < 0.5f * 9.81f * body!.Mass
            || !controllingFreeze
            || isHeldOnBeam
            || vehicleInfo is { spawning: true } or { animated: true } or { painting: true }
        )
            return;
        canFreezeTimer = 0;
        body.Kinematic = false;
    }

    void ReleaseFromCarrier()
    {
        if (rbJoint != null)
        {
            vehicleInfo!.Guard.Living()?.Leave(rbJoint.ConnectedBody.Living()?.Get<VehicleInfo>());
            GameObject.Destroy(rbJoint);
            if (Membership.InRoom && View.creator == Membership.Me)
                StartRoutine(LeaveCarrierSafely());
        }
        rbJoint = null;
        isSlavedToAnotherVehicle = false;
    }
}
