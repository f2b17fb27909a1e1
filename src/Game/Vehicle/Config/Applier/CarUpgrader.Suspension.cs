/*
 * Turns a build's front and rear set-ups into spring, damper, grip and brake values of the axles
 * and into the places of the wheels. SetupSuspension is the full pass, while
 * RefreshSuspensionDynamic takes the values of a moving slider; both reach ApplySuspension. That
 * writes the axles, has CarDynamics refresh the wheels and hands the suspension manager
 * FinishSuspRefresh, the step that places the wheels. Places start from whlDefPos, so
 * RememberStock has to run first. The mass factors and the offsets by suspension type are filled
 * by ApplyWheelScales and SetupWheels.
 */
using static Vostrane.Game.DefaultAttachmentData.SuspensionSetupCategories;
using SuspensionTypes = Vostrane.Game.DefaultAttachmentData.SuspensionTypes;

namespace Vostrane.Game;

public partial class CarUpgrader
{
    // The current set-ups by SuspensionSetupCategories.
    public float[] frontSuspensionValues = [];
    /// <summary>
    /// Both arrays start empty, which ApplySuspension takes as nothing to apply.
    /// </summary>
    public float[] rearSuspensionValues = [];
    public SuspensionTypes myFrontSuspension;
    public SuspensionTypes myRearSuspension;
    public List<Driveshaft> axleDriveshafts = [];

    /// <summary>
    /// Grip is set even without a build; set-ups, brakes and beams need one.
    /// </summary>
    void SetupSuspension()
    {
        SetAxleGrip();
        CalculateTotalGrip();
        ShowBodySprings();
        if (selectedPreset is not { } build)
            return;
        // An older build must be converted before the load below, which reads the build's set-up
        // arrays.
        if (!build.hasNewSuspensionValues)
        {
            RefreshSuspensionOld();
            ConvertSuspensionValues();
        }
        LoadSuspensionValues();
        // ApplyWheelScales, reached from here, takes both pressure multipliers from the wheel
        // set-ups, so this comes before they are copied to the axles.
        LoadWheelValues();
        Axle front = cAxles!.frontAxle;
        Axle rear = cAxles.rearAxle;
        (front.fakeTiresPressureMult, rear.fakeTiresPressureMult) = (
            tirePressureMult,
            tirePressureRearMult
        );
        float brakes =
            (defaultRearBrakeTorque + defaultFrontBrakeTorque) * (1 + 0.1f * SuspUpgradeLevel);
        // The bias shares out the summed stock torque, and the two factors add up to 2. With 2500
        // in all, level 2 and a bias of 0.6, brakes is 3000, the front gets 3600 and the rear
        // 2400.
        front.brakeFrictionTorque = 2 * brakeBias * brakes;
        rear.brakeFrictionTorque = (2 - 2 * brakeBias) * brakes;
        front.beadLock = build.installedFrontBeadlock > 0;
        rear.beadLock = build.installedRearBeadlock > 0;
        if (vehicleInfo!.isBike)
            return;
        LiftBeams(front, frontSuspensionValues);
        LiftBeams(rear, rearSuspensionValues);
        // With two or more further axles the first follows the front set-up and the rest the rear;
        // a single one follows the rear.
        for (int i = 0; i < cAxles.otherAxles.Length; i++)
            SetUpFurtherAxle(cAxles.otherAxles[i], i == 0 && cAxles.otherAxles.Length >= 2);
    }

    void SetAxleGrip()
    {
        Axle front = cAxles!.frontAxle;
        Axle rear = cAxles.rearAxle;
        (front.sidewaysGripFactor, front.forwardGripFactor) = GripOf(false);
        (rear.sidewaysGripFactor, rear.forwardGripFactor) = GripOf(true);
        if (!aiCar)
            return;
        (front.fastBumpFactor, front.fastReboundFactor) = (0.3f, 10);
        // Without a build these rates stand; with one, ApplySuspension writes the set-up's own
        // rebound over them.
        front.reboundRate = Rebound(defaultFrontSuspensionReboundRate, rebound);
        rear.reboundRate = Rebound(defaultRearSuspensionReboundRate, rearRebound);

        // Each level adds 15 percent times the multiplier. A stock rate of 1000 with multiplier 1
        // gives 1450 at level 3, and at level 6 the 1900 is cut to 1800.
        float Rebound(float stock, float mult) =>
            Math.Clamp(stock * (1 + mult * 0.15f * SuspUpgradeLevel), 100, 1800);
    }

    /// <summary>Better and wider wheels hold more.</summary>
    (float Sideways, float Forward) GripOf(bool rear)
    {
        float width = rear ? wheelRearWidth : wheelWidth;
        bool twins = rear ? rearDually : frontDually;
        // The share by which the wheel is wider than stock, negative if narrower; twins count one
        // and a half times. A width of 0.3 on a stock 0.2 gives 0.5, or 0.75 with twins, which
        // adds 0.075 sideways and 0.1125 forward.
        float wider = aiCar ? 0 : (width / defaultWidth - 1) * (twins ? 1.5f : 1);
        float level = lqTmult * WhlUpgradeLevel;
        return (
            (rear ? defaultRearSidewaysGrip : defaultFrontSidewaysGrip)
                + 0.01f * level
                + 0.1f * wider,
            (rear ? defaultRearForwardGrip : defaultFrontForwardGrip)
                + 0.015f * level
                + 0.15f * wider
        );
    }

    /// <summary>
    /// Brakes and grip build on the rear axle's stock values and the upgrade levels, without brake
    /// bias or wheel width. Pressure and bead lock are copied, so the front and rear axles must be
    /// set before.
    /// </summary>
    void SetUpFurtherAxle(Axle axle, bool likeFront)
    {
        axle.brakeFrictionTorque = defaultRearBrakeTorque * (1 + 0.1f * SuspUpgradeLevel);
        axle.forwardGripFactor = defaultRearForwardGrip + 0.031f * WhlUpgradeLevel * lqTmult;
        axle.sidewaysGripFactor = defaultRearSidewaysGrip + 0.028f * WhlUpgradeLevel * lqTmult;
        Axle like = likeFront ? cAxles!.frontAxle : cAxles!.rearAxle;
        (axle.fakeTiresPressureMult, axle.beadLock) = (like.fakeTiresPressureMult, like.beadLock);
        LiftBeams(axle, likeFront ? frontSuspensionValues : rearSuspensionValues);
    }

    /// <summary>With portal axles the beam lies above the hubs.</summary>
    void LiftBeams(Axle axle, float[] values)
    {
        // The first wheel speaks for the whole axle. Otherwise zero is written, so a beam comes
        // down again when portals are removed.
        bool lifted = HasPortals(values) && axle.wheels is [{ isLiveAxle: true }, ..];
        foreach (Wheel wheel in axle.wheels)
            wheel.liveAxleOffset = new Vector3(0, lifted ? portalAxleOffset : 0, 0);
    }

    /// <summary>
    /// The length check lets short or empty arrays count as no portals. The cast cuts decimals off,
    /// so 0.99 is off and 1.5 is on.
    /// </summary>
    static bool HasPortals(float[] values) =>
        values.Length > (int)Portals && (int)values[(int)Portals] == 1;

    /// <summary>Applies the build's own set-ups.</summary>
    public void LoadSuspensionValues() =>
        RefreshSuspensionDynamic(
            selectedPreset!.frontSuspensionSetup,
            selectedPreset.rearSuspensionSetup
        );

    /// <summary>Applies given set-ups, as they stand while a slider moves.</summary>
    public void RefreshSuspensionDynamic(float[] currentValuesFront, float[] currentValuesRear)
    {
        // Fifteen values leave room for the category indexes used below, and copying keeps
        // ResetSuspensionToStock from writing into the build's own arrays.
        frontSuspensionValues = Padded(currentValuesFront, 15);
        rearSuspensionValues = Padded(currentValuesRear, 15);
        CalcSuspensionLowHighLimits();
        ApplySuspension();
    }

    /// <summary>
    /// Missing places become zero and surplus ones are dropped: [1, 2] padded to 4 is [1, 2, 0, 0].
    /// The source must not be null.
    /// </summary>
    internal static float[] Padded(float[] values, int length)
    {
        float[] copy = new float[length];
        values.AsSpan(0, Math.Min(values.Length, length)).CopyTo(copy);
        return copy;
    }

    /// <summary>Writes the current set-ups into the axles, and then into the wheels.</summary>
    public void ApplySuspension()
    {
        if (frontSuspensionValues.Length == 0)
            return;
        float[] f = frontSuspensionValues;
        float[] r = rearSuspensionValues;
        // Lowest damping allowed: 8 percent of the stiffer spring, within 100 to 500. A stiffness
        // of 5000 gives 400, one of 40000 stops at 500.
        float least = Math.Clamp(
            0.08f * MathF.Max(f[(int)SpringStiffness], r[(int)SpringStiffness]),
            100,
            500
        );
        Set(cAxles!.frontAxle, f, massIncreaseCoef, least);
        Set(cAxles.rearAxle, r, massIncreaseCoefRear, least);
        // Stock spring length gives about 1.03. PlaceOf reacts just to values below zero, which
        // start under 22.5 percent of stock length.
        rideHeightMult = f[(int)SpringLength] / defaultFrontSuspensionTravel * 1.3333f - 0.3f;
        rearRideHeight = r[(int)SpringLength] / defaultRearSuspensionTravel * 1.3333f - 0.3f;
        // This mirrors the choice in SetupSuspension for one or two further axles; three or more
        // match neither pattern and aren't written here.
        if (cAxles.otherAxles is [var only])
            Set(only, r, massIncreaseCoefRear, least);
        else if (cAxles.otherAxles is [var first, var second])
        {
            Set(first, f, massIncreaseCoef, least);
            Set(second, r, massIncreaseCoefRear, 0);
        }
        // The axles must be complete by now, because FinishSuspRefresh reads travel and rates back
        // from the wheels.
        Get<CarDynamics>()!.RefreshWheelParams();
        if (suspensionManager != null)
            suspensionManager!.RefreshVals(FinishSuspRefresh);

        static void Set(Axle axle, float[] v, float mass, float least)
        {
            axle.suspensionTravel = Math.Clamp(v[(int)SpringLength], 0.05f, 5);
            // Stiffness and both damper rates grow with the wheels' mass, so 30000 at a factor of
            // 1.05 becomes 31500. Sway bar and camber are taken as they are.
            axle.suspensionRate = v[(int)SpringStiffness] * mass;
            axle.bumpRate = MathF.Max(least, mass * v[(int)ShockBump]);
            axle.reboundRate = MathF.Max(least, mass * v[(int)ShockRebound]);
            axle.antiRollBarRate = v[(int)SwayB];
            axle.camber = v[(int)Camber];
        }
    }

    /// <summary>Puts every wheel where set-up and axle want it, always from its stock place.</summary>
    void FinishSuspRefresh()
    {
        // PlaceOf reads the rear stretch that this works out, so it comes before the loop.
        RefreshAttachmentRearStretch();
        // The index pairs a wheel with its stock place, so Wheels and whlDefPos must keep the same
        // order.
        for (int k = 0; k < Wheels.Length; k++)
        {
            Wheel wheel = Wheels[k];
            bool rear = wheel.isRear();
            float[] v = rear ? rearSuspensionValues : frontSuspensionValues;
            SuspensionTypes type = rear ? myRearSuspension : myFrontSuspension;
            Contavo solver = wheel.newContavo;
            // Leaf springs are fully progressive whatever the slider says.
            solver.spring.progressiveness = IsLeaf(type) ? 1 : v[(int)SpringProg];
            solver.damper.progressiveness = v[(int)ShockProg];
            float portals = HasPortals(v) ? portalAxleOffset : 0;
            if (type >= SuspensionTypes.StockIndependent && wheel.caliperModel is { } brake)
                RaiseBrake(brake, portals);
            wheel.Object.LocalPosition = PlaceOf(wheel, whlDefPos[k], v, type, portals);
            wheel.liveAxleOffset = new Vector3(0, portals, 0);
            solver.suspensionExtensionSpeedCoeff = CalculateSuspensionSpeedCoeff(
                wheel.suspensionTravel,
                wheel.bumpRate,
                wheel.reboundRate,
                wheel.suspensionRate
            );
        }
    }

    Vector3 PlaceOf(Wheel wheel, Vector3 stock, float[] v, SuspensionTypes type, float portals)
    {
        bool rear = wheel.isRear();
        (float width, float lift, float stretch, float height) = rear
            ? (
                additionalSuspensionWidthR,
                additionalSuspensionLiftR,
                additionalSuspensionStretchR,
                rearRideHeight
            )
            : (
                additionalSuspensionWidthF,
                additionalSuspensionLiftF,
                additionalSuspensionStretchF,
                rideHeightMult
            );
        // Counts per side: 0.05 puts the left wheel at -0.05 and the right one at +0.05 from
        // stock, a track wider by 0.1.
        float out1 = v[(int)TrackW] + width;
        float along = v[(int)Stretch] + stretch;
        // Lower wheels mean a higher body, so portals, heavy axles and half the lift are
        // subtracted. A height of -0.1 moves the wheel up by 0.1. Front wheels stretch forward and
        // rear ones backward, which lengthens the wheelbase.
        Vector3 place =
            stock
            + new Vector3(
                wheel.isLeft ? -out1 : out1,
                -portals - DropOf(type) - 0.5f * lift - Math.Clamp(height, -0.25f, 0),
                rear ? -along : along
            );
        return vehicleInfo!.isBike ? place with { X = 0 } : place;
    }

    /// <summary>Heavy axles hang lower.</summary>
    float DropOf(SuspensionTypes type) =>
        Model is 3 or 5
            ? 0
            : type switch
            {
                SuspensionTypes.CompSolidAxleLeafHD or SuspensionTypes.CompSolidAxleCoiloverHD =>
                    0.2f,
                SuspensionTypes.MonsterSolidAxleCoiloverHD => 0.3f,
                _ => 0,
            };

    /// <summary>
    /// Moves the first child alone. The height is set rather than added, so repeated calls don't
    /// pile up and zero brings the brake back.
    /// </summary>
    static void RaiseBrake(GameObject brake, float height)
    {
        if (brake != null && brake.Children is [var model, ..])
            model.LocalPosition = model.LocalPosition with { Y = height };
    }

    /// <summary>
    /// Relies on the order of the enum: a type inserted between these two would count as a leaf
    /// spring.
    /// </summary>
    static bool IsLeaf(SuspensionTypes type) =>
        type is >= SuspensionTypes.StockSolidAxleLeaf and <= SuspensionTypes.CompSolidAxleLeafHD;

    /// <summary>A short, stiff and lightly damped suspension lets its wheel drop sooner.</summary>
    float CalculateSuspensionSpeedCoeff(
        float suspensionTravel,
        float bumpRate,
        float reboundRate,
        float springRate
    )
    {
        float a = 1 - Maths.Clamp01(suspensionTravel / 0.2f);
        float b = Maths.Clamp01((springRate - 40000) / 30000);
        float c = Maths.Clamp01((1500 - MathF.Min(bumpRate, reboundRate)) / 1000);
        // Runs from 1.5 to 16. Travel 0.1, spring rate 55000 and a weaker damper rate of 1000 give
        // 0.5 three times, and so 8.75.
        return 1.5f + 14.5f * Maths.Clamp01((a + b + c) / 3);
    }

    /// <summary>
    /// Changes the current arrays in place and leaves the build alone, so LoadSuspensionValues can
    /// bring its set-ups back. The arrays must have been loaded before.
    /// </summary>
    public void ResetSuspensionToStock()
    {
        Set(
            frontSuspensionValues,
            defaultFrontSuspensionTravel,
            defaultFrontSuspensionRate,
            defaultFrontSuspensionBumpRate,
            defaultFrontSuspensionReboundRate,
            defaultFrontARBRate
        );
        Set(
            rearSuspensionValues,
            defaultRearSuspensionTravel,
            defaultRearSuspensionRate,
            defaultRearSuspensionBumpRate,
            defaultRearSuspensionReboundRate,
            defaultRearARBRate
        );
        ApplySuspension();

        static void Set(float[] v, float travel, float rate, float bump, float rebound, float bar)
        {
            // What isn't set below goes to zero, among it camber, track width, stretch and
            // portals.
            Array.Clear(v);
            v[(int)SpringLength] = travel;
            v[(int)SpringStiffness] = rate;
            v[(int)ShockBump] = bump;
            v[(int)ShockRebound] = rebound;
            v[(int)SwayB] = bar;
        }
    }
}
