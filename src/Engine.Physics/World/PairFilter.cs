using Jitter2.Collision;
using Jitter2.Collision.Shapes;

namespace Vostrane.Engine;

/// <summary>Hears of each two things whose boxes touch, and has their contacts made part by part.</summary>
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
        // The library must not test any pair itself, as it knows only one shape for each body.
        return false;
    }
}
