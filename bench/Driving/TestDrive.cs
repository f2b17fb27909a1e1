using System.Numerics;
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>One vehicle under a driver who is a program. Pedals and steering stay as they are set.</summary>
sealed class TestDrive(GameObject vehicle) : IDisposable
{
    public readonly RigidBody Body = vehicle.Get<RigidBody>()!;
    public readonly Drivetrain Drivetrain = vehicle.Get<Drivetrain>()!;
    public readonly Axles Axles = vehicle.Get<Axles>()!;
    public readonly MobileCarController Driver = vehicle.Get<MobileCarController>()!;

    public GameObject Vehicle => vehicle;

    /// <summary>Metres per second along the nose.</summary>
    public float Speed => Vector3.Dot(Body.Velocity, vehicle.Forward);

    public float Kmh => Speed * 3.6f;

    /// <summary>Degrees between the vehicle's up and the world's.</summary>
    public float Tilt => Angles.Between(vehicle.Up, Vector3.UnitY);

    public void Set(float throttle = 0, float brake = 0, float steer = 0, float handbrake = 0)
    {
        Driver.TouchThrottle(throttle);
        Driver.TouchBrake(brake);
        Driver.TouchSteering(steer);
        Driver.TouchHandbrake(handbrake);
    }

    /// <summary>Runs until a condition holds; the answer is the seconds it took, or NaN if it took too long.</summary>
    public float Until(Func<bool> done, float atMost, Action? each = null)
    {
        for (int frame = 0; frame < atMost / ProvingGround.Frame; frame++)
        {
            if (done())
                return frame * ProvingGround.Frame;
            each?.Invoke();
            Loop.RunFrame(ProvingGround.Frame);
        }
        return float.NaN;
    }

    public void Run(float seconds, Action? each = null) => Until(() => false, seconds, each);

    /// <summary>Steers back to a line that runs north.</summary>
    public float SteerAlong(float x) =>
        Math.Clamp(
            (x - Body.Position.X) * 0.05f - Angles.Difference(0, vehicle.EulerAngles.Y) * 0.03f,
            -1,
            1
        );

    /// <summary>Puts the vehicle into motion as if it had driven up to that speed.</summary>
    public void Launch(float kmh)
    {
        float speed = kmh / 3.6f;
        Body.Velocity = vehicle.Forward * speed;
        foreach (Wheel wheel in Axles.allWheels)
            wheel.Spin(speed / wheel.radius);
        Drivetrain.Differentials.TurnAt(speed / Axles.allWheels[0].radius, false);
        Drivetrain d = Drivetrain;
        int gear = d.Gearbox.first;
        while (
            gear < d.Gearbox.gearRatios.Length - 1
            && d.Differentials.differentialSpeed
                * d.Gearbox.gearRatios[gear]
                * d.Gearbox.finalDriveRatio
                * d.Engine.angularVelo2RPM
                > d.Engine.maxRPM * 0.75f
        )
            gear++;
        d.Gearbox.Engage(gear);
        d.Engine.TurnAt(
            d.Engine.rpm,
            d.Differentials.differentialSpeed
                * d.Gearbox.gearRatios[gear]
                * d.Gearbox.finalDriveRatio
        );
    }

    public void Dispose()
    {
        GameObject.Destroy(vehicle);
        Loop.RunFrame(ProvingGround.Frame);
    }
}
