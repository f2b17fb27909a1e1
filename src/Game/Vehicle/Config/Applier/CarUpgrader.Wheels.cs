/*
 * Brings a build's wheel set-ups to the physical wheels, the body's mass and the drawn wheels.
 * SetupWheels is the full pass, while RefreshWheelsDynamic takes the values of a moving slider;
 * both reach ApplyWheelScales. That converts copies of the set-ups to metres, bounds the sizes,
 * sets up the wheels and derives the mass factors by which ApplySuspension scales springs and
 * dampers. SetupWheels also collects the stretch, lift and width offsets that PlaceOf adds when
 * the wheels are placed. The stock values must have been read before.
 */
using SuspensionTypes = Vostrane.Game.DefaultAttachmentData.SuspensionTypes;

namespace Vostrane.Game;

public partial class CarUpgrader
{
    /// <summary>
    /// Number of the model whose twin wheels SetWheel makes narrower.
    /// </summary>
    const int LilTimmy = 25;

    // Sizes of the wheels as they are, in metres.
    public float wheelRadius = 1;
    public float rimRadius = 0.5f;
    float wheelWidth = 0.2f;
    public float wheelTireWidth = 0.2f;
    public float wheelRearRadius = 1;
    float rimRearRadius = 0.5f;
    float wheelRearWidth = 0.2f;
    public float wheelRearTireWidth = 0.2f;
    public bool frontDually;
    bool rearDually;
    /// <summary>
    /// Twin flags at the last ApplyWheelScales; a difference makes it rebuild the models.
    /// </summary>
    bool lastFrontDually;
    bool lastRearDually;

    // The set-ups being applied, by WheelSetupSliders.
    float[] wheelValuesFront = [];
    float[] wheelValuesRear = [];
    public int tempFrontTireMat;
    public int tempRearTireMat;

    /// <summary>How much the level of the wheels counts on the ground as it is drawn.</summary>
    float lqTmult = 1;

    /// <summary>Springs grow with the mass of their wheels.</summary>
    float massIncreaseCoef = 1;
    /// <summary>
    /// Rewritten by ApplyWheelScales; 1 stands for wheels without mass.
    /// </summary>
    float massIncreaseCoefRear = 1;
    public bool setMud;

    // Metres that the axles' types and the fitted parts move the wheels.
    float additionalSuspensionStretchF;
    float additionalSuspensionLiftF;
    float additionalSuspensionWidthF;
    float additionalSuspensionStretchR;
    float additionalSuspensionLiftR;
    float additionalSuspensionWidthR;
    public float attachmentRearStretch;
    float finalFrontStretch;
    float finalRearStretch;
    float vehStretchMult = 1;

    /// <summary>How far a wish for a longer wheelbase goes, by suspension type.</summary>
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

    void SetupWheels()
    {
        if (WhlUpgradeLevel >= 3)
        {
            wheelSizeMult *= carWheelSizeMult;
            vehicleInfo!.CycleRearSteeringMode(0);
        }
        if (selectedPreset is { } build)
        {
            // The types come first, because loading the wheels weighs the body by type, and
            // stretch and offsets look them up too.
            TakeTypes(build);
            PrepareWheelValues(build);
            LoadWheelValues();
        }
        TakeStretch();
        RefreshAttachmentRearStretch();
        TakeOffsetsOfTypes();
        if (firstRefresh)
            PlaceAtStock();
        if (suspensionManager != null)
            suspensionManager!.Refresh();
        ShowWheels();
        // Set from the stock time rather than multiplied onto the current one, so repeated
        // refreshes don't add up.
        if (WhlUpgradeLevel == 0 && Driver is { } driver)
            driver.throttleTime = 2 * defaultThrottleTime;
        cDrivetrain!.SetTransmission(Drivetrain.Transmissions.AWD, 0);
        // Held within 20 to 100: a ratio of 0.5 gives 10 at level 1, raised to 20, and 40 at level
        // 4.
        cDrivetrain.differentialLockCoefficient = Math.Clamp(
            diffRatio * WhlUpgradeLevel * 20,
            20,
            100
        );
    }

    void TakeTypes(VehiclePreset build) =>
        (myFrontSuspension, myRearSuspension) = (
            build.frontSuspensionType,
            build.rearSuspensionType
        );

    void TakeStretch()
    {
        // Level 5 gives the full stretch and level 0 none. A type factor of 1.8, a wish of 0.1 and
        // level 3 make 0.108 with a multiplier of 1.
        float level = vehStretchMult * SuspUpgradeLevel / 5f;
        finalFrontStretch = StretchBy(myFrontSuspension) * frontStretch * level;
        finalRearStretch = StretchBy(myRearSuspension) * rearStretch * level;
    }

    /// <summary>
    /// The table is indexed by the enum's number, so its order must follow the enum. As uint a
    /// negative number turns huge and, like one past the end, gives 1.
    /// </summary>
    static float StretchBy(SuspensionTypes type) =>
        (uint)type < (uint)stretchByType.Length ? stretchByType[(int)type] : 1;

    void PrepareWheelValues(VehiclePreset build)
    {
        // Old builds are converted from levels. A set-up whose front width is zero or missing gets
        // stock sizes on both axles, and other builds stay as they are.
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
        // Padding keeps the values that aren't overwritten below, such as the twins at place 4.
        float[] v = Padded(old, 14);
        v[WheelSetupSliders.WheelRadius] = defaultWheelDiameterInch;
        v[WheelSetupSliders.RimRadius] = defaultRimDiameterInch;
        v[WheelSetupSliders.WheelWidth] = v[WheelSetupSliders.TireWidth] = defaultWheelWidthInch;
        v[WheelSetupSliders.TirePressure] = 45;
        return v;
    }

    void TakeOffsetsOfTypes()
    {
        if (suspensionManager == null)
            return;
        // The offset tables need an entry for each type in use. The rear stretch isn't taken here,
        // because RefreshAttachmentRearStretch joins it with that of the fitted parts.
        SuspensionManager s = suspensionManager!;
        (int front, int rear) = ((int)myFrontSuspension, (int)myRearSuspension);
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

    /// <summary>Until the axles stand and give every wheel its place.</summary>
    void PlaceAtStock()
    {
        for (int i = 0; i < Wheels.Length; i++)
            Wheels[i].Object.LocalPosition = whlDefPos[i];
    }

    void ShowWheels()
    {
        if (wheelMan == null)
            return;
        if (selectedPreset is not { } build)
        {
            wheelMan!.ResetWheels();
            return;
        }
        // Migration has to come before the models are built from this build.
        if (build.installedRims == -1)
            BuildMigration.HandleNewParts(build);
        if (firstRefresh)
            wheelMan!.ResetWheelsFromPreset(build, null);
        else
            wheelMan!.ResetForPreview();
    }

    /// <summary>Applies the build's wheel set-ups.</summary>
    public void LoadWheelValues()
    {
        VehiclePreset build = selectedPreset!;
        RefreshWheelsDynamic(
            build.frontWheelSetup,
            build.rearWheelSetup,
            build.frontTireMaterial,
            build.rearTireMaterial
        );
    }

    /// <summary>Applies given set-ups, as they stand while a slider moves.</summary>
    public void RefreshWheelsDynamic(float[] fronts, float[] rears, int frontMat, int rearMat)
    {
        (tempFrontTireMat, tempRearTireMat) = (frontMat, rearMat);
        wheelValuesFront = Padded(fronts, 14);
        wheelValuesRear = Padded(rears, 14);
        // The limits are worked out on the new values, before these are applied.
        RefreshWheelMinMaxLimits();
        CalcWheelLowHighLimits();
        ApplyWheelScales();
    }

    /// <summary>Radii and widths in metres; the other values as they are.</summary>
    static float[] MetrifyWheelValues(float[] src)
    {
        // Works on a copy so that the stored set-ups stay in inches; otherwise each further apply
        // would convert them again.
        float[] v = Padded(src, 14);
        // A total diameter becomes a radius: 31.5 inches is about 0.4 metres.
        v[0] = WheelConversion.TotalDiamInchToRadM(v[0]);
        v[1] = WheelConversion.TotalDiamInchToRadM(v[1]);
        v[2] = WheelConversion.InchToMm(v[2]) * 0.001f;
        v[5] = WheelConversion.InchToMm(v[5]) * 0.001f;
        return v;
    }

    /// <summary>Brings the set-ups to the physical wheels, the body's mass and the wheels one sees.</summary>
    public void ApplyWheelScales()
    {
        // Does nothing until both set-ups have been loaded.
        if (wheelMan == null || wheelValuesFront.Length == 0 || wheelValuesRear.Length == 0)
            return;
        float[] f = MetrifyWheelValues(wheelValuesFront);
        float[] r = MetrifyWheelValues(wheelValuesRear);
        (wheelRadius, rimRadius, wheelWidth, wheelTireWidth) = Sizes(f);
        (wheelRearRadius, rimRearRadius, wheelRearWidth, wheelRearTireWidth) = Sizes(r);
        (tirePressureMult, tirePressureRearMult) = (f[3] / 45, r[3] / 45);
        (frontDually, rearDually) = (f[4] > 0.95f, r[4] > 0.95f);
        // The multiplier is 1 at a set-up value of 45, so 36 gives 0.8.
        cAxles!.frontAxle.fakeTiresPressureMult = tirePressureMult;
        cAxles.rearAxle.fakeTiresPressureMult = tirePressureRearMult;
        // Must be set before the loop, because SetWheel asks GripOf, which multiplies the wheel
        // level by it.
        lqTmult = SettingsDataManager.hqTerrain.Value ? 1 : 0.9f;
        float front = 0;
        float rear = 0;
        foreach (Wheel wheel in Wheels)
            if (wheel.isRear())
                rear += SetWheel(wheel, r, tirePressureRearMult, rearDually);
            else
                front += SetWheel(wheel, f, tirePressureMult, frontDually);
        WeighBody();
        // With a stock mass of 1500 and front wheels of 60 in all, the front factor is 1.04. The
        // stock mass must not be zero.
        massIncreaseCoef = (defaultMass + front) / defaultMass;
        massIncreaseCoefRear = (defaultMass + rear) / defaultMass;
        bool other = frontDually != lastFrontDually || rearDually != lastRearDually;
        (lastFrontDually, lastRearDually) = (frontDually, rearDually);
        // Rebuilding is needed only when twins come or go, and it comes before the scaling below.
        if (other)
            wheelMan!.ResetForPreview();
        (f[0], f[1], r[0], r[1]) = (wheelRadius, rimRadius, wheelRearRadius, rimRearRadius);
        // The radii in both arrays have just been replaced by the bounded ones, so the drawn
        // wheels agree with the physical ones.
        wheelMan!.RefreshScalesDynamic(f, r, tempRearTireMat, tempFrontTireMat);
    }

    (float Radius, float Rim, float Width, float TireWidth) Sizes(float[] v)
    {
        float radius = Math.Clamp(v[0], 0.1f, 5);
        float scale = Math.Clamp(Object.WorldScale.Z, 0.01f, 1);
        // The upper bound wins here: a radius of 0.4 at full scale cuts a rim of 0.39 to 0.36, and
        // a radius of 0.1 allows just 0.09.
        return (radius, MathF.Min(MathF.Max(v[1], 0.1f), 0.9f * radius / scale), v[2], v[5]);
    }

    /// <summary>Answers the wheel's mass.</summary>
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
        // A single wheel of radius 0.4, rim 0.2 and both widths 0.25 weighs 11.2 + 1.25 = 12.45;
        // twins weigh 2.1 times that.
        float mass = 70 * 4 * radius * radius * width * count + 25 * (radius - rim) * tread * count;
        float load = mass + (twins ? 2 : 1) * width * (radius - rim) * (v[3] / 45) * 1000;
        wheel.mass = mass;
        // Heavier and fuller wheels pass on less torque. A load of 62.45 gives about 0.969 at the
        // rear; at the front, engine level 5 divides the load by 1.25, which gives about 0.975.
        wheel.wheelSizeTorqueMult = rear
            ? Math.Clamp(1 - 0.0005f * load, 0.1f, 1)
            : Math.Clamp(1 - 0.0005f * load / (1 + 0.05f * EngUpgradeLevel), 0.01f, 1);
        wheel.fakePressureMult = pressure;
        (wheel.sidewaysGripFactor, wheel.forwardGripFactor) = GripOf(rear);
        // Without a build the comparison with null is false, so there is no bead lock.
        wheel.hasBeadlock =
            (rear ? selectedPreset?.installedRearBeadlock : selectedPreset?.installedFrontBeadlock)
            > 0;
        // Comes last, after the wheel's new sizes, mass and grip are in.
        wheel.QuickRefreshNewWheelValues();
        return mass;

        // For twins on that model 0.3 becomes 0.24, and anything under 0.05 becomes 0.04. Other
        // widths are kept within 0.05 to 1.5.
        float Broad(float metres) =>
            twins && Model == LilTimmy
                ? metres < 0.05f
                    ? 0.04f
                    : MathF.Min(metres, 1.5f) * 0.8f
                : Math.Clamp(metres, 0.05f, 1.5f);
    }

    /// <summary>The set-up gives the weight without wheels and axles; those weigh for themselves.</summary>
    void WeighBody()
    {
        if (suspensionManager == null)
            return;
        VariableCenterOfMass masses = Object.GetOrAdd<VariableCenterOfMass>();
        masses.useDefaultMass = false;
        // Built from the stock mass each time, so changing axles back and forth adds nothing up.
        masses.baseMass =
            defaultMass
            + suspensionManager!.additionalMass[(int)myFrontSuspension]
            + suspensionManager.additionalMass[(int)myRearSuspension];
        masses.useMassAffectors = true;
        masses.RefreshAffectors();
        masses.UpdateMass();
    }

    /// <summary>Long load beds move the rear axle back; each kind counts once.</summary>
    public void RefreshAttachmentRearStretch()
    {
        attachmentRearStretch = vehicleInfo!.RearStretchOfParts();
        Log.Detail($"Attachment rear stretch is {attachmentRearStretch}");
        vehicleInfo.rearExtensionDistance = attachmentRearStretch;
        // Counts from one centimetre, in either direction.
        vehicleInfo.rearDistanceExtended = MathF.Abs(attachmentRearStretch) > 0.01f;
        vehicleInfo.UpdateRearBound();
        // PlaceOf subtracts this for rear wheels, so a positive value moves them back. It is
        // assigned afresh, which lets SetupWheels and FinishSuspRefresh both call this.
        additionalSuspensionStretchR =
            attachmentRearStretch
            + (
                suspensionManager == null
                    ? 0
                    : suspensionManager!.stretchOffsets[(int)myRearSuspension]
                        * suspensionManager.rearStretchMult
            );
    }

    /// <summary>After parts that may carry a spare wheel were fitted.</summary>
    public void RefreshSpare()
    {
        if (!startDone || wheelMan == null)
            return;
        Log.Detail($"{vehicleInfo!.Name} refreshing spares");
        // With a build, ApplyWheelScales goes along as a callback.
        if (selectedPreset == null)
            wheelMan!.ResetWheels();
        else
            wheelMan!.RefreshSpare(ApplyWheelScales);
    }

    /// <summary>In low range the tyres keep the grip they have, and nobody needs help at speed.</summary>
    public void SetLowGearWheelGrip(bool lowGearEngaged)
    {
        if (!startDone)
            return;
        if (Get<Arcader>() is { } help)
            help.Enabled = !lowGearEngaged;
        // Engaging low range leaves the wheels' grip untouched; leaving it writes the axles' grip
        // back.
        if (lowGearEngaged)
            return;
        // Wheels other than the two front ones, those of further axles included, take the rear
        // axle's grip.
        foreach (Wheel wheel in Wheels)
            wheel.forwardGripFactor = wheel.wheelPos is WheelPos.FRONT_LEFT or WheelPos.FRONT_RIGHT
                ? cAxles!.frontAxle.forwardGripFactor
                : cAxles!.rearAxle.forwardGripFactor;
    }

    /// <summary>For the workshop's view of a flexing suspension.</summary>
    public void FlexerWheels(bool enable)
    {
        foreach (Wheel wheel in cAxles!.allWheels)
            wheel.RefreshNewWheel(enable);
    }
}
