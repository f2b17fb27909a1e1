namespace Vostrane.Game;

/// <summary>Turning parts of the engine: the fans and the throttle's linkage.</summary>
public partial class Drivetrain
{
    /// <summary>Heading of a vehicle on show.</summary>
    public float menuYAngle;

    /// <summary>Shop vehicle, which is turned by others.</summary>
    public bool storeCar;

    protected override void OnAfterFrame()
    {
        if (!isMenu)
            return;
        Vector3 pose = Object.LocalEulerAngles;
        // Moves the vehicle on show only if its pose has changed, as a resting body costs nothing.
        bool turned = MathF.Abs(Angles.Difference(pose.Y, menuYAngle)) > 0.05f;
        if (turned && !storeCar && carController is not { isDummy: true } && menuYAngle != 0)
            Object.LocalEulerAngles = pose with { Y = menuYAngle };
    }
}
