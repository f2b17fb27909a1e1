using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// The place of an interface object inside its parent's. In a row, column or grid the parent places it;
/// elsewhere its anchors do: parts of the parent's width and height, counted from the upper left corner.
/// </summary>
public sealed partial class RectArea : Component
{
    /// <summary>The parent's point (0 to 1 across and down) that the upper left corner keeps its distance to.</summary>
    public Vector2 AnchorMin { get; set; } = new(0.5f);

    /// <summary>The same for the lower right corner.</summary>
    public Vector2 AnchorMax { get; set; } = new(0.5f);

    /// <summary>The point of the area (0 to 1 across and down) that <see cref="Offset"/> places, and around which it turns and scales.</summary>
    public Vector2 Pivot { get; set; } = new(0.5f);

    /// <summary>From the anchors' point to the pivot.</summary>
    public Vector2 Offset { get; set; }

    /// <summary>Width and height; where the anchors differ, how much larger than their span.</summary>
    public Vector2 Size { get; set; }

    /// <summary>The place on the canvas, in its units.</summary>
    public Rect Rect { get; private set; }

    /// <summary>The place in the window, in pixels.</summary>
    public Rect ScreenRect { get; private set; }

    /// <summary>In a row, column or grid: its share of the space that is left over; 0 keeps its own size.</summary>
    public float Grow { get; set; }

    /// <summary>Rows, columns and grids leave it where its anchors put it.</summary>
    public bool IgnoreLayout { get; set; }

    /// <summary>Fills the parent but for margins.</summary>
    public RectArea Fill(float margin = 0)
    {
        (AnchorMin, AnchorMax, Offset) = (Vector2.Zero, Vector2.One, Vector2.Zero);
        Size = new Vector2(-2 * margin);
        return this;
    }

    /// <summary>Sits at a point of the parent (0 to 1 across and down) with the same point of its own, moved by an offset.</summary>
    public RectArea Pin(
        float x,
        float y,
        float width,
        float height,
        float right = 0,
        float down = 0
    )
    {
        AnchorMin = AnchorMax = Pivot = new Vector2(x, y);
        (Size, Offset) = (new Vector2(width, height), new Vector2(right, down));
        return this;
    }
}
