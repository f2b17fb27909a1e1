using System.Numerics;

namespace Vostrane.Engine;

/// <summary>A contact of two colliders, as seen from one of them. Only valid during the call that receives it.</summary>
public sealed class Contact
{
    ContactPoint[] points = new ContactPoint[8];
    int count;

    public Collider Mine { get; private set; } = null!;
    public Collider Other { get; private set; } = null!;

    /// <summary>The other collider's body; null for objects that never move.</summary>
    public RigidBody? OtherBody { get; private set; }

    /// <summary>Velocity of the other collider relative to this one, before they touched.</summary>
    public Vector3 RelativeVelocity { get; private set; }

    /// <summary>The impulse on this collider during the step, in newton seconds.</summary>
    public Vector3 Impulse { get; private set; }

    public ReadOnlySpan<ContactPoint> Points => points.AsSpan(0, count);

    internal void See(TouchingPair pair, bool fromB)
    {
        (Mine, Other) = fromB ? (pair.B, pair.A) : (pair.A, pair.B);
        OtherBody = Other.body;
        RelativeVelocity = fromB ? -pair.Velocity : pair.Velocity;
        Impulse = fromB ? pair.Impulse : -pair.Impulse;
        count = pair.Count;
        if (points.Length < count)
            points = new ContactPoint[pair.Points.Length];
        for (int i = 0; i < count; i++)
        {
            ContactPoint p = pair.Points[i];
            points[i] = fromB ? p : p with { Normal = -p.Normal };
        }
    }
}
