namespace Vostrane.Engine;

/// <summary>A solid or sensing shape. It belongs to the nearest body at or above its object; without one it never moves by itself.</summary>
public abstract class Collider : Component
{
    /// <summary>Senses what is inside it and stops nothing.</summary>
    public bool IsTrigger { get; set; }

    /// <summary>As a moving trigger, it is told about other triggers too.</summary>
    public bool SensesTriggers { get; set; }

    public PhysicsMaterial Material { get; set; } = PhysicsMaterial.Default;

    public RigidBody? Body => throw new NotImplementedException();

    /// <summary>The box along the world's axes that holds it.</summary>
    public Bounds Bounds => throw new NotImplementedException();
}
