namespace Vostrane.Game;

/// <summary>Turns the wheel in the cabin with the front wheels.</summary>
public class CabinWheel : Component
{
    /// <summary>Degrees at full lock.</summary>
    float lockAngle = 400;
    Drivetrain? drivetrain;
    Quaternion straight;

    /// <summary>Degrees that the steering wheel is turned to the left.</summary>
    public float Turned =>
        drivetrain!.carController is { } driver ? -lockAngle * driver.steering : 0;

    /// <summary>Rotation in the world that the steering wheel would have if it were not turned.</summary>
    public Quaternion Straight => Object.Parent!.Rotation * straight;

    protected override void OnCreated()
    {
        drivetrain = GetInParents<Drivetrain>(true);
        straight = Object.LocalRotation;
    }

    protected override void OnAfterFrame()
    {
        if (!drivetrain!.vehicleInfo!.visible)
            return;
        Quaternion turned = straight * Angles.AngleAxis(Turned, Vector3.UnitZ);
        if (turned != Object.LocalRotation)
            Object.LocalRotation = turned;
    }
}
