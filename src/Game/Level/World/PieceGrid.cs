namespace Vostrane.Game;

/// <summary>Grid for finding the trees, stones and other pieces near a position, among thousands that never move.</summary>
sealed class PieceGrid
{
    /// <summary>Edge length of a cell in metres.</summary>
    public const float Cell = 16;

    readonly int left;
    readonly int bottom;
    readonly int columns;
    readonly int rows;

    /// <summary>
    /// Indices of all pieces, ordered by grid cell. For each cell, <see cref="starts"/> has the position in this array at
    /// which its pieces begin.
    /// </summary>
    readonly int[] members;
    readonly int[] starts;

    public PieceGrid(ReadOnlySpan<ScatterPiece> pieces)
    {
        Bounds area = Bounds.Empty;
        foreach (ScatterPiece piece in pieces)
            area.Include(piece.Position);
        members = new int[pieces.Length];
        if (area.IsEmpty)
        {
            starts = [0];
            return;
        }
        (left, bottom) = CellOf(area.Min);
        (int right, int top) = CellOf(area.Max);
        (columns, rows) = (right - left + 1, top - bottom + 1);
        starts = new int[columns * rows + 1];
        foreach (ScatterPiece piece in pieces)
            starts[IndexOf(CellOf(piece.Position)) + 1]++;
        for (int i = 1; i < starts.Length; i++)
            starts[i] += starts[i - 1];
        int[] filled = [.. starts];
        for (int i = 0; i < pieces.Length; i++)
            members[filled[IndexOf(CellOf(pieces[i].Position))]++] = i;
    }

    public static (int X, int Z) CellOf(Vector3 p) =>
        ((int)MathF.Floor(p.X / Cell), (int)MathF.Floor(p.Z / Cell));

    int IndexOf((int X, int Z) cell) => (cell.X - left) * rows + cell.Z - bottom;

    /// <summary>
    /// Indices of the trees, stones and other pieces in column <c>x</c> of the grid, from cell <c>fromZ</c> to cell
    /// <c>toZ</c>. Cells outside the grid have none.
    /// </summary>
    public ReadOnlySpan<int> In(int x, int fromZ, int toZ)
    {
        (fromZ, toZ) = (Math.Max(fromZ, bottom), Math.Min(toZ, bottom + rows - 1));
        if ((uint)(x - left) >= (uint)columns || fromZ > toZ)
            return [];
        return members.AsSpan(starts[IndexOf((x, fromZ))]..starts[IndexOf((x, toZ)) + 1]);
    }
}
