using System.Numerics;
using System.Runtime.InteropServices;
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>What a physics step costs with 12 vehicles driving among 100 props at rest, game code with it.</summary>
static class PhysicsTrials
{
    const int Vehicles = 12;
    const int Props = 100;

    /// <summary>Steps that are not counted, in which vehicles start.</summary>
    const int Warm = 120;

    /// <summary>Milliseconds of the thread's own time that half the steps may take, on an idle machine.</summary>
    const float OnProvingGround = 0.2f;
    const float InLevel = 0.4f;

    /// <summary>One step in a thousand.</summary>
    const float Rarely = 2;

    /// <summary>Bytes of garbage in half the steps, and on average: trees that are hit become bodies, blows are weighed, gears change.</summary>
    const float UsualGarbage = 0;
    const float Garbage = 500;

    /// <summary>Where the vehicles start, level by level: open land with trees and stones to run into. The first is the proving ground.</summary>
    static readonly Vector2[] corners =
    [
        new(100, 60),
        new(480, 160),
        new(480, 160),
        new(480, 160),
        new(520, 560),
        new(480, 160),
        new(100, 700),
        new(480, 160),
        new(480, 160),
    ];

    /// <summary>In the first rounds the hot code is still being compiled.</summary>
    const int FirstRounds = 2;

    /// <summary>How many rounds count, and after how many the trial gives up waiting for a machine that has all its speed.</summary>
    const int Counted = 3;
    const int MostRounds = 20;

    /// <summary>Milliseconds of each step and of the frame code after it, and bytes of garbage in each step.</summary>
    sealed record Round(
        MachineSpeed Machine,
        List<double> Step,
        List<double> Frame,
        List<double> Garbage
    );

    /// <summary>"LEVEL" to measure that one alone, "LEVEL X Z" elsewhere in it. The proving ground is 0.</summary>
    public static int Run(string[] words)
    {
        Clock.IsStepped = false;
        if (words.Length > 0)
        {
            int level = int.Parse(words[0]);
            Vector2? corner =
                words.Length > 2 ? new(float.Parse(words[1]), float.Parse(words[2])) : null;
            Measure(level, corner ?? corners[level]);
        }
        else
            for (int level = 0; level < corners.Length; level++)
                Measure(level, corners[level]);
        return Limits.Result();
    }

    /// <summary>
    /// All rounds are the same work. Which ones count, and when there are enough, is decided by the machine's speed alone,
    /// never by what they came to.
    /// </summary>
    static void Measure(int level, Vector2 corner)
    {
        List<Round> rounds = [];
        string drive = "";
        for (
            int round = 0;
            round < MostRounds && rounds.Count(static r => r.Machine.IsFull) < Counted;
            round++
        )
        {
            Round one = Drive(
                level == 0 ? LevelList.ProvingGround : LevelList.BuildIndexOf(level),
                corner,
                out string places
            );
            // Later rounds differ a little, as some of the game's chances go on from round to round.
            if (round == 0)
                drive = places;
            if (round >= FirstRounds)
                rounds.Add(one);
        }
        Console.WriteLine(
            $"{(level == 0 ? "proving ground" : LevelInfo.Current!.File.Name)}: {drive}"
        );
        List<Round> full = [.. rounds.Where(static r => r.Machine.IsFull)];
        string speed =
            $"(machine at {(full.Count > 0 ? full : rounds).Average(static r => r.Machine.Share):F2} of its speed, {full.Count} of {rounds.Count} rounds)";
        if (full.Count == 0)
        {
            double most = Below(0.5, [.. rounds.SelectMany(static r => r.Step)]);
            Console.WriteLine($"  physics step {Limits.Unmeasured($"below {most:F2} ms")} {speed}");
        }
        else
        {
            List<double> steps = [.. full.SelectMany(static r => r.Step)];
            float budget = level == 0 ? OnProvingGround : InLevel;
            string median = Limits.Check((float)Below(0.5, steps), 0, budget, "F2");
            string rare = Limits.Check((float)Below(0.999, steps), 0, Rarely);
            Console.WriteLine($"  physics step {median} ms, 99.9 % below {rare} ms {speed}");
            double frame = Below(0.5, [.. full.SelectMany(static r => r.Frame)]);
            Console.WriteLine($"  frame code without drawing {frame:F2} ms");
        }
        List<double> garbage = rounds[^1].Garbage;
        string usual = Limits.Check((float)Below(0.5, garbage), 0, UsualGarbage, "F0");
        string average = Limits.Check((float)garbage.Average(), 0, Garbage, "F0");
        Console.WriteLine($"  garbage in a step {usual} bytes, on average {average}");
    }

    static Round Drive(int level, Vector2 corner, out string drive)
    {
        ProvingGround.Open(level);
        List<TestDrive> drives = [];
        for (int i = 0; i < Vehicles; i++)
        {
            Vector3 at = OnGround(corner.X + i % 4 * 40, corner.Y + i / 4 * 30, 0.3f);
            drives.Add(ProvingGround.Spawn(0, at.X, at.Z, 0, at.Y));
            // A controller remembers that it was the chosen one when it began.
            drives[i].Run(0.5f);
        }
        for (int i = 0; i < Props; i++)
            AddProp(OnGround(corner.X + i % 10 * 6, corner.Y + 240 + i / 10 * 6, 0.5f));
        // As the game does before one drives: or what loading used up is collected in the middle of a step.
        Memory.Free();
        Round round = new(new MachineSpeed(), [], [], []);
        List<float> speed = [];
        for (int i = 0; i < Warm + 600; i++)
        {
            foreach (TestDrive one in drives)
                one.Set(throttle: 0.5f, steer: MathF.Sin(i * 0.01f) * 0.3f);
            if (i == Warm)
                round = new Round(new MachineSpeed(), [], [], []);
            speed.Add(drives.Average(static d => MathF.Abs(d.Kmh)));
            round.Machine.Sample();
            long before = GC.GetAllocatedBytesForCurrentThread();
            double start = DrawingCost.OwnTime();
            Loop.RunStep();
            double between = DrawingCost.OwnTime();
            round.Step.Add(between - start);
            round.Garbage.Add(GC.GetAllocatedBytesForCurrentThread() - before);
            Loop.RunFrame(0);
            round.Frame.Add(DrawingCost.OwnTime() - between);
        }
        round.Machine.Sample();
        // A faster step that drives as before ends with the same number.
        uint places = 0;
        int asleep = 0;
        foreach (RigidBody body in RigidBody.All)
        {
            asleep += body.IsAsleep ? 1 : 0;
            foreach (int bits in MemoryMarshal.Cast<Vector3, int>([body.Position, body.Velocity]))
                places = places * 31 + (uint)bits;
        }
        drive =
            $"{RigidBody.All.Length} bodies, {asleep} asleep, driving at {speed[Warm..].Average():F0} km/h, to places {places:x8}";
        return round;
    }

    static Vector3 OnGround(float x, float z, float above)
    {
        Physics.RayCast(
            new Vector3(x, 500, z),
            -Vector3.UnitY,
            1000,
            1u << Layers.Terrain,
            out Hit hit
        );
        return new Vector3(x, hit.Point.Y + above, z);
    }

    static void AddProp(Vector3 at)
    {
        GameObject o = new("Prop") { Position = at };
        o.Add<RigidBody>().Mass = 80;
        o.Add<BoxCollider>().Size = new Vector3(0.8f);
        // On a slope it would roll about for a while.
        o.Get<RigidBody>()!.Sleep();
    }

    /// <summary>What this share of the values stays below.</summary>
    static double Below(double share, List<double> values)
    {
        values.Sort();
        return values[(int)(values.Count * share)];
    }
}
