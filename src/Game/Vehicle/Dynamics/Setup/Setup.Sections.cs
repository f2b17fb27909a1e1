namespace Vostrane.Game;

public partial class Setup
{
    const int MostGears = 20;

    /// <summary>Reads all sections in their order.</summary>
    void TakeAll()
    {
        if (Has("body"))
            TakeBody();
        if (Has("engine"))
            TakeEngine();
        if (Has("transmission"))
            TakeTransmission();
        ForEachAxle(TakeSuspension);
        ForEachAxle(TakeBrakes);
        Take("brakes", "frontRearBrakeBalance", ref cardynamics.frontRearBrakeBalance);
        Take("brakes", "frontRearHandBrakeBalance", ref cardynamics.frontRearHandBrakeBalance);
        ForEachAxle(TakeTires);
        ForEachAxle(TakeWheels);
        TakeWings();
        if (Has("controllerType"))
            TakeControllerType();
        foreach (Component part in Object.Components)
            if (part is CarController driver && part != null)
                TakeController(driver);
        TakeArcader();
        TakeFuelTanks();
        TakeForceFeedBack();
    }

    bool Has(string section) => setupFileText.Contains($"[{section}]", StringComparison.Ordinal);

    void ForEachAxle(Action<Axle, string> take)
    {
        take(axles.frontAxle, "frontAxle");
        take(axles.rearAxle, "rearAxle");
        for (int i = 0; i < axles.otherAxles.Length; i++)
            take(axles.otherAxles[i], $"otherAxle{i + 1}");
    }

    void TakeBody()
    {
        RigidBody body = Get<RigidBody>()!;
        // A variant keeps its own mass and centre of mass.
        if (vehicleInfo is not { isVariant: true })
        {
            float weight = body.Mass;
            Take("body", "weight", ref weight);
            body.Mass = weight;
            Take("body", "weightRepartition", ref cardynamics.frontRearWeightRepartition);
            Vector3 centre =
                cardynamics.centerOfMass != null
                    ? cardynamics.centerOfMass!.LocalPosition
                    : body.CentreOfMass;
            if (Take("body", "centerOfMass", ref centre))
                cardynamics.SetCenterOfMass(centre);
        }
        else
            Take("body", "weightRepartition", ref cardynamics.frontRearWeightRepartition);
        Take("body", "inertiaFactor", ref cardynamics.inertiaFactor);
        if (aerodynamicResistance == null)
            return;
        Take("body", "dragCoefficent", ref aerodynamicResistance!.Cx);
        Take("body", "dragArea", ref aerodynamicResistance.Area);
    }

    void TakeEngine()
    {
        Drivetrain d = drivetrain;
        const string section = "engine";
        EngineSpec usual = d.Engine.Spec;
        List<(float Rpm, float Torque)> rows = TorqueRows();
        EngineSpec engine = usual with
        {
            minRPM = Number(section, "minRPM", usual.minRPM),
            maxRPM = Number(section, "maxRPM", usual.maxRPM),
            torqueRPMValues = rows,
            revLimiterTime = Number(section, "revLimiterTime", usual.revLimiterTime),
            engineInertia = Number(section, "engineInertia", usual.engineInertia),
            engineFrictionFactor = Number(
                section,
                "engineFrictionFactor",
                usual.engineFrictionFactor
            ),
        };
        if (rows.Count == 0)
            engine = engine with
            {
                maxPower = Number(section, "maxPower", usual.maxPower),
                maxPowerRPM = Number(section, "maxPowerRPM", usual.maxPowerRPM),
                maxTorque = Number(section, "maxTorque", usual.maxTorque),
                maxTorqueRPM = Number(section, "maxTorqueRPM", usual.maxTorqueRPM),
            };
        else if (engine.maxRPM == 0)
            engine = engine with { maxRPM = rows.FindLast(static row => row.Torque > 0).Rpm };
        d.Engine.Fit(rows.Count == 0 ? engine : engine.WithMeasuredPower());
        Take(section, "canStall", ref d.Engine.canStall);
        Take(section, "revLimiter", ref d.Engine.revLimiter);
        Take(section, "engineOrientation", ref d.Engine.engineOrientation);
        (float litres, float speed) = (
            d.Engine.fuelConsumptionAtCostantSpeed,
            d.Engine.fuelConsumptionSpeed
        );
        Take(section, "fuelConsumptionAtCostantSpeed", ref litres);
        Take(section, "fuelConsumptionSpeed", ref speed);
        (d.Engine.fuelConsumptionAtCostantSpeed, d.Engine.fuelConsumptionSpeed) = (litres, speed);
    }

    /// <summary>Rows of engine speed and torque take the place of the peak values.</summary>
    List<(float Rpm, float Torque)> TorqueRows()
    {
        List<(float Rpm, float Torque)> rows = [];
        foreach (System.Text.RegularExpressions.Match row in TorqueRow().Matches(setupFileText))
        {
            string[] words = row.Value.Split('=')[^1].Split(',');
            if (
                words.Length >= 2
                && TextSection.TryNumber(words[0], out float rpm)
                && TextSection.TryNumber(words[1].Split('#')[0], out float torque)
            )
                rows.Add((rpm, torque));
            else
                Malformed("torque-curve", "engine", row.Value, "is no engine speed and torque");
        }
        return rows;
    }

    void TakeTransmission()
    {
        Drivetrain d = drivetrain;
        const string section = "transmission";
        if (
            Enum.TryParse(
                LoadValue("transmissionType", section),
                out Differentials.Transmissions layout
            )
            && layout != Differentials.Transmissions.XWD
        )
            d.Differentials.transmission = layout;
        int gears = d.Gearbox.gearRatios.Length - 2;
        Take(section, "gears", ref gears);
        if (gears is < 1 or > MostGears)
            Malformed("gears", section, gears.ToString(), $"gears are not 1 to {MostGears}");
        else if (LoadValue("gears", section).Length > 0)
            d.Gearbox.gearRatios = new float[gears + 2];
        if (d.Gearbox.gearRatios.Length > 0)
            Take(section, "gear-ratio-r", ref d.Gearbox.gearRatios[0]);
        for (int gear = 1; gear + 1 < d.Gearbox.gearRatios.Length; gear++)
            Take(section, $"gear-ratio-{gear}", ref d.Gearbox.gearRatios[gear + 1]);
        GearboxSpec usual = d.Gearbox.Spec;
        d.Gearbox.Fit(
            usual with
            {
                finalDriveRatio = Number(section, "finalDriveRatio", usual.finalDriveRatio),
                shiftUpRPM = Number(section, "shiftUpRPM", usual.shiftUpRPM),
                shiftTime = Number(section, "shiftTime", usual.shiftTime),
            }
        );
        Take(section, "drivetrainInertia", ref d.Differentials.drivetrainInertia);
        Take(
            section,
            "differentialLockCoefficient",
            ref d.Differentials.differentialLockCoefficient
        );
        Take(section, "shifter", ref d.Gearbox.shifter);
        Take(section, "automatic", ref d.Gearbox.automatic);
        Take(section, "autoReverse", ref d.Gearbox.autoReverse);
        Take(section, "shiftDownRPM", ref d.Gearbox.shiftDownRPM);
        Take(section, "clutchMaxTorque", ref d.clutch.maxTorque);
        Take(section, "autoClutch", ref d.clutch.autoClutch);
        Take(section, "engageRPM", ref d.clutch.engageRPM);
        Take(section, "disengageRPM", ref d.clutch.disengageRPM);
        d.clutch.reverseEngageRPM =
            d.clutch.engageRPM + (d.Engine.maxRPM - d.clutch.engageRPM) * 0.75f;
    }

    void TakeSuspension(Axle axle, string name)
    {
        string section = $"suspensions-{name}";
        Take(section, "suspensionTravel", ref axle.suspensionTravel);
        Take(section, "suspensionRate", ref axle.suspensionRate);
        Take(section, "bumpRate", ref axle.bumpRate);
        Take(section, "reboundRate", ref axle.reboundRate);
        Take(section, "fastBumpFactor", ref axle.fastBumpFactor);
        Take(section, "fastReboundFactor", ref axle.fastReboundFactor);
        Take(section, "camber", ref axle.camber);
        Take(section, "antiRollBarRate", ref axle.antiRollBarRate);
        Take(section, "maxSteeringAngle", ref axle.maxSteeringAngle);
    }

    void TakeBrakes(Axle axle, string name)
    {
        string section = $"brakes-{name}";
        Take(section, "brakeFrictionTorque", ref axle.brakeFrictionTorque);
        Take(section, "handbrakeFrictionTorque", ref axle.handbrakeFrictionTorque);
    }

    void TakeTires(Axle axle, string name)
    {
        string section = $"tires-{name}";
        LoadTireType(LoadValue("tireType", section), axle);
        Take(section, "forwardGripFactor", ref axle.forwardGripFactor);
        Take(section, "sidewaysGripFactor", ref axle.sidewaysGripFactor);
        Take(section, "tiresPressure", ref axle.tiresPressure);
        Take(section, "optimalTiresPressure", ref axle.optimalTiresPressure);
    }

    void LoadTireType(string value, Axle axle)
    {
        if (value.Length == 0)
            return;
        string name = value.ToLowerInvariant();
        if (Enum.IsDefined(typeof(CarDynamics.Tires), name))
            axle.tires = Enum.Parse<CarDynamics.Tires>(name);
        else
            Log.Warning(
                $"Trundlex: tire type \"{value}\" in setup file \"{filePath}\" doesn't exist"
            );
    }

    void TakeWheels(Axle axle, string name)
    {
        Take(axle.leftWheel, $"wheels-{name}-left");
        Take(axle.rightWheel, $"wheels-{name}-right");

        void Take(Wheel? wheel, string section)
        {
            if (wheel == null)
                return;
            this.Take(section, "mass", ref wheel!.mass);
            this.Take(section, "radius", ref wheel.radius);
            this.Take(section, "rimRadius", ref wheel.rimRadius);
            this.Take(section, "width", ref wheel.width);
        }
    }

    void TakeControllerType()
    {
        string name = LoadValue("controller", "controllerType").ToLowerInvariant();
        if (name is "mobile" or "axis" or "mouse" or "external")
            cardynamics.controller = Enum.Parse<CarDynamics.Controller>(name);
        cardynamics.SetController(cardynamics.controller.ToString());
    }

    void TakeController(CarController c)
    {
        // Section names follow the class: MobileCarController has its values in [mobileController], and so on.
        string section = c.GetType().Name.Replace("CarController", "Controller");
        section = char.ToLowerInvariant(section[0]) + section[1..];
        if (section is not ("mobileController" or "axisController" or "mouseController"))
            return;
        Take(section, "smoothInput", ref c.smoothInput);
        Take(section, "throttleTime", ref c.throttleTime);
        Take(section, "throttleReleaseTime", ref c.throttleReleaseTime);
        Take(section, "maxThrottleInReverse", ref c.maxThrottleInReverse);
        Take(section, "brakesTime", ref c.brakesTime);
        Take(section, "brakesReleaseTime", ref c.brakesReleaseTime);
        Take(section, "steerTime", ref c.steerTime);
        Take(section, "steerReleaseTime", ref c.steerReleaseTime);
        Take(section, "veloSteerTime", ref c.veloSteerTime);
        Take(section, "veloSteerReleaseTime", ref c.veloSteerReleaseTime);
        Take(section, "steerCorrectionFactor", ref c.steerCorrectionFactor);
        Take(section, "steerAssistance", ref c.steerAssistance);
        Take(section, "SteerAssistanceMinVelocity", ref c.SteerAssistanceMinVelocity);
        Take(section, "TCS", ref c.TCS);
        Take(section, "TCSThreshold", ref c.TCSThreshold);
        Take(section, "TCSMinVelocity", ref c.TCSMinVelocity);
        Take(section, "ABS", ref c.ABS);
        Take(section, "ABSThreshold", ref c.ABSThreshold);
        Take(section, "ABSMinVelocity", ref c.ABSMinVelocity);
        Take(section, "ESP", ref c.ESP);
        Take(section, "ESPStrength", ref c.ESPStrength);
        Take(section, "ESPMinVelocity", ref c.ESPMinVelocity);
    }
}
