using System.Numerics;
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>
/// Drives along roads like a person, who sees a fifth of a second late: with keys, who knows only left, right and neither, or
/// with a wheel.
/// </summary>
static class HandTrials
{
    /// <summary>Metres a second squared with which the driver brakes before bends.</summary>
    const float Braking = 2;

    /// <summary>Seconds ahead of the vehicle at which the driver looks.</summary>
    const float Foresight = 1;

    /// <summary>Metres from the middle of a track at which all wheels of one side have left it.</summary>
    const float OffTheRoad = 3.5f;

    /// <summary>Seconds from a key to half of the lock and half of the turning that it brings.</summary>
    const float HalfTheLock = 0.3f;
    const float HalfTheTurning = 0.5f;

    /// <summary>Degrees by which a tap of a tenth of a second turns a vehicle at least; with less, taps feel like nothing.</summary>
    const float LeastTap = 1.2f;

    /// <summary>Metres aside that half a second on a key brings at the speed of a country road.</summary>
    const float LeastLane = 0.75f;

    /// <summary>Share of its tyres' hold that a vehicle uses in a sharp bend by keys. With less it feels as if it didn't turn.</summary>
    const float LeastShare = 0.65f;

    /// <summary>Seconds more with levers: they are pulled evenly, or whoever only corrects would weave.</summary>
    const float ByLevers = 0.2f;

    /// <summary>Seconds after which who doesn't know the keys looks down for them once more.</summary>
    const float Glances = 12;

    /// <summary>Who drives: frames from what the eyes see to what the fingers do, metres a second squared dared in bends, the most km/h, and how many seconds he looks for his keys.</summary>
    internal readonly record struct Hands(
        int Late,
        float Daring,
        float Kmh,
        float Away = 0,
        bool HasWheel = false
    )
    {
        public static readonly Hands Practised = new(12, 1.8f, 90);
        public static readonly Hands AtWheel = new(12, 2.2f, 90, HasWheel: true);

        /// <summary>Who has never driven here: one creeps, one takes his time, one keeps his foot down.</summary>
        public static readonly (string Name, Hands Hands)[] Strangers =
        [
            ("timid", new(18, 1, 32, 1.2f)),
            ("usual", new(16, 1.2f, 45, 1)),
            ("rash", new(16, 2.6f, 90, 0.8f)),
        ];
    }

    /// <summary>What one drive came to: seconds, metres from the road's middle, and what ended it before the road did.</summary>
    internal readonly record struct Result(
        float Time,
        float Mean,
        float Worst,
        float Taps,
        string End
    )
    {
        public bool IsThere { get; init; }

        /// <summary>Deep mud holds whoever goes there without a winch; that is no fault of the hands.</summary>
        public bool IsMired { get; init; }

        /// <summary>The metres aside, or what ended the drive, beside the limit that it broke.</summary>
        public string Judged =>
            IsThere || IsMired
                ? $"{Limits.Check(Worst, 0, OffTheRoad)} m aside"
                : $"ended {Limits.Check(1, 0, 0, "F0")} times";

        public override string ToString() =>
            $"{Time, 4:F0} s, {Mean, 4:F1} m from the middle, {Worst, 4:F1} m at most, {Taps:F1} taps a second{End}";
    }

    /// <summary>"LEVEL ROAD KMH VEHICLE..."; a road can begin at a later point, as in 0:34. For vehicles see ProvingGround.Build.</summary>
    public static int Run(string[] words)
    {
        if (words is ["all", .. var all])
            return All(all);
        if (words is ["answer", .. var models])
            return Answers(models);
        if (words is ["off", .. var off])
            return HandsOff(off);
        int level = LevelList.BuildIndexOf(int.Parse(words[0]));
        ProvingGround.Open(level);
        string[] place = words[1].Split(':');
        List<LevelPoint> road = LevelInfo.Current!.File!.Points["road" + place[0]];
        if (place.Length > 1)
            road = road[int.Parse(place[1])..];
        foreach (string word in words[3..])
        {
            Result drive = Afresh(
                level,
                road,
                word,
                Hands.Practised with
                {
                    Kmh = float.Parse(words[2]),
                }
            );
            Console.WriteLine($"{ProvingGround.NameOf(word), -22}{drive.Judged}, {drive}");
        }
        return Limits.Result();
    }

    /// <summary>Every road of a level, or a slalom and a hairpin on the proving ground, by keys and with a wheel.</summary>
    static int All(string[] words)
    {
        int level = LevelList.BuildIndexOf(int.Parse(words[0]));
        ProvingGround.Open(level);
        (string, List<LevelPoint>)[] roads =
        [
            .. level == LevelList.ProvingGround ? Courses() : Roads(),
        ];
        foreach (string word in words[1..])
        {
            string vehicle = ProvingGround.NameOf(word);
            float byKeys = 0;
            float byWheel = 0;
            foreach ((string name, List<LevelPoint> road) in roads)
            {
                Result keys = Afresh(level, road, word, Hands.Practised);
                Result wheel = Afresh(level, road, word, Hands.AtWheel);
                if (keys.IsThere && wheel.IsThere && wheel.Worst <= OffTheRoad)
                    (byKeys, byWheel) = (byKeys + keys.Time, byWheel + wheel.Time);
                Console.WriteLine(
                    $"{vehicle, -22}{name, -7}{road.Count * 10, 5} m  keys {keys.Judged}, {keys}   wheel {wheel}"
                );
            }
            Console.WriteLine(
                $"{vehicle, -22}takes {Limits.Check(byKeys / byWheel, 0.8f, 1.15f, "F2")} times as long by keys"
            );
        }
        return Limits.Result();
    }

    /// <summary>"LEVEL KMH VEHICLE...": where vehicles get to on a level's straight roads if nobody steers.</summary>
    static int HandsOff(string[] words)
    {
        int level = LevelList.BuildIndexOf(int.Parse(words[0]));
        float kmh = float.Parse(words[1]);
        ProvingGround.Open(level);
        List<(List<LevelPoint>, int)> straights = [.. Straights()];
        foreach (string vehicle in words[2..])
        {
            List<float> asides = [];
            string all = "";
            foreach ((List<LevelPoint> road, int from) in straights)
            {
                using TestDrive drive = RoadTrials.Start(road, from, ProvingGround.Build(vehicle));
                drive.Run(1);
                drive.Launch(kmh);
                float aside = 0;
                drive.Run(
                    3,
                    () =>
                    {
                        Press(drive.Kmh < kmh ? 1 : 0, 0, 0, 0);
                        Vector3 off = Flat(drive.Body.Position - road[from].Position);
                        Vector3 ahead = RoadTrials.Forward(road[from].Heading);
                        aside = Vector3.Cross(ahead, off).Y;
                    }
                );
                Press(0, 0, 0, 0);
                asides.Add(MathF.Abs(aside));
                all += $" {aside:F1}";
            }
            Console.WriteLine(
                $"{ProvingGround.NameOf(vehicle), -26} {asides.Average():F2} m aside after 3 s, {asides.Max():F1} at most:{all}"
            );
        }
        return Limits.Result();
    }

    /// <summary>Where a level's roads run straight on for 70 m: the road, and its point there.</summary>
    static IEnumerable<(List<LevelPoint>, int)> Straights()
    {
        foreach ((_, List<LevelPoint> road) in Roads())
            for (int i = 1; i + 9 < road.Count; i++)
                if (
                    Enumerable
                        .Range(i, 8)
                        .All(at =>
                            MathF.Abs(Angles.Difference(road[i].Heading, road[at].Heading)) < 4
                        )
                )
                {
                    yield return (road, i);
                    i += 8;
                }
    }

    /// <summary>How soon vehicles obey a key, and how soon they run straight again without it.</summary>
    static int Answers(string[] models)
    {
        foreach (string word in models)
        {
            ProvingGround.Open();
            Console.WriteLine(ProvingGround.NameOf(word));
            string whirls = "  full gas and a key turn it in a second by at most";
            foreach ((string ground, float x) in ProvingGround.Strips)
                whirls += $" {ground} {Limits.Check(Whirl(word, x), 0, 90, "F0")}";
            Console.WriteLine(whirls);
            foreach (float kmh in (float[])[60, 70, 80])
            {
                (float aside, float off) = ChangeLane(word, kmh);
                Console.WriteLine(
                    $"  {kmh, 3} km/h: half a second to each side moves it {Limits.Check(aside, LeastLane, 6)} m aside, and leaves it {Limits.Check(off, 0, 8)} degrees off"
                );
            }
            (float share, float turned) = HeldKey(word, 70);
            Console.WriteLine(
                $"   70 km/h: a key held for three seconds turns it {turned:F0} degrees, with {Limits.Check(share, LeastShare, 1.2f, "F2")} of what its tyres hold"
            );
            foreach (float kmh in (float[])[15, 25, 40, 60, 90])
            {
                (float wheels, float nose, float back, bool levers) = Answer(word, kmh);
                float more = levers ? ByLevers : 0;
                Console.WriteLine(
                    $"  {kmh, 3} km/h: half its lock after {Limits.Check(wheels, 0, HalfTheLock + more, "F2")} s, half its turning after {Limits.Check(nose, 0, HalfTheTurning + more, "F2")}, straight {Limits.Check(back, 0, 0.8f, "F2")} after the key; a short tap turns it {Limits.Check(Tap(word, kmh), kmh < 30 ? 0.4f : LeastTap, 8, "F1")} degrees"
                );
            }
        }
        return Limits.Result();
    }

    /// <summary>Seconds from a key to half of the lock and of the turning that it brings at first, and from letting go to a fifth of that.</summary>
    static (float Wheels, float Nose, float Back, bool HasLevers) Answer(string vehicle, float kmh)
    {
        using TestDrive drive = Rolling(vehicle, kmh);
        List<(float Lock, float Turning)> seen = [];
        for (int frame = 0; frame < 240; frame++)
        {
            Press(drive.Kmh < kmh ? 1 : 0, 0, 0, frame < 90 ? 1 : 0);
            Loop.RunFrame(ProvingGround.Frame);
            seen.Add((drive.Driver.steering, drive.Body.AngularVelocity.Y));
        }
        Press(0, 0, 0, 0);
        // A key that is held for longer asks for a sharp bend.
        float most = seen[..30].Max(static now => now.Lock);
        float turning = seen[30..45].Average(static now => now.Turning);
        return (
            ProvingGround.Frame * seen.FindIndex(now => now.Lock >= most / 2),
            ProvingGround.Frame * seen.FindIndex(now => now.Turning >= turning / 2),
            ProvingGround.Frame * (seen.FindIndex(90, now => now.Turning < turning / 5) - 90),
            drive.Driver.tankSteer
        );
    }

    /// <summary>
    /// Changes lanes: a key for half a second, then the other one. Answers the metres aside, and the degrees by which the
    /// nose still points away a second later.
    /// </summary>
    static (float Aside, float Off) ChangeLane(string vehicle, float kmh)
    {
        using TestDrive drive = Rolling(vehicle, kmh);
        (Vector3 from, Vector3 right) = (drive.Body.Position, drive.Vehicle.Right);
        float heading = drive.Vehicle.EulerAngles.Y;
        for (int frame = 0; frame < 120; frame++)
        {
            Press(drive.Kmh < kmh ? 1 : 0, 0, frame is >= 30 and < 60 ? 1 : 0, frame < 30 ? 1 : 0);
            Loop.RunFrame(ProvingGround.Frame);
        }
        Press(0, 0, 0, 0);
        return (
            Vector3.Dot(drive.Body.Position - from, right),
            MathF.Abs(Angles.Difference(heading, drive.Vehicle.EulerAngles.Y))
        );
    }

    /// <summary>Holds a key for three seconds: the share of the tyres' hold that is used in the last one, and the degrees turned.</summary>
    static (float Share, float Turned) HeldKey(string vehicle, float kmh)
    {
        using TestDrive drive = Rolling(vehicle, kmh);
        float before = drive.Vehicle.EulerAngles.Y;
        Vector3 from = default;
        for (int frame = 0; frame < 180; frame++)
        {
            if (frame == 120)
                from = drive.Body.Velocity;
            Press(drive.Kmh < kmh ? 1 : 0, 0, 0, 1);
            Loop.RunFrame(ProvingGround.Frame);
        }
        Press(0, 0, 0, 0);
        float aside = Vector3.Cross(Vector3.Normalize(from), drive.Body.Velocity).Y;
        float hold = drive.Axles.frontAxle.leftWheel!.Grip.Hold.Preset.SidewaysHold;
        return (aside / hold, Angles.Difference(before, drive.Vehicle.EulerAngles.Y));
    }

    /// <summary>Degrees that the nose has turned after a tenth of a second on a key.</summary>
    static float Tap(string vehicle, float kmh)
    {
        using TestDrive drive = Rolling(vehicle, kmh);
        float before = drive.Vehicle.EulerAngles.Y;
        for (int frame = 0; frame < 90; frame++)
        {
            Press(drive.Kmh < kmh ? 1 : 0, 0, 0, frame < 6 ? 1 : 0);
            Loop.RunFrame(ProvingGround.Frame);
        }
        Press(0, 0, 0, 0);
        return Angles.Difference(before, drive.Vehicle.EulerAngles.Y);
    }

    /// <summary>Degrees that it turns within a second at most, if full gas and a key are held from a standstill.</summary>
    static float Whirl(string vehicle, float x)
    {
        using TestDrive drive = ProvingGround.Spawn(ProvingGround.Build(vehicle), x, 300);
        drive.Run(1);
        List<float> headings = [];
        float turned = 0;
        float before = drive.Vehicle.EulerAngles.Y;
        for (int frame = 0; frame < 240; frame++)
        {
            Press(1, 0, 0, 1);
            Loop.RunFrame(ProvingGround.Frame);
            turned += Angles.Difference(before, drive.Vehicle.EulerAngles.Y);
            before = drive.Vehicle.EulerAngles.Y;
            headings.Add(turned);
        }
        Press(0, 0, 0, 0);
        return headings.Skip(60).Zip(headings, static (now, then) => now - then).Max();
    }

    /// <summary>On the proving ground's open gravel, straight ahead.</summary>
    static TestDrive Rolling(string vehicle, float kmh)
    {
        TestDrive drive = ProvingGround.Spawn(ProvingGround.Build(vehicle), 800, 500);
        drive.Run(1);
        drive.Launch(kmh);
        drive.Run(0.5f, () => Press(drive.Kmh < kmh ? 1 : 0, 0, 0, 0));
        return drive;
    }

    /// <summary>Who drives there first finds no ruts of others.</summary>
    static Result Afresh(int level, List<LevelPoint> road, string vehicle, Hands hands)
    {
        ProvingGround.Open(level);
        using TestDrive drive = RoadTrials.Start(road, 0, ProvingGround.Build(vehicle));
        return Drive(drive, road, hands);
    }

    static IEnumerable<(string, List<LevelPoint>)> Roads()
    {
        foreach ((string name, List<LevelPoint> road) in LevelInfo.Current!.File!.Points)
            if (name.StartsWith("road") && road.Count >= 12)
                yield return (name, road);
    }

    /// <summary>On the proving ground's open gravel.</summary>
    static IEnumerable<(string, List<LevelPoint>)> Courses()
    {
        yield return (
            "slalom",
            Course(300, static _ => 0, static z => 2 * MathF.Sin(z * MathF.Tau / 60))
        );
        yield return (
            "hairpin",
            Course(170, static way => Math.Clamp((way - 70) / 31.4f, 0, 1) * 180, static _ => 0)
        );
    }

    /// <summary>A line whose heading goes by the way along it, with a swing to the side.</summary>
    static List<LevelPoint> Course(int length, Func<float, float> heading, Func<float, float> aside)
    {
        List<Vector3> line = [];
        Vector3 at = new(800, 0, 500);
        for (int way = 0; way <= length; way++)
        {
            Vector3 forward = RoadTrials.Forward(heading(way));
            if (way % 10 == 0)
                line.Add(at + new Vector3(forward.Z, 0, -forward.X) * aside(way));
            at += forward;
        }
        List<LevelPoint> course = [];
        for (int i = 0; i < line.Count; i++)
        {
            Vector3 along = line[Math.Min(i + 1, line.Count - 1)] - line[Math.Max(i - 1, 0)];
            course.Add(new LevelPoint(line[i], MathF.Atan2(along.X, along.Z) * Angles.ToDegrees));
        }
        return course;
    }

    /// <summary>Drives a vehicle that stands at the road's beginning.</summary>
    internal static Result Drive(
        TestDrive drive,
        List<LevelPoint> road,
        Hands hands,
        Func<bool>? isOver = null
    )
    {
        Queue<float> seen = new();
        float mostLock =
            drive.Axles.frontAxle.leftWheel!.maxSteeringAngle
            + MathF.Abs(drive.Axles.rearAxle.leftWheel!.maxSteeringAngle);
        int next = 1;
        int key = 0;
        int taps = 0;
        float time = 0;
        float still = 0;
        float squares = 0;
        float worst = 0;
        Vector3 worstAt = default;
        while (
            next < road.Count - 2
            && still < 5
            && drive.Tilt < 70
            && time < 600
            && isOver?.Invoke() != true
        )
        {
            if (time % Glances > Glances - hands.Away)
            {
                // The fingers stay on the pedals, not on left and right.
                (Keys.SteerLeft.Written, Keys.SteerRight.Written) = (0, 0);
                Loop.RunFrame(ProvingGround.Frame);
                time += ProvingGround.Frame;
                continue;
            }
            Vector3 at = drive.Body.Position;
            Vector3 to = Flat(road[next].Position - at);
            if (
                to.Length() < 8 + drive.Speed * 0.1f
                || Vector3.Dot(to, RoadTrials.Forward(road[next].Heading)) < 0
            )
            {
                next++;
                continue;
            }
            Vector3 way = PointAhead(road, next, at, MathF.Max(drive.Speed, 6) * Foresight) - at;
            float off = Angles.Difference(
                drive.Vehicle.EulerAngles.Y,
                MathF.Atan2(way.X, way.Z) * Angles.ToDegrees
            );
            // The driver also sees how fast the nose turns against the road.
            float turning =
                drive.Body.AngularVelocity.Y * Angles.ToDegrees
                - BendAt(road, next, at) * drive.Speed;
            seen.Enqueue(off - turning * 0.45f);
            float known = seen.Count > hands.Late ? seen.Dequeue() : 0;
            int before = key;
            if (key == 0 ? MathF.Abs(known) > 2.5f : known * key < 0.8f)
                key = key == 0 ? MathF.Sign(known) : 0;
            taps += key != 0 && before == 0 ? 1 : 0;
            float aside = Aside(road, next, at);
            float wanted = MathF.Min(hands.Kmh, 3.6f * SpeedFor(road, next, hands.Daring));
            // Who points aside lifts his foot, and brakes before he is off the road.
            bool gas = drive.Kmh < wanted && (MathF.Abs(off) < 15 || drive.Kmh < 18);
            bool brakes = drive.Kmh > wanted + 3 || MathF.Abs(off) > 25 && drive.Kmh > 20;
            Press(
                gas ? 1 : 0,
                brakes ? 1 : 0,
                hands.HasWheel ? 0 : MathF.Max(-key, 0),
                hands.HasWheel ? 0 : MathF.Max(key, 0)
            );
            float hand = 1.2f / mostLock * MathF.Min(10 / MathF.Max(drive.Speed, 1), 1);
            drive.Driver.TouchSteering(hands.HasWheel ? Math.Clamp(known * hand, -1, 1) : 0);
            Loop.RunFrame(ProvingGround.Frame);
            time += ProvingGround.Frame;
            still = time > 3 && drive.Speed < 1 ? still + ProvingGround.Frame : 0;
            // Who sticks goes into low range, as the hint says, until he rolls and is out of the mud.
            Gearbox gears = drive.Drivetrain.Gearbox;
            if (gears.lowGearEngaged ? drive.Speed > 3 && !IsDeepMud(at) : still > 1)
                drive.Driver.ToggleRange(!gears.lowGearEngaged);
            // Who sticks in mud locks the differentials until he rolls again.
            drive.Drivetrain.Differentials.Lock(
                still > 1 || drive.Drivetrain.Differentials.lockedDiffs && drive.Speed < 4
            );
            squares += aside * aside * ProvingGround.Frame;
            if (aside > worst)
                (worst, worstAt) = (aside, at);
        }
        Press(0, 0, 0, 0);
        bool mired = still >= 5 && IsDeepMud(drive.Body.Position);
        string end =
            drive.Tilt >= 70 ? "rolled over"
            : mired ? "sank into the mud"
            : still >= 5 ? "got stuck"
            : time >= 600 ? "lost the road"
            : "";
        if (end != "")
            end = $", {end} at {drive.Body.Position.X:F0}, {drive.Body.Position.Z:F0}";
        else if (worst > 2.5f)
            end = $" ({worstAt.X:F0}, {worstAt.Z:F0})";
        return new Result(time, MathF.Sqrt(squares / time), worst, taps / time, end)
        {
            IsThere = next >= road.Count - 2,
            IsMired = mired,
        };
    }

    /// <summary>The level marks where a road leads through mud that few cross without a winch.</summary>
    public static bool IsDeepMud(Vector3 place) =>
        LevelInfo
            .Current!.File!.Points.Where(static points => points.Key.StartsWith("soft"))
            .SelectMany(static points => points.Value)
            .Any(point => Flat(point.Position - place).Length() < 12);

    /// <summary>Metres from the road's middle.</summary>
    static float Aside(List<LevelPoint> road, int next, Vector3 place)
    {
        (int i, float part) = Beside(road, next, place);
        return Flat(Vector3.Lerp(road[i].Position, road[i + 1].Position, part) - place).Length();
    }

    internal static void Press(float throttle, float brake, float left, float right)
    {
        (Keys.Throttle.Written, Keys.Brake.Written) = (throttle, brake);
        (Keys.SteerLeft.Written, Keys.SteerRight.Written) = (left, right);
    }

    /// <summary>Metres a second at which the coming bends can be taken.</summary>
    static float SpeedFor(List<LevelPoint> road, int next, float daring)
    {
        float slowest = float.MaxValue;
        for (int i = Math.Max(next - 2, 0); i < Math.Min(next + 8, road.Count - 2); i++)
        {
            // Points are 10 m apart.
            float bend = MathF.Max(Corner(i), Turned(i, 2) / 2) * Angles.ToRadians / 10;
            float square =
                daring / MathF.Max(bend, 0.002f) + 2 * Braking * 10 * Math.Max(i - next - 1, 0);
            slowest = MathF.Min(slowest, MathF.Sqrt(square));
        }
        return slowest;

        float Corner(int at) =>
            MathF.Abs(Angles.Difference(Heading(road, at), Heading(road, at + 1)));

        float Turned(int from, int points) =>
            MathF.Abs(Angles.Difference(road[from].Heading, road[from + points].Heading));
    }

    /// <summary>So many metres on along the road's middle from where it lies beside a place.</summary>
    static Vector3 PointAhead(List<LevelPoint> road, int next, Vector3 place, float way)
    {
        (int i, float part) = Beside(road, next, place);
        Vector3 from = Vector3.Lerp(road[i].Position, road[i + 1].Position, part);
        while (++i < road.Count)
        {
            float length = Flat(road[i].Position - from).Length();
            if (length >= way)
                return Vector3.Lerp(from, road[i].Position, way / length);
            way -= length;
            from = road[i].Position;
        }
        return from;
    }

    /// <summary>The stretch of road that a place lies beside, and how far along it.</summary>
    static (int Stretch, float Part) Beside(List<LevelPoint> road, int next, Vector3 place)
    {
        (int, float) nearest = default;
        float least = float.MaxValue;
        for (int i = Math.Max(next - 2, 0); i < Math.Min(next + 2, road.Count - 1); i++)
        {
            Vector3 from = Flat(road[i].Position);
            Vector3 along = Flat(road[i + 1].Position) - from;
            float part = Maths.Clamp01(
                Vector3.Dot(Flat(place) - from, along) / along.LengthSquared()
            );
            float aside = Vector3.Distance(Flat(place), from + along * part);
            if (aside < least)
                (least, nearest) = (aside, (i, part));
        }
        return nearest;
    }

    /// <summary>Degrees that the road turns in each metre here.</summary>
    static float BendAt(List<LevelPoint> road, int next, Vector3 place)
    {
        (int i, float part) = Beside(road, next, place);
        return Maths.Lerp(Turn(i), Turn(i + 1), part);

        // Points are 10 m apart.
        float Turn(int at) =>
            at < 1 || at > road.Count - 2
                ? 0
                : Angles.Difference(Heading(road, at - 1), Heading(road, at)) / 10;
    }

    static float Heading(List<LevelPoint> road, int from)
    {
        Vector3 along = road[from + 1].Position - road[from].Position;
        return MathF.Atan2(along.X, along.Z) * Angles.ToDegrees;
    }

    static Vector3 Flat(Vector3 v) => v with { Y = 0 };
}
