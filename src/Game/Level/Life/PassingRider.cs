namespace Vostrane.Game;

/// <summary>A motorcyclist who follows a road past the player. He slows down for bends, and waits behind vehicles.</summary>
public sealed class PassingRider : RoadTraffic
{
    /// <summary>
    /// Least distance between the player and the point where a rider appears, counted in road points that are ten metres
    /// apart. <see cref="FarStart"/> is the greatest.
    /// </summary>
    const int NearStart = 9;
    const int FarStart = 18;

    /// <summary>
    /// Greatest distance in metres between the player and the road at which a rider can appear. The next value is the
    /// distance from the camera, in metres, at which a rider is removed.
    /// </summary>
    const float RoadInSight = 120;
    const float Gone = 240;

    /// <summary>
    /// The rider's top speed in metres per second. InBends is his greatest sideways acceleration in bends, and Braking is how
    /// hard he brakes, both in metres per second squared.
    /// </summary>
    const float TopSpeed = 15;
    const float InBends = 3.4f;
    const float Braking = 2.5f;

    /// <summary>Speeds in metres a second at which the rider shifts up.</summary>
    static readonly float[] gears = [5, 9, 13, 18];

    /// <summary>
    /// Seconds that the rider rests on the ground after a fall. The next value, PickUp, is the seconds that he then takes to
    /// pick the motorcycle up.
    /// </summary>
    const float Rest = 3;
    const float PickUp = 1.2f;

    MotorbikeController bike = null!;
    RigidBody body = null!;
    AudioSource engine = null!;
    int at;
    int step;
    float lies;
    float stands;

    protected override (Vector3 Place, Vector3 Way)? Begin(Vector3 player)
    {
        int near = NearestTo(player);
        if (Vector3.Distance(Road[near], player) > RoadInSight)
            return null;
        for (int away = NearStart; away <= FarStart; away += 3)
            foreach (int way in new[] { 1, -1 })
            {
                int start = near - way * away;
                if (start < 0 || start >= Road.Length || IsSeen(Road[start]))
                    continue;
                (step, at) = (way, start + way);
                Vector3 ahead = Maths.Normal(Road[at] - Road[start]);
                Vector3 place = Road[start] + RightOf(ahead) * Aside;
                if (FreeAhead(place - ahead * 6, ahead, 12, 4) < 12)
                    continue;
                return (place with { Y = Level.HeightAt(place.X, place.Z) + 0.05f }, ahead);
            }
        return null;
    }

    protected override void Prepare(GameObject made)
    {
        (bike, body) = (made.Get<MotorbikeController>()!, made.Get<RigidBody>()!);
        body.Velocity = made.Forward * 9;
        made.Find("Fork/Lamp")!.Active = LevelInfo.Current!.IsNight;
        engine = AddEngine(made);
        (lies, stands) = (0, 0);
    }

    static Vector3 RightOf(Vector3 way) => Maths.Normal(new Vector3(way.Z, 0, -way.X));

    protected override bool Go()
    {
        Vector3 place = bike.Position;
        float speed = body.Velocity.Length();
        Sing(speed);
        float away = Camera.Main is { } camera ? Vector3.Distance(camera.Position, place) : 0;
        bool ends = at + step < 0 || at + step >= Road.Length;
        stands = speed < 0.5f ? stands + Clock.Delta : 0;
        if (away > Gone || (ends || stands > 20) && away > 30 && !IsSeen(place))
            return false;
        if (bike.Object.Up.Y < 0.5f || body.Kinematic)
        {
            GetUp();
            return true;
        }
        lies = 0;
        while (!ends && Vector3.Dot(place - Road[at], Road[at + step] - Road[at]) > 0)
        {
            at += step;
            ends = at + step < 0 || at + step >= Road.Length;
        }
        Vector3 goal = Goal(place, 6 + 0.55f * speed) - place;
        float curvature =
            2
            * Vector3.Dot(goal, RightOf(bike.Object.Forward))
            / MathF.Max(goal.LengthSquared(), 1);
        bike.steering = Maths.MoveTowards(
            bike.steering,
            bike.SteeringFor(curvature),
            3 * Clock.Delta
        );
        bike.wantedSpeed = SpeedAt(place, speed);
        return true;
    }

    /// <summary>The point on the rider's lane that lies the given number of metres ahead.</summary>
    Vector3 Goal(Vector3 place, float metres)
    {
        Vector3 from = place;
        for (int i = at; ; i += step)
        {
            bool last = i + step < 0 || i + step >= Road.Length;
            Vector3 along = last ? Road[i] - Road[i - step] : Road[i + step] - Road[i - step];
            Vector3 lane = Road[i] + RightOf(along) * Aside;
            Vector3 way = (lane - from) with { Y = 0 };
            float length = way.Length();
            if (length >= metres || last)
                return from + way * (metres / MathF.Max(length, 0.1f));
            (metres, from) = (metres - length, lane);
        }
    }

    /// <summary>The speed from which the rider can still slow down for the next bends, the road's end and vehicles ahead.</summary>
    float SpeedAt(Vector3 place, float speed)
    {
        float allowed = TopSpeed;
        float way = Vector3.Distance(place, Road[at]);
        for (int i = at; way < 60; i += step, way += 10)
        {
            if (i + step < 0 || i + step >= Road.Length)
            {
                Slow(0, way - 3);
                break;
            }
            float turn = Angles.Between(Road[i] - Road[i - step], Road[i + step] - Road[i]);
            Slow(MathF.Sqrt(InBends * 10 / MathF.Max(turn * Angles.ToRadians, 0.01f)), way - 5);
        }
        float free = FreeAhead(place, bike.Object.Forward, 8 + 2.5f * speed, 1.9f);
        if (free < 8 + 2.5f * speed)
            Slow(0, free - 6);
        return allowed;

        void Slow(float to, float metres) =>
            allowed = MathF.Min(allowed, MathF.Sqrt(to * to + 2 * Braking * MathF.Max(metres, 0)));
    }

    /// <summary>Lets the rider rest for a moment after a fall, and then set the motorcycle on its wheels.</summary>
    void GetUp()
    {
        (bike.steering, bike.wantedSpeed) = (0, 0);
        lies += Clock.Delta;
        if (lies < Rest)
            return;
        body.Kinematic = lies < Rest + PickUp;
        Vector3 ahead = Maths.Normal(bike.Object.Forward with { Y = 0 });
        Vector3 place = bike.Position;
        float share = body.Kinematic ? Math.Min(Clock.Delta * 5, 1) : 1;
        place.Y = Maths.Lerp(place.Y, Level.HeightAt(place.X, place.Z) + 0.05f, share);
        bike.Object.SetPose(
            place,
            Quaternion.Slerp(bike.Object.Rotation, Angles.LookRotation(ahead, Vector3.UnitY), share)
        );
    }

    void Sing(float speed)
    {
        int gear = 0;
        while (gear < gears.Length - 1 && speed > gears[gear])
            gear++;
        float from = gear == 0 ? 0 : gears[gear - 1] * 0.55f;
        float turns = Maths.InverseLerp(from, gears[gear], speed);
        engine.Pitch += (0.55f + 0.75f * turns - engine.Pitch) * MathF.Min(Clock.Delta * 9, 1);
        engine.Volume = 0.45f + 0.3f * turns;
    }
}
