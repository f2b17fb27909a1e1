namespace Vostrane.Game;

/// <summary>The views from fixed positions on the vehicle, and the roadside view, which waits for the vehicle to pass.</summary>
public partial class CarCameras
{
    Quaternion rotation;

    /// <summary>Game time in seconds when the roadside camera last moved to a new position.</summary>
    double lastCameraChangeTime;

    /// <summary>Most degrees by which the winch's view looks up or down.</summary>
    const float MostWinchPitch = 12;

    /// <summary>
    /// Looks along a direction, but hardly up or down: from a ditch, the player must see the trees and rocks around it.
    /// </summary>
    static Quaternion NearlyLevel(Vector3 way) =>
        Angles.ToRotation(
            Math.Clamp(-MathF.Asin(way.Y) / Angles.ToRadians, -MostWinchPitch, MostWinchPitch),
            MathF.Atan2(way.X, way.Z) / Angles.ToRadians,
            0
        );

    void StandOnVehicle(float dt)
    {
        if (carDynamics == null)
        {
            Get<CarCamerasController>()?.SetCamera(0);
            return;
        }
        needRecalcCinemaCam = true;
        Vector3 place = target!.Position + aside * mtarget!.Right;
        Vector3 angles = target.EulerAngles;
        rotation = Angles.ToRotation(
            angles.X + pitchAngle + Glance.Y,
            angles.Y + yawAngle + Glance.X + (lookingBack ? 180 : 0),
            angles.Z
        );
        if (ind is 10 or 11)
        {
            rotation = NearlyLevel(target.Forward);
            place += 0.3f * target.Forward;
        }
        thisCamera!.FieldOfView +=
            Maths.Clamp01(8 * dt)
            * (fov + MathF.Abs(carDynamics!.velcam / 6) - thisCamera.FieldOfView);
        Vector3 ahead = Vector3.Transform(Vector3.UnitZ, rotation);
        Vector3 stand = place + new Vector3(0, height, 0) - ahead * distance;
        float lift = 0;
        if (driverView)
            Relax();
        else
        {
            if (
                Physics.SphereCast(
                    place + new Vector3(0, 2, 0),
                    0.5f,
                    -Vector3.UnitY,
                    2,
                    lengthRayMask,
                    out Hit below,
                    targetBody
                )
            )
                lift = 2 - below.Distance;
            Vector3 way = stand - place;
            if (
                way.LengthSquared() > 1e-6f
                && Physics.SphereCast(
                    place,
                    0.5f,
                    Maths.Normal(way),
                    way.Length(),
                    lengthRayMask,
                    out Hit behind,
                    targetBody
                )
            )
            {
                distanceSetByRay =
                    prevDistanceSetByRay + 0.1f * (behind.Distance - prevDistanceSetByRay);
            }
            else
                Relax();
        }
        if (ind is not (1 or 2 or 3))
            stand.Y += 0.75f * lift;
        Object.SetPose(stand, rotation);
    }

    void Relax()
    {
        distanceSetByRay += 0.02f * (preSetDistance - distanceSetByRay);
    }

    void WatchFromRoadside(float dt)
    {
        float maxDistance = Quality.Current is { } quality ? quality.maxCarDistance : 150;
        Vector3 velocity = targetBody == null ? Vector3.Zero : targetBody!.Velocity;
        float speed = Math.Clamp(velocity.Length() * 3.6f / 100, 0.13f, 1);
        float away = Vector3.Distance(Position, target!.Position);
        Vector3 lead = velocity * 0.25f;
        if (lead.Length() > 20)
            lead = Maths.Normal(lead) * 20;
        Vector3 look =
            target.Position + lead + new Vector3(0, 0.75f * Maths.Clamp01(1 - away / 30), 0);
        float near = 1 - MathF.Min(away / 100, 1);
        float wantedFov = 3 + 47 * near * near;
        if (
            Clock.Time - lastCameraChangeTime > 2
            && (
                away < 3
                || away > Math.Clamp(180 * speed, 3, maxDistance - 10)
                || needRecalcCinemaCam
                || lookingBack
                || !Sees(Position)
            )
        )
        {
            Position = DetermineCinemaCameraPos(maxDistance, speed);
            needRecalcCinemaCam = false;
            Object.LookAt(look);
            thisCamera!.FieldOfView = wantedFov;
            return;
        }
        thisCamera!.FieldOfView +=
            Maths.Clamp01(8 * dt * speed) * (wantedFov - thisCamera.FieldOfView);
        Quaternion towards = Angles.LookRotation(look - Position, Vector3.UnitY);
        Rotation = Quaternion.Slerp(
            Rotation,
            towards,
            Maths.Clamp01(8 * dt * MathF.Max(speed, 0.5f))
        );
        float size =
            (1 - Maths.Clamp01((away - 3) / 25))
            * (
                (targetDrivetrain == null ? 0 : targetDrivetrain!.Differentials.slipRatio)
                + (
                    carDynamics == null
                        ? 0
                        : MathF.Min(carDynamics!.smoothAcceleration.Length(), 1)
                            + carDynamics.velo / 20
                )
            );
        Vector3 push =
            Right * Chance.Effects.Range(-2f, 2f) + Object.Up * Chance.Effects.Range(-0.3f, 0.3f);
        lastShakeOffset = shakeOffset;
        shakeOffset = Vector3.Lerp(
            lastShakeOffset,
            0.2f * shakerMult * size * push,
            Maths.Clamp01(dt)
        );
        if (!Maths.IsFinite(shakeOffset))
            lastShakeOffset = shakeOffset = Vector3.Zero;
        Object.LocalPosition += shakeOffset;
    }

    /// <summary>
    /// Whether the vehicle is visible from a position, without terrain, buildings or trees in between. later is the number of
    /// seconds to look ahead.
    /// </summary>
    bool Sees(Vector3 place, float later = 0)
    {
        Vector3 middle = target!.Position + new Vector3(0, 1, 0);
        if (later > 0 && targetBody != null)
        {
            middle += later * targetBody!.Velocity;
            if (level != null)
                middle.Y = level!.File.HeightAt(middle.X, middle.Z) + 1;
        }
        Vector3 way = middle - place;
        return (level == null || !level!.IsHidden(middle, place))
            && !Physics.RayCast(
                place,
                Maths.Normal(way),
                way.Length(),
                lengthRayMask,
                out _,
                targetBody
            );
    }

    /// <summary>
    /// Picks a camera position ahead from which the vehicle stays in view longest. Each try is nearer, where fewer trees are
    /// in between.
    /// </summary>
    Vector3 DetermineCinemaCameraPos(float maxDist, float speedFactor)
    {
        const int tries = 16;
        // Number of moments, 0.4 seconds apart, at which the vehicle must be visible from a position. If it is at all of
        // them, it stays in view for two seconds.
        const int looks = 6;
        const float between = 0.4f;
        Vector3 best = default;
        int longest = 0;
        for (int i = 0; i < tries && longest < looks; i++)
        {
            Vector3 spot = TrySpot(maxDist, speedFactor * (1 - i / (float)tries));
            int seen = 0;
            while (seen < looks && Sees(spot, seen * between))
                seen++;
            if (seen > longest)
                (best, longest) = (spot, seen);
        }
        if (longest > looks / 2)
            return best;
        // Fallback among dense trees: a position behind the vehicle, where its own path is clear.
        Vector3 behind = target!.Position - 5.5f * target.Forward;
        float ground = level == null ? behind.Y : level!.File.HeightAt(behind.X, behind.Z);
        return behind with { Y = MathF.Max(behind.Y, ground) + 3 };
    }

    /// <summary>Returns a random spot ahead of the vehicle and to one side, up to 5 m above the ground.</summary>
    Vector3 TrySpot(float maxDist, float speedFactor)
    {
        Vector3 way = Maths.Normal(targetBody == null ? Vector3.Zero : targetBody!.Velocity);
        float ahead = Math.Clamp(100 * speedFactor, 3, MathF.Max(3, maxDist - 15));
        Vector3 side = target!.Right * (Chance.Effects.Value > 0.5f ? -1 : 1);
        Vector3 spot = target.Position + way * ahead + side * ((1 - speedFactor) * 7 + 5);
        lastCameraChangeTime = Clock.Time;
        float lift = Chance.Effects.Range(0.75f, 5f);
        if (
            Physics.SphereCast(
                spot + new Vector3(0, 50, 0),
                0.5f,
                -Vector3.UnitY,
                100,
                lengthRayMask,
                out Hit hit,
                targetBody
            )
        )
            spot = hit.Point;
        return spot + new Vector3(0, lift, 0);
    }
}
