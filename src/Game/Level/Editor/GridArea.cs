namespace Vostrane.Game;

/// <summary>A rectangle of grid cells, including both corner cells.</summary>
readonly record struct GridArea(int X0, int Z0, int X1, int Z1)
{
    public static readonly GridArea Nothing = new(int.MaxValue, int.MaxValue, -1, -1);

    public bool IsEmpty => X1 < X0 || Z1 < Z0;
    public int Width => X1 - X0 + 1;
    public int Length => Z1 - Z0 + 1;

    /// <summary>The grid cells within a distance of a point; all values are in cells, and side is the grid's width.</summary>
    public static GridArea Around(float x, float z, float reach, int side) =>
        new(
            Math.Max((int)MathF.Ceiling(x - reach), 0),
            Math.Max((int)MathF.Ceiling(z - reach), 0),
            Math.Min((int)MathF.Floor(x + reach), side - 1),
            Math.Min((int)MathF.Floor(z + reach), side - 1)
        );

    public GridArea With(GridArea other) =>
        new(
            Math.Min(X0, other.X0),
            Math.Min(Z0, other.Z0),
            Math.Max(X1, other.X1),
            Math.Max(Z1, other.Z1)
        );
}
