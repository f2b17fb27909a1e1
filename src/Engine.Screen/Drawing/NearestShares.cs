using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Finds the point of a triangle that is nearest to a given point.</summary>
static class NearestShares
{
    /// <summary>
    /// Finds the point of the triangle a, b, c that is nearest to p. Returns it as the weights of the three corners, which
    /// add up to 1 (barycentric coordinates).
    /// </summary>
    public static Vector3 Of(Vector3 p, Vector3 a, Vector3 b, Vector3 c)
    {
        Vector3 ab = b - a;
        Vector3 ac = c - a;
        Vector3 ap = p - a;
        float d1 = Vector3.Dot(ab, ap);
        float d2 = Vector3.Dot(ac, ap);
        if (d1 <= 0 && d2 <= 0)
            return Vector3.UnitX;
        Vector3 bp = p - b;
        float d3 = Vector3.Dot(ab, bp);
        float d4 = Vector3.Dot(ac, bp);
        if (d3 >= 0 && d4 <= d3)
            return Vector3.UnitY;
        float vc = d1 * d4 - d3 * d2;
        if (vc <= 0 && d1 >= 0 && d3 <= 0)
            return new Vector3(1 - d1 / (d1 - d3), d1 / (d1 - d3), 0);
        Vector3 cp = p - c;
        float d5 = Vector3.Dot(ab, cp);
        float d6 = Vector3.Dot(ac, cp);
        if (d6 >= 0 && d5 <= d6)
            return Vector3.UnitZ;
        float vb = d5 * d2 - d1 * d6;
        if (vb <= 0 && d2 >= 0 && d6 <= 0)
            return new Vector3(1 - d2 / (d2 - d6), 0, d2 / (d2 - d6));
        float va = d3 * d6 - d5 * d4;
        if (va <= 0 && d4 - d3 >= 0 && d5 - d6 >= 0)
        {
            float w = (d4 - d3) / (d4 - d3 + (d5 - d6));
            return new Vector3(0, 1 - w, w);
        }
        float all = 1 / (va + vb + vc);
        return new Vector3(va * all, vb * all, vc * all);
    }
}
