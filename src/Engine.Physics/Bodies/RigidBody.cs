using System.Numerics;
using Jitter2.Dynamics;
using Raw = Jitter2.Dynamics.RigidBody;

namespace Vostrane.Engine;

/// <summary>Makes an object and the colliders on it and below it one body that forces move.</summary>
[Order(-20000)]
public sealed partial class RigidBody : Component
{
    static int count;

    /// <summary>All running bodies. A span, because walking over it leaves no garbage.</summary>
    public static ReadOnlySpan<RigidBody> All => Simulation.Bodies;

    /// <summary>The bodies that may move: far fewer than all, so quick to loop over.</summary>
    public static ReadOnlySpan<RigidBody> Stirring => Simulation.Busy;

    /// <summary>The body's number, in the order in which they were made.</summary>
    [NotCopied]
    internal readonly int number = ++count;

    /// <summary>The body in the simulation while the component runs.</summary>
    [NotCopied]
    internal Raw? raw;

    /// <summary>Colliders that currently belong to the body.</summary>
    [NotCopied]
    internal readonly List<Collider> colliders = [];

    [NotCopied]
    internal Neighbourhood neighbourhood;

    /// <summary>The body's index in the list of running bodies.</summary>
    [NotCopied]
    internal int place;

    /// <summary>Steps have something to do for it.</summary>
    [NotCopied]
    internal bool isBusy;

    /// <summary>Metres and radians a second below which the simulation takes a body for one at rest.</summary>
    const float Calm = 0.3f;

    bool kinematic;
    bool detectCollisions = true;
    bool canSleep = true;

    /// <summary>The number of joints that must keep the body awake, as they would get stuck if it slept.</summary>
    [NotCopied]
    int wakeful;

    /// <summary>The part of the speed lost each second.</summary>
    public float Drag { get; set; }

    public float AngularDrag { get; set; } = 0.05f;

    /// <summary>Radians per second.</summary>
    public float MaxAngularVelocity { get; set; } = 7;

    public bool UseGravity { get; set; } = true;

    /// <summary>Moved by game code only, and pushes others.</summary>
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

    /// <summary>Off: nothing touches the body and no trigger senses it.</summary>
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

    /// <summary>Keeps a fast body from passing through thin walls.</summary>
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
    /// Set while the body falls asleep: the simulation takes a step or two for it, in which no force moves the body
    /// unless something touches it.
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

    /// <summary>Stops the body where it is until something touches or moves it.</summary>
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

    /// <summary>Keeps the body awake for a joint: a rope would hold a sleeping body in the air.</summary>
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
        // A tree that is hit becomes a body within a physics step: taking one from the pool avoids garbage there.
        raw = Simulation.TakeGround();
        raw.Tag = this;
        // The library's own gravity, forces and damping would act a step late or by the step instead of by the second.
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

    /// <summary>Colliders below it may have stood by themselves or belonged to a body further up.</summary>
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
