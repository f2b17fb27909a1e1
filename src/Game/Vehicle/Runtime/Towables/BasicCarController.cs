namespace Vostrane.Game;

/// <summary>
/// Simple car without engine, gearbox or tyre model. On the proving ground it follows the same keys as the player's vehicle,
/// to show what the full simulation adds.
/// </summary>
[Order(10)]
public sealed class BasicCarController : Component
{
    const float MaxSteerAngle = 30;

    sealed record Wheel(WheelCollider Collider, bool Drives, bool Steers);

    /// <summary>Torque in newton metres: of the motor at each rear wheel, and of the handbrake at each front wheel.</summary>
    [LevelValue]
    float torque = 1500;

    /// <summary>
    /// Greatest force in newtons against body roll. It pulls the body down above each wheel, and is stronger the farther the
    /// wheel's spring is extended.
    /// </summary>
    [LevelValue]
    float antiRollForce = 5000;
    Wheel[] wheels = [];
    RigidBody rigid = null!;

    protected override void OnFirstFrame()
    {
        rigid = Get<RigidBody>()!;
        // The rear wheels drive, the front wheels steer.
        wheels =
        [
            .. Object
                .GetAllInChildren<WheelCollider>()
                .Select(w => new Wheel(
                    w,
                    w.Object.LocalPosition.Z < 0,
                    w.Object.LocalPosition.Z > 0
                )),
        ];
    }

    protected override void OnPhysicsStep()
    {
        float vertical = Keys.Throttle.Value - Keys.Brake.Value;
        float horizontal = Keys.SteerRight.Value - Keys.SteerLeft.Value;
        foreach ((WheelCollider wheel, bool drives, bool steers) in wheels)
        {
            if (drives)
                wheel.MotorTorque = torque * vertical;
            if (steers)
                wheel.SteerAngle = MaxSteerAngle * horizontal;
            if (!drives)
                wheel.BrakeTorque = torque * Keys.Handbrake.Value;
            if (wheel.GetGroundHit(out Hit hit))
                HoldDown(wheel, hit.Point);
        }
    }

    void HoldDown(WheelCollider wheel, Vector3 ground)
    {
        float height = wheel.Object.InverseTransformPoint(ground).Y;
        float travel = 1 - Maths.Clamp01((-height - wheel.Radius) / wheel.SuspensionDistance);
        rigid.AddForceAt(wheel.Object.Up * (-antiRollForce * (1 - travel)), wheel.Position);
    }
}
