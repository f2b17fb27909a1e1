namespace Vostrane.Bench;

/// <summary>Drives to a level's crates, along its roads as far as they lead there.</summary>
static class Crates
{
    /// <summary>Metres between two points of the way.</summary>
    const float Cell = 8;

    /// <summary>How many times longer a way may be on a road than straight across the ground.</summary>
    const float OffRoad = 3;

    /// <summary>What a way through water, over steep ground or between trees costs, in ways of the same length on a road.</summary>
    const float Hard = 30;
    const float Steep = 0.35f;

    /// <summary>Kilometres an hour on the way, seconds without getting on after which the truck is put back, and how often.</summary>
    const float Pace = 38;
    const float Patience = 14;
    const int Resets = 3;

    /// <summary>Drives to the nearest crate, if there is one; it opens at a touch.</summary>
    public static void FetchNearest()
    {
        TestDrive drive = new(PlayerVehicle.Object!);
        GameObject? crate = CrateManager
            .Current.Living()
            ?.spawnedCrates.Where(static crate => crate is { } one && one != null && one.Active)
            .MinBy(crate => Vector3.Distance(crate!.Position, drive.Body.Position));
        if (crate == null)
        {
            // A restart far from the start puts new crates into the level.
            Frames.Run(20);
            drive.Driver.RestartCar();
            Frames.Run(1);
            return;
        }
        float time = 0;
        for (int i = 0; i <= Resets && crate != null; i++)
        {
            WayDriver driver = new(drive, WayTo(drive.Body.Position, crate!.Position), Pace);
            while (crate != null && !driver.IsThere && driver.SinceProgress < Patience)
            {
                driver.Steer();
                Loop.RunFrame(ProvingGround.Frame);
                time += ProvingGround.Frame;
            }
            if (crate == null)
                break;
            drive.Set();
            drive.Driver.ResetCar();
            Frames.Run(2);
        }
        drive.Set(0, 1);
        Frames.Run(2);
        drive.Set();
        Console.WriteLine($"crate: {(crate == null ? "opened" : "not reached")} after {time:0} s");
    }

    /// <summary>The easiest way over the level's ground, as points that lead on a little beyond its end.</summary>
    static List<Vector3> WayTo(Vector3 from, Vector3 to)
    {
        LevelInfo level = LevelInfo.Current!;
        LevelFile land = level.File!;
        int side = (int)(land.Size / Cell);
        bool[] isRoad = new bool[side * side];
        foreach ((string name, List<LevelPoint> points) in land.Points)
            if (name.StartsWith("road", StringComparison.Ordinal))
                foreach (LevelPoint point in points)
                    isRoad[CellOf(point.Position)] = true;
        int start = CellOf(from);
        int end = CellOf(to);
        int[] last = new int[side * side];
        float[] cost = new float[side * side];
        Array.Fill(cost, float.PositiveInfinity);
        cost[start] = 0;
        PriorityQueue<int, float> open = new([(start, 0f)]);
        while (open.TryDequeue(out int cell, out float spent) && cell != end)
        {
            if (spent > cost[cell])
                continue;
            for (int dz = -1; dz <= 1; dz++)
            for (int dx = -1; dx <= 1; dx++)
            {
                (int x, int z) = (cell % side + dx, cell / side + dz);
                int next = z * side + x;
                if (x < 1 || z < 1 || x >= side - 1 || z >= side - 1 || next == cell)
                    continue;
                float sum = spent + CostOf(cell, next);
                if (sum >= cost[next])
                    continue;
                (cost[next], last[next]) = (sum, cell);
                open.Enqueue(next, sum);
            }
        }
        List<Vector3> way = [to];
        for (int cell = last[end]; cell != start && way.Count < side * side; cell = last[cell])
            way.Add(PlaceOf(cell));
        way.Add(from);
        way.Reverse();
        way.Add(to + 8 * Vector3.Normalize((to - way[^2]) with { Y = 0 }));
        return way;

        int CellOf(Vector3 place) =>
            Math.Clamp((int)(place.Z / Cell), 1, side - 2) * side
            + Math.Clamp((int)(place.X / Cell), 1, side - 2);

        Vector3 PlaceOf(int cell)
        {
            float x = (cell % side + 0.5f) * Cell;
            float z = (cell / side + 0.5f) * Cell;
            return new(x, land.HeightAt(x, z), z);
        }

        float CostOf(int cell, int next)
        {
            (Vector3 a, Vector3 b) = (PlaceOf(cell), PlaceOf(next));
            float length = ((b - a) with { Y = 0 }).Length();
            if (isRoad[cell] && isRoad[next])
                return length;
            bool isHard =
                MathF.Abs(b.Y - a.Y) > Steep * length
                || land.WaterAt(b.X, b.Z) is { } water && water > b.Y + 0.4f
                || level.IsOvergrown(b, 3);
            return length * (isHard ? Hard : OffRoad);
        }
    }
}
