using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

/// <summary>
/// A collider made of triangles that never move, solid from their front side. On a body or as a trigger, the convex hull of
/// the points is used instead.
/// </summary>
public sealed class MeshCollider : Collider
{
    /// <summary>Limit for the corners of a convex hull; more would cost time without any benefit.</summary>
    const int MostHullPoints = 60;

    Mesh? mesh;
    Vector3[] vertices = [];
    int[] indices = [];

    /// <summary>The mesh whose triangles are used, with all of its parts.</summary>
    public Mesh? Mesh
    {
        get => mesh;
        set
        {
            mesh = value;
            FormChanged();
        }
    }

    /// <summary>Corners of the triangles, used if there is no mesh.</summary>
    public Vector3[] Vertices
    {
        get => vertices;
        set
        {
            vertices = value;
            FormChanged();
        }
    }

    /// <summary>Indices of the triangles' corners, three for each.</summary>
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
