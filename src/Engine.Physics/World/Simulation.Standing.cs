using Jitter2.Dynamics;
using Raw = Jitter2.Dynamics.RigidBody;

namespace Vostrane.Engine;

static partial class Simulation
{
    /// <summary>
    /// Unused static bodies, kept for reuse because trees and stones around a vehicle are added and removed all the time.
    /// </summary>
    static readonly Stack<Raw> spareGrounds = [];

    /// <summary>
    /// Static bodies and contact pairs are kept in reserve, so that physics steps needn't allocate memory. Each reserve is
    /// refilled, by one in a frame, until it holds this many.
    /// </summary>
    const int Ready = 8;

    /// <summary>Takes a static body without shapes from the pool.</summary>
    public static Raw TakeGround()
    {
        if (spareGrounds.Count == 0)
            MakeGround();
        return spareGrounds.Pop();
    }

    static void MakeGround()
    {
        Raw ground = World.CreateRigidBody();
        ground.MotionType = MotionType.Static;
        spareGrounds.Push(ground);
    }

    /// <summary>Fills the pool of static bodies by one in each frame, so that physics steps needn't allocate any.</summary>
    static void MakeGroundsReady()
    {
        if (spareGrounds.Count < Ready)
            MakeGround();
    }

    public static void GiveBack(Raw ground, Bundle held)
    {
        foreach (Part part in held.Parts)
            ForgetContacts(ground, part);
        ground.RemoveShape(held, MassInertiaUpdateMode.Preserve);
        spareGrounds.Push(ground);
    }
}
