using Jitter2.LinearMath;

namespace Vostrane.Engine;

public sealed partial class TerrainCollider
{
    /// <summary>Both triangles of a cell with their normals.</summary>
    struct Cell
    {
        public Facet Near;
        public Facet Far;
        public JVector NearUp;
        public JVector FarUp;
    }

    /// <summary>
    /// The cache has room for this many columns and rows of cells; must be a power of two. Cells that lie exactly this far
    /// apart use the same entry, so storing one removes the other.
    /// </summary>
    const int Remembered = 128;

    /// <summary>
    /// A cache of the ground's cells with their calculated triangles, because wheels and bodies need the same few cells in
    /// each physics step.
    /// </summary>
    [NotCopied]
    Cell[] cells = [];

    /// <summary>
    /// For each entry of the cache, the number of the cell stored there, counted from 1. These are separate from the cells'
    /// data, so that clearing the cache is quick.
    /// </summary>
    [NotCopied]
    int[] numbers = [];

    ref readonly Cell CellAt(int column, int row)
    {
        if (cells.Length == 0)
            (cells, numbers) = (
                new Cell[Remembered * Remembered],
                new int[Remembered * Remembered]
            );
        int place = PlaceOf(column, row);
        int number = row * Side + column + 1;
        if (numbers[place] != number)
        {
            numbers[place] = number;
            Learn(ref cells[place], column, row);
        }
        return ref cells[place];
    }

    /// <summary>Calculates a cell's two triangles. Their corners are ordered so that the normals point up.</summary>
    void Learn(ref Cell known, int column, int row)
    {
        JVector start = Corner(column, row);
        JVector right = Corner(column + 1, row);
        JVector ahead = Corner(column, row + 1);
        JVector end = Corner(column + 1, row + 1);
        bool across = GroundCell.IsCutAcross(column, row);
        (known.Near.A, known.Near.B, known.Near.C) = (start, ahead, across ? end : right);
        (known.Far.A, known.Far.B, known.Far.C) = (end, right, across ? start : ahead);
        (known.NearUp, known.FarUp) = (known.Near.Up, known.Far.Up);
    }

    static int PlaceOf(int column, int row) =>
        (row & Remembered - 1) * Remembered + (column & Remembered - 1);

    void ForgetCells() => (cells, numbers) = ([], []);

    /// <summary>Removes the cells around changed heights from the cache.</summary>
    void ForgetCells(int x0, int z0, int x1, int z1)
    {
        if (cells.Length == 0)
            return;
        if (x1 - x0 >= Remembered || z1 - z0 >= Remembered)
        {
            ForgetCells();
            return;
        }
        for (int z = Math.Max(z0 - 1, 0); z <= z1; z++)
        for (int x = Math.Max(x0 - 1, 0); x <= x1; x++)
            numbers[PlaceOf(x, z)] = 0;
    }
}
