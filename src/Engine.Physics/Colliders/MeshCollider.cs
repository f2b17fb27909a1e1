using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

/// <summary>Static triangles, solid from their front. On a body or as a trigger it is the convex hull of its points instead.</summary>
public sealed class MeshCollider : Collider
{
    /// <summary>Corners of a convex hull; more would only take time.</summary>
    const int MostHullPoints = 60;

    Mesh? mesh;
    Vector3[] vertices = [];
    int[] indices = [];

    /// <summary>Takes the triangles of a mesh, all parts of it.</summary>
    public Mesh? Mesh
    {
        get => mesh;
        set
        {
            mesh = value;
            FormChanged();
        }
    }

    /// <summary>Used if there is no mesh.</summary>
    public Vector3[] Vertices
    {
        get => vertices;
        set
        {
            vertices = value;
            FormChanged();
        }
    }

    /// <summary>Three corners for each triangle.</summary>
    public int[] Indices
    {
        get => indices;
        set
        {
            indices = value;
            FormChanged();
        }
    }

    Vector3[] Corners => mesh?.Positions ?? vertices;

    private protected override Bounds LocalBounds => HullCollider.BoundsOf(Corners);

    private protected override (RigidBodyShape, Vector3, Quaternion)? MakeShape(Vector3 scale) =>
        HullCollider.Make(HullPoints.Of(Corners, MostHullPoints), scale, Stands);

    private protected override void PlaceShape(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        if (body is not null || IsTrigger)
        {
            base.PlaceShape(position, rotation, scale);
            return;
        }
        Vector3[] corners = Corners;
        List<JTriangle> triangles = [];
        bool mirrored = scale.X * scale.Y * scale.Z < 0;
        foreach (int[] run in mesh?.Parts ?? [indices])
            for (int i = 0; i + 2 < run.Length; i += 3)
            {
                JVector a = corners[run[i]] * scale;
                JVector b = corners[run[i + 1]] * scale;
                JVector c = corners[run[i + 2]] * scale;
                triangles.Add(mirrored ? new JTriangle(a, c, b) : new JTriangle(a, b, c));
            }
        if (triangles.Count == 0)
            return;
        TriangleMesh made = new(triangles, true);
        RigidBodyShape[] shapes = new RigidBodyShape[made.Indices.Length];
        for (int i = 0; i < shapes.Length; i++)
            shapes[i] = new MeshTriangle(this, made, i);
        ground = NewGround(position, rotation);
        ground.AddShapes(shapes, MassInertiaUpdateMode.Preserve);
        Simulation.SolidsChanged();
    }
}
