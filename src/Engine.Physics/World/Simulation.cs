using System.Numerics;
using System.Runtime.InteropServices;
using Jitter2;
using Jitter2.Collision;
using Jitter2.Dynamics;

namespace Vostrane.Engine;

/// <summary>The simulation behind <see cref="Physics"/>. It holds all active bodies, colliders and joints.</summary>
static partial class Simulation
{
    /// <summary>All running bodies. A body whose object is a child of another body's object comes after that one.</summary>
    static readonly List<RigidBody> bodies = [];

    internal static ReadOnlySpan<RigidBody> Bodies => CollectionsMarshal.AsSpan(bodies);

    static bool orderIsStale;

    public static World World { get; private set; } = null!;

    /// <summary>
    /// The number of bodies and shapes in the simulation. Bodies include the static ones that hold fixed shapes; shapes
    /// include triggers and terrains.
    /// </summary>
    public static (int Bodies, int Shapes) Size =>
        (
            World.RigidBodies.Count - spareGrounds.Count,
            World.DynamicTree.Proxies.Count + triggers.Proxies.Count
        );

    public static Vector3 Gravity { get; set; }

    static Simulation()
    {
        Begin();
        Loop.Simulate += Step;
        Loop.BeforeStep += ShowPhysicsPoses;
        Loop.BeforeFrame += ShowBlendedPoses;
        Loop.Resetting += Reset;
    }

    static void Begin()
    {
        // The physics use one thread and a fixed order of solving, so that a repeated run gives exactly the same result.
        World = new World
        {
            BroadPhaseFilter = new PairFilter(),
            SolveMode = SolveMode.Deterministic,
        };
        World.DynamicTree.Filter = static (a, b) => CanMove(a) || CanMove(b);
        KeepFewPairs(World.DynamicTree);
        World.PreSubStep += static step =>
        {
            GatherBusy();
            foreach (RigidBody body in busy)
                body.Push(step.SubstepDt);
        };
        World.PostSubStep += static _ => ReadImpulses();
        Gravity = new Vector3(0, -9.81f, 0);
        Array.Fill(layers, ~(1u << Layers.Low));
        layers[Layers.Low] = 0;
    }

    /// <summary>
    /// Whether the object can move. Pairs of two fixed objects are left out: there are thousands of trees and stones side by
    /// side.
    /// </summary>
    static bool CanMove(IDynamicTreeProxy thing) => thing is Bundle { Body: not null };

    static void Reset()
    {
        World.Dispose();
        bodies.Clear();
        busy.Clear();
        stirred.Clear();
        joints.Clear();
        staleColliders.Clear();
        staleBodies.Clear();
        terrains.Clear();
        ForgetChangedGround();
        ignoredColliders.Clear();
        ignoredBodies.Clear();
        passing.Clear();
        spareGrounds.Clear();
        ResetContacts();
        ResetTriggers();
        Begin();
    }

    public static void Add(RigidBody body)
    {
        bodies.Add(body);
        body.place = int.MaxValue;
        orderIsStale = true;
    }

    public static void Remove(RigidBody body)
    {
        bodies.Remove(body);
        if (!body.isBusy)
            return;
        body.isBusy = false;
        if (!busy.Remove(body))
            stirred.Remove(body);
    }

    static void Step(float seconds)
    {
        Sync();
        SettleOnChangedGround();
        for (int i = 0; i < joints.Count; i++)
            joints[i].Prepare(seconds);
        GatherBusy();
        foreach (RigidBody body in busy)
            body.BeforeSimulation(seconds);
        touches.Clear();
        World.Step(seconds, false);
        SolidsChanged();
        GatherBusy();
        foreach (RigidBody body in busy)
            body.AfterSimulation();
        LetRest();
        for (int i = joints.Count - 1; i >= 0; i--)
            joints[i].CheckLoad(seconds);
        TellContacts();
        AskTriggers();
    }
}
