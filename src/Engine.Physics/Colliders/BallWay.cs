using System.Numerics;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

/// <summary>
/// Finds where a moving sphere hits a convex shape with corners, by moving the sphere's centre until it is a radius away.
/// Moving the centre takes far fewer steps than testing the round surface itself.
/// </summary>
readonly struct BallWay(Vector3 from, Vector3 direction, float radius)
{
    /// <summary>The sphere counts as touching the shape if the gap between them is smaller than this, in metres.</summary>
    const float Close = 1e-4f;

    /// <summary>Accepted error of the distance between the sphere's centre and the shape, as a fraction of that distance.</summary>
    const float Inexact = 1e-5f;

    /// <summary>Limit for the steps of a search that otherwise ends by itself; rounding could keep it going for ever.</summary>
    const int MostSteps = 16;

    /// <summary>
    /// Whether the sphere hits the shape within a distance. Also returns how far it moves until then, and the direction in
    /// which the shape pushes it. A shape that the sphere touches from the beginning is ignored.
    /// </summary>
    public bool Meets(in PlacedForm form, float distance, out float way, out Vector3 outwards)
    {
        (way, outwards) = (0, default);
        form.GetCenter(out JVector heart);
        // First guess for the shortest vector from the shape to the sphere's centre: the one from the shape's middle.
        JVector off = from - heart;
        for (int step = 0; step < MostSteps; step++)
        {
            if (!FindShortest(form, from + direction * way, distance - way, ref off))
                return false;
            float far = off.Length();
            outwards = off * (1 / far);
            if (far - radius <= Close)
                return way > 0;
            // The plane through the shape's nearest point separates the shape from the sphere, so the sphere can safely move
            // up to it.
            way += (far - radius) / -Vector3.Dot(outwards, direction);
        }
        return true;
    }

    /// <summary>
    /// Finds the shortest vector from the shape to a point. False if the point is inside, or if the sphere certainly misses
    /// the shape.
    /// </summary>
    /// <param name="left">The distance that the sphere can still move.</param>
    /// <param name="off">The vector from the last search as a first guess; then the result.</param>
    bool FindShortest(in PlacedForm form, Vector3 point, float left, ref JVector off)
    {
        SimplexSolver corners = new();
        bool isOutside = false;
        for (int i = 0; i < MostSteps; i++)
        {
            form.SupportMap(off, out JVector corner);
            JVector toCorner = point - corner;
            float square = off.LengthSquared();
            float ahead = JVector.Dot(off, toCorner);
            if (ahead > 0)
            {
                isOutside = true;
                float gap = ahead - radius * MathF.Sqrt(square);
                if (gap > 0 && gap > -left * JVector.Dot(off, direction))
                    return false;
                if (i > 0 && square - ahead <= Inexact * square)
                    return true;
            }
            JVector before = off;
            bool isOpen = corners.AddVertex(toCorner, out off);
            // Stop if the vector from the shape to the sphere's centre no longer gets shorter. Also stop if the solver
            // reports that its points on the shape enclose the sphere's centre: it wrongly does so if all four lie on one
            // side.
            if (isOpen && (i == 0 || off.LengthSquared() < square))
                continue;
            off = before;
            break;
        }
        return isOutside;
    }
}
