namespace Vostrane.Game;

/// <summary>
/// Plain car on simple wheels, without engine, gearbox or tyre model. On the proving ground it obeys the same keys as the
/// vehicle beside it, which shows what all of that is good for.
/// </summary>
[Order(10)]
public sealed class BasicCarController : Component
{
    const float MaxSteerAngle = 30;

    sealed record Wheel(WheelCollider Collider, bool Drives, bool Steers);

    /// <summary>Newton metres at each driven wheel, and of the brakes.</summary>
    [LevelValue]
    float torque = 1500;

    /// <summary>Newtons that hold a wheel's corner down while its spring is relaxed.</summary>
    [LevelValue]
    float antiRollForce = 5000;
    Wheel[] wheels = [];
    RigidBody rigid = null!;

    protected override void OnFirstFrame()
    {
        rigid = Get<RigidBody>()!;
        // Wheels of the plain car: the rear ones drive, the front ones steer.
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
