using System.Numerics;
using Vostrane.Engine;

namespace Vostrane.Bench;

/// <summary>What anti-lock brakes and stability control are worth, beside the same drive without them.</summary>
static class AidTrials
{
    /// <summary>Degrees that a vehicle may swing out without any need of help.</summary>
    const float MildSlide = 35;

    /// <summary>"MODEL...".</summary>
    public static int Run(string[] words)
    {
        if (words is ["straight", .. var models])
        {
            foreach (string word in models)
            {
                // Ruts of others would lead it aside.
                ProvingGround.Open();
                string line =
                    $"{(Game.DefaultAttachmentData.ReadableVehicleNames)int.Parse(word), -12} full throttle for 5 s, hands off:";
                foreach ((string ground, float x) in ProvingGround.Strips)
                    line += $" {ground} {Limits.Check(Straight(int.Parse(word), x), -1, 1)}";
                Console.WriteLine(line + " m to the right");
            }
            return Limits.Result();
        }
        foreach (string word in words)
        {
            int model = int.Parse(word);
            // Nobody brakes in the ruts of others.
            ProvingGround.Open();
            Console.WriteLine($"{(Game.DefaultAttachmentData.ReadableVehicleNames)model}");
            foreach ((string ground, float x) in ProvingGround.Strips)
            {
                if (ground is not ("tarmac" or "grass" or "gravel"))
                    continue;
                (float way, float aside) = Brake(model, x, false);
                (float wayWith, float asideWith) = Brake(model, x, true);
                Console.WriteLine(
                    $"  {ground, -7} 80-13 in {way:F0} m, with ABS {Limits.Check(wayWith, 0, way * 1.1f + 2, "F0")}; turning meanwhile {aside:F1} m aside, with ABS {Limits.Check(asideWith, 0.85f * aside + 0.3f, 99)}"
                );
            }
            float slide = Slide(model, false);
            Console.WriteLine(
                $"  swings out {slide:F0} degrees on dirt, with stability control {Limits.Check(Slide(model, true), 0, MathF.Max(slide * 0.9f, MildSlide), "F0")}"
            );
        }
        return Limits.Result();
    }

    /// <summary>Metres that it has come to the right.</summary>
    static float Straight(int model, float x)
    {
        using TestDrive drive = ProvingGround.Spawn(model, x, 110);
        drive.Run(1);
        drive.Set(throttle: 1);
        drive.Run(5);
        return drive.Body.Position.X - x;
    }

    /// <summary>Metres to a stop from 80 km/h straight on, and metres to the side if the driver turns the wheel as he brakes.</summary>
    static (float Way, float Aside) Brake(int model, float x, bool aid)
    {
        float[] ways = new float[2];
        for (int turn = 0; turn < 2; turn++)
        {
            float beside = (aid ? 9 : -9) + (turn == 0 ? 4 : -4);
            using TestDrive drive = ProvingGround.Spawn(model, x + beside, 110);
            drive.Driver.HelpBy(drive.Driver.Aids with { ABS = aid, ESP = false });
            drive.Run(1);
            drive.Launch(82);
            drive.Run(0.3f);
            Vector3 start = drive.Body.Position;
            drive.Until(
                // Slower than that the pedal would ask for reverse.
                () => drive.Body.Velocity.Length() < 3.6f,
                12,
                () => drive.Set(brake: 1, steer: turn == 0 ? 0 : 0.3f)
            );
            Vector3 way = drive.Body.Position - start;
            ways[turn] = MathF.Abs(turn == 0 ? way.Z : way.X);
        }
        return (ways[0], ways[1]);
    }

    /// <summary>The most degrees between nose and way after a quick flick at full throttle.</summary>
    static float Slide(int model, bool aid)
    {
        using TestDrive drive = ProvingGround.Spawn(model, 500, 120);
        drive.Driver.HelpBy(
            drive.Driver.Aids with
            {
                ESP = aid,
                ESPStrength = 2,
                ESPMinVelocity = 10,
            }
        );
        drive.Drivetrain.Differentials.ToggleRWD(false);
        drive.Run(1);
        drive.Launch(60);
        float worst = 0;
        void Watch()
        {
            Vector3 way = drive.Body.Velocity;
            if (way.Length() > 3)
                worst = MathF.Max(worst, Angles.Between(way, drive.Vehicle.Forward));
        }
        drive.Set(throttle: 1, steer: -0.5f);
        drive.Run(0.5f, Watch);
        drive.Set(throttle: 1, steer: 0.7f);
        drive.Run(2, Watch);
        return worst;
    }
}
