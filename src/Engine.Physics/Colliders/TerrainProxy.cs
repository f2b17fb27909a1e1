using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

/// <summary>Stands for a whole terrain among the shapes, so that what comes near is noticed.</summary>
sealed class TerrainProxy(TerrainCollider owner) : IDynamicTreeProxy
{
    public TerrainCollider Owner { get; } = owner;
    public int SetIndex { get; set; } = -1;
    public int NodePtr { get; set; }
    public JVector Velocity => JVector.Zero;
    public JBoundingBox WorldBoundingBox { get; set; }
}
