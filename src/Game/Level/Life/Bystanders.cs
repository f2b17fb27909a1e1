namespace Vostrane.Game;

/// <summary>People who stand about: they jump aside before the player's vehicle, and come back when it is gone.</summary>
public sealed class Bystanders : Component
{
    /// <summary>Name of the material used for people's clothes, by which models of people are recognised.</summary>
    const string Folk = "PropFolk";

    /// <summary>
    /// Distance in metres within which people react to a vehicle. They jump aside if it would reach them within <see
    /// cref="Ahead"/> seconds, and don't walk back while it is less than <see cref="Near"/> metres away.
    /// </summary>
    const float Watching = 30;
    const float Near = 9;
    const float Ahead = 0.9f;

    /// <summary>
    /// Speed in metres per second at which people jump aside. <see cref="Walk"/> is the speed at which they walk back, and
    /// <see cref="Hop"/> the height of their jump in metres.
    /// </summary>
    const float Leap = 7;
    const float Walk = 1.1f;
    const float Hop = 0.35f;

    Vector3 home;

    /// <summary>How far the people are from their original position at present, in metres along x and z.</summary>
    Vector2 aside;

    /// <summary>
    /// Distance in metres that a vehicle must keep from the middle of this group of people: half the group's width plus a
    /// margin.
    /// </summary>
    float reach;
    LevelFile? land;

    /// <summary>The heading in which a person stands who turns to look at the player's vehicle; null for all others.</summary>
    float? ownHeading;

    /// <summary>Degrees per second by which such a person turns at most.</summary>
    const float Turning = 110;

    /// <summary>Whether they stand where they belong.</summary>
    public bool IsHome => aside == default;

    /// <summary>If an object is a model of people, makes them jump aside for vehicles.</summary>
    public static Bystanders? Teach(GameObject thing, LevelFile level)
    {
        if (ReachOf(thing) is not { } reach)
            return null;
        Bystanders made = thing.Add<Bystanders>();
        (made.home, made.land, made.reach) = (thing.Position, level, reach);
        return made;
    }

    /// <summary>
    /// The distance in metres that a vehicle must keep from the middle of a model of people; null if it shows none, or if it
    /// stops vehicles by itself.
    /// </summary>
    public static float? ReachOf(GameObject model)
    {
        if (model.Get<RigidBody>() != null || model.GetInChildren<Collider>(true) != null)
            return null;
        foreach (MeshRenderer part in model.GetAllInChildren<MeshRenderer>(true))
            if (part.Materials.Exists(static m => m?.Name == Folk))
            {
                Vector3 size = part.LocalBounds.Size;
                return MathF.Min(MathF.Max(size.X, size.Z) / 2, 1.6f) + 0.25f;
            }
        return null;
    }

    /// <summary>Makes a single person turn to the player's vehicle while it is near.</summary>
    public void Watch() => ownHeading = Object.EulerAngles.Y;

    void Look(float heading)
    {
        if (
            PlayerVehicle.Current is { } vehicle
            && vehicle.Position - Object.Position is var way
            && way.Length() < Watching
        )
            // People's models look backwards.
            heading = MathF.Atan2(-way.X, -way.Z) * Angles.ToDegrees;
        float now = Object.EulerAngles.Y;
        float left = MathF.IEEERemainder(heading - now, 360);
        // Slower towards the end, as people turn.
        float step = MathF.Min(Turning, 3 * MathF.Abs(left)) * Clock.Delta;
        if (MathF.Abs(left) > 0.5f)
            Object.Rotation = Angles.ToRotation(0, now + MathF.CopySign(step, left), 0);
    }

    protected override void OnFrame()
    {
        if (ownHeading is { } heading)
            Look(heading);
        Vector2 goal = PlayerVehicle.Current is { } vehicle
            ? Clear(vehicle, home, reach, aside)
            : default;
        if (goal == aside)
            return;
        Vector2 way = goal - aside;
        float left = way.Length();
        bool flees = goal.LengthSquared() > aside.LengthSquared();
        float step = (flees ? Leap : Walk) * Clock.Delta;
        aside = left <= step ? goal : aside + way * (step / left);
        Vector3 place = home + new Vector3(aside.X, 0, aside.Y);
        // The people follow the ground's height; those on decks and stages keep their height above it.
        place.Y += land!.HeightAt(place.X, place.Z) - land.HeightAt(home.X, home.Z);
        if (flees)
            place.Y += Hop * MathF.Sin(MathF.PI * Maths.Clamp01(aside.Length() / goal.Length()));
        Object.Position = place;
    }

    /// <summary>
    /// Offset from their place at which people are safe from a vehicle: zero if they aren't in its way, otherwise beside its
    /// path.
    /// </summary>
    /// <param name="home">Their place.</param>
    /// <param name="reach">The distance in metres that a vehicle must keep from it.</param>
    /// <param name="aside">Their offset at present.</param>
    public static Vector2 Clear(VehicleInfo vehicle, Vector3 home, float reach, Vector2 aside)
    {
        Vector3 off = home - vehicle.Position;
        if (off.LengthSquared() > Watching * Watching)
            return default;
        Bounds body = vehicle.Size.BodyBounds;
        Vector3 nose = Maths.Normal(vehicle.Object.Forward with { Y = 0 });
        Vector3 right = new(nose.Z, 0, -nose.X);
        float along = Vector3.Dot(off, nose);
        float across = Vector3.Dot(off, right);
        Vector3 speed = vehicle.Get<RigidBody>() is { } rigid ? rigid.Velocity : default;
        float run = Vector3.Dot(speed, nose) * Ahead;
        float room = body.Size.X / 2 + reach - MathF.Abs(across);
        if (
            room <= 0
            || along > body.Max.Z + reach + MathF.Max(run, 0)
            || along < body.Min.Z - reach + MathF.Min(run, 0)
        )
            // People outside the vehicle's path walk back to their place, but only when the vehicle isn't near any more.
            return off.LengthSquared() < Near * Near ? aside : default;
        float side = across >= 0 ? room : -room;
        return new Vector2(right.X, right.Z) * side;
    }
}
