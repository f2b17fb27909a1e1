namespace Vostrane.Game;

/// <summary>
/// The stance of a vehicle in a photo: its tyres stand firmly on the ground and are pressed in a little, and the body sits low over
/// them, as if the picture had been taken while the springs gave way. While driving, the body also leans in bends.
/// </summary>
sealed class PhotoStance
{
    readonly VehicleInfo vehicle;
    readonly Vector3 place;
    readonly Quaternion turn;

    /// <summary>Metres by which a tyre gives way on hard ground.</summary>
    const float Pressed = 0.03f;

    /// <summary>The wheels, their brakes and the beams between them, with their local poses before the vehicle was posed.</summary>
    readonly (GameObject Part, Vector3 Place, Quaternion Turn)[] below;

    /// <summary>Tilts the body. The clock has to stand still until <see cref="End"/>, or the body would jump.</summary>
    public PhotoStance(VehicleInfo vehicle)
    {
        this.vehicle = vehicle;
        RigidBody body = vehicle.myBody!;
        (place, turn) = (body.Position, body.Rotation);
        Wheel[] wheels = [.. vehicle.axles!.allWheels.Where(static wheel => wheel.model != null)];
        float[] sunk = [.. wheels.Select(SetDown)];
        List<(GameObject Part, float Sunk)> lowered = [];
        for (int i = 0; i < wheels.Length; i++)
        {
            lowered.Add((wheels[i].model!, sunk[i]));
            if (wheels[i].caliperModel != null)
                lowered.Add((wheels[i].caliperModel!, sunk[i]));
        }
        foreach (LiveAxle axle in vehicle.Object.GetAllInChildren<LiveAxle>())
            lowered.Add((axle.Object, (SunkOf(axle.leftWheel) + SunkOf(axle.rightWheel)) / 2));
        below =
        [
            .. lowered.Select(static l => (l.Part, l.Part.LocalPosition, l.Part.LocalRotation)),
        ];
        (Vector3 Place, Quaternion Turn)[] there =
        [
            .. lowered.Select(static l =>
                (l.Part.Position - l.Sunk * Vector3.UnitY, l.Part.Rotation)
            ),
        ];
        PlaceWheels();
        Vector3[] hubs =
        [
            .. wheels.Select(w => vehicle.Object.InverseTransformPoint(w.model!.Position)),
        ];
        float[] room = [.. wheels.Select(wheel => RoomAbove(vehicle, wheel))];
        // The body turns about the middle between its axles.
        Vector3 middle = hubs.Aggregate(static (a, b) => a + b) / hubs.Length;
        (float down, float back, float aside) = Settle(
            [.. hubs.Select(hub => hub - middle)],
            room,
            [.. wheels.Select((wheel, i) => wheel.newContavo.spring.length + sunk[i])],
            FindLean()
        );
        Quaternion tilt = Angles.ToRotation(-back, 0, aside);
        Vector3 now = vehicle.Object.TransformPoint(
            middle - Vector3.Transform(middle, tilt) - down * Vector3.UnitY
        );
        vehicle.Object.SetPose(now, vehicle.Object.Rotation * tilt);
        PlaceWheels();

        float SunkOf(Wheel? wheel) => Array.IndexOf(wheels, wheel) is >= 0 and int i ? sunk[i] : 0;

        void PlaceWheels()
        {
            for (int i = 0; i < below.Length; i++)
                below[i].Part.SetPose(there[i].Place, there[i].Turn);
        }
    }

    /// <summary>
    /// Presses a wheel's tyre against the ground that one sees below it, and returns how many metres the wheel has to sink for that.
    /// While driving, a wheel may be a hand's breadth above the ground or in it.
    /// </summary>
    float SetDown(Wheel wheel)
    {
        // Farther away, the ground isn't what the wheel stands on.
        const float Most = 0.25f;
        const int Steps = 4;
        float radius = wheel.radius;
        Vector3 hub = wheel.model!.Position;
        Vector3 ahead = Maths.Normal(vehicle.Object.Forward);
        Vector3 right = Maths.Normal(vehicle.Object.Right);
        float air = float.MaxValue;
        Vector3 normal = Vector3.UnitY;
        for (int along = -Steps; along <= Steps; along++)
        for (int across = -1; across <= 1; across++)
        {
            float way = 0.7f * radius * along / Steps;
            Vector3 from = hub + way * ahead + 0.35f * across * wheel.tireWidth * right;
            if (
                !Physics.RayCast(
                    from,
                    -Vector3.UnitY,
                    2 * radius,
                    wheel.newContavo.layerMask,
                    out Hit hit,
                    vehicle.myBody
                )
            )
                continue;
            float below = from.Y - hit.Point.Y - MathF.Sqrt(radius * radius - way * way);
            if (below < air)
                (air, normal) = (below, hit.Normal);
        }
        if (MathF.Abs(air) > Most)
            return 0;
        foreach (TireDeformation tyre in wheel.model.GetAllInChildren<TireDeformation>())
            tyre.GroundInPhoto = (Pressed / 2 - radius) * normal;
        return air + Pressed + wheel.Ground.Give;
    }

    /// <summary>Whether a vehicle stands on all its wheels, with the game paused.</summary>
    public static bool Suits(VehicleInfo vehicle) =>
        Clock.TimeScale == 0
        && vehicle is { myBody: not null, axles: { } axles }
        && axles.allWheels.All(static wheel => wheel.onGroundDown)
        && axles.allWheels.Any(static wheel => wheel.model != null);

    /// <summary>Degrees by which the body leans to the left in a right-hand bend.</summary>
    float FindLean()
    {
        // Degrees for each metre per second squared that a bend takes, and the most.
        const float InBends = 0.5f;
        const float Most = 2;
        RigidBody body = vehicle.myBody!;
        float bend = body.AngularVelocity.Y * Vector3.Dot(body.Velocity, vehicle.Object.Forward);
        return Math.Clamp(InBends * bend, -Most, Most);
    }

    /// <summary>
    /// Finds how far the body sinks, in metres, and by how many degrees it tilts backwards and to the left, so that little air
    /// is left above each tyre and no tyre touches the body.
    /// </summary>
    /// <param name="hubs">The wheels' places, from the middle between them.</param>
    /// <param name="room">Metres of air above each tyre.</param>
    /// <param name="springs">Metres by which each spring can still give way.</param>
    /// <param name="lean">Degrees by which the body shall lean to the left of the wheels' own slope.</param>
    static (float Down, float Back, float Aside) Settle(
        Vector3[] hubs,
        float[] room,
        float[] springs,
        float lean
    )
    {
        // Metres of air that shall be left above a tyre, and that a leaning body must leave.
        const float Air = 0.05f;
        const float Least = 0.02f;
        float[] sinks =
        [
            .. room.Select((air, i) => MathF.Max(MathF.Min(air - Air, springs[i]), 0)),
        ];
        float down = sinks.Average();
        float back = -Slope(static hub => hub.Z);
        float aside = -Slope(static hub => hub.X) + lean * Angles.ToRadians;
        float tooLow = hubs.Select((hub, i) => down - back * hub.Z - aside * hub.X - room[i]).Max();
        down -= MathF.Max(tooLow + Least, 0);
        return (down, back * Angles.ToDegrees, aside * Angles.ToDegrees);

        // How much farther the body sinks for each metre in a direction.
        float Slope(Func<Vector3, float> along)
        {
            float square = hubs.Sum(hub => along(hub) * along(hub));
            return square > 0.01f
                ? hubs.Select((hub, i) => along(hub) * sinks[i]).Sum() / square
                : 0;
        }
    }

    /// <summary>Metres by which the body can sink until it touches a tyre.</summary>
    internal static float RoomAbove(VehicleInfo vehicle, Wheel wheel)
    {
        // Metres beside the tyre in which the lip of a wheel arch counts, too.
        const float Lip = 0.08f;
        Vector3 hub = vehicle.Object.InverseTransformPoint(wheel.model!.Position);
        float outwards = MathF.Sign(hub.X);
        float least = 1;
        foreach (string holder in (string[])["Body", "VisualAttachments"])
        foreach (
            MeshRenderer part in vehicle.Object.Find(holder)?.GetAllInChildren<MeshRenderer>() ?? []
        )
        {
            if (part.Mesh == null)
                continue;
            Matrix4x4 toVehicle = part.Object.ToWorld * vehicle.Object.ToLocal;
            foreach (Vector3 corner in part.Mesh!.Positions)
            {
                Vector3 from = Vector3.Transform(corner, toVehicle) - hub;
                float beside = from.X * outwards;
                if (
                    from.Y > 0
                    && MathF.Abs(from.Z) < 0.9f * wheel.radius
                    && beside > -wheel.tireWidth / 2
                    && beside < wheel.tireWidth / 2 + Lip
                )
                    least = MathF.Min(
                        least,
                        from.Y - MathF.Sqrt(wheel.radius * wheel.radius - from.Z * from.Z)
                    );
            }
        }
        return MathF.Max(least, 0);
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
        foreach (TireDeformation tyre in vehicle.Object.GetAllInChildren<TireDeformation>())
            tyre.GroundInPhoto = null;
    }
}
