namespace Vostrane.Game;

public partial class CarUpgrader
{
    /// <summary>
    /// What the vehicle would be with another level of an upgrade; it stays what it is. The figure is the engine's power
    /// (0, in hp), the longest suspension travel (1, in cm), the largest tyre (2, in inches) or the winch's pull (3, in
    /// tonnes).
    /// </summary>
    public (VehicleStats Stats, float Figure) With(int upgrade, int level)
    {
        (float engine, int suspension, int wheels) = (
            EngUpgradeLevel,
            SuspUpgradeLevel,
            WhlUpgradeLevel
        );
        VehicleStats own = upgradedStats;
        upgradedStats = new VehicleStats(own);
        try
        {
            float figure;
            switch (upgrade)
            {
                case 0:
                    EngUpgradeLevel = level;
                    figure = PowerNow();
                    break;
                case 1:
                    SuspUpgradeLevel = level;
                    SuspensionFitting.CalcSuspensionLowHighLimits();
                    figure = 100 * SuspensionFitting.highSuspensionSetupLimits[(int)Travel];
                    break;
                case 2:
                    WhlUpgradeLevel = level;
                    WheelFitting.CalcWheelLowHighLimits();
                    figure = MathF.Min(
                        WheelFitting.highWheelSetupLimits[WheelSetupSliders.WheelRadius],
                        WheelFitting.suspTireSizeLimit
                    );
                    break;
                default:
                    // Newtons to what a truck weighs.
                    figure = level == 0 ? 0 : (7500 * level + 10000) / 9810f;
                    break;
            }
            RefreshStatsOnly();
            return (upgradedStats, figure);
        }
        finally
        {
            (EngUpgradeLevel, SuspUpgradeLevel, WhlUpgradeLevel) = (engine, suspension, wheels);
            upgradedStats = own;
            PowerNow();
            SuspensionFitting.CalcSuspensionLowHighLimits();
            WheelFitting.CalcWheelLowHighLimits();
        }
    }

    const DefaultAttachmentData.SuspensionSetupCategories Travel = DefaultAttachmentData
        .SuspensionSetupCategories
        .SpringLength;

    float PowerNow()
    {
        float detune = 1 - 0.1f * (selectedPreset?.auxValues[AuxIndex.EngineDetune] ?? 0);
        EngineFitting.SetEngineProperties(
            EngineFitting.CalculateUpgradeLevel(EngUpgradeLevel),
            detune
        );
        return EngineFitting.EngUpgradeMult * defaultMaxPower;
    }
}
