using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Two touching colliders, as seen from one of them. Valid only during the call that brings it.</summary>
public sealed class Contact
{
    internal ContactPoint[] points = new ContactPoint[16];
    internal int count = 0;

    public Collider Mine { get; internal set; } = null!;
    public Collider Other { get; internal set; } = null!;

    /// <summary>Null for things that never move.</summary>
    public RigidBody? OtherBody { get; internal set; }

    /// <summary>How fast the other came towards this one before they touched.</summary>
    public Vector3 RelativeVelocity { get; internal set; }

    /// <summary>Newton seconds that this one received in the step.</summary>
    public Vector3 Impulse { get; internal set; }

    public ReadOnlySpan<ContactPoint> Points => points.AsSpan(0, count);
}
