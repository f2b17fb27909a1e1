namespace Vostrane.Game;

/// <summary>The player's settings for driving aids, and for how fast pedals and steering move.</summary>
public static class DrivingAssistanceManager
{
    const int MostStrength = 7;
    const int MostSensitivity = 10;

    public static readonly Setting<bool> AbsOn = new("AbsOn", true);
    public static readonly Setting<bool> TcsOn = new("TcsOn", false);
    public static readonly Setting<bool> EspOn = new("EspOn", false);
    public static readonly Setting<bool> AutoDriftOn = new("AutoDriftOn", true);
    public static readonly Setting<bool> SlowSteerOn = new("SlowSteerOn", false);
    public static readonly Setting<int> AbsStrength = new("AbsStrength", 4, 1, MostStrength);
    public static readonly Setting<int> TcsStrength = new("TcsStrength", 2, 1, MostStrength);
    public static readonly Setting<int> EspStrength = new("EspStrength", 1, 1, MostStrength);
    public static readonly Setting<int> AutoDriftStrength = new(
        "AutoDriftStrength",
        3,
        1,
        MostStrength
    );
    public static readonly Setting<int> pedalSens = new("pedalSens", 10, 1, MostSensitivity);
    public static readonly Setting<int> steerSens = new("steerSens", 8, 1, MostSensitivity);

    public static void ResetValues()
    {
        Setting<bool>[] switches = [AbsOn, TcsOn, EspOn, AutoDriftOn, SlowSteerOn];
        Array.ForEach(switches, static s => s.Value = s.Default);
        Setting<int>[] strengths = [AbsStrength, TcsStrength, EspStrength, AutoDriftStrength];
        Array.ForEach(strengths, static s => s.Value = s.Default);
        Array.ForEach([pedalSens, steerSens], static s => s.Value = s.Default);
    }

    /// <summary>Applies the driving aids to all vehicles.</summary>
    public static void Apply()
    {
        Report("ABS", AbsOn, AbsStrength);
        Report("TCS", TcsOn, TcsStrength);
        Report("ESP", EspOn, EspStrength);
        Report("AutoDrift", AutoDriftOn, AutoDriftStrength);
        foreach (CarUpgrader car in GameObject.FindAll<CarUpgrader>(true))
            car.RefreshAssists();

        static void Report(string aid, Setting<bool> on, Setting<int> strength) =>
            Analytics.DesignEvent($"DrivingAssistance:{aid}:{on.Value}:{strength.Value}");
    }

    /// <summary>Applies the driving aids to a vehicle that the player drives.</summary>
    public static void ApplyTo(MobileCarController driver) =>
        driver.HelpBy(
            driver.Aids with
            {
                ABS = AbsOn.Value,
                ABSThreshold = AbsStrength.Default - AbsStrength.Value,
                TCS = TcsOn.Value,
                // Convert the strength to a slip threshold: low strengths let wheels spin freely, high ones stop them as soon
                // as they start to spin.
                TCSThreshold =
                    6 * MathF.Pow((MostStrength - TcsStrength.Value) / (MostStrength - 1f), 1.4f),
                // Act from 1 km/h on, because on ice the wheels spin long before the truck moves.
                TCSMinVelocity = 1,
                ESP = EspOn.Value,
                // Even the lowest setting, 1, has to be noticeable. A strength below 0.6 wouldn't be.
                ESPStrength = 0.3f + 0.3f * EspStrength.Value,
                ESPMinVelocity = 10,
                steerAssistance = false,
                SteerAssistanceMinVelocity = 8,
                pedalSens = pedalSens.Value,
                steerSens = steerSens.Value,
                slowSteeringOn = SlowSteerOn.Value,
                driftAssistOn = AutoDriftOn.Value,
                EasesOff = true,
                driftAssistMult = AutoDriftStrength.Value / (float)MostStrength,
            }
        );
}
