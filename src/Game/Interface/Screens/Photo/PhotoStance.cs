namespace Vostrane.Game;

/// <summary>
/// The stance of a driving vehicle in a photo. On its springs the body tilts by two or three degrees, which one sees only while
/// it moves; here it tilts twice as far. The wheels stay where they are.
/// </summary>
sealed class PhotoStance
{
    readonly VehicleInfo vehicle;
    readonly Vector3 place;
    readonly Quaternion turn;

    /// <summary>The wheels and the beams between them, with their local poses before the body was tilted.</summary>
    readonly (GameObject Part, Vector3 Place, Quaternion Turn)[] below;

    /// <summary>Tilts the body. The clock has to stand still until <see cref="End"/>, or the body would jump.</summary>
    public PhotoStance(VehicleInfo vehicle)
    {
        this.vehicle = vehicle;
        RigidBody body = vehicle.myBody!;
        (place, turn) = (body.Position, body.Rotation);
        below =
        [
            .. vehicle
                .axles!.allWheels.Where(static wheel => wheel.model != null)
                .Select(static wheel => wheel.model!)
                .Concat(
                    vehicle.Object.GetAllInChildren<LiveAxle>().Select(static axle => axle.Object)
                )
                .Select(static part => (part, part.LocalPosition, part.LocalRotation)),
        ];
        (Vector3 Place, Quaternion Turn)[] there =
        [
            .. below.Select(static kept => (kept.Part.Position, kept.Part.Rotation)),
        ];
        (float back, float aside) = FindTilt();
        Quaternion tilt = Angles.ToRotation(-back, 0, aside);
        // The body turns about the middle between its axles.
        Vector3 middle = Vector3.Zero;
        foreach (Wheel wheel in vehicle.axles.allWheels)
            middle +=
                vehicle.Object.InverseTransformPoint(wheel.Position)
                / vehicle.axles.allWheels.Length;
        Vector3 now = vehicle.Object.TransformPoint(middle - Vector3.Transform(middle, tilt));
        vehicle.Object.SetPose(now, vehicle.Object.Rotation * tilt);
        for (int i = 0; i < below.Length; i++)
            below[i].Part.SetPose(there[i].Place, there[i].Turn);
    }

    /// <summary>Whether a vehicle drives on all its wheels, with the game paused.</summary>
    public static bool Suits(VehicleInfo vehicle)
    {
        const float Slow = 3;
        return Clock.TimeScale == 0
            && vehicle is { myBody: { } body, axles: { } axles }
            && body.Velocity.Length() > Slow
            && axles.allWheels.All(static wheel => wheel.onGroundDown);
    }

    /// <summary>Degrees by which the body tilts backwards under gas, and to the left in a right-hand bend.</summary>
    (float Back, float Aside) FindTilt()
    {
        const float UnderGas = 1.8f;
        // Degrees for each metre per second squared that a bend takes, and the most.
        const float InBends = 0.5f;
        const float Most = 3.5f;
        RigidBody body = vehicle.myBody!;
        float gas = vehicle.drivetrain == null ? 0 : vehicle.drivetrain!.throttle;
        float bend = body.AngularVelocity.Y * Vector3.Dot(body.Velocity, vehicle.Object.Forward);
        return (UnderGas * Maths.Clamp01(gas), Math.Clamp(InBends * bend, -Most, Most));
    }

    /// <summary>Gives the vehicle the pose that it had.</summary>
    public void End()
    {
        if (vehicle == null)
            return;
        vehicle.Object.SetPose(place, turn);
        foreach ((GameObject part, Vector3 at, Quaternion turned) in below)
            if (part != null)
                part.SetLocalPose(at, turned);
    }
}
