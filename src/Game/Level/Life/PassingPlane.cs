namespace Vostrane.Game;

/// <summary>A small plane that takes off from a straight road, circles over the level and flies away.</summary>
public sealed class PassingPlane : RoadTraffic
{
    /// <summary>
    /// Length of straight road that the plane needs to take off, counted in road points that are 10 m apart. The next value
    /// is how many metres these points may be off a straight line.
    /// </summary>
    const int Strip = 20;
    const float Straight = 2.5f;

    /// <summary>Smallest distance in metres between the player and the point where the plane appears.</summary>
    const float Nearest = 150;

    /// <summary>Seconds in which the pilot lets the engine run before he sets off.</summary>
    const float WarmUp = 4;

    /// <summary>
    /// Height in metres above the ground at which the plane flies. It circles with a radius of <see cref="Radius"/> metres,
    /// and flies away after <see cref="Stay"/> seconds.
    /// </summary>
    const float Height = 48;
    const float Radius = 170;
    const float Stay = 75;

    /// <summary>Greatest sideways tilt in turns, in degrees.</summary>
    const float MaxBank = 28;

    /// <summary>Metres from the camera at which the plane can't be seen any more.</summary>
    const float Gone = 1100;

    LiftForceGenerator wings = null!;
    VehicleOptimization plane = null!;
    RigidBody body = null!;
    WheelCollider nose = null!;
    AudioSource engine = null!;
    Vector3 line;
    Vector3 from;
    double since;
    bool rolls;
    bool flies;

    protected override (Vector3 Place, Vector3 Way)? Begin(Vector3 player)
    {
        foreach (int step in player.X > Level.Size / 2 ? new[] { 1, -1 } : [-1, 1])
            for (int i = 0; i < Road.Length - Strip; i += 3)
            {
                int start = step > 0 ? i : Road.Length - 1 - i;
                (from, line) = (
                    Road[start],
                    Maths.Normal(Road[start + step * Strip] - Road[start])
                );
                if (
                    Vector3.Distance(from, player) > Nearest
                    && IsStraight(start, step)
                    && FreeAhead(from - line * 20, line, Strip * 10, 9) >= Strip * 10
                    && !IsSeen(from)
                )
                    return (from + new Vector3(0, 0.1f, 0), line);
            }
        return null;
    }

    bool IsStraight(int start, int step)
    {
        for (int i = 1; i < Strip; i++)
        {
            Vector3 off = Road[start + step * i] - from;
            if ((off - line * Vector3.Dot(off, line)).Length() > Straight)
                return false;
        }
        return true;
    }

    protected override void Prepare(GameObject made)
    {
        (wings, body) = (made.Get<LiftForceGenerator>()!, made.Get<RigidBody>()!);
        plane = made.Get<VehicleOptimization>()!;
        plane.distanceThreshold = float.MaxValue;
        nose = made.Find("SpringN")!.Get<WheelCollider>()!;
        engine = AddEngine(made);
        (since, rolls, flies) = (Clock.Time, false, false);
    }

    protected override bool Go()
    {
        float speed = body.Velocity.Length();
        engine.Pitch = 0.7f + 0.5f * Maths.Clamp01(speed / 27);
        engine.Volume = 0.5f + 0.4f * Maths.Clamp01(speed / 27);
        double time = Clock.Time - since;
        if (!rolls && time > WarmUp && !plane.isWinched)
        {
            // The pilot waits to take off while a vehicle is on the road ahead.
            if (FreeAhead(body.Position, line, Strip * 10, 9) >= Strip * 10)
            {
                wings.ForceForwardSpeed();
                rolls = true;
            }
            else if (time > Stay && !IsSeen(body.Position))
                return false;
        }
        flies |= rolls && !wings.forcingForwardSpeed;
        float away = Camera.Main is { } camera
            ? Vector3.Distance(camera.Position, body.Position)
            : 0;
        // A crashed plane stays where it lies until the player doesn't see it, and is then removed.
        bool isDown = flies && speed < wings.takeoffSpeed / 2;
        return away < Gone && !(isDown && !IsSeen(body.Position));
    }

    protected override void OnPhysicsStep()
    {
        if (Passing == null || !rolls)
            return;
        if (flies)
            Fly();
        else
            Steer();
    }

    /// <summary>Steers the plane along the middle of the road while it rolls to take off.</summary>
    void Steer()
    {
        Vector3 off = body.Position - from;
        Vector3 right = new(line.Z, 0, -line.X);
        Vector3 aim = line * 25 - right * Vector3.Dot(off, right);
        Vector3 ahead = body.Object.Forward;
        float error = Vector3.Dot(aim, new Vector3(ahead.Z, 0, -ahead.X)) / 25;
        nose.SteerAngle = Math.Clamp(error * 40, -15, 15);
    }

    void Fly()
    {
        Vector3 velocity = body.Velocity;
        float speed = velocity.Length();
        if (speed < wings.takeoffSpeed / 2)
            return;
        Vector3 ahead = body.Object.Forward;
        float bank = -MathF.Asin(Math.Clamp(body.Object.Right.Y, -1, 1)) * Angles.ToDegrees;
        Vector3 way = Way(body.Position);
        float turn =
            Angles.Difference(Heading(velocity), Heading(way)) * (IsLow(body.Position) ? 0 : 1);
        float wanted = Math.Clamp(turn * 1.1f, -MaxBank, MaxBank);
        // The wings level themselves, so the pilot has to push against that to hold a sideways tilt.
        float roll = (wanted - bank) * 1.2f + bank * 0.5f;
        body.AngularVelocity = ahead * (-roll * Angles.ToRadians);

        float climb = Math.Clamp(
            (Goal(body.Position, velocity) - body.Position.Y) * 0.25f,
            -2.5f,
            3.5f
        );
        float weight = body.Mass * 9.81f / MathF.Cos(bank * Angles.ToRadians);
        float cruise = wings.takeoffSpeed * (1 + weight / wings.maxLiftForce);
        float throttle = (cruise + 0.6f * (climb - velocity.Y) - speed) * 1.5f;
        body.AddForce(ahead * (Math.Clamp(throttle, -3, 4) * body.Mass));
    }

    static float Heading(Vector3 way) => MathF.Atan2(way.X, way.Z) * Angles.ToDegrees;

    /// <summary>Whether the plane is so near to the ground that its wings must stay level.</summary>
    bool IsLow(Vector3 place) => place.Y < Level.HeightAt(place.X, place.Z) + 12;

    /// <summary>
    /// Horizontal flight direction: circles between the road and the level's middle, then leaves straight outwards.
    /// </summary>
    Vector3 Way(Vector3 place)
    {
        Vector3 middle = (Road[Road.Length / 2] + new Vector3(Level.Size / 2)) / 2;
        Vector3 outward = (place - middle) with { Y = 0 };
        if (Clock.Time - since > Stay)
            return outward;
        Vector3 round = new(outward.Z, 0, -outward.X);
        bool isRight = Vector3.Dot(middle - from, new Vector3(line.Z, 0, -line.X)) > 0;
        float inward = Math.Clamp((outward.Length() - Radius) / 60, -1, 1);
        return Maths.Normal(isRight ? round : -round) - Maths.Normal(outward) * inward;
    }

    /// <summary>Height at which the plane should fly to stay well above the ground during the next 8 seconds.</summary>
    float Goal(Vector3 place, Vector3 velocity)
    {
        float ground = float.MinValue;
        for (float seconds = 0; seconds <= 8; seconds += 2)
        {
            Vector3 there = place + velocity * seconds;
            ground = MathF.Max(
                ground,
                Level.HeightAt(
                    Math.Clamp(there.X, 0, Level.Size),
                    Math.Clamp(there.Z, 0, Level.Size)
                )
            );
        }
        return ground + Height;
    }
}
