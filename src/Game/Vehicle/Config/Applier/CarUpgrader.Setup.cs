namespace Vostrane.Game;

public partial class CarUpgrader
{
    // Tuning multipliers of the stock values; 1 is unchanged.
    public float wheelSizeMult = 1;
    public float carWheelSizeMult { get; private set; } = 1;
    public float finalDriveWheelSizeMult { get; private set; } = 1;
    public float WheelAdjustmentSizeModifier { get; private set; } = 1;
    float wantedSmallWheelAdjustmentModifier = 1;
    float wantedLargeWheelAdjustmentModifier = 1;
    public float springRatioMult { get; private set; } = 1;
    public float damperMult { get; private set; } = 1;
    public float rebound { get; private set; } = 1;
    public float swayBarMult { get; private set; } = 1;
    public float rideHeightMult = 1;
    public float rearSpringRatioMult { get; private set; } = 1;
    public float rearDamperMult { get; private set; } = 1;
    public float rearRebound { get; private set; } = 1;
    public float rearSwayBarMult { get; private set; } = 1;
    public float rearRideHeight = 1;
    public float tirePressureMult = 1;
    public float tirePressureRearMult = 1;

    /// <summary>Share of the braking at the front.</summary>
    public float brakeBias { get; private set; } = 0.5f;
    public float diffRatio { get; private set; } = 1;
    public float finalDriveMult { get; private set; } = 1;
    public bool portalAxles { get; private set; }
    bool backfireMuffled;
    public bool forcedInductionMuffled { get; private set; }

    // Metres.
    public float axleTrackWidth { get; private set; }
    public float rearAxleTrack { get; private set; }
    public float frontStretch { get; private set; }
    public float rearStretch { get; private set; }

    /// <summary>Forward grip at the front, compared with its stock value.</summary>
    public float totalGripMult { get; private set; } = 1;

    public void InitializeCarTypeSpecifics()
    {
        if (aiCar)
        {
            (EngUpgradeLevel, SuspUpgradeLevel, WhlUpgradeLevel) = (
                aiEngineUpgradeLevel,
                aiSuspensionUpgradeLevel,
                aiWheelUpgradeLevel
            );
            return;
        }
        if (selectedPreset is not { } build)
            return;
        EngUpgradeLevel = Math.Clamp(build.engineUpgradeLevel, 0, 7);
        SuspUpgradeLevel = Math.Clamp(build.suspensionUpgradeLevel, 0, 5);
        WhlUpgradeLevel = Math.Clamp(build.wheelUpgradeLevel, 0, 10);
        if (build.auxValues.Length <= AuxIndex.WinchLevel)
            build.auxValues = new int[40];
        winchLevel = Math.Clamp(build.auxValues[AuxIndex.WinchLevel], 0, 10);
        Log.Detail($"this truck is {currenttruck}");
    }

    /// <summary>Applies the tuning sliders, which are neutral at 4.</summary>
    public void RefreshSetup()
    {
        finalDriveWheelSizeMult = 1 + 0.05f * WheelFitting.wheelRadiusLevel;
        if (aiCar)
        {
            RefreshRivalSetup();
            return;
        }
        int[] v = selectedPreset!.setupValues;
        int[] a = selectedPreset.auxValues;
        SetWheelSizeMult(1 + 0.3f * (v[SetupIndex.WheelSize] - 4));
        SetSpringMults(v, a);
        rearRideHeight = RideHeight(a[AuxIndex.RearRideHeight]);
        rideHeightMult = RideHeight(v[SetupIndex.FrontRideHeight]);
        if (v[SetupIndex.FrontSwayBar] == 1)
        {
            swayBarMult = 0;
            rideHeightMult *= RiseWithoutBar(v[SetupIndex.FrontSpring]);
        }
        if (a[AuxIndex.RearSwayBar] == 1)
        {
            rearSwayBarMult = 0;
            rearRideHeight *= RiseWithoutBar(a[AuxIndex.RearSpring]);
        }
        tirePressureMult = Pressure(
            v[SetupIndex.FrontTyrePressure],
            selectedPreset.installedFrontBeadlock
        );
        tirePressureRearMult = Pressure(
            a[AuxIndex.RearTyrePressure],
            selectedPreset.installedRearBeadlock
        );
        brakeBias = 0.166f * (v[SetupIndex.BrakeBias] - 1);
        diffRatio = 0.166f * (v[SetupIndex.Differential] - 1);
        bool tracks = cDrivetrain!.carController is { tankSteer: true };
        finalDriveMult = VehicleSpec.Slide(v[SetupIndex.FinalDrive], 0.2f, tracks ? 0.2f : 0.15f);
        float track = 0.025f * Math.Clamp((SuspUpgradeLevel + WhlUpgradeLevel) * 0.25f, 1, 3);
        axleTrackWidth = track * v[SetupIndex.FrontTrackWidth];
        rearAxleTrack = track * a[AuxIndex.RearTrackWidth];
        portalAxles = v[SetupIndex.PortalAxles] == 1;
        backfireMuffled = v[SetupIndex.MuffledBackfire] == 1;
        forcedInductionMuffled = v[SetupIndex.MuffledInduction] == 1;
        frontStretch = 0.1f * a[AuxIndex.FrontStretch];
        rearStretch = 0.1f * a[AuxIndex.RearStretch];
    }

    void SetWheelSizeMult(float value)
    {
        wheelSizeMult = value;
        WheelAdjustmentSizeModifier =
            value == 1 ? 1
            : value > 1 ? wantedLargeWheelAdjustmentModifier
            : wantedSmallWheelAdjustmentModifier;
    }

    /// <summary>
    /// Sets the spring multipliers from the sliders. Models with limits take the positions as places between those, see
    /// the conversion of older builds.
    /// </summary>
    void SetSpringMults(int[] v, int[] a)
    {
        bool limits = SuspensionFitting.hasSuspensionLimits;
        springRatioMult = Spring(v[SetupIndex.FrontSpring]);
        rearSpringRatioMult = Spring(a[AuxIndex.RearSpring]);
        damperMult = Damper(v[SetupIndex.FrontDamper]);
        rearDamperMult = Damper(a[AuxIndex.RearDamper]);
        rebound = Damper(a[AuxIndex.FrontRebound]);
        rearRebound = Damper(a[AuxIndex.RearRebound]);
        swayBarMult = Bar(v[SetupIndex.FrontSwayBar]);
        rearSwayBarMult = Bar(a[AuxIndex.RearSwayBar]);

        float Spring(int x) => limits ? (x - 1) / 5f : VehicleSpec.Slide(x, 1.5f, 0.16f);
        float Damper(int x) => limits ? (x - 1) * 0.25f : VehicleSpec.Slide(x, 0.2f, 0.3f);
        float Bar(int x) => limits ? (x - 1) / 6f : VehicleSpec.Slide(x, 0.4f, 0.3f);
    }

    float RideHeight(int x)
    {
        float change =
            x > 4 ? 3 * (x - 4)
            : x >= 1 ? x - 5
            : (x - 5) * (1 + MathF.Min(-x / 6f, 1) * (negativeRideHeightMult - 1));
        return 1 + springLengthMult * 0.06f * SuspUpgradeLevel * change;
    }

    static float RiseWithoutBar(int spring) =>
        spring switch
        {
            1 => 1.6f,
            2 => 1.2f,
            _ => 1,
        };

    static float Pressure(int x, int beadlock) =>
        Maths.Clamp01(0.166f * (x - 1) * (beadlock == 0 ? 1.1f : 1));

    (int Size, int Damping, int Height, int Pressure)? rivalTaste;

    /// <summary>
    /// Tunes a rival by chance, but only once: the next refresh must not make another vehicle of him.
    /// </summary>
    void RefreshRivalSetup()
    {
        (int size, int damping, int height, int pressure) = rivalTaste ??= (
            Chance.Game.Range(-1, 1),
            Chance.Game.Range(-2, 2),
            Chance.Game.Range(-2, 2),
            Chance.Game.Range(1, 4)
        );
        SetWheelSizeMult(1 + 0.2f * size);
        damperMult = swayBarMult = 1 + damping * (damping > 0 ? 1 : 0.3f);
        springRatioMult = 1 + damping * (damping > 0 ? 0.5f : 0.06f);
        rideHeightMult = 1 + springLengthMult * 0.06f * SuspUpgradeLevel * height;
        tirePressureMult = 0.166f * pressure;
        portalAxles = false;
    }

    /// <summary>Brings the player's driving aids to the controller.</summary>
    public void RefreshAssists()
    {
        if (aiCar || cMCC == null)
            return;
        DrivingAssistanceManager.ApplyTo(cMCC!);
    }

    public void CalculateTotalGrip() =>
        totalGripMult = cAxles!.frontAxle.forwardGripFactor / defaultFrontForwardGrip;

    /// <summary>Works out the centre of mass: better suspensions carry the weight lower.</summary>
    void CalculateCenterOfMass()
    {
        if (tCom == null)
            return;
        float y = defaultComHeight * (1 - comAdjustmentFactor * SuspUpgradeLevel);
        y = MathF.Min(y < 0.1f ? 0.1f : y, 10);
        y = MathF.Max(y, FindMinComHeight());
        tCom!.LocalPosition = tCom.LocalPosition with { Y = y };
        VariableCenterOfMass masses = Object.GetOrAdd<VariableCenterOfMass>();
        masses.centerOfMass = tCom.LocalPosition;
        if (firstRefresh)
            masses.previousCombinedCenterOfMass = tCom.LocalPosition;
        masses.useMassAffectors = true;
        masses.RefreshAffectors();
        vehicleInfo!.vCom = masses;
        // Setting up the wheels goes back to the centre that was wanted last.
        Get<CarDynamics>()!.wantedCOG = tCom.LocalPosition;
    }

    /// <summary>Lowest height for the centre of mass, a little below the body's lowest point.</summary>
    float FindMinComHeight()
    {
        Vector3[] corners = vehicleInfo!.Size.BodyCorners;
        if (corners.Length == 0)
            return -10;
        Vector3 lowest = corners.MinBy(static corner => corner.Y);
        Log.Detail($"Lowest vertex is at {lowest}");
        return lowest.Y - 0.35f;
    }

    /// <summary>
    /// Sets brakes and response times: better engines answer the pedal sooner, better suspensions brakes and steering.
    /// </summary>
    void CalculateBrakes()
    {
        if (Driver is not { } driver)
            return;
        driver.brakesTime = Quicker(defaultBrakesTime - 0.15f * SuspUpgradeLevel);
        driver.brakesReleaseTime = Quicker(defaultBrakesReleaseTime - 0.08f * SuspUpgradeLevel);
        driver.steerTime = aiCar
            ? MathF.Max(defaultSteerTime - 0.15f * SuspUpgradeLevel, 0.3f)
            : MathF.Max(defaultSteerTime * (1 - 0.1f * SuspUpgradeLevel), 0.6f);
        float level = aiCar ? 0 : EngUpgradeLevel;
        driver.throttleTime =
            WhlUpgradeLevel == 0
                ? 2 * defaultThrottleTime
                : MathF.Max(defaultThrottleTime * (1 - 0.1f * level), 0.1f);
        driver.throttleReleaseTime = MathF.Max(
            defaultThrottleReleaseTime * (1 - 0.08f * level),
            0.1f
        );
        driver.steerReleaseTime = MathF.Max(defaultSteerReleaseTime * (1 - 0.08f * level), 0.15f);

        static float Quicker(float time) => time < 0.01f ? 0.05f : time;
    }

    void UpdateCosmetics()
    {
        cAxles!.mudMult = WheelFitting.setMud ? 1.75f : 1;
        cAxles.SetWheels();
        Get<CarDynamics>()!.SetUpWheels();
        vehicleInfo!.RefreshRearSteering();
        if (Driver != null)
            Driver!.UpdateWheels();
        Drivetrain d = cDrivetrain!;
        d.Engine.ResetRPM();
        if (aiCar)
            d.Engine.aiSpeedLimit = d.Engine.SpeedLimitOf((int)EngUpgradeLevel) - 5;
        else
            d.Engine.SetEngineUpgradeLevel();
        foreach (Wheel wheel in cAxles.allWheels)
        {
            wheel.upgradeLevel = WhlUpgradeLevel;
            wheel.RefreshNewWheel(false);
        }
    }
}
