using System.Numerics;

namespace Vostrane.Bench;

/// <summary>
/// Somebody who has understood derbies as "keep your foot down": he steers at the nearest rival, shoves until he is held up, and
/// then backs off and takes a run-up through the middle of the arena.
/// </summary>
sealed class Charger(Vector3 middle)
{
    const float MostKmh = 50;

    /// <summary>Seconds of standing after which he backs off, for how long, and for how long he then drives to the middle.</summary>
    const float Puzzled = 0.9f;
    const float Back = 2.4f;
    const float RunUp = 2.5f;

    float stood;
    float back;
    float runUp;

    /// <summary>Presses the keys for the next frame.</summary>
    public void Steer(TestDrive drive, Vector3 rival)
    {
        const float frame = ProvingGround.Frame;
        float off = Off(drive, runUp > 0 ? middle : rival);
        runUp -= frame;
        if (back > 0)
        {
            back -= frame;
            Press(0, 1, off > 0 ? -0.6f : 0.6f);
            if (back <= 0)
                runUp = RunUp;
            return;
        }
        stood = MathF.Abs(drive.Speed) < 1.6f ? stood + frame : 0;
        if (stood > Puzzled)
            (back, stood) = (Back, 0);
        else if (
            MathF.Abs(off) > 110
            && Vector3.Distance(rival, drive.Body.Position) < 14
            && runUp <= 0
        )
            back = 1.5f;
        Press(
            drive.Kmh < MostKmh || MathF.Abs(off) < 20 ? 1 : 0.3f,
            0,
            Math.Clamp(off / 35, -1, 1)
        );
    }

    static void Press(float throttle, float brake, float steer) =>
        HandTrials.Press(throttle, brake, MathF.Max(-steer, 0), MathF.Max(steer, 0));

    /// <summary>Degrees from the vehicle's nose to a place.</summary>
    internal static float Off(TestDrive drive, Vector3 place)
    {
        Vector3 way = place - drive.Body.Position;
        return Angles.Difference(
            drive.Vehicle.EulerAngles.Y,
            MathF.Atan2(way.X, way.Z) * Angles.ToDegrees
        );
    }
}
