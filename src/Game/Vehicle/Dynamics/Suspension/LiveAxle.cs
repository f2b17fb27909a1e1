namespace Vostrane.Game;

/// <summary>A solid axle between two wheels.</summary>
public partial class LiveAxle : Component, IMassAffector
{
    /// <summary>Kilograms.</summary>
    public float mass = 100;
    public bool flaggedForDestruction;

    public float GetMass() => mass;

    public Vector3 GetWorldCenterOfMass() => Position;

    public GameObject? GetTransform() => flaggedForDestruction ? null : Object;

    protected override void OnDestroyed() => flaggedForDestruction = true;
}
