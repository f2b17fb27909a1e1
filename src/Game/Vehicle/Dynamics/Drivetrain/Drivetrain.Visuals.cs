namespace Vostrane.Game;

/// <summary>Turns a vehicle that is displayed in the menu to its chosen heading.</summary>
public partial class Drivetrain
{
    /// <summary>Heading in degrees of a vehicle that is displayed in the menu.</summary>
    public float menuYAngle;

    /// <summary>Whether the vehicle is displayed in the shop, where other code turns it.</summary>
    public bool storeCar;

    protected override void OnAfterFrame()
    {
        if (!isMenu)
            return;
        Vector3 pose = Object.LocalEulerAngles;
        // Turn the displayed vehicle only if its heading has changed, because a resting body needs no calculation.
        bool turned = MathF.Abs(Angles.Difference(pose.Y, menuYAngle)) > 0.05f;
        if (turned && !storeCar && carController is not { isDummy: true } && menuYAngle != 0)
            Object.LocalEulerAngles = pose with { Y = menuYAngle };
    }
}
