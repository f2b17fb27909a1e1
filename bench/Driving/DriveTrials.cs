/*
 * Measures how vehicles accelerate, brake, corner, climb and lean by driving them in the
 * simulation, and prints the figures. Run chooses a mode by the first word; without a known one it
 * takes the words as model numbers and gives each a full Report. Most trials spawn a TestDrive of
 * their own, let it settle, set its controls or launch it at a speed, and sample it in a callback
 * that runs during Run or Until. The drive is disposed at the end of the trial, so the next starts
 * with a fresh vehicle. The static tracing flag makes some trials print their progress too.
 */
using System.Globalization;
using System.Numerics;
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>Drives three unlike vehicles over the proving ground and prints what they can do.</summary>
static class DriveTrials
{
    /// <summary>
    /// The models reported on when Run gets no words.
    /// </summary>
    static readonly int[] standard = [0, 7, 16];
    /// <summary>
    /// Set only by "show", before its trial starts, and not reset. Climb, Ledge, Drift and Swerve
    /// read it.
    /// </summary>
    static bool tracing;

    /// <summary>
    /// The named modes are tried before the plain list, in which each word must parse as a number.
    /// A mode with the wrong count of words therefore ends in int.Parse and throws. "upgrades" and
    /// "weight" return the result of Limits, the others 0.
    /// </summary>
    public static int Run(string[] words)
    {
        // Comes before the proving ground is opened, since this mode drives on a level's own land
        // instead.
        if (words is ["wild", var level, var seed, .. var drivers])
        {
            ProvingGround.Open(LevelList.BuildIndexOf(int.Parse(level)));
            foreach (string driver in drivers)
                Wild(int.Parse(driver), int.Parse(seed));
            return 0;
        }
        ProvingGround.Open();
        if (words is ["show", var trial, var one])
        {
            tracing = true;
            int model = int.Parse(one);
            // A trial name that isn't listed falls through to the swerve at 50 km/h.
            Console.WriteLine(
                trial switch
                {
                    "body" => BodyMotion(model),
                    "ice" => FrontOnIce(model, false) + "\n" + FrontOnIce(model, true),
                    "ledge" => Ledge(model),
                    "drift" => Drift(model),
                    "shake" => $"{Shake(model, 100):F2} {Shake(model, 140):F2}",
                    "low" => Climb(model, true).ToString(),
                    "high" => Climb(model, false).ToString(),
                    _ => $"leans {Swerve(model, 50):F0} degrees at most",
                }
            );
            return 0;
        }
        if (words is ["upgrades", .. var upgraded])
        {
            foreach (string model in upgraded)
                Upgrades(int.Parse(model));
            return Limits.Result();
        }
        if (words is ["weight", .. var weighed])
            return Weigh(weighed);
        if (words is ["climb", var climber])
        {
            int model = int.Parse(climber);
            Say("high / low", $"{Climb(model, false)} / {Climb(model, true)}");
            Say("open", FrontOnIce(model, false));
            Say("locked", FrontOnIce(model, true));
            return 0;
        }
        // The words are model, x, z, "low" for low range (anything else leaves it off), and the
        // speed in km/h at which to brake.
        if (words is ["trace", .. var n])
        {
            Trace(
                int.Parse(n[0]),
                float.Parse(n[1]),
                float.Parse(n[2]),
                n[3] == "low",
                float.Parse(n[4])
            );
            return 0;
        }
        int[] models = words.Length > 0 ? [.. words.Select(int.Parse)] : standard;
        foreach (int model in models)
            Report(model);
        return 0;
    }

    /// <summary>What a vehicle's weight and height make of it on tarmac, in short.</summary>
    static int Weigh(string[] models)
    {
        foreach (string word in models)
        {
            int model = int.Parse(word);
            float mass;
            // This drive serves only to read the mass and is gone before the trials below put down
            // their own vehicles.
            using (TestDrive drive = ProvingGround.Spawn(model, 700, 200))
                mass = drive.Body.Mass;
            // The bounds depend on the vehicle. The braking distance may grow by 3.2 m for each
            // tonne, so 2000 kg are allowed 48 + 6.4 = 54.4 m. Above 6500 kg the upper bound for
            // cornering falls from 0.8 to 0.61 g. At 70 km/h a top-heavy model has to lean at
            // least 60 degrees, while for others any lean up to 180 will do.
            Console.WriteLine(
                $"{(DefaultAttachmentData.ReadableVehicleNames)model, -12}{mass, 6:F0} kg, 100-0 in {Limits.Check(Brake(model, 100), 38, 48 + 3.2f * mass / 1000, "F0")} m, holds {Limits.Check(Corner(model, 100), 0.5f, mass > 6500 ? 0.61f : 0.8f, "F2")} g, leans, dives, squats {BodyMotion(model)}; full lock at 40: {Limits.Check(Swerve(model, 40), 0, 20, "F0")}, at 70: {Limits.Check(Swerve(model, 70), IsTopHeavy(model) ? 60 : 0, 180, "F0")}"
            );
        }
        return Limits.Result();
    }

    /// <summary>The tall ones: whoever turns the wheel all the way at speed lies on the side.</summary>
    static bool IsTopHeavy(int model) => model is 3 or 5 or 6;

    /// <summary>What a vehicle gains on gravel by each kind of upgrade, and by all together.</summary>
    static void Upgrades(int model)
    {
        // The x of the gravel strip, along which the drives run towards +Z.
        const float gravel = 140;
        Console.WriteLine(
            $"{(DefaultAttachmentData.ReadableVehicleNames)model} on gravel\n  engine, suspension, wheels   hp    kg   0-60 s  0-80 s  0-100 s  400 m s  at km/h  80-0 m  corner g  lean  at 70, tarmac, full lock  60-100 s  with nitrous"
        );
        // Each kind of upgrade is first raised alone, so that its own effect shows against the
        // first row, and then all three together.
        foreach (
            (int engine, int suspension, int wheels) in (ReadOnlySpan<(int, int, int)>)
                [
                    (0, 0, 0),
                    (1, 0, 0),
                    (2, 0, 0),
                    (3, 0, 0),
                    (5, 0, 0),
                    (0, 1, 0),
                    (0, 3, 0),
                    (0, 5, 0),
                    (0, 0, 1),
                    (0, 0, 3),
                    (0, 0, 5),
                    (0, 0, 10),
                    (3, 3, 3),
                    (5, 5, 5),
                    (7, 5, 10),
                ]
        )
        {
            // Makes a new preset for each drive, so that nothing one drive leaves in its preset
            // can reach the next. Upgrade's first argument is the kind: 0 engine, 1 suspension, 2
            // wheels.
            VehiclePreset Build()
            {
                VehiclePreset build = new(model);
                build.Upgrade(0, engine);
                build.Upgrade(1, suspension);
                build.Upgrade(2, wheels);
                return build;
            }
            // Times to 60, 80 and 100 km/h. An entry stays NaN if its speed isn't reached on the
            // way.
            float[] reached = [float.NaN, float.NaN, float.NaN];
            float time = 0;
            float power;
            float mass;
            float fast;
            using (TestDrive drive = ProvingGround.Spawn(Build(), gravel, 110))
            {
                (power, mass) = (drive.Drivetrain.Engine.maxPower, drive.Body.Mass);
                // Lets the vehicle settle on its springs before the start line is read.
                drive.Run(1.5f);
                float start = drive.Body.Position.Z;
                drive.Until(
                    () => drive.Body.Position.Z > start + 400,
                    60,
                    () =>
                    {
                        drive.Set(throttle: 1, steer: drive.SteerAlong(gravel));
                        time += ProvingGround.Frame;
                        // The mark for i is 60 + 20 * i, so i = 2 stands for 100 km/h. The NaN
                        // test keeps the first time at which a mark is passed, even if the speed
                        // drops and rises again.
                        for (int i = 0; i < 3; i++)
                            if (float.IsNaN(reached[i]) && drive.Kmh >= 60 + 20 * i)
                                reached[i] = time;
                    }
                );
                // Read straight after Until, so it is the speed at the end of the 400 m.
                fast = drive.Kmh;
            }
            (float sprint, float braking) = (0, 0);
            float stop;
            using (TestDrive drive = ProvingGround.Spawn(Build(), gravel, 110))
            {
                drive.Run(1.5f);
                (sprint, braking) = drive.Vehicle.Get<CarUpgrader>()!.FeelWith(0, engine);
                // Launched a little too fast and left to roll down to 80, so that braking is
                // measured from a vehicle already rolling on its wheels and not from the jolt of
                // the launch.
                drive.Launch(82);
                drive.Until(
                    () => drive.Kmh <= 80,
                    5,
                    () => drive.Set(steer: drive.SteerAlong(gravel))
                );
                float start = drive.Body.Position.Z;
                drive.Until(
                    () => drive.Speed < 0.3f,
                    40,
                    () => drive.Set(brake: 1, steer: drive.SteerAlong(gravel))
                );
                // The strip runs along Z and SteerAlong keeps the vehicle on it, so the difference
                // in Z is the braking distance.
                stop = drive.Body.Position.Z - start;
            }
            float pull = 0;
            float lean = 0;
            // The best steering angle differs between builds, so four are tried, each with a fresh
            // vehicle, and the highest pull and lean are kept. They may come from different
            // angles.
            foreach (float steer in (ReadOnlySpan<float>)[0.3f, 0.5f, 0.75f, 1])
            {
                using TestDrive drive = ProvingGround.Spawn(Build(), gravel - 12, 110);
                pull = MathF.Max(pull, PullInBend(drive, steer));
                // PullInBend leaves the vehicle in the bend, so this has to follow it to read the
                // lean there.
                lean = MathF.Max(lean, drive.Tilt);
            }
            float tilt = 0;
            // The same build on tarmac at x 100, launched at 70 km/h with full lock. Unlike the
            // lean above, this is the highest tilt over three seconds.
            using (TestDrive drive = ProvingGround.Spawn(Build(), 100, 110))
            {
                drive.Run(1.5f);
                drive.Launch(70);
                drive.Set(throttle: 0.3f, steer: 1);
                drive.Run(3, () => tilt = MathF.Max(tilt, drive.Tilt));
            }
            Console.WriteLine(
                $"  {engine} {suspension} {wheels}{power, 25:0}{mass, 6:0}{reached[0], 9:0.0}{reached[1], 8:0.0}{reached[2], 9:0.0}{time, 9:0.0}{fast, 9:0}{stop, 8:0.0}{pull, 10:0.00}{lean, 6:0.0}{tilt, 8:0}{Push(Build(), gravel, false), 10:0.0}{Push(Build(), gravel, true), 10:0.0}   told {sprint:0.0} s, {braking:0.0} m"
            );
        }
    }

    /// <summary>The player's bottles of nitrous, which never end.</summary>
    sealed class Bottles : INitrousBottles
    {
        /// <summary>
        /// Stays the same because Use takes nothing away, so a run can't be cut short by an empty
        /// stock.
        /// </summary>
        public int Left => 9;

        public void Use(int bottles) { }
    }

    /// <summary>Seconds from 60 to 100 km/h.</summary>
    static float Push(VehiclePreset build, float x, bool nitrous)
    {
        using TestDrive drive = ProvingGround.Spawn(build, x, 110);
        // The property is static, so it is set for the runs without nitrous too; the difference
        // between them is only the touch below.
        PlayerVehicle.Nitrous = new Bottles();
        drive.Run(1.5f);
        drive.Set(throttle: 1);
        // Brings the vehicle to 60 km/h under its own power. Nitrous is touched only afterwards,
        // and the time returned is that of the second Until alone, or NaN if 100 isn't reached
        // within 30 s.
        drive.Until(() => drive.Kmh >= 60, 20, () => drive.Set(1, steer: drive.SteerAlong(x)));
        drive.Driver.TouchNitrous(nitrous ? 1 : 0);
        return drive.Until(
            () => drive.Kmh >= 100,
            30,
            () => drive.Set(1, steer: drive.SteerAlong(x))
        );
    }

    static void Report(int model)
    {
        // The block disposes this vehicle before Rest spawns another at the same place.
        using (TestDrive drive = ProvingGround.Spawn(model, 700, 200))
        {
            Drivetrain d = drive.Drivetrain;
            string name = ((DefaultAttachmentData.ReadableVehicleNames)model).ToString();
            Console.WriteLine(
                $"\n{name}: {drive.Body.Mass:F0} kg, {d.Engine.maxPower:F0} hp, {d.Differentials.transmission}"
            );
        }
        Say("at rest, level", Rest(model, 700, 200, 0));
        // Here x 940 is the 20 degree ramp that Climb uses too, and the last argument pulls the
        // handbrake fully.
        Say("at rest, 20 degrees", Rest(model, 940, 120, 1));
        Console.WriteLine("  ground     0-50 s  0-100 s  100-0 m  corner g");
        // Each cell of the table is a drive of its own; Number prints "-" for a figure that wasn't
        // reached.
        foreach ((string ground, float x) in ProvingGround.Strips)
        {
            (float half, float full) = Accelerate(model, x);
            Console.WriteLine(
                $"  {ground, -9} {Number(half), 7} {Number(full), 8} {Number(Brake(model, x)), 8} {Number(Corner(model, x), 2), 9}"
            );
        }
        Say("starts uphill in high range on", $"{Climb(model, false)} degrees");
        Say("starts uphill in low range, locked", $"{Climb(model, true)} degrees");
        Say("front wheels on ice, open", FrontOnIce(model, false));
        Say("front wheels on ice, locked", FrontOnIce(model, true));
        Say(
            "shaking at 50 km/h",
            $"{Shake(model, 100):F2} g on tarmac, {Shake(model, 140):F2} g on gravel"
        );
        Say("off the ledge at 30 km/h", Ledge(model));
        Say("leans in a bend, dives, squats", BodyMotion(model));
        Say("full lock at 50 km/h", $"leans {Swerve(model, 50):F0} degrees at most");
        Say("full lock at 80 km/h", $"leans {Swerve(model, 80):F0} degrees at most");
        Say("half lock at 50 km/h on dirt", Drift(model));
    }

    /// <summary>Across country for a minute, from one point to the next, and back a little where something is in the way.</summary>
    static void Wild(int model, int seed)
    {
        // The seed is mixed with the model, so the same pair draws the same goals again: seed 3
        // and model 7 give 307.
        Random random = new(100 * seed + model);
        LevelFile land = LevelInfo.Current!.File;
        LevelPoint start = land.Starts[0];
        using TestDrive drive = ProvingGround.Spawn(
            model,
            start.Position.X,
            start.Position.Z,
            start.Heading,
            land.HeightAt(start.Position.X, start.Position.Z)
        );
        // The first goal is the start itself. It counts as reached in the first frame, which draws
        // the first real one.
        Vector3 goal = start.Position;
        float steepest = 0;
        float fastest = 0;
        float spinning = 0;
        int stuck = 0;
        int backing = 0;
        int backings = 0;
        float way = 0;
        Vector3 before = drive.Body.Position;
        drive.Run(
            60,
            () =>
            {
                Vector3 to = goal - drive.Body.Position;
                // Height is left out, or a goal above or below the vehicle might never count as
                // reached.
                to.Y = 0;
                // A new goal is drawn within 15 m, with x and z from 250 to 799, as Next excludes
                // its upper bound. Steering still uses the old direction in this frame.
                if (to.Length() < 15)
                    goal = new Vector3(random.Next(250, 800), 0, random.Next(250, 800));
                // Atan2 takes x before z because a heading of 0 points along +Z and 90 along +X.
                // The result is how far the nose is off the goal, in degrees.
                float off = Angles.Difference(
                    drive.Vehicle.EulerAngles.Y,
                    MathF.Atan2(to.X, to.Z) * Angles.ToDegrees
                );
                // Counts frames in a row below 0.5 m/s; a single faster frame starts it anew.
                stuck = MathF.Abs(drive.Speed) < 0.5f ? stuck + 1 : 0;
                // After more than 120 slow frames it backs up for 90. The test for backing keeps a
                // manoeuvre from being restarted and counted twice.
                if (stuck > 120 && backing == 0)
                    (backing, backings, stuck) = (90, backings + 1, 0);
                // The brake drives it backwards here. The steering is reversed because, when
                // rolling back, turning the wheels away from the goal swings the nose towards it.
                // Full lock is reached at 30 degrees off, going forwards only at 40.
                if (backing > 0)
                {
                    backing--;
                    drive.Set(brake: 0.8f, steer: Math.Clamp(-off / 30, -1, 1));
                }
                else
                    drive.Set(
                        throttle: drive.Kmh < 45 ? 0.8f : 0,
                        steer: Math.Clamp(off / 40, -1, 1)
                    );
                steepest = MathF.Max(steepest, drive.Tilt);
                fastest = MathF.Max(fastest, drive.Body.Velocity.Length());
                spinning = MathF.Max(spinning, drive.Body.AngularVelocity.Length());
                // Adds up the step of each frame, so detours and backing count, not just the
                // distance from start to end.
                way += Vector3.Distance(before, drive.Body.Position);
                before = drive.Body.Position;
            }
        );
        Console.WriteLine(
            $"{(DefaultAttachmentData.ReadableVehicleNames)model}: {way:F0} m, tilted {steepest:F0} degrees at most, {fastest * 3.6f:F0} km/h, {spinning:F1} rad/s, backed up {backings} times, {drive.Drivetrain.BrokenWheels()} wheels lost, {drive.Vehicle.Get<VehicleInfo>()!.vehiclePreset!.savedHits.Count} dents, {drive.Vehicle.Get<CarDamage>()!.DetachedAttachments.Count(part => part.detached)} parts loose, health {drive.Vehicle.Get<CarDamage>()!.wheelHealthPercentage:F2}, ends {drive.Tilt:F0} degrees off upright, {drive.Body.Position.Y - land.HeightAt(drive.Body.Position.X, drive.Body.Position.Z):F1} m above the ground, at {drive.Body.Position.X:F0},{drive.Body.Position.Z:F0},{drive.Vehicle.EulerAngles.Y:F0}"
        );
    }

    static void Say(string what, string figures) => Console.WriteLine($"  {what, -36} {figures}");

    /// <summary>
    /// NaN marks a figure that a trial didn't reach and becomes "-". The invariant culture keeps
    /// the decimal point: 12.34 gives "12.3".
    /// </summary>
    static string Number(float value, int decimals = 1) =>
        float.IsNaN(value) ? "-" : value.ToString("F" + decimals, CultureInfo.InvariantCulture);

    /// <summary>How far the vehicle creeps in ten seconds, and how fast it trembles.</summary>
    static string Rest(int model, float x, float z, float handbrake)
    {
        using TestDrive drive = ProvingGround.Spawn(model, x, z);
        drive.Set(handbrake: handbrake);
        // The drop onto the springs has to be over before the start is noted, or it would count as
        // creeping.
        drive.Run(4);
        Vector3 start = drive.Body.Position;
        float fastest = 0;
        // Turning speed is added to the linear speed, so a body that rocks on the spot is noticed
        // as well.
        drive.Run(
            10,
            () =>
                fastest = MathF.Max(
                    fastest,
                    drive.Body.Velocity.Length() + drive.Body.AngularVelocity.Length()
                )
        );
        float way = Vector3.Distance(start, drive.Body.Position);
        return $"creeps {way * 1000:F1} mm in 10 s, trembles at {fastest * 1000:F1} mm/s";
    }

    static (float Half, float Full) Accelerate(int model, float x)
    {
        using TestDrive drive = ProvingGround.Spawn(model, x, 110);
        drive.Run(1.5f);
        float half = float.NaN;
        float time = 0;
        drive.Until(
            () => drive.Kmh >= 100,
            40,
            () =>
            {
                // The time advances by one frame per call, so both results are exact only to a
                // frame.
                drive.Set(throttle: 1, steer: drive.SteerAlong(x));
                time += ProvingGround.Frame;
                if (float.IsNaN(half) && drive.Kmh >= 50)
                    half = time;
            }
        );
        // Half stands even where 100 km/h isn't reached within 40 s and Full is NaN; slow vehicles
        // still get the first column.
        return (half, drive.Kmh >= 100 ? time : float.NaN);
    }

    static float Brake(int model, float x)
    {
        using TestDrive drive = ProvingGround.Spawn(model, x, 110);
        drive.Run(1.5f);
        // The 2 km/h on top are rolled off before the start is noted, so the distance begins at
        // 100 without the jolt of the launch.
        drive.Launch(102);
        drive.Until(() => drive.Kmh <= 100, 5, () => drive.Set(steer: drive.SteerAlong(x)));
        float start = drive.Body.Position.Z;
        float time = drive.Until(
            () => drive.Speed < 0.3f,
            40,
            () => drive.Set(brake: 1, steer: drive.SteerAlong(x))
        );
        // A vehicle that hasn't stopped within 40 s gives NaN instead of the distance covered so
        // far.
        return float.IsNaN(time) ? time : drive.Body.Position.Z - start;
    }

    /// <summary>The most sideways pull that the vehicle holds for a second in a bend at 50 km/h.</summary>
    static float Corner(int model, float x)
    {
        float best = 0;
        // A fresh vehicle for each steering angle, begun 12 m beside the strip's line. The maximum
        // is needed because more lock doesn't always mean more grip.
        foreach (float steer in (ReadOnlySpan<float>)[0.15f, 0.3f, 0.5f, 0.75f, 1])
        {
            using TestDrive drive = ProvingGround.Spawn(model, x - 12, 110);
            best = MathF.Max(best, PullInBend(drive, steer));
        }
        return best;
    }

    /// <summary>The sideways pull, as a part of gravity, in a bend that begins at 50 km/h.</summary>
    static float PullInBend(TestDrive drive, float steer)
    {
        // Expects a vehicle just spawned, and leaves it driving in the bend, where the caller may
        // still read its tilt.
        drive.Run(1.5f);
        drive.Launch(50);
        drive.Run(0.2f);
        drive.Set(throttle: 0.3f, steer: steer);
        // Time for the turn to build up; sampling sooner would mix the entry into the steady bend.
        drive.Run(0.7f);
        Vector3 before = drive.Body.Velocity;
        drive.Run(0.8f);
        Vector3 after = drive.Body.Velocity;
        float turned = Angles.Between(before, after) * Angles.ToRadians;
        // Sideways acceleration is turning rate times speed. A turn of 0.4 rad in 0.8 s at a mean
        // of 13 m/s gives 0.5 * 13 / 9.81 = 0.66 g.
        return turned / 0.8f * (before.Length() + after.Length()) / 2 / 9.81f;
    }

    /// <summary>In low range, with the differentials locked, or in high range: the steepest ramp on which the vehicle starts from a stop and gets up.</summary>
    static int Climb(int model, bool low)
    {
        // The ramps come in rising order and the first failure ends the search, so failing at 40
        // after managing 30 returns 30. Failing at 10 returns 0.
        int climbed = 0;
        foreach (
            (int slope, float x) in (ReadOnlySpan<(int, float)>)
                [(10, 900), (20, 940), (30, 980), (40, 1020)]
        )
        {
            using TestDrive drive = OnRamp(model, slope, x);
            // Range and locks are set while the vehicle stands on the ramp, before it gets any
            // throttle.
            drive.Driver.ForceRange(low);
            drive.Drivetrain.Differentials.Lock(low);
            float start = drive.Body.Position.Y;
            // The left foot stays on the brake until the clutch has taken hold.
            drive.Set(throttle: 1);
            // In each frame the part of the velocity along the nose is taken out, so the vehicle
            // stays in place while engine and clutch work against the slope.
            drive.Run(2, () => drive.Body.Velocity -= drive.Vehicle.Forward * drive.Speed);
            // Success is a rise of 5 m, not a distance: about 29 m of ramp at 10 degrees, but
            // under 8 m at 40.
            float time = drive.Until(
                () => drive.Body.Position.Y > start + 5,
                30,
                () =>
                {
                    drive.Set(throttle: 1, steer: drive.SteerAlong(x));
                    if (tracing)
                    {
                        Engine(drive, Clock.Frame / 60f);
                        Line(drive, slope);
                    }
                }
            );
            if (float.IsNaN(time))
                break;
            climbed = slope;
        }
        return climbed;
    }

    /// <summary>At rest 15 m up a ramp, in gear, held by a rope until this returns.</summary>
    static TestDrive OnRamp(int model, float slope, float x)
    {
        // The ramp's foot is at z 100. At 20 degrees, 15 m along it gives z 114.1 and a height of
        // 5.13 m, with 0.1 m added to keep the wheels out of the surface.
        float radians = slope * Angles.ToRadians;
        TestDrive drive = ProvingGround.Spawn(
            model,
            x,
            100 + 15 * MathF.Cos(radians),
            y: 15 * MathF.Sin(radians) + 0.1f
        );
        // Spawn puts it down level, so the nose is raised here to match the slope; a negative
        // pitch points up.
        drive.Vehicle.SetPose(drive.Vehicle.Position, Angles.ToRotation(-slope, 0, 0));
        drive.Set(handbrake: 1);
        // Keeps it from rolling back while it settles on its springs. The caller gets the drive
        // still live and has to dispose it.
        drive.Run(2, () => drive.Body.Velocity -= drive.Vehicle.Forward * drive.Speed);
        return drive;
    }

    /// <summary>Starts with the front wheels on ice and the rear ones on tarmac: the speed after a metre and a half.</summary>
    static string FrontOnIce(int model, bool locked)
    {
        // The box reaches from z 200 to 220 with its top 1 cm above the ground. The vehicle spawns
        // at z 200, so the front axle is on the ice and the rear one behind its edge.
        GameObject sheet = new("Ice") { Position = new Vector3(700, 0.01f, 200) };
        BoxCollider ice = sheet.Add<BoxCollider>();
        (ice.Centre, ice.Size) = (new Vector3(0, -0.5f, 10), new Vector3(10, 1, 20));
        ice.Material = GroundKinds.Material(CarDynamics.SurfaceType.ice);
        // The sheet has to go even if the trial throws, because other trials use the same place
        // and would otherwise start on ice. The drive is disposed first, on leaving the try block.
        try
        {
            using TestDrive drive = ProvingGround.Spawn(model, 700, 200);
            drive.Run(2);
            // Unlocking alone isn't enough for the open case, which also sets the locking to 0
            // below.
            drive.Drivetrain.Differentials.Lock(locked);
            if (!locked)
                drive.Drivetrain.Differentials.LockBy(0);
            drive.Set(throttle: 1);
            float start = drive.Body.Position.Z;
            drive.Until(() => drive.Body.Position.Z > start + 1.5f, 20);
            return $"{drive.Kmh:F1} km/h after 1.5 m";
        }
        finally
        {
            GameObject.Destroy(sheet);
        }
    }

    /// <summary>The mean size of what the body feels up and down.</summary>
    static float Shake(int model, float x)
    {
        using TestDrive drive = ProvingGround.Spawn(model, x, 110);
        drive.Run(1);
        drive.Launch(50);
        // One second of driving before the sampling keeps the bounce of the launch out of the
        // mean.
        drive.Run(1, () => drive.Set(throttle: 0.3f, steer: drive.SteerAlong(x)));
        double sum = 0;
        int count = 0;
        float before = drive.Body.Velocity.Y;
        drive.Run(
            4,
            () =>
            {
                drive.Set(throttle: 0.3f, steer: drive.SteerAlong(x));
                // The change of vertical speed in a frame, divided by its length and by 9.81, is
                // the acceleration in g. Driving level gives 0, since gravity itself isn't
                // included.
                float pull = (drive.Body.Velocity.Y - before) / ProvingGround.Frame / 9.81f;
                before = drive.Body.Velocity.Y;
                sum += pull * pull;
                count++;
            }
        );
        // A root mean square, so jolts up and down don't cancel out and hard ones weigh more: 0.3
        // and 0.1 g give 0.22.
        return (float)Math.Sqrt(sum / count);
    }

    static string Ledge(int model)
    {
        using TestDrive drive = ProvingGround.Spawn(model, 1100, 185, y: 2);
        drive.Run(1);
        drive.Launch(30);
        float worst = 0;
        float time = 0;
        // The moment since which it has been calm, or NaN while it isn't.
        float settled = float.NaN;
        drive.Run(
            6,
            () =>
            {
                time += ProvingGround.Frame;
                if (tracing && Clock.Frame % 6 == 0)
                    Line(drive, time);
                worst = MathF.Max(worst, drive.Tilt);
                drive.Set(throttle: 0.3f, steer: drive.SteerAlong(1100));
                // The height is part of it because the vehicle starts 2 m up, where it may roll
                // just as quietly before it drops.
                bool calm =
                    drive.Body.Position.Y < 0.5f
                    && MathF.Abs(drive.Body.Velocity.Y) < 0.4f
                    && drive.Tilt < 6;
                // One restless frame throws the moment away, so what remains is the start of the
                // last calm stretch. Calm at 1.8 s, a bounce, and calm again from 2.4 s gives 2.4.
                if (!calm)
                    settled = float.NaN;
                else if (float.IsNaN(settled))
                    settled = time;
            }
        );
        return $"leans {worst:F0} degrees at most, calm after {Number(settled)} s, goes on at {drive.Kmh:F0} km/h, z {drive.Body.Position.Z:F0}";
    }

    /// <summary>How far the tail swings out in a bend that is too tight, and once the driver lets go.</summary>
    static string Drift(int model)
    {
        using TestDrive drive = ProvingGround.Spawn(model, 500, 120);
        drive.Run(1);
        drive.Launch(50);
        float worst = 0;
        // The angle between the direction of travel and the nose. At 3 m/s or less it is skipped,
        // as the direction of so slow a body says little.
        void Watch()
        {
            Vector3 way = drive.Body.Velocity;
            if (way.Length() > 3)
                worst = MathF.Max(worst, Angles.Between(way, drive.Vehicle.Forward));
            if (tracing && Clock.Frame % 12 == 0)
                Line(drive, worst);
        }
        drive.Set(throttle: 0.6f, steer: 0.5f);
        drive.Run(2.5f, Watch);
        // Watch writes to the same variable in both phases, so the first maximum is put aside
        // before it is cleared.
        float held = worst;
        worst = 0;
        drive.Set(throttle: 0.3f);
        // Runs without Watch, so the swing that is still dying down in the first second isn't
        // counted against the driver's recovery.
        drive.Run(1);
        drive.Run(1.5f, Watch);
        return $"tail swings out {held:F0} degrees, {worst:F0} a second after letting go";
    }

    /// <summary>Degrees that the body leans at about half a g, and nods under full brakes and throttle, on tarmac.</summary>
    static string BodyMotion(int model)
    {
        using TestDrive drive = ProvingGround.Spawn(model, 620, 120);
        drive.Run(1);
        // The height of the unit vector along the nose is the sine of the pitch; positive means
        // nose up.
        float Nod() => MathF.Asin(drive.Vehicle.Forward.Y) * Angles.ToDegrees;
        // The pitch at rest, which is subtracted below so that a vehicle that stands nose high
        // doesn't seem to squat.
        float level = Nod();
        float squat = 0;
        drive.Set(throttle: 1);
        drive.Run(2.5f, () => squat = MathF.Max(squat, Nod() - level));
        drive.Launch(50);
        drive.Set(throttle: 0.3f, steer: 0.3f);
        drive.Run(1.2f);
        // A single reading after 1.2 s of bend, not a maximum. The absolute value makes the side
        // it leans to irrelevant.
        float lean = MathF.Abs(MathF.Asin(drive.Vehicle.Right.Y)) * Angles.ToDegrees;
        drive.Set(brake: 1);
        float dive = 0;
        // The order is turned round against the squat, so that a sinking nose gives a positive
        // number.
        drive.Run(1.5f, () => dive = MathF.Max(dive, level - Nod()));
        return $"{lean:F1}, {dive:F1}, {squat:F1} degrees";
    }

    /// <summary>The most degrees that it leans at full lock.</summary>
    static float Swerve(int model, float kmh)
    {
        using TestDrive drive = ProvingGround.Spawn(model, 620, 120);
        drive.Run(1);
        drive.Launch(kmh);
        // The wheel is turned in one go and no throttle is given, so the vehicle loses speed
        // during the five seconds.
        drive.Set(steer: 1);
        float worst = 0;
        float time = 0;
        drive.Run(
            5,
            () =>
            {
                worst = MathF.Max(worst, drive.Tilt);
                // Time is rounded to whole sixtieths of a second, and each twelfth gets a line:
                // 0.2 s gives 12. The 0.5 guards against sums that fall just short.
                if (tracing && (int)(time * 60 + 0.5f) % 12 == 0)
                    Line(drive, time);
                time += ProvingGround.Frame;
            }
        );
        return worst;
    }

    /// <summary>Full throttle from a place, line by line: for looking closely.</summary>
    static void Trace(int model, float x, float z, bool low, float brakeAt)
    {
        using TestDrive drive = ProvingGround.Spawn(model, x, z);
        drive.Driver.ForceRange(low);
        // 150 rounds of 0.1 s make 15 s. The first 15 rounds set no controls, so the vehicle can
        // settle.
        for (int i = 0; i < 150; i++)
        {
            // Once the brake is on, the test of its input keeps it on although the speed falls
            // below brakeAt again. Without it the vehicle would hover around that speed instead of
            // stopping.
            if (i >= 15)
                drive.Set(
                    throttle: drive.Kmh < brakeAt && drive.Driver.uiBrakeInput == 0 ? 1 : 0,
                    brake: drive.Kmh < brakeAt && drive.Driver.uiBrakeInput == 0 ? 0 : 1,
                    steer: drive.SteerAlong(x)
                );
            drive.Run(0.1f);
            Line(drive, i * 0.1f);
        }
    }

    /// <summary>
    /// One line on the engine and clutch for a start uphill. The two impulses are multiplied by 60
    /// so that they can be read beside the torques.
    /// </summary>
    static void Engine(TestDrive drive, float time)
    {
        Drivetrain d = drive.Drivetrain;
        Console.WriteLine(
            $"{time:F3} {drive.Kmh:F1} km/h rpm {d.Engine.rpm:F0} torque {d.Engine.torque:F0} net {d.Engine.netTorque:F0} drag {d.clutch.clutchDragImpulse * 60:F0} clutch {d.clutch.clutchPosition:F2} launch {d.clutch.launchMult:F2} eff {d.clutch.effectiveEngageRPM:F0} wheelImp {d.Differentials.wheelImpulse * 60:F0} spd {d.clutch.clutchSpeed:F0} gear {d.Gearbox.gear} {d.Gearbox.changingGear} {d.clutch.engaging}"
        );
    }

    /// <summary>
    /// One line on the whole vehicle, followed by a group for each wheel that begins with "-" while
    /// the wheel is off the ground.
    /// </summary>
    static void Line(TestDrive drive, float time)
    {
        Drivetrain d = drive.Drivetrain;
        Vector3 place = drive.Body.Position;
        Console.WriteLine(
            $"{time, 5:F1} x{place.X, 6:F1} y{place.Y, 6:F2} z{place.Z, 6:F1} {drive.Kmh, 6:F1} km/h gear {d.Gearbox.gear} rpm {d.Engine.rpm, 5:F0} gas {d.throttle:F2} clutch {d.clutch.clutchPosition:F2} lean {drive.Tilt:F1} com {drive.Body.CentreOfMass.Y:F2} lock {d.Differentials.differentialLockCoefficient:F0} head {drive.Vehicle.EulerAngles.Y:F0} "
                + string.Join(
                    " | ",
                    drive.Axles.allWheels.Select(w =>
                        $"{(w.newContavo.isGrounded ? ' ' : '-')}{w.newContavo.load, 5:F0} c{w.newContavo.spring.compression:F2} a{w.antiRollBarForce:F0} {w.Bias:F2} T{w.Input.Drive.Torque, 5:F0} w{w.newContavo.wheel.angularVelocity, 5:F1} F{w.newContavo.forwardFriction.force, 6:F0} S{w.newContavo.sideFriction.force, 6:F0}"
                    )
                )
        );
    }
}
