using System.Runtime.InteropServices;

namespace Vostrane.Engine;

static partial class Simulation
{
    /// <summary>
    /// Bodies that a step must handle, in the order of all bodies: those that are awake, were pushed or moved, or have
    /// just come to rest. Most of a level's bodies sleep, and merely checking each would take longer than all the rest.
    /// </summary>
    static readonly List<RigidBody> busy = [];

    internal static ReadOnlySpan<RigidBody> Busy => CollectionsMarshal.AsSpan(busy);

    /// <summary>
    /// Bodies that have started to move, or may do so, since the list of busy bodies was last updated. They are added to it
    /// before the next step.
    /// </summary>
    static readonly List<RigidBody> stirred = [];

    /// <summary>Adds a body to those that the next step must handle, even if it is asleep.</summary>
    public static void Stir(RigidBody body)
    {
        if (body.isBusy)
            return;
        body.isBusy = true;
        stirred.Add(body);
    }

    /// <summary>
    /// Updates the list of bodies that the next step must handle: adds those that the game or the physics library has woken.
    /// </summary>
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
