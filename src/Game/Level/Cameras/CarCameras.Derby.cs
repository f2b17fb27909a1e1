namespace Vostrane.Game;

/// <summary>
/// The chase view in a derby: it stands behind the vehicle, just high enough to see rivals over its roof, and looks far ahead, with
/// the arena's other side and the stands in the picture.
/// </summary>
public partial class CarCameras
{
    /// <summary>
    /// Whether the player fights in a derby. Reversing into others is part of the fight, so the view then also stays behind the
    /// vehicle.
    /// </summary>
    public bool overFight;

    /// <summary>The derby view's distance behind the vehicle and its height above it, as shares of the usual distance.</summary>
    const float Behind = 1.3f;
    const float Above = 0.62f;

    /// <summary>Metres before the vehicle at which the derby view is aimed, as a share of the usual distance.</summary>
    const float Before = 2.2f;

    /// <summary>Degrees by which the derby view opens.</summary>
    const float WiderOverFight = 6;

    /// <summary>
    /// The most degrees a second by which the derby view follows the vehicle's heading. No driver steers faster, but blows turn
    /// vehicles faster, and the player would lose sight of everybody.
    /// </summary>
    const float FastestTurn = 85;

    /// <summary>The share of its way to the vehicle that the derby view covers in a second, and that to the vehicle's heading.</summary>
    const float Following = 9;
    const float Turning = 5;

    /// <summary>Metres by which the derby view rises at a time until nothing wide is between it and the vehicle, and how often.</summary>
    const float Step = 1.5f;
    const int Steps = 5;

    /// <summary>Metres by which the derby view is raised because something wide would hide the vehicle.</summary>
    float overThings;

    /// <summary>Moves the derby view by one time step, or, with <c>dt</c> above one second, directly to its place.</summary>
    void StandOverFight(Quaternion bodyRotation, Vector3 bodyPosition, float dt)
    {
        float metres = preSetDistance * Math.Clamp(zoomAmount + scrDistanceMod3, 0.5f, 9);
        (distanceSetByRay, climb, haste) = (preSetDistance, 0, 0);
        thisCamera!.FieldOfView +=
            Maths.Clamp01(3 * dt) * (fov + WiderOverFight - thisCamera.FieldOfView);
        ChooseHeading(Angles.FromRotation(bodyRotation).Y, dt);
        float turn = Angles.Difference(currentYawRotationAngle, wantedYawRotationAngle);
        currentYawRotationAngle +=
            dt > 1 || lookingBack
                ? turn
                : Math.Clamp(
                    Maths.Clamp01(Turning * dt) * turn,
                    -FastestTurn * dt,
                    FastestTurn * dt
                );
        Vector3 ahead = Vector3.Transform(
            Vector3.UnitZ,
            Angles.ToRotation(0, currentYawRotationAngle, 0)
        );
        Vector3 from = bodyPosition + Vector3.UnitY;
        wantedPosition =
            bodyPosition
            - Behind * metres * ahead
            + (Above * metres + pitchMod + metres * MathF.Sin(Glance.Y * Angles.ToRadians))
                * Vector3.UnitY;
        float lacking = 0;
        for (int i = 0; i < Steps && IsHidden(lacking); i++)
            lacking += Step;
        overThings = dt > 1 ? lacking : overThings + Maths.Clamp01(4 * dt) * (lacking - overThings);
        wantedPosition.Y += overThings;
        Position =
            dt > 1
                ? wantedPosition
                : Vector3.Lerp(Position, wantedPosition, Maths.Clamp01(Following * dt));
        StayAboveGround();
        currentHeight = Position.Y;
        Object.LookAt(bodyPosition + Before * metres * ahead);
        lastRotBeforeRotate = Rotation;

        bool IsHidden(float raised)
        {
            Vector3 eye = wantedPosition + new Vector3(0, raised, 0);
            return FreeWay(from, eye) < Vector3.Distance(from, eye);
        }
    }
}
