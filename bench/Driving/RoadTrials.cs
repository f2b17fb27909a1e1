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
        return 0;
    }

    static void Drive(string name, List<LevelPoint> road, int model)
    {
        TestDrive drive = Start(road, 0, model);
        int next = 1;
        int stuck = 0;
        float time = 0;
        float sinceProgress = 0;
        float air = 0;
        while (next < road.Count)
        {
            Vector3 to = road[next].Position - drive.Body.Position;
            to.Y = 0;
            // Past it, or near enough: the next one.
            if (
                to.Length() < 6
                || Vector3.Dot(to, Forward(road[next].Heading)) < 0 && to.Length() < 14
            )
            {
                (next, sinceProgress) = (next + 1, 0);
                continue;
            }
            float bend = 0;
            for (int i = next; i < Math.Min(next + 3, road.Count - 1); i++)
                bend = MathF.Max(
                    bend,
                    MathF.Abs(Angles.Difference(road[i].Heading, road[i + 1].Heading))
                );
            float wanted = Math.Clamp(36 - bend, 10, 36);
            float off = Angles.Difference(
                drive.Vehicle.EulerAngles.Y,
                MathF.Atan2(to.X, to.Z) * 57.3f
            );
            float push = Math.Clamp((wanted - drive.Kmh) * 0.12f, -1, 1);
            // Held up, it backs out and tries again, as anybody would.
            bool backs = sinceProgress % 9 > 6;
            if (backs)
                (push, off) = (drive.Kmh > -8 ? -0.7f : 0, -off);
            drive.Set(MathF.Max(push, 0), MathF.Max(-push, 0), Math.Clamp(off * 0.04f, -1, 1));
            Loop.RunFrame(ProvingGround.Frame);
            time += ProvingGround.Frame;
            sinceProgress += ProvingGround.Frame;
            if (drive.Axles.allWheels.All(static w => !w.onGroundDown))
                air += ProvingGround.Frame;
            if (sinceProgress > 5 && !drive.Drivetrain.lowGearEngaged)
                drive.Driver.ToggleRange(true);
            drive.Drivetrain.lockedDiffs |= sinceProgress > 9;
            if (sinceProgress < 26 && drive.Tilt < 75)
                continue;
            Vector3 at = drive.Body.Position;
            Console.WriteLine(
                $"  {name}: {(drive.Tilt < 75 ? "stuck" : "rolled over")} at {at.X:0}, {at.Z:0}, heading {drive.Vehicle.EulerAngles.Y:0}, tilt {drive.Tilt:0}"
            );
            drive.Dispose();
            next += 2;
            sinceProgress = 0;
            if (++stuck > 6 || next >= road.Count)
                break;
            drive = Start(road, next - 1, model);
        }
        Console.WriteLine(
            $"{name, -8}{road.Count * 10, 6} m {time, 6:0} s, {air, 4:0.0} s in the air, stopped {stuck} times"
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
