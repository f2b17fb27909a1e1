using Jitter2.Collision;

namespace Vostrane.Engine;

/// <summary>Decides which colliders may touch, and makes the contacts with terrain itself.</summary>
sealed class PairFilter : IBroadPhaseFilter
{
    public bool Filter(IDynamicTreeProxy a, IDynamicTreeProxy b)
    {
        if (a is TerrainProxy ground)
        {
            Simulation.Touch(ground.Owner, b);
            return false;
        }
        if (b is TerrainProxy)
        {
            Simulation.Touch(((TerrainProxy)b).Owner, a);
            return false;
        }
        return Simulation.Meet(((IOwned)a).Owner, ((IOwned)b).Owner);
    }
}
