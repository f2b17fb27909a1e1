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
    const float Garbage = 800;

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
    const int Rounds = 5;

    /// <summary>What one round came to, in milliseconds and bytes.</summary>
    readonly record struct Cost(
        double Step,
        double Rare,
        double Frame,
        double Garbage,
        double UsualGarbage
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

    /// <summary>All rounds are the same work, so the quickest tells what it costs, and the others what else the machine did.</summary>
    static void Measure(int level, Vector2 corner)
    {
        List<Cost> rounds = [];
        string drive = "";
        for (int round = 0; round < Rounds; round++)
        {
            Cost cost = Drive(
                level == 0 ? LevelList.ProvingGround : LevelList.BuildIndexOf(level),
                corner,
                out drive
            );
            if (round >= FirstRounds)
                rounds.Add(cost);
        }
        Console.WriteLine(
            $"{(level == 0 ? "proving ground" : LevelInfo.Current!.File.Name)}: {drive}"
        );
        float most = level == 0 ? OnProvingGround : InLevel;
        string median = Limits.Check((float)rounds.Min(static r => r.Step), 0, most, "F2");
        string rare = Limits.Check((float)rounds.Min(static r => r.Rare), 0, Rarely);
        Console.WriteLine($"  physics step {median} ms, 99.9 % below {rare} ms");
        Console.WriteLine($"  frame code without drawing {rounds.Min(static r => r.Frame):F2} ms");
        Console.WriteLine(
            $"  garbage in a step {Limits.Check((float)rounds[^1].UsualGarbage, 0, UsualGarbage, "F0")} bytes, on average {Limits.Check((float)rounds[^1].Garbage, 0, Garbage, "F0")}"
        );
    }

    static Cost Drive(int level, Vector2 corner, out string drive)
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
        List<double> frame = [];
        List<double> step = [];
        List<long> garbage = [];
        List<float> speed = [];
        for (int i = 0; i < Warm + 600; i++)
        {
            foreach (TestDrive one in drives)
                one.Set(throttle: 0.5f, steer: MathF.Sin(i * 0.01f) * 0.3f);
            speed.Add(drives.Average(static d => MathF.Abs(d.Kmh)));
            long before = GC.GetAllocatedBytesForCurrentThread();
            double start = DrawingCost.OwnTime();
            Loop.RunStep();
            double between = DrawingCost.OwnTime();
            step.Add(between - start);
            garbage.Add(GC.GetAllocatedBytesForCurrentThread() - before);
            Loop.RunFrame(0);
            frame.Add(DrawingCost.OwnTime() - between);
        }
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
        step = step[Warm..];
        return new Cost(
            Median(step),
            step[step.Count * 999 / 1000],
            Median(frame[Warm..]),
            garbage[Warm..].Average(),
            Median([.. garbage[Warm..].Select(static b => (double)b)])
        );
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

    static double Median(List<double> values)
    {
        values.Sort();
        return values[values.Count / 2];
    }
}
