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
                    Vector3 a = mesh.Positions[part[i]];
                    Vector3 ab = mesh.Positions[part[i + 1]] - a;
                    Vector3 ac = mesh.Positions[part[i + 2]] - a;
                    Vector3 across = Vector3.Cross(along, ac);
                    float size = Vector3.Dot(ab, across);
                    if (MathF.Abs(size) < 1e-9f)
                        continue;
                    Vector3 off = start - a;
                    float u = Vector3.Dot(off, across) / size;
                    Vector3 over = Vector3.Cross(off, ab);
                    float v = Vector3.Dot(along, over) / size;
                    float far = Vector3.Dot(ac, over) / size;
                    if (
                        u >= 0
                        && v >= 0
                        && u + v <= 1
                        && far > 0
                        && far < nearest
                        && Vector3.Dot(mesh.Normals[part[i]], along) < 0
                    )
                        nearest = far;
                }
        }
        point = from + way * nearest;
        return nearest < float.MaxValue;
    }
}
