namespace Vostrane.Game;

/// <summary>Lets a loosely held part trail behind the vehicle's movement and swing back.</summary>
[Order(20)]
public class JiggleBone : Component
{
    float bounceFactor = 20;
    float wobbleFactor = 10;

    /// <summary>Greatest shift of the part in metres.</summary>
    public float maxTranslation = 0.05f;
    public float maxRotationDegrees = 5;

    Vector3 oldBoneWorldPosition;
    Quaternion oldBoneWorldRotation;

    // Position and rotation of the part at rest, relative to its parent object.
    Vector3 restPosition;
    Quaternion restRotation;

    protected override void OnCreated()
    {
        (restPosition, restRotation) = (Object.LocalPosition, Object.LocalRotation);
        (oldBoneWorldPosition, oldBoneWorldRotation) = (Object.Position, Object.Rotation);
    }

    protected override void OnAfterFrame()
    {
        Object.SetLocalPose(restPosition, restRotation);
        (Vector3 position, Quaternion rotation) = Follow(
            Object.Position,
            Object.Rotation,
            Clock.Delta
        );
        Object.SetPose(position, rotation);
        (oldBoneWorldPosition, oldBoneWorldRotation) = (position, rotation);
    }

    /// <summary>
    /// Returns the part's next position and rotation in the world. The part lags behind the vehicle's movement, but only up
    /// to its limits.
    /// </summary>
    /// <param name="carried">Position that the part would have if it were rigidly fixed to the vehicle.</param>
    /// <param name="turned">Rotation that the part would have in that case.</param>
    /// <param name="dt">Time since the last call, in seconds.</param>
    (Vector3, Quaternion) Follow(Vector3 carried, Quaternion turned, float dt)
    {
        Vector3 goalPosition = Vector3.Lerp(
            oldBoneWorldPosition,
            carried,
            Maths.Clamp01(dt * bounceFactor)
        );
        Quaternion goalRotation = Quaternion.Slerp(
            oldBoneWorldRotation,
            turned,
            Maths.Clamp01(dt * wobbleFactor)
        );
        Vector3 way = goalPosition - carried;
        float far = way.Length();
        if (far > maxTranslation)
            way *= maxTranslation / far;
        float angle = Angles.Between(turned, goalRotation);
        return (
            carried + way,
            angle < 0.01f
                ? turned
                : Quaternion.Slerp(turned, goalRotation, MathF.Min(1, maxRotationDegrees / angle))
        );
    }
}
