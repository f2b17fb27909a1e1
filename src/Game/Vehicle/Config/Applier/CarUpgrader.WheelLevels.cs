/*
 * Turns the wheel levels of older builds into sizes in metres, and these into the set-up arrays
 * that ApplyWheelScales works from. PrepareWheelValues runs RefreshOldWheel and then
 * ConvertWheelValues for a build without new values; the conversion marks the build, so it isn't
 * repeated. The setters write the same size fields that ApplyWheelScales fills later. A rim is
 * bounded by its tyre, so the radius of an axle has to be set before its rim. ResetWheels and
 * RefreshWheelsForSuspension go back to the owned build's levels and rebuild the models.
 */
using System.Collections;
using SuspensionTypes = Vostrane.Game.DefaultAttachmentData.SuspensionTypes;

namespace Vostrane.Game;

/// <summary>Older builds know wheel sizes as levels above the model's own.</summary>
public partial class CarUpgrader
{
    public int wheelRadiusLevel = 1;
    public int rimRadiusLevel = 1;
    public int wheelWidthLevel;
    public int wheelRearRadiusLevel = 1;
    public int rimRearRadiusLevel = 1;
    public int wheelRearWidthLevel;

    // Growth with each level, as a part of the stock size; heavy axles carry more.
    float tireMultiplier = 0.04f;
    float rimMultiplier = 0.08f;
    float tireWidthMultiplier = 0.1f;
    float hdTireMult = 1.25f;
    float monsterTireMult = 1.5f;

    /// <summary>
    /// Monster is asked before HD because a type such as MonsterSolidAxleCoiloverHD carries both
    /// words. Level 4 counts as 6, 5 or 4, which makes a tyre 24, 20 or 16 percent larger.
    /// </summary>
    float Factor(int level, bool rear)
    {
        SuspensionTypes type =
            selectedPreset is not { } build ? SuspensionTypes.None
            : rear ? build.rearSuspensionType
            : build.frontSuspensionType;
        return level
            * (
                SuspensionManager.Is(type, "Monster") ? monsterTireMult
                : SuspensionManager.Is(type, "HD") ? hdTireMult
                : 1
            );
    }

    /// <summary>
    /// Nearest level for a radius, without regard to the axle type. With a stock radius of 0.4 a
    /// level is 0.016, so 0.448 is level 3; smaller tyres give negative levels.
    /// </summary>
    public int CalcTireLevel(float size) =>
        (int)MathF.Round((size - defaultRadius) / (defaultRadius * tireMultiplier));

    public int CalcRimLevel(float size) =>
        (int)MathF.Round((size - defaultRimRadius) / (defaultRimRadius * rimMultiplier));

    public float CalcTireRadius(int level) =>
        Math.Clamp(defaultRadius * (1 + tireMultiplier * level), 0.1f, 5);

    /// <summary>
    /// The bound is 95 percent of the current front tyre, so wheelRadius must be up to date. The
    /// minimum of 0.1 wins over it.
    /// </summary>
    public float CalcRimRadius(int level) =>
        MathF.Max(
            MathF.Min(defaultRimRadius * (1 + rimMultiplier * level), 0.95f * wheelRadius),
            0.1f
        );

    /// <summary>Takes a size in metres, with the level nearest to it; next to nothing is the stock size.</summary>
    public void SetWheelRadius(float whlRadius)
    {
        bool stock = whlRadius <= 0.1f;
        wheelRadius = stock ? defaultRadius : whlRadius;
        wheelRadiusLevel = stock ? 1 : CalcTireLevel(whlRadius);
    }

    public void SetRimRadius(float rimRadiusF)
    {
        rimRadius = rimRadiusF <= 0.1f ? defaultRimRadius : rimRadiusF;
        rimRadiusLevel = rimRadiusF == 0 ? 1 : CalcRimLevel(rimRadiusF);
    }

    /// <summary>
    /// The argument's type picks the overload: an int is a level, a float is metres. Level 3 on a
    /// plain axle turns 0.4 into 0.448.
    /// </summary>
    void SetWheelRadius(int level)
    {
        wheelRadiusLevel = level;
        wheelRadius = defaultRadius * (1 + Factor(level, false) * tireMultiplier);
    }

    /// <summary>
    /// Starts from the same stock radius as the front, but takes the factor of the rear suspension.
    /// </summary>
    void SetRearWheelRadius(int level)
    {
        wheelRearRadiusLevel = level;
        wheelRearRadius = defaultRadius * (1 + Factor(level, true) * tireMultiplier);
    }

    void SetRimRadius(int level)
    {
        rimRadiusLevel = level;
        rimRadius = FitRim(
            defaultRimRadius * (1 + Factor(level, false) * rimMultiplier),
            wheelRadius
        );
    }

    /// <summary>
    /// Reads wheelRearRadius, so SetRearWheelRadius has to come first.
    /// </summary>
    void SetRearRimRadius(int level)
    {
        rimRearRadiusLevel = level;
        rimRearRadius = FitRim(
            defaultRimRadius * (1 + Factor(level, true) * rimMultiplier),
            wheelRearRadius
        );
    }

    /// <summary>
    /// Leaves a tenth of the tyre around the rim. A tyre of 0.4 allows 0.36 at full scale and 0.72
    /// at half scale; scales above 1 count as 1.
    /// </summary>
    float FitRim(float rim, float tyre) =>
        MathF.Max(MathF.Min(rim, 0.9f * tyre / Math.Clamp(Object.WorldScale.Z, 0.01f, 1)), 0.1f);

    void SetWheelWidth(int level)
    {
        wheelWidthLevel = level;
        SuspensionTypes type = selectedPreset?.frontSuspensionType ?? SuspensionTypes.None;
        // Takes back part of what Factor adds: Monster ends at 1.5 * 0.65 = 0.975 and HD at 1.25 *
        // 0.7 = 0.875 of a plain axle's growth.
        float less =
            SuspensionManager.Is(type, "Monster") ? 0.65f
            : SuspensionManager.Is(type, "HD") ? 0.7f
            : 1;
        // Levels know a single width, so rim and tread get the same.
        wheelWidth = wheelTireWidth =
            defaultWidth * (1 + less * Factor(level, false) * tireWidthMultiplier);
    }

    void SetRearWheelWidth(int level)
    {
        wheelRearWidthLevel = level;
        SuspensionTypes type = selectedPreset?.rearSuspensionType ?? SuspensionTypes.None;
        // For HD this cancels the factor, as 1.25 * 0.8 is 1.
        float less = SuspensionManager.Is(type, "HD") ? 0.8f : 1;
        wheelRearWidth = wheelRearTireWidth =
            defaultWidth * (1 + less * Factor(level, true) * tireWidthMultiplier);
    }

    /// <summary>
    /// Sets just the flag; ApplyWheelScales writes it anew from the front set-up.
    /// </summary>
    public void SetFrontDually(bool state) => frontDually = state;

    public void SetRearDually(bool state) => rearDually = state;

    /// <summary>Takes all levels of the build.</summary>
    public void RefreshOldWheel()
    {
        VehiclePreset build = selectedPreset!;
        // Twins are taken apart from the levels, because RefreshWheelsForSuspension takes the
        // levels without touching them.
        TakeLevels(build);
        (frontDually, rearDually) = (build.frontDually, build.rearDually);
    }

    void TakeLevels(VehiclePreset build)
    {
        // Tyres first: they bound the rims.
        SetWheelRadius(build.tireLevel);
        SetRimRadius(build.rimLevel);
        SetWheelWidth(build.wheelWidthLevel);
        SetRearWheelRadius(build.tireRearLevel);
        SetRearRimRadius(build.rimRearLevel);
        SetRearWheelWidth(build.wheelWidthRearLevel);
    }

    /// <summary>From sizes to the set-ups that builds keep since.</summary>
    void ConvertWheelValues()
    {
        VehiclePreset build = selectedPreset!;
        build.frontWheelSetup = Values(
            wheelRadius,
            rimRadius,
            wheelWidth,
            tirePressureMult,
            frontDually
        );
        build.rearWheelSetup = Values(
            wheelRearRadius,
            rimRearRadius,
            wheelRearWidth,
            tirePressureRearMult,
            rearDually
        );
        // From now on PrepareWheelValues leaves the sizes alone, unless the front width is zero.
        build.hasNewWheelValues = true;

        static float[] Values(float radius, float rim, float width, float pressure, bool twins)
        {
            // The places must match those that MetrifyWheelValues and ApplyWheelScales read.
            float[] v = new float[14];
            v[0] = WheelConversion.GetTotalDiamInchClamped(radius * 1000);
            v[1] = WheelConversion.GetTotalDiamInchClamped(rim * 1000);
            v[2] = v[5] = WheelConversion.MmToInchClamped(width * 1000);
            // A multiplier of 1 is stored as 45 and 1.2 as 54; ApplyWheelScales divides by 45
            // again.
            v[3] = pressure * 45;
            v[4] = twins ? 1 : 0;
            return v;
        }
    }

    /// <summary>Takes the sizes of a build that came from a room, as soon as the vehicle is ready for it.</summary>
    public void SetRearSizesFromPreset(VehiclePreset preset) =>
        StartRoutine(ForStartWaiter(preset));

    IEnumerator ForStartWaiter(VehiclePreset preset)
    {
        // The build is taken over after the start has finished, so the start itself still works
        // with the earlier one.
        while (!startDone)
            yield return Wait.Seconds(0.1f);
        selectedPreset = preset;
        RefreshOldWheel();
    }

    /// <summary>The player's own build of this vehicle, whatever a menu shows on it.</summary>
    VehiclePreset OwnedBuild =>
        NativeManager.garageData.ownedVehicles?.ElementAtOrDefault(vehicleInfo!.garageId)
            is { } owned
        // A vehicle that isn't owned has a running number instead of a place in the garage.
        && ReferenceEquals(owned, vehicleInfo.vehiclePreset)
            ? owned
            : selectedPreset!;

    /// <summary>Goes back to the wheels that the player owns, a size after the other, and then applies everything.</summary>
    public void ResetWheels() => StartRoutine(WheelResetter(OwnedBuild));

    /// <summary>
    /// The build is chosen when ResetWheels is called and stays the same through the pauses, about
    /// 0.7 seconds in all. Meanwhile the size fields are a mix of old and new.
    /// </summary>
    IEnumerator WheelResetter(VehiclePreset build)
    {
        SetWheelRadius(build.tireLevel);
        yield return Wait.RealSeconds(0.2f);
        SetRimRadius(build.rimLevel);
        yield return Wait.RealSeconds(0.1f);
        SetWheelWidth(build.wheelWidthLevel);
        yield return Wait.RealSeconds(0.1f);
        SetRearWheelRadius(build.tireRearLevel);
        yield return Wait.RealSeconds(0.2f);
        SetRearRimRadius(build.rimRearLevel);
        yield return Wait.RealSeconds(0.1f);
        SetRearWheelWidth(build.wheelWidthRearLevel);
        (frontDually, rearDually) = (build.frontDually, build.rearDually);
        // Everything is applied after the last size and both twin flags are in; ApplyWheelScales
        // goes along as the callback of the rebuild.
        Refresh();
        RebuildWheelModels(ApplyWheelScales);
    }

    /// <summary>The same sizes at once, for axles that carry other ones.</summary>
    public void RefreshWheelsForSuspension()
    {
        TakeLevels(OwnedBuild);
        RebuildWheelModels(null);
    }

    /// <summary>
    /// The callback is handed on only when there are both a wheel manager and a build; otherwise it
    /// is dropped.
    /// </summary>
    void RebuildWheelModels(Action? then)
    {
        if (wheelMan == null)
            return;
        if (selectedPreset is { } build)
            wheelMan!.ResetWheelsFromPreset(build, then);
        else
            wheelMan!.ResetWheels();
    }
}
