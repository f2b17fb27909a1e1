using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Finds where a ray hits visible meshes. Colliders have simpler shapes, so they are less exact.</summary>
public static class MeshCast
{
    /// <summary>Finds the nearest point where a ray hits the front of a triangle.</summary>
    public static bool Hit(
        IReadOnlyList<MeshRenderer> renderers,
        Vector3 from,
        Vector3 way,
        out Vector3 point
    )
    {
        float nearest = float.MaxValue;
        foreach (MeshRenderer renderer in renderers)
        {
            if (
                renderer == null
                || !renderer.Visible
                || renderer.Mesh is not { } mesh
                || !Matrix4x4.Invert(renderer.Object.ToWorld, out Matrix4x4 toOwn)
            )
                continue;
            Vector3 start = Vector3.Transform(from, toOwn);
            Vector3 along = Vector3.TransformNormal(way, toOwn);
            foreach (int[] part in mesh.Parts)
                for (int i = 0; i + 2 < part.Length; i += 3)
                {
                    float far = Reach(
                        start,
                        along,
                        mesh.Positions[part[i]],
                        mesh.Positions[part[i + 1]],
                        mesh.Positions[part[i + 2]]
                    );
                    if (far < nearest && Vector3.Dot(mesh.Normals[part[i]], along) < 0)
                        nearest = far;
                }
        }
        point = from + way * nearest;
        return nearest < float.MaxValue;
    }

    /// <summary>
    /// How far a ray goes until it crosses a triangle, from whichever side, in lengths of <c>way</c>; infinity if it misses.
    /// </summary>
    public static float Reach(Vector3 from, Vector3 way, Vector3 a, Vector3 b, Vector3 c)
    {
        Vector3 ab = b - a;
        Vector3 ac = c - a;
        Vector3 across = Vector3.Cross(way, ac);
        float size = Vector3.Dot(ab, across);
        if (MathF.Abs(size) < 1e-9f)
            return float.PositiveInfinity;
        Vector3 off = from - a;
        float u = Vector3.Dot(off, across) / size;
        Vector3 over = Vector3.Cross(off, ab);
        float v = Vector3.Dot(way, over) / size;
        float far = Vector3.Dot(ac, over) / size;
        return u >= 0 && v >= 0 && u + v <= 1 && far > 0 ? far : float.PositiveInfinity;
    }
}
