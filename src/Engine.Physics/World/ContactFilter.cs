using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

/// <summary>Gives each contact the friction and bounce of its two materials and keeps an eye on it if somebody wants to hear of it.</summary>
sealed class ContactFilter : INarrowPhaseFilter
{
    /// <summary>Keeps things from catching on the inner edges of a mesh.</summary>
    readonly TriangleEdgeCollisionFilter edges = new();

    public bool Filter(
        RigidBodyShape a,
        RigidBodyShape b,
        ref JVector pointA,
        ref JVector pointB,
        ref JVector normal,
        ref float depth
    )
    {
        if (!edges.Filter(a, b, ref pointA, ref pointB, ref normal, ref depth))
            return false;
        Simulation.World.GetOrCreateArbiter(
            a.ShapeId,
            b.ShapeId,
            a.RigidBody,
            b.RigidBody,
            out Arbiter arbiter
        );
        Simulation.Touch(arbiter, ((IOwned)a).Owner, ((IOwned)b).Owner);
        return true;
    }
}
