/*
 * Prints a table of driving figures, one row per requested model. Run calls one method per group
 * of columns, and each spawns a fresh vehicle and disposes of it at the end, so no test inherits
 * speed or pose from another. Most of them drive and sample the body frame by frame, while Weigh
 * and Crawl only read or calculate from the vehicle's data. No limits are applied, so Run returns
 * 0.
 */
using System.Numerics;
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>What tells the vehicles apart at the wheel, a line for each.</summary>
static class Characters
{
    public static int Run(string[] words)
    {
        ProvingGround.Open();
        Console.WriteLine(
            "                 kg  hp/t  0-100  at 600 m  circle  answers  leans  dives  swings  low range"
        );
        foreach (string word in words)
        {
            int model = int.Parse(word);
            (float mass, float power) = Weigh(model);
            (float hundred, float fastest) = Sprint(model);
            (float answers, float leans) = TurnIn(model);
            (float dives, int swings) = Stop(model);
            string name = ((DefaultAttachmentData.ReadableVehicleNames)model).ToString();
            Console.WriteLine(
                $"{name, -13}{mass, 6:F0}{power, 6:F0}{hundred, 5:F1} s{fastest, 5:F0} km/h{Circle(model), 6:F1} m{answers, 7:F2} s{leans, 6:F1}°{dives, 6:F1}°{swings, 8}{Crawl(model), 6:F1} km/h"
            );
        }
        return 0;
    }

    static (float Mass, float Power) Weigh(int model)
    {
        using TestDrive drive = ProvingGround.Spawn(model, 700, 200);
        // Horsepower per tonne: 300 hp in 2000 kg gives 150.
        return (drive.Body.Mass, drive.Drivetrain.Engine.maxPower / drive.Body.Mass * 1000);
    }

    /// <summary>Seconds to 100 km/h, and the speed after 600 m.</summary>
    static (float, float) Sprint(int model)
    {
        using TestDrive drive = ProvingGround.Spawn(model, 100, 110);
        drive.Run(1.5f);
        // Stays NaN, and is printed so, if 100 km/h is not reached. The run starts at 110 and ends
        // past 710, or after 60 s, in which case the speed returned is the one at that moment.
        float hundred = float.NaN;
        float time = 0;
        drive.Until(
            () => drive.Body.Position.Z > 710,
            60,
            () =>
            {
                drive.Set(throttle: 1, steer: drive.SteerAlong(100));
                time += ProvingGround.Frame;
                if (float.IsNaN(hundred) && drive.Kmh >= 100)
                    hundred = time;
            }
        );
        return (hundred, drive.Kmh);
    }

    /// <summary>Metres across the smallest circle, driven at a walking pace.</summary>
    static float Circle(int model)
    {
        using TestDrive drive = ProvingGround.Spawn(model, 700, 200);
        drive.Run(1);
        void Pace() => drive.Set(throttle: drive.Kmh < 8 ? 0.3f : 0, steer: 1);
        // Five seconds to reach pace and full lock before anything is summed, so the entry into
        // the turn does not distort the circle.
        drive.Run(5, Pace);
        float turned = 0;
        float way = 0;
        drive.Run(
            4,
            () =>
            {
                Pace();
                turned += MathF.Abs(drive.Body.AngularVelocity.Y) * ProvingGround.Frame;
                way += drive.Body.Velocity.Length() * ProvingGround.Frame;
            }
        );
        // Path divided by angle in radians is the radius: 8 m while turning 1.6 rad gives 5 m, so
        // 10 m across. It is the body's path, not that of the outer wheel.
        return 2 * way / turned;
    }

    /// <summary>Seconds until the nose turns at two thirds of its final speed, and degrees that the body leans then, with a little lock at 60 km/h.</summary>
    static (float, float) TurnIn(int model)
    {
        using TestDrive drive = ProvingGround.Spawn(model, 620, 120);
        drive.Run(1);
        drive.Launch(60);
        drive.Set(throttle: 0.3f);
        drive.Run(0.5f);
        drive.Set(throttle: 0.3f, steer: 0.25f);
        List<float> turning = [];
        float leans = 0;
        drive.Run(
            2,
            () =>
            {
                turning.Add(MathF.Abs(drive.Body.AngularVelocity.Y));
                leans = MathF.Max(leans, MathF.Abs(MathF.Asin(drive.Vehicle.Right.Y)));
            }
        );
        // The final turning speed is the mean of the last 30 frames. With 0.3 rad/s the answer is
        // the first frame above 0.201, times the frame's length. At least one of those 30 reaches
        // the mean, so a frame is found whenever the vehicle turns at all.
        float last = turning[^30..].Average();
        return (
            turning.FindIndex(speed => speed > last * 0.67f) * ProvingGround.Frame,
            leans * Angles.ToDegrees
        );
    }

    /// <summary>Degrees that the nose dips under full brakes from 50 km/h, and how often it swings until it rests.</summary>
    static (float, int) Stop(int model)
    {
        using TestDrive drive = ProvingGround.Spawn(model, 620, 120);
        drive.Run(1);
        float Nose() => MathF.Asin(drive.Vehicle.Forward.Y) * Angles.ToDegrees;
        // Taken at rest, so that a nose which stands high or low by nature counts neither as dive
        // nor as swing.
        float level = Nose();
        drive.Launch(50);
        drive.Run(0.5f, () => drive.Set(throttle: 0.3f));
        float dives = 0;
        drive.Until(
            () => drive.Kmh < 1,
            6,
            () =>
            {
                drive.Set(brake: 1);
                dives = MathF.Max(dives, level - Nose());
            }
        );
        int swings = 0;
        // The nose is taken to be down after braking, so the first swing counted is upwards.
        float side = -1;
        drive.Set(brake: 1, handbrake: 1);
        drive.Run(
            3,
            () =>
            {
                float off = Nose() - level;
                // A swing counts when the nose passes level to the other side by at least 0.15
                // degrees. Peaks of -2, 0.8, -0.3 and 0.1 make two: 0.8 and -0.3 change sides, 0.1
                // is too small.
                if (off * side > 0 || MathF.Abs(off) < 0.15f)
                    return;
                side = -side;
                swings++;
            }
        );
        return (dives, swings);
    }

    /// <summary>km/h in first gear of the low range at the engine's idle.</summary>
    static float Crawl(int model)
    {
        using TestDrive drive = ProvingGround.Spawn(model, 700, 200);
        Drivetrain d = drive.Drivetrain;
        float ratio =
            d.Gearbox.gearRatios[d.Gearbox.first]
            * d.Gearbox.finalDriveRatio
            * d.Gearbox.lowGearRatio
            * d.Gearbox.lowGearRatioMult;
        // Idle speed becomes radians per second, then wheel speed through the whole gearing, then
        // km/h. An engine idling at 84 rad/s with a ratio of 80 and a radius of 0.4 m gives 0.42
        // m/s, about 1.5 km/h.
        return d.Engine.minRPM
            / d.Engine.angularVelo2RPM
            / ratio
            * drive.Axles.allWheels[0].radius
            * 3.6f;
    }
}
