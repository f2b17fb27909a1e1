using System.Numerics;
using Jitter2.Dynamics;

namespace Vostrane.Engine;

public sealed partial class RigidBody
{
    // Position of the object's origin after the last physics step. The position after the step before is kept too, for
    // blending.
    [NotCopied]
    Vector3 position,
        lastPosition;

    [NotCopied]
    Quaternion rotation,
        lastRotation;

    // Positions by which the body detects that game code has moved its object. askedPosition is the one that physics last
    // gave the object; shownPosition is what the object then returned, which can differ by rounding. If the object later
    // returns another position, game code has moved it.
    [NotCopied]
    Vector3 askedPosition,
        shownPosition;

    [NotCopied]
    Quaternion askedRotation,
        shownRotation;

    /// <summary>Speed in metres per second from which moving a kinematic body counts as a jump, which pushes nothing.</summary>
    const float FastestCarry = 60;

    /// <summary>
    /// Whether game code has moved a kinematic body since the last physics step. If so, <see cref="carriedFrom"/> is the pose
    /// that the body had before.
    /// </summary>
    [NotCopied]
    bool isCarried;

    [NotCopied]
    (Vector3 Position, Quaternion Rotation) carriedFrom;

    /// <summary>
    /// Whether a parent of this object has a body too. When that body moves, this object moves along, so its own pose must
    /// then be set again.
    /// </summary>
    [NotCopied]
    bool isBelowAnother;

    /// <summary>
    /// The number of bodies among this object's parents. Bodies are sorted by it, so that parents are handled before their
    /// children.
    /// </summary>
    [NotCopied]
    internal int depth;

    // Position, rotation and centre of mass in the simulation. The public properties first apply changes that game code has
    // made to the object. These don't, so they can be read while such changes are being applied.
    internal Vector3 OriginNow => position;
    internal Quaternion RotationNow => rotation;
    internal Vector3 CentreNow => centreOfMass;

    /// <summary>Whether frames show a pose blended between the last two physics steps, which makes motion smooth.</summary>
    public bool Interpolate { get; set; } = true;

    /// <summary>
    /// The body's position in physics, even while a frame shows a blended one. Setting it makes the body jump there.
    /// </summary>
    public new Vector3 Position
    {
        get
        {
            Simulation.Sync();
            return raw is null ? owner.Position : position;
        }
        set
        {
            Simulation.Sync();
            if (raw is null)
                owner.Position = value;
            else
                owner.SetPose(value, rotation);
        }
    }

    public new Quaternion Rotation
    {
        get
        {
            Simulation.Sync();
            return raw is null ? owner.Rotation : rotation;
        }
        set
        {
            Simulation.Sync();
            if (raw is null)
                owner.Rotation = value;
            else
                owner.SetPose(position, value);
        }
    }

    /// <summary>Applies a pose that game code has set on the object or one of its parents.</summary>
    internal override void FollowObject()
    {
        if (raw is null)
            return;
        Simulation.OrderChanged();
        Vector3 p = owner.Position;
        Quaternion r = owner.Rotation;
        // Game code has moved the object if its pose isn't the one that physics last gave it. The simulation's own pose
        // doesn't tell, because between physics steps the object shows a blended one.
        bool moved = p != shownPosition;
        bool turned = r != shownRotation;
        if (moved || turned)
            Jump(moved ? p : position, turned ? r : rotation);
    }

    void Jump(Vector3 p, Quaternion r)
    {
        Simulation.Stir(this);
        if (!float.IsFinite(p.LengthSquared() + r.LengthSquared()))
        {
            Log.Error($"The body '{Name}' was put at a place that is no number");
            owner.ShowPose(position, rotation);
            return;
        }
        if (kinematic && !isCarried)
        {
            isCarried = true;
            carriedFrom = (raw!.Data.Position, raw.Data.Orientation);
        }
        (position, rotation) = (lastPosition, lastRotation) = (p, r);
        (shownPosition, shownRotation) = (owner.Position, owner.Rotation);
        askedPosition = new Vector3(float.NaN);
        Simulation.SolidsChanged();
        raw!.Data.Orientation = r;
        raw.Position = p + Vector3.Transform(centreOfMass, r);
    }

    /// <summary>
    /// Gives a kinematic body the velocity that leads to the place where game code put it, so that it pushes objects in
    /// its way and carries those on top of it.
    /// </summary>
    void Carry(float seconds)
    {
        ref RigidBodyData data = ref raw!.Data;
        (Vector3 from, Quaternion turnedFrom) = carriedFrom;
        Vector3 way = (Vector3)data.Position - from;
        // If the body has moved farther than it could at the greatest believable speed, game code has made it jump.
        if (way.Length() > FastestCarry * seconds)
        {
            isCarried = false;
            return;
        }
        Quaternion turn = (Quaternion)data.Orientation * Quaternion.Conjugate(turnedFrom);
        if (turn.W < 0)
            turn = -turn;
        Vector3 axis = new(turn.X, turn.Y, turn.Z);
        float sine = axis.Length();
        data.Velocity = way / seconds;
        data.AngularVelocity =
            sine < 1e-6f ? default : axis * (2 * MathF.Atan2(sine, turn.W) / sine / seconds);
        data.Position = from;
        data.Orientation = turnedFrom;
    }

    internal void AfterSimulation()
    {
        isDozing = isDozing && Dozes(raw!.Data);
        if (isCarried)
        {
            isCarried = false;
            ref RigidBodyData carried = ref raw!.Data;
            carried.Velocity = carried.AngularVelocity = default;
            carried.Orientation = rotation;
            carried.Position = position + Vector3.Transform(centreOfMass, rotation);
        }
        (lastPosition, lastRotation) = (position, rotation);
        ref RigidBodyData data = ref raw!.Data;
        if (!IsAsleep)
            asked.Known = 0;
        if (data.IsActive && !kinematic)
        {
            LimitSpeed(ref data);
            rotation = data.Orientation;
            position = data.Position - Vector3.Transform(centreOfMass, rotation);
        }
        Show(position, rotation);
    }

    /// <summary>Whether the body rests and its object hasn't been moved since the last step, so that a step can skip it.</summary>
    internal bool IsSettled
    {
        get
        {
            ref RigidBodyData data = ref raw!.Data;
            return !data.IsActive
                && !isPushed
                && !isCarried
                && !isDozing
                && !isBelowAnother
                && position == lastPosition
                && rotation == lastRotation
                && position == askedPosition
                && rotation == askedRotation
                && earlierCentre == (Vector3)data.Position
                && earlierVelocity == (Vector3)data.Velocity
                && earlierAngularVelocity == (Vector3)data.AngularVelocity;
        }
    }

    internal void ShowPhysicsPose() => Show(position, rotation);

    internal void ShowBlendedPose(float fraction)
    {
        if (!Interpolate || position == lastPosition && rotation == lastRotation)
            Show(position, rotation);
        else
            Show(
                Vector3.Lerp(lastPosition, position, fraction),
                Quaternion.Lerp(lastRotation, rotation, fraction)
            );
    }

    void Show(Vector3 p, Quaternion r)
    {
        if (!isBelowAnother && p == askedPosition && r == askedRotation)
            return;
        (askedPosition, askedRotation) = (p, r);
        owner.ShowPose(p, r);
        (shownPosition, shownRotation) = (owner.Position, owner.Rotation);
    }

    internal int FindAbove()
    {
        depth = 0;
        for (GameObject? o = owner.Parent; o is not null; o = o.Parent)
            if (o.Get<RigidBody>() is { raw: not null })
                depth++;
        isBelowAnother = depth > 0;
        if (isBelowAnother)
            Simulation.Stir(this);
        return depth;
    }
}
