using System.Numerics;
using Vostrane.Engine;

namespace Vostrane.Bench;

/// <summary>Drives a vehicle along a way of points, as somebody would who knows it: slower before bends, and back and on again where he is held up.</summary>
sealed class WayDriver(TestDrive drive, IReadOnlyList<Vector3> way, float fastest = 36)
{
    public int Next { get; set; } = 1;

    /// <summary>Seconds since it last came nearer to the next point.</summary>
    public float SinceProgress { get; private set; }

    float nearest = float.PositiveInfinity;

    /// <summary>Points of the way after which he trusts the ground again.</summary>
    const int Free = 4;

    /// <summary>The point on the way to which he went into low range, while he is in it for being held up.</summary>
    int? heldAt;

    /// <summary>km/h up to which bends need no care beyond a little less gas.</summary>
    const float Touring = 36;

    /// <summary>km/h below which he goes from rock to rock.</summary>
    const float Crawling = 15;

    /// <summary>Metres a second squared that he dares in bends.</summary>
    const float Daring = 1.6f;

    public bool IsThere => Next >= way.Count;

    /// <summary>Where he is going.</summary>
    public Vector3 Ahead => way[Math.Min(Next + 2, way.Count - 1)];

    static float Heading(Vector3 way) => MathF.Atan2(way.X, way.Z) * 57.3f;

    /// <summary>The way's heading from a point on.</summary>
    float HeadingAt(int i)
    {
        i = Math.Clamp(i, 0, way.Count - 2);
        return Heading(way[i + 1] - way[i]);
    }

    /// <summary>The place so many metres on along the way.</summary>
    Vector3 PointAhead(float metres)
    {
        Vector3 from = drive.Body.Position;
        for (int i = Next; i < way.Count; i++)
        {
            float length = ((way[i] - from) with { Y = 0 }).Length();
            if (length >= metres)
                return Vector3.Lerp(from, way[i], metres / length);
            metres -= length;
            from = way[i];
        }
        return from;
    }

    /// <summary>Sets pedals and wheel for the next frame.</summary>
    public void Steer()
    {
        Vector3 to = Vector3.Zero;
        for (; !IsThere; Next++, nearest = float.PositiveInfinity)
        {
            to = (way[Next] - drive.Body.Position) with { Y = 0 };
            // Past it, or near enough: the next one.
            if (
                to.Length() >= MathF.Max(MathF.Min(6, fastest / 3), drive.Kmh * 0.16f)
                && (
                    Vector3.Dot(to, RoadTrials.Forward(HeadingAt(Next))) >= 0
                    || to.Length() >= MathF.Min(14, fastest / 2)
                )
            )
                break;
        }
        if (IsThere)
            return;
        if (to.Length() < nearest - 1)
            (nearest, SinceProgress) = (to.Length(), 0);
        float bend = 0;
        // Who drives faster brakes earlier.
        int points = Math.Max(3, (int)(fastest / 12));
        for (int i = Next; i < Math.Min(Next + points, way.Count - 2); i++)
            bend = MathF.Max(bend, MathF.Abs(Angles.Difference(HeadingAt(i), HeadingAt(i + 1))));
        // Slower than that nobody gets up a rock.
        float slowest = MathF.Max(fastest / 3.6f, 7);
        float wanted = Math.Clamp(fastest - bend * fastest / 36, slowest, fastest);
        float off = Angles.Difference(drive.Vehicle.EulerAngles.Y, Heading(to));
        if (fastest > Touring)
        {
            // At speed a driver goes by what presses him aside, and eases the wheel before the nose is round.
            wanted = MathF.Min(
                wanted,
                3.6f * MathF.Sqrt(Daring * 10 / MathF.Max(bend * Angles.ToRadians, 0.01f))
            );
            Vector3 ahead = PointAhead(MathF.Max(drive.Speed, 6) * 1.3f) - drive.Body.Position;
            off =
                Angles.Difference(drive.Vehicle.EulerAngles.Y, Heading(ahead))
                - drive.Body.AngularVelocity.Y * Angles.ToDegrees * 0.3f;
        }
        float push = Math.Clamp((wanted - drive.Kmh) * 5.2f / fastest, -1, 1);
        // Held up, it backs out and tries again, as anybody would; between rocks only a little.
        if (fastest < Crawling ? SinceProgress % 5 > 3.8f : SinceProgress % 6 > 3)
            (push, off) = (drive.Kmh > -8 ? -0.7f : 0, -off);
        float steer = Math.Clamp(off * 0.04f, -1, 1);
        // Levers hardly do anything at first.
        if (drive.Driver.tankSteer)
            steer = MathF.Sign(steer) * MathF.Sqrt(MathF.Abs(steer));
        drive.Set(MathF.Max(push, 0), MathF.Max(-push, 0), steer);
        SinceProgress += ProvingGround.Frame;
        if (SinceProgress > 2 && !drive.Drivetrain.Gearbox.lowGearEngaged)
        {
            heldAt = Next;
            drive.Driver.ToggleRange(true);
        }
        if (SinceProgress > 6)
            drive.Drivetrain.Differentials.Lock(true);
        if (heldAt is not { } place || Next < place + Free)
            return;
        heldAt = null;
        drive.Driver.ToggleRange(false);
        drive.Drivetrain.Differentials.Lock(false);
    }
}
