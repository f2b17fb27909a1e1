namespace Vostrane.Game;

/// <summary>Turns what the engine drives, the fans and the throttle's linkage.</summary>
public partial class Drivetrain
{
    /// <summary>Things that turn with the engine.</summary>
    GameObject[] rotateables = [];
    GameObject[] fansRotateables = [];
    GameObject[] blowerThrottle = [];

    /// <summary>Degrees a frame.</summary>
    float fanAngularVeloDeg;

    /// <summary>Heading of a vehicle on show.</summary>
    public float menuYAngle;

    /// <summary>A vehicle in the shop is turned by others.</summary>
    public bool storeCar;
    public FuelTank[] fuelTanks = [];

    protected override void OnAfterFrame()
    {
        if (isMenu)
        {
            Vector3 pose = Object.LocalEulerAngles;
            // A body that rests is better left alone.
            bool turned = MathF.Abs(Angles.Difference(pose.Y, menuYAngle)) > 0.05f;
            if (turned && !storeCar && carController is not { isDummy: true } && menuYAngle != 0)
                Object.LocalEulerAngles = pose with { Y = menuYAngle };
            return;
        }
        foreach (GameObject part in rotateables)
            part.Rotate(Vector3.UnitZ, Clock.Delta * rpm * 6);
        if (fanOn)
            fanAngularVeloDeg += fanAngularVeloDeg < 28 ? 0.75f : 0;
        else
            fanAngularVeloDeg = fanAngularVeloDeg - 0.2f < 0.1f ? 0 : fanAngularVeloDeg - 0.2f;
        if (fanAngularVeloDeg > 0)
            foreach (GameObject fan in fansRotateables)
                fan.Rotate(Vector3.UnitZ, fanAngularVeloDeg);
        foreach (GameObject linkage in blowerThrottle)
            linkage.LocalEulerAngles = new Vector3(86 * throttle, 0, 0);
    }

    /// <summary>Clears fuel when all tanks are dry.</summary>
    void CheckTanks()
    {
        if (fuelTanks.Length > 0)
            fuel = Array.Exists(fuelTanks, static t => t != null && t.currentFuel > 0);
    }
}
