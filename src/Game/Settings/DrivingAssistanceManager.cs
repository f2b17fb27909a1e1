/*
 * Keeps the driving aids in fields, stores them in the preferences and copies them to a car's
 * controller. OnCreated loads the fields and, on a first start, stores the defaults at once. Later
 * changes stay in the fields until SaveValues writes them and then refreshes the cars, while
 * ApplyTo reads only the fields. The key "AbsOn" stands for the whole set: if it is missing,
 * nothing counts as saved.
 */
namespace Vostrane.Game;

/// <summary>The player's driving aids and how fast pedals and steering move.</summary>
public partial class DrivingAssistanceManager : BaseComponent
{
    public const int MostStrength = 7;
    public const int MostSensitivity = 10;

    public bool AbsOn;
    public bool TcsOn;
    public bool EspOn;
    public bool AutoDriftOn;
    public bool SlowSteerOn;
    public int AbsStrength;
    public int TcsStrength;
    public int EspStrength;
    public int AutoDriftStrength;
    /// <summary>
    /// The defaults 10 and 8 occur again in ResetValues and as fallbacks in LoadValues, so change
    /// them together.
    /// </summary>
    public int pedalSens = 10;
    public int steerSens = 8;

    public static DrivingAssistanceManager Instance =>
        GameObject.FindFirst<DrivingAssistanceManager>(true) ?? Make();

    static DrivingAssistanceManager Make()
    {
        GameObject holder = new("DrivingAssistance");
        DrivingAssistanceManager made = holder.Add<DrivingAssistanceManager>();
        // Without this, a scene change would destroy the object along with any values not saved
        // yet.
        holder.SurviveSceneLoads();
        return made;
    }

    protected override void OnCreated()
    {
        bool isFirst = !Preferences.Has("AbsOn");
        LoadValues();
        if (isFirst)
            SaveValues();
    }

    /// <summary>
    /// Changes only the fields and the controls; the preferences keep the old values until
    /// SaveValues is called.
    /// </summary>
    public void ResetValues()
    {
        (AbsOn, TcsOn, EspOn, AutoDriftOn, SlowSteerOn) = (true, false, false, true, false);
        (AbsStrength, TcsStrength, EspStrength, AutoDriftStrength) = (4, 2, 1, 3);
        (pedalSens, steerSens) = (10, 8);
        SetSlidersAndToggles();
    }

    /// <summary>A number that is out of range takes its default.</summary>
    public void LoadValues()
    {
        if (!Preferences.Has("AbsOn"))
        {
            ResetValues();
            return;
        }
        AbsOn = Preferences.GetBool("AbsOn");
        TcsOn = Preferences.GetBool("TcsOn");
        EspOn = Preferences.GetBool("EspOn");
        AutoDriftOn = Preferences.GetBool("AutoDriftOn");
        SlowSteerOn = Preferences.GetBool("SlowSteerOn");
        AbsStrength = SettingsDataManager.Level("AbsStrength", MostStrength);
        TcsStrength = SettingsDataManager.Level("TcsStrength", MostStrength);
        EspStrength = SettingsDataManager.Level("EspStrength", MostStrength);
        AutoDriftStrength = SettingsDataManager.Level("AutoDriftStrength", MostStrength);
        // Unlike the strengths, a sensitivity is at least 1: a 0 from Level is raised to 1.
        pedalSens = Math.Max(1, SettingsDataManager.Level("pedalSens", MostSensitivity, 10));
        steerSens = Math.Max(1, SettingsDataManager.Level("steerSens", MostSensitivity, 8));
    }

    public void SaveValues()
    {
        // Must come before the key is written below; otherwise the defaults stored on a first
        // start would be reported, too.
        if (Preferences.Has("AbsOn"))
            Report();
        Preferences.SetBool("AbsOn", AbsOn);
        Preferences.SetBool("TcsOn", TcsOn);
        Preferences.SetBool("EspOn", EspOn);
        Preferences.SetBool("AutoDriftOn", AutoDriftOn);
        Preferences.SetBool("SlowSteerOn", SlowSteerOn);
        Preferences.SetInt("AbsStrength", AbsStrength);
        Preferences.SetInt("TcsStrength", TcsStrength);
        Preferences.SetInt("EspStrength", EspStrength);
        Preferences.SetInt("AutoDriftStrength", AutoDriftStrength);
        Preferences.SetInt("pedalSens", pedalSens);
        Preferences.SetInt("steerSens", steerSens);
        Preferences.Save();
        foreach (CarUpgrader car in GameObject.FindAll<CarUpgrader>(true))
            car.RefreshAssists();
    }

    void Report()
    {
        Analytics.DesignEvent($"DrivingAssistance:ABS:{AbsOn}:{AbsStrength}");
        Analytics.DesignEvent($"DrivingAssistance:TCS:{TcsOn}:{TcsStrength}");
        Analytics.DesignEvent($"DrivingAssistance:ESP:{EspOn}:{EspStrength}");
        Analytics.DesignEvent($"DrivingAssistance:AutoDrift:{AutoDriftOn}:{AutoDriftStrength}");
    }

    /// <summary>Brings the aids to a vehicle that the player drives.</summary>
    public void ApplyTo(MobileCarController driver)
    {
        (driver.ABS, driver.TCS, driver.ESP) = (AbsOn, TcsOn, EspOn);
        // A higher strength lowers the threshold: 1 gives 3, 4 gives 2.001 and 7 gives 1.002.
        driver.ABSThreshold = 3 - 0.333f * (AbsStrength - 1);
        // Falls from 22 at strength 1 through 18.348 at 2 to 0.088 at 7. If MostStrength were
        // raised to 8, it could become negative, about -3.56.
        driver.TCSThreshold = 22 - 0.166f * (22 * TcsStrength - 22);
        driver.TCSMinVelocity = driver.ESPMinVelocity = 10;
        driver.SteerAssistanceMinVelocity = 8;
        driver.steerAssistance = false;
        // Rises from 0 at strength 1 to 1.992 at 7.
        driver.ESPStrength = 0.166f * (2 * EspStrength - 2);
        (driver.pedalSens, driver.steerSens) = (pedalSens, steerSens);
        driver.driftAssistOn = AutoDriftOn;
        // Strength 1 gives 0, the default 3 gives 0.332 and 7 gives 0.996.
        driver.driftAssistMult = 0.166f * (AutoDriftStrength - 1);
        driver.slowSteeringOn = SlowSteerOn;
    }
}
