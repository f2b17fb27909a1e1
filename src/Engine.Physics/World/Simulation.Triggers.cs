using System.Numerics;
using System.Runtime.InteropServices;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

static partial class Simulation
{
    /// <summary>Triggers without a body. Nothing collides with them, and only moving bodies are tested against them.</summary>
    static DynamicTree triggers = NewTree();

    /// <summary>
    /// Rises when a trigger without a body is added or moved. Sleeping bodies compare it with the value at their last search
    /// for triggers, to know whether they must search again.
    /// </summary>
    static int triggersChanged = 1;

    /// <summary>Bodies with triggers attached. They are few, so each body is tested against all of them.</summary>
    static readonly List<RigidBody> carriers = [];

    /// <summary>Bounding boxes of the triggers that are attached to bodies.</summary>
    static readonly Outlines carried = new();

    /// <summary>
    /// Triggers are searched this many metres beyond a body's bounding box, because the body may have moved since the box was
    /// calculated.
    /// </summary>
    const float Gone = 1;

    /// <summary>
    /// The triggers near the body that is being tested, with their poses. HoldsAll means that the trigger certainly contains
    /// the whole body, so that the body's parts needn't be tested.
    /// </summary>
    static readonly List<(
        Part Part,
        Bounds Box,
        Quaternion Rotation,
        Vector3 Origin,
        bool HoldsAll
    )> around = [];

    static readonly List<IDynamicTreeProxy> near = [];

    /// <summary>Pairs of a trigger and a collider inside it, with the last step in which they overlapped.</summary>
    static readonly Dictionary<ulong, int> inside = [];

    static readonly List<(Collider Trigger, Collider Other)> visits = [];
    static readonly List<(Collider Trigger, Collider Other, bool IsNew)> found = [];

    static DynamicTree NewTree() => new(static (_, _) => false);

    public static void Add(Bundle trigger)
    {
        trigger.UpdateWorldBoundingBox();
        triggers.AddProxy(trigger, false);
        triggersChanged++;
    }

    public static void Remove(Bundle trigger) => triggers.RemoveProxy(trigger);

    public static void Moved(Bundle trigger)
    {
        triggers.Update(trigger);
        triggersChanged++;
    }

    public static void AddCarrier(RigidBody body) => carriers.Add(body);

    public static void RemoveCarrier(RigidBody body) => carriers.Remove(body);

    /// <summary>
    /// Whether an object is still inside the enlarged bounding box that the broad phase's search tree has stored for it. If
    /// not, the tree must be updated.
    /// </summary>
    static bool Holds(DynamicTree tree, IDynamicTreeProxy thing, in JBoundingBox box) =>
        tree.Nodes[thing.NodePtr].ExpandedBox.Contains(box);

    /// <summary>
    /// Updates a body's bounding box after parts were added or moved out of it. If needed, the simulation's search tree is
    /// updated too.
    /// </summary>
    public static void Reach(Bundle bundle)
    {
        bundle.UpdateWorldBoundingBox();
        if (!Holds(World.DynamicTree, bundle, bundle.WorldBoundingBox))
            World.DynamicTree.Update(bundle, Clock.FixedStep);
    }

    /// <summary>
    /// Finds the triggers that each body is in. Searching for the bodies in each trigger instead would take longer: a lake is
    /// a trigger too, and contains every stone on its bottom.
    /// </summary>
    static void AskTriggers()
    {
        found.Clear();
        carried.Clear();
        foreach (RigidBody body in carriers)
        {
            body.LocateTriggers();
            carried.Add(body.triggerBox);
        }
        foreach (RigidBody body in bodies)
            if (!Rests(body) && body.DetectCollisions)
                Ask(body);
        // Listeners may add and remove anything, so they are only called after all bodies have been tested.
        foreach ((Collider trigger, Collider other, bool isNew) in found)
            TellTrigger(trigger, other, isNew ? Meeting.TriggerEnter : Meeting.TriggerStay);
        int kept = 0;
        int all = visits.Count;
        for (int i = 0; i < all; i++)
        {
            (Collider trigger, Collider other) = visits[i];
            ulong key = Key(trigger.number, other.number);
            bool rests = other.body is { } body && body.asked.RestedAt == Clock.Step;
            if (inside[key] == Clock.Step || rests && trigger.isPlaced && Meet(trigger, other))
            {
                visits[kept++] = visits[i];
                if (rests)
                    TellTrigger(trigger, other, Meeting.TriggerStay);
                continue;
            }
            inside.Remove(key);
            TellTrigger(trigger, other, Meeting.TriggerExit);
        }
        visits.RemoveRange(kept, all - kept);
    }

    static bool IsHeard(Collider trigger, Collider other, Meeting meeting) =>
        ((trigger.interests.Of(trigger) | other.interests.Of(other)) & meeting) != 0;

    static void TellTrigger(Collider trigger, Collider other, Meeting meeting)
    {
        if (trigger.destroyed || other.destroyed)
            return;
        Interests.Tell(trigger, meeting, null, other);
        Interests.Tell(other, meeting, null, trigger);
    }

    /// <summary>
    /// Whether a sleeping body is still in the same triggers as at the last search, so that no new search is needed.
    /// </summary>
    static bool Rests(RigidBody body)
    {
        ref AskedTriggers asked = ref body.asked;
        if (asked.Known != triggersChanged)
            return false;
        ref readonly Bounds box = ref asked.Box;
        if (carried.Cross(box))
            foreach (RigidBody carrier in carriers)
                if (carrier.triggerBox.Overlaps(box) && !ReferenceEquals(carrier, body))
                    return false;
        asked.RestedAt = Clock.Step;
        return true;
    }

    static Bounds AskingBox(RigidBody body)
    {
        Bounds box = body.bundle is { } bundle ? ToBounds(bundle.WorldBoundingBox) : Bounds.Empty;
        if (body.SensesTriggers)
            box.Include(body.triggerBox);
        return box;
    }

    static void Ask(RigidBody body)
    {
        Bounds box = AskingBox(body);
        if (box.IsEmpty)
            return;
        body.asked.Known = body.IsAsleep ? triggersChanged : 0;
        body.asked.Box = box;
        LookForTriggers(body, box);
        if (around.Count == 0)
            return;
        Axes axes = new(body.RotationNow, body.OriginNow);
        foreach (Collider collider in body.colliders)
        {
            if (collider.part is not { } part || collider.IsTrigger && !collider.SensesTriggers)
                continue;
            Bounds own = axes.BoxOf(part);
            foreach (ref readonly var near in CollectionsMarshal.AsSpan(around))
            {
                Collider trigger = near.Part.Owner;
                if (
                    !own.Overlaps(near.Box)
                    || !Meet(trigger, collider)
                    || !near.HoldsAll
                        && !Overlap(
                            near.Part,
                            near.Rotation,
                            near.Origin,
                            part,
                            body.RotationNow,
                            body.OriginNow
                        )
                )
                    continue;
                ref int step = ref CollectionsMarshal.GetValueRefOrAddDefault(
                    inside,
                    Key(trigger.number, collider.number),
                    out bool isKnown
                );
                // If two triggers report each other, the pair is handled only once.
                if (isKnown && step == Clock.Step)
                    continue;
                step = Clock.Step;
                if (!isKnown)
                    visits.Add((trigger, collider));
                if (!isKnown || IsHeard(trigger, collider, Meeting.TriggerStay))
                    found.Add((trigger, collider, !isKnown));
            }
        }
    }

    static void LookForTriggers(RigidBody body, in Bounds box)
    {
        around.Clear();
        near.Clear();
        triggers.Query(near, new JBoundingBox(box.Min, box.Max));
        foreach (IDynamicTreeProxy trigger in near)
            Compare(
                ((Bundle)trigger).Parts[0],
                ToBounds(trigger.WorldBoundingBox),
                Quaternion.Identity,
                default,
                box
            );
        foreach (RigidBody carrier in carriers)
        {
            if (ReferenceEquals(carrier, body) || !carrier.triggerBox.Overlaps(box))
                continue;
            // This trigger belongs to another body and may move away while this body sleeps, so the result can't be reused.
            body.asked.Known = 0;
            (Quaternion turned, Vector3 at) = (carrier.RotationNow, carrier.OriginNow);
            Axes axes = new(turned, at);
            foreach (Part trigger in carrier.triggers)
                if (axes.BoxOf(trigger) is var place && place.Overlaps(box))
                    Compare(trigger, place, turned, at, box);
        }
    }

    /// <summary>
    /// Adds a trigger to the list of those near a body, and notes whether the whole body is inside. A large trigger mostly
    /// contains all of a body or nothing, so the body's parts needn't be tested one by one.
    /// </summary>
    static void Compare(
        Part trigger,
        in Bounds place,
        Quaternion turned,
        Vector3 at,
        in Bounds body
    )
    {
        float apart = trigger.DistanceTo(
            Vector3.Transform(body.Centre - at, Quaternion.Conjugate(turned))
        );
        float reach = body.Size.Length() / 2 + Gone;
        if (apart <= reach)
            around.Add((trigger, place, turned, at, apart < -reach));
    }

    /// <summary>
    /// Whether a part overlaps a trigger. Distances decide most cases; the exact test takes a hundred times as long.
    /// </summary>
    static bool Overlap(
        Part trigger,
        Quaternion turned,
        Vector3 at,
        Part part,
        Quaternion rotation,
        Vector3 origin
    )
    {
        Vector3 heart = origin + Vector3.Transform(part.Heart, rotation);
        float apart = trigger.DistanceTo(
            Vector3.Transform(heart - at, Quaternion.Conjugate(turned))
        );
        if (apart < 0 || apart > part.Radius)
            return apart < 0;
        return NarrowPhase.Overlap(trigger.Form, part.Form, turned, rotation, at, origin);
    }

    static void ResetTriggers()
    {
        triggers = NewTree();
        carriers.Clear();
        near.Clear();
        inside.Clear();
        visits.Clear();
        found.Clear();
    }
}
