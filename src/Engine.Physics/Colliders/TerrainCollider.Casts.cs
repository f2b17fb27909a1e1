using System.Numerics;
using System.Runtime.Intrinsics;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

public sealed partial class TerrainCollider
{
    /// <summary>
    /// Finds where a ray hits the ground. It follows the ray from cell to cell of the height grid, until one of a cell's two
    /// triangles is hit.
    /// </summary>
    internal bool RayCast(
        Vector3 from,
        Vector3 direction,
        float most,
        out float way,
        out Vector3 normal
    )
    {
        way = 0;
        normal = default;
        Vector3 start = from - origin;
        float enter = 0;
        float leave = most;
        if (
            !Clip(start.X, direction.X, 0, Size.X, ref enter, ref leave)
            || !Clip(start.Y, direction.Y, lowest - 1, highest + 1, ref enter, ref leave)
            || !Clip(start.Z, direction.Z, 0, Size.Z, ref enter, ref leave)
        )
            return false;
        Vector3 at = start + direction * enter;
        int x = Math.Clamp((int)(at.X / cell.X), 0, Side - 2);
        int z = Math.Clamp((int)(at.Z / cell.Y), 0, Side - 2);
        int stepX = direction.X > 0 ? 1 : -1;
        int stepZ = direction.Z > 0 ? 1 : -1;
        // nextX is the distance along the ray to the next border between cells in x, and acrossX the distance from one such
        // border to the following one. nextZ and acrossZ are the same for z.
        bool alongX = MathF.Abs(direction.X) > 1e-9f;
        bool alongZ = MathF.Abs(direction.Z) > 1e-9f;
        float nextX = alongX
            ? ((x + (stepX > 0 ? 1 : 0)) * cell.X - start.X) / direction.X
            : float.MaxValue;
        float nextZ = alongZ
            ? ((z + (stepZ > 0 ? 1 : 0)) * cell.Y - start.Z) / direction.Z
            : float.MaxValue;
        float acrossX = alongX ? cell.X / MathF.Abs(direction.X) : 0;
        float acrossZ = alongZ ? cell.Y / MathF.Abs(direction.Z) : 0;
        while (true)
        {
            float exit = MathF.Min(MathF.Min(nextX, nextZ), leave);
            float low = from.Y + MathF.Min(direction.Y * enter, direction.Y * exit);
            if (low <= Top(x, z) + 1e-3f)
            {
                ref readonly Cell known = ref CellAt(x, z);
                bool first = known.Near.RayCast(from, direction, out float a);
                bool second = known.Far.RayCast(from, direction, out float b);
                if (first || second)
                {
                    bool isNear = first && (!second || a <= b);
                    way = isNear ? a : b;
                    normal = isNear ? known.NearUp : known.FarUp;
                    return way <= most;
                }
            }
            if (exit >= leave)
                return false;
            enter = exit;
            if (nextX < nextZ)
            {
                x += stepX;
                nextX += acrossX;
                if (x < 0 || x > Side - 2)
                    return false;
            }
            else
            {
                z += stepZ;
                nextZ += acrossZ;
                if (z < 0 || z > Side - 2)
                    return false;
            }
        }
    }

    /// <summary>
    /// Shortens a section of a ray to the part where one coordinate lies between "low" and "high". False if nothing is left.
    /// </summary>
    /// <param name="enter">The distance along the ray at which the section begins.</param>
    /// <param name="leave">The distance along the ray at which the section ends.</param>
    static bool Clip(
        float start,
        float direction,
        float low,
        float high,
        ref float enter,
        ref float leave
    )
    {
        if (MathF.Abs(direction) < 1e-9f)
            return start >= low && start <= high;
        float a = (low - start) / direction;
        float b = (high - start) / direction;
        enter = MathF.Max(enter, MathF.Min(a, b));
        leave = MathF.Min(leave, MathF.Max(a, b));
        return enter <= leave;
    }

    /// <summary>
    /// Finds where a moving sphere first touches the ground. The height grid's cell at the end of the path is tested first,
    /// which often shortens the path; then, row by row, all cells that are high enough to be hit.
    /// </summary>
    internal bool SphereCast(
        Vector3 from,
        float radius,
        Vector3 direction,
        float most,
        out float way,
        out Vector3 normal,
        out Vector3 point
    )
    {
        way = most;
        normal = point = default;
        Vector3 start = from - origin;
        Vector3 end = start + direction * most;
        (int firstX, int firstZ) = (Column(end.X, cell.X), Column(end.Z, cell.Y));
        bool hit = SphereCast(
            firstX,
            firstZ,
            from,
            radius,
            direction,
            ref way,
            ref normal,
            ref point
        );
        float endZ = start.Z + direction.Z * way;
        (float lowZ, float highZ) = (MathF.Min(start.Z, endZ), MathF.Max(start.Z, endZ));
        (int z0, int z1) = Range(lowZ - radius, highZ + radius, cell.Y);
        for (int z = z0; z <= z1; z++)
        {
            float enter = 0;
            float leave = way;
            if (
                !Clip(
                    start.Z,
                    direction.Z,
                    z * cell.Y - radius,
                    (z + 1) * cell.Y + radius,
                    ref enter,
                    ref leave
                )
            )
                continue;
            float enterX = start.X + direction.X * enter;
            float leaveX = start.X + direction.X * leave;
            (float lowX, float highX) = (MathF.Min(enterX, leaveX), MathF.Max(enterX, leaveX));
            (int x0, int x1) = Range(lowX - radius, highX + radius, cell.X);
            float low = from.Y + MathF.Min(direction.Y * enter, direction.Y * leave);
            if (x0 > x1)
                continue;
            float asideZ = Aside(z * cell.Y, cell.Y, lowZ, highZ);
            float reach = radius * radius - asideZ * asideZ;
            for (int some = x0; some <= x1; some += AtOnce)
            {
                // Find the cells whose ground is high enough to touch the sphere. The sphere is lowest directly below its
                // path and curves upwards to both sides, so cells farther aside must be higher to touch it.
                Vector256<float> asideX = Aside(PlacesFrom(some) * cell.X, cell.X, lowX, highX);
                Vector256<float> under = Vector256.Create(reach) - asideX * asideX;
                Vector256<float> gap =
                    Vector256.Create(low - Rounding - origin.Y) - Size.Y * TopsFrom(some, z);
                foreach (
                    int x in new Columns(
                        some,
                        x1,
                        Vector256.GreaterThanOrEqual(under, Vector256<float>.Zero)
                            & (
                                Vector256.LessThanOrEqual(gap, Vector256<float>.Zero)
                                | Vector256.LessThanOrEqual(gap * gap, under)
                            )
                    )
                )
                    if (x != firstX || z != firstZ)
                        hit |= SphereCast(
                            x,
                            z,
                            from,
                            radius,
                            direction,
                            ref way,
                            ref normal,
                            ref point
                        );
            }
        }
        return hit;
    }

    int Column(float at, float width) => Math.Clamp((int)(at / width), 0, Side - 2);

    /// <summary>
    /// The gap in metres, along one axis, between a cell of the height grid and the range from "low" to "high". It is 0 if
    /// they overlap.
    /// </summary>
    static float Aside(float start, float width, float low, float high) =>
        MathF.Max(0, MathF.Max(start - high, low - start - width));

    /// <summary>
    /// For several cells at once: the distance in metres from each cell to a range of coordinates along the same axis, 0 if
    /// they overlap.
    /// </summary>
    static Vector256<float> Aside(Vector256<float> start, float width, float low, float high) =>
        Vector256.Max(
            Vector256<float>.Zero,
            Vector256.Max(
                start - Vector256.Create(high),
                Vector256.Create(low) - start - Vector256.Create(width)
            )
        );

    bool SphereCast(
        int x,
        int z,
        Vector3 from,
        float radius,
        Vector3 direction,
        ref float way,
        ref Vector3 normal,
        ref Vector3 point
    )
    {
        ref readonly Cell known = ref CellAt(x, z);
        return known.Near.SphereCast(
                from,
                radius,
                direction,
                known.NearUp,
                ref way,
                ref point,
                ref normal
            )
            | known.Far.SphereCast(
                from,
                radius,
                direction,
                known.FarUp,
                ref way,
                ref point,
                ref normal
            );
    }
}
