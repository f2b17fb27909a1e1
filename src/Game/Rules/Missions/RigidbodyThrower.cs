namespace Vostrane.Game;

/// <summary>A plate that hurls up whatever comes onto it.</summary>
public sealed class RigidbodyThrower : Component, ITriggerEnter
{
    /// <summary>Metres a second, whatever the thing weighs.</summary>
    [LevelValue]
    public float speed = 100;

    /// <summary>Destroys the thrower with the first vehicle that it throws.</summary>
    [LevelValue]
    public bool bursts;

    /// <summary>A vehicle comes in part by part, but is thrown once.</summary>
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
            // The vehicle's speed limits would hold it down.
            vehicle.ignoreCapper = true;
        }
        body.Velocity += Object.Up * speed;
        EngineEffects.Explode(new GameObject("Blast") { Position = Position });
        if (bursts)
            GameObject.Destroy(Object);
    }
}
