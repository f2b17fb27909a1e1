namespace Vostrane.Game;

/// <summary>
/// Frees a loose stone that is caught under a vehicle and dragged along: the two pass through each other until the vehicle
/// has left it behind.
/// </summary>
sealed class CaughtStone
{
    /// <summary>Metres that a stone is dragged along before it is freed.</summary>
    const float Dragged = 1;

    /// <summary>Greatest distance in metres by which a stone can shift under the vehicle and still count as caught there.</summary>
    const float Play = 0.4f;

    /// <summary>
    /// A stone counts as caught up to this many metres beside the vehicle's body. The next value is the distance in metres at
    /// which a freed stone can collide with the vehicle again.
    /// </summary>
    const float Beside = 0.3f;
    const float Clear = 1.3f;

    /// <summary>
    /// Position in the level at which the stone was caught, from which its way under the vehicle is measured. The next field
    /// is the same position relative to the vehicle.
    /// </summary>
    Vector3 from;
    Vector3 fromVehicle = nowhere;
    static readonly Vector3 nowhere = new(float.PositiveInfinity);

    /// <summary>
    /// The vehicle that the freed stone passes through at present, with the vehicle's body and the stone's own. Null while
    /// the stone isn't freed.
    /// </summary>
    (IHeavy Vehicle, RigidBody Body, RigidBody Stone)? freed;

    /// <summary>
    /// Frees the stone once the vehicle has dragged it along, and lets the two collide again when they are apart. Call this
    /// in each frame.
    /// </summary>
    /// <param name="stone">The stone's body.</param>
    /// <param name="vehicle">The vehicle that touched it last; null if there was none.</param>
    public void Step(RigidBody stone, IHeavy? vehicle)
    {
        if (freed is { } pair)
        {
            if (pair.Body == null || !Approach.Covers(pair.Vehicle, stone.Position, Clear))
                Forget();
            return;
        }
        if (vehicle?.myBody.Living() is not { } body)
            return;
        Vector3 at = body.Object.InverseTransformPoint(stone.Position);
        if (
            Vector3.Distance(at, fromVehicle) > Play
            // A stone above the middle of the vehicle's body is carried as a load, not caught underneath.
            || at.Y > vehicle.BodyBounds.Centre.Y
            || !Approach.Covers(vehicle, stone.Position, Beside)
        )
            (from, fromVehicle) = (stone.Position, at);
        else if (Vector3.Distance(stone.Position, from) > Dragged)
        {
            freed = (vehicle, body, stone);
            Physics.PassThrough(body, stone, true);
        }
    }

    /// <summary>Ends the special treatment of the freed stone: it can collide with the vehicle again.</summary>
    public void Forget()
    {
        if (freed is { } pair && pair.Body != null && pair.Stone != null)
            Physics.PassThrough(pair.Body, pair.Stone, false);
        (freed, fromVehicle) = (null, nowhere);
    }
}
