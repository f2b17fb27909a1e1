using System.Numerics;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

/// <summary>
/// Casts a sphere against an angular shape. Only the sphere's centre is traced, and stopped a radius before the shape:
/// this takes a few steps, where a cast of two round shapes would take dozens.
/// </summary>
readonly struct BallWay(Vector3 from, Vector3 direction, float radius)
{
    /// <summary>The gap in metres at which the ball counts as touching.</summary>
    const float Close = 1e-4f;

    /// <summary>The part of a distance by which it may be wrong.</summary>
    const float Inexact = 1e-5f;

    /// <summary>Limit for the steps of a search that otherwise ends by itself; rounding could keep it going for ever.</summary>
    const int MostSteps = 16;

    /// <summary>
    /// Whether the ball meets the form within a distance, how far off that is, and which way the form then pushes it. What
    /// the ball touches from the beginning is passed over.
    /// </summary>
    public bool Meets(in PlacedForm form, float distance, out float way, out Vector3 outwards)
    {
        (way, outwards) = (0, default);
        form.GetCenter(out JVector heart);
        // Points from the form to the ball's middle.
        JVector off = from - heart;
        for (int step = 0; step < MostSteps; step++)
        {
            if (!FindShortest(form, from + direction * way, distance - way, ref off))
                return false;
            float far = off.Length();
            outwards = off * (1 / far);
            if (far - radius <= Close)
                return way > 0;
            // Up to the plane that stands between them, nothing is in the way.
            way += (far - radius) / -Vector3.Dot(outwards, direction);
        }
        return true;
    }

    /// <summary>The shortest way from the form to a point. There is none from inside, and none is needed where the ball surely goes by.</summary>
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
            // Four corners of one side seem to hold everything. What comes no nearer is there.
            if (isOpen && (i == 0 || off.LengthSquared() < square))
                continue;
            off = before;
            break;
        }
        return isOutside;
    }
}
