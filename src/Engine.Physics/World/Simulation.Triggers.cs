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

    public static void AddTrigger(Collider trigger)
    {
        triggers.AddProxy(trigger.part!, false);
        if (trigger.body is not null)
            movingTriggers.Add(trigger);
    }

    public static void RemoveTrigger(Collider trigger)
    {
        triggers.RemoveProxy(trigger.part!);
        movingTriggers.Remove(trigger);
    }

    public static void TriggerMoved(Collider trigger) => triggers.Update(trigger.part!);

    static void MoveTriggers()
    {
        foreach (Collider trigger in movingTriggers)
        {
            if (trigger.body!.IsAsleep)
                continue;
            trigger.MoveTrigger();
            if (!Holds(triggers, trigger.part!))
                triggers.Update(trigger.part!);
        }
    }

    /// <summary>Whether the tree still looks for a shape where it is: moving a little needs no new place in it.</summary>
    static bool Holds(DynamicTree tree, RigidBodyShape shape)
    {
        return tree.Nodes[((IDynamicTreeProxy)shape).NodePtr]
            .ExpandedBox.Contains(shape.WorldBoundingBox);
    }

    /// <summary>A solid shape was moved on its body.</summary>
    public static void ShapeMoved(RigidBodyShape shape)
    {
        if (!Holds(World.DynamicTree, shape))
            World.DynamicTree.Update(shape, Clock.FixedStep);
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
        bool asks = false;
        foreach (Collider collider in body.colliders)
            if (collider.part is { } part && (!collider.IsTrigger || collider.SensesTriggers))
            {
                JBoundingBox.AddPointInPlace(ref box, part.WorldBoundingBox.Min);
                JBoundingBox.AddPointInPlace(ref box, part.WorldBoundingBox.Max);
                asks = true;
            }
        if (!asks)
            return;
        near.Clear();
        triggers.Query(near, box);
        // A vehicle always finds its own sensors.
        int others = 0;
        for (int i = 0; i < near.Count; i++)
            if (!ReferenceEquals(((PartShape)near[i]).Owner.body, body))
                near[others++] = near[i];
        if (others == 0)
            return;
        near.RemoveRange(others, near.Count - others);
        foreach (Collider collider in body.colliders)
        {
            if (collider.part is not { } part || collider.IsTrigger && !collider.SensesTriggers)
                continue;
            foreach (IDynamicTreeProxy proxy in near)
            {
                PartShape shape = (PartShape)proxy;
                Collider trigger = shape.Owner;
                if (
                    JBoundingBox.Disjoint(shape.WorldBoundingBox, part.WorldBoundingBox)
                    || !Meet(trigger, collider)
                    || !Overlap(shape, part)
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

    static bool Overlap(RigidBodyShape a, RigidBodyShape b)
    {
        (JQuaternion ra, JVector pa) = PoseOf(a);
        (JQuaternion rb, JVector pb) = PoseOf(b);
        return NarrowPhase.Overlap(a, b, ra, rb, pa, pb);
    }

    static (JQuaternion, JVector) PoseOf(RigidBodyShape shape)
    {
        if (shape.RigidBody is null)
            return (JQuaternion.Identity, JVector.Zero);
        ref RigidBodyData data = ref shape.RigidBody.Data;
        return (data.Orientation, data.Position);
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
