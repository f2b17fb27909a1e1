namespace Vostrane.Game;

/// <summary>
/// Finds the ground by moving a sphere of the wheel's size down its travel. If that touches beside the tyre, a fan of small
/// spheres around the tyre's lower half finds the point that lifts the wheel the most. Under the player's own vehicle the fan
/// is also used if the sphere touches nothing.
/// </summary>
public class StandardGroundDetection : GroundDetectionBase
{
    /// <summary>
    /// Whether the fan of small spheres is also used if the large sphere finds no ground, as when it starts inside the
    /// ground. True for the player's own vehicle, except in the menu.
    /// </summary>
    bool forceMulticast;
    Hit _nearestHit;

    protected override void OnCreated()
    {
        base.OnCreated();
        if (
            _contavo.oldWheel is { } wheel
            && wheel != null
            && !wheel.notMyCar
            && GameStateManager.loadedLevelNameS != "menu"
        )
            forceMulticast = true;
    }

    /// <summary>
    /// Metres beside a wheel in which it is carried by a vehicle below it. A car that is just narrow enough to pass between the
    /// wheels would come up through the floor otherwise.
    /// </summary>
    const float Beside = 0.2f;

    public override bool WheelCast(
        Vector3 origin,
        Vector3 direction,
        float distance,
        float radius,
        float width,
        ref WheelHit result,
        uint layerMask,
        Vector3 wheelPos
    )
    {
        bool met = WheelCastSingleSphere(
            origin,
            direction,
            distance,
            radius,
            out Hit contact,
            layerMask
        );
        float across =
            _contavo.standsOnVehicles && contact.Body != null ? width + 2 * Beside : width;
        if (met ? !IsInsideWheel(contact.Point, origin, radius, across) : forceMulticast)
        {
            if (!WheelCastMultiSphere(origin, direction, distance, radius, width, layerMask))
                return false;
            contact = _nearestHit;
        }
        else if (!met)
            return false;
        result.point = contact.Point;
        result.normal = contact.Normal;
        result.collider = contact.Collider;
        result.raycastHit = contact;
        return true;
    }

    bool WheelCastSingleSphere(
        Vector3 origin,
        Vector3 direction,
        float distance,
        float radius,
        out Hit hit,
        uint layerMask
    ) =>
        Physics.SphereCast(
            origin,
            radius,
            direction,
            distance,
            layerMask,
            out hit,
            _contavo.targetRigidbody
        );

    bool WheelCastMultiSphere(
        Vector3 origin,
        Vector3 direction,
        float distance,
        float radius,
        float width,
        uint layerMask
    )
    {
        bool spheres = width != 0 && radius <= 5 * width;
        int count = 11;
        if (spheres)
        {
            count = Maths.Round(4 * radius / width);
            count += 1 - count % 2;
        }
        Vector3 position = Object.Position;
        Quaternion rotation = Object.Rotation;
        Quaternion back = Quaternion.Conjugate(rotation);
        Quaternion steered =
            rotation
            * Quaternion.CreateFromAxisAngle(Vector3.UnitY, _contavo.steerAngle * Angles.ToRadians);
        float best = 1e10f;
        for (int k = 0; k < count; k++)
        {
            // The small spheres are cast in a half circle, from the tyre's front along its bottom to its back.
            (float sin, float cos) = MathF.SinCos(k * MathF.PI / (count - 1));
            Vector3 from =
                origin + Vector3.Transform(new Vector3(0, -sin * radius, cos * radius), steered);
            bool met = spheres
                ? Physics.SphereCast(
                    from,
                    width / 2,
                    direction,
                    distance,
                    layerMask,
                    out Hit hit,
                    _contavo.targetRigidbody
                )
                : Physics.RayCast(
                    from,
                    direction,
                    width / 2 + distance,
                    layerMask,
                    out hit,
                    _contavo.targetRigidbody
                );
            if (!met)
                continue;
            Vector3 local = Vector3.Transform(hit.Point - position, back);
            float along = Math.Clamp(local.Z / radius, -1, 1);
            float depth = -(local.Y + radius * MathF.Sqrt(1 - along * along));
            if (depth < best)
                (best, _nearestHit) = (depth, hit);
        }
        return best < 1e9f;
    }

    /// <summary>Whether a point lies within the tyre as seen from above.</summary>
    bool IsInsideWheel(Vector3 point, Vector3 wheelPos, float radius, float width)
    {
        Vector3 d = Vector3.Transform(point - wheelPos, Quaternion.Conjugate(Object.Rotation));
        return MathF.Abs(d.X) <= width / 2 && MathF.Abs(d.Z) <= radius;
    }
}
