using System.Numerics;
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>Drives along a road like a person with keys, who sees a fifth of a second late and knows only left, right and neither.</summary>
static class HandTrials
{
    /// <summary>Frames from what the eyes see to what the fingers do.</summary>
    const int Late = 12;

    /// <summary>Metres a second squared that the driver dares in bends, and brakes with before them.</summary>
    const float Daring = 2.2f;
    const float Braking = 2.5f;

    /// <summary>"LEVEL ROAD KMH MODEL..."; a road can begin at a later point, as in 0:34.</summary>
    public static int Run(string[] words)
    {
        ProvingGround.Open(LevelList.BuildIndexOf(int.Parse(words[0])));
        string[] place = words[1].Split(':');
        List<LevelPoint> road = LevelInfo.Current!.File!.Points["road" + place[0]];
        if (place.Length > 1)
            road = road[int.Parse(place[1])..];
        foreach (string model in words[3..])
            Drive(road, int.Parse(model), float.Parse(words[2]));
        return 0;
    }

    static void Drive(List<LevelPoint> road, int model, float kmh)
    {
        using TestDrive drive = RoadTrials.Start(road, 0, model);
        Queue<float> seen = new();
        int next = 1;
        int key = 0;
        int taps = 0;
        float time = 0;
        float still = 0;
        float squares = 0;
        float worst = 0;
        while (next < road.Count - 2 && still < 5 && drive.Tilt < 70 && time < 600)
        {
            Vector3 at = drive.Body.Position;
            Vector3 to = Flat(road[next].Position - at);
            if (
                to.Length() < 8 + drive.Speed * 0.1f
                || Vector3.Dot(to, RoadTrials.Forward(road[next].Heading)) < 0
            )
            {
                next++;
                continue;
            }
            Vector3 way = PointAhead(road, next, at, MathF.Max(drive.Speed, 6) * 1.3f) - at;
            float off = Angles.Difference(
                drive.Vehicle.EulerAngles.Y,
                MathF.Atan2(way.X, way.Z) * Angles.ToDegrees
            );
            // The driver also sees how fast the nose moves.
            seen.Enqueue(off - drive.Body.AngularVelocity.Y * Angles.ToDegrees * 0.3f);
            float known = seen.Count > Late ? seen.Dequeue() : 0;
            int before = key;
            if (key == 0 ? MathF.Abs(known) > 2.5f : known * key < 0.8f)
                key = key == 0 ? MathF.Sign(known) : 0;
            taps += key != 0 && before == 0 ? 1 : 0;
            float wanted = MathF.Min(kmh, 3.6f * SpeedFor(road, next));
            Press(
                drive.Kmh < wanted ? 1 : 0,
                drive.Kmh > wanted + 4 ? 1 : 0,
                MathF.Max(-key, 0),
                MathF.Max(key, 0)
            );
            Loop.RunFrame(ProvingGround.Frame);
            time += ProvingGround.Frame;
            still = time > 3 && drive.Speed < 1 ? still + ProvingGround.Frame : 0;
            float heading = road[next - 1].Heading * Angles.ToRadians;
            float aside = Vector3.Dot(
                Flat(at - road[next - 1].Position),
                new Vector3(MathF.Cos(heading), 0, -MathF.Sin(heading))
            );
            squares += aside * aside * ProvingGround.Frame;
            worst = MathF.Max(worst, MathF.Abs(aside));
        }
        Press(0, 0, 0, 0);
        string end =
            drive.Tilt >= 70 ? "rolled over"
            : still >= 5 ? "got stuck"
            : time >= 600 ? "lost the road"
            : "";
        if (end != "")
            end = $", {end} at {drive.Body.Position.X:F0}, {drive.Body.Position.Z:F0}";
        Console.WriteLine(
            $"{(DefaultAttachmentData.ReadableVehicleNames)model, -12}{time, 4:F0} s, {MathF.Sqrt(squares / time), 4:F1} m from the middle, {worst, 4:F1} m at most, {taps / time:F1} taps a second{end}"
        );
    }

    static void Press(float throttle, float brake, float left, float right)
    {
        (Keys.Throttle.Written, Keys.Brake.Written) = (throttle, brake);
        (Keys.SteerLeft.Written, Keys.SteerRight.Written) = (left, right);
    }

    /// <summary>Metres a second at which the coming bends can be taken.</summary>
    static float SpeedFor(List<LevelPoint> road, int next)
    {
        float slowest = float.MaxValue;
        for (int i = Math.Max(next - 2, 0); i < Math.Min(next + 8, road.Count - 2); i++)
        {
            // Points are 10 m apart.
            float bend =
                MathF.Abs(Angles.Difference(road[i].Heading, road[i + 2].Heading))
                * Angles.ToRadians
                / 20;
            float square =
                Daring / MathF.Max(bend, 0.002f) + 2 * Braking * 10 * Math.Max(i - next - 1, 0);
            slowest = MathF.Min(slowest, MathF.Sqrt(square));
        }
        return slowest;
    }

    static Vector3 PointAhead(List<LevelPoint> road, int next, Vector3 from, float way)
    {
        for (int i = next; i < road.Count; i++)
        {
            float length = Flat(road[i].Position - from).Length();
            if (length >= way)
                return Vector3.Lerp(from, road[i].Position, way / length);
            way -= length;
            from = road[i].Position;
        }
        return from;
    }

    static Vector3 Flat(Vector3 v) => v with { Y = 0 };
}
