namespace Vostrane.Engine;

static partial class Simulation
{
    /// <summary>For each layer, the layers that it collides with, one bit for each.</summary>
    static readonly uint[] layers = new uint[32];

    static readonly HashSet<ulong> ignoredColliders = [];

    /// <summary>
    /// Pairs of bodies that don't collide with each other, such as those connected by a joint. The value counts the requests
    /// for this, as several joints may connect the same pair.
    /// </summary>
    static readonly Dictionary<ulong, int> ignoredBodies = [];

    /// <summary>Pairs of bodies that also ignore each other in ray and sphere casts.</summary>
    static readonly HashSet<ulong> passing = [];

    public static void SetLayerCollision(int a, int b, bool on)
    {
        a &= 31;
        b &= 31;
        if (GetLayerCollision(a, b) == on)
            return;
        layers[a] = on ? layers[a] | 1u << b : layers[a] & ~(1u << b);
        layers[b] = on ? layers[b] | 1u << a : layers[b] & ~(1u << a);
        // Remove the stored contacts, which would still act between objects that no longer collide.
        foreach (RigidBody body in bodies)
            body.ForgetContacts();
    }

    public static bool GetLayerCollision(int a, int b) => (layers[a & 31] >> (b & 31) & 1) != 0;

    public static void IgnorePair(Collider a, Collider b, bool on)
    {
        if (
            on
                ? !ignoredColliders.Add(Key(a.number, b.number))
                : !ignoredColliders.Remove(Key(a.number, b.number))
        )
            return;
        a.ignoresSome = true;
        b.ignoresSome = true;
        a.Body?.ForgetContacts();
        b.Body?.ForgetContacts();
    }

    public static void ForgetIgnored(Collider gone) =>
        ignoredColliders.RemoveWhere(key =>
            (int)(key >> 32) == gone.number || (int)key == gone.number
        );

    public static void IgnorePair(RigidBody a, RigidBody b, bool on)
    {
        ulong key = Key(a.number, b.number);
        int count = ignoredBodies.GetValueOrDefault(key) + (on ? 1 : -1);
        if (count > 0)
            ignoredBodies[key] = count;
        else
            ignoredBodies.Remove(key);
        a.ForgetContacts();
        b.ForgetContacts();
    }

    /// <summary>Lets two bodies pass through each other; wheels of the one don't stand on the other either.</summary>
    public static void PassThrough(RigidBody a, RigidBody b, bool on)
    {
        IgnorePair(a, b, on);
        if (on)
            passing.Add(Key(a.number, b.number));
        else
            passing.Remove(Key(a.number, b.number));
    }

    static bool Passes(RigidBody? a, RigidBody? b) =>
        passing.Count > 0
        && a is not null
        && b is not null
        && passing.Contains(Key(a.number, b.number));

    static ulong Key(int a, int b) => a < b ? (ulong)a << 32 | (uint)b : (ulong)b << 32 | (uint)a;

    /// <summary>Whether two colliders can collide, or detect each other as triggers.</summary>
    public static bool Meet(Collider a, Collider b)
    {
        if (a.destroyed || b.destroyed || !GetLayerCollision(a.owner.Layer, b.owner.Layer))
            return false;
        if (a.ignoresSome && b.ignoresSome && ignoredColliders.Contains(Key(a.number, b.number)))
            return false;
        if (a.body is { } x && !x.DetectCollisions || b.body is { } y && !y.DetectCollisions)
            return false;
        return ignoredBodies.Count == 0
            || a.body is null
            || b.body is null
            || !ignoredBodies.ContainsKey(Key(a.body.number, b.body.number));
    }
}
