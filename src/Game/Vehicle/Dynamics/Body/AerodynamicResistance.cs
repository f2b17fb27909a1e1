namespace Vostrane.Game;

/// <summary>Air resistance of the whole body.</summary>
public class AerodynamicResistance : Component
{
    /// <summary>Drag coefficient.</summary>
    public float Cx = 0.3f;

    /// <summary>Frontal area in square metres.</summary>
    public float Area = 1.858f;

    /// <summary>Air resistance in the last physics step, in newtons.</summary>
    float dragForce;
    RigidBody body = null!;
    CarDynamics cardynamics = null!;

    protected override void OnFirstFrame()
    {
        body = Get<RigidBody>()!;
        cardynamics = Get<CarDynamics>()!;
    }

    protected override void OnPhysicsStep()
    {
        Vector3 speed = body.Velocity;
        float squared = speed.LengthSquared();
        dragForce = squared > 0.001f ? 0.5f * Cx * Area * cardynamics.airDensity * squared : 0;
        if (dragForce > 0)
            body.AddForce(-dragForce * Maths.Normal(speed));
    }
}
