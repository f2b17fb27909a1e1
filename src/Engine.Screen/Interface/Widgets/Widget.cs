using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Base class of everything painted in its object's area: controls, images, texts and boxes.</summary>
public abstract class Widget : Component
{
    [NotCopied]
    RectArea? area;

    public RectArea Area => area ??= Object.GetOrAdd<RectArea>();

    /// <summary>Colour that everything painted is multiplied with.</summary>
    public Color Tint { get; set; } = Color.White;

    /// <summary>Whether touches end at this widget instead of reaching what lies behind.</summary>
    internal virtual bool CatchesTouches => false;

    /// <summary>The size that the contents need at a given width.</summary>
    internal virtual Vector2 Measure(float width) => Vector2.Zero;

    internal abstract void Paint(Painter painter);

    private protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        area?.Invalidate();
    }

    protected internal override void OnEnabled() => area?.Invalidate();

    protected internal override void OnDisabled() => area?.Invalidate();
}
