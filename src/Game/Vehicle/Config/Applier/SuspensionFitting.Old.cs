/*
 * Turns the slider positions and levels of an older build into suspension values and stores them
 * in that build. WorkOutValues selects the build on the upgrader for a while, RefreshSuspensionOld
 * computes the values and writes them to the live axles, and ConvertSuspensionValues reads the
 * front and rear axle back into the build. The axles carry the result from one step to the next,
 * so the order of these calls matters. At the end the previous selection returns and the upgrader
 * is refreshed, even if a step in between throws.
 */
using static Vostrane.Game.DefaultAttachmentData.SuspensionSetupCategories;

namespace Vostrane.Game;

/// <summary>
/// New and old builds alike know only slider positions. The first time one is applied, they become values for the axles, and
/// from then on the build keeps those.
/// </summary>
public sealed partial class SuspensionFitting
{
    /// <summary>
    /// Spring, Damper, Rebound and Bar multiply stock rates, or serve as places for Between if the
    /// model has limits. Lift is in metres. Stiffness is the spring's stored setting on a scale
    /// where 1 gives 0 and 6 gives 1.
    /// </summary>
    readonly record struct Sliders(
        float Spring,
        float Damper,
        float Rebound,
        float Bar,
        float Height,
        float Lift,
        float Stiffness
    );

    readonly record struct Springs(float Travel, float Rate, float Bump, float Rebound, float Bar);

    /// <summary>
    /// Gives another build of this model, which has only levels and sliders, the values that they make: those that the
    /// vehicle had when it was sold as that build.
    /// </summary>
    public void WorkOutValues(VehiclePreset build)
    {
        BuildMigration.HandleNewParts(build);
        VehiclePreset? own = upgrader.selectedPreset;
        // The steps below read the build through selectedPreset, so it has to be swapped before
        // the first of them.
        upgrader.selectedPreset = build;
        try
        {
            upgrader.InitializeCarTypeSpecifics();
            upgrader.RefreshSetup();
            upgrader.WheelFitting.TakeTypes(build);
            upgrader.WheelFitting.PrepareWheelValues(build);
            upgrader.WheelFitting.TakeStretch();
            upgrader.WheelFitting.TakeOffsetsOfTypes();
            // Such a build keeps its suspension values; only the wheel steps above were needed.
            // The finally block still runs.
            if (build.hasNewSuspensionValues)
                return;
            RefreshSuspensionOld();
            ConvertSuspensionValues();
        }
        finally
        {
            // The own build must be back before Refresh, which would otherwise work with the other
            // one.
            upgrader.selectedPreset = own;
            upgrader.Refresh();
        }
    }

    void RefreshSuspensionOld()
    {
        VehiclePreset build = upgrader.selectedPreset!;
        Sliders front = new(
            upgrader.springRatioMult,
            upgrader.damperMult,
            upgrader.rebound,
            upgrader.swayBarMult,
            upgrader.rideHeightMult,
            upgrader.WheelFitting.additionalSuspensionLiftF,
            (build.setupValues[SetupIndex.FrontSpring] - 1) / 5f
        );
        Sliders rear = new(
            upgrader.rearSpringRatioMult,
            upgrader.rearDamperMult,
            upgrader.rearRebound,
            upgrader.rearSwayBarMult,
            upgrader.rearRideHeight,
            upgrader.WheelFitting.additionalSuspensionLiftR,
            (build.auxValues[AuxIndex.RearSpring] - 1) / 5f
        );
        Springs frontStock = new(
            upgrader.defaultFrontSuspensionTravel,
            upgrader.defaultFrontSuspensionRate,
            upgrader.defaultFrontSuspensionBumpRate,
            upgrader.defaultFrontSuspensionReboundRate,
            upgrader.defaultFrontARBRate
        );
        Springs rearStock = new(
            upgrader.defaultRearSuspensionTravel,
            upgrader.defaultRearSuspensionRate,
            upgrader.defaultRearSuspensionBumpRate,
            upgrader.defaultRearSuspensionReboundRate,
            upgrader.defaultRearARBRate
        );
        Write(upgrader.cAxles!.frontAxle, front, frontStock);
        Write(upgrader.cAxles.rearAxle, rear, rearStock);
        // The front multiplier alone decides for all wheels, the rear ones included.
        foreach (Wheel wheel in upgrader.cAxles.allWheels)
            wheel.antiRollEnabled = upgrader.swayBarMult > 0.55f;
        for (int i = 0; i < upgrader.cAxles.otherAxles.Length; i++)
        {
            Axle axle = upgrader.cAxles.otherAxles[i];
            // With two or more extra axles, the first follows the front sliders, but still starts
            // from the rear stock springs. A single extra axle follows the rear sliders.
            Write(axle, i == 0 && upgrader.cAxles.otherAxles.Length >= 2 ? front : rear, rearStock);
            // Write allows far higher damping, so the cap for extra axles has to come after it.
            axle.bumpRate = MathF.Min(axle.bumpRate, 1800);
            axle.reboundRate = MathF.Min(axle.reboundRate, 1800);
        }
    }

    void Write(Axle axle, Sliders m, Springs stock)
    {
        float level = upgrader.SuspUpgradeLevel;
        // For example, 0.2 m of stock travel at level 5 with Height 1 and Lift 0.05 gives 0.2 +
        // 0.1 + 0.1 = 0.4 m.
        axle.suspensionTravel = stock.Travel + level * 0.02f * m.Height + 2 * m.Lift;
        // Each level takes 5% off the spring rate and 10% off the anti-roll bar, but adds 5% to
        // the damping: at level 5 the factors are 0.75, 0.5 and 1.25.
        axle.suspensionRate = m.Spring * stock.Rate * (1 - 0.05f * level);
        float better = 1 + 0.05f * level;
        axle.bumpRate = Math.Clamp(m.Damper * stock.Bump * better, 100, 17000);
        axle.reboundRate = Math.Clamp(m.Rebound * stock.Rebound * better, 100, 18000);
        axle.antiRollBarRate = m.Bar * stock.Bar * (1 - 0.1f * level);
        // With limits, the rates computed above are replaced, not clamped; only the travel stays.
        // The slider is then a place between the limits instead of a multiplier.
        if (hasSuspensionLimits)
        {
            axle.suspensionRate = Between(
                m.Spring,
                0.6f,
                stock.Rate,
                lowerSpringRateLimit,
                higherSpringRateLimit
            );
            (float low, float high) = (lowerDampeningLimit, higherDampeningLimit);
            axle.bumpRate = Between(m.Damper, 0.75f, stock.Bump, low, high);
            axle.reboundRate = Between(m.Rebound, 0.75f, stock.Rebound, low, high);
            axle.antiRollBarRate = Between(
                m.Bar,
                0.5f,
                stock.Bar,
                lowerSwayBarLimit,
                higherSwayBarLimit
            );
        }
        else
            axle.suspensionRate = Math.Clamp(axle.suspensionRate, LeastSpringRate, 200000);
        // This comes last because it overrides either result for stiff settings. A stored setting
        // of 4 gives 0.6 and thus the stock rate, 5 gives half the way to the upper limit, and 6
        // gives the limit itself.
        if (clampStiffnessHigh && m.Stiffness >= 0.6f)
            axle.suspensionRate =
                stock.Rate
                + Maths.Clamp01((m.Stiffness - 0.6f) * 2.5f) * (higherSpringRateLimit - stock.Rate);
    }

    /// <summary>A place from 0 to 1: the stock value at the neutral place, the limits at the ends.</summary>
    static float Between(float place, float neutral, float stock, float low, float high) =>
        place >= neutral
            ? stock + Maths.Clamp01((place - neutral) / (1 - neutral)) * (high - stock)
            : stock + Maths.Clamp01(1 - place / neutral) * (low - stock);

    /// <summary>Saves the axles' suspension values in the build.</summary>
    void ConvertSuspensionValues()
    {
        // Only these two axles are saved; values of extra axles aren't stored.
        frontSuspensionValues = Read(
            upgrader.cAxles!.frontAxle,
            upgrader.axleTrackWidth,
            upgrader.WheelFitting.finalFrontStretch
        );
        rearSuspensionValues = Read(
            upgrader.cAxles.rearAxle,
            upgrader.rearAxleTrack,
            upgrader.WheelFitting.finalRearStretch
        );
        VehiclePreset build = upgrader.selectedPreset!;
        // The build gets copies, so later changes to its arrays don't reach the values in use
        // here, or the other way round.
        build.frontSuspensionSetup = [.. frontSuspensionValues];
        build.rearSuspensionSetup = [.. rearSuspensionValues];
        // From now on WorkOutValues leaves the suspension values of this build alone.
        build.hasNewSuspensionValues = true;

        float[] Read(Axle axle, float track, float stretch)
        {
            // Settings that the old sliders didn't know, such as camber and the progressions, stay
            // 0.
            float[] v = new float[15];
            v[(int)SpringLength] = axle.suspensionTravel;
            v[(int)SpringStiffness] = axle.suspensionRate;
            v[(int)ShockBump] = axle.bumpRate;
            v[(int)ShockRebound] = axle.reboundRate;
            v[(int)Portals] = upgrader.portalAxles ? 1 : 0;
            v[(int)TrackW] = track;
            v[(int)Stretch] = stretch * 0.35f;
            v[(int)SwayB] = axle.antiRollBarRate;
            return v;
        }
    }
}
