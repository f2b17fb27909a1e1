/*
 * Copies the target's position every frame and, with faceForward set, turns to its forward
 * direction; without a target, the object stays put.
 */
namespace Vostrane.Game;

/// <summary>Keeps its object where another one is.</summary>
public partial class FollowTransform : Component
{
    public GameObject? targetTransform { get; private set; }
    public bool faceForward { get; private set; }

    protected override void OnFrame()
    {
        if (targetTransform == null)
            return;
        Object.Position = targetTransform.Position;
        // LookAt takes a point, so the direction is added to the position just set.
        if (faceForward)
            Object.LookAt(Object.Position + targetTransform.Forward);
    }
}
