namespace Vostrane.Game;

/// <summary>
/// A handle that the player drags around its centre. This changes <see cref="outputEulerAngles"/>, which turn the selected
/// layer of a wrap.
/// </summary>
public class DragRotate : Component
{
    event Action<Quaternion>? OnAngleChanged;
    Quaternion dragStartRotation = Quaternion.Identity;
    Quaternion dragStartInverseRotation = Quaternion.Identity;

    /// <summary>The resulting rotation in degrees, from 0 to 360.</summary>
    public Vector3 outputEulerAngles { get; private set; }

    protected override void OnCreated()
    {
        OnAngleChanged += turned => outputEulerAngles = Angles.FromRotation(turned);
        DragArea handle = Object.GetOrAdd<DragArea>();
        handle.Taken += Take;
        handle.Dragged += Drag;
    }

    /// <summary>The rotation that points from the handle's centre to a position on the screen.</summary>
    Quaternion Towards(Vector2 at)
    {
        Vector2 way = at - Get<RectArea>()!.Rect.Centre;
        return Angles.ToRotation(0, 0, MathF.Atan2(-way.Y, way.X) * Angles.ToDegrees);
    }

    void Take(Vector2 at)
    {
        Vector3 own = Object.LocalEulerAngles;
        dragStartRotation = Angles.ToRotation(own.X, own.Y, outputEulerAngles.Z);
        dragStartInverseRotation = Quaternion.Inverse(Towards(at));
    }

    void Drag(Vector2 at) =>
        OnAngleChanged?.Invoke(
            Quaternion.Normalize(Towards(at) * dragStartInverseRotation * dragStartRotation)
        );
}
