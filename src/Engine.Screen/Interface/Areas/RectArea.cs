using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// Position and size of an interface object. In a row, column or grid, the parent determines them; elsewhere the anchors do:
/// points of the parent, as fractions of its width and height from the upper left corner. A width or height of 0 means as
/// much as the contents need.
/// </summary>
public sealed partial class RectArea : Component
{
    Vector2 anchorMin = new(0.5f);
    Vector2 anchorMax = new(0.5f);
    Vector2 pivot = new(0.5f);
    Vector2 offset;
    Vector2 size;
    Vector2 least;
    float grow;
    bool ignoreLayout;

    /// <summary>The point of the parent (0 to 1 across and down) to which the area's upper left corner keeps its distance.</summary>
    public Vector2 AnchorMin
    {
        get => anchorMin;
        set => Set(ref anchorMin, value);
    }

    /// <summary>The point of the parent (0 to 1 across and down) to which the area's lower right corner keeps its distance.</summary>
    public Vector2 AnchorMax
    {
        get => anchorMax;
        set => Set(ref anchorMax, value);
    }

    /// <summary>
    /// The point of the area (0 to 1 across and down) whose position <see cref="Offset"/> sets, and around which the area
    /// turns and scales.
    /// </summary>
    public Vector2 Pivot
    {
        get => pivot;
        set => Set(ref pivot, value);
    }

    /// <summary>
    /// Position of the pivot in canvas units, relative to the anchor. If <see cref="AnchorMin"/> and <see cref="AnchorMax"/>
    /// differ, it is relative to a point between them, which lies at the same fraction of the way as the pivot in the area:
    /// halfway for a pivot of 0.5.
    /// </summary>
    public Vector2 Offset
    {
        get => offset;
        set => Set(ref offset, value);
    }

    /// <summary>
    /// Width and height of the area. If its two anchors differ, this is how much larger it is than the span between them.
    /// </summary>
    public Vector2 Size
    {
        get => size;
        set => Set(ref size, value);
    }

    /// <summary>The minimum size, even if the contents need less.</summary>
    public Vector2 Least
    {
        get => least;
        set => Set(ref least, value);
    }

    /// <summary>Weight by which the area gets free space in a row or column; 0 keeps its own size.</summary>
    public float Grow
    {
        get => grow;
        set => Set(ref grow, value);
    }

    /// <summary>Whether rows, columns and grids leave the area where its anchors put it.</summary>
    public bool IgnoreLayout
    {
        get => ignoreLayout;
        set => Set(ref ignoreLayout, value);
    }

    /// <summary>The area's rectangle on the canvas, in canvas units, as of the last layout.</summary>
    public Rect Rect { get; private set; }

    /// <summary>The area's rectangle in the window, in pixels.</summary>
    public Rect ScreenRect
    {
        get
        {
            float scale = Canvas == null ? 1 : Canvas!.UnitPixels;
            return new(Rect.X * scale, Rect.Y * scale, Rect.Width * scale, Rect.Height * scale);
        }
    }

    /// <summary>The canvas on which the area was last laid out.</summary>
    public Canvas? Canvas { get; private set; }

    /// <summary>Makes the area fill its parent, except for a margin.</summary>
    public RectArea Fill(float margin = 0)
    {
        (AnchorMin, AnchorMax, Offset) = (Vector2.Zero, Vector2.One, Vector2.Zero);
        Size = new Vector2(-2 * margin);
        return this;
    }

    /// <summary>
    /// Puts a point of the area on the same point of its parent, both as fractions across and down: with x = 1 and y = 0, the
    /// area lies in the upper right corner. <c>right</c> and <c>down</c> move it from there, in canvas units.
    /// </summary>
    public RectArea Pin(
        float x,
        float y,
        float width = 0,
        float height = 0,
        float right = 0,
        float down = 0
    )
    {
        AnchorMin = AnchorMax = Pivot = new Vector2(x, y);
        (Size, Offset) = (new Vector2(width, height), new Vector2(right, down));
        return this;
    }

    void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Invalidate();
    }

    /// <summary>Requests a new layout before the next frame.</summary>
    internal void Invalidate()
    {
        if (Canvas is { } canvas)
            canvas.IsStale = true;
    }

    protected internal override void OnEnabled() => Invalidate();

    protected internal override void OnDisabled()
    {
        // Clear the list, because children destroyed while the area is hidden would otherwise stay in memory with their
        // images.
        kids.Clear();
        Invalidate();
    }
}
