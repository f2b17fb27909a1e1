namespace Vostrane.Game;

/// <summary>
/// Driving aids of a vehicle and how strongly they help. Each aid acts above its MinVelocity, in km/h. A change makes a new
/// record, which the <see cref="CarController"/> takes as a whole.
/// </summary>
public sealed record DrivingAids
{
    public bool steerAssistance { get; init; } = true;
    public float SteerAssistanceMinVelocity { get; init; } = 20;
    public bool TCS { get; init; } = true;
    public float TCSThreshold { get; init; }
    public float TCSMinVelocity { get; init; } = 20;
    public bool ABS { get; init; } = true;
    public float ABSThreshold { get; init; }
    public float ABSMinVelocity { get; init; } = 20;
    public bool ESP { get; init; } = true;
    public float ESPStrength { get; init; } = 2;
    public float ESPMinVelocity { get; init; } = 35;

    /// <summary>
    /// How fast the pedals (pedalSens) and the steering (steerSens) follow the driver's input. The normal speed is 10; 5 is
    /// half as fast.
    /// </summary>
    public int pedalSens { get; init; } = 10;
    public int steerSens { get; init; } = 8;
    public bool slowSteeringOn { get; init; }

    /// <summary>
    /// How much faster the steering moves while it is still turned to one side and the driver already steers to the other; 0
    /// means no faster.
    /// </summary>
    public float steerCorrectionFactor { get; init; }

    public bool driftAssistOn { get; init; }
    public float driftAssistMult { get; init; }

    /// <summary>Whether the driver takes back the throttle when his wheels spin at speed.</summary>
    public bool EasesOff { get; init; }

    /// <summary>Returns the aids given in a vehicle's configuration file; missing values stay as they are.</summary>
    public DrivingAids With(SetupText text, string section) =>
        this with
        {
            steerCorrectionFactor = text.Number(
                section,
                "steerCorrectionFactor",
                steerCorrectionFactor
            ),
            steerAssistance = text.Flag(section, "steerAssistance", steerAssistance),
            SteerAssistanceMinVelocity = text.Number(
                section,
                "SteerAssistanceMinVelocity",
                SteerAssistanceMinVelocity
            ),
            TCS = text.Flag(section, "TCS", TCS),
            TCSThreshold = text.Number(section, "TCSThreshold", TCSThreshold),
            TCSMinVelocity = text.Number(section, "TCSMinVelocity", TCSMinVelocity),
            ABS = text.Flag(section, "ABS", ABS),
            ABSThreshold = text.Number(section, "ABSThreshold", ABSThreshold),
            ABSMinVelocity = text.Number(section, "ABSMinVelocity", ABSMinVelocity),
            ESP = text.Flag(section, "ESP", ESP),
            ESPStrength = text.Number(section, "ESPStrength", ESPStrength),
            ESPMinVelocity = text.Number(section, "ESPMinVelocity", ESPMinVelocity),
        };
}
