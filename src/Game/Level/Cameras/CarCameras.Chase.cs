namespace Vostrane.Game;

/// <summary>The chase view: follows heading and height softly, lags under acceleration and shakes with speed.</summary>
public partial class CarCameras
{
    float currentYawRotationAngle;
    float wantedYawRotationAngle;
    float currentHeight;
    float zoomDistanceMod = 1;
    float zoomPitchMod = 1;
    Vector3 wantedPosition;
    Vector3 lastShakeOffset;
    Vector3 shakeOffset;
    Vector3 cumShakeOffset;

    /// <summary>Size of the vehicle's acceleration in g.</summary>
    float accMag;
    float accelTime;
    float camLerpFactor;
    float finalCamLerpFactor;
    bool acceling;
    bool readyForAccel;

    /// <summary>
    /// Height in metres of a rear wheel relative to the vehicle's origin, smoothed. It is never above 0, so the camera
    /// follows the wheel only downwards.
    /// </summary>
    float whlOffset;

    /// <summary>
    /// The camera's rotation before <see cref="pastVehicle"/> was added. The next frame starts from this rotation, as otherwise
    /// the turn would be added again in every frame.
    /// </summary>
    Quaternion lastRotBeforeRotate = Quaternion.Identity;

    /// <summary>Degrees to the right by which the view looks past the vehicle, so that it stands beside a menu's panels.</summary>
    public float pastVehicle;

    /// <summary>Degrees by which the view opens while nitrous pushes the vehicle.</summary>
    const float WiderByNitrous = 9;

    /// <summary>Degrees to the right and down that the gamepad's right stick turns the view.</summary>
    static Vector2 Glance =>
        PlayerVehicle.Driver is { } driver
            ? new Vector2(120 * driver.camInputX, 35 * driver.camInputY)
            : default;

    /// <summary>
    /// Metres by which the camera stands higher behind a tall truck, for each metre between it and the vehicle: one wouldn't see
    /// where the road goes.
    /// </summary>
    const float Overview = 0.3f;

    /// <summary>
    /// Moves the chase camera by one time step. With dt above one second, it jumps directly to its target position.
    /// </summary>
    void HandleSmoothLookAt(float dt, Quaternion bodyRotation, Vector3 bodyPosition)
    {
        if (carDynamics == null)
            carDynamics = target!.Get<CarDynamics>();
        if (carDynamics == null || targetDrivetrain == null || thisCamera == null)
            return;
        if (photo is { } view)
        {
            StandForPhoto(view);
            return;
        }
        if (MathF.Abs(Quaternion.Dot(lastRotBeforeRotate, Quaternion.Identity)) <= 0.999999f)
            Rotation = lastRotBeforeRotate;
        if (overFight)
        {
            StandOverFight(bodyRotation, bodyPosition, dt);
            return;
        }
        float zoom = Math.Clamp(zoomAmount + scrDistanceMod3, 0.5f, 9);
        // From farther away, the camera stands higher.
        zoomPitchMod = (zoom - 1) / 2.5f + 1;
        zoomDistanceMod = zoom;
        UpdateHaste(dt);
        float wantedFov =
            fov * (1 + Wider * haste)
            + Math.Clamp(targetDrivetrain!.velo, 0, 60) / 6
            + (targetDrivetrain.Engine.nitrousMult > 1 ? WiderByNitrous : 0);
        thisCamera!.FieldOfView += Maths.Clamp01(3 * dt) * (wantedFov - thisCamera.FieldOfView);
        float lift = ChooseHeading(Angles.FromRotation(bodyRotation).Y, dt);
        float raised = overview * Overview * preSetDistance;
        float goal =
            bodyPosition.Y
            + lift * zoomPitchMod * (height + pitchMod - LowerAtSpeed)
            + climb
            + raised
            + preSetDistance * MathF.Sin(Glance.Y * Angles.ToRadians)
            - LowerUphill(bodyRotation);
        currentYawRotationAngle = Object.EulerAngles.Y;
        if (dt > 1)
            (currentHeight, currentYawRotationAngle) = (goal, wantedYawRotationAngle);
        else
        {
            currentHeight += Maths.Clamp01(heightDamping * dt) * (goal - currentHeight);
            currentYawRotationAngle = lookingBack
                ? wantedYawRotationAngle
                : Angles.LerpAngle(
                    currentYawRotationAngle,
                    wantedYawRotationAngle,
                    rotationDamping * dt
                );
        }
        distance = distanceSetByRay;
        Vector3 ahead = Vector3.Transform(
            Vector3.UnitZ,
            Angles.ToRotation(0, currentYawRotationAngle, 0)
        );
        wantedPosition = bodyPosition - ahead * (distance * zoomDistanceMod * (1 - Nearer * haste));
        wantedPosition.Y = currentHeight;
        bool effects = speedFx && Clock.TimeScale > 0;
        Position =
            effects && dt < 1
                ? Vector3.Lerp(Position, wantedPosition, LagBehind(dt))
                : wantedPosition;
        if (effects)
            Shake(dt);
        StayInTheOpen(bodyPosition, dt);
        float usual = Position.Y;
        StayAboveGround();
        LookOverHeaps(bodyPosition);
        RiseOverOthers(dt);
        // A camera that ground behind the vehicle has raised also looks a little over the vehicle, so that one sees the way
        // ahead and not only a roof.
        float over = 0.45f * (Position.Y - usual + raised);
        FollowRearWheels(dt);
        Vector3 look =
            bodyPosition
            + new Vector3(0, zoomPitchMod * (height + pitchAngle) + whlOffset + over, 0)
            + shakeOffset
            + ahead * (0.5f * climb);
        Object.LookAt(look);
        lastRotBeforeRotate = Rotation;
        if (speedFx && targetBody != null)
            LeanAndTremble(dt);
        if (pastVehicle != 0)
            Object.Rotate(Vector3.UnitY, pastVehicle);
    }

    /// <summary>
    /// Metres by which the camera is lower behind a vehicle that climbs. From its usual height it would see the roof and the
    /// slope, but not where the way leads.
    /// </summary>
    float LowerUphill(Quaternion bodyRotation) =>
        lookingBack
            ? 0
            : 0.7f
                * distance
                * Math.Clamp(Vector3.Transform(Vector3.UnitZ, bodyRotation).Y, 0, 0.5f);

    /// <summary>Fraction of the distance from the vehicle to the camera's normal position that no wall or bridge blocks.</summary>
    float freeWay = 1;

    /// <summary>How far the camera has ducked under a bridge, 0 to 1.</summary>
    float ducked;

    /// <summary>
    /// Keeps walls and bridges from hiding the vehicle: under a bridge the camera goes lower, and a wall moves it closer at
    /// once. Afterwards it returns slowly.
    /// </summary>
    void StayInTheOpen(Vector3 bodyPosition, float dt)
    {
        // The camera's least distance from the vehicle in metres. Any nearer, the vehicle's own roof would fill the picture.
        float nearest = 0.5f * preSetDistance * zoomDistanceMod;
        Vector3 from = bodyPosition + Vector3.UnitY;
        Duck(from, dt);
        Vector3 way = Position - from;
        float length = way.Length();
        float free =
            length > nearest && FreeWay(from, Position) is var metres && metres < length
                ? MathF.Max(nearest, metres) / length
                : 1;
        freeWay = dt > 1 ? free : MathF.Min(free, freeWay + 0.5f * dt);
        Position = from + freeWay * way;
    }

    void Duck(Vector3 from, float dt)
    {
        // Under a bridge, the camera's height above the vehicle in metres. The next values are the seconds that it takes to
        // go down and back up.
        const float Low = 0.5f;
        const float Down = 0.35f;
        const float Up = 1;
        Vector3 low = Position with { Y = MathF.Min(Position.Y, from.Y + Low) };
        // The vehicle's movement while the camera goes down. Looking that far ahead lowers the camera before the vehicle is
        // under a bridge.
        Vector3 soon = targetBody == null ? Vector3.Zero : Down * targetBody!.Velocity;
        bool isBelow =
            (IsHidden(from, Position) || IsHidden(from + soon, Position + soon))
            && !IsHidden(from, low);
        ducked =
            dt > 1
                ? (isBelow ? 1 : 0)
                : Maths.MoveTowards(ducked, isBelow ? 1 : 0, dt / (isBelow ? Down : Up));
        Position = Vector3.Lerp(Position, low, ducked * ducked * (3 - 2 * ducked));

        bool IsHidden(Vector3 vehicle, Vector3 eye) =>
            FreeWay(vehicle, eye) < Vector3.Distance(vehicle, eye);
    }

    /// <summary>How many metres the way from the vehicle towards a position is free, up to the first wall or bridge.</summary>
    float FreeWay(Vector3 from, Vector3 to)
    {
        const float Radius = 0.35f;
        float length = Vector3.Distance(from, to);
        return
            length > 0.1f
            && Physics.SphereCast(
                from,
                Radius,
                (to - from) / length,
                length,
                lengthRayMask,
                out Hit hit,
                targetBody
            )
            && IsWall(hit)
            ? hit.Distance
            : length;
    }

    /// <summary>
    /// Whether an obstacle is steep and wide enough to hide the vehicle. The camera can rise over gentle ground, and posts,
    /// tree trunks and loose stones pass by quickly.
    /// </summary>
    static bool IsWall(in Hit hit)
    {
        const float Steep = 0.5f;
        const float Wide = 1.5f;
        Vector3 size = hit.Collider.Bounds.Size;
        return hit.Normal.Y < Steep
            && MathF.Max(size.X, size.Z) > Wide
            && hit.Collider.Body == null;
    }

    /// <summary>
    /// Keeps the camera above the ground, which can be higher behind the vehicle on a slope, and above water, even if the
    /// vehicle sinks: close to the surface, the picture would cut it open and show the bed as dry land.
    /// </summary>
    void StayAboveGround()
    {
        if (level.Living()?.File is not { } land)
            return;
        (float x, float z) = (Position.X, Position.Z);
        float lowest = (land.WaterAt(x, z) ?? land.HeightAt(x, z)) + 0.7f;
        if (Position.Y < lowest)
            Position = Position with { Y = lowest };
    }

    /// <summary>Raises the camera until no heap or ridge of the ground hides the vehicle.</summary>
    void LookOverHeaps(Vector3 bodyPosition)
    {
        // Numbers of points checked between vehicle and camera, metres above the ground that must be free there, and the
        // most metres that the camera is raised.
        const int Points = 6;
        const float Free = 0.4f;
        const float Most = 6;
        if (level.Living()?.File is not { } land)
            return;
        Vector3 from = bodyPosition + Vector3.UnitY;
        float highest = Position.Y;
        for (int i = 2; i < Points; i++)
        {
            float part = i / (float)Points;
            Vector3 at = Vector3.Lerp(from, Position, part);
            float over = land.HeightAt(at.X, at.Z) + Free - from.Y;
            highest = MathF.Max(highest, from.Y + over / part);
        }
        Position = Position with { Y = MathF.Min(highest, Position.Y + Most) };
    }

    static readonly List<Collider> near = [];

    /// <summary>Metres by which the camera is raised because another vehicle is in its place.</summary>
    float risen;

    /// <summary>
    /// Raises the camera over another vehicle that the player passes, or that passes him. Otherwise he would see its seats.
    /// </summary>
    void RiseOverOthers(float dt)
    {
        // The room around the camera in metres, and how many metres it rises or sinks in a second.
        const float Room = 1.3f;
        const float Up = 7;
        const float Down = 2;
        float wanted = 0;
        Physics.OverlapSphere(Position, Room, 1u << Layers.Vehicle, near);
        foreach (Collider part in near)
            if (part.Body != targetBody)
                wanted = MathF.Max(wanted, part.Bounds.Max.Y + Room - Position.Y);
        wanted = MathF.Min(wanted, 2 * Room);
        risen = Maths.MoveTowards(risen, wanted, (wanted > risen ? Up : Down) * MathF.Min(dt, 1));
        Position += new Vector3(0, risen, 0);
    }

    /// <summary>Seconds for which the vehicle has been reversing quickly.</summary>
    float reversedFor;

    /// <summary>
    /// Seconds of quick reversing after which the view turns round: in a three-point turn it goes on looking ahead.
    /// </summary>
    const float LongReversing = 1.5f;

    /// <summary>
    /// Chooses the direction in which the chase camera looks: the vehicle's heading or, when it reverses, the opposite one.
    /// Returns a factor for the camera's height, which is larger when looking backwards. heading is the vehicle's in degrees,
    /// dt the time step in seconds.
    /// </summary>
    float ChooseHeading(float heading, float dt)
    {
        Drivetrain d = targetDrivetrain!;
        bool forward = d.Gearbox.gear > d.Gearbox.neutral;
        float threshold = reverseVeloThreshold * (forward ? 2 : 1);
        // A driver who brakes while rolling backwards is about to drive forwards, so the camera shouldn't turn round.
        bool stopping = carController != null && carController!.brake > 0.1f;
        reversedFor = d.signedVelo < threshold && !stopping ? reversedFor + dt : 0;
        if (overFight && !lookingBack)
            camRev = false;
        else if (reversedFor > LongReversing && MathF.Abs(yawAngle) < 20 || lookingBack)
            camRev = true;
        else if (carDynamics!.velcam > 0 || forward && reversedFor == 0)
            camRev = false;
        wantedYawRotationAngle = heading + yawAngle + Glance.X + (camRev ? 180 : 0);
        return camRev ? 1.3f : 1;
    }

    /// <summary>
    /// Under hard acceleration the camera stays behind for a moment, then catches up. Returns the fraction of the way to its
    /// wanted position that it moves in this frame. finalCamLerpFactor is that fraction for 1/60 of a second: with longer frames
    /// the camera would otherwise fall farther behind, and jerk whenever their length changes.
    /// </summary>
    float LagBehind(float dt)
    {
        accMag = carDynamics!.smoothAcceleration.Length();
        if (float.IsNaN(accMag))
            accMag = 0;
        camLerpFactor += Maths.Clamp01(15 * dt) * (Math.Clamp(1 - accMag, 0.4f, 1) - camLerpFactor);
        float now = (float)Clock.Time;
        if (camLerpFactor < 0.6f && !acceling && readyForAccel)
            (accelTime, acceling, readyForAccel) = (now, true, false);
        if (now - accelTime > 0.33f)
            acceling = false;
        if (acceling)
            finalCamLerpFactor += Maths.Clamp01(12 * dt) * (camLerpFactor - finalCamLerpFactor);
        else
        {
            readyForAccel |= camLerpFactor > 0.8f;
            finalCamLerpFactor += Maths.Clamp01(0.4f * dt) * (1 - finalCamLerpFactor);
        }
        return 1 - MathF.Pow(1 - Maths.Clamp01(finalCamLerpFactor), 60 * dt);
    }

    void Shake(float dt)
    {
        float size = Math.Clamp(
            targetDrivetrain!.Differentials.slipRatio
                + MathF.Min(carDynamics!.smoothAcceleration.Length(), 1)
                + carDynamics.velo / 18,
            -2,
            2
        );
        Vector3 push =
            Right * (Chance.Effects.Range(-0.5f, 0.5f) * size * shakerMult)
            + Object.Up * (Chance.Effects.Range(-0.15f, 0.15f) * size * shakerMult);
        lastShakeOffset = shakeOffset;
        shakeOffset = Vector3.Lerp(lastShakeOffset, 0.2f * push, Maths.Clamp01(size * dt));
        if (!Maths.IsFinite(shakeOffset))
            lastShakeOffset = shakeOffset = Vector3.Zero;
        cumShakeOffset += shakeOffset;
        if (cumShakeOffset.Length() > 2)
        {
            shakeOffset /= 3;
            cumShakeOffset = Vector3.Zero;
        }
        Object.LocalPosition += shakeOffset;
    }

    void FollowRearWheels(float dt)
    {
        Wheel[]? rear =
            targetDrivetrain!.axles == null ? null : targetDrivetrain.axles!.rearAxle.wheels;
        if (rear is null or { Length: 0 })
            return;
        float drop =
            rear[0].Object.LocalPosition.Y
            + (rear[0].model == null ? 0 : rear[0].model!.LocalPosition.Y);
        whlOffset = MathF.Min(
            0,
            dt > 1 ? drop : whlOffset + Maths.Clamp01(0.5f * dt) * (drop - whlOffset)
        );
    }
}
