using Jitter2.Collision;
using Jitter2.Collision.Shapes;

namespace Vostrane.Engine;

/// <summary>
/// Called by the physics library for every two objects whose bounding boxes overlap. Creates their contacts, part by part.
/// </summary>
sealed class PairFilter : IBroadPhaseFilter
{
    public bool Filter(IDynamicTreeProxy a, IDynamicTreeProxy b)
    {
        if (a is TerrainProxy ground)
            Simulation.Touch(ground.Owner, b);
        else if (b is TerrainProxy other)
            Simulation.Touch(other.Owner, a);
        else
            Simulation.Collide((RigidBodyShape)a, (RigidBodyShape)b);
        // Always false, so that the library doesn't test the pair itself: it knows only one shape for each body.
        return false;
    }
}
