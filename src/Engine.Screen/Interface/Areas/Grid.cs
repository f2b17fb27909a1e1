namespace Vostrane.Engine;

/// <summary>Places objects in rows of equal cells.</summary>
public sealed partial class Grid : LayoutGroup
{
    /// <summary>Cells in a row; 0 takes as many as fit.</summary>
    public int Columns { get; set; }

    /// <summary>The least width of a cell.</summary>
    public float CellWidth { get; set; } = 200;

    /// <summary>0 takes the tallest content.</summary>
    public float CellHeight { get; set; }
}
