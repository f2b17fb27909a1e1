/*
 * Applies the whole set-up text to the vehicle, one section after another. LoadSetup and Change
 * both end up in TakeAll, which therefore has to work on a vehicle that was already set up. Most
 * methods take the component's present values, replace those that the text gives and hand the
 * result back through Fit. Axles and wheels share ForEachAxle, which supplies the names that their
 * sections are built from.
 */
namespace Vostrane.Game;

public partial class Setup
{
    /// <summary>
    /// Highest gear count that the file may ask for: 20 is taken, 21 is logged as an error and the
    /// old count stays.
    /// </summary>
    const int MostGears = 20;

    /// <summary>Reads all sections of the set-up file into the vehicle's components.</summary>
    void TakeAll()
    {
        if (text.Has("body"))
            TakeBody();
        // The engine goes before the transmission, because TakeTransmission works out a clutch
        // speed from the engine's maxRPM.
        if (text.Has("engine"))
            TakeEngine();
        // This check matters: without a [transmission] section, TakeTransmission would still pass
        // on its fixed defaults, such as 2000 for shiftDownRPM, and overwrite the vehicle's own
        // values.
        if (text.Has("transmission"))
            TakeTransmission();
        ForEachAxle((axle, name) => axle.Fit(axle.Spec.With(text, name)));
        cardynamics.Fit(text);
        ForEachAxle(TakeWheels);
        TakeWings();
        if (text.Has("controllerType"))
            TakeControllerType();
        foreach (Component part in Object.Components)
            if (part is CarController driver && part != null)
                TakeController(driver);
        TakeArcader();
        TakeFuelTanks();
        TakeForceFeedBack();
    }

    /// <summary>
    /// Calls the action for the front axle, the rear axle and then the others, which are named
    /// otherAxle1, otherAxle2 and so on. These names are part of the file format, so changing one
    /// cuts off the sections that use it.
    /// </summary>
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
        float weight = body.Mass;
        text.Take("body", "weight", ref weight);
        body.Mass = weight;
        // The centre starts from the centerOfMass object if there is one, else from the body. It
        // is set only if the text gives a valid vector, so a missing or malformed one doesn't move
        // it.
        Vector3 centre =
            cardynamics.centerOfMass != null
                ? cardynamics.centerOfMass!.LocalPosition
                : body.CentreOfMass;
        if (text.Take("body", "centerOfMass", ref centre))
            cardynamics.SetCenterOfMass(centre);
        if (aerodynamicResistance == null)
            return;
        text.Take("body", "dragCoefficent", ref aerodynamicResistance!.Cx);
        text.Take("body", "dragArea", ref aerodynamicResistance.Area);
    }

    void TakeEngine()
    {
        Drivetrain d = drivetrain;
        const string section = "engine";
        EngineSpec usual = d.Engine.Spec;
        List<(float Rpm, float Torque)> rows = text.TorqueRows();
        // Builds a changed copy of the present spec, so the engine sees nothing until Fit. The two
        // fuel values have lower limits, which also hold for the vehicle's own: a
        // fuelConsumptionSpeed of 0 becomes 1, and a negative fuelConsumptionAtCostantSpeed
        // becomes 0.
        EngineSpec engine = usual with
        {
            minRPM = text.Number(section, "minRPM", usual.minRPM),
            maxRPM = text.Number(section, "maxRPM", usual.maxRPM),
            torqueRPMValues = rows,
            revLimiterTime = text.Number(section, "revLimiterTime", usual.revLimiterTime),
            engineInertia = text.Number(section, "engineInertia", usual.engineInertia),
            engineFrictionFactor = text.Number(
                section,
                "engineFrictionFactor",
                usual.engineFrictionFactor
            ),
            canStall = Flag("canStall", usual.canStall),
            revLimiter = Flag("revLimiter", usual.revLimiter),
            engineOrientation = Direction("engineOrientation", usual.engineOrientation),
            fuelConsumptionAtCostantSpeed = MathF.Max(
                text.Number(
                    section,
                    "fuelConsumptionAtCostantSpeed",
                    usual.fuelConsumptionAtCostantSpeed
                ),
                0
            ),
            fuelConsumptionSpeed = MathF.Max(
                text.Number(section, "fuelConsumptionSpeed", usual.fuelConsumptionSpeed),
                1
            ),
        };
        // Peak power and torque are read only if there is no torque curve. With a curve, a maxRPM
        // of 0 is replaced by the speed of the last row that still has torque: rows of 1000,200
        // then 6000,150 then 7000,0 give 6000.
        if (rows.Count == 0)
            engine = engine with
            {
                maxPower = text.Number(section, "maxPower", usual.maxPower),
                maxPowerRPM = text.Number(section, "maxPowerRPM", usual.maxPowerRPM),
                maxTorque = text.Number(section, "maxTorque", usual.maxTorque),
                maxTorqueRPM = text.Number(section, "maxTorqueRPM", usual.maxTorqueRPM),
            };
        else if (engine.maxRPM == 0)
            engine = engine with { maxRPM = rows.FindLast(static row => row.Torque > 0).Rpm };
        d.Engine.Fit(rows.Count == 0 ? engine : engine.WithMeasuredPower());

        // The parameter is a copy that Take can write to, which lets a flag be read inside the
        // with expression above.
        bool Flag(string key, bool value)
        {
            text.Take(section, key, ref value);
            return value;
        }

        Vector3 Direction(string key, Vector3 value)
        {
            text.Take(section, key, ref value);
            return value;
        }
    }

    void TakeTransmission()
    {
        Drivetrain d = drivetrain;
        const string section = "transmission";
        // A missing or unknown layout, and XWD too, leaves the vehicle's present one in place.
        if (
            !Enum.TryParse(
                text.Value("transmissionType", section),
                out Differentials.Transmissions layout
            )
            || layout == Differentials.Transmissions.XWD
        )
            layout = d.Differentials.transmission;
        // Works on a copy of the ratios. Index 0 is reverse, index 1 has no key in the file, and
        // forward gear n is at n + 1, so the array is two longer than the number of forward gears.
        float[] ratios = [.. d.Gearbox.gearRatios];
        int gears = ratios.Length - 2;
        text.Take(section, "gears", ref gears);
        // Once the file gives a gear count, the old ratios are dropped and the array starts from
        // zeros: 5 gears make 7 places, and a gear without its own key stays 0. Without a count,
        // only the ratios listed in the file change.
        if (gears is < 1 or > MostGears)
            text.Malformed("gears", section, gears.ToString(), $"gears are not 1 to {MostGears}");
        else if (text.Value("gears", section).Length > 0)
            ratios = new float[gears + 2];
        if (ratios.Length > 0)
            text.Take(section, "gear-ratio-r", ref ratios[0]);
        for (int gear = 1; gear + 1 < ratios.Length; gear++)
            text.Take(section, $"gear-ratio-{gear}", ref ratios[gear + 1]);
        GearboxSpec usual = d.Gearbox.Spec;
        d.Gearbox.Fit(
            usual with
            {
                finalDriveRatio = text.Number(section, "finalDriveRatio", usual.finalDriveRatio),
                shiftUpRPM = text.Number(section, "shiftUpRPM", usual.shiftUpRPM),
                shiftTime = text.Number(section, "shiftTime", usual.shiftTime),
            }
        );
        // The other three switches start from the vehicle's present state, but shifter starts from
        // false. So a file that doesn't mention it turns it off, even if it was on before.
        bool shifter = false;
        bool automatic = d.Gearbox.automatic;
        bool reverses = d.Gearbox.autoReverse;
        bool clutches = d.clutch.autoClutch;
        text.Take(section, "shifter", ref shifter);
        text.Take(section, "automatic", ref automatic);
        text.Take(section, "autoReverse", ref reverses);
        text.Take(section, "autoClutch", ref clutches);
        d.Gearbox.Fit(ratios, text.Number(section, "shiftDownRPM", 2000), shifter);
        d.Gearbox.ShiftByItself(automatic);
        d.Gearbox.ReverseByItself(reverses);
        d.clutch.CloseByItself(clutches);
        d.Differentials.Fit(
            layout,
            text.Number(section, "drivetrainInertia", d.Differentials.drivetrainInertia),
            text.Number(
                section,
                "differentialLockCoefficient",
                d.Differentials.differentialLockCoefficient
            )
        );
        // The last speed lies three quarters of the way from engageRPM to the engine's maxRPM:
        // with 1000 and 7000 it is 1000 + 6000 * 0.75 = 5500. A missing disengageRPM becomes 1000,
        // not the present value.
        float engages = text.Number(section, "engageRPM", d.clutch.engageRPM);
        d.clutch.Fit(
            engages,
            text.Number(section, "disengageRPM", 1000),
            engages + (d.Engine.maxRPM - engages) * 0.75f
        );
    }

    /// <summary>
    /// Joins side and axle name into the section, such as [wheels-frontAxle-left]. An axle may lack
    /// a wheel on either side; that side is skipped.
    /// </summary>
    void TakeWheels(Axle axle, string name)
    {
        Take(axle.leftWheel, $"wheels-{name}-left");
        Take(axle.rightWheel, $"wheels-{name}-right");

        void Take(Wheel? wheel, string section)
        {
            if (wheel != null)
                wheel!.Fit(wheel.Spec.With(text, section));
        }
    }

    /// <summary>
    /// Upper and lower case don't matter. An unknown or missing name sets the present controller
    /// again, so SetController is called either way.
    /// </summary>
    void TakeControllerType()
    {
        string name = text.Value("controller", "controllerType").ToLowerInvariant();
        bool isKnown = name is "mobile" or "axis" or "mouse" or "external";
        cardynamics.SetController(isKnown ? name : cardynamics.controller.ToString());
    }

    void TakeController(CarController c)
    {
        // Section names follow the class: MobileCarController has its values in [mobileController], and so on.
        string section = c.GetType().Name.Replace("CarController", "Controller");
        section = char.ToLowerInvariant(section[0]) + section[1..];
        // The name comes from the runtime class, so renaming a controller class, or deriving one
        // under another name, makes it end here with its values untouched.
        if (section is not ("mobileController" or "axisController" or "mouseController"))
            return;
        c.Fit(c.Spec.With(text, section));
        c.SmoothPedals(text.Flag(section, "smoothInput", c.smoothInput));
        c.HelpBy(c.Aids.With(text, section));
    }
}
