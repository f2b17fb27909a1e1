namespace Vostrane.Game;

/// <summary>Turns the steering wheel in the cabin along with the front wheels.</summary>
public class CabinWheel : Component
{
    /// <summary>Angle in degrees by which the steering wheel is turned at full steering.</summary>
    float lockAngle = 400;
    Drivetrain? drivetrain;
    Quaternion straight;

    /// <summary>Angle in degrees by which the steering wheel is turned to the left.</summary>
    public float Turned =>
        drivetrain!.carController is { } driver ? -lockAngle * driver.steering : 0;

    /// <summary>World rotation of the steering wheel when it is not turned.</summary>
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
