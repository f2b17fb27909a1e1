namespace Vostrane.Game;

/// <summary>An object that adds its weight to a vehicle.</summary>
public class MassAffector : Component, IMassAffector
{
    /// <summary>Mass in kilograms.</summary>
    [LevelValue]
    public float mass = 100;
    public float massMult = 1;
    bool flaggedForDestruction;

    public float GetMass() => mass * massMult;

    public Vector3 GetWorldCenterOfMass() => Position;

    public GameObject? GetTransform() => flaggedForDestruction ? null : Object;

    protected override void OnDestroyed() => flaggedForDestruction = true;
}
