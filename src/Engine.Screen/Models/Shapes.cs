/*
 * Builds meshes by arithmetic: each method fills in positions, normals, texture coordinates and
 * one list of triangle corners, then has the bounds recalculated once the positions are set. The
 * methods don't call each other, and only boxes are kept for reuse. For positive sizes, the cross
 * product of a triangle's first two edges points to the same side as its normals; a change to the
 * corner order must keep this.
 */
using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Creates simple meshes in code.</summary>
public static class Shapes
{
    /// <summary>
    /// Keyed by the exact size and never emptied here, so a change to a returned box shows wherever
    /// that size is used.
    /// </summary>
    static readonly Dictionary<Vector3, Mesh> boxes = [];

    /// <summary>Creates a box around the origin; equal boxes share one mesh.</summary>
    public static Mesh Box(Vector3 size)
    {
        if (boxes.TryGetValue(size, out Mesh? known))
            return known;
        Vector3[] sides =
        [
            Vector3.UnitX,
            -Vector3.UnitX,
            Vector3.UnitY,
            -Vector3.UnitY,
            Vector3.UnitZ,
            -Vector3.UnitZ,
        ];
        // Each side gets four vertices of its own, 24 in all, because sides that meet at an edge
        // need different normals there.
        List<Vector3> positions = [];
        List<Vector3> normals = [];
        List<Vector2> coordinates = [];
        List<int> corners = [];
        foreach (Vector3 n in sides)
        {
            // Any axis not parallel to n will do; a parallel one would make the cross product zero
            // and the side collapse.
            Vector3 u = MathF.Abs(n.Y) > 0 ? Vector3.UnitX : Vector3.UnitY;
            Vector3 v = Vector3.Cross(n, u);
            int first = positions.Count;
            foreach ((float a, float b) in new[] { (-1f, -1f), (1f, -1f), (1f, 1f), (-1f, 1f) })
            {
                // For size (2, 4, 6), side +x and a = b = -1, this gives (1, -1, -1) / 2 * size =
                // (1, -2, -3).
                positions.Add((n + u * a + v * b) / 2 * size);
                normals.Add(n);
                coordinates.Add(new Vector2(a, b) / 2 + new Vector2(0.5f));
            }
            corners.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        }
        Mesh mesh = new()
        {
            Name = "Box",
            Positions = [.. positions],
            Normals = [.. normals],
            Coordinates = [.. coordinates],
            Parts =
            [
                [.. corners],
            ],
        };
        mesh.RecalculateBounds();
        return boxes[size] = mesh;
    }

    /// <summary>
    /// Creates a mesh as if turned on a lathe around the z axis. The outline consists of pairs of radius and z, from the
    /// middle of the front to the back.
    /// </summary>
    public static Mesh Turned(params ReadOnlySpan<(float Radius, float Z)> outline)
    {
        const int around = 14;
        int rings = outline.Length;
        Mesh mesh = new()
        {
            Name = "Turned",
            Positions = new Vector3[rings * (around + 1)],
            Normals = new Vector3[rings * (around + 1)],
            Coordinates = new Vector2[rings * (around + 1)],
        };
        List<int> corners = [];
        for (int ring = 0; ring < rings; ring++)
        {
            (float r0, float z0) = outline[Math.Max(ring - 1, 0)];
            (float r1, float z1) = outline[Math.Min(ring + 1, rings - 1)];
            // The direction between the neighbouring points, turned by a right angle. From (1, 1)
            // to (1, -1) it gives (1, 0), straight out, so z must fall along the outside. Equal
            // neighbours, or an outline of one point, would give NaN.
            Vector2 outwards = Vector2.Normalize(new Vector2(z0 - z1, r1 - r0));
            for (int i = 0; i <= around; i++)
            {
                (float sin, float cos) = MathF.SinCos(i * MathF.Tau / around);
                // Each ring has 15 vertices for 14 steps: the first and last coincide, but their
                // texture coordinates are 0 and 1.
                int at = ring * (around + 1) + i;
                (float radius, float z) = outline[ring];
                mesh.Positions[at] = new Vector3(cos * radius, sin * radius, z);
                mesh.Normals[at] = new Vector3(cos * outwards.X, sin * outwards.X, outwards.Y);
                mesh.Coordinates[at] = new Vector2(i / (float)around, ring / (rings - 1f));
                if (ring == 0 || i == 0)
                    continue;
                // The same angle one ring earlier. For ring 1 and i = 1, at is 16 and before is 1,
                // so the triangles are 1, 0, 15 and 1, 15, 16.
                int before = at - around - 1;
                corners.AddRange([before, before - 1, at - 1, before, at - 1, at]);
            }
        }
        mesh.Parts =
        [
            [.. corners],
        ];
        mesh.RecalculateBounds();
        return mesh;
    }

    /// <summary>Creates a flat rectangle that faces along z. Its texture coordinates make an image appear upright.</summary>
    public static Mesh Sheet(float width, float height)
    {
        // Width 4 and height 2 give (2, 1), (2, -1), (-2, -1), (-2, 1). Taken as 0, 2, 1, they
        // face +z like the normals; 0, 1, 2 would face away.
        Vector3 corner = new(width / 2, height / 2, 0);
        Mesh mesh = new()
        {
            Name = "Sheet",
            Positions =
            [
                corner,
                corner with
                {
                    Y = -corner.Y,
                },
                -corner,
                corner with
                {
                    X = -corner.X,
                },
            ],
            Normals = [Vector3.UnitZ, Vector3.UnitZ, Vector3.UnitZ, Vector3.UnitZ],
            // Seen from the front, x runs to the left, so the texture is mirrored here.
            Coordinates = [new(0, 0), new(0, 1), new(1, 1), new(1, 0)],
            Parts =
            [
                [0, 2, 1, 0, 3, 2],
            ],
        };
        mesh.RecalculateBounds();
        return mesh;
    }
}
