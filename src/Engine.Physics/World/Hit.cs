using System.Numerics;

namespace Vostrane.Engine;

/// <summary>What a cast met. The normal points out of the thing that was hit.</summary>
public struct Hit
{
    public Vector3 Point;
    public Vector3 Normal;
    public float Distance;
    public Collider Collider;

    /// <summary>Null for things that never move.</summary>
    public RigidBody? Body;
}
