using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

/// <summary>A terrain's entry in the broad phase, so that bodies near it are found.</summary>
sealed class TerrainProxy(TerrainCollider owner) : IDynamicTreeProxy
{
    public TerrainCollider Owner { get; } = owner;
    public int SetIndex { get; set; } = -1;
    public int NodePtr { get; set; }
    public JVector Velocity => JVector.Zero;
    public JBoundingBox WorldBoundingBox { get; set; }
}
