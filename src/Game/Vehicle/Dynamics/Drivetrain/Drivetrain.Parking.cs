namespace Vostrane.Game;

/// <summary>Holds a parked vehicle still, on the ground or on another vehicle.</summary>
public partial class Drivetrain
{
    public bool canFreeze;
    public bool controllingFreeze;
    int canFreezeTimer;
    int cantFreezeTimer;
    public float auxInput;
    bool isVelocityLow;

    /// <summary>Seconds.</summary>
    float timeSinceLowVelocity;
    FixedJoint? rbJoint;

    /// <summary>The vehicle is carried by another one.</summary>
    public bool isSlavedToAnotherVehicle { get; set; }

    /// <summary>A drag strip holds the vehicle on its starting beam, and lets go of it.</summary>
    public bool isHeldOnBeam;

    void HandleSlaving()
    {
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
        float handbrake = carController!.handbrakeInput;
        // A carried vehicle stays where it is until its driver wants to drive off. In a room its carrier's player is asked.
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
        // A vehicle that is carried must be able to move off with its carrier.
        body!.Kinematic = ready && still && handbrake > 0.99f && !isOnVehicle && !IsAboutToBeHit();
        canFreezeTimer = handbrake < 0.88f || speed > 0.1f ? 0 : canFreezeTimer + 1;
        if (!isOnVehicle)
            return;
        if (
            ready
            && rbJoint == null
            && handbrake > 0.99f
            && (body.Velocity - contactBody!.Velocity).LengthSquared() < 0.2f
        )
        {
            TieTo(contactBody!);
            GiveToCarrier(contactBody!);
            contactBody.Get<Drivetrain>().Living()?.Carry(this);
        }
    }

    /// <summary>Steps between two looks around a parked vehicle; metres, metres a second and kilograms of what comes near it.</summary>
    const int LookPause = 5;
    const float NearVehicle = 14;
    const float SlowVehicle = 1.5f;
    const float LightVehicle = 200;
    int stepsToLook;
    bool isAboutToBeHit;

    /// <summary>
    /// Whether another vehicle comes up to this one. A parked vehicle that is held fast would be a wall to it.
    /// </summary>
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
    /// Lets a parked vehicle slide if a rope pulls hard enough, in newtons: locked tyres hold half the vehicle's
    /// weight.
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
            GameObject.Destroy(rbJoint);
        rbJoint = null;
        isSlavedToAnotherVehicle = false;
    }
}
