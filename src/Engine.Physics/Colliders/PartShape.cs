using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

/// <summary>A convex collider at its place on a body.</summary>
sealed class PartShape(Collider owner, RigidBodyShape shape, JVector position, JMatrix rotation)
    : TransformedShape(shape, position, rotation),
        IOwned
{
    public Collider Owner { get; } = owner;
}
