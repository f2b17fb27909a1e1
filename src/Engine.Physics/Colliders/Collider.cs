using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;
using Raw = Jitter2.Dynamics.RigidBody;

namespace Vostrane.Engine;

/// <summary>
/// A solid shape, or a trigger that only detects. It belongs to the nearest body on its object or a parent; without one it
/// never moves by itself.
/// </summary>
[Order(-10000)]
public abstract class Collider : Component
{
    static int count;

    /// <summary>The collider's number, in order of creation.</summary>
    [NotCopied]
    internal readonly int number = ++count;

    /// <summary>The body that the collider belongs to; null without one.</summary>
    [NotCopied]
    internal RigidBody? body;

    /// <summary>The physics library's static body for a solid collider that belongs to no <see cref="RigidBody"/>.</summary>
    [NotCopied]
    internal Raw? ground;

    /// <summary>The collider's convex shape in the simulation; null for terrain, and for meshes without a body.</summary>
    [NotCopied]
    internal Part? part;

    /// <summary>
    /// For a collider without a body: its own bundle, by which the physics library finds it near other objects. Null if the
    /// collider belongs to a body.
    /// </summary>
    [NotCopied]
    Bundle? alone;

    /// <summary>
    /// Whether the collider's position or shape has changed, so that it must be updated before the next physics step or cast.
    /// </summary>
    [NotCopied]
    internal bool isStale;

    /// <summary>Whether the collider has been added to the simulation.</summary>
    [NotCopied]
    internal bool isPlaced;

    [NotCopied]
    internal bool ignoresSome;

    [NotCopied]
    internal Interests interests = new();

    /// <summary>
    /// The object's scale for which the shape was made. The scale that the object had when the collider was last placed is
    /// <see cref="placedScale"/>.
    /// </summary>
    [NotCopied]
    Vector3 madeForScale;

    [NotCopied]
    Vector3 placedScale;

    /// <summary>
    /// The value of <see cref="GameObject.moves"/> when this collider last looked for the body that it belongs to. If it has
    /// risen since, objects have got other parents, and the collider must look again.
    /// </summary>
    [NotCopied]
    int placedAfter;

    /// <summary>
    /// The shape, kept while the collider is switched off. Wheels are often switched, and calculating the mass of a convex
    /// hull takes long.
    /// </summary>
    [NotCopied]
    Part? made;

    /// <summary>
    /// For a collider without a body: its entry in the simulation's search for near objects. It is kept while the collider is
    /// switched off.
    /// </summary>
    [NotCopied]
    Bundle? madeAlone;

    bool isTrigger;
    bool sensesTriggers;

    /// <summary>Whether the collider is a trigger: it detects other colliders and stops none.</summary>
    [LevelValue]
    public bool IsTrigger
    {
        get => isTrigger;
        set
        {
            if (isTrigger == value)
                return;
            Lift();
            isTrigger = value;
            FormChanged();
        }
    }

    /// <summary>Whether this trigger also reports other triggers. This only works if the trigger belongs to a body.</summary>
    public bool SensesTriggers
    {
        get => sensesTriggers;
        set
        {
            sensesTriggers = value;
            if (body is not null)
                body.asked.Known = 0;
        }
    }

    public PhysicsMaterial Material { get; set; } = PhysicsMaterial.Default;

    public RigidBody? Body
    {
        get
        {
            if (!running)
                return FindBody();
            Simulation.Sync();
            return body;
        }
    }

    /// <summary>The bounding box along the world's axes.</summary>
    public Bounds Bounds => LocalBounds.Transformed(owner.ToWorld);

    private protected abstract Bounds LocalBounds { get; }

    /// <summary>
    /// Makes the convex shape for an object with a given scale. Also returns the shape's centre and rotation relative to the
    /// object. The centre is in metres, so the scale is already applied to it.
    /// </summary>
    private protected virtual (
        RigidBodyShape Shape,
        Vector3 Centre,
        Quaternion Rotation
    )? MakeShape(Vector3 scale) => null;

    /// <summary>
    /// Changes a dimension of the shape, such as its radius. If the value is new, the shape is marked to be made anew.
    /// </summary>
    private protected void Reform<T>(ref T measure, T value)
        where T : struct, IEquatable<T>
    {
        if (measure.Equals(value))
            return;
        measure = value;
        FormChanged();
    }

    /// <summary>Marks the shape as changed, so that it is made anew.</summary>
    private protected void FormChanged()
    {
        Lift();
        made = null;
        if (running)
            Simulation.Refresh(this);
    }

    protected internal override void OnEnabled()
    {
        owner.AddFollower(1);
        Simulation.Refresh(this);
    }

    protected internal override void OnDisabled()
    {
        owner.AddFollower(-1);
        Lift();
    }

    protected internal override void OnDestroyed()
    {
        if (ignoresSome)
            Simulation.ForgetIgnored(this);
    }

    RigidBody? FindBody()
    {
        for (GameObject? o = owner; o is not null; o = o.Parent)
            if (o.followers > 0 || !running)
                foreach (Component c in o.components)
                    if (
                        c is RigidBody { destroyed: false } found
                        && (!running || found.raw is not null)
                    )
                        return found;
        return null;
    }

    /// <summary>
    /// The collider's pose relative to its body or, without one, in the world. It is calculated from local poses only, so
    /// that a body's movement adds no rounding errors.
    /// </summary>
    (Vector3 Position, Quaternion Rotation, Vector3 Scale) PoseOn(GameObject? holder)
    {
        Vector3 p = default;
        Quaternion r = Quaternion.Identity;
        Vector3 s = Vector3.One;
        for (GameObject? o = owner; o is not null && !ReferenceEquals(o, holder); o = o.Parent)
        {
            p = o.LocalPosition + Vector3.Transform(p * o.LocalScale, o.LocalRotation);
            r = o.LocalRotation * r;
            s *= o.LocalScale;
        }
        if (holder is not null)
        {
            Vector3 scale = holder.WorldScale;
            p *= scale;
            s *= scale;
        }
        return (p, Quaternion.Normalize(r), s);
    }

    /// <summary>Adds the collider to its body or, without one, to the world.</summary>
    internal void Place()
    {
        if (!running || destroyed)
            return;
        Lift();
        RigidBody? found = FindBody();
        var (position, rotation, scale) = PoseOn(found?.owner);
        body = found;
        placedScale = scale;
        placedAfter = GameObject.moves;
        isPlaced = true;
        body?.colliders.Add(this);
        PlaceShape(position, rotation, scale);
        if (!isTrigger)
            NoteForm();
    }

    private protected virtual void PlaceShape(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        // If the scale is the same along all axes, the shape is made for a scale of 1 and then resized. So trees and stones
        // of all sizes can use shapes that were made in advance.
        bool fits = !isTrigger && scale.X > 0 && scale == new Vector3(scale.X);
        if (!Make(fits ? Vector3.One : scale))
            return;
        part = made!;
        part.Resize(fits ? scale.X : 1);
        part.Put(position, rotation);
        if (body is not null)
        {
            body.Add(part);
            return;
        }
        if (madeAlone is null || !ReferenceEquals(madeAlone.Parts[0], part))
        {
            madeAlone = new Bundle(null);
            madeAlone.Add(part);
        }
        alone = madeAlone;
        if (isTrigger)
            Simulation.Add(alone);
        else
        {
            part.Put(default, Quaternion.Identity);
            alone.Moved(part);
            ground = NewGround(position, rotation);
            ground.AddShape(alone, MassInertiaUpdateMode.Preserve);
            Simulation.SolidsChanged();
        }
    }

    /// <summary>Makes the shape of a collider that isn't running yet, so that switching it on later takes less time.</summary>
    public void MakeReady()
    {
        if (!running)
            Make(Vector3.One);
    }

    /// <summary>Whether the collider belongs to no body. It then never moves by itself, so its mass isn't needed.</summary>
    private protected bool Stands => (isPlaced ? body : FindBody()) is null;

    bool Make(Vector3 scale)
    {
        if (madeForScale != scale)
            made = null;
        madeForScale = scale;
        if (made is null && MakeShape(scale) is var (shape, centre, turn))
            made = new Part(this, shape, centre, turn);
        return made is not null;
    }

    private protected static Raw NewGround(Vector3 position, Quaternion rotation)
    {
        Raw ground = Simulation.TakeGround();
        ground.Data.Orientation = rotation;
        ground.Position = position;
        return ground;
    }

    /// <summary>Applies a pose that game code has set on the object or one of its parents.</summary>
    internal override void FollowObject()
    {
        if (!isPlaced)
            return;
        if (placedAfter != GameObject.moves && !ReferenceEquals(FindBody(), body))
        {
            Simulation.Refresh(this);
            return;
        }
        placedAfter = GameObject.moves;
        var (position, rotation, scale) = PoseOn(body?.owner);
        if (Vector3.DistanceSquared(scale, placedScale) > 1e-8f * scale.LengthSquared())
        {
            Simulation.Refresh(this);
            return;
        }
        MoveShape(position, rotation);
    }

    private protected virtual void MoveShape(Vector3 position, Quaternion rotation)
    {
        if (body is not null && part is not null)
        {
            part.Put(position, rotation);
            body.Moved(part);
        }
        else if (isTrigger && alone is not null)
        {
            part!.Put(position, rotation);
            alone.Moved(part);
            Simulation.Moved(alone);
        }
        else if (ground is not null)
        {
            if (
                ground.Data.Orientation == (JQuaternion)rotation
                && ground.Data.Position == (JVector)position
            )
                return;
            ground.Data.Orientation = rotation;
            ground.Position = position;
            Simulation.SolidsChanged();
        }
    }

    /// <summary>Takes the collider out of the simulation.</summary>
    internal void Lift()
    {
        if (!isPlaced)
            return;
        isPlaced = false;
        LiftShape();
        if (!isTrigger)
            NoteForm();
        body?.colliders.Remove(this);
        body = null;
    }

    private protected virtual void LiftShape()
    {
        if (part is not null && body is not null)
            body.Remove(part);
        else if (isTrigger && alone is not null)
            Simulation.Remove(alone);
        if (ground is not null)
        {
            if (alone is null)
                Simulation.World.Remove(ground);
            else
                Simulation.GiveBack(ground, alone);
            Simulation.SolidsChanged();
        }
        ground = null;
        alone = null;
        part = null;
    }

    void NoteForm()
    {
        if (body is null)
            return;
        body.formChanged = true;
        Simulation.Refresh(body);
    }
}
