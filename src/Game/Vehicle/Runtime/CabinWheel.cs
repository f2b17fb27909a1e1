namespace Vostrane.Game;

/// <summary>Turns the wheel in the cabin with the front wheels.</summary>
public class CabinWheel : Component
{
    /// <summary>Degrees at full lock.</summary>
    public float lockAngle = 400;
    Drivetrain? drivetrain;
    Quaternion straight;

    protected override void OnCreated()
    {
        drivetrain = GetInParents<Drivetrain>(true);
        straight = Object.LocalRotation;
    }

    protected override void OnAfterFrame()
    {
        if (drivetrain!.carController is not { } driver || !drivetrain.vehicleInfo!.visible)
            return;
        Quaternion turned =
            straight * Angles.AngleAxis(-lockAngle * driver.steering, Vector3.UnitZ);
        if (turned != Object.LocalRotation)
            Object.LocalRotation = turned;
    }
}
