using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Base class of layouts, which place the objects directly below their own in the tree.</summary>
public abstract class LayoutGroup : Component
{
    float gap = Look.Gap;
    Vector2 padding;
    Align across = Align.Stretch;
    Align along = Align.Start;

    /// <summary>Space between neighbouring objects, in canvas units.</summary>
    public float Gap
    {
        get => gap;
        set => Set(ref gap, value);
    }

    /// <summary>Space between the border and the contents: left and right (X), above and below (Y).</summary>
    public Vector2 Padding
    {
        get => padding;
        set => Set(ref padding, value);
    }

    /// <summary>Alignment of the objects across the layout's direction: in a row, vertically.</summary>
    public Align Across
    {
        get => across;
        set => Set(ref across, value);
    }

    /// <summary>Alignment of the objects along the layout's direction, if there is space left and no object grows.</summary>
    public Align Along
    {
        get => along;
        set => Set(ref along, value);
    }

    private protected void Set<T>(ref T field, T value)
    {
        field = value;
        Object.Get<RectArea>()?.Invalidate();
    }

    internal abstract Vector2 Measure(IReadOnlyList<RectArea> kids, float width);

    internal abstract void Place(IReadOnlyList<RectArea> kids, Rect rect);

    private protected static float Part(Align align) =>
        align switch
        {
            Align.Centre => 0.5f,
            Align.End => 1,
            _ => 0,
        };

    private protected static int Count(IReadOnlyList<RectArea> kids)
    {
        int count = 0;
        for (int i = 0; i < kids.Count; i++)
            if (!kids[i].IgnoreLayout)
                count++;
        return count;
    }
}
