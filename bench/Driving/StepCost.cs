using System.Diagnostics;
using System.Numerics;
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>What a physics step with game code costs while twelve vehicles drive among a hundred things at rest.</summary>
static class StepCost
{
    public static int Run()
    {
        ProvingGround.Open();
        List<TestDrive> drives = [];
        for (int i = 0; i < 12; i++)
        {
            TestDrive drive = ProvingGround.Spawn(
                i % 2 == 0 ? 0 : 7,
                620 + i % 6 * 30,
                120 + i / 6 * 30
            );
            // Only one is the player's; the others look less closely at the ground.
            if (i > 0)
                foreach (Wheel wheel in drive.Axles.allWheels)
                    wheel.notMyCar = true;
            drives.Add(drive);
        }
        for (int i = 0; i < 100; i++)
        {
            GameObject box = new("Box")
            {
                Position = new Vector3(640 + i % 10 * 4, 0.5f, 240 + i / 10 * 4),
            };
            box.Add<BoxCollider>().Size = Vector3.One;
            box.Add<RigidBody>().Mass = 50;
        }
        for (int frame = 0; frame < 240; frame++)
            Loop.RunFrame(ProvingGround.Frame);
        foreach (TestDrive drive in drives)
            drive.Launch(40);
        List<double> times = [];
        List<long> garbage = [];
        for (int step = 0; step < 3000; step++)
        {
            // Frames keep the drivers' inputs alive; only the steps are measured.
            if (step % 60 == 0)
            {
                Loop.RunFrame(ProvingGround.Frame);
                foreach (TestDrive drive in drives)
                    Steer(drive);
            }
            long before = GC.GetAllocatedBytesForCurrentThread();
            long start = Stopwatch.GetTimestamp();
            Loop.RunStep();
            double time = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            if (step < 300)
                continue;
            times.Add(time);
            garbage.Add(GC.GetAllocatedBytesForCurrentThread() - before);
        }
        times.Sort();
        garbage.Sort();
        Console.WriteLine(
            $"12 vehicles, step: median {times[times.Count / 2]:F2} ms, 95 % below {times[times.Count * 95 / 100]:F2} ms, {garbage[garbage.Count / 2]} bytes of garbage, on average {garbage.Average():F0} with dents and changes of gear, mean speed {drives.Average(d => d.Kmh):F0} km/h"
        );
        return 0;
    }

    /// <summary>Round in circles; what a driver's own frame would ask for is for the selected vehicle only.</summary>
    static void Steer(TestDrive drive)
    {
        MobileCarController driver = drive.Driver;
        driver.PressPedals(throttle: 0.6f, brake: 0, steer: 0.5f, handbrake: 0);
        if (drive.Drivetrain.Gearbox.gear <= drive.Drivetrain.Gearbox.neutral)
            drive.Drivetrain.Gearbox.Engage(drive.Drivetrain.Gearbox.first);
    }
}
