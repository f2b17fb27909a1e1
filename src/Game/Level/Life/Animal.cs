namespace Vostrane.Game;

/// <summary>Herd animal: it grazes, listens, and runs from vehicles round trees, water and steep ground.</summary>
public sealed class Animal : Component
{
    /// <summary>Distance in metres from the camera beyond which animals stand still, because nobody would see them move.</summary>
    const float Seen = 260;

    /// <summary>
    /// Distance in metres at which a standing vehicle scares the animal away. For a moving one, ShyOfSpeed metres are added
    /// for each metre per second of its speed.
    /// </summary>
    const float Shy = 17;
    const float ShyOfSpeed = 1.7f;

    /// <summary>
    /// An alert animal raises its head before it flees: when a vehicle is nearer than the distance at which it would flee,
    /// multiplied by this factor. An animal that has fled stops when the vehicle is <see cref="Safe"/> metres away.
    /// </summary>
    const float Listens = 1.8f;
    const float Safe = 80;

    /// <summary>Distance in metres from the herd's centre at which a grazing animal turns back.</summary>
    const float Strays = 11;

    // The animal's speed in metres per second when it walks. Run is its speed when it flees.
    const float Walk = 0.7f;
    const float Run = 12.5f;

    static readonly float[] turns = [0, -28, 28, -56, 56, -90, 90, -130, 130];

    DeerManager herd = null!;
    LevelFile level = null!;
    LevelInfo info = null!;
    GameObject neck = null!;
    GameObject tail = null!;
    readonly GameObject[] legs = new GameObject[4];
    readonly GameObject[] shins = new GameObject[4];
    Vector3 neckPlace;

    float heading;
    float wantedHeading;
    float speed;
    float wantedSpeed;

    /// <summary>
    /// How much of the current stride the animal has completed, from 0 to 1. The position of its legs depends on this.
    /// </summary>
    float stride;

    /// <summary>Neck angle: degrees that the neck is bent down.</summary>
    float bow;
    float wantedBow;
    float thinks;

    /// <summary>Seconds until an undisturbed animal decides again whether to graze, look up or walk on.</summary>
    float grazes;

    public bool IsRunning { get; private set; }

    public static Animal Add(DeerManager herd, string kind)
    {
        GameObject made = ModelTemplates.LoadOrStandIn("Animals/" + kind).Copy(herd.Object);
        made.Name = kind;
        made.Add<DrawingGroup>();
        Animal animal = made.Add<Animal>();
        animal.herd = herd;
        return animal;
    }

    protected override void OnCreated()
    {
        info = LevelInfo.Current!;
        level = info.File;
        string[] names = ["LegFL", "LegFR", "LegRL", "LegRR"];
        for (int i = 0; i < legs.Length; i++)
        {
            legs[i] = Object.Find("Body/" + names[i])!;
            shins[i] = legs[i].Find("Shin")!;
        }
        neck = Object.Find("Body/Neck")!;
        tail = Object.Find("Body/Tail")!;
        neckPlace = neck.LocalPosition;
    }

    /// <summary>Puts the animal at a random position near the centre of its herd, standing still.</summary>
    public void Settle(Vector3 place)
    {
        Vector3 aside = Chance.Effects.InSphere() * (Strays * 0.8f);
        (heading, speed, IsRunning, thinks) = (Chance.Effects.Range(0f, 360f), 0, false, 0);
        (wantedHeading, wantedSpeed) = (heading, 0);
        Object.Position = place + aside with { Y = 0 };
        Stand();
    }

    protected override void OnFrame()
    {
        if (
            Camera.Main is not { } camera
            || Vector3.DistanceSquared(camera.Position, Position) > Seen * Seen
        )
            return;
        thinks -= Clock.Delta;
        if (thinks <= 0)
            Think();
        float turn = (IsRunning ? 260 : 80) * Clock.Delta;
        heading += Math.Clamp(Angles.Difference(heading, wantedHeading), -turn, turn);
        speed += Math.Clamp(wantedSpeed - speed, -14 * Clock.Delta, 11 * Clock.Delta);
        bow += (wantedBow - bow) * Math.Min(Clock.Delta * 3, 1);
        if (speed > 0.01f)
            Object.Position += Way(heading) * (speed * Clock.Delta);
        Stand();
        Move();
    }

    static Vector3 Way(float heading)
    {
        (float sin, float cos) = MathF.SinCos(heading * Angles.ToRadians);
        return new Vector3(sin, 0, cos);
    }

    void Think()
    {
        thinks = Chance.Effects.Range(0.2f, 0.4f);
        (Vector3 threat, float distance, float danger) = herd.NearestVehicle(Position);
        float shy = Shy + ShyOfSpeed * danger;
        if (distance < shy || IsRunning && distance < Safe)
        {
            IsRunning = true;
            Vector3 away = Position - threat;
            wantedHeading = Choose(MathF.Atan2(away.X, away.Z) * Angles.ToDegrees);
            wantedSpeed = Run * (distance < shy ? 1 : 0.75f);
            wantedBow = -8;
            herd.Startle(Position);
            return;
        }
        IsRunning = false;
        if (distance < shy * Listens)
        {
            // An alert animal raises its head and doesn't take a step.
            (wantedSpeed, wantedBow, grazes) = (0, -14, 0);
            return;
        }
        grazes -= thinks;
        if (grazes > 0 && wantedSpeed <= Walk)
            return;
        grazes = Chance.Effects.Range(1.5f, 6f);
        Vector3 home = herd.Position - Position;
        bool strays = home.X * home.X + home.Z * home.Z > Strays * Strays;
        if (strays || Chance.Effects.Range(0f, 1f) < 0.3f)
        {
            float somewhere = strays
                ? MathF.Atan2(home.X, home.Z) * Angles.ToDegrees
                : heading + Chance.Effects.Range(-70f, 70f);
            wantedHeading = Choose(somewhere);
            wantedSpeed = Walk;
        }
        else
            wantedSpeed = 0;
        wantedBow = Chance.Effects.Range(0f, 1f) < 0.75f ? 88 : 4;
    }

    /// <summary>
    /// Returns the best heading near the wanted one, in degrees: one that leads round trees, water and steep ground.
    /// </summary>
    float Choose(float wish)
    {
        float best = wish;
        float least = float.MaxValue;
        float ahead = IsRunning ? 9 : 3;
        foreach (float turn in turns)
        {
            Vector3 to = Position + Way(wish + turn) * ahead;
            to.Y = level.HeightAt(to.X, to.Z);
            float cost = MathF.Abs(turn) / 60;
            // The direction with the lowest cost is chosen. Turning away from the present heading costs a little, or the
            // animal would keep swinging between two equally good directions.
            cost += MathF.Abs(Angles.Difference(heading, wish + turn)) / 240;
            cost += MathF.Max(MathF.Abs(to.Y - Position.Y) / ahead - 0.35f, 0) * 8;
            if (!herd.IsDry(to))
                cost += 4;
            if (info.IsHidden(to + Vector3.UnitY, Position + Vector3.UnitY))
                cost += 2;
            if (cost < least)
                (least, best) = (cost, wish + turn);
        }
        return best;
    }

    /// <summary>Places the animal on the ground, tilted to match the slope.</summary>
    void Stand()
    {
        Vector3 place = Position;
        Vector3 half = Way(heading) * 0.45f;
        float front = level.HeightAt(place.X + half.X, place.Z + half.Z);
        float rear = level.HeightAt(place.X - half.X, place.Z - half.Z);
        // Galloping makes the whole body leap and rock.
        float leap = IsRunning ? MathF.Min(speed / Run, 1) : 0;
        place.Y = (front + rear) / 2 + leap * 0.16f * MathF.Abs(MathF.Sin(stride * MathF.PI));
        float pitch = MathF.Atan2(rear - front, 0.9f) * Angles.ToDegrees;
        pitch += leap * 7 * MathF.Sin(stride * MathF.Tau);
        Object.SetPose(place, Angles.ToRotation(pitch, heading, 0));
    }

    void Move()
    {
        bool gallops = speed > 4;
        stride += speed * Clock.Delta / (gallops ? 3.4f : 1.1f);
        float reach = gallops ? 38 : 22 * MathF.Min(speed / Walk, 1);
        for (int i = 0; i < legs.Length; i++)
        {
            // When walking, diagonally opposite legs move together; when galloping, both hind legs move almost at the same
            // time.
            float offset =
                gallops ? (i < 2 ? 0.45f : 0) + (i % 2 == 0 ? 0.07f : 0)
                : i is 0 or 3 ? 0
                : 0.5f;
            float at = (stride + offset) * MathF.Tau;
            legs[i].LocalRotation = Angles.ToRotation(reach * MathF.Sin(at), 0, 0);
            float bend = MathF.Max(MathF.Cos(at), 0) * reach * (gallops ? 1.7f : 1.1f);
            shins[i].LocalRotation = Angles.ToRotation(bend, 0, 0);
        }
        neck.SetLocalPose(neckPlace, Angles.ToRotation(bow, 0, 0));
        tail.LocalRotation = Angles.ToRotation(IsRunning ? 110 : 6, 0, 0);
    }
}
