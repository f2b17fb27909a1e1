using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

/// <summary>
/// All solid colliders of a body as a single entry in the broad phase. A vehicle has dozens of colliders, which are tested
/// one by one only when something is near. A collider or trigger without a body has a bundle of its own.
/// </summary>
sealed class Bundle(RigidBody? body) : RigidBodyShape
{
    readonly List<Part> parts = [];

    /// <summary>The bounding box around all of the body's collider shapes, relative to the body's origin.</summary>
    Bounds box = Bounds.Empty;

    /// <summary>
    /// Whether the bounding box may be larger than needed, because one of the colliders in it was moved or removed.
    /// </summary>
    bool isLoose;

    public RigidBody? Body => body;

    public List<Part> Parts => parts;

    // Centre of the bounding box around all parts, measured from the body's origin. Reach is half the box's size.
    public Vector3 Middle => box.Centre;
    public Vector3 Reach => box.Size / 2;

    /// <summary>
    /// The part that is being tested, or was just hit by a ray. The physics library knows only one shape for each body, so
    /// the bundle takes on the form of one part after the other.
    /// </summary>
    public Part? Shown { get; set; }

    Vector3 CentreOfMass => body?.CentreNow ?? default;

    public Quaternion Rotation =>
        RigidBody is null ? Quaternion.Identity : RigidBody.Data.Orientation;

    /// <summary>
    /// The body's origin in the world, from which the positions of its collider shapes are measured. The centre of mass may
    /// be elsewhere.
    /// </summary>
    public Vector3 Origin =>
        RigidBody is null
            ? default
            : RigidBody.Data.Position - Vector3.Transform(CentreOfMass, Rotation);

    public Axes Axes => new(Rotation, Origin);

    public void Add(Part part)
    {
        parts.Add(part);
        Include(part);
    }

    public void Remove(Part part)
    {
        parts.Remove(part);
        isLoose = true;
    }

    /// <summary>Enlarges the bounding box if a collider's part was moved out of it. Returns whether the box has grown.</summary>
    public bool Moved(Part part)
    {
        isLoose = true;
        Bounds before = box;
        Include(part);
        return box != before;
    }

    void Include(Part part) =>
        box.Include(new Bounds(part.Middle - part.Reach, part.Middle + part.Reach));

    public override void CalculateBoundingBox(
        in JQuaternion orientation,
        in JVector position,
        out JBoundingBox around
    )
    {
        if (isLoose)
        {
            isLoose = false;
            box = Bounds.Empty;
            foreach (Part part in parts)
                Include(part);
        }
        Axes axes = new(orientation, position);
        Vector3 middle = axes.ToWorld(box.Centre - CentreOfMass);
        Vector3 reach = axes.ReachOf(box.Size / 2);
        Vector3 ahead = body?.Ahead ?? default;
        around = new JBoundingBox(
            middle - reach + Vector3.Min(ahead, default),
            middle + reach + Vector3.Max(ahead, default)
        );
    }

    public override void SupportMap(in JVector direction, out JVector result)
    {
        Shown!.Form.SupportMap(direction, out result);
        result -= (JVector)CentreOfMass;
    }

    public override void GetCenter(out JVector point)
    {
        Shown!.Form.GetCenter(out point);
        point -= (JVector)CentreOfMass;
    }

    /// <summary>
    /// Finds the nearest part hit by a ray. Parts that the current search ignores, or that contain the ray's start, are
    /// skipped.
    /// </summary>
    public override bool LocalRayCast(
        in JVector origin,
        in JVector direction,
        out JVector normal,
        out float lambda
    )
    {
        (normal, lambda) = (default, float.MaxValue);
        JVector from = origin + (JVector)CentreOfMass;
        foreach (Part part in parts)
            if (
                Simulation.IsWanted(part.Owner)
                && NarrowPhase.RayCast(part.Form, from, direction, out float way, out JVector up)
                && way > 0
                && way < lambda
            )
                (normal, lambda, Shown) = (up, way, part);
        return lambda < float.MaxValue;
    }
}
