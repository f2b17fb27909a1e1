using System.Numerics;

namespace Vostrane.Engine;

/// <summary>The result of a ray or sphere cast. The normal points out of the collider that was hit.</summary>
public struct Hit
{
    public Vector3 Point;
    public Vector3 Normal;
    public float Distance;
    public Collider Collider;

    /// <summary>The body that was hit; null for objects that never move.</summary>
    public RigidBody? Body;
}
