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

    /// <summary>How far the rear wheels hang down, never above 0.</summary>
    float whlOffset;

    /// <summary>The rotation before the photo mode's turn; the next frame starts from it.</summary>
    Quaternion lastRotBeforeRotate = Quaternion.Identity;

    /// <summary>Degrees to the right and down that the gamepad's right stick turns the view.</summary>
    static Vector2 Glance =>
        PlayerVehicle.Driver is { } driver
            ? new Vector2(120 * driver.camInputX, 35 * driver.camInputY)
            : default;

    /// <summary>One step of the chase; a time above one second goes to the place at once.</summary>
    void HandleSmoothLookAt(float dt, Quaternion bodyRotation, Vector3 bodyPosition)
    {
        if (carDynamics == null)
            carDynamics = target!.Get<CarDynamics>();
        if (carDynamics == null || targetDrivetrain == null || thisCamera == null)
            return;
        if (MathF.Abs(Quaternion.Dot(lastRotBeforeRotate, Quaternion.Identity)) <= 0.999999f)
            Rotation = lastRotBeforeRotate;
        float zoom = Math.Clamp(zoomAmount + scrDistanceMod2 + scrDistanceMod3, 0.5f, 9);
        zoomPitchMod = (zoom - 1) / 2.5f + 1;
        zoomDistanceMod = zoom;
        float wantedFov =
            fov
            + Math.Clamp(targetDrivetrain!.velo, 0, 60) / 6
            + 15 * scrDistanceMod
            + 30 * scrFovMod;
        thisCamera!.FieldOfView += Maths.Clamp01(3 * dt) * (wantedFov - thisCamera.FieldOfView);
        float lift = ChooseHeading(Angles.FromRotation(bodyRotation).Y);
        float goal =
            bodyPosition.Y + lift * zoomPitchMod * (height + pitchMod) + 8 * scrPanVMod + climb;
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
        wantedPosition =
            bodyPosition + Right * (4 * scrPanMod) - ahead * (distance * zoomDistanceMod);
        wantedPosition.Y = currentHeight;
        bool effects = speedFx && !screenshotMode && Clock.TimeScale > 0;
        Position =
            effects && dt < 1
                ? Vector3.Lerp(Position, wantedPosition, LagBehind(dt))
                : wantedPosition;
        if (effects)
            Shake(dt);
        StayAboveGround();
        FollowRearWheels(dt);
        Vector3 look =
            bodyPosition
            + Right * (4 * scrPanMod)
            + new Vector3(
                0,
                4 * scrPanVMod
                    + zoomPitchMod * (height + pitchAngle + 2 * scrHeightMod)
                    + whlOffset,
                0
            )
            + shakeOffset
            + ahead * (0.12f * climb);
        Object.LookAt(look);
        if (scrRollMod != 0)
            Object.Rotate(Vector3.UnitZ, 45 * scrRollMod);
        lastRotBeforeRotate = Rotation;
        if (scrLRMod != 0)
            Object.Rotate(Vector3.UnitY, 30 * scrLRMod);
    }

    /// <summary>On a slope the ground behind the vehicle can be higher than the camera would stand.</summary>
    void StayAboveGround()
    {
        float lowest =
            (level == null ? float.MinValue : level!.File.HeightAt(Position.X, Position.Z)) + 0.7f;
        if (Position.Y < lowest)
            Position = Position with { Y = lowest };
    }

    /// <summary>Seconds of reversing after which one means to go back. Who only turns round in three moves keeps his view.</summary>
    const float GoingBack = 1.5f;
    float reversing;

    /// <summary>Sets the wanted heading from the vehicle's, and answers how much higher the camera stands.</summary>
    float ChooseHeading(float heading)
    {
        Drivetrain d = targetDrivetrain!;
        float threshold = reverseVeloThreshold * (d.Gearbox.gear > d.Gearbox.neutral ? 2 : 1);
        reversing = d.signedVelo < threshold ? reversing + Clock.Delta : 0;
        if (reversing > GoingBack && MathF.Abs(yawAngle) < 20 || lookingBack)
            camRev = true;
        else if (carDynamics!.velcam > 0)
            camRev = false;
        wantedYawRotationAngle = heading + yawAngle + Glance.X + (camRev ? 180 : 0);
        return camRev ? 1.3f : 1;
    }

    /// <summary>Under hard acceleration the camera stays behind for a moment, then catches up.</summary>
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
        return Maths.Clamp01(finalCamLerpFactor);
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
