namespace Vostrane.Game;

/// <summary>A handle at the corner of a rectangle: dragging it changes a size.</summary>
public class DragResize : Component
{
    Vector2 maxSize = new(1000);
    public Vector3 outputSize { get; private set; } = new(200);
    RectArea? rectTransform;
    Vector2 previousPointerPosition;

    protected override void OnCreated()
    {
        rectTransform = Object.Parent.Living()?.Get<RectArea>();
        DragArea handle = Object.GetOrAdd<DragArea>();
        handle.Taken += Take;
        handle.Dragged += Drag;
    }

    void Take(Vector2 at)
    {
        if (rectTransform == null)
            return;
        rectTransform!.Object.SiblingIndex = int.MaxValue;
        previousPointerPosition = at;
    }

    void Drag(Vector2 at)
    {
        if (rectTransform == null)
            return;
        Vector2 by = at - previousPointerPosition;
        // Screen coordinates grow downwards, but dragging upwards should increase the size.
        outputSize = new Vector3(
            Math.Clamp(outputSize.X + by.X, 0, maxSize.X),
            Math.Clamp(outputSize.Y - by.Y, 0, maxSize.Y),
            0
        );
        previousPointerPosition = at;
    }
}
