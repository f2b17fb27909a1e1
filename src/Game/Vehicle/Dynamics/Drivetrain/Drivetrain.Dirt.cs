namespace Vostrane.Game;

/// <summary>
/// Two separate tasks: works out how dirty the vehicle's body gets, and presses a vehicle on a slope to the ground while it
/// climbs, so that its tyres grip better.
/// </summary>
public partial class Drivetrain
{
    const int StepsBetweenDirt = 100;

    /// <summary>
    /// Least rate at which a vehicle gets dirty in deep mud, however dirty it is already: it comes out brown.
    /// </summary>
    const float InDeepMud = 8;

    /// <summary>The same for mud that is no pool, such as a bog or a rut.</summary>
    const float InMud = 4;

    /// <summary>
    /// True while a driven wheel is in mud that slows the vehicle, or while an amphibious vehicle floats. Mud doesn't count
    /// for vehicles with an engine above level 2.
    /// </summary>
    public bool mudding { get; private set; }
    int dirtCounter;

    /// <summary>
    /// Fraction of the vehicle that must be under water for it to be washed where the ground is mud. In shallower water the
    /// wheels throw the mud up, as in a bog's puddles and in ruts that have filled.
    /// </summary>
    const float Churned = 0.4f;

    /// <summary>Washes the body (0) or covers it with mud (100).</summary>
    public void SetDirt(float amount) => dirtAmount = amount;

    void UpdateDirtAndDownforce()
    {
        CalcDirtUpdate();
        CalcDownforceCheats();
    }

    void CalcDirtUpdate()
    {
        if (vehicleInfo!.vehiclePreset is not { } build)
            return;
        mudding = Mudding() || floating;
        if (++dirtCounter <= StepsBetweenDirt)
            return;
        if (vehicleInfo.aiCar)
            Gearbox.SetRange(mudding && velo < 2);
        bool inMud = AnyPowered(static wheel => wheel.mudding);
        bool washes = cleaning && !(inMud && submersion < Churned);
        // The dirtier a vehicle is, the less sticks to it.
        float rate = build.dirtiness switch
        {
            < 0.1f => 10,
            < 0.2f => 5,
            < 0.3f => 2.5f,
            < 0.5f => 1,
            < 0.7f => 0.5f,
            _ => 0.3f,
        };
        if (GetInDeepMud())
            rate = MathF.Max(rate, InDeepMud);
        else if (inMud)
            rate = MathF.Max(rate, InMud);
        if (washes)
            rate = -20 * submersion;
        if (megaMud)
            rate += 7 * submersion;
        // A protective coating slows new dirt down, but not washing.
        float coating =
            washes ? 1
            : build.HydroCoatKmsLeft > 0.01f ? 0
            : build.WaxKmsLeft > 0.01f ? 0.1f
            : 1;
        float way = float.IsFinite(Differentials.wheelTireVelo)
            ? coating * MathF.Abs(Differentials.wheelTireVelo) * dirtCounter
            : 0;
        vehicleInfo.Dirt.Wet(
            submersion > 0 && (washes || megaMud) ? 1
                : inMud ? 0.6f
                : 0,
            dirtCounter * Clock.FixedStep
        );
        if (washes)
            vehicleInfo.Dirt.RemoveDust();
        else if (AnyPowered(static wheel => wheel.Ground.Give > 0))
            vehicleInfo.Dirt.AddDust(MathF.Abs(way) * Clock.FixedStep);
        dirtCounter = 0;
        if (washes || megaMud)
            dirtAmount += way * rate * 0.0008f;
        else
            dirtAmount +=
                way
                * (
                    (build.dirtiness < 0.15f ? 1 : rate) * 0.00001f
                    + (AnyPowered(static wheel => wheel.isDirty) ? rate * 0.0001f : 0)
                    + (inMud ? rate * 0.0008f : 0)
                );
        // Limit the dirt to 100: more wouldn't be visible, but would take longer to wash off.
        dirtAmount = Math.Clamp(dirtAmount, 0, 100);
        vehicleInfo.Dirt.SetDirty(dirtAmount);
    }

    bool Mudding() =>
        LevelList.Current.MudHolds
        && carUpgrader is not { EngUpgradeLevel: > 2 }
        && carController is not { tankSteer: true }
        && AnyPowered(static wheel => wheel.mudding);

    bool AnyPowered(Func<Wheel, bool> state)
    {
        foreach (Wheel wheel in Differentials.poweredWheels)
            if (state(wheel))
                return true;
        return false;
    }

    void CalcDownforceCheats()
    {
        float lean = Vector3.Dot(body!.Object.Up, Vector3.UnitY);
        float u = lean < 0 ? 1 : 1 - MathF.Min(lean, 1);
        if (u > 0.9f)
            u *= Maths.Clamp01((1 - u) * 10);
        if (u < 0.0001f || vehicleInfo!.animated || carUpgrader == null)
            return;
        float force = onGroundFraction * u * body.Velocity.Y * body.Mass * 0.35f;
        if (vehicleInfo.vehiclePreset?.modelId is not (18 or 24))
            force *=
                carUpgrader!.EngUpgradeLevel
                / (carUpgrader.SuspUpgradeLevel + carUpgrader.WhlUpgradeLevel / 2 + 35)
                / 30;
        body.AddForce(-force * body.Object.Up);
    }
}
