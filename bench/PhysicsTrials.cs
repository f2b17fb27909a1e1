using System.Diagnostics;
using System.Numerics;
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>What a physics step costs with 12 vehicles driving among 100 props at rest, game code with it.</summary>
static class PhysicsTrials
{
    const int Vehicles = 12;
    const int Props = 100;

    /// <summary>Milliseconds.</summary>
    const double Budget = 1;

    public static int Run()
    {
        ProvingGround.Open();
        List<TestDrive> drives = [];
        for (int i = 0; i < Vehicles; i++)
        {
            drives.Add(ProvingGround.Spawn(0, 100 + i % 4 * 40, 60 + i / 4 * 30));
            // A controller remembers that it was the chosen one when it began.
            drives[i].Run(0.5f);
        }
        for (int i = 0; i < Props; i++)
            AddProp(new Vector3(60 + i % 10 * 6, 1, 300 + i / 10 * 6));
        List<double> frame = [];
        List<double> step = [];
        List<long> garbage = [];
        for (int i = 0; i < 1200; i++)
        {
            foreach (TestDrive drive in drives)
                drive.Set(throttle: 0.5f, steer: MathF.Sin(i * 0.01f) * 0.3f);
            long before = GC.GetAllocatedBytesForCurrentThread();
            long start = Stopwatch.GetTimestamp();
            Loop.RunStep();
            step.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            garbage.Add(GC.GetAllocatedBytesForCurrentThread() - before);
            start = Stopwatch.GetTimestamp();
            Loop.RunFrame(0);
            frame.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        double median = Median(step[300..]);
        int asleep = RigidBody.All.Count(static b => b.IsAsleep);
        Console.WriteLine(
            $"bodies {RigidBody.All.Count}, asleep {asleep}, driving at {drives.Average(static d => d.Kmh):F0} km/h"
        );
        Console.WriteLine(
            $"physics step: {median:F2} ms of {Budget:F1} ms ({median / Budget:P0}), slowest {step[300..].Max():F1} ms"
        );
        Console.WriteLine($"frame code without drawing: {Median(frame[300..]):F2} ms");
        Console.WriteLine(
            $"garbage in a step: {Median([.. garbage[300..].Select(static b => (double)b)]):F0} bytes"
        );
        return 0;
    }

    static void AddProp(Vector3 at)
    {
        GameObject o = new("Prop") { Position = at };
        o.Add<RigidBody>().Mass = 80;
        o.Add<BoxCollider>().Size = new Vector3(0.8f);
    }

    static double Median(List<double> values)
    {
        values.Sort();
        return values[values.Count / 2];
    }
}
