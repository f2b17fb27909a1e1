using Jitter2.Collision.Shapes;

namespace Vostrane.Engine;

/// <summary>One triangle of a mesh collider.</summary>
sealed class MeshTriangle(Collider owner, TriangleMesh mesh, int index)
    : TriangleShape(mesh, index),
        IOwned
{
    public Collider Owner { get; } = owner;
}
