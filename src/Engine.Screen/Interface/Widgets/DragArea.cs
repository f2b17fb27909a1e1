using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// An invisible area that the player can drag, for example to move or turn an object. Its events tell where it is grabbed and
/// dragged to, in canvas units.
/// </summary>
public sealed class DragArea : Selectable
{
    public DragArea() => Reach = false;

    public event Action<Vector2>? Taken;

    public event Action<Vector2>? Dragged;

    /// <summary>
    /// Answer to an arrow key in an area that keys can reach: it gets the direction (y is down), and returns whether it has used
    /// the key. If not, the focus leaves the area.
    /// </summary>
    public Func<Vector2, bool>? Steered { get; set; }

    /// <summary>Raised when Enter or the gamepad's confirming button is pressed while the area has the focus.</summary>
    public event Action? Confirmed;

    /// <summary>
    /// Called in each frame in which the area has the focus. It reads keys and gamepad itself, for movements that last as long as a
    /// key is held, and no other control gets them.
    /// </summary>
    public Action? Guided { get; set; }

    internal override bool KeepsDrags => true;

    internal override void BeginPress(Vector2 at)
    {
        base.BeginPress(at);
        Taken?.Invoke(at);
    }

    internal override void Drag(Vector2 at) => Dragged?.Invoke(at);

    internal override void EndPress(bool inside) => IsHeld = false;

    internal override void Submit() => Confirmed?.Invoke();

    internal override bool Steer(int x, int y) => Steered?.Invoke(new Vector2(x, y)) == true;

    internal override void Paint(Painter painter)
    {
        if (Reach)
            Ring(painter, Area.Rect, Look.Corner, Feel().Focus);
    }
}
