namespace Vostrane.Game;

/// <summary>Finds the easiest way over land: round hills rather than over them, and dry where that is possible.</summary>
sealed class PathFinder(LandGrid land, float steep, float water)
{
    const float Cell = 8;

    /// <summary>Distance in metres that routes keep from the level's edge.</summary>
    const float Margin = 70;

    /// <summary>
    /// Offsets, in grid cells, from a cell to those that a route can go to next. There are sixteen directions instead of
    /// eight, so that routes zigzag less.
    /// </summary>
    static readonly (int X, int Z)[] steps =
    [
        .. from x in Enumerable.Range(-2, 5)
        from z in Enumerable.Range(-2, 5)
        where (x, z) != (0, 0) && (Math.Abs(x) % 2 == 1 || Math.Abs(z) % 2 == 1)
        select (x, z),
    ];

    readonly int side = (int)(land.Cell * (land.Side - 1) / Cell) + 1;

    /// <summary>
    /// Routes avoid the ground within this many grid cells of an earlier route: each metre there costs <see
    /// cref="CrowdPrice"/> more.
    /// </summary>
    const int Crowd = 4;
    const float CrowdPrice = 3;

    /// <summary>Grid cells near earlier routes. Later routes avoid them where they can.</summary>
    readonly HashSet<int> crowded = [];

    /// <summary>Keeps later routes away from this one, so that a loop doesn't run back beside itself.</summary>
    public void Avoid(IEnumerable<Vector3> way)
    {
        foreach (Vector3 place in way)
        {
            int cell = CellAt(place);
            for (int z = -Crowd; z <= Crowd; z++)
            for (int x = -Crowd; x <= Crowd; x++)
                crowded.Add(cell + z * side + x);
        }
    }

    /// <summary>Returns the points of the easiest route, including both ends.</summary>
    public List<Vector3> Find(Vector3 from, Vector3 to)
    {
        int first = CellAt(from);
        int last = CellAt(to);
        float[] price = new float[side * side];
        int[] before = new int[side * side];
        price.AsSpan().Fill(float.MaxValue);
        price[last] = 0;
        PriorityQueue<int, float> open = new();
        open.Enqueue(last, 0);
        // The search runs from the end to the start, so that the route can then be followed in its driving direction.
        while (open.TryDequeue(out int cell, out float paid) && cell != first)
        {
            if (paid > price[cell])
                continue;
            (int x, int z) = (cell % side, cell / side);
            foreach ((int dx, int dz) in steps)
            {
                if ((uint)(x + dx) >= side || (uint)(z + dz) >= side)
                    continue;
                int next = cell + dx + dz * side;
                float whole = paid + Price(x, z, dx, dz);
                if (whole >= price[next])
                    continue;
                (price[next], before[next]) = (whole, cell);
                open.Enqueue(next, whole);
            }
        }
        List<Vector3> way = [from];
        for (int cell = first; cell != last; )
        {
            cell = before[cell];
            (float x, float z) = (cell % side * Cell, cell / side * Cell);
            way.Add(new Vector3(x, land.At(x, z), z));
        }
        way[^1] = to;
        return way;
    }

    int CellAt(Vector3 place) =>
        (int)MathF.Round(place.Z / Cell) * side + (int)MathF.Round(place.X / Cell);

    float Price(int x, int z, int dx, int dz)
    {
        float length = MathF.Sqrt(dx * dx + dz * dz) * Cell;
        (float toX, float toZ) = ((x + dx) * Cell, (z + dz) * Cell);
        float height = land.At(toX, toZ);
        float grade = MathF.Abs(height - land.At(x * Cell, z * Cell)) / length / steep;
        float size = (side - 1) * Cell;
        float edge = MathF.Min(MathF.Min(toX, toZ), MathF.Min(size - toX, size - toZ));
        float price = 1 + grade * grade + 20 * MathF.Max(grade - 1.6f, 0);
        // Roads along a hillside need deep cuts, so they cost more.
        price += 6 * MathF.Max(land.SlopeAt(toX, toZ).Length() - 0.2f, 0);
        // Deep water costs most: fords are fun, lakes aren't.
        price += 12 * Maths.Clamp01((water - height) / 0.6f);
        if (crowded.Contains((z + dz) * side + x + dx))
            price += CrowdPrice;
        price += 40 * Maths.Clamp01((Margin - edge) / 16);
        return length * price;
    }
}
