namespace Vostrane.Game;

/// <summary>
/// A view of the vehicle for a photo. It is relative to the vehicle, which may drive on in a room while the photo is taken.
/// </summary>
/// <param name="Subject">
/// The point that the camera turns round: metres to the right, up and ahead of the vehicle's origin. The vehicle's tilt doesn't
/// turn it.
/// </param>
/// <param name="Size">Radius in metres of a sphere round the subject, which grass must not hide.</param>
/// <param name="Around">Where the camera stands, in degrees clockwise from the vehicle's nose.</param>
/// <param name="Distance">Level distance between camera and subject in metres.</param>
/// <param name="Rise">Metres by which the camera is higher than the subject.</param>
/// <param name="FieldOfView">Degrees from the lower to the upper edge of the picture.</param>
/// <param name="Past">Degrees by which the camera looks past the subject, to the right and upwards.</param>
/// <param name="Roll">Degrees by which the camera is tilted sideways.</param>
readonly record struct PhotoView(
    Vector3 Subject,
    float Size,
    float Around,
    float Distance,
    float Rise,
    float FieldOfView,
    Vector2 Past,
    float Roll = 0
)
{
    /// <summary>Position of the subject for a vehicle with this position and heading in degrees.</summary>
    public Vector3 SubjectOf(Vector3 vehicle, float heading) =>
        vehicle + Vector3.Transform(Subject, Angles.ToRotation(0, heading, 0));

    /// <summary>Position of the camera for a vehicle with this position and heading in degrees.</summary>
    public Vector3 EyeFor(Vector3 vehicle, float heading) =>
        SubjectOf(vehicle, heading)
        + Vector3.Transform(
            new Vector3(0, Rise, Distance),
            Angles.ToRotation(0, heading + Around, 0)
        );

    /// <summary>Rotation of a camera that looks from a position to the subject, or as far past it as the view asks for.</summary>
    public Quaternion LookFrom(Vector3 eye, Vector3 subject)
    {
        Vector3 way = subject - eye;
        float level = new Vector2(way.X, way.Z).Length();
        return Angles.ToRotation(
            -MathF.Atan2(way.Y, level) * Angles.ToDegrees - Past.Y,
            MathF.Atan2(way.X, way.Z) * Angles.ToDegrees + Past.X,
            Roll
        );
    }
}
