using System.Runtime.InteropServices;

namespace Vostrane.Game;

/// <summary>
/// Warns trees, fences and other obstacles when a vehicle comes near, so that hundreds of them needn't check for themselves.
/// </summary>
static class Approach
{
    /// <summary>
    /// Seconds before a collision at which an obstacle is told of the vehicle, so that it can prepare for the blow. The
    /// obstacle is also told if it is less than <see cref="Margin"/> metres from the vehicle's body, because bumpers and
    /// wheels stick out.
    /// </summary>
    const float Ahead = 0.06f;
    const float Margin = 0.7f;

    /// <summary>Distance in metres from a vehicle beyond which obstacles are ignored, because it can't touch them yet.</summary>
    const float Farthest = 9;

    static readonly List<IStanding> standing = [];

    /// <summary>
    /// The obstacles' x coordinates; <see cref="northings"/> has their z coordinates. A new obstacle has NaN in both lists
    /// until the next physics step, because it may still be moved before that.
    /// </summary>
    static readonly List<float> eastings = [];
    static readonly List<float> northings = [];
    static readonly List<int> coming = [];
    static readonly List<IStanding> near = [];

    static Approach()
    {
        Loop.BeforeStep += Look;
        Loop.Resetting += Forget;
    }

    static void Forget()
    {
        standing.Clear();
        eastings.Clear();
        northings.Clear();
        coming.Clear();
    }

    public static void Add(IStanding one)
    {
        one.Number = standing.Count;
        standing.Add(one);
        eastings.Add(float.NaN);
        northings.Add(float.NaN);
        coming.Add(one.Number);
    }

    public static void Remove(IStanding one)
    {
        int last = standing.Count - 1;
        standing[one.Number] = standing[last];
        (eastings[one.Number], northings[one.Number]) = (eastings[last], northings[last]);
        standing[last].Number = one.Number;
        if (float.IsNaN(eastings[last]))
            coming.Add(one.Number);
        standing.RemoveAt(last);
        eastings.RemoveAt(last);
        northings.RemoveAt(last);
    }

    /// <summary>The tree, fence or other obstacle that stands exactly at a position; null if there is none.</summary>
    public static IStanding? At(Vector3 place) =>
        standing.Find(one =>
            one is Component there && Vector3.DistanceSquared(there.Position, place) < 0.01f
        );

    /// <summary>
    /// Whether a vehicle is so near to an obstacle's position that it is about to hit the obstacle. The faster the vehicle,
    /// the earlier this is true.
    /// </summary>
    public static bool Touches(IHeavy vehicle, Vector3 place) =>
        Covers(vehicle, place, Margin + vehicle.myBody!.Velocity.Length() * Ahead);

    /// <summary>Whether a position lies under, in or above a vehicle's body, or at most <c>margin</c> metres beside it.</summary>
    public static bool Covers(IHeavy vehicle, Vector3 place, float margin)
    {
        RigidBody moved = vehicle.myBody!;
        Vector3 at = moved.Object.InverseTransformDirection(place - moved.Position);
        Bounds body = vehicle.BodyBounds;
        return MathF.Abs(at.X - body.Centre.X) < body.Size.X / 2 + margin
            && MathF.Abs(at.Z - body.Centre.Z) < body.Size.Z / 2 + margin;
    }

    /// <summary>As <see cref="Covers(IHeavy, Vector3, float)"/>, for the point of a box that is nearest to the vehicle.</summary>
    public static bool Covers(IHeavy vehicle, BoxCollider part, float margin)
    {
        Vector3 half = part.Size / 2;
        Vector3 near = Vector3.Clamp(
            part.Object.InverseTransformPoint(vehicle.myBody!.Position),
            part.Centre - half,
            part.Centre + half
        );
        return Covers(vehicle, part.Object.TransformPoint(near), margin);
    }

    static void Look()
    {
        foreach (int number in coming)
            if (number < standing.Count && standing[number] is Component one)
                (eastings[number], northings[number]) = (one.Position.X, one.Position.Z);
        coming.Clear();
        foreach (RigidBody body in RigidBody.Stirring)
            if (
                !body.Kinematic
                && !body.IsAsleep
                && body.Mass > 200
                && body.Velocity.LengthSquared() > 0.04f
                && body.Get<IHeavy>() is { myBody: not null } vehicle
            )
                Pass(vehicle, body.Position);
    }

    static void Pass(IHeavy vehicle, Vector3 at)
    {
        near.Clear();
        ReadOnlySpan<float> x = CollectionsMarshal.AsSpan(eastings);
        ReadOnlySpan<float> z = CollectionsMarshal.AsSpan(northings);
        // Compares the vehicle's distance to several obstacles in one vector operation. Most obstacles are far away, so they
        // are skipped together.
        int first = 0;
        for (int many = Vector<float>.Count; first + many <= x.Length; first += many)
        {
            Vector<float> aside = new Vector<float>(x[first..]) - new Vector<float>(at.X);
            Vector<float> ahead = new Vector<float>(z[first..]) - new Vector<float>(at.Z);
            Vector<float> apart = aside * aside + ahead * ahead;
            if (Vector.LessThanOrEqualAny(apart, new Vector<float>(Farthest * Farthest)))
                Gather(first, first + many, at);
        }
        Gather(first, x.Length, at);
        // An obstacle's reaction may remove it and others from the list, so check that each is still there.
        foreach (IStanding one in near)
            if (one is Component there && there != null)
                one.OnNear(vehicle);
    }

    static void Gather(int first, int end, Vector3 at)
    {
        for (int i = first; i < end; i++)
        {
            float x = eastings[i] - at.X;
            float z = northings[i] - at.Z;
            if (x * x + z * z <= Farthest * Farthest)
                near.Add(standing[i]);
        }
    }
}
