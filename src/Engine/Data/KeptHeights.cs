namespace Vostrane.Engine;

/// <summary>
/// Remembers the ground's original heights before anybody dug in it. Memory is only used for squares that have changed.
/// </summary>
public sealed class KeptHeights(GroundHeights heights)
{
    readonly int side = heights.Side;
    const int Square = 64;

    /// <summary>
    /// How many empty memory blocks are kept in reserve. When a square of the ground changes for the first time, one of them
    /// stores its old heights, so that no memory must be allocated while driving.
    /// </summary>
    const int Ready = 4;

    readonly Stack<float[]> spare = [];

    readonly int across = (heights.Side + Square - 1) / Square;
    readonly float[]?[] squares = new float[
        ((heights.Side + Square - 1) / Square) * ((heights.Side + Square - 1) / Square)
    ][];

    public float this[int x, int z] =>
        squares[z / Square * across + x / Square] is { } kept
            ? kept[z % Square * Square + x % Square]
            : heights[z * heights.Row + x];

    /// <summary>
    /// Saves the original heights of a rectangle of ground before they change. It reaches from column x0 and row z0 to column
    /// x1 and row z1, both included.
    /// </summary>
    public void Keep(int x0, int z0, int x1, int z1)
    {
        for (int row = z0 / Square; row <= z1 / Square; row++)
        for (int column = x0 / Square; column <= x1 / Square; column++)
            squares[row * across + column] ??= Copy(column * Square, row * Square);
    }

    /// <summary>
    /// Allocates one more empty block for saving original heights, unless enough are ready. Called now and then, so that
    /// nothing must be allocated at the moment when the ground changes.
    /// </summary>
    public void MakeReady()
    {
        if (spare.Count < Ready)
            spare.Push(new float[Square * Square]);
    }

    float[] Copy(int x, int z)
    {
        float[] kept = spare.Count > 0 ? spare.Pop() : new float[Square * Square];
        int width = Math.Min(Square, side - x);
        for (int i = 0; i < Math.Min(Square, side - z); i++)
            heights.Read((z + i) * heights.Row + x, kept.AsSpan(i * Square, width));
        return kept;
    }
}
