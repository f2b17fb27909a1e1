/*
 * Turns slider positions into spring, damper and anti-roll values, and stores those of the front
 * and rear axles in the build. WorkOutValues borrows the vehicle for this: it puts the other build
 * in selectedPreset, prepares the vehicle's fields, lets RefreshSuspensionOld write to the axles
 * and ConvertSuspensionValues read the results back. The axles carry the values between these last
 * two steps, so their order matters. Afterwards the vehicle gets its own build back.
 */
using static Vostrane.Game.DefaultAttachmentData.SuspensionSetupCategories;

namespace Vostrane.Game;

/// <summary>
/// New and old builds alike know only slider positions. The first time one is applied, they become values for the axles, and
/// from then on the build keeps those.
/// </summary>
public partial class CarUpgrader
{
    /// <summary>
    /// One axle's sliders. Most are factors on stock values, or places between the limits if the
    /// vehicle has limits. Lift is added to the travel, and Stiffness goes from 0 at setting 1 to 1
    /// at setting 6.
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
        VehiclePreset? own = selectedPreset;
        // SuspUpgradeLevel reads selectedPreset, so until the swap ends a player's vehicle has the
        // levels of this build.
        selectedPreset = build;
        try
        {
            InitializeCarTypeSpecifics();
            RefreshSetup();
            TakeTypes(build);
            PrepareWheelValues(build);
            TakeStretch();
            TakeOffsetsOfTypes();
            // A build that already has values keeps them; the finally block still runs.
            if (build.hasNewSuspensionValues)
                return;
            RefreshSuspensionOld();
            ConvertSuspensionValues();
        }
        finally
        {
            // Happens after an exception too. The vehicle's own build must be back before Refresh,
            // which would otherwise run with the other one selected.
            selectedPreset = own;
            Refresh();
        }
    }

    void RefreshSuspensionOld()
    {
        VehiclePreset build = selectedPreset!;
        Sliders front = new(
            springRatioMult,
            damperMult,
            rebound,
            swayBarMult,
            rideHeightMult,
            additionalSuspensionLiftF,
            (build.setupValues[SetupIndex.FrontSpring] - 1) / 5f
        );
        Sliders rear = new(
            rearSpringRatioMult,
            rearDamperMult,
            rearRebound,
            rearSwayBarMult,
            rearRideHeight,
            additionalSuspensionLiftR,
            (build.auxValues[AuxIndex.RearSpring] - 1) / 5f
        );
        Springs frontStock = new(
            defaultFrontSuspensionTravel,
            defaultFrontSuspensionRate,
            defaultFrontSuspensionBumpRate,
            defaultFrontSuspensionReboundRate,
            defaultFrontARBRate
        );
        Springs rearStock = new(
            defaultRearSuspensionTravel,
            defaultRearSuspensionRate,
            defaultRearSuspensionBumpRate,
            defaultRearSuspensionReboundRate,
            defaultRearARBRate
        );
        Write(cAxles!.frontAxle, front, frontStock);
        Write(cAxles.rearAxle, rear, rearStock);
        // The front slider alone decides this, for the rear wheels as well.
        foreach (Wheel wheel in cAxles.allWheels)
            wheel.antiRollEnabled = swayBarMult > 0.55f;
        for (int i = 0; i < cAxles.otherAxles.Length; i++)
        {
            Axle axle = cAxles.otherAxles[i];
            // Of two or more further axles the first follows the front sliders; the others, or a
            // single one, follow the rear. All start from the rear axle's stock values.
            Write(axle, i == 0 && cAxles.otherAxles.Length >= 2 ? front : rear, rearStock);
            // Further axles get a much lower ceiling than the 17000 and 18000 that Write allows.
            axle.bumpRate = MathF.Min(axle.bumpRate, 1800);
            axle.reboundRate = MathF.Min(axle.reboundRate, 1800);
        }
    }

    void Write(Axle axle, Sliders m, Springs stock)
    {
        float level = SuspUpgradeLevel;
        // Each level adds 0.02 times the height slider, and the lift counts twice: level 4, height
        // 1 and lift 0.05 add 0.18.
        axle.suspensionTravel = stock.Travel + level * 0.02f * m.Height + 2 * m.Lift;
        // Upgrades soften springs and anti-roll bars but strengthen the dampers: at level 5 the
        // factors are 0.75, 0.5 and 1.25.
        axle.suspensionRate = m.Spring * stock.Rate * (1 - 0.05f * level);
        float better = 1 + 0.05f * level;
        axle.bumpRate = Math.Clamp(m.Damper * stock.Bump * better, 100, 17000);
        axle.reboundRate = Math.Clamp(m.Rebound * stock.Rebound * better, 100, 18000);
        axle.antiRollBarRate = m.Bar * stock.Bar * (1 - 0.1f * level);
        // With limits, the four rates above are replaced and the level no longer affects them,
        // only the travel. Each slider then has a neutral place that gives the stock value: for
        // springs 0.6, so 0.8 lies halfway to the upper limit and 0.3 halfway to the lower one.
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
        // Replaces the spring rate from above. Setting 4 is a stiffness of 0.6 and gives the stock
        // rate, 5 lies halfway to the upper limit, and 6 reaches it.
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

    /// <summary>Keeps in the build what the axles have.</summary>
    void ConvertSuspensionValues()
    {
        frontSuspensionValues = Read(cAxles!.frontAxle, axleTrackWidth, finalFrontStretch);
        rearSuspensionValues = Read(cAxles.rearAxle, rearAxleTrack, finalRearStretch);
        VehiclePreset build = selectedPreset!;
        // The build gets copies, so later changes to the vehicle's arrays don't reach it.
        build.frontSuspensionSetup = [.. frontSuspensionValues];
        build.rearSuspensionSetup = [.. rearSuspensionValues];
        // From now on WorkOutValues returns early for this build, so its sliders aren't converted
        // again.
        build.hasNewSuspensionValues = true;

        float[] Read(Axle axle, float track, float stretch)
        {
            // Slots that aren't set below stay 0.
            float[] v = new float[15];
            v[(int)SpringLength] = axle.suspensionTravel;
            v[(int)SpringStiffness] = axle.suspensionRate;
            v[(int)ShockBump] = axle.bumpRate;
            v[(int)ShockRebound] = axle.reboundRate;
            v[(int)Portals] = portalAxles ? 1 : 0;
            v[(int)TrackW] = track;
            v[(int)Stretch] = stretch * 0.35f;
            v[(int)SwayB] = axle.antiRollBarRate;
            return v;
        }
    }
}
