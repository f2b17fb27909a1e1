namespace Vostrane.Bench;

/// <summary>Drives a stock vehicle along every road of a level and says where it got stuck, rolled over or was slow.</summary>
static class RoadTrials
{
    /// <summary>"LEVEL MODEL ROAD": one road only if it is named.</summary>
    public static int Run(string[] words)
    {
        int level = int.Parse(words[0]);
        int model = words.Length > 1 ? int.Parse(words[1]) : 1;
        ProvingGround.Open(LevelList.BuildIndexOf(level));
        Dictionary<string, List<LevelPoint>> points = LevelInfo.Current!.File!.Points;
        foreach ((string name, List<LevelPoint> road) in points)
            if (name.StartsWith("road") && (words.Length < 3 || name == "road" + words[2]))
                Drive(name, road, model);
        return Limits.Result();
    }

    static void Drive(string name, List<LevelPoint> road, int model)
    {
        TestDrive drive = Start(road, 0, model);
        Vector3[] way = [.. road.Select(static point => point.Position)];
        WayDriver driver = new(drive, way);
        int stuck = 0;
        float time = 0;
        float air = 0;
        while (true)
        {
            driver.Steer();
            if (driver.IsThere)
                break;
            Loop.RunFrame(ProvingGround.Frame);
            time += ProvingGround.Frame;
            if (drive.Axles.allWheels.All(static w => !w.onGroundDown))
                air += ProvingGround.Frame;
            if (driver.SinceProgress < 26 && drive.Tilt < 75)
                continue;
            Vector3 at = drive.Body.Position;
            Console.WriteLine(
                $"  {name}: {(drive.Tilt < 75 ? "stuck" : "rolled over")} at {at.X:0}, {at.Z:0}, heading {drive.Vehicle.EulerAngles.Y:0}, tilt {drive.Tilt:0}"
            );
            drive.Dispose();
            int next = driver.Next + 2;
            if (++stuck > 6 || next >= road.Count)
                break;
            drive = Start(road, next - 1, model);
            driver = new(drive, way) { Next = next };
        }
        Console.WriteLine(
            $"{name, -8}{road.Count * 10, 6} m {time, 6:0} s, {air, 4:0.0} s in the air, stopped {Limits.Check(stuck, 0, 0, "F0")} times"
        );
        if (drive.Vehicle != null)
            drive.Dispose();
    }

    public static TestDrive Start(List<LevelPoint> road, int at, int model)
    {
        LevelPoint p = road[at];
        return ProvingGround.Spawn(model, p.Position.X, p.Position.Z, p.Heading, p.Position.Y);
    }

    public static Vector3 Forward(float heading) =>
        new(MathF.Sin(heading * Angles.ToRadians), 0, MathF.Cos(heading * Angles.ToRadians));
}
