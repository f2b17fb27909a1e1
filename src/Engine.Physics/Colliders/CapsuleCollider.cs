using System.Numerics;

namespace Vostrane.Engine;

/// <summary>A rod with round ends.</summary>
public sealed class CapsuleCollider : Collider
{
    public Vector3 Centre { get; set; }
    public float Radius { get; set; } = 0.5f;

    /// <summary>From end to end, the round parts with it.</summary>
    public float Height { get; set; } = 2;

    /// <summary>The own axis it runs along: 0 is x, 1 is y, 2 is z.</summary>
    public int Axis { get; set; } = 1;
}
