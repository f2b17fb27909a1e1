using System.Numerics;
using Jitter2.Dynamics.Constraints;
using Jitter2.LinearMath;
using Raw = Jitter2.Dynamics.RigidBody;

namespace Vostrane.Engine;

/// <summary>Ties the body of its object to another body, or to the world.</summary>
public abstract class Joint : Component
{
    RigidBody? connectedBody;
    Vector3 anchorA;
    Vector3? anchorB;
    bool bodiesCollide;

    // The two connected bodies, as objects of the physics library. "second" is the body to which the joint belongs; "first"
    // is the other one, or a fixed body that stands for the world.
    [NotCopied]
    Raw? first,
        second;

    [NotCopied]
    RigidBody? own,
        other;

    [NotCopied]
    Vector3 firstAnchor;

    [NotCopied]
    bool isBuilt;

    [NotCopied]
    readonly List<Constraint> constraints = [];

    [NotCopied]
    BallSocket? socket;

    [NotCopied]
    FixedAngle? angle;

    /// <summary>
    /// Rotation of the joint's own body relative to the other one when they were connected. Joints that don't let the bodies
    /// rotate keep it.
    /// </summary>
    [NotCopied]
    Quaternion turn;

    /// <summary>The other body; null connects the joint to the world.</summary>
    public RigidBody? ConnectedBody
    {
        get => connectedBody;
        set
        {
            connectedBody = value;
            Release();
        }
    }

    /// <summary>The anchor in the space of the joint's own body.</summary>
    public Vector3 AnchorA
    {
        get => anchorA;
        set
        {
            anchorA = value;
            Reanchor();
        }
    }

    /// <summary>
    /// The anchor in the connected body's space, or in the world if there is no such body. If null, it is placed at the
    /// joint's own anchor when the joint is built.
    /// </summary>
    public Vector3? AnchorB
    {
        get => anchorB;
        set
        {
            anchorB = value;
            if (value is { } point)
                firstAnchor = point;
            Reanchor();
        }
    }

    /// <summary>Whether the two connected bodies can collide with each other.</summary>
    public bool BodiesCollide
    {
        get => bodiesCollide;
        set
        {
            if (bodiesCollide == value)
                return;
            Release();
            bodiesCollide = value;
        }
    }

    /// <summary>The force in newtons that breaks the joint.</summary>
    public float BreakForce { get; set; } = float.PositiveInfinity;

    /// <summary>The torque in newton metres that breaks the joint.</summary>
    public float BreakTorque { get; set; } = float.PositiveInfinity;

    /// <summary>The joint's force in the last step, in newtons.</summary>
    public float Force { get; private set; }

    /// <summary>The joint's torque in the last step, in newton metres.</summary>
    public float Torque { get; private set; }

    /// <summary>Raised after the joint broke, with the force that did it. The joint is destroyed then.</summary>
    public event Action<float>? Broke;

    protected internal override void OnEnabled() => Simulation.Add(this);

    protected internal override void OnDisabled()
    {
        Simulation.Remove(this);
        Release();
    }

    /// <summary>
    /// Connects the bodies if they aren't connected yet, and updates the stiffness and limits of springs and hinges.
    /// </summary>
    internal void Prepare(float seconds)
    {
        // The connection is only made in the first step, as the settings are made after the joint was added.
        RigidBody? mine = owner.GetInParents<RigidBody>();
        Raw? b = mine?.raw;
        // A joint whose other body was destroyed ends; it must not connect to the world instead.
        Raw? a = connectedBody is null ? Simulation.World.NullBody : connectedBody.raw;
        if (isBuilt && (destroyed || !ReferenceEquals(a, first) || !ReferenceEquals(b, second)))
            Release();
        if (destroyed || a is null || b is null || ReferenceEquals(a, b))
            return;
        if (!isBuilt)
        {
            (first, second) = (a, b);
            (own, other) = (mine, connectedBody);
            isBuilt = true;
            firstAnchor = anchorB ?? ToFirst(AnchorInWorld);
            if (!bodiesCollide && other is not null)
                Simulation.IgnorePair(own!, other, true);
            if (StaysAwake)
            {
                own!.KeepAwake(true);
                other?.KeepAwake(true);
            }
            Build();
            Reanchor();
        }
        Tune(seconds);
    }

    /// <summary>
    /// Changes one of the joint's settings, such as the strength of its spring. If the value is new, both connected bodies
    /// are woken.
    /// </summary>
    private protected void Set(ref float setting, float value)
    {
        if (setting == value)
            return;
        setting = value;
        own?.WakeUp();
        other?.WakeUp();
    }

    private protected virtual bool StaysAwake => false;

    private protected abstract void Build();

    private protected virtual void Tune(float seconds) { }

    /// <summary>The joint's force in newtons and torque in newton metres in the last step.</summary>
    private protected virtual (float Force, float Torque) Measure(float seconds)
    {
        Vector3 push = socket!.Impulse;
        if (angle is null)
            return (push.Length() / seconds, 0);
        Vector3 twist = -(Vector3)JVector.TransposedTransform(angle.Impulse, angle.Data.Jacobian);
        Vector3 fromAnchor = (Vector3)second!.Data.Position - AnchorInWorld;
        return (
            push.Length() / seconds,
            (twist + Vector3.Cross(fromAnchor, push)).Length() / seconds
        );
    }

    private protected T Make<T>()
        where T : Constraint, new()
    {
        T made = Simulation.World.CreateConstraint<T>(first!, second!);
        constraints.Add(made);
        return made;
    }

    /// <summary>Makes a constraint that keeps the anchors together.</summary>
    private protected void MakeSocket()
    {
        socket = Make<BallSocket>();
        socket.Initialize(AnchorInWorld);
        // The library's default softness lets the joint sag by centimetres.
        socket.Softness = 0;
        socket.Bias = 0.5f;
    }

    /// <summary>Makes constraints that keep the anchors together and stop the bodies from rotating relative to each other.</summary>
    private protected void MakeWeld()
    {
        MakeSocket();
        angle = Make<FixedAngle>();
        angle.Initialize();
        angle.Softness = 0;
        angle.Bias = 0.5f;
        turn = Quaternion.Conjugate(first!.Data.Orientation) * (Quaternion)second!.Data.Orientation;
    }

    private protected Vector3 AnchorInWorld =>
        (Vector3)second!.Data.Position + Vector3.Transform(SecondLocal, second.Data.Orientation);

    private protected Vector3 ToWorldDirection(Vector3 own) =>
        Vector3.Transform(own, second!.Data.Orientation);

    /// <summary>
    /// The anchor on the joint's own body, relative to that body's centre of mass. The physics library counts this body as
    /// the second one of the joint.
    /// </summary>
    private protected Vector3 SecondLocal => anchorA * own!.owner.WorldScale - own.CentreNow;

    private protected Vector3 FirstLocal =>
        other is null ? firstAnchor : firstAnchor * other.owner.WorldScale - other.CentreNow;

    Vector3 ToFirst(Vector3 world) =>
        other is null
            ? world
            : Vector3.Transform(world - other.OriginNow, Quaternion.Inverse(other.RotationNow))
                / other.owner.WorldScale;

    /// <summary>Whether the joint is connected to the given body.</summary>
    internal bool Holds(RigidBody body) =>
        isBuilt && (ReferenceEquals(own, body) || ReferenceEquals(other, body));

    /// <summary>Updates the anchors after one of them or a centre of mass has moved.</summary>
    internal void Reanchor()
    {
        if (!isBuilt || !first!.IsValid || !second!.IsValid)
            return;
        // Hold a welded body at its centre instead of its anchor. At the anchor a jolt would also turn the body, and the
        // solver's few iterations would transfer only a part of it.
        if (angle is not null)
            (socket!.Data.LocalAnchor1, socket.Data.LocalAnchor2) = (
                FirstLocal - Vector3.Transform(SecondLocal, turn),
                default
            );
        else if (socket is not null)
            (socket.Data.LocalAnchor1, socket.Data.LocalAnchor2) = (FirstLocal, SecondLocal);
        PlaceAnchors(FirstLocal, SecondLocal);
    }

    private protected virtual void PlaceAnchors(JVector first, JVector second) { }

    void Release()
    {
        if (!isBuilt)
            return;
        isBuilt = false;
        foreach (Constraint constraint in constraints)
            if (constraint.IsValid)
                Simulation.World.Remove(constraint);
        constraints.Clear();
        (socket, angle) = (null, null);
        if (!bodiesCollide && other is not null)
            Simulation.IgnorePair(own!, other, false);
        if (StaysAwake)
        {
            own!.KeepAwake(false);
            other?.KeepAwake(false);
        }
        (first, second) = (null, null);
    }

    /// <summary>Measures the joint's force and torque, and breaks the joint if one of them is too high.</summary>
    internal void CheckLoad(float seconds)
    {
        if (!isBuilt)
            return;
        (Force, Torque) = Measure(seconds);
        if (Force <= BreakForce && Torque <= BreakTorque)
            return;
        Release();
        GameObject.Destroy(this);
        Loop.Guard(() => Broke?.Invoke(Force), $"A listener to the broken joint of '{Name}'");
    }
}
