using System.Numerics;

namespace Vostrane.Engine;

public sealed partial class GameObject
{
    /// <summary>Metres within a frame from which on an object hasn't moved but was put elsewhere.</summary>
    const float Jump = 5;

    /// <summary>An object that has moved since the last frame began, and its own pose before and after.</summary>
    record struct Motion(
        GameObject Object,
        GameObject? Parent,
        Vector3 Before,
        Quaternion RotationBefore,
        Vector3 Now,
        Quaternion RotationNow
    );

    static readonly List<Motion> motions = [];

    /// <summary>Poses are kept for pictures between two frames, as quick screens show them.</summary>
    static bool keepsPoses;

    /// <summary>Set while the object is in the list.</summary>
    bool isInMotion;

    /// <summary>
    /// Starts keeping the poses that objects have now, at the beginning of a frame, if pictures between frames need
    /// them.
    /// </summary>
    internal static void KeepPoses(bool keeps)
    {
        foreach (Motion motion in motions)
            motion.Object.isInMotion = false;
        motions.Clear();
        keepsPoses = keeps;
    }

    /// <summary>Remembers the object's pose, from which frames blend. Call it before the pose changes.</summary>
    void KeepPose()
    {
        if (!keepsPoses || isInMotion)
            return;
        isInMotion = true;
        motions.Add(new(this, parent, localPosition, localRotation, default, default));
    }

    /// <summary>Shows all objects between their poses before this frame (0) and after it (1), until <see cref="ShowFrame"/>.</summary>
    internal static void ShowBetween(float part)
    {
        foreach (
            ref Motion motion in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(motions)
        )
        {
            GameObject o = motion.Object;
            (motion.Now, motion.RotationNow) = (o.localPosition, o.localRotation);
            // New objects, and those with another parent now, have no earlier pose to blend from.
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

    /// <summary>Shows all objects as the frame has left them.</summary>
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
