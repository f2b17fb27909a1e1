using System.Numerics;
using System.Runtime.CompilerServices;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

/// <summary>
/// A convex shape together with its scale, rotation and position, for contact tests. A struct and not a class, because the
/// compiler makes faster code for it.
/// </summary>
readonly struct PlacedForm(RigidBodyShape form, Vector3 position, Quaternion rotation, float size)
    : ISupportMappable
{
    readonly JVector position = position;
    readonly JMatrix turn = JMatrix.CreateFromQuaternion(rotation);
    readonly bool isTurned = rotation != Quaternion.Identity;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void SupportMap(in JVector direction, out JVector result)
    {
        if (isTurned)
        {
            JVector.TransposedTransform(direction, turn, out JVector own);
            form.SupportMap(own, out result);
            JVector.Transform(size * result, turn, out result);
        }
        else
        {
            form.SupportMap(direction, out result);
            result *= size;
        }
        result += position;
    }

    /// <summary>Scales, rotates and moves a corner in the same way as the whole shape.</summary>
    public JVector Place(in JVector corner) =>
        (isTurned ? JVector.Transform(size * corner, turn) : size * corner) + position;

    public void GetCenter(out JVector point)
    {
        form.GetCenter(out point);
        point = JVector.Transform(size * point, turn) + position;
    }
}
