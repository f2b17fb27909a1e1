using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Places the objects directly below it.</summary>
public abstract class LayoutGroup : Component
{
    float gap = Look.Gap;
    Vector2 padding;
    Align across = Align.Stretch;
    Align along = Align.Start;

    /// <summary>Between neighbours.</summary>
    public float Gap
    {
        get => gap;
        set => Set(ref gap, value);
    }

    /// <summary>Between the border and the contents: left and right, above and below.</summary>
    public Vector2 Padding
    {
        get => padding;
        set => Set(ref padding, value);
    }

    /// <summary>Across the direction in which it places them.</summary>
    public Align Across
    {
        get => across;
        set => Set(ref across, value);
    }

    /// <summary>Along the direction, when there is space left and nothing grows.</summary>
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
