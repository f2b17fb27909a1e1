namespace Vostrane.Game;

/// <summary>A wing that presses the body down and slows it; both forces grow with the square of the speed.</summary>
public class Wing : Component
{
    [LevelValue]
    public float dragCoefficient = 0.05f;

    [LevelValue]
    public int angleOfAttack = 1;

    /// <summary>Area in square metres.</summary>
    [LevelValue]
    public float area = 1;
    float downForce;
    float dragForce;
    public RigidBody? body;
    CarDynamics cardynamics = null!;

    protected override void OnFirstFrame()
    {
        body = GetInParents<RigidBody>(true);
        cardynamics = GetInParents<CarDynamics>(true)!;
    }

    protected override void OnPhysicsStep()
    {
        if (body == null)
            return;
        Vector3 speed = body!.Velocity;
        float squared = speed.X * speed.X + speed.Z * speed.Z;
        if (squared <= 0.1f)
            return;
        dragForce = 0.5f * cardynamics.airDensity * dragCoefficient * area * squared;
        downForce = dragForce * angleOfAttack;
        body.AddForceAt(-downForce * Object.Up - dragForce * Object.Forward, Position);
    }
}
