using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Barrier that opens from one side only: vehicles that touch this trigger in front of it may pass, others hit it. A hinged
/// leaf, if there is one, swings open for them and falls shut again.
/// </summary>
public sealed class OneSidedColliderTrigger : Component, ITriggerStay, ITriggerExit
{
    /// <summary>Size of the trigger in metres, in which a vehicle in front of the barrier is noticed.</summary>
    static readonly Vector3 room = new(3.4f, 2, 3);

    /// <summary>
    /// Distance in metres between the barrier and the trigger, so that vehicles behind the barrier can't touch the trigger.
    /// </summary>
    const float Gap = 0.15f;

    /// <summary>Seconds after a vehicle has left the trigger until the barrier stops it again.</summary>
    const float Delay = 0.5f;

    /// <summary>
    /// Angle in degrees to which the barrier's leaf opens. <see cref="Spring"/> and <see cref="Damping"/> are the spring rate
    /// and the damping of its swing.
    /// </summary>
    const float Open = 84;
    const float Spring = 30;
    const float Damping = 5;

    [LevelValue]
    public BoxCollider? ColliderToManipulate { get; private set; }

    [LevelValue]
    public GameObject? leaf { get; private set; }

    /// <summary>Colliders that may pass the barrier at present, each with the real time at which that ends.</summary>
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
        // If the vehicle has touched the trigger again while this coroutine waited, it may pass the barrier for longer, so
        // nothing changes yet.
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
