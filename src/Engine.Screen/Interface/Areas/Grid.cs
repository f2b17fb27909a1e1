using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Layout that places objects in rows of equal cells.</summary>
public sealed class Grid : LayoutGroup
{
    int columns;
    float cellWidth = 300;

    /// <summary>The number of cells in a row; 0 for as many as fit.</summary>
    public int Columns
    {
        get => columns;
        set => Set(ref columns, value);
    }

    /// <summary>The minimum width of a cell, used if the number of columns is 0.</summary>
    public float CellWidth
    {
        get => cellWidth;
        set => Set(ref cellWidth, value);
    }

    (int Columns, float Width) Cells(IReadOnlyList<RectArea> kids, float width)
    {
        float room = width - 2 * Padding.X;
        if (float.IsInfinity(width))
            return (columns > 0 ? columns : Math.Max(1, Count(kids)), cellWidth);
        int count = columns > 0 ? columns : Math.Max(1, (int)((room + Gap) / (cellWidth + Gap)));
        return (count, (room - Gap * (count - 1)) / count);
    }

    internal override Vector2 Measure(IReadOnlyList<RectArea> kids, float width)
    {
        (int count, float cell) = Cells(kids, width);
        float height = Walk(kids, count, cell, default, false);
        return new Vector2(count * (cell + Gap) - Gap, height) + 2 * Padding;
    }

    internal override void Place(IReadOnlyList<RectArea> kids, Rect rect)
    {
        (int count, float cell) = Cells(kids, rect.Width);
        Walk(kids, count, cell, new Vector2(rect.X, rect.Y) + Padding, true);
    }

    /// <summary>
    /// Goes through all rows and returns their total height. <c>count</c> is the number of cells in a row and <c>cell</c>
    /// their width. If <c>place</c> is set, the objects are also placed, from <c>corner</c> on.
    /// </summary>
    float Walk(IReadOnlyList<RectArea> kids, int count, float cell, Vector2 corner, bool place)
    {
        float y = 0;
        for (int first = 0; first < kids.Count; )
        {
            int next = first;
            float height = 0;
            for (int column = 0; next < kids.Count && column < count; next++)
            {
                if (kids[next].IgnoreLayout)
                    continue;
                column++;
                height = MathF.Max(height, kids[next].Wish(cell).Y);
            }
            float x = 0;
            for (int i = first; place && i < next; i++)
            {
                if (kids[i].IgnoreLayout)
                    continue;
                kids[i].Place(new Rect(corner.X + x, corner.Y + y, cell, height));
                x += cell + Gap;
            }
            y += height + Gap;
            first = next;
        }
        return MathF.Max(0, y - Gap);
    }
}
