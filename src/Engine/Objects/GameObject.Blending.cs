using System.Numerics;

namespace Vostrane.Engine;

public sealed partial class GameObject
{
    /// <summary>
    /// An object that moves farther than this within one frame, in metres, has jumped. Images drawn between two frames don't
    /// show it on the way.
    /// </summary>
    const float Jump = 5;

    /// <summary>
    /// An object that has moved in this frame, with its local pose at the frame's start (Before) and at its end (Now).
    /// </summary>
    record struct Motion(
        GameObject Object,
        GameObject? Parent,
        Vector3 Before,
        Quaternion RotationBefore,
        Vector3 Now,
        Quaternion RotationNow
    );

    static readonly List<Motion> motions = [];

    /// <summary>
    /// Whether the poses that objects had at the start of the frame are remembered. They are needed to draw images between
    /// two frames, on screens that refresh more often than the game makes frames.
    /// </summary>
    static bool keepsPoses;

    /// <summary>Whether this object is in the list of objects that have moved in this frame.</summary>
    bool isInMotion;

    /// <summary>Called at the start of a frame: forgets the old poses of the frame before.</summary>
    /// <param name="keeps">Whether to remember old poses in this frame, to draw images between two frames.</param>
    internal static void KeepPoses(bool keeps)
    {
        foreach (Motion motion in motions)
            motion.Object.isInMotion = false;
        motions.Clear();
        keepsPoses = keeps;
    }

    /// <summary>Remembers the object's pose at the start of the frame. Call this before the pose changes.</summary>
    void KeepPose()
    {
        if (!keepsPoses || isInMotion)
            return;
        isInMotion = true;
        motions.Add(new(this, parent, localPosition, localRotation, default, default));
    }

    /// <summary>
    /// Moves all objects to a pose between those before this frame (0) and after it (1), to draw an image in between. <see
    /// cref="ShowFrame"/> ends this.
    /// </summary>
    internal static void ShowBetween(float part)
    {
        foreach (
            ref Motion motion in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(motions)
        )
        {
            GameObject o = motion.Object;
            (motion.Now, motion.RotationNow) = (o.localPosition, o.localRotation);
            // Show an object at its present pose, without blending, if it has another parent than before or has moved so far
            // that it must have jumped.
            if (
                !ReferenceEquals(o.parent, motion.Parent)
                || Vector3.DistanceSquared(motion.Before, motion.Now) > Jump * Jump
            )
                continue;
            o.localPosition = Vector3.Lerp(motion.Before, motion.Now, part);
            o.localRotation = Quaternion.Slerp(motion.RotationBefore, motion.RotationNow, part);
            o.MarkStale();
        }
    }

    /// <summary>Puts all objects back to their poses at the end of the frame.</summary>
    internal static void ShowFrame()
    {
        foreach (Motion motion in motions)
        {
            (motion.Object.localPosition, motion.Object.localRotation) = (
                motion.Now,
                motion.RotationNow
            );
            motion.Object.MarkStale();
        }
    }
}
