using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

static partial class Simulation
{
    /// <summary>Triggers stand apart from solid shapes: nothing collides with them, and only what moves asks for them.</summary>
    static DynamicTree triggers = NewTree();

    /// <summary>Triggers on bodies.</summary>
    static readonly List<Collider> movingTriggers = [];

    static readonly List<IDynamicTreeProxy> near = [];

    /// <summary>What is inside which trigger, with the last step in which it was found there.</summary>
    static readonly Dictionary<ulong, int> inside = [];

    static readonly List<(Collider Trigger, Collider Other)> visits = [];
    static readonly List<(Collider Trigger, Collider Other, bool IsNew)> found = [];

    static DynamicTree NewTree() => new(static (_, _) => false);

    public static void AddTrigger(Collider trigger, Bundle bundle)
    {
        bundle.UpdateWorldBoundingBox();
        triggers.AddProxy(bundle, false);
        if (trigger.body is not null)
            movingTriggers.Add(trigger);
    }

    public static void RemoveTrigger(Collider trigger, Bundle bundle)
    {
        triggers.RemoveProxy(bundle);
        movingTriggers.Remove(trigger);
    }

    public static void TriggerMoved(Bundle bundle, Part part)
    {
        Bounds box = new(part.Middle - part.Reach, part.Middle + part.Reach);
        if (!Holds(triggers, bundle, new JBoundingBox(box.Min, box.Max)))
            triggers.Update(bundle);
    }

    static void MoveTriggers()
    {
        foreach (Collider trigger in movingTriggers)
            if (!trigger.body!.IsAsleep)
                trigger.MoveTrigger();
    }

    /// <summary>Whether the tree still looks for a thing where it is.</summary>
    static bool Holds(DynamicTree tree, IDynamicTreeProxy thing, in JBoundingBox box) =>
        tree.Nodes[thing.NodePtr].ExpandedBox.Contains(box);

    /// <summary>Parts were added to a body or moved out of its box.</summary>
    public static void Reach(Bundle bundle)
    {
        bundle.UpdateWorldBoundingBox();
        if (!Holds(World.DynamicTree, bundle, bundle.WorldBoundingBox))
            World.DynamicTree.Update(bundle, Clock.FixedStep);
    }

    /// <summary>Everything on a body asks for triggers around it. To ask from the triggers would look at each stone below a lake.</summary>
    static void AskTriggers()
    {
        found.Clear();
        if (triggers.Root != DynamicTree.NullNode)
            foreach (RigidBody body in bodies)
                if (body.DetectCollisions)
                    Ask(body);
        // Listeners may add and remove anything, so they are called when all have been asked.
        foreach ((Collider trigger, Collider other, bool isNew) in found)
            TellTrigger(trigger, other, isNew ? Meeting.TriggerEnter : Meeting.TriggerStay);
        int kept = 0;
        int all = visits.Count;
        for (int i = 0; i < all; i++)
        {
            (Collider trigger, Collider other) = visits[i];
            ulong key = Key(trigger.number, other.number);
            if (inside[key] == Clock.Step)
            {
                visits[kept++] = visits[i];
                continue;
            }
            inside.Remove(key);
            TellTrigger(trigger, other, Meeting.TriggerExit);
        }
        visits.RemoveRange(kept, all - kept);
    }

    static void TellTrigger(Collider trigger, Collider other, Meeting meeting)
    {
        if (trigger.destroyed || other.destroyed)
            return;
        Interests.Tell(trigger, meeting, null, other);
        Interests.Tell(other, meeting, null, trigger);
    }

    static void Ask(RigidBody body)
    {
        JBoundingBox box = JBoundingBox.SmallBox;
        if (body.bundle is { } bundle)
            box = bundle.WorldBoundingBox;
        foreach (Collider collider in body.colliders)
            if (collider is { IsTrigger: true, SensesTriggers: true, part: { } part })
            {
                JBoundingBox.AddPointInPlace(ref box, part.Middle - part.Reach);
                JBoundingBox.AddPointInPlace(ref box, part.Middle + part.Reach);
            }
        if (box.Min.X > box.Max.X)
            return;
        near.Clear();
        triggers.Query(near, box);
        // A vehicle always finds its own sensors.
        int others = 0;
        for (int i = 0; i < near.Count; i++)
            if (!ReferenceEquals(((Bundle)near[i]).Parts[0].Owner.body, body))
                near[others++] = near[i];
        if (others == 0)
            return;
        near.RemoveRange(others, near.Count - others);
        Quaternion rotation = body.RotationNow;
        Vector3 origin = body.OriginNow;
        Axes axes = new(rotation, origin);
        foreach (Collider collider in body.colliders)
        {
            if (collider.part is not { } part || collider.IsTrigger && !collider.SensesTriggers)
                continue;
            // Triggers are moved by hand, and count from nowhere.
            bool isFree = collider.IsTrigger;
            Bounds own = isFree
                ? new Bounds(part.Middle - part.Reach, part.Middle + part.Reach)
                : axes.BoxOf(part);
            foreach (IDynamicTreeProxy proxy in near)
            {
                Part other = ((Bundle)proxy).Parts[0];
                Collider trigger = other.Owner;
                if (
                    !own.Overlaps(
                        new Bounds(other.Middle - other.Reach, other.Middle + other.Reach)
                    )
                    || !Meet(trigger, collider)
                    || !NarrowPhase.Overlap(
                        other.Form,
                        part.Form,
                        JQuaternion.Identity,
                        isFree ? Quaternion.Identity : rotation,
                        JVector.Zero,
                        isFree ? default : origin
                    )
                )
                    continue;
                ulong key = Key(trigger.number, collider.number);
                bool isNew = !inside.TryGetValue(key, out int step);
                // Two triggers that sense each other meet once.
                if (!isNew && step == Clock.Step)
                    continue;
                inside[key] = Clock.Step;
                if (isNew)
                    visits.Add((trigger, collider));
                found.Add((trigger, collider, isNew));
            }
        }
    }

    static void ResetTriggers()
    {
        triggers = NewTree();
        movingTriggers.Clear();
        near.Clear();
        inside.Clear();
        visits.Clear();
        found.Clear();
    }
}
