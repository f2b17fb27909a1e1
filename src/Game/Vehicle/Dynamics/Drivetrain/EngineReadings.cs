namespace Vostrane.Game;

/// <summary>Engine gauges: temperature, oil pressure, boost and voltage.</summary>
public sealed class EngineReadings(Drivetrain drive)
{
    const float BarPerPsi = 0.068947576f;

    /// <summary>Fraction of the engine's power that doesn't become heat, 0 to 1.</summary>
    float engineEfficiency = 0.2f;

    /// <summary>Heat capacity of iron in joules per kilogram and degree.</summary>
    float specificHeatCapIron = 412;
    public float engineTempF { get; private set; }
    bool fanOn;
    bool thermostatOpen;
    public float oilPressurePsi { get; private set; }
    public float oilPressureBar { get; private set; }
    public float voltage { get; private set; }

    /// <summary>Boost pressure in psi; negative values are a vacuum.</summary>
    float boostPsi;
    public float boostBar { get; private set; }
    float boostInHg;

    /// <summary>Boost for imperial gauges: psi above the air's pressure, inches of mercury below it.</summary>
    public float imperialBoostValue { get; private set; }

    /// <summary>Highest boost pressure in psi.</summary>
    public float maxBoost => drive.Engine.Spec.maxBoost;

    /// <summary>Speed of the turbo, 0 to 1.</summary>
    public float turboFactor { get; private set; }

    static float psiToBar(float psi) => psi * BarPerPsi;

    static float psiToinHg(float psi) => psi * 2.03602f;

    public void UpdateTemperatures()
    {
        CalcTemps();
        CalcOilPressure();
        CalcVoltage();
        CalcBoost();
    }

    void CalcTemps()
    {
        float dt = Clock.FixedStep;
        float capacity = specificHeatCapIron * engineMass + 0.00001f;
        float power = drive.Engine.torque * 12.56f * (drive.Engine.rpm / 60 * 0.5f);
        engineTemp += dt * (1 - engineEfficiency) * power * 0.65f / capacity;
        thermostatOpen = engineTemp >= 90;
        if (engineTemp >= 97)
            fanOn = true;
        else if (engineTemp <= 90)
            fanOn = false;
        float wind = drive.body!.Velocity.Length() / 20;
        float air =
            fanOn ? 1
            : wind < 0.01f ? 0.003f
            : 0.3f * MathF.Min(wind, 1);
        float cooling =
            dt
            * (engineTemp - ambientTemp)
            / 100
            * air
            * (thermostatOpen ? 1 : 0.05f)
            * drive.Engine.maxTorque
            * 12.56f
            * (drive.Engine.maxRPM / 60 * 0.5f)
            / capacity;
        if (engineTemp < 106)
            cooling /= 3;
        engineTemp -= cooling;
        engineTemp += (ambientTemp - engineTemp) * 0.000005f;
        engineTempF = engineTemp * 1.8f + 32;
    }

    void CalcOilPressure()
    {
        float heat = (engineTemp + 20) / 100;
        oilPressurePsi =
            100
            * Maths.Clamp01(drive.Engine.rpmFactor * (heat < 0 ? 1 : 1 - MathF.Min(heat, 0.8f)));
        oilPressureBar = psiToBar(oilPressurePsi);
    }

    void CalcVoltage()
    {
        if (drive.Engine.rpm < drive.Engine.minRPM)
            voltage = 12.3f;
        else
            voltage += (13.5f + 0.4f * drive.Engine.rpmFactor - voltage) * 0.1f;
    }

    void CalcBoost()
    {
        boostPsi = -12 + 11.9f * Maths.Clamp01(drive.throttle);
        if (drive.Engine.myInduction != DefaultAttachmentData.ForcedInductionTypes.None)
        {
            Charge();
            boostPsi += maxBoost * Math.Clamp(turboFactor, 0.0001f, 1);
        }
        boostBar = psiToBar(boostPsi);
        boostInHg = psiToinHg(boostPsi);
        imperialBoostValue = boostPsi > 0 ? boostPsi : boostInHg;
    }

    void Charge()
    {
        float speed = 0.1f;
        float goal = drive.throttle * drive.Engine.rpmFactor;
        if (drive.Engine.myInduction != DefaultAttachmentData.ForcedInductionTypes.Supercharger)
        {
            goal =
                (
                    drive.Engine.Spec.inductionCurve?.Evaluate(drive.Engine.rpmFactor)
                    ?? drive.Engine.rpmFactor
                ) * drive.throttle;
            if (drive.Engine.Spec.diesel)
            {
                goal += Maths.Clamp01(0.15f * drive.throttle);
                speed = drive.throttle > 0.25f ? 0.05f : 0.01f;
            }
        }
        turboFactor += (goal - turboFactor) * speed;
    }

    /// <summary>Mass of the engine in kilograms.</summary>
    float engineMass = 250;

    /// <summary>Temperature of the air in degrees Celsius.</summary>
    float ambientTemp;

    public float engineTemp { get; private set; }

    /// <summary>
    /// Sets the engine's temperature to that of the air, in degrees Celsius, and its mass by its type. Vehicles below a ton
    /// have lighter engines.
    /// </summary>
    public void SetUp(float air, bool isLight)
    {
        ambientTemp = engineTemp = air;
        engineMass = drive.Engine.myEngine switch
        {
            DefaultAttachmentData.EngineTypes.I4 or DefaultAttachmentData.EngineTypes.I4d => 100,
            DefaultAttachmentData.EngineTypes.I6 or DefaultAttachmentData.EngineTypes.I6d => 175,
            DefaultAttachmentData.EngineTypes.V6 or DefaultAttachmentData.EngineTypes.V6d => 150,
            DefaultAttachmentData.EngineTypes.V8 or DefaultAttachmentData.EngineTypes.V8d => 225,
            DefaultAttachmentData.EngineTypes.EV => 1000,
            _ => engineMass,
        };
        if (isLight)
            engineMass /= 3;
    }
}
