using System.Runtime.CompilerServices;

namespace Vostrane.Game;

/// <summary>
/// Creates the disc that a spinning rim blurs into. At each radius it has the average depth and brightness of the rim's
/// surface there.
/// </summary>
static class SpunRim
{
    const int Rings = 15;
    const int Side = 96;

    /// <summary>Brightness of the dark gaps behind the spokes, relative to the rim's metal.</summary>
    const float Gap = 0.15f;

    /// <summary>
    /// One square of a grid over the rim's outer face: the surface's position along the axle in metres (Z), how much light
    /// reaches it, 0 to 1 (Open), and its material slot (-1 for none).
    /// </summary>
    readonly record struct Square(float Z, float Open, int Slot);

    /// <summary>The disc's meshes for near and far, and the material slot that most of the rim uses.</summary>
    sealed record Dish(Mesh Near, Mesh Far, int Slot);

    static readonly ConditionalWeakTable<Mesh, Dish> known = [];

    /// <summary>Adds the blurred disc to a rim, scaled to zero until it is needed.</summary>
    public static MeshRenderer Add(RimReference rim)
    {
        MeshRenderer from = rim.RimRenderer!;
        Dish dish = known.GetValue(from.Mesh!, _ => Make(rim));
        GameObject holder = new("SpokesSpin", rim.Object)
        {
            Layer = from.Object.Layer,
            LocalScale = default,
        };
        MeshRenderer made = holder.Add<MeshRenderer>();
        (made.Mesh, made.MiddleMesh, made.FarMesh) = (dish.Near, dish.Far, dish.Far);
        made.Materials = [from.Materials[dish.Slot]];
        return made;
    }

    static Dish Make(RimReference rim)
    {
        Square[] squares = new Square[Side * Side];
        Array.Fill(squares, new Square(float.MinValue, Gap, -1));
        float outer = rim.RimRenderer!.LocalBounds.Max.X;
        foreach (MeshRenderer? part in (MeshRenderer?[])[rim.RimRenderer, rim.RimCenterRenderer])
            if (part != null && part!.Mesh is { } mesh)
                Look(mesh, outer, squares, !ReferenceEquals(part, rim.RimRenderer));
        int slot = squares
            .Where(static s => s.Slot >= 0)
            .GroupBy(static s => s.Slot)
            .OrderByDescending(static g => g.Count())
            .First()
            .Key;
        (float Z, float Open)[] rings = new (float, float)[Rings + 1];
        for (int ring = 0; ring <= Rings; ring++)
            rings[ring] = Around(squares, MathF.Min(ring / (float)Rings, 0.97f), slot);
        return new Dish(Turn(rings, 1, outer, 24), Turn(rings, 3, outer, 10), slot);
    }

    /// <summary>
    /// Projects a mesh's triangles onto a grid over the rim's outer face, and keeps the outermost surface in each square. Set
    /// <c>isOther</c> for a mesh whose material the blurred disc can't use, such as the rim's centre.
    /// </summary>
    static void Look(Mesh mesh, float outer, Square[] squares, bool isOther)
    {
        for (int slot = 0; slot < mesh.Parts.Length; slot++)
        for (int i = 0; i + 2 < mesh.Parts[slot].Length; i += 3)
        {
            (int a, int b, int c) = (
                mesh.Parts[slot][i],
                mesh.Parts[slot][i + 1],
                mesh.Parts[slot][i + 2]
            );
            Vector3 p = OnGrid(mesh.Positions[a]);
            Vector3 q = OnGrid(mesh.Positions[b]) - p;
            Vector3 r = OnGrid(mesh.Positions[c]) - p;
            float area = q.X * r.Y - q.Y * r.X;
            if (MathF.Abs(area) < 1e-4f)
                continue;
            float open = a < mesh.Colours.Length ? (mesh.Colours[a] & 255) / 255f : 1;
            int x0 = (int)MathF.Max(MathF.Ceiling(p.X + MathF.Min(0, MathF.Min(q.X, r.X))), 0);
            int x1 = (int)MathF.Min(p.X + MathF.Max(0, MathF.Max(q.X, r.X)), Side - 1);
            int y0 = (int)MathF.Max(MathF.Ceiling(p.Y + MathF.Min(0, MathF.Min(q.Y, r.Y))), 0);
            int y1 = (int)MathF.Min(p.Y + MathF.Max(0, MathF.Max(q.Y, r.Y)), Side - 1);
            for (int y = y0; y <= y1; y++)
            for (int x = x0; x <= x1; x++)
            {
                float u = ((x - p.X) * r.Y - (y - p.Y) * r.X) / area;
                float v = ((y - p.Y) * q.X - (x - p.X) * q.Y) / area;
                float z = p.Z + u * q.Z + v * r.Z;
                ref Square at = ref squares[y * Side + x];
                if (u >= 0 && v >= 0 && u + v <= 1 && z > at.Z)
                    at = new Square(z, open, isOther ? -1 : slot);
            }
        }

        Vector3 OnGrid(Vector3 p) =>
            new((p.X / outer + 1) / 2 * (Side - 1), (p.Y / outer + 1) / 2 * (Side - 1), p.Z);
    }

    static (float Z, float Open) Around(Square[] squares, float radius, int slot)
    {
        const int steps = 120;
        Span<Square> seen = stackalloc Square[steps];
        float highest = float.MinValue;
        for (int i = 0; i < steps; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / steps);
            int x = (int)MathF.Round((cos * radius + 1) / 2 * (Side - 1));
            int y = (int)MathF.Round((sin * radius + 1) / 2 * (Side - 1));
            seen[i] = squares[y * Side + x];
            highest = MathF.Max(highest, seen[i].Z);
        }
        (float z, float open, int front) = (0, 0, 0);
        foreach (Square s in seen)
        {
            open += s.Slot == slot || s.Slot < 0 && s.Z > float.MinValue ? s.Open : Gap * s.Open;
            // Surfaces deep between the spokes darken the disc, but don't change its depth.
            if (s.Z < highest - 0.03f)
                continue;
            z += s.Z;
            front++;
        }
        return (front == 0 ? 0 : z / front, open / steps);
    }

    /// <summary>Creates the disc's mesh, with a dark back side.</summary>
    static Mesh Turn((float Z, float Open)[] rings, int every, float outer, int around)
    {
        List<Vector3> positions = [];
        List<Vector3> normals = [];
        List<uint> colours = [];
        List<int> corners = [];
        foreach (bool back in (bool[])[false, true])
        {
            for (int ring = 0; ring <= Rings; ring += every)
            {
                int inner = Math.Max(ring - 1, 0);
                int next = Math.Min(ring + 1, Rings);
                float slope = (rings[inner].Z - rings[next].Z) / ((next - inner) * outer / Rings);
                float open = back ? Gap : rings[ring].Open;
                for (int i = 0; i <= around; i++)
                {
                    (float sin, float cos) = MathF.SinCos(i * MathF.Tau / around);
                    float radius = outer * ring / Rings;
                    positions.Add(
                        new Vector3(cos * radius, sin * radius, rings[ring].Z - (back ? 0.01f : 0))
                    );
                    Vector3 n = Maths.Normal(new Vector3(cos * slope, sin * slope, 1));
                    normals.Add(back ? -n : n);
                    colours.Add((uint)(open * 255) | 0xff003000);
                    int at = positions.Count - 1;
                    int before = at - around - 1;
                    if (ring == 0 || i == 0)
                        continue;
                    corners.AddRange(
                        back
                            ? [before - 1, before, at - 1, before, at, at - 1]
                            : [before, before - 1, at - 1, before, at - 1, at]
                    );
                }
            }
        }
        Mesh mesh = new()
        {
            Name = "SpokesSpin",
            Positions = [.. positions],
            Normals = [.. normals],
            Coordinates = new Vector2[positions.Count],
            Colours = [.. colours],
            Parts =
            [
                [.. corners],
            ],
        };
        mesh.RecalculateBounds();
        return mesh;
    }
}
