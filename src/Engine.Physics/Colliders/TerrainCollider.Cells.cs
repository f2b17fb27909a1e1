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

        /// <summary>Which cell it is, counted from 1.</summary>
        public int Number;
    }

    /// <summary>Cells along each side of the square that is remembered; those beyond it share its places.</summary>
    const int Remembered = 128;

    /// <summary>Wheels and bodies ask for the same few cells in each step.</summary>
    [NotCopied]
    Cell[] cells = [];

    ref readonly Cell CellAt(int column, int row)
    {
        if (cells.Length == 0)
            cells = new Cell[Remembered * Remembered];
        ref Cell known = ref cells[PlaceOf(column, row)];
        int number = row * Side + column + 1;
        if (known.Number != number)
        {
            (known.Near, known.Far) = FacetsAt(column, row);
            (known.NearUp, known.FarUp) = (known.Near.Up, known.Far.Up);
            known.Number = number;
        }
        return ref known;
    }

    static int PlaceOf(int column, int row) => row % Remembered * Remembered + column % Remembered;

    void ForgetCells() => cells = [];

    /// <summary>Forgets the cells around changed heights.</summary>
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
            cells[PlaceOf(x, z)].Number = 0;
    }
}
