namespace Vostrane.Game;

/// <summary>Throws every body that enters its trigger into the air, with an explosion: a launch plate.</summary>
public sealed class RigidbodyThrower : Component, ITriggerEnter
{
    /// <summary>Speed in metres a second at which vehicles and other bodies are thrown, whatever their weight.</summary>
    [LevelValue]
    public float speed = 100;

    /// <summary>
    /// Seconds within which the same vehicle isn't thrown again, because each of its parts enters the trigger separately.
    /// </summary>
    const float Visit = 1;
    RigidBody? thrown;
    double thrownAt;

    public void OnTriggerEnter(Collider other)
    {
        if (other.Body is not { } body || body == null)
            return;
        if (body == thrown && Clock.Time - thrownAt < Visit)
            return;
        (thrown, thrownAt) = (body, Clock.Time);
        if (body.Get<VehicleInfo>() is { } vehicle && vehicle.drivetrain != null)
        {
            vehicle.drivetrain!.SetDirt(100);
            // Lifts the cap on the vehicle's speed, which would stop it from flying high.
            vehicle.ignoreCapper = true;
        }
        body.Velocity += Object.Up * speed;
        EngineEffects.Explode(new GameObject("Blast") { Position = Position });
    }
}
