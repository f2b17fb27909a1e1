namespace Vostrane.Game;

/// <summary>Handling help for the player: more side grip with speed, and a correction against spins.</summary>
public class Arcader : Modifier
{
    /// <summary>The limit on the body's rotation speed never falls below this value, in radians per second.</summary>
    const float SlowestLimit = 3;

    protected override void OnEnabled() => Switch(SettingsDataManager.arcaderOn.Value);

    protected override void COGHelper(ref float COGYShift, float absLateralSlip, float strength) =>
        COGYShift = 0;

    protected override void TorqueHelper(
        ref float torque,
        float absLateralSlip,
        float lateralSlip,
        float strength
    )
    {
        torque =
            (absLateralSlip - 1)
            * (lateralSlip >= 0 ? 1 : -1)
            * 10000
            * strength
            * torqueHelperStrength;
        if (absLateralSlip > 1)
            body.AddLocalTorque(new Vector3(0, -torque, 0));
        float limit = 120 / veloKmh;
        body.MaxAngularVelocity =
            limit >= SlowestLimit
                ? MathF.Min(limit, BodyLimits.GetMaxAngVelo(body.Mass))
                : SlowestLimit;
    }

    protected override void GripHelper(
        ref float gripSlip,
        ref float gripVelo,
        float absLateralSlip,
        float strength
    )
    {
        gripSlip = gripVelo = 0;
        float upright = Maths.Clamp01(Object.Up.Y);
        foreach (Wheel wheel in axles.allWheels)
        {
            // The strength is reduced again for each wheel while the vehicle leans, so the last wheels get little extra grip.
            // Full extra grip on all wheels would tip the vehicle over.
            strength *= upright;
            gripSlip = Maths.Clamp01(absLateralSlip) * strength;
            wheel.Grip.gripVelo = gripVelo =
                gripHelperStrength * strength * (veloKmh - minVelocity) * 0.0045f;
        }
    }

    public override void ResetParameters()
    {
        COGHelper(ref COGYShift, 0, 0);
        if (axles != null)
            GripHelper(ref gripSlip, ref gripVelo, 0, 0);
    }
}
