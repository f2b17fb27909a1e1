using System.Reflection;

namespace Vostrane.Game;

/// <summary>The player's settings: kept in the preferences, and brought to whatever is running.</summary>
[Order(-1100)]
public partial class SettingsDataManager : BaseComponent
{
    /// <summary>Memory from which on detailed ground is worth it, in megabytes.</summary>
    const int MemoryForTerrain = 2048;

    public static readonly Setting<bool> soundOn = new("soundOn", true);
    public static readonly Setting<bool> musicOn = new("musicOn", true);
    public static readonly Setting<float> soundVolume = new("soundVolume", 0.75f, 0, 1);
    public static readonly Setting<float> musicVolume = new("musicVolume", 0.75f, 0, 1);

    static readonly ISetting[] all =
    [
        .. typeof(SettingsDataManager)
            .GetFields(BindingFlags.Public | BindingFlags.Static)
            .Select(static f => f.GetValue(null))
            .OfType<ISetting>(),
    ];

    public bool allow60Fps;
    public bool arcaderOn;
    public bool autoRotation;
    public bool controlInversion;
    public bool controllerEnabled;
    public bool dynamicReflection;
    public bool hapticsOn;
    public bool hqTerrain;
    public bool postFxOn;
    public bool speedFxOn;
    public bool twoWheelDriveAllowed;
    public float controlSensitivity;
    public float controlsOpacity;
    public float uiScale = 1;

    /// <summary>0 gas button, 1 slider in low range, 2 slider always.</summary>
    public int analogThrottle;

    /// <summary>0 tilt, 1 buttons, 2 wheel on the screen, 3 no controls on the screen.</summary>
    public int controlType;
    public int physLevel;
    public int qualityLevel;
    public int resolutionLevel;
    public int shadowsLevel;
    public int treesLevel;
    public bool imperialUnits = true;
    public bool imperialUnitsLoadedFromPrefs;
    public GarageManager.ShiftingType currentShiftingType;
    public bool newResMode;

    /// <summary>The player has been here before, but not with this version of the game.</summary>
    public bool isUpdated;

    public static SettingsDataManager? Instance { get; private set; }

    protected override void OnCreated()
    {
        if (Instance != null && Instance != this)
        {
            GameObject.Destroy(Object);
            return;
        }
        Instance = this;
        Object.SurviveSceneLoads();
        if (Preferences.Has("STR"))
            LoadSettings();
        else
        {
            ResetSettings();
            SaveSettings();
        }
        if (!Preferences.Has("analogThrottle"))
            Preferences.SetInt("analogThrottle", analogThrottle = 0);
        if (!Preferences.Has("currentShiftingType"))
        {
            currentShiftingType = GarageManager.ShiftingType.SimpleAuto;
            Preferences.SetInt("currentShiftingType", 0);
        }
        LoadUnits();
        Preferences.Save();
        Scenes.SceneLoaded += OnSceneLoaded;
        foreach (ISetting setting in all)
            setting.Changed += Keep;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Scenes.SceneLoaded -= OnSceneLoaded;
        foreach (ISetting setting in all)
            setting.Changed -= Keep;
        if (ReferenceEquals(Instance, this))
            Instance = null;
    }

    void OnSceneLoaded(Scene scene) => ApplySettings();

    void Keep()
    {
        SaveSettings();
        ApplySettings();
    }

    /// <summary>The first gamepad that a player ever connects works at once; from then on the setting decides.</summary>
    public void WelcomeGamepad()
    {
        if (Preferences.GetBool("gamepadKnown"))
            return;
        Preferences.SetBool("gamepadKnown", true);
        controllerEnabled = true;
        SaveSettings();
        ApplySettings();
    }

    void LoadUnits()
    {
        imperialUnitsLoadedFromPrefs = Preferences.Has("imperial");
        imperialUnits = Preferences.GetBool("imperial", true);
    }

    /// <summary>A number from the preferences; one that is out of range takes its default.</summary>
    internal static int Level(string key, int most, int missing = 0) =>
        Preferences.GetInt(key, missing) is var v && v >= 0 && v <= most ? v : missing;

    static float Part(string key, float least, float most, float missing) =>
        Preferences.GetFloat(key, missing) is var v && v >= least && v <= most ? v : missing;

    public void LoadSettings()
    {
        controlType = Level("STR", 3);
        controlInversion = Preferences.GetInt("invertedcontrols") != 0;
        controlSensitivity = Part("controlSensitivity", 0, 10, 0);
        controllerEnabled = Preferences.GetBool("controllerEnabled");
        twoWheelDriveAllowed = Preferences.GetBool("twoWheelDriveAllowed", true);
        LoadUnits();
        // A player of a version without these settings hears what he heard there: nothing.
        soundOn.Fill(false);
        musicOn.Fill(false);
        soundVolume.Fill(0);
        musicVolume.Fill(0);
        if (Preferences.Has("v37LaunchCompleted"))
        {
            arcaderOn = Preferences.GetBool("arcaderOn");
            hapticsOn = Preferences.GetBool("hapticsOn");
            controlsOpacity = Part("controlsOpacity", 0, 1, 0);
            uiScale = Part("uiScale", 0.5f, 2, 1);
        }
        else
        {
            isUpdated = true;
            (arcaderOn, hapticsOn, controlsOpacity, uiScale) = (false, false, 0.75f, 1);
            Preferences.SetInt("v37LaunchCompleted", 1);
        }
        analogThrottle = Level("analogThrottle", 2);
        currentShiftingType = (GarageManager.ShiftingType)Level("currentShiftingType", 3);
        qualityLevel = Level("QUAL", 2);
        physLevel = Level("PHYS", 3);
        treesLevel = Level("TREES", 3);
        shadowsLevel = Level("SHAD", 3);
        resolutionLevel = Level("resolutionLevel", 3);
        postFxOn = Preferences.GetBool("postFX");
        speedFxOn = Preferences.GetBool("speedFX");
        allow60Fps = Preferences.GetBool("allow60Fps");
        dynamicReflection = Preferences.GetBool("dynamicReflection");
        hqTerrain = Preferences.GetBool("hqTerrain");
        newResMode = Preferences.GetBool("newResMode");
        autoRotation = Preferences.GetBool("autoRotation");
        if (qualityLevel > 0)
        {
            Preferences.SetInt("changedQuality", 1);
            Preferences.Save();
        }
        ApplySettings();
        ApplyOpacity();
        ApplyUiScale();
    }

    void ResetSettings()
    {
        foreach (ISetting setting in all)
            setting.Reset();
        arcaderOn = autoRotation = controlInversion = dynamicReflection = hapticsOn = false;
        postFxOn = twoWheelDriveAllowed = newResMode = true;
        // A desktop isn't short of power, and a sense of speed belongs to driving.
        allow60Fps = speedFxOn = true;
        controllerEnabled = Input.PadConnected;
        hqTerrain = GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20 >= MemoryForTerrain;
        (controlSensitivity, controlsOpacity, uiScale) = (2, 0.9f, 1);
        (analogThrottle, controlType) = (0, 1);
        (physLevel, qualityLevel, resolutionLevel, shadowsLevel, treesLevel) = (0, 1, 2, 2, 0);
        Preferences.SetInt("analogThrottle", 0);
        if (!Preferences.Has("currentShiftingType"))
            currentShiftingType = GarageManager.ShiftingType.SimpleAuto;
        SaveSettings();
        Preferences.SetInt("hqTerrainSetup", 1);
        Preferences.SetInt("v37LaunchCompleted", 1);
        ApplySettings();
    }

    public void SaveSettings()
    {
        if (Preferences.Has("STR"))
            Report();
        Preferences.SetBool("invertedcontrols", controlInversion);
        Preferences.SetInt("STR", controlType);
        Preferences.SetFloat("controlSensitivity", controlSensitivity);
        Preferences.SetFloat("controlsOpacity", controlsOpacity);
        Preferences.SetFloat("uiScale", uiScale);
        Preferences.SetBool("controllerEnabled", controllerEnabled);
        Preferences.SetBool("twoWheelDriveAllowed", twoWheelDriveAllowed);
        Preferences.SetInt("TREES", treesLevel);
        Preferences.SetInt("QUAL", qualityLevel);
        Preferences.SetInt("PHYS", physLevel);
        Preferences.SetInt("SHAD", shadowsLevel);
        Preferences.SetInt("resolutionLevel", resolutionLevel);
        Preferences.SetBool("postFX", postFxOn);
        Preferences.SetBool("speedFX", speedFxOn);
        Preferences.SetBool("allow60Fps", allow60Fps);
        Preferences.SetBool("dynamicReflection", dynamicReflection);
        Preferences.SetBool("hqTerrain", hqTerrain);
        Preferences.SetBool("newResMode", newResMode);
        Preferences.SetBool("autoRotation", autoRotation);
        Preferences.SetInt("firstLaunchDoubleCheck", 1);
        Preferences.SetBool("arcaderOn", arcaderOn);
        Preferences.SetBool("hapticsOn", hapticsOn);
        Preferences.SetInt("analogThrottle", analogThrottle);
        Preferences.Save();
    }

    void Report()
    {
        Analytics.DesignEvent($"Settings:Controls:Inverted:{controlInversion}");
        Analytics.DesignEvent($"Settings:Controls:Type:{controlType}");
        Analytics.DesignEvent("Settings:Controls:Sensitivity", controlSensitivity);
        Analytics.DesignEvent($"Settings:Controls:Arcader:{arcaderOn}");
        Analytics.DesignEvent($"Settings:Controls:analogThrottle:{analogThrottle}");
        Analytics.DesignEvent($"Settings:Sound:{soundOn.Value}");
        Analytics.DesignEvent("Settings:Sound:Volume", soundVolume.Value);
        Analytics.DesignEvent($"Settings:Music:{musicOn.Value}");
        Analytics.DesignEvent("Settings:Music:Volume", musicVolume.Value);
        Analytics.DesignEvent("Settings:Quality:Quality", qualityLevel);
        Analytics.DesignEvent("Settings:Quality:Trees", treesLevel);
        Analytics.DesignEvent("Settings:Quality:Shadows", shadowsLevel);
        Analytics.DesignEvent("Settings:Quality:ResolutionScaling", resolutionLevel);
        Analytics.DesignEvent($"Settings:Quality:PostFX:{postFxOn}");
        Analytics.DesignEvent($"Settings:Quality:HQTerrain:{hqTerrain}");
    }
}
