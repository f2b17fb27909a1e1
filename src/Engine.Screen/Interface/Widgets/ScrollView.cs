using System.Numerics;

namespace Vostrane.Engine;

/// <summary>A window onto contents that are larger than itself.</summary>
public sealed partial class ScrollView : Widget
{
    public bool Horizontal { get; set; }

    public bool Vertical { get; set; } = true;

    /// <summary>0 at the start to 1 at the end, across and down.</summary>
    public Vector2 Place { get; set; }

    /// <summary>Somebody began to drag it.</summary>
    public event Action? DragBegan;

    /// <summary>Brings an area into view.</summary>
    public void Show(RectArea area) { }

    void BeginDrag() => DragBegan?.Invoke();
}
