using SuspensionTypes = Vostrane.Game.DefaultAttachmentData.SuspensionTypes;

namespace Vostrane.Game;

public sealed partial class WheelFitting(CarUpgrader upgrader)
{
    const int LilTimmy = 25;

    // Sizes of the wheels as they are, in metres.
    public float wheelRadius { get; private set; } = 1;
    public float rimRadius = 0.5f;
    public float wheelWidth { get; private set; } = 0.2f;
    public float wheelTireWidth { get; private set; } = 0.2f;
    public float wheelRearRadius { get; private set; } = 1;
    float rimRearRadius = 0.5f;
    public float wheelRearWidth { get; private set; } = 0.2f;
    public float wheelRearTireWidth { get; private set; } = 0.2f;
    public bool frontDually { get; private set; }
    public bool rearDually { get; private set; }
    bool lastFrontDually;
    bool lastRearDually;

    // The set-ups being applied, by WheelSetupSliders.
    float[] wheelValuesFront = [];
    float[] wheelValuesRear = [];
    public int tempFrontTireMat;
    public int tempRearTireMat;

    /// <summary>How much the level of the wheels counts on the ground as it is drawn.</summary>
    public float lqTmult { get; private set; } = 1;

    /// <summary>Springs grow with the mass of their wheels.</summary>
    public float massIncreaseCoef { get; private set; } = 1;
    public float massIncreaseCoefRear { get; private set; } = 1;

    /// <summary>Tyres as tall as these carry mud along: it holds the vehicle back until it has flown off.</summary>
    public bool setMud => wheelRadius > 0.7f;

    // Metres that the axles' types and the fitted parts move the wheels.
    public float additionalSuspensionStretchF { get; private set; }
    public float additionalSuspensionLiftF { get; private set; }
    public float additionalSuspensionWidthF { get; private set; }
    public float additionalSuspensionStretchR { get; private set; }
    public float additionalSuspensionLiftR { get; private set; }
    public float additionalSuspensionWidthR { get; private set; }
    public float attachmentRearStretch { get; private set; }
    public float finalFrontStretch { get; private set; }
    public float finalRearStretch { get; private set; }
    float vehStretchMult = 1;

    /// <summary>Share of a wished longer wheelbase that each suspension type allows.</summary>
    static readonly float[] stretchByType =
    [
        0,
        0.3f,
        0.3f,
        0.3f,
        1,
        1,
        1,
        1.8f,
        1,
        1.5f,
        1.5f,
        1.5f,
        1.5f,
        0.25f,
        0.25f,
        0.25f,
    ];

    public void SetupWheels()
    {
        if (upgrader.WhlUpgradeLevel >= 3)
            upgrader.wheelSizeMult *= upgrader.carWheelSizeMult;
        if (upgrader.selectedPreset is { } build)
        {
            TakeTypes(build);
            PrepareWheelValues(build);
            LoadWheelValues();
        }
        TakeStretch();
        RefreshAttachmentRearStretch();
        TakeOffsetsOfTypes();
        if (upgrader.firstRefresh)
            PlaceAtStock();
        if (upgrader.suspensionManager != null)
            upgrader.suspensionManager!.Refresh();
        ShowWheels();
        upgrader.cDrivetrain!.Differentials.SetTransmission(Differentials.Transmissions.AWD, 0);
        upgrader.cDrivetrain.Differentials.differentialLockCoefficient = Math.Clamp(
            upgrader.diffRatio * upgrader.WhlUpgradeLevel * 20,
            20,
            100
        );
    }

    public void TakeTypes(VehiclePreset build) =>
        (
            upgrader.SuspensionFitting.myFrontSuspension,
            upgrader.SuspensionFitting.myRearSuspension
        ) = (build.frontSuspensionType, build.rearSuspensionType);

    public void TakeStretch()
    {
        float level = vehStretchMult * upgrader.SuspUpgradeLevel / 5f;
        finalFrontStretch =
            StretchBy(upgrader.SuspensionFitting.myFrontSuspension) * upgrader.frontStretch * level;
        finalRearStretch =
            StretchBy(upgrader.SuspensionFitting.myRearSuspension) * upgrader.rearStretch * level;
    }

    static float StretchBy(SuspensionTypes type) =>
        (uint)type < (uint)stretchByType.Length ? stretchByType[(int)type] : 1;

    public void PrepareWheelValues(VehiclePreset build)
    {
        if (!build.hasNewWheelValues)
        {
            RefreshOldWheel();
            ConvertWheelValues();
        }
        else if (build.frontWheelSetup.ElementAtOrDefault(WheelSetupSliders.WheelWidth) == 0)
        {
            build.frontWheelSetup = StockWheelValues(build.frontWheelSetup);
            build.rearWheelSetup = StockWheelValues(build.rearWheelSetup);
        }
    }

    float[] StockWheelValues(float[] old)
    {
        float[] v = SuspensionFitting.Padded(old, 14);
        v[WheelSetupSliders.WheelRadius] = upgrader.defaultWheelDiameterInch;
        v[WheelSetupSliders.RimRadius] = upgrader.defaultRimDiameterInch;
        v[WheelSetupSliders.WheelWidth] = v[WheelSetupSliders.TireWidth] =
            upgrader.defaultWheelWidthInch;
        v[WheelSetupSliders.TirePressure] = 45;
        return v;
    }

    public void TakeOffsetsOfTypes()
    {
        if (upgrader.suspensionManager == null)
            return;
        SuspensionManager s = upgrader.suspensionManager!;
        (int front, int rear) = (
            (int)upgrader.SuspensionFitting.myFrontSuspension,
            (int)upgrader.SuspensionFitting.myRearSuspension
        );
        (additionalSuspensionStretchF, additionalSuspensionLiftF, additionalSuspensionWidthF) = (
            s.stretchOffsets[front],
            s.liftOffsets[front],
            s.widthOffsets[front]
        );
        (additionalSuspensionLiftR, additionalSuspensionWidthR) = (
            s.liftOffsets[rear],
            s.widthOffsets[rear]
        );
    }

    /// <summary>
    /// Places the wheels at their stock positions until the axles stand and give every wheel its place.
    /// </summary>
    void PlaceAtStock()
    {
        for (int i = 0; i < upgrader.Wheels.Length; i++)
            upgrader.Wheels[i].Object.LocalPosition = upgrader.whlDefPos[i];
    }

    void ShowWheels()
    {
        if (upgrader.wheelMan == null)
            return;
        if (upgrader.selectedPreset is not { } build)
        {
            upgrader.wheelMan!.ResetWheels();
            return;
        }
        if (build.installedRims == -1)
            BuildMigration.HandleNewParts(build);
        if (upgrader.firstRefresh)
            upgrader.wheelMan!.ResetWheelsFromPreset(build, null);
        else
            upgrader.wheelMan!.ResetForPreview();
    }

    /// <summary>Applies the build's wheel set-ups.</summary>
    public void LoadWheelValues()
    {
        VehiclePreset build = upgrader.selectedPreset!;
        RefreshWheelsDynamic(
            build.frontWheelSetup,
            build.rearWheelSetup,
            build.frontTireMaterial,
            build.rearTireMaterial
        );
    }

    /// <summary>Applies given set-ups while a slider moves.</summary>
    public void RefreshWheelsDynamic(float[] fronts, float[] rears, int frontMat, int rearMat)
    {
        (tempFrontTireMat, tempRearTireMat) = (frontMat, rearMat);
        wheelValuesFront = SuspensionFitting.Padded(fronts, 14);
        wheelValuesRear = SuspensionFitting.Padded(rears, 14);
        RefreshWheelMinMaxLimits();
        CalcWheelLowHighLimits();
        ApplyWheelScales();
    }

    /// <summary>Converts radii and widths to metres; the other values stay as they are.</summary>
    static float[] MetrifyWheelValues(float[] src)
    {
        float[] v = SuspensionFitting.Padded(src, 14);
        v[0] = WheelConversion.TotalDiamInchToRadM(v[0]);
        v[1] = WheelConversion.TotalDiamInchToRadM(v[1]);
        v[2] = WheelConversion.InchToMm(v[2]) * 0.001f;
        v[5] = WheelConversion.InchToMm(v[5]) * 0.001f;
        return v;
    }

    /// <summary>Brings the set-ups to the physical wheels, the body's mass and the wheels one sees.</summary>
    public void ApplyWheelScales()
    {
        if (
            upgrader.wheelMan == null
            || wheelValuesFront.Length == 0
            || wheelValuesRear.Length == 0
        )
            return;
        float[] f = MetrifyWheelValues(wheelValuesFront);
        float[] r = MetrifyWheelValues(wheelValuesRear);
        (wheelRadius, rimRadius, wheelWidth, wheelTireWidth) = Sizes(f);
        (wheelRearRadius, rimRearRadius, wheelRearWidth, wheelRearTireWidth) = Sizes(r);
        (upgrader.tirePressureMult, upgrader.tirePressureRearMult) = (f[3] / 45, r[3] / 45);
        (frontDually, rearDually) = (f[4] > 0.95f, r[4] > 0.95f);
        upgrader.cAxles!.frontAxle.fakeTiresPressureMult = upgrader.tirePressureMult;
        upgrader.cAxles.rearAxle.fakeTiresPressureMult = upgrader.tirePressureRearMult;
        lqTmult = SettingsDataManager.hqTerrain.Value ? 1 : 0.9f;
        float front = 0;
        float rear = 0;
        foreach (Wheel wheel in upgrader.Wheels)
            if (wheel.isRear())
                rear += SetWheel(wheel, r, upgrader.tirePressureRearMult, rearDually);
            else
                front += SetWheel(wheel, f, upgrader.tirePressureMult, frontDually);
        WeighBody();
        massIncreaseCoef = (upgrader.defaultMass + front) / upgrader.defaultMass;
        massIncreaseCoefRear = (upgrader.defaultMass + rear) / upgrader.defaultMass;
        bool other = frontDually != lastFrontDually || rearDually != lastRearDually;
        (lastFrontDually, lastRearDually) = (frontDually, rearDually);
        if (other)
            upgrader.wheelMan!.ResetForPreview();
        (f[0], f[1], r[0], r[1]) = (wheelRadius, rimRadius, wheelRearRadius, rimRearRadius);
        upgrader.wheelMan!.RefreshScalesDynamic(f, r, tempRearTireMat, tempFrontTireMat);
    }

    (float Radius, float Rim, float Width, float TireWidth) Sizes(float[] v)
    {
        float radius = Math.Clamp(v[0], 0.1f, 5);
        float scale = Math.Clamp(upgrader.Object.WorldScale.Z, 0.01f, 1);
        return (radius, MathF.Min(MathF.Max(v[1], 0.1f), 0.9f * radius / scale), v[2], v[5]);
    }

    /// <summary>Sets up a wheel, and answers its mass.</summary>
    float SetWheel(Wheel wheel, float[] v, float pressure, bool twins)
    {
        bool rear = wheel.isRear();
        (float radius, float rim) = rear
            ? (wheelRearRadius, rimRearRadius)
            : (wheelRadius, rimRadius);
        float width = Broad(v[2]);
        float tread = Broad(v[5]);
        (wheel.dually, wheel.radius, wheel.rimRadius) = (twins, radius, rim);
        (wheel.width, wheel.tireWidth) = (width, tread);
        float count = twins ? 2.1f : 1;
        float mass = 70 * 4 * radius * radius * width * count + 25 * (radius - rim) * tread * count;
        float load = mass + (twins ? 2 : 1) * width * (radius - rim) * (v[3] / 45) * 1000;
        wheel.mass = mass;
        wheel.wheelSizeTorqueMult = rear
            ? Math.Clamp(1 - 0.0005f * load, 0.1f, 1)
            : Math.Clamp(1 - 0.0005f * load / (1 + 0.05f * upgrader.EngUpgradeLevel), 0.01f, 1);
        wheel.fakePressureMult = pressure;
        (wheel.sidewaysGripFactor, wheel.forwardGripFactor) = upgrader.SuspensionFitting.GripOf(
            rear
        );
        wheel.hasBeadlock =
            (
                rear
                    ? upgrader.selectedPreset?.installedRearBeadlock
                    : upgrader.selectedPreset?.installedFrontBeadlock
            ) > 0;
        wheel.QuickRefreshNewWheelValues();
        return mass;

        float Broad(float metres) =>
            twins && upgrader.EngineFitting.Model == LilTimmy
                ? metres < 0.05f
                    ? 0.04f
                    : MathF.Min(metres, 1.5f) * 0.8f
                : Math.Clamp(metres, 0.05f, 1.5f);
    }

    /// <summary>
    /// Sets the body's mass. The set-up gives the weight without wheels and axles; those weigh for themselves.
    /// </summary>
    void WeighBody()
    {
        if (upgrader.suspensionManager == null)
            return;
        VariableCenterOfMass masses = upgrader.Object.GetOrAdd<VariableCenterOfMass>();
        masses.useDefaultMass = false;
        masses.baseMass =
            upgrader.defaultMass
            + upgrader.suspensionManager!.additionalMass[
                (int)upgrader.SuspensionFitting.myFrontSuspension
            ]
            + upgrader.suspensionManager.additionalMass[
                (int)upgrader.SuspensionFitting.myRearSuspension
            ];
        masses.useMassAffectors = true;
        masses.RefreshAffectors();
        masses.UpdateMass();
    }

    /// <summary>Long load beds move the rear axle back; each kind counts once.</summary>
    public void RefreshAttachmentRearStretch()
    {
        attachmentRearStretch = upgrader.vehicleInfo!.Size.RearStretchOfParts();
        Log.Detail($"Attachment rear stretch is {attachmentRearStretch}");
        upgrader.vehicleInfo.Size.rearExtensionDistance = attachmentRearStretch;
        upgrader.vehicleInfo.Size.rearDistanceExtended = MathF.Abs(attachmentRearStretch) > 0.01f;
        upgrader.vehicleInfo.Size.UpdateRearBound();
        additionalSuspensionStretchR =
            attachmentRearStretch
            + (
                upgrader.suspensionManager == null
                    ? 0
                    : upgrader.suspensionManager!.stretchOffsets[
                        (int)upgrader.SuspensionFitting.myRearSuspension
                    ] * upgrader.suspensionManager.rearStretchMult
            );
    }

    /// <summary>Refreshes the spare wheels after parts that may carry one were fitted.</summary>
    public void RefreshSpare()
    {
        if (!upgrader.startDone || upgrader.wheelMan == null)
            return;
        Log.Detail($"{upgrader.vehicleInfo!.Name} refreshing spares");
        if (upgrader.selectedPreset == null)
            upgrader.wheelMan!.ResetWheels();
        else
            upgrader.wheelMan!.RefreshSpare(ApplyWheelScales);
    }

    /// <summary>Sets the grip in low range: tyres keep what they have, and nobody needs help at speed.</summary>
    public void SetLowGearWheelGrip(bool lowGearEngaged)
    {
        if (!upgrader.startDone)
            return;
        if (upgrader.Get<Arcader>() is { } help)
            help.Enabled = !lowGearEngaged;
        if (lowGearEngaged)
            return;
        foreach (Wheel wheel in upgrader.Wheels)
            wheel.forwardGripFactor = wheel.wheelPos is WheelPos.FRONT_LEFT or WheelPos.FRONT_RIGHT
                ? upgrader.cAxles!.frontAxle.forwardGripFactor
                : upgrader.cAxles!.rearAxle.forwardGripFactor;
    }

    /// <summary>Switches the wheels for the workshop's view of a flexing suspension.</summary>
    public void FlexerWheels(bool enable)
    {
        foreach (Wheel wheel in upgrader.cAxles!.allWheels)
            wheel.RefreshNewWheel(enable);
    }
}
