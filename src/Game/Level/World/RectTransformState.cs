/*
 * Copies a rectangle's layout and its object's local transform into plain values; the record keeps
 * no reference to the area, so one state can be applied to several.
 */
namespace Vostrane.Game;

/// <summary>How a rectangle lies in its surroundings, to be given to another one or back to it.</summary>
public sealed record RectTransformState
{
    public Vector2 anchoredPosition;
    public Vector2 sizeDelta;
    public Vector2 anchorMin;
    public Vector2 anchorMax;
    public Vector2 pivot;
    /// <summary>
    /// Set to one because a default vector is zero, which would shrink the target to nothing if a
    /// state not made by Capture were applied.
    /// </summary>
    public Vector3 localScale = Vector3.One;
    public Quaternion localRotation = Quaternion.Identity;
    public Vector3 localPosition;

    public static RectTransformState Capture(RectArea area) =>
        new()
        {
            anchoredPosition = area.Offset,
            sizeDelta = area.Size,
            anchorMin = area.AnchorMin,
            anchorMax = area.AnchorMax,
            pivot = area.Pivot,
            localScale = area.Object.LocalScale,
            localRotation = area.Object.LocalRotation,
            localPosition = area.Object.LocalPosition,
        };

    /// <summary>
    /// Overwrites all eight values, so fields left unset in a hand-made state put anchors and pivot
    /// at zero.
    /// </summary>
    public void ApplyTo(RectArea area)
    {
        (area.Offset, area.Size) = (anchoredPosition, sizeDelta);
        (area.AnchorMin, area.AnchorMax, area.Pivot) = (anchorMin, anchorMax, pivot);
        area.Object.LocalScale = localScale;
        area.Object.LocalRotation = localRotation;
        area.Object.LocalPosition = localPosition;
    }
}
