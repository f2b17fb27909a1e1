namespace Vostrane.Game;

public partial class CarUpgrader
{
    /// <summary>
    /// The vehicle's upgrade levels: a player's come from the vehicle's saved parts and tuning, a rival's are set for the
    /// race.
    /// </summary>
    UpgradeLevels Levels =>
        aiCar ? new(aiEngineUpgradeLevel, aiSuspensionUpgradeLevel, aiWheelUpgradeLevel, winchLevel)
        : selectedPreset is { } build ? UpgradeLevels.Of(build)
        : default;

    // Upgrade levels: engine 0 to 7, suspension 0 to 5, wheels and winch 0 to 10.
    public float EngUpgradeLevel => Levels.Engine;
    public int SuspUpgradeLevel => Levels.Suspension;
    public int WhlUpgradeLevel => Levels.Wheels;
    public int winchLevel => selectedPreset is { } build ? UpgradeLevels.Of(build).Winch : 0;

    /// <summary>The vehicle's current technical values, including set-ups that are only being tried out.</summary>
    public VehicleSpec Spec { get; private set; } = null!;

    VehicleSpec SpecWith(UpgradeLevels levels) =>
        VehicleSpec.From(
            Stock,
            levels,
            aiCar ? null : selectedPreset,
            new(
                SuspensionFitting.myFrontSuspension,
                SuspensionFitting.frontSuspensionValues,
                WheelFitting.Front,
                selectedPreset?.installedFrontBeadlock > 0
            ),
            new(
                SuspensionFitting.myRearSuspension,
                SuspensionFitting.rearSuspensionValues,
                WheelFitting.Rear,
                selectedPreset?.installedRearBeadlock > 0
            )
        );

    /// <summary>
    /// Fills in the spring and wheel values of a saved vehicle that stores only its upgrade levels and slider positions. The
    /// saved vehicle must be of the same model as this one.
    /// </summary>
    internal void GiveValues(VehiclePreset build) =>
        SliderBuild.GiveValues(
            build,
            Stock,
            aiCar ? Levels : UpgradeLevels.Of(build),
            suspensionManager == null
                ? default
                : (
                    suspensionManager!.liftOffsets[(int)build.frontSuspensionType],
                    suspensionManager.liftOffsets[(int)build.rearSuspensionType]
                ),
            aiCar
        );

    /// <summary>Works out the vehicle's technical values again, and passes them to its axles, wheels and winches.</summary>
    internal void FitAxles()
    {
        Spec = SpecWith(Levels);
        cAxles!.frontAxle.Fit(Spec.Front);
        cAxles.rearAxle.Fit(Spec.Rear);
        foreach (Axle axle in cAxles.otherAxles)
            axle.Fit(Spec.Middle);
        foreach (Wheel wheel in Wheels)
            wheel.Fit(wheel.isRear() ? Spec.RearWheel : Spec.FrontWheel);
        foreach (Winch winch in Object.GetAllInChildren<Winch>(true))
            winch.Fit(Spec.Winch);
    }

    /// <summary>
    /// Returns the stat bars and one key figure that the vehicle would have with another level of an upgrade; nothing is
    /// fitted. The upgrade's number decides which figure: 0 the engine's power in hp, 1 the longest suspension travel in cm,
    /// 2 the largest tyre in inches, 3 the winch's pull in tonnes.
    /// </summary>
    public (VehicleStats Stats, float Figure) With(int upgrade, int level)
    {
        UpgradeLevels levels = LevelsWith(upgrade, level);
        float figure = upgrade switch
        {
            0 => SpecWith(levels).Engine.maxPower,
            1 => 100 * SuspensionFitting.LongestTravel(level),
            2 => MathF.Min(WheelFitting.LargestTyre(level), WheelFitting.suspTireSizeLimit),
            _ => level == 0 ? 0 : SpecWith(levels).Winch.Pull / 9810,
        };
        return (StatsWith(levels), figure);
    }

    UpgradeLevels LevelsWith(int upgrade, int level) =>
        upgrade switch
        {
            0 => Levels with { Engine = level },
            1 => Levels with { Suspension = level },
            2 => Levels with { Wheels = level },
            _ => Levels with { Winch = level },
        };
}
