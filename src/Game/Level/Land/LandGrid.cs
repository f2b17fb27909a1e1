namespace Vostrane.Game;

/// <summary>A square grid of numbers over a level, such as the terrain's heights, stored row by row from south to north.</summary>
sealed class LandGrid(int side, float size)
{
    public int Side => side;

    /// <summary>Cell size: metres from one number to the next.</summary>
    public float Cell { get; } = size / (side - 1);

    public float[] Values { get; } = new float[side * side];

    public ref float this[int column, int row] => ref Values[row * side + column];

    /// <summary>Calculates every number of the grid from its position in metres.</summary>
    public LandGrid Fill(Func<float, float, float> value)
    {
        Parallel.For(
            0,
            side,
            row =>
            {
                for (int column = 0; column < side; column++)
                    Values[row * side + column] = value(column * Cell, row * Cell);
            }
        );
        return this;
    }

    /// <summary>The value at a position in metres, interpolated between the four nearest grid points.</summary>
    public float At(float x, float z)
    {
        x = Math.Clamp(x / Cell, 0, side - 1);
        z = Math.Clamp(z / Cell, 0, side - 1);
        int column = Math.Min((int)x, side - 2);
        int row = Math.Min((int)z, side - 2);
        (float u, float v) = (x - column, z - row);
        int i = row * side + column;
        float south = Values[i] + (Values[i + 1] - Values[i]) * u;
        float north = Values[i + side] + (Values[i + side + 1] - Values[i + side]) * u;
        return south + (north - south) * v;
    }

    /// <summary>The slope at a position: metres of height gained per metre towards the east and towards the north.</summary>
    public Vector2 SlopeAt(float x, float z)
    {
        float reach = Cell;
        return new Vector2(At(x + reach, z) - At(x - reach, z), At(x, z + reach) - At(x, z - reach))
            / (2 * reach);
    }

    /// <summary>
    /// Replaces each number with the average of the square around it. At the edges, only points within the grid count.
    /// </summary>
    public void Blur(int radius)
    {
        float[] rows = new float[Values.Length];
        Parallel.For(0, side, row => Average(Values, rows, row * side, 1, radius));
        Parallel.For(0, side, column => Average(rows, Values, column, side, radius));
    }

    void Average(float[] from, float[] to, int first, int step, int radius)
    {
        float sum = 0;
        int count = 0;
        for (int i = 0; i < Math.Min(radius, side); i++, count++)
            sum += from[first + i * step];
        for (int i = 0; i < side; i++)
        {
            if (i + radius < side)
                (sum, count) = (sum + from[first + (i + radius) * step], count + 1);
            if (i - radius > 0)
                (sum, count) = (sum - from[first + (i - radius - 1) * step], count - 1);
            to[first + i * step] = sum / count;
        }
    }

    /// <summary>
    /// Moves soil downhill wherever the slope is too steep. steepest is the greatest slope allowed, as height per distance.
    /// </summary>
    public void Slide(float steepest)
    {
        float most = steepest * Cell;
        for (int round = 0; round < 60; round++)
        {
            // Go through the grid in the opposite direction in every second round, or soil would gather on one side.
            bool back = round % 2 == 1;
            for (int i = 0; i < Values.Length - side - 1; i++)
            {
                int cell = back ? Values.Length - side - 2 - i : i;
                Settle(cell, cell + 1, most);
                Settle(cell, cell + side, most);
            }
        }
    }

    void Settle(int a, int b, float most)
    {
        float over = Values[a] - Values[b];
        float move = (MathF.Abs(over) - most) * 0.3f;
        if (move <= 0 || b % side == 0)
            return;
        Values[a] -= MathF.CopySign(move, over);
        Values[b] += MathF.CopySign(move, over);
    }

    /// <summary>Scales the numbers to the range from 0 to 1. If all are equal, they become 0.</summary>
    public void Normalise()
    {
        float lowest = Values.Min();
        float range = Values.Max() - lowest;
        for (int i = 0; i < Values.Length; i++)
            Values[i] = range > 0 ? (Values[i] - lowest) / range : 0;
    }
}
