using static Vostrane.Game.DefaultAttachmentData.SuspensionSetupCategories;
using SuspensionTypes = Vostrane.Game.DefaultAttachmentData.SuspensionTypes;

namespace Vostrane.Game;

public sealed partial class SuspensionFitting(CarUpgrader upgrader)
{
    // The current set-ups by SuspensionSetupCategories.
    public float[] frontSuspensionValues { get; private set; } = [];
    public float[] rearSuspensionValues { get; private set; } = [];
    public SuspensionTypes myFrontSuspension;
    public SuspensionTypes myRearSuspension;
    public List<Driveshaft> axleDriveshafts = [];

    public void SetupSuspension()
    {
        SetAxleGrip();
        upgrader.CalculateTotalGrip();
        ShowBodySprings();
        if (upgrader.selectedPreset is not { } build)
            return;
        if (!build.hasNewSuspensionValues)
        {
            RefreshSuspensionOld();
            ConvertSuspensionValues();
        }
        LoadSuspensionValues();
        upgrader.WheelFitting.LoadWheelValues();
        Axle front = upgrader.cAxles!.frontAxle;
        Axle rear = upgrader.cAxles.rearAxle;
        (front.fakeTiresPressureMult, rear.fakeTiresPressureMult) = (
            upgrader.tirePressureMult,
            upgrader.tirePressureRearMult
        );
        float brakes =
            (upgrader.defaultRearBrakeTorque + upgrader.defaultFrontBrakeTorque)
            * (1 + 0.1f * upgrader.SuspUpgradeLevel);
        front.brakeFrictionTorque = 2 * upgrader.brakeBias * brakes;
        rear.brakeFrictionTorque = (2 - 2 * upgrader.brakeBias) * brakes;
        front.beadLock = build.installedFrontBeadlock > 0;
        rear.beadLock = build.installedRearBeadlock > 0;
        if (upgrader.vehicleInfo!.isBike)
            return;
        LiftBeams(front, frontSuspensionValues);
        LiftBeams(rear, rearSuspensionValues);
        for (int i = 0; i < upgrader.cAxles.otherAxles.Length; i++)
            SetUpFurtherAxle(
                upgrader.cAxles.otherAxles[i],
                i == 0 && upgrader.cAxles.otherAxles.Length >= 2
            );
    }

    void SetAxleGrip()
    {
        Axle front = upgrader.cAxles!.frontAxle;
        Axle rear = upgrader.cAxles.rearAxle;
        (front.sidewaysGripFactor, front.forwardGripFactor) = GripOf(false);
        (rear.sidewaysGripFactor, rear.forwardGripFactor) = GripOf(true);
        if (!upgrader.aiCar)
            return;
        (front.fastBumpFactor, front.fastReboundFactor) = (0.3f, 10);
        front.reboundRate = Rebound(upgrader.defaultFrontSuspensionReboundRate, upgrader.rebound);
        rear.reboundRate = Rebound(upgrader.defaultRearSuspensionReboundRate, upgrader.rearRebound);

        float Rebound(float stock, float mult) =>
            Math.Clamp(stock * (1 + mult * 0.15f * upgrader.SuspUpgradeLevel), 100, 1800);
    }

    /// <summary>Better and wider wheels have more grip.</summary>
    public (float Sideways, float Forward) GripOf(bool rear)
    {
        float width = rear
            ? upgrader.WheelFitting.wheelRearWidth
            : upgrader.WheelFitting.wheelWidth;
        bool twins = rear ? upgrader.WheelFitting.rearDually : upgrader.WheelFitting.frontDually;
        float wider = upgrader.aiCar ? 0 : (width / upgrader.defaultWidth - 1) * (twins ? 1.5f : 1);
        float level = upgrader.WheelFitting.lqTmult * upgrader.WhlUpgradeLevel;
        return (
            (rear ? upgrader.defaultRearSidewaysGrip : upgrader.defaultFrontSidewaysGrip)
                + 0.01f * level
                + 0.1f * wider,
            (rear ? upgrader.defaultRearForwardGrip : upgrader.defaultFrontForwardGrip)
                + 0.015f * level
                + 0.15f * wider
        );
    }

    void SetUpFurtherAxle(Axle axle, bool likeFront)
    {
        axle.brakeFrictionTorque =
            upgrader.defaultRearBrakeTorque * (1 + 0.1f * upgrader.SuspUpgradeLevel);
        axle.forwardGripFactor =
            upgrader.defaultRearForwardGrip
            + 0.031f * upgrader.WhlUpgradeLevel * upgrader.WheelFitting.lqTmult;
        axle.sidewaysGripFactor =
            upgrader.defaultRearSidewaysGrip
            + 0.028f * upgrader.WhlUpgradeLevel * upgrader.WheelFitting.lqTmult;
        Axle like = likeFront ? upgrader.cAxles!.frontAxle : upgrader.cAxles!.rearAxle;
        (axle.fakeTiresPressureMult, axle.beadLock) = (like.fakeTiresPressureMult, like.beadLock);
        LiftBeams(axle, likeFront ? frontSuspensionValues : rearSuspensionValues);
    }

    /// <summary>With portal axles the beam lies above the hubs.</summary>
    void LiftBeams(Axle axle, float[] values)
    {
        bool lifted = HasPortals(values) && axle.wheels is [{ isLiveAxle: true }, ..];
        foreach (Wheel wheel in axle.wheels)
            wheel.liveAxleOffset = new Vector3(0, lifted ? upgrader.portalAxleOffset : 0, 0);
    }

    static bool HasPortals(float[] values) =>
        values.Length > (int)Portals && (int)values[(int)Portals] == 1;

    /// <summary>Applies the build's own set-ups.</summary>
    public void LoadSuspensionValues() =>
        RefreshSuspensionDynamic(
            upgrader.selectedPreset!.frontSuspensionSetup,
            upgrader.selectedPreset.rearSuspensionSetup
        );

    /// <summary>Applies given set-ups while a slider moves.</summary>
    public void RefreshSuspensionDynamic(float[] currentValuesFront, float[] currentValuesRear)
    {
        frontSuspensionValues = Padded(currentValuesFront, 15);
        rearSuspensionValues = Padded(currentValuesRear, 15);
        CalcSuspensionLowHighLimits();
        ApplySuspension();
    }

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
        float least = Math.Clamp(
            0.08f * MathF.Max(f[(int)SpringStiffness], r[(int)SpringStiffness]),
            100,
            500
        );
        Set(upgrader.cAxles!.frontAxle, f, upgrader.WheelFitting.massIncreaseCoef, least);
        Set(upgrader.cAxles.rearAxle, r, upgrader.WheelFitting.massIncreaseCoefRear, least);
        upgrader.rideHeightMult =
            f[(int)SpringLength] / upgrader.defaultFrontSuspensionTravel * 1.3333f - 0.3f;
        upgrader.rearRideHeight =
            r[(int)SpringLength] / upgrader.defaultRearSuspensionTravel * 1.3333f - 0.3f;
        if (upgrader.cAxles.otherAxles is [var only])
            Set(only, r, upgrader.WheelFitting.massIncreaseCoefRear, least);
        else if (upgrader.cAxles.otherAxles is [var first, var second])
        {
            Set(first, f, upgrader.WheelFitting.massIncreaseCoef, least);
            Set(second, r, upgrader.WheelFitting.massIncreaseCoefRear, 0);
        }
        upgrader.Get<CarDynamics>()!.RefreshWheelParams();
        if (upgrader.suspensionManager != null)
            upgrader.suspensionManager!.RefreshVals(FinishSuspRefresh);

        static void Set(Axle axle, float[] v, float mass, float least)
        {
            axle.suspensionTravel = Math.Clamp(v[(int)SpringLength], 0.05f, 5);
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
        upgrader.WheelFitting.RefreshAttachmentRearStretch();
        for (int k = 0; k < upgrader.Wheels.Length; k++)
        {
            Wheel wheel = upgrader.Wheels[k];
            bool rear = wheel.isRear();
            float[] v = rear ? rearSuspensionValues : frontSuspensionValues;
            SuspensionTypes type = rear ? myRearSuspension : myFrontSuspension;
            Contavo solver = wheel.newContavo;
            solver.spring.progressiveness = IsLeaf(type) ? 1 : v[(int)SpringProg];
            solver.damper.progressiveness = v[(int)ShockProg];
            float portals = HasPortals(v) ? upgrader.portalAxleOffset : 0;
            if (type >= SuspensionTypes.StockIndependent && wheel.caliperModel is { } brake)
                RaiseBrake(brake, portals);
            ShowGearCase(wheel, portals > 0);
            wheel.Object.LocalPosition = PlaceOf(wheel, upgrader.whlDefPos[k], v, type, portals);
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
                upgrader.WheelFitting.additionalSuspensionWidthR,
                upgrader.WheelFitting.additionalSuspensionLiftR,
                upgrader.WheelFitting.additionalSuspensionStretchR,
                upgrader.rearRideHeight
            )
            : (
                upgrader.WheelFitting.additionalSuspensionWidthF,
                upgrader.WheelFitting.additionalSuspensionLiftF,
                upgrader.WheelFitting.additionalSuspensionStretchF,
                upgrader.rideHeightMult
            );
        float out1 = v[(int)TrackW] + width;
        float along = v[(int)Stretch] + stretch;
        Vector3 place =
            stock
            + new Vector3(
                wheel.isLeft ? -out1 : out1,
                -portals - DropOf(type) - 0.5f * lift - Math.Clamp(height, -0.25f, 0),
                rear ? -along : along
            );
        return upgrader.vehicleInfo!.isBike ? place with { X = 0 } : place;
    }

    /// <summary>Metres that a heavy axle hangs lower.</summary>
    float DropOf(SuspensionTypes type) =>
        upgrader.EngineFitting.Model is 3 or 5
            ? 0
            : type switch
            {
                SuspensionTypes.CompSolidAxleLeafHD or SuspensionTypes.CompSolidAxleCoiloverHD =>
                    0.2f,
                SuspensionTypes.MonsterSolidAxleCoiloverHD => 0.3f,
                _ => 0,
            };

    /// <summary>Shows the gear case at the hub, above which a portal axle sits.</summary>
    void ShowGearCase(Wheel wheel, bool shown)
    {
        const string name = "GearCase";
        if (wheel.caliperModel is not { } hub || hub == null || shown == (hub.Find(name) != null))
            return;
        if (!shown)
        {
            GameObject.Destroy(hub.Find(name));
            return;
        }
        if (Resources.Load<GameObject>("Suspensions/Generic/GearCase") is not { } model)
            return;
        GameObject made = model.Copy(hub);
        made.Name = name;
        // The gear case sits on the inner side of the brake.
        made.LocalPosition = new Vector3(wheel.isLeft ? 0.12f : -0.12f, 0, 0);
        foreach (GameObject part in made.Tree())
            part.Layer = hub.Layer;
    }

    static void RaiseBrake(GameObject brake, float height)
    {
        if (brake != null && brake.Children is [var model, ..])
            model.LocalPosition = model.LocalPosition with { Y = height };
    }

    public static bool IsLeaf(SuspensionTypes type) =>
        type is >= SuspensionTypes.StockSolidAxleLeaf and <= SuspensionTypes.CompSolidAxleLeafHD;

    /// <summary>Speed at which a wheel drops: a short, stiff and lightly damped suspension is faster.</summary>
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
        return 1.5f + 14.5f * Maths.Clamp01((a + b + c) / 3);
    }

    public void ResetSuspensionToStock()
    {
        Set(
            frontSuspensionValues,
            upgrader.defaultFrontSuspensionTravel,
            upgrader.defaultFrontSuspensionRate,
            upgrader.defaultFrontSuspensionBumpRate,
            upgrader.defaultFrontSuspensionReboundRate,
            upgrader.defaultFrontARBRate
        );
        Set(
            rearSuspensionValues,
            upgrader.defaultRearSuspensionTravel,
            upgrader.defaultRearSuspensionRate,
            upgrader.defaultRearSuspensionBumpRate,
            upgrader.defaultRearSuspensionReboundRate,
            upgrader.defaultRearARBRate
        );
        ApplySuspension();

        static void Set(float[] v, float travel, float rate, float bump, float rebound, float bar)
        {
            Array.Clear(v);
            v[(int)SpringLength] = travel;
            v[(int)SpringStiffness] = rate;
            v[(int)ShockBump] = bump;
            v[(int)ShockRebound] = rebound;
            v[(int)SwayB] = bar;
        }
    }
}
