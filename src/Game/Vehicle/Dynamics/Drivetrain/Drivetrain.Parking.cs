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

    /// <summary>Carried by another vehicle.</summary>
    public bool isSlavedToAnotherVehicle { get; private set; }

    /// <summary>A drag strip holds it on its beam, and lets go of it.</summary>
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
        // Outside rooms nobody else lets go of a carried vehicle.
        if (isSlavedToAnotherVehicle && handbrake < 0.88f && !Membership.InRoom)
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
        body!.Kinematic = ready && still && handbrake > 0.99f && !isOnVehicle;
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

    void TieTo(RigidBody carrier)
    {
        rbJoint = Object.Add<FixedJoint>();
        rbJoint.ConnectedBody = carrier;
        rbJoint.BreakForce = rbJoint.BreakTorque = axles!.allWheels.Length * 500000;
        rbJoint.Broke += OnJointBreak;
        isSlavedToAnotherVehicle = true;
    }

    /// <summary>A rope pulls with so many newtons: locked tyres hold half the vehicle's weight, then they slide.</summary>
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
