using System.Runtime.InteropServices;

namespace Vostrane.Engine;

static partial class Simulation
{
    /// <summary>
    /// Bodies that a step has something to do for, in the order of all: those that are awake, were pushed or put elsewhere, or
    /// came to rest just now. Most of a level lies still, and merely to look at it would take longer than all else.
    /// </summary>
    static readonly List<RigidBody> busy = [];

    internal static ReadOnlySpan<RigidBody> Busy => CollectionsMarshal.AsSpan(busy);

    /// <summary>Bodies that were woken and join the list of busy ones when it is next rebuilt.</summary>
    static readonly List<RigidBody> stirred = [];

    /// <summary>There is something to do for a body, asleep or not.</summary>
    public static void Stir(RigidBody body)
    {
        if (body.isBusy)
            return;
        body.isBusy = true;
        stirred.Add(body);
    }

    /// <summary>Takes up what was stirred, and what the library itself has woken.</summary>
    static void GatherBusy()
    {
        foreach (Jitter2.Dynamics.RigidBody raw in World.RigidBodies.Active)
            if (raw.Tag is RigidBody { isBusy: false } woken)
                Stir(woken);
        foreach (RigidBody body in stirred)
        {
            busy.Add(body);
            PutInOrder(busy.Count - 1);
        }
        stirred.Clear();
    }

    static void PutInOrder(int at)
    {
        RigidBody body = busy[at];
        for (; at > 0 && busy[at - 1].place > body.place; at--)
            busy[at] = busy[at - 1];
        busy[at] = body;
    }

    static void LetRest()
    {
        int kept = 0;
        for (int i = 0; i < busy.Count; i++)
        {
            RigidBody body = busy[i];
            body.isBusy = !body.IsSettled;
            if (body.isBusy)
                busy[kept++] = body;
        }
        busy.RemoveRange(kept, busy.Count - kept);
    }
}
