namespace Vostrane.Game;

public partial class CarUpgrader
{
    /// <summary>Levels of the build that is applied.</summary>
    UpgradeLevels Levels => new(EngUpgradeLevel, SuspUpgradeLevel, WhlUpgradeLevel, winchLevel);

    /// <summary>Engine, gearbox and winch as the build has them.</summary>
    public VehicleSpec Spec => SpecWith(Levels);

    VehicleSpec SpecWith(UpgradeLevels levels) =>
        VehicleSpec.From(
            Stock,
            levels,
            aiCar ? null : selectedPreset,
            finalDriveWheelSizeMult * finalDriveMult
        );

    /// <summary>
    /// Previews the vehicle with another level of an upgrade, without fitting it. The figure is the engine's power (0,
    /// in hp), the longest suspension travel (1, in cm), the largest tyre (2, in inches) or the winch's pull (3, in
    /// tonnes).
    /// </summary>
    public (VehicleStats Stats, float Figure) With(int upgrade, int level)
    {
        UpgradeLevels levels = upgrade switch
        {
            0 => Levels with { Engine = level },
            1 => Levels with { Suspension = level },
            2 => Levels with { Wheels = level },
            _ => Levels with { Winch = level },
        };
        float figure = upgrade switch
        {
            0 => SpecWith(levels).Engine.maxPower,
            1 => 100 * SuspensionFitting.LongestTravel(level),
            2 => MathF.Min(WheelFitting.LargestTyre(level), WheelFitting.suspTireSizeLimit),
            _ => level == 0 ? 0 : SpecWith(levels).Winch.Pull / 9810,
        };
        return (StatsWith(levels), figure);
    }
}
