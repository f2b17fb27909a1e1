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

    internal override bool KeepsDrags => true;

    internal override void BeginPress(Vector2 at)
    {
        base.BeginPress(at);
        Taken?.Invoke(at);
    }

    internal override void Drag(Vector2 at) => Dragged?.Invoke(at);

    internal override void EndPress(bool inside) => IsHeld = false;

    internal override void Paint(Painter painter) { }
}
