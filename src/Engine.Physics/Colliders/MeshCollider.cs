using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Triangles that never move, solid from their front.</summary>
public sealed class MeshCollider : Collider
{
    /// <summary>Takes the triangles of a mesh, all parts of it.</summary>
    public Mesh? Mesh { get; set; }

    /// <summary>Used if there is no mesh.</summary>
    public Vector3[] Vertices { get; set; } = [];

    /// <summary>Three corners for each triangle.</summary>
    public int[] Indices { get; set; } = [];
}
