using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Lets vehicles through a barrier from its front, where this trigger lies; from behind the barrier holds. A leaf that
/// hangs there swings out of their way and falls shut.
/// </summary>
public sealed class OneSidedColliderTrigger : Component, ITriggerStay, ITriggerExit
{
    /// <summary>Metres before the barrier in which a vehicle is noticed, to the side and up.</summary>
    static readonly Vector3 room = new(3.4f, 2, 3);

    /// <summary>Metres between the barrier and the trigger, so that nobody reaches it from behind.</summary>
    const float Gap = 0.15f;

    /// <summary>Seconds until the barrier holds again for what has left the trigger.</summary>
    const float Delay = 0.5f;

    /// <summary>Degrees that the leaf opens, and its swing: the spring a second squared, and the damping a second.</summary>
    const float Open = 84;
    const float Spring = 30;
    const float Damping = 5;

    [LevelValue]
    public BoxCollider? ColliderToManipulate { get; private set; }

    [LevelValue]
    public GameObject? leaf { get; private set; }

    /// <summary>Colliders that may pass, and the real time until when.</summary>
    readonly Dictionary<Collider, double> passing = [];
    float angle;
    float swing;

    protected override void OnCreated()
    {
        BoxCollider noticed = Object.Add<BoxCollider>();
        noticed.IsTrigger = true;
        (noticed.Size, noticed.Centre) = (room, new Vector3(0, room.Y / 2, -room.Z / 2 - Gap));
    }

    public void OnTriggerStay(Collider other)
    {
        if (other.Body == null || ColliderToManipulate == null)
            return;
        if (!passing.ContainsKey(other))
            Physics.IgnorePair(other, ColliderToManipulate!);
        passing[other] = double.MaxValue;
    }

    public void OnTriggerExit(Collider other)
    {
        if (!passing.ContainsKey(other))
            return;
        passing[other] = Clock.RealTime + Delay;
        StartRoutine(HoldAgain(other));
    }

    IEnumerator HoldAgain(Collider other)
    {
        yield return Wait.RealSeconds(Delay);
        // The object may have come back meanwhile.
        if (!passing.TryGetValue(other, out double until) || until > Clock.RealTime)
            yield break;
        passing.Remove(other);
        if (other != null && ColliderToManipulate != null)
            Physics.IgnorePair(other, ColliderToManipulate!, false);
    }

    protected override void OnFrame()
    {
        if (leaf == null || passing.Count == 0 && angle == 0)
            return;
        float goal = passing.Count > 0 ? -Open : 0;
        swing += ((goal - angle) * Spring - swing * Damping) * Clock.Delta;
        angle = Math.Clamp(angle + swing * Clock.Delta, -Open, 0);
        if (angle is 0 or -Open)
            swing = 0;
        if (goal == 0 && angle > -0.1f)
            angle = 0;
        leaf!.LocalEulerAngles = new Vector3(0, angle, 0);
    }
}
