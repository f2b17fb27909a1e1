/*
 * Computes tyre, rim and width sizes from the levels that older builds store, and converts the
 * results to the newer set-up arrays. Each setter keeps its level and scales the model's default
 * size by it, with Factor enlarging the step for heavy suspension types. RefreshOldWheel runs the
 * setters for the selected build, and ConvertWheelValues then writes the sizes they left in the
 * fields to that build, in inches.
 */
using System.Collections;
using SuspensionTypes = Vostrane.Game.DefaultAttachmentData.SuspensionTypes;

namespace Vostrane.Game;

/// <summary>Older builds know wheel sizes as levels above the model's own.</summary>
public sealed partial class WheelFitting
{
    public int wheelRadiusLevel { get; private set; } = 1;
    public int rimRadiusLevel { get; private set; } = 1;
    public int wheelWidthLevel { get; private set; }
    public int wheelRearRadiusLevel { get; private set; } = 1;
    public int rimRearRadiusLevel { get; private set; } = 1;
    public int wheelRearWidthLevel { get; private set; }

    // Growth with each level, as a part of the stock size; heavy axles carry more.
    public float tireMultiplier { get; private set; } = 0.04f;
    float rimMultiplier = 0.08f;
    float tireWidthMultiplier = 0.1f;
    /// <summary>
    /// Factor applies this and the next one to the level itself, so they enlarge rims and widths as
    /// well as tyres.
    /// </summary>
    float hdTireMult = 1.25f;
    float monsterTireMult = 1.5f;

    /// <summary>
    /// Returns the level weighted by the suspension type of that axle. Level 2 on an HD type gives
    /// 2.5, and so a tyre radius of 1 + 2.5 * 0.04 = 1.1 times the default. Level 0 keeps the
    /// default size.
    /// </summary>
    float Factor(int level, bool rear)
    {
        SuspensionTypes type =
            upgrader.selectedPreset is not { } build ? SuspensionTypes.None
            : rear ? build.rearSuspensionType
            : build.frontSuspensionType;
        return level
            * (
                SuspensionManager.Is(type, "Monster") ? monsterTireMult
                : SuspensionManager.Is(type, "HD") ? hdTireMult
                : 1
            );
    }

    void SetWheelRadius(int level)
    {
        wheelRadiusLevel = level;
        wheelRadius = upgrader.defaultRadius * (1 + Factor(level, false) * tireMultiplier);
    }

    void SetRearWheelRadius(int level)
    {
        wheelRearRadiusLevel = level;
        wheelRearRadius = upgrader.defaultRadius * (1 + Factor(level, true) * tireMultiplier);
    }

    /// <summary>
    /// The rim is fitted to the tyre radius of this moment; a later change of the tyre doesn't
    /// refit it.
    /// </summary>
    void SetRimRadius(int level)
    {
        rimRadiusLevel = level;
        rimRadius = FitRim(
            upgrader.defaultRimRadius * (1 + Factor(level, false) * rimMultiplier),
            wheelRadius
        );
    }

    void SetRearRimRadius(int level)
    {
        rimRearRadiusLevel = level;
        rimRearRadius = FitRim(
            upgrader.defaultRimRadius * (1 + Factor(level, true) * rimMultiplier),
            wheelRearRadius
        );
    }

    /// <summary>
    /// Keeps the rim within 90% of the tyre's radius, but at least 0.1 m, even if that exceeds the
    /// 90%. A smaller body scale raises the cap: a 0.4 m tyre allows 0.36 m at scale 1 and 0.72 m
    /// at 0.5. The clamp prevents a division by zero, and scales above 1 count as 1.
    /// </summary>
    float FitRim(float rim, float tyre) =>
        MathF.Max(
            MathF.Min(rim, 0.9f * tyre / Math.Clamp(upgrader.Object.WorldScale.Z, 0.01f, 1)),
            0.1f
        );

    void SetWheelWidth(int level)
    {
        wheelWidthLevel = level;
        SuspensionTypes type = upgrader.selectedPreset?.frontSuspensionType ?? SuspensionTypes.None;
        // Takes back part of what Factor adds, so that heavy types grow less in width than in
        // radius: an HD type gets 0.7 * 1.25 = 0.875 steps for each level.
        float less =
            SuspensionManager.Is(type, "Monster") ? 0.65f
            : SuspensionManager.Is(type, "HD") ? 0.7f
            : 1;
        wheelWidth = wheelTireWidth =
            upgrader.defaultWidth * (1 + less * Factor(level, false) * tireWidthMultiplier);
    }

    void SetRearWheelWidth(int level)
    {
        wheelRearWidthLevel = level;
        SuspensionTypes type = upgrader.selectedPreset?.rearSuspensionType ?? SuspensionTypes.None;
        // On HD types 0.8 cancels the 1.25 from Factor, which leaves the plain 10% for each level.
        float less = SuspensionManager.Is(type, "HD") ? 0.8f : 1;
        wheelRearWidth = wheelRearTireWidth =
            upgrader.defaultWidth * (1 + less * Factor(level, true) * tireWidthMultiplier);
    }

    /// <summary>Takes all levels of the build.</summary>
    public void RefreshOldWheel()
    {
        VehiclePreset build = upgrader.selectedPreset!;
        TakeLevels(build);
        (frontDually, rearDually) = (build.frontDually, build.rearDually);
    }

    /// <summary>
    /// The levels come from the given build, but Factor reads the suspension types from
    /// selectedPreset, so the same build should be selected first.
    /// </summary>
    void TakeLevels(VehiclePreset build)
    {
        // Tyres come first, because they limit the rims.
        SetWheelRadius(build.tireLevel);
        SetRimRadius(build.rimLevel);
        SetWheelWidth(build.wheelWidthLevel);
        SetRearWheelRadius(build.tireRearLevel);
        SetRearRimRadius(build.rimRearLevel);
        SetRearWheelWidth(build.wheelWidthRearLevel);
    }

    /// <summary>Converts wheel sizes to the set-ups that builds have kept since.</summary>
    void ConvertWheelValues()
    {
        VehiclePreset build = upgrader.selectedPreset!;
        build.frontWheelSetup = Values(
            wheelRadius,
            rimRadius,
            wheelWidth,
            upgrader.tirePressureMult,
            frontDually
        );
        build.rearWheelSetup = Values(
            wheelRearRadius,
            rimRearRadius,
            wheelRearWidth,
            upgrader.tirePressureRearMult,
            rearDually
        );
        // Marks the arrays above as the valid source, so it is set once both are filled.
        build.hasNewWheelValues = true;

        static float[] Values(float radius, float rim, float width, float pressure, bool twins)
        {
            float[] v = new float[14];
            // Diameters are rounded to half an inch: a radius of 0.4 m becomes 31.5 inches. Sizes
            // read back can therefore differ slightly from the fields.
            v[0] = WheelConversion.GetTotalDiamInchClamped(radius * 1000);
            v[1] = WheelConversion.GetTotalDiamInchClamped(rim * 1000);
            // Older builds have one width for both wheel and tyre, so both entries get it.
            v[2] = v[5] = WheelConversion.MmToInchClamped(width * 1000);
            v[3] = pressure * 45;
            v[4] = twins ? 1 : 0;
            return v;
        }
    }
}
