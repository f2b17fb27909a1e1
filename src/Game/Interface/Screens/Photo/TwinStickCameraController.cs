namespace Vostrane.Game;

/// <summary>
/// The photo mode's free camera. While it is active, the driving or yard camera is switched off. It stays above the ground,
/// outside solid objects and inside the level.
/// </summary>
sealed class TwinStickCameraController : Component
{
    /// <summary>Largest angle in degrees by which the camera can look up or down.</summary>
    const float verticalClamp = 80;

    // How the free camera moves: acceleration in metres a second squared, and maxMoveSpeed in metres a second.
    const float acceleration = 10;
    const float maxMoveSpeed = 20;

    // How the free camera turns: acceleration and deceleration in degrees a second squared, greatest speed in degrees a
    // second.
    const float rotationAcceleration = 200;
    const float rotationMaxSpeed = 200;
    const float rotationDeceleration = 300;

    // When the player lets go of the stick, the free camera slows down to a stop. This takes decelTimeAtMaxSpeed seconds from
    // full speed, and decelTimeAtMinSpeed seconds from minSpeedForFullStop, a low speed in metres a second.
    const float decelTimeAtMaxSpeed = 1;
    const float decelTimeAtMinSpeed = 0.5f;
    const float minSpeedForFullStop = 0.1f;

    /// <summary>Degrees that the camera turns for each pixel that the mouse is dragged.</summary>
    const float MouseTurn = 0.15f;

    /// <summary>Metres that the camera keeps from the ground and from all solid things.</summary>
    const float Clearance = 0.4f;

    /// <summary>
    /// Metres that the free camera keeps from the level's edge. <see cref="Ceiling"/> is its greatest height in metres above
    /// the ground.
    /// </summary>
    const float Edge = 4;
    const float Ceiling = 150;

    GameObject? cameraTransform;
    Component? resting;

    /// <summary>The driving camera's mode before the free camera took over; null in the yard.</summary>
    CarCameras.Cameras? cachedMode;
    float cachedNearClip;
    (Vector3 Position, Quaternion Rotation) cachedCam;
    (Vector3 Position, Quaternion Rotation)? cachedCamFree;
    Vector3 currentVelocity;
    Vector2 currentRotationVelocity;
    float pitch;
    float yaw;

    /// <summary>Forgets where the free camera was last, so that its next flight starts from the current view.</summary>
    public void ResetCachedCamFree() => cachedCamFree = null;

    protected override void OnEnabled()
    {
        if (Camera.Main is not { } camera)
            return;
        cameraTransform = camera.Object;
        resting = camera.Get<CarCameras>();
        if (resting == null)
            resting = camera.Get<MainMenuCameraController>();
        if (resting is CarCameras rig)
            (cachedMode, rig.mycamera) = (rig.mycamera, CarCameras.Cameras.MouseOrbit);
        else if (resting != null)
            (cachedMode, resting!.Enabled) = (null, false);
        cachedCam = (camera.Position, camera.Rotation);
        (cachedNearClip, camera.Near) = (camera.Near, 0.1f);
        if (cachedCamFree is { } last)
            cameraTransform.SetPose(last.Position, last.Rotation);
        Vector3 angles = cameraTransform.EulerAngles;
        (pitch, yaw) = (Angles.Difference(0, angles.X), angles.Y);
        (currentVelocity, currentRotationVelocity) = (default, default);
    }

    protected override void OnDisabled()
    {
        if (cameraTransform == null)
            return;
        cachedCamFree = (cameraTransform!.Position, cameraTransform.Rotation);
        if (resting is CarCameras rig && cachedMode is { } mode)
            rig.mycamera = mode;
        else if (resting != null)
            resting!.Enabled = true;
        cameraTransform.SetPose(cachedCam.Position, cachedCam.Rotation);
        cameraTransform.Get<Camera>()!.Near = cachedNearClip;
    }

    protected override void OnAfterFrame()
    {
        if (cameraTransform == null)
            return;
        float dt = Clock.TimeScale > 0.9f ? Clock.Delta : Clock.RealDelta;
        Move(dt);
        Turn(dt);
    }

    void Move(float dt)
    {
        GameObject camera = cameraTransform!;
        Vector3 way =
            camera.Right * Shaped(Along(Key.D, Key.A) + Input.Axis(PadAxis.LeftX))
            + camera.Up
                * Shaped(
                    Along(Key.E, Key.Q)
                        + Input.Axis(PadAxis.RightTrigger)
                        - Input.Axis(PadAxis.LeftTrigger)
                )
            + camera.Forward * Shaped(Along(Key.W, Key.S) + Input.Axis(PadAxis.LeftY));
        if (way.LengthSquared() >= 1e-10f)
            currentVelocity = Towards(
                currentVelocity,
                Maths.Normal(way) * maxMoveSpeed,
                acceleration * dt
            );
        else if (currentVelocity.Length() is > 0.001f and var speed)
        {
            float fast = Maths.Clamp01(
                (speed - minSpeedForFullStop) / (maxMoveSpeed - minSpeedForFullStop)
            );
            float time = float.Lerp(decelTimeAtMinSpeed, decelTimeAtMaxSpeed, fast);
            currentVelocity = Towards(currentVelocity, default, dt * speed / time);
        }
        else
            currentVelocity = default;
        if (currentVelocity != default)
            camera.Position = Reach(camera.Position, currentVelocity * dt);
    }

    /// <summary>
    /// Returns the position that the camera reaches when it moves by a step: it slides along obstacles, stays above the
    /// ground and doesn't leave the level.
    /// </summary>
    Vector3 Reach(Vector3 from, Vector3 step)
    {
        float length = step.Length();
        if (
            Physics.SphereCast(
                from,
                Clearance / 2,
                step / length,
                length + Clearance / 2,
                GroundKinds.LayerMask,
                out Hit hit
            )
        )
        {
            // The camera slides along the surface instead of passing through it.
            step -= MathF.Min(Vector3.Dot(step, hit.Normal), 0) * hit.Normal;
            currentVelocity -= MathF.Min(Vector3.Dot(currentVelocity, hit.Normal), 0) * hit.Normal;
        }
        Vector3 to = from + step;
        if (resting is MainMenuCameraController yard)
            to = yard.Keep(from, to);
        if (LevelInfo.Current is not { } level)
            return to;
        float far = level.File.Size - Edge;
        to = to with { X = Math.Clamp(to.X, Edge, far), Z = Math.Clamp(to.Z, Edge, far) };
        float ground = level.File.WaterAt(to.X, to.Z) ?? level.File.HeightAt(to.X, to.Z);
        return to with { Y = Math.Clamp(to.Y, ground + Clearance, ground + Ceiling) };
    }

    void Turn(float dt)
    {
        Vector2 look = new(
            Shaped(Along(Key.Right, Key.Left) + Input.Axis(PadAxis.RightX)),
            Shaped(Along(Key.Up, Key.Down) + Input.Axis(PadAxis.RightY))
        );
        bool turns = look.Length() > 0.00001f;
        Vector2 left = look * rotationMaxSpeed - currentRotationVelocity;
        float most = (turns ? rotationAcceleration : rotationDeceleration) * dt;
        currentRotationVelocity += left.Length() <= most ? left : Vector2.Normalize(left) * most;
        Vector2 turn = currentRotationVelocity * dt;
        if (IsDragged(0) || IsDragged(1))
            turn += new Vector2(Input.MouseDelta.X, -Input.MouseDelta.Y) * MouseTurn;
        yaw += turn.X;
        pitch = Math.Clamp(pitch - turn.Y, -verticalClamp, verticalClamp);
        cameraTransform!.Rotation = Angles.ToRotation(pitch, yaw, 0);
    }

    /// <summary>
    /// Whether the mouse is dragged over the scene. The way to a button and a press on it must not turn the camera, or the photo
    /// would show something else.
    /// </summary>
    static bool IsDragged(int button) =>
        Input.MouseHeld(button)
        && !Input.MousePressed(button)
        && !Engine.Interface.IsAt(Input.MousePosition);

    /// <summary>Stick positions below this value count as zero, because a released stick never rests exactly in its centre.</summary>
    const float DeadZone = 0.12f;

    /// <summary>Applies a curve to a stick's position, so that small movements near the centre have a finer effect.</summary>
    static float Shaped(float way) =>
        MathF.Abs(way) < DeadZone ? 0 : Math.Clamp(way, -1, 1) * MathF.Min(MathF.Abs(way), 1);

    static float Along(Key ahead, Key back) =>
        (Input.Held(ahead) ? 1 : 0) - (Input.Held(back) ? 1 : 0);

    static Vector3 Towards(Vector3 now, Vector3 goal, float most)
    {
        Vector3 left = goal - now;
        return left.Length() <= most ? goal : now + Maths.Normal(left) * most;
    }
}
