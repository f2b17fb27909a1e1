using System.Numerics;

namespace Vostrane.Engine;

/// <summary>A sphere; the object's largest scale holds for it.</summary>
public sealed class SphereCollider : Collider
{
    public Vector3 Centre { get; set; }
    public float Radius { get; set; } = 0.5f;
}
