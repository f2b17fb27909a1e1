namespace Vostrane.Game;

/// <summary>Tells which wheels touch the ground; the answers are calculated once per physics step.</summary>
public partial class Drivetrain
{
    /// <summary>Fraction of the vehicle's wheels that touch the ground, 0 to 1.</summary>
    public float onGroundFraction { get; private set; } = 1;
    bool setAnyOnGround;
    bool anyOnGround;
    bool setAllOnGround;
    bool allOnGround;
    bool allOnRigidbody;
    RigidBody? contactBody;

    /// <summary>Blocks or releases all wheels, so that nobody can drive off before a mission's "GO!".</summary>
    public void StopWheels(bool state)
    {
        foreach (Wheel wheel in axles!.allWheels)
            wheel.isSuspended = state;
    }

    public bool AnyOnGround()
    {
        if (setAnyOnGround)
            return anyOnGround;
        setAnyOnGround = true;
        anyOnGround = false;
        foreach (Wheel wheel in Differentials.poweredWheels)
            anyOnGround |= wheel.newContavo.isGrounded;
        return anyOnGround;
    }

    /// <summary>
    /// Whether all driven wheels touch the ground or something else that they can stand on. Also notes whether that is a
    /// movable body, such as another vehicle.
    /// </summary>
    public bool AllOnGround()
    {
        if (setAllOnGround)
            return allOnGround;
        setAllOnGround = true;
        allOnGround = allOnRigidbody = true;
        contactBody = null;
        foreach (Wheel wheel in Differentials.poweredWheels)
        {
            if (!wheel.newContavo.isGrounded)
                return allOnGround = allOnRigidbody = false;
            if (wheel.newContavo.hitRigidbody is { } below && below != null)
                contactBody = below;
            else
                allOnRigidbody = false;
        }
        return true;
    }

    float OnGroundFraction()
    {
        int count = axles!.allWheels.Length;
        if (isMenu || count == 0)
            return 1;
        int grounded = 0;
        foreach (Wheel wheel in axles.allWheels)
            if (wheel.newContavo.isGrounded)
                grounded++;
        return (float)grounded / count;
    }

    public bool GetInDeepMud()
    {
        foreach (Wheel wheel in axles!.allWheels)
            if (wheel.waterDetector is { inDeepMud: true })
                return true;
        return false;
    }

    public int BrokenWheels()
    {
        int broken = 0;
        foreach (Wheel wheel in axles!.allWheels)
            if (wheel.Health.isBroken)
                broken++;
        return broken;
    }

    public float GetFractionOfBrokenWheels() =>
        axles!.allWheels.Length == 0 ? 0 : (float)BrokenWheels() / axles.allWheels.Length;

    public void BreakWheel()
    {
        UnBreakWheels();
        Gearbox.Engage(1);
    }

    public void UnBreakWheels()
    {
        foreach (Wheel wheel in axles!.allWheels)
            wheel.Spin(0);
        Differentials.TurnAt(0, Differentials.rwdOn);
    }
}
