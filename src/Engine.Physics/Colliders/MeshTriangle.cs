using Jitter2.Collision.Shapes;

namespace Vostrane.Engine;

/// <summary>A triangle of a mesh collider.</summary>
sealed class MeshTriangle(Collider owner, TriangleMesh mesh, int index) : TriangleShape(mesh, index)
{
    Part? part;

    public Collider Owner { get; } = owner;

    /// <summary>
    /// The triangle as a part of the simulation. It is only made when something comes near, because most triangles are never
    /// touched.
    /// </summary>
    public Part Part =>
        part ??= new Part(Owner, this, default, System.Numerics.Quaternion.Identity);
}
