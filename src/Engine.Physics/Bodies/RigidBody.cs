using System.Numerics;
using Jitter2.Dynamics;
using Raw = Jitter2.Dynamics.RigidBody;

namespace Vostrane.Engine;

/// <summary>Turns an object, with all colliders on it and below it, into a single body that forces can move.</summary>
[Order(-20000)]
public sealed partial class RigidBody : Component
{
    static int count;

    /// <summary>All running bodies. Looping over a span creates no garbage.</summary>
    public static ReadOnlySpan<RigidBody> All => Simulation.Bodies;

    /// <summary>The bodies that may be moving. They are far fewer than all, so looping over them is quick.</summary>
    public static ReadOnlySpan<RigidBody> Stirring => Simulation.Busy;

    /// <summary>The body's number, in order of creation. It identifies the body and never changes.</summary>
    [NotCopied]
    internal readonly int number = ++count;

    /// <summary>The physics library's body, which exists while the component runs.</summary>
    [NotCopied]
    internal Raw? raw;

    /// <summary>Colliders that currently belong to the body.</summary>
    [NotCopied]
    internal readonly List<Collider> colliders = [];

    [NotCopied]
    internal Neighbourhood neighbourhood;

    /// <summary>The body's index in the simulation's list of all running bodies.</summary>
    [NotCopied]
    internal int place;

    /// <summary>
    /// Whether the next physics step must handle the body, because it is awake, was moved or has just come to rest.
    /// </summary>
    [NotCopied]
    internal bool isBusy;

    /// <summary>
    /// A body is regarded as at rest if it moves slower than this (in metres per second) and rotates slower than this (in
    /// radians per second).
    /// </summary>
    const float Calm = 0.3f;

    bool kinematic;
    bool detectCollisions = true;
    bool canSleep = true;

    /// <summary>
    /// The number of attached spring joints (ropes) that keep the body awake; asleep, it could stay hanging in the air.
    /// </summary>
    [NotCopied]
    int wakeful;

    /// <summary>Air resistance: the fraction of its speed that the body loses each second.</summary>
    public float Drag { get; set; }

    public float AngularDrag { get; set; } = 0.05f;

    /// <summary>Limit for the body's angular speed, in radians per second.</summary>
    public float MaxAngularVelocity { get; set; } = 7;

    public bool UseGravity { get; set; } = true;

    /// <summary>Whether the body is moved by game code only. It pushes other bodies, but nothing pushes it.</summary>
    public bool Kinematic
    {
        get => kinematic;
        set
        {
            if (kinematic == value)
                return;
            kinematic = value;
            if (raw is null)
                return;
            ClearPushes();
            raw.Velocity = default;
            raw.AngularVelocity = default;
            raw.MotionType = value ? MotionType.Kinematic : MotionType.Dynamic;
        }
    }

    /// <summary>Whether the body takes part in collisions. If false, nothing touches it and no trigger detects it.</summary>
    public bool DetectCollisions
    {
        get => detectCollisions;
        set
        {
            if (detectCollisions == value)
                return;
            detectCollisions = value;
            asked.Known = 0;
            ForgetContacts();
            WakeUp();
        }
    }

    /// <summary>Whether the body's path is tested in each step, so that it doesn't pass through thin walls when it is fast.</summary>
    public bool Continuous { get; set; }

    public bool CanSleep
    {
        get => canSleep;
        set
        {
            canSleep = value;
            UpdateSleep();
        }
    }

    /// <summary>
    /// Whether the body is falling asleep, which takes the simulation a step or two. Meanwhile no force moves it unless
    /// something touches it.
    /// </summary>
    [NotCopied]
    bool isDozing;

    public bool IsAsleep => isDozing || raw is { IsActive: false };

    public void WakeUp()
    {
        isDozing = false;
        raw?.SetActivationState(true);
    }

    bool Dozes(in RigidBodyData data) =>
        data.IsActive
        && data.Velocity.LengthSquared() < Calm * Calm
        && data.AngularVelocity.LengthSquared() < Calm * Calm;

    /// <summary>Puts the body to sleep: it stays where it is until something touches or moves it.</summary>
    public void Sleep()
    {
        if (raw is null)
            return;
        ClearPushes();
        raw.Velocity = default;
        raw.AngularVelocity = default;
        raw.SetActivationState(false);
        isDozing = true;
        Simulation.Stir(this);
    }

    /// <summary>
    /// Keeps the body awake for a joint, or lets it sleep again. Without this a rope could hold a sleeping body in the air.
    /// </summary>
    internal void KeepAwake(bool on)
    {
        wakeful += on ? 1 : -1;
        UpdateSleep();
    }

    void UpdateSleep()
    {
        if (raw is not null)
            raw.DeactivationTime =
                canSleep && wakeful == 0 ? TimeSpan.FromSeconds(1) : TimeSpan.MaxValue;
    }

    internal void ForgetContacts() => raw?.ClearContactCache();

    protected internal override void OnEnabled()
    {
        // Take the physics library's body from the pool of unused ones: a tree that is hit gets a body in the middle of a
        // physics step, which shouldn't allocate memory.
        raw = Simulation.TakeGround();
        raw.Tag = this;
        // Switch off the physics library's own gravity, forces and damping: they would act one step late, or depend on the
        // number of steps instead of on time.
        raw.AffectedByGravity = false;
        raw.Damping = (0, 0);
        raw.MotionType = kinematic ? MotionType.Kinematic : MotionType.Dynamic;
        UpdateSleep();
        Jump(owner.Position, owner.Rotation);
        isCarried = false;
        if (!kinematic)
        {
            raw.Velocity = velocity;
            raw.AngularVelocity = angularVelocity;
        }
        owner.AddFollower(1);
        Simulation.Add(this);
        Simulation.Refresh(this);
        RefreshColliders(owner);
    }

    protected internal override void OnDisabled()
    {
        Simulation.Remove(this);
        owner.AddFollower(-1);
        foreach (Collider collider in colliders.ToArray())
        {
            collider.Lift();
            if (collider.running)
                Simulation.Refresh(collider);
        }
        velocity = angularVelocity = default;
        ClearPushes();
        Simulation.World.Remove(raw!);
        raw = null;
    }

    /// <summary>
    /// Finds again which body each collider on this object and below it belongs to. Called when a body starts to run, because
    /// it takes over colliders that had no body, or belonged to one further up.
    /// </summary>
    static void RefreshColliders(GameObject o)
    {
        if (o.followers == 0)
            return;
        foreach (Component c in o.components)
            if (c is Collider { running: true } collider)
                Simulation.Refresh(collider);
        foreach (GameObject child in o.children)
            RefreshColliders(child);
    }
}
