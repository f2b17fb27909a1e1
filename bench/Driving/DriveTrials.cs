using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>Drives three unlike vehicles over the proving ground and prints what they can do.</summary>
static class DriveTrials
{
    public static int Run(string[] words)
    {
        ProvingGround.Open();
        Trace(words.Length > 0 ? int.Parse(words[0]) : 0);
        return 0;
    }

    /// <summary>A short drive, line by line: for looking closely.</summary>
    static void Trace(int model)
    {
        using TestDrive drive = ProvingGround.Spawn(model, 100, 110);
        for (int i = 0; i < 200; i++)
        {
            if (i == 30)
                drive.Set(throttle: 1);
            if (i == 140)
                drive.Set(brake: 1);
            drive.Run(0.1f);
            Drivetrain d = drive.Drivetrain;
            Console.WriteLine(
                $"{i * 0.1f, 5:F1} y {drive.Body.Position.Y, 6:F3} v {drive.Kmh, 6:F1} gear {d.gear} rpm {d.rpm, 5:F0} thr {d.throttle:F2} cl {d.clutchPosition:F2} "
                    + string.Join(
                        " | ",
                        drive.Axles.allWheels.Select(w =>
                            $"{(w.newContavo.isGrounded ? '+' : '-')}{w.newContavo.load, 5:F0} c{w.newContavo.spring.compression:F2} w{w.newContavo.angularVelocity, 5:F1} F{w.newContavo.forwardFriction.force, 6:F0}"
                        )
                    )
            );
        }
    }
}
