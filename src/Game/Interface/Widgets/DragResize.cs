namespace Vostrane.Game;

/// <summary>
/// A handle at the corner of a rectangle. Dragging it changes <see cref="outputSize"/>, which resizes the selected layer of a
/// wrap.
/// </summary>
public class DragResize : Component
{
    /// <summary>
    /// Width and height, in canvas units, that the player has set by dragging the handle. They have no limits here; whatever
    /// is resized applies its own.
    /// </summary>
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
        outputSize = new Vector3(outputSize.X + by.X, outputSize.Y - by.Y, 0);
        previousPointerPosition = at;
    }
}
