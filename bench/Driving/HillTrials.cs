using System.Numerics;
using Vostrane.Engine;
using static Vostrane.Game.DefaultAttachmentData;

namespace Vostrane.Bench;

/// <summary>What a vehicle does on the proving ground's ramps when its driver does little or nothing.</summary>
static class HillTrials
{
    /// <summary>"MODEL...".</summary>
    public static int Run(string[] words)
    {
        ProvingGround.Open();
        foreach (string word in words)
        {
            int model = int.Parse(word);
            // A monster's low range is no crawler's.
            float slow = model == (int)ReadableVehicleNames.LilTimmy ? 45 : 22;
            string low = Limits.Check(Descend(model, true), 2, slow, "F0");
            string high = Limits.Check(Descend(model, false), 20, 56, "F0");
            string parked = Limits.Check(Stand(model, 30, 1), 0, 0.15f, "F2");
            string left = Limits.Check(Stand(model, 10, 0), 0, 0.15f, "F2");
            Console.WriteLine(
                $"{(ReadableVehicleNames)model, -12} down 20 degrees at {low} km/h in low range, {high} in high; slips {parked} m on 30 degrees with the handbrake on, {left} m on 10 left alone"
            );
        }
        return Limits.Result();
    }

    /// <summary>45 m up a ramp, nose up or down, as if held by a rope until now.</summary>
    static TestDrive OnRamp(int model, float slope, float heading)
    {
        (float sin, float cos) = MathF.SinCos(slope * Angles.ToRadians);
        // The ramps stand side by side, the steeper the further.
        TestDrive drive = ProvingGround.Spawn(
            model,
            860 + 4 * slope,
            100 + 45 * cos,
            heading,
            45 * sin + 0.1f
        );
        drive.Vehicle.SetPose(
            drive.Vehicle.Position,
            Angles.ToRotation(heading == 0 ? -slope : slope, heading, 0)
        );
        drive.Run(0.2f, () => drive.Body.Velocity = Vector3.Zero);
        return drive;
    }

    /// <summary>The most km/h on the way down in first gear, with no foot on any pedal.</summary>
    static float Descend(int model, bool low)
    {
        using TestDrive drive = OnRamp(model, 20, 180);
        drive.Driver.ForceRange(low);
        drive.Set(throttle: 0.2f);
        drive.Run(0.3f);
        drive.Set();
        float fastest = 0;
        drive.Until(
            () => drive.Body.Position.Y < 2.5f,
            25,
            () => fastest = MathF.Max(fastest, drive.Kmh)
        );
        return fastest;
    }

    /// <summary>Metres that it goes in eight seconds, the worse of nose up and nose down.</summary>
    static float Stand(int model, float slope, float handbrake)
    {
        float most = 0;
        foreach (float heading in (ReadOnlySpan<float>)[0, 180])
        {
            using TestDrive drive = OnRamp(model, slope, heading);
            // Its springs settle before it is left.
            drive.Set(handbrake: 1);
            drive.Run(1);
            drive.Set(handbrake: handbrake);
            Vector3 at = drive.Body.Position;
            drive.Run(8);
            most = MathF.Max(most, Vector3.Distance(at, drive.Body.Position));
        }
        return most;
    }
}
