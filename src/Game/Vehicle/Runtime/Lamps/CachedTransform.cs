/*
 * Takes a local pose and scale from an object or from given values, and applies them to an object
 * on request.
 */
namespace Vostrane.Game;

/// <summary>Pose and scale of an object relative to its parent.</summary>
[Serializable]
public class CachedTransform(Quaternion localRotation, Vector3 localScale, Vector3 localPosition)
{
    public Quaternion localRotation = localRotation;
    public Vector3 localScale = localScale;
    public Vector3 localPosition = localPosition;

    public CachedTransform(GameObject t)
        : this(t.LocalRotation, t.LocalScale, t.LocalPosition) { }

    /// <summary>
    /// The values count from the target's own parent, not from the world.
    /// </summary>
    public void SetTransform(GameObject t)
    {
        t.SetLocalPose(localPosition, localRotation);
        t.LocalScale = localScale;
    }
}
