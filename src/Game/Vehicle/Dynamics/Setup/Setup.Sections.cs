namespace Vostrane.Game;

public partial class Setup
{
    const int MostGears = 20;

    /// <summary>All sections in their order, to or from the text.</summary>
    void ExchangeAll()
    {
        if (Has("body"))
            ExchangeBody();
        if (Has("engine"))
            ExchangeEngine();
        if (Has("transmission"))
            ExchangeTransmission();
        ForEachAxle(ExchangeSuspension);
        ForEachAxle(ExchangeBrakes);
        Exchange("brakes", "frontRearBrakeBalance", ref cardynamics.frontRearBrakeBalance);
        Exchange("brakes", "frontRearHandBrakeBalance", ref cardynamics.frontRearHandBrakeBalance);
        ForEachAxle(ExchangeTires);
        ForEachAxle(ExchangeWheels);
        ExchangeWings();
        if (Has("controllerType"))
            ExchangeControllerType();
        foreach (Component part in Object.Components)
            if (part is CarController driver && part != null)
                ExchangeController(driver);
        if (savingSetup)
            SaveSurfaces();
        ExchangeArcader();
        ExchangeFuelTanks();
        ExchangeForceFeedBack();
    }

    /// <summary>Whether a section is to be handled; when saving, each is.</summary>
    bool Has(string section) =>
        savingSetup || setupFileText.Contains($"[{section}]", StringComparison.Ordinal);

    void ForEachAxle(Action<Axle, string> exchange)
    {
        exchange(axles.frontAxle, "frontAxle");
        exchange(axles.rearAxle, "rearAxle");
        for (int i = 0; i < axles.otherAxles.Length; i++)
            exchange(axles.otherAxles[i], $"otherAxle{i + 1}");
    }

    void ExchangeBody()
    {
        RigidBody body = Get<RigidBody>()!;
        // A variant keeps its own mass and centre of mass.
        if (savingSetup || vehicleInfo is not { isVariant: true })
        {
            float weight = body.Mass;
            Exchange("body", "weight", ref weight);
            body.Mass = weight;
            Exchange("body", "weightRepartition", ref cardynamics.frontRearWeightRepartition);
            Vector3 centre =
                cardynamics.centerOfMass != null
                    ? cardynamics.centerOfMass!.LocalPosition
                    : body.CentreOfMass;
            if (Exchange("body", "centerOfMass", ref centre))
                cardynamics.SetCenterOfMass(centre);
        }
        else
            Exchange("body", "weightRepartition", ref cardynamics.frontRearWeightRepartition);
        Exchange("body", "inertiaFactor", ref cardynamics.inertiaFactor);
        if (aerodynamicResistance == null)
            return;
        Exchange("body", "dragCoefficent", ref aerodynamicResistance!.Cx);
        Exchange("body", "dragArea", ref aerodynamicResistance.Area);
    }

    void ExchangeEngine()
    {
        Drivetrain d = drivetrain;
        const string section = "engine";
        Exchange(section, "minRPM", ref d.Engine.minRPM);
        Exchange(section, "maxRPM", ref d.Engine.maxRPM);
        if (!savingSetup)
            LoadTorqueCurve();
        if (savingSetup || !d.Engine.engineTorqueFromFile)
        {
            Exchange(section, "maxPower", ref d.Engine.maxPower);
            Exchange(section, "maxPowerRPM", ref d.Engine.maxPowerRPM);
            Exchange(section, "maxTorque", ref d.Engine.maxTorque);
            Exchange(section, "maxTorqueRPM", ref d.Engine.maxTorqueRPM);
        }
        Exchange(section, "canStall", ref d.Engine.canStall);
        Exchange(section, "revLimiter", ref d.Engine.revLimiter);
        Exchange(section, "revLimiterTime", ref d.Engine.revLimiterTime);
        Exchange(section, "engineInertia", ref d.Engine.engineInertia);
        Exchange(section, "engineFrictionFactor", ref d.Engine.engineFrictionFactor);
        Exchange(section, "engineOrientation", ref d.Engine.engineOrientation);
        (float litres, float speed) = (
            d.Engine.fuelConsumptionAtCostantSpeed,
            d.Engine.fuelConsumptionSpeed
        );
        Exchange(section, "fuelConsumptionAtCostantSpeed", ref litres);
        Exchange(section, "fuelConsumptionSpeed", ref speed);
        (d.Engine.fuelConsumptionAtCostantSpeed, d.Engine.fuelConsumptionSpeed) = (litres, speed);
    }

    /// <summary>Rows of engine speed and torque take the place of the peak values.</summary>
    void LoadTorqueCurve()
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
        drivetrain.Engine.torqueRPMValuesLen = rows.Count;
        drivetrain.Engine.engineTorqueFromFile = rows.Count > 0;
        if (rows.Count == 0)
            return;
        drivetrain.Engine.torqueRPMValues = new float[rows.Count, 2];
        for (int i = 0; i < rows.Count; i++)
            (drivetrain.Engine.torqueRPMValues[i, 0], drivetrain.Engine.torqueRPMValues[i, 1]) =
                rows[i];
        if (drivetrain.Engine.maxRPM == 0)
            drivetrain.Engine.maxRPM = rows.FindLast(row => row.Torque > 0).Rpm;
    }

    void ExchangeTransmission()
    {
        Drivetrain d = drivetrain;
        const string section = "transmission";
        if (savingSetup)
            SaveValue("transmissionType", d.Differentials.transmission.ToString(), section);
        else if (
            Enum.TryParse(
                LoadValue("transmissionType", section),
                out Differentials.Transmissions layout
            )
            && layout != Differentials.Transmissions.XWD
        )
            d.Differentials.transmission = layout;
        int gears = d.Gearbox.gearRatios.Length - 2;
        Exchange(section, "gears", ref gears);
        if (gears is < 1 or > MostGears)
            Malformed("gears", section, gears.ToString(), $"gears are not 1 to {MostGears}");
        else if (!savingSetup && LoadValue("gears", section).Length > 0)
            d.Gearbox.gearRatios = new float[gears + 2];
        if (d.Gearbox.gearRatios.Length > 0)
            Exchange(section, "gear-ratio-r", ref d.Gearbox.gearRatios[0]);
        for (int gear = 1; gear + 1 < d.Gearbox.gearRatios.Length; gear++)
            Exchange(section, $"gear-ratio-{gear}", ref d.Gearbox.gearRatios[gear + 1]);
        Exchange(section, "finalDriveRatio", ref d.Gearbox.finalDriveRatio);
        Exchange(section, "drivetrainInertia", ref d.Differentials.drivetrainInertia);
        Exchange(
            section,
            "differentialLockCoefficient",
            ref d.Differentials.differentialLockCoefficient
        );
        Exchange(section, "shifter", ref d.Gearbox.shifter);
        Exchange(section, "automatic", ref d.Gearbox.automatic);
        Exchange(section, "autoReverse", ref d.Gearbox.autoReverse);
        Exchange(section, "shiftDownRPM", ref d.Gearbox.shiftDownRPM);
        Exchange(section, "shiftUpRPM", ref d.Gearbox.shiftUpRPM);
        Exchange(section, "shiftTime", ref d.Gearbox.shiftTime);
        Exchange(section, "clutchMaxTorque", ref d.clutch.maxTorque);
        Exchange(section, "autoClutch", ref d.clutch.autoClutch);
        Exchange(section, "engageRPM", ref d.clutch.engageRPM);
        Exchange(section, "disengageRPM", ref d.clutch.disengageRPM);
        if (!savingSetup)
            d.clutch.reverseEngageRPM =
                d.clutch.engageRPM + (d.Engine.maxRPM - d.clutch.engageRPM) * 0.75f;
    }

    void ExchangeSuspension(Axle axle, string name)
    {
        string section = $"suspensions-{name}";
        Exchange(section, "suspensionTravel", ref axle.suspensionTravel);
        Exchange(section, "suspensionRate", ref axle.suspensionRate);
        Exchange(section, "bumpRate", ref axle.bumpRate);
        Exchange(section, "reboundRate", ref axle.reboundRate);
        Exchange(section, "fastBumpFactor", ref axle.fastBumpFactor);
        Exchange(section, "fastReboundFactor", ref axle.fastReboundFactor);
        Exchange(section, "camber", ref axle.camber);
        Exchange(section, "antiRollBarRate", ref axle.antiRollBarRate);
        Exchange(section, "maxSteeringAngle", ref axle.maxSteeringAngle);
    }

    void ExchangeBrakes(Axle axle, string name)
    {
        string section = $"brakes-{name}";
        Exchange(section, "brakeFrictionTorque", ref axle.brakeFrictionTorque);
        Exchange(section, "handbrakeFrictionTorque", ref axle.handbrakeFrictionTorque);
    }

    void ExchangeTires(Axle axle, string name)
    {
        string section = $"tires-{name}";
        if (savingSetup)
            SaveValue("tireType", axle.tires.ToString(), section);
        else
            LoadTireType(LoadValue("tireType", section), axle);
        Exchange(section, "forwardGripFactor", ref axle.forwardGripFactor);
        Exchange(section, "sidewaysGripFactor", ref axle.sidewaysGripFactor);
        Exchange(section, "tiresPressure", ref axle.tiresPressure);
        Exchange(section, "optimalTiresPressure", ref axle.optimalTiresPressure);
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

    void ExchangeWheels(Axle axle, string name)
    {
        Exchange(axle.leftWheel, $"wheels-{name}-left");
        Exchange(axle.rightWheel, $"wheels-{name}-right");

        void Exchange(Wheel? wheel, string section)
        {
            if (wheel == null)
                return;
            this.Exchange(section, "mass", ref wheel!.mass);
            this.Exchange(section, "radius", ref wheel.radius);
            this.Exchange(section, "rimRadius", ref wheel.rimRadius);
            this.Exchange(section, "width", ref wheel.width);
        }
    }

    void ExchangeControllerType()
    {
        if (savingSetup)
        {
            SaveValue("controller", cardynamics.controller.ToString(), "controllerType");
            return;
        }
        string name = LoadValue("controller", "controllerType").ToLowerInvariant();
        if (name is "mobile" or "axis" or "mouse" or "external")
            cardynamics.controller = Enum.Parse<CarDynamics.Controller>(name);
        cardynamics.SetController(cardynamics.controller.ToString());
    }

    void ExchangeController(CarController c)
    {
        // MobileCarController has its values in [mobileController], and so on.
        string section = c.GetType().Name.Replace("CarController", "Controller");
        section = char.ToLowerInvariant(section[0]) + section[1..];
        if (section is not ("mobileController" or "axisController" or "mouseController"))
            return;
        Exchange(section, "smoothInput", ref c.smoothInput);
        Exchange(section, "throttleTime", ref c.throttleTime);
        Exchange(section, "throttleReleaseTime", ref c.throttleReleaseTime);
        Exchange(section, "maxThrottleInReverse", ref c.maxThrottleInReverse);
        Exchange(section, "brakesTime", ref c.brakesTime);
        Exchange(section, "brakesReleaseTime", ref c.brakesReleaseTime);
        Exchange(section, "steerTime", ref c.steerTime);
        Exchange(section, "steerReleaseTime", ref c.steerReleaseTime);
        Exchange(section, "veloSteerTime", ref c.veloSteerTime);
        Exchange(section, "veloSteerReleaseTime", ref c.veloSteerReleaseTime);
        Exchange(section, "steerCorrectionFactor", ref c.steerCorrectionFactor);
        Exchange(section, "steerAssistance", ref c.steerAssistance);
        Exchange(section, "SteerAssistanceMinVelocity", ref c.SteerAssistanceMinVelocity);
        Exchange(section, "TCS", ref c.TCS);
        Exchange(section, "TCSThreshold", ref c.TCSThreshold);
        Exchange(section, "TCSMinVelocity", ref c.TCSMinVelocity);
        Exchange(section, "ABS", ref c.ABS);
        Exchange(section, "ABSThreshold", ref c.ABSThreshold);
        Exchange(section, "ABSMinVelocity", ref c.ABSMinVelocity);
        Exchange(section, "ESP", ref c.ESP);
        Exchange(section, "ESPStrength", ref c.ESPStrength);
        Exchange(section, "ESPMinVelocity", ref c.ESPMinVelocity);
    }

    /// <summary>For the reader of the text; the surfaces themselves belong to the level.</summary>
    void SaveSurfaces()
    {
        foreach (MyPhysicMaterial? ground in cardynamics.physicMaterials)
        {
            // The places of a vehicle outside a level are empty.
            if (ground is null)
                continue;
            string section = $"physicMaterials-{ground.surfaceType}";
            Exchange(section, "grip", ref ground.grip);
            Exchange(section, "rollingFriction", ref ground.rollingFriction);
            Exchange(section, "staticFriction", ref ground.staticFriction);
            Exchange(section, "isSkidSmoke", ref ground.isSkidSmoke);
            Exchange(section, "isSkidMark", ref ground.isSkidMark);
            Exchange(section, "isDirty", ref ground.isDirty);
        }
    }
}
