using System.Runtime.InteropServices;

namespace Vostrane.Game;

/// <summary>Tells what stands in the way of vehicles that they are about to touch it.</summary>
static class Approach
{
    /// <summary>Seconds of driving to look ahead, and metres on all sides for bumpers and wheels.</summary>
    const float Ahead = 0.06f;
    const float Margin = 0.7f;

    /// <summary>Metres from a vehicle beyond which nothing is about to be touched.</summary>
    const float Farthest = 8;

    // Vehicles that move, and where they are, seen from above: each tree asks for these alone in most steps.
    static readonly List<IHeavy> moving = [];
    static readonly List<Vector2> places = [];
    static long lookedAt = -1;

    /// <summary>The vehicle that is about to touch what stands at a place, if there is one.</summary>
    public static IHeavy? To(Vector3 place)
    {
        if (lookedAt != Clock.Step)
            Look();
        Vector2 at = new(place.X, place.Z);
        ReadOnlySpan<Vector2> near = CollectionsMarshal.AsSpan(places);
        for (int i = 0; i < near.Length; i++)
            if (
                Vector2.DistanceSquared(near[i], at) <= Farthest * Farthest
                && Touches(moving[i], place)
            )
                return moving[i];
        return null;
    }

    static bool Touches(IHeavy vehicle, Vector3 place)
    {
        RigidBody moved = vehicle.myBody!;
        Vector3 at = moved.Object.InverseTransformDirection(place - moved.Position);
        Bounds body = vehicle.BodyBounds;
        float reach = Margin + moved.Velocity.Length() * Ahead;
        return MathF.Abs(at.X - body.Centre.X) < body.Size.X / 2 + reach
            && MathF.Abs(at.Z - body.Centre.Z) < body.Size.Z / 2 + reach;
    }

    static void Look()
    {
        lookedAt = Clock.Step;
        moving.Clear();
        places.Clear();
        foreach (RigidBody body in RigidBody.All)
            if (
                !body.Kinematic
                && !body.IsAsleep
                && body.Mass > 200
                && body.Velocity.LengthSquared() > 0.04f
                && body.Get<IHeavy>() is { myBody: not null } vehicle
            )
            {
                moving.Add(vehicle);
                places.Add(new Vector2(body.Position.X, body.Position.Z));
            }
    }
}
