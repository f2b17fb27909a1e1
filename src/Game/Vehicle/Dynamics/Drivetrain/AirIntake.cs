namespace Vostrane.Game;

/// <summary>
/// The engine's air intake. While it is under water, it lets less and less air through; back in the air, it recovers.
/// </summary>
public class AirIntake : Component
{
    /// <summary>How much air gets in: 1 when dry, 0.2 when flooded.</summary>
    public float efficiency { get; private set; } = 1;

    /// <summary>
    /// Reduces the engine's air supply a little, because the intake is under water. Called in each physics step in which it
    /// is.
    /// </summary>
    public void Flood() => efficiency -= 0.02f;

    int frames;

    /// <summary>Adds an air intake to an object, with a sensor that detects water.</summary>
    public static AirIntake Add(GameObject mouth)
    {
        SphereCollider sensor = mouth.Add<SphereCollider>();
        (sensor.Radius, sensor.IsTrigger, sensor.SensesTriggers) = (0.05f, true, true);
        return mouth.Add<AirIntake>();
    }

    protected override void OnCreated()
    {
        Object.Layer = Layers.AirIntake;
        Object.LocalScale = Vector3.Abs(Object.LocalScale);
    }

    protected override void OnPhysicsStep()
    {
        if (++frames < 5)
            return;
        frames = 0;
        if (efficiency < 1)
            efficiency += 0.05f;
        efficiency = Math.Clamp(efficiency, 0.2f, 1);
    }
}
