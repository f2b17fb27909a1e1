using System.Globalization;
using System.Numerics;
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>
/// Pictures from the chase camera of what a driving vehicle does to its surroundings. Only the pictures' own frames are drawn, so
/// that a drive takes seconds.
/// </summary>
static class Effects
{
    /// <summary>
    /// "DIR NAME LEVEL MODEL X,Z,HEADING STYLE SECOND...": a second ends with s for a view from the side, b for one from far
    /// behind, r for one of the tracks, q for one from ahead and beside; style "go" is full throttle in slight bends, "slide" a
    /// handbrake turn, "wade" a steady walking pace, "again" many passes over the same ground, "road" 65 km/h along the
    /// nearest road ("road100" at 100), "slow" the same with the long frames of a slow machine, "ahead" the same speed straight
    /// ahead.
    /// </summary>
    public static int Run(string[] words)
    {
        (string folder, string name) = (words[0], words[1]);
        string style = words[5].TrimEnd([.. "0123456789"]);
        float kmh = style == words[5] ? 65 : Number(words[5][style.Length..]);
        float[] place = [.. words[4].Split(',').Select(Number)];
        Window.Open(1280, 720, "Effects", true, true);
        Renderer.ShadowDistance = 40;
        Preferences.SetInt("QUAL", 2);
        ProvingGround.Open(LevelList.BuildIndexOf(int.Parse(words[2])));
        LevelFile level = LevelInfo.Current!.File!;
        bool isOnRoad = style is "road" or "slow";
        Vector3[] way = [];
        if (isOnRoad)
            way = RoadFrom(level, place);
        float frame = style == "slow" ? 0.1f : ProvingGround.Frame;
        float ground = level.HeightAt(place[0], place[1]);
        using TestDrive drive = ProvingGround.Spawn(
            int.Parse(words[3]),
            place[0],
            place[1],
            place[2],
            ground
        );
        CarCameras chase = GameObject.FindAll<CarCameras>(true)[0];
        chase.UpdateTarget(drive.Vehicle);
        chase.ResetCamera();
        drive.Run(1.5f);
        WayDriver driver = new(drive, way, kmh);
        if (isOnRoad || style == "ahead")
            drive.Launch(kmh);
        float time = 0;
        foreach (string word in words[6..])
        {
            float at = Number(word.TrimEnd('s', 'b', 'r', 'q'));
            for (; time < at - 2 * frame; time += frame)
            {
                if (isOnRoad)
                    driver.Steer();
                else
                    Steer(drive, style, time);
                Loop.RunFrame(frame);
            }
            chase.Enabled = char.IsDigit(word[^1]);
            if (!chase.Enabled)
                Stand(
                    drive.Vehicle,
                    word[^1] switch
                    {
                        's' => new(-6.5f, 1.3f, -3),
                        'r' => new(-2.6f, 1.5f, -7),
                        'q' => new(-4.2f, 0.9f, 6.2f),
                        _ => new(-2.5f, 2.6f, -13),
                    }
                );
            Loop.Draw += Renderer.Draw;
            drive.Run(ProvingGround.Frame);
            double all = 0;
            double pieces = 0;
            Renderer.Measure = (step, time) =>
            {
                all += time;
                pieces += step == "particles" ? time : 0;
            };
            drive.Run(ProvingGround.Frame);
            Renderer.Measure = null;
            time = at;
            Loop.Draw -= Renderer.Draw;
            Renderer.SavePicture(Path.Combine(folder, $"{name}-{word}.png"));
            chase.Enabled = true;
            Console.WriteLine(
                $"{name} {word}: {drive.Kmh:F0} km/h at {drive.Body.Position}, drawn in {all:F0} ms, {pieces:F0} of them for particles, {Renderer.Work}"
            );
        }
        Window.Close();
        return 0;
    }

    static void Stand(GameObject vehicle, Vector3 place)
    {
        GameObject camera = Camera.Main!.Object;
        Vector3 at = vehicle.TransformPoint(place);
        float ground = LevelInfo.Current!.File!.HeightAt(at.X, at.Z);
        camera.Position = at with { Y = MathF.Max(at.Y, ground + 0.5f) };
        camera.LookAt(vehicle.TransformPoint(new Vector3(0, 0.6f, place.Z * 0.3f)));
    }

    /// <summary>
    /// The points of a straight, unpaved road from the one that is nearest to a place, which becomes that point with the road's
    /// heading.
    /// </summary>
    static Vector3[] RoadFrom(LevelFile level, float[] place)
    {
        // Points of road that the drive needs.
        const int Length = 10;
        Vector2 near = new(place[0], place[1]);
        (List<LevelPoint> road, int first) = level
            .Points.Where(static p => p.Key.StartsWith("road"))
            .Select(static p => p.Value)
            .SelectMany(static road =>
                Enumerable.Range(0, Math.Max(road.Count - Length, 0)).Select(i => (road, i))
            )
            .Where(at =>
                at.road.Skip(at.i)
                    .Take(Length)
                    .All(p =>
                        level.LayerAt(p.Position.X, p.Position.Z).Surface != "track"
                        && MathF.Abs(Angles.Difference(p.Heading, at.road[at.i].Heading)) < 14
                    )
            )
            .MinBy(at =>
                Vector2.Distance(near, new(at.road[at.i].Position.X, at.road[at.i].Position.Z))
            );
        LevelPoint start = road[first];
        (place[0], place[1], place[2]) = (start.Position.X, start.Position.Z, start.Heading);
        return [.. road.Skip(first).Select(static point => point.Position)];
    }

    static float Number(string word) => float.Parse(word, CultureInfo.InvariantCulture);

    static Vector3 start;

    static void Steer(TestDrive drive, string style, float time)
    {
        switch (style)
        {
            case "slide":
                bool turning = time % 5 > 3;
                drive.Set(
                    throttle: turning ? 0.6f : 1,
                    steer: turning ? 0.7f : 0,
                    handbrake: time % 5 is > 3 and < 3.8f ? 1 : 0
                );
                break;
            case "wade":
                drive.Set(throttle: drive.Kmh < 18 ? 0.7f : 0);
                break;
            case "again":
                // Over the same forty metres, again and again.
                if (time == 0)
                    start = drive.Vehicle.Position;
                if (Vector3.Distance(start, drive.Vehicle.Position) > 40)
                    drive.Vehicle.Position = start;
                drive.Set(throttle: drive.Kmh < 35 ? 0.8f : 0);
                break;
            default:
                drive.Set(throttle: 1, steer: 0.12f * MathF.Sin(time * 1.2f));
                break;
        }
    }
}
