using System.Numerics;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

static partial class Simulation
{
    /// <summary>
    /// Contacts of this step whose colliders have listeners. Collider A belongs to the arbiter's first body. (An arbiter
    /// holds the physics library's data on two touching shapes.)
    /// </summary>
    static readonly List<(Arbiter Arbiter, Collider A, Collider B)> touches = [];

    static readonly Comparison<(Arbiter Arbiter, Collider A, Collider B)> inOrder = static (x, y) =>
        (x.Arbiter.Handle.IsZero, y.Arbiter.Handle.IsZero) switch
        {
            (false, false) => KeyOf(x.Arbiter).CompareTo(KeyOf(y.Arbiter)),
            (bool gone, bool other) => gone.CompareTo(other),
        };

    static readonly Dictionary<ulong, TouchingPair> pairsByKey = [];

    /// <summary>Touching pairs in the order in which they began, so that listeners are called in the same order in every run.</summary>
    static readonly List<TouchingPair> pairs = [];

    static readonly Stack<TouchingPair> spare = [];

    /// <summary>Fills the pool of contact pairs by one in each frame, so that physics steps needn't allocate any.</summary>
    static void MakePairsReady()
    {
        if (spare.Count < Ready)
            spare.Push(new TouchingPair());
    }

    static readonly Contact contact = new();

    /// <summary>
    /// Called for each contact that is found. Sets its friction and bounciness. If a component wants to be notified of the
    /// contact, it is also added to a list for that.
    /// </summary>
    public static void Touch(Arbiter arbiter, Collider a, Collider b)
    {
        PhysicsMaterial x = a.Material;
        PhysicsMaterial y = b.Material;
        ref ContactData data = ref arbiter.Handle.Data;
        data.Friction = Mix(
            x.DynamicFriction,
            y.DynamicFriction,
            x.FrictionCombine,
            y.FrictionCombine
        );
        data.Restitution = Math.Clamp(
            Mix(x.Bounciness, y.Bounciness, x.BounceCombine, y.BounceCombine),
            0,
            1
        );
        if (((a.interests.Of(a) | b.interests.Of(b)) & Meeting.Contacts) != 0)
            touches.Add((arbiter, a, b));
    }

    static (ulong, ulong) KeyOf(Arbiter arbiter) =>
        (arbiter.Handle.Data.Key.Key1, arbiter.Handle.Data.Key.Key2);

    static float Mix(float a, float b, Combine x, Combine y) =>
        (x > y ? x : y) switch
        {
            Combine.Minimum => MathF.Min(a, b),
            Combine.Multiply => a * b,
            Combine.Maximum => MathF.Max(a, b),
            _ => (a + b) / 2,
        };

    /// <summary>
    /// Reads the strength of each contact right after the solver: the contacts of a crash may be gone when the step is
    /// over.
    /// </summary>
    static void ReadImpulses()
    {
        // Contacts are sorted, as the solver's order differs between runs and rounding errors would add up differently.
        touches.Sort(inOrder);
        foreach ((Arbiter arbiter, Collider a, Collider b) in touches)
        {
            if (arbiter.Handle.IsZero)
                continue;
            ref ContactData data = ref arbiter.Handle.Data;
            TouchingPair? pair = null;
            for (int i = 0; i < 4; i++)
            {
                if ((data.UsageMask >> i & 1) == 0)
                    continue;
                ref ContactData.Contact c = ref i == 0
                    ? ref data.Contact0
                    : ref i == 1
                        ? ref data.Contact1
                        : ref i == 2 ? ref data.Contact2 : ref data.Contact3;
                if (c.Impulse <= 0)
                    continue;
                pair ??= PairOf(a, b);
                bool turned = !ReferenceEquals(pair.A, a);
                Vector3 normal = turned ? -(Vector3)c.Normal : c.Normal;
                Vector3 point = arbiter.Body2.Data.Position + c.RelativePosition2;
                if (pair.Count == 0)
                    pair.Velocity = VelocityAt(pair.B, point) - VelocityAt(pair.A, point);
                pair.Impulse += normal * c.Impulse;
                pair.Add(new ContactPoint(point, normal, c.Impulse));
            }
        }
    }

    static Vector3 VelocityAt(Collider collider, Vector3 point) =>
        collider.body is null ? default : collider.body.EarlierPointVelocity(point);

    static TouchingPair PairOf(Collider a, Collider b)
    {
        ulong key = Key(a.number, b.number);
        if (!pairsByKey.TryGetValue(key, out TouchingPair? pair))
        {
            pair = spare.Count > 0 ? spare.Pop() : new TouchingPair();
            (pair.A, pair.B, pair.IsTold) = (a, b, false);
            pair.Step = Clock.Step - 1;
            pairsByKey[key] = pair;
            pairs.Add(pair);
        }
        if (pair.Step != Clock.Step)
        {
            pair.Step = Clock.Step;
            pair.Count = 0;
            pair.Impulse = default;
        }
        return pair;
    }

    static void TellContacts()
    {
        int kept = 0;
        int all = pairs.Count;
        for (int i = 0; i < all; i++)
        {
            TouchingPair pair = pairs[i];
            bool exists =
                pair.A.isPlaced && pair.B.isPlaced && !pair.A.destroyed && !pair.B.destroyed;
            if (exists && pair.Step == Clock.Step)
            {
                Tell(pair, pair.IsTold ? Meeting.ContactStay : Meeting.ContactBegin);
                pair.IsTold = true;
            }
            // Objects count as touching until several steps have passed without force between them, as a rocking object may
            // lift off for a moment. Sleeping objects go on touching, because their contacts aren't calculated.
            else if (!exists || pair.Step < Clock.Step - 2 && !(Rests(pair.A) && Rests(pair.B)))
            {
                pair.Count = 0;
                pair.Impulse = default;
                if (exists)
                    Tell(pair, Meeting.ContactEnd);
                pairsByKey.Remove(Key(pair.A.number, pair.B.number));
                pair.A = pair.B = null!;
                spare.Push(pair);
                continue;
            }
            pairs[kept++] = pair;
        }
        pairs.RemoveRange(kept, all - kept);
    }

    static bool Rests(Collider collider) => collider.body is null || collider.body.IsAsleep;

    static void Tell(TouchingPair pair, Meeting meeting)
    {
        // A listener may destroy objects, so read both colliders before the first call.
        (Collider a, Collider b) = (pair.A, pair.B);
        if ((a.interests.Of(a) & meeting) != 0)
        {
            contact.See(pair, false);
            Interests.Tell(a, meeting, contact, b);
        }
        if ((b.interests.Of(b) & meeting) != 0)
        {
            contact.See(pair, true);
            Interests.Tell(b, meeting, contact, a);
        }
    }

    static void ResetContacts()
    {
        touches.Clear();
        pairs.Clear();
        pairsByKey.Clear();
        spare.Clear();
    }
}
