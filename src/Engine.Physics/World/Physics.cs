using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Access to the physics simulation: gravity, collision layers, and searches with rays, spheres and boxes.</summary>
public static class Physics
{
    /// <summary>Gravity in metres per second squared.</summary>
    public static Vector3 Gravity
    {
        get => Simulation.Gravity;
        set => Simulation.Gravity = value;
    }

    /// <summary>Finds the nearest collider on a ray. Colliders around the start are ignored, and so are backs of triangles.</summary>
    public static bool RayCast(
        Vector3 from,
        Vector3 direction,
        float distance,
        uint mask,
        out Hit hit,
        RigidBody? ignore = null
    ) => Simulation.RayCast(from, direction, distance, mask, out hit, ignore);

    /// <summary>Finds the first collider that a moving sphere touches; the distance is the one that its centre moved.</summary>
    public static bool SphereCast(
        Vector3 from,
        float radius,
        Vector3 direction,
        float distance,
        uint mask,
        out Hit hit,
        RigidBody? ignore = null
    ) => Simulation.SphereCast(from, radius, direction, distance, mask, out hit, ignore);

    /// <summary>
    /// Finds the nearest hit on each collider along a ray, sorted by distance. Returns their number, which is limited by the
    /// room for results.
    /// </summary>
    public static int RayCastAll(
        Vector3 from,
        Vector3 direction,
        float distance,
        uint mask,
        Span<Hit> hits,
        RigidBody? ignore = null
    ) => Simulation.RayCastAll(from, direction, distance, mask, hits, ignore);

    /// <summary>Finds colliders that touch a sphere, and puts them into a list that is emptied first.</summary>
    public static int OverlapSphere(
        Vector3 centre,
        float radius,
        uint mask,
        List<Collider> found
    ) => Simulation.OverlapSphere(centre, radius, mask, found);

    /// <summary>Finds colliders that touch a rotated box, and puts them into a list that is emptied first.</summary>
    public static int OverlapBox(
        Vector3 centre,
        Vector3 halfSize,
        Quaternion rotation,
        uint mask,
        List<Collider> found
    ) => Simulation.OverlapBox(centre, halfSize, rotation, mask, found);

    public static void SetLayerCollision(int a, int b, bool on) =>
        Simulation.SetLayerCollision(a, b, on);

    public static bool GetLayerCollision(int a, int b) => Simulation.GetLayerCollision(a, b);

    /// <summary>Lets two colliders pass through each other, or collide again.</summary>
    public static void IgnorePair(Collider a, Collider b, bool on = true) =>
        Simulation.IgnorePair(a, b, on);

    /// <summary>
    /// Lets two bodies pass through each other, or takes that back. Calls are counted: the bodies collide again only when
    /// each call has been taken back.
    /// </summary>
    public static void IgnorePair(RigidBody a, RigidBody b, bool on) =>
        Simulation.IgnorePair(a, b, on);

    /// <summary>
    /// Lets two bodies pass through each other, like IgnorePair, but also affects ray and sphere casts: those that ignore one
    /// body ignore the other too. So the wheels of one vehicle don't stand on the other.
    /// </summary>
    public static void PassThrough(RigidBody a, RigidBody b, bool on) =>
        Simulation.PassThrough(a, b, on);
}
