namespace Vostrane.Game;

/// <summary>Base for handling aids that act above a certain speed, depending on how much the wheels slide sideways.</summary>
public abstract class Modifier : Component
{
    public bool arcaderEnabled { get; private set; }

    /// <summary>Speed in km/h above which the aid acts.</summary>
    public float minVelocity { get; private set; } = 35;
    public float overallStrength { get; private set; } = 0.5f;
    public float COGHelperStrength { get; private set; } = 1;
    public float torqueHelperStrength { get; private set; } = 1;
    public float gripHelperStrength { get; private set; } = 1;
    CarDynamics carDynamics = null!;
    public Axles axles = null!;
    public float COGYShift;
    float torque;
    public float gripSlip;
    public float gripVelo;
    public RigidBody body = null!;
    float lateralSlip;
    float absLateralSlip;
    public float veloKmh { get; private set; }
    VehicleInfo? vehicleInfo;

    /// <summary>Switches the aid on or off.</summary>
    public void Switch(bool on) => arcaderEnabled = on;

    /// <summary>Sets how strongly the aid acts, from 0 to 1.</summary>
    public void Weigh(float strength) => overallStrength = strength;

    /// <summary>Switches the aid on for a computer-driven rival. It then acts from 5 km/h on, earlier than for the player.</summary>
    public void SetUpRival(float strength)
    {
        arcaderEnabled = true;
        (minVelocity, overallStrength) = (5, strength);
        (COGHelperStrength, torqueHelperStrength, gripHelperStrength) = (0.4f, 0.2f, 1);
    }

    /// <summary>
    /// Reads this driving aid's lowest speed and its strengths from the vehicle's set-up file. Values that the file lacks
    /// stay as they are.
    /// </summary>
    internal void Read(SetupText text)
    {
        minVelocity = text.Number("arcader", "minVelocity", minVelocity);
        overallStrength = text.Number("arcader", "overallStrength", overallStrength);
        COGHelperStrength = text.Number("arcader", "COGHelperStrength", COGHelperStrength);
        torqueHelperStrength = text.Number("arcader", "torqueHelperStrength", torqueHelperStrength);
        gripHelperStrength = text.Number("arcader", "gripHelperStrength", gripHelperStrength);
    }

    protected abstract void COGHelper(ref float COGYShift, float absLateralSlip, float strength);

    protected abstract void TorqueHelper(
        ref float torque,
        float absLateralSlip,
        float lateralSlip,
        float strength
    );

    protected abstract void GripHelper(
        ref float gripSlip,
        ref float gripVelo,
        float absLateralSlip,
        float strength
    );

    public abstract void ResetParameters();

    protected override void OnCreated()
    {
        body = Get<RigidBody>()!;
        carDynamics = Get<CarDynamics>()!;
        axles = Get<Axles>()!;
    }

    protected override void OnFirstFrame()
    {
        overallStrength = MathF.Max(0, overallStrength);
        COGHelperStrength = MathF.Max(0, COGHelperStrength);
        torqueHelperStrength = MathF.Max(0, torqueHelperStrength);
        gripHelperStrength = MathF.Max(0, gripHelperStrength);
    }

    protected override void OnDisabled() => ResetParameters();

    protected override void OnPhysicsStep()
    {
        vehicleInfo = vehicleInfo.Living() ?? Get<VehicleInfo>();
        if (vehicleInfo == null || vehicleInfo!.aiCar)
            return;
        overallStrength = Maths.Clamp01(overallStrength);
        veloKmh = MathF.Abs(carDynamics.velo * 3.6f);
        if (!arcaderEnabled || veloKmh <= minVelocity || vehicleInfo.winchedOrWinching)
        {
            ResetParameters();
            return;
        }
        lateralSlip = MaxLateralSlip();
        absLateralSlip = MathF.Abs(lateralSlip);
        COGHelper(ref COGYShift, absLateralSlip, overallStrength);
        TorqueHelper(ref torque, absLateralSlip, lateralSlip, overallStrength);
        GripHelper(ref gripSlip, ref gripVelo, absLateralSlip, overallStrength);
    }

    /// <summary>Degrees between nose and course that a hard bend brings without a slide.</summary>
    const float Harmless = 12;

    /// <summary>
    /// Returns how far the vehicle's nose points away from its course, with its sign; from 1 on the vehicle slides. In the air
    /// it is 0.
    /// </summary>
    float MaxLateralSlip()
    {
        if (!carDynamics.AnyWheelOnGround())
            return 0;
        Vector3 way = body.Velocity;
        float aside = Vector3.Dot(way, Object.Right);
        float ahead = Vector3.Dot(way, Object.Forward);
        return -Angles.ToDegrees * MathF.Atan(aside / ahead) / Harmless;
    }
}
