/*
 * Tests how well a vehicle gets along a level's roads by driving them frame by frame with a
 * WayDriver and noting where it fails. Run opens the level, DriveAll picks the roads, and Drive
 * sets down a new vehicle further on after a failure, so that one bad spot doesn't hide what
 * follows. DriveAll reads LevelInfo.Current, so a level must be loaded before it is called.
 */
namespace Vostrane.Bench;

/// <summary>Drives a stock vehicle along every road of a level and says where it got stuck, rolled over or was slow.</summary>
static class RoadTrials
{
    /// <summary>"LEVEL MODEL ROAD KMH": one road only if it is named, and at no more than that speed.</summary>
    public static int Run(string[] words)
    {
        int level = int.Parse(words[0]);
        int model = words.Length > 1 ? int.Parse(words[1]) : 1;
        ProvingGround.Open(LevelList.BuildIndexOf(level));
        float fastest = words.Length > 3 ? float.Parse(words[3]) : 36;
        DriveAll(model, fastest, words.Length > 2 ? "road" + words[2] : "");
        return Limits.Result();
    }

    /// <summary>Drives along the loaded level's roads, or one of them.</summary>
    public static void DriveAll(int model, float fastest, string only = "")
    {
        // The && binds first: without a name the prefix decides, with one only an exact match
        // does, so ROAD 3 drives "road3" but not "road31".
        foreach ((string name, List<LevelPoint> road) in LevelInfo.Current!.File!.Points)
            if (name.StartsWith("road") && only is "" || name == only)
                Drive(name, road, model, fastest);
    }

    static void Drive(string name, List<LevelPoint> road, int model, float fastest)
    {
        TestDrive drive = Start(road, 0, model);
        Vector3[] way = [.. road.Select(static point => point.Position)];
        WayDriver driver = new(drive, way, fastest);
        int stuck = 0;
        int mired = 0;
        float time = 0;
        float air = 0;
        float aside = 0;
        float top = 0;
        while (true)
        {
            driver.Steer();
            if (driver.IsThere)
                break;
            Loop.RunFrame(ProvingGround.Frame);
            time += ProvingGround.Frame;
            aside = MathF.Max(aside, Aside(way, driver.Next, drive.Body.Position));
            top = MathF.Max(top, drive.Kmh);
            if (drive.Axles.allWheels.All(static w => !w.onGroundDown))
                air += ProvingGround.Frame;
            if (driver.SinceProgress < 26 && drive.Tilt < 75)
                continue;
            Vector3 at = drive.Body.Position;
            Console.WriteLine(
                $"  {name}: {(drive.Tilt < 75 ? "stuck" : "rolled over")} at {at.X:0}, {at.Z:0}, heading {drive.Vehicle.EulerAngles.Y:0}, tilt {drive.Tilt:0}"
            );
            drive.Dispose();
            // Skips the bad spot: failing on the way to point 10 gives 12, so the new vehicle
            // starts at point 11 and heads for 12.
            int next = driver.Next + 2;
            if (HandTrials.IsDeepMud(at))
                mired++;
            // The seventh stop gives the road up. Stops in deep mud count here too, and are
            // subtracted only in the report.
            if (++stuck > 6 || next >= road.Count)
                break;
            drive = Start(road, next - 1, model);
            driver = new(drive, way, fastest) { Next = next };
        }
        Console.WriteLine(
            $"{name, -8}{road.Count * 10, 6} m {time, 6:0} s, {air, 4:0.0} s in the air, up to {top:0} km/h and {aside:0.0} m from the middle, stopped {Limits.Check(stuck - mired, 0, 0, "F0")} times, and {mired} in deep mud"
        );
        if (drive.Vehicle != null)
            drive.Dispose();
    }

    /// <summary>Metres between a place and the way's nearest stretch about one of its points.</summary>
    static float Aside(Vector3[] way, int about, Vector3 place)
    {
        float nearest = float.PositiveInfinity;
        // For point 10 this compares stretches 7 to 11, so another part of the road that passes
        // close by isn't taken for the nearest.
        for (int i = Math.Max(about - 3, 0); i < Math.Min(about + 2, way.Length - 1); i++)
        {
            Vector3 along = (way[i + 1] - way[i]) with { Y = 0 };
            Vector3 from = (place - way[i]) with { Y = 0 };
            // Kept within the stretch's ends: 4 m along and 3 m beside a stretch of 10 m gives
            // 0.4, and so a distance of 3 m.
            float part = Math.Clamp(Vector3.Dot(from, along) / along.LengthSquared(), 0, 1);
            nearest = MathF.Min(nearest, (from - part * along).Length());
        }
        return nearest;
    }

    public static TestDrive Start(List<LevelPoint> road, int at, int model) =>
        Start(road, at, new VehiclePreset(model));

    public static TestDrive Start(List<LevelPoint> road, int at, VehiclePreset build)
    {
        LevelPoint p = road[at];
        return ProvingGround.Spawn(build, p.Position.X, p.Position.Z, p.Heading, p.Position.Y);
    }

    /// <summary>
    /// Heading 0 gives +Z and 90 gives +X.
    /// </summary>
    public static Vector3 Forward(float heading) =>
        new(MathF.Sin(heading * Angles.ToRadians), 0, MathF.Cos(heading * Angles.ToRadians));
}
