using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// Finds objects that would blind the player: those round the camera, those that cover his vehicle, and those right between
/// the two.
/// </summary>
static class BlockedSight
{
    /// <summary>Metres that must be free around the camera.</summary>
    const float AroundEye = 0.8f;

    /// <summary>
    /// Metres by which the line from the camera to the vehicle must lead through an object's box. Vehicles that stand close
    /// beside each other don't hide each other.
    /// </summary>
    const float Deep = 0.3f;

    /// <summary>Further metres that must be free before an object is drawn again, so that none flickers.</summary>
    const float FreeToReturn = 0.4f;

    /// <summary>Whether an object blocks the player's sight.</summary>
    /// <param name="thing">The object in whose space <c>box</c> is.</param>
    /// <param name="did">Whether it did so in the last frame.</param>
    public static bool By(View view, GameObject thing, in Bounds box, bool did)
    {
        if (!view.IsMain || box.IsEmpty || !Matrix4x4.Invert(thing.ToWorld, out Matrix4x4 toOwn))
            return false;
        float more = did ? FreeToReturn : 0;
        Vector3 eye = Vector3.Transform(view.Eye, toOwn);
        if (box.Grown(AroundEye + more).Contains(eye))
            return true;
        return Renderer.Subject is { } subject
            && Crosses(box.Grown(more - Deep), eye, Vector3.Transform(subject.Middle, toOwn));
    }

    /// <summary>Whether a line between two points leads through a box.</summary>
    static bool Crosses(in Bounds box, Vector3 from, Vector3 to)
    {
        (float enters, float leaves) = (0, 1);
        for (int axis = 0; axis < 3; axis++)
        {
            float way = to[axis] - from[axis];
            float near = (box.Min[axis] - from[axis]) / way;
            float far = (box.Max[axis] - from[axis]) / way;
            if (MathF.Abs(way) < 1e-5f)
            {
                if (from[axis] < box.Min[axis] || from[axis] > box.Max[axis])
                    return false;
                continue;
            }
            enters = MathF.Max(enters, MathF.Min(near, far));
            leaves = MathF.Min(leaves, MathF.Max(near, far));
        }
        return enters < leaves;
    }
}
