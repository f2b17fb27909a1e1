namespace Vostrane.Game;

/// <summary>An object that adds its weight to a vehicle.</summary>
public class MassAffector : Component, IMassAffector
{
    /// <summary>Mass in kilograms.</summary>
    [LevelValue]
    float mass = 100;
    float massMult = 1;
    bool flaggedForDestruction;

    /// <summary>Sets the mass in kilograms.</summary>
    public void Weigh(float kilograms) => mass = kilograms;

    /// <summary>Sets the fraction of the mass that weighs on the vehicle, 0 to 1.</summary>
    public void Count(float share) => massMult = share;

    public float GetMass() => mass * massMult;

    public Vector3 GetWorldCenterOfMass() => Position;

    public GameObject? GetTransform() => flaggedForDestruction ? null : Object;

    protected override void OnDestroyed() => flaggedForDestruction = true;
}
