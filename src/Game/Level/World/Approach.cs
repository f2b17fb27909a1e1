namespace Vostrane.Game;

/// <summary>Tells what stands in the way of vehicles that they are about to touch it.</summary>
static class Approach
{
    /// <summary>Seconds of driving to look ahead, and metres on all sides for bumpers and wheels.</summary>
    const float Ahead = 0.06f;
    const float Margin = 0.7f;

    /// <summary>Metres from a vehicle beyond which nothing is about to be touched.</summary>
    const float Farthest = 8;

    static readonly List<(IHeavy Vehicle, Vector3 Position)> moving = [];
    static long lookedAt = -1;

    /// <summary>The vehicle that is about to touch what stands at a place, if there is one.</summary>
    public static IHeavy? To(Vector3 place)
    {
        if (lookedAt != Clock.Step)
            Look();
        foreach ((IHeavy vehicle, Vector3 position) in moving)
        {
            Vector3 way = place - position;
            if (way.X * way.X + way.Z * way.Z > Farthest * Farthest)
                continue;
            RigidBody moved = vehicle.myBody!;
            Vector3 at = moved.Object.InverseTransformDirection(way);
            Bounds body = vehicle.BodyBounds;
            float reach = Margin + moved.Velocity.Length() * Ahead;
            if (
                MathF.Abs(at.X - body.Centre.X) < body.Size.X / 2 + reach
                && MathF.Abs(at.Z - body.Centre.Z) < body.Size.Z / 2 + reach
            )
                return vehicle;
        }
        return null;
    }

    static void Look()
    {
        lookedAt = Clock.Step;
        moving.Clear();
        foreach (RigidBody body in RigidBody.All)
            if (
                !body.Kinematic
                && !body.IsAsleep
                && body.Mass > 200
                && body.Velocity.LengthSquared() > 0.04f
                && body.Get<IHeavy>() is { myBody: not null } vehicle
            )
                moving.Add((vehicle, body.Position));
    }
}
