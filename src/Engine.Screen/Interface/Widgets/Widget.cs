namespace Vostrane.Engine;

/// <summary>Something painted in its object's area.</summary>
public abstract partial class Widget : Component
{
    RectArea? area;

    public RectArea Area => area ??= Object.GetOrAdd<RectArea>();

    /// <summary>Multiplies what is painted.</summary>
    public Color Tint { get; set; } = Color.White;
}
