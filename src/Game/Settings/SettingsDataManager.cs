using System.Numerics;
using System.Reflection;
using static Vostrane.Game.GarageManager;

namespace Vostrane.Game;

/// <summary>All settings of the player. Code that depends on a setting listens to its <c>Changed</c> event.</summary>
[Order(-1100)]
public partial class SettingsDataManager : BaseComponent
{
    /// <summary>Least memory in megabytes with which detailed ground is switched on by default.</summary>
    const int MemoryForTerrain = 2048;

    /// <summary>
    /// How the vehicle is steered: 0 by tilting the device, 1 with buttons, 2 with a steering wheel on the screen, 3 without
    /// on-screen controls.
    /// </summary>
    public static readonly Setting<int> controlType = new("STR", 1, 0, 3);

    /// <summary>Whether moving the mouse shows the on-screen controls; a touch always does.</summary>
    public static readonly Setting<bool> controlsForMouse = new("controlsForMouse", false);

    /// <summary>
    /// Whether the player drives with the mouse alone: the vehicle goes where it points, and its buttons are the pedals.
    /// </summary>
    public static bool DrivesByMouse => controlsForMouse.Value && controlType.Value == 0;
    public static readonly Setting<bool> controlInversion = new("invertedcontrols", false);
    public static readonly Setting<float> controlSensitivity = new("controlSensitivity", 2, 0, 10);
    public static readonly Setting<float> controlsOpacity = new("controlsOpacity", 0.9f, 0, 1);
    public static readonly Setting<bool> controllerEnabled = new("controllerEnabled", false);

    /// <summary>
    /// How the gas is controlled on the screen: 0 by a button, 1 by a slider in low range only, 2 always by a slider.
    /// </summary>
    public static readonly Setting<int> analogThrottle = new("analogThrottle", 0, 0, 2);

    /// <summary>
    /// How the player usually shifts gears. New vehicles start with it; each build then stores its own <see
    /// cref="VehiclePreset.gearShiftingType"/>.
    /// </summary>
    public static readonly Setting<ShiftingType> currentShiftingType = new(
        "currentShiftingType",
        ShiftingType.SimpleAuto,
        ShiftingType.SimpleAuto,
        ShiftingType.HPatternManual
    );
    public static readonly Setting<bool> twoWheelDriveAllowed = new("twoWheelDriveAllowed", true);
    public static readonly Setting<bool> arcaderOn = new("arcaderOn", false);
    public static readonly Setting<bool> hapticsOn = new("hapticsOn", false);

    // Whether the vehicle takes damage while driving without a mission.
    public static readonly Setting<bool> mechanicalDamageInFreeRoam = new(
        "mechanicalDamageInFreeRoam",
        true
    );
    public static readonly Setting<bool> realisticMechanicalDamageInFreeRoam = new(
        "realisticMechanicalDamageInFreeRoam",
        false
    );
    public static readonly Setting<bool> repairWhenReset = new("repairWhenReset", true);

    /// <summary>Whether other players may pull the player with their winches.</summary>
    public static readonly Setting<bool> otherWinchAllowed = new("otherWinchAllowed", true);

    /// <summary>
    /// Address of the server with the player's account and rooms. Empty: the account is stored in the game, and rooms are on
    /// the local network.
    /// </summary>
    public static readonly Setting<string> server = new("server", "");

    // Numbers of the axes and buttons of a steering wheel controller, which the player can change. Axes: wheelGas, wheelBrake
    // and wheelClutch. Buttons: wheelUp and wheelDown, which shift gears.
    public static readonly Setting<int> wheelGas = new("wheelGas", 1);
    public static readonly Setting<int> wheelBrake = new("wheelBrake", 2);
    public static readonly Setting<int> wheelClutch = new("wheelClutch", 3);
    public static readonly Setting<int> wheelUp = new("wheelUp", 4);
    public static readonly Setting<int> wheelDown = new("wheelDown", 5);

    /// <summary>
    /// For a steering wheel with a gear lever: number of the button that the lever presses in first gear. The buttons of the
    /// higher gears have the numbers after it.
    /// </summary>
    public static readonly Setting<int> wheelFirst = new("wheelFirst", 12);
    public static readonly Setting<int> wheelReverse = new("wheelReverse", 18);

    /// <summary>Whether force feedback is reversed, for steering wheels whose motor pushes the other way round than most.</summary>
    public static readonly Setting<bool> wheelInverted = new("wheelInverted", false);

    public static readonly Setting<bool> fullScreen = new("fullScreen", false);
    public static readonly Setting<int> windowWidth = new("windowWidth", 1280, 320, 7680);
    public static readonly Setting<int> windowHeight = new("windowHeight", 720, 200, 4320);

    public static readonly Setting<int> qualityLevel = new("QUAL", 1, 0, 2);

    /// <summary>
    /// Resolution at which the scene is drawn, from 0 (coarse) to FullSharpness (the window's own). The default is 2, or
    /// FullSharpness with a graphics card.
    /// </summary>
    public static readonly Setting<int> resolutionLevel = new(
        "resolutionLevel",
        2,
        0,
        FullSharpness
    );
    const int FullSharpness = 3;

    public static readonly Setting<int> shadowsLevel = new("SHAD", 2, 0, 3);
    public static readonly Setting<int> treesLevel = new("TREES", 0, 0, 3);
    public static readonly Setting<int> physLevel = new("PHYS", 0, 0, 3);
    public static readonly Setting<bool> hqTerrain = new(
        "hqTerrain",
        GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20 >= MemoryForTerrain
    );
    public static readonly Setting<bool> postFxOn = new("postFX", true);

    // Whether the chase camera shakes and falls behind at speed, which makes driving feel faster. On by default, because a
    // desktop computer is fast enough for it.
    public static readonly Setting<bool> speedFxOn = new("speedFX", true);
    public static readonly Setting<bool> allow60Fps = new("allow60Fps", true);
    public static readonly Setting<bool> dynamicReflection = new("dynamicReflection", false);

    public static readonly Setting<bool> soundOn = new("soundOn", true);
    public static readonly Setting<bool> musicOn = new("musicOn", true);
    public static readonly Setting<float> soundVolume = new("soundVolume", 0.75f, 0, 1);
    public static readonly Setting<float> musicVolume = new("musicVolume", 0.75f, 0, 1);

    public static readonly Setting<float> uiScale = new("uiScale", 1, 0.8f, 1.25f);

    /// <summary>Whether distances are shown in miles instead of kilometres. The default depends on the player's country.</summary>
    public static readonly Setting<bool> imperialUnits = new("imperial", true);

    static readonly ISetting[] all =
    [
        .. typeof(SettingsDataManager)
            .GetFields(BindingFlags.Public | BindingFlags.Static)
            .Select(static f => f.GetValue(null))
            .OfType<ISetting>(),
    ];

    /// <summary>Settings whose changes are recorded in the analytics, each with the action that records its new value.</summary>
    static readonly (ISetting Setting, Action Report)[] reports =
    [
        Named(controlInversion, "Controls:Inverted"),
        Named(controlType, "Controls:Type"),
        Counted(controlSensitivity, "Controls:Sensitivity"),
        Named(arcaderOn, "Controls:Arcader"),
        Named(analogThrottle, "Controls:analogThrottle"),
        Named(soundOn, "Sound"),
        Counted(soundVolume, "Sound:Volume"),
        Named(musicOn, "Music"),
        Counted(musicVolume, "Music:Volume"),
        Counted(qualityLevel, "Quality:Quality"),
        Counted(treesLevel, "Quality:Trees"),
        Counted(shadowsLevel, "Quality:Shadows"),
        Counted(resolutionLevel, "Quality:ResolutionScaling"),
        Named(postFxOn, "Quality:PostFX"),
        Named(hqTerrain, "Quality:HQTerrain"),
    ];

    /// <summary>Pairs a setting with an analytics event whose name ends with the setting's value.</summary>
    static (ISetting, Action) Named<T>(Setting<T> setting, string id)
        where T : notnull =>
        (setting, () => Analytics.DesignEvent($"Settings:{id}:{setting.Value}"));

    /// <summary>Pairs a setting with the analytics event that reports its value as a number.</summary>
    static (ISetting, Action) Counted<T>(Setting<T> setting, string id)
        where T : struct, INumber<T> =>
        (
            setting,
            () => Analytics.DesignEvent($"Settings:{id}", float.CreateChecked(setting.Value))
        );

    /// <summary>True if this version runs for the first time, but an earlier one was played before.</summary>
    public bool isUpdated { get; private set; }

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
        // This default holds until the login reports the player's country, which then decides.
        imperialUnits.Suggest(!System.Globalization.RegionInfo.CurrentRegion.IsMetric);
        if (Preferences.Has("STR"))
            LoadSettings();
        else
            StoreDefaults();
        controlType.Changed += FollowControlType;
        qualityLevel.Changed += RememberQuality;
        foreach ((ISetting setting, Action report) in reports)
            setting.Changed += report;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        controlType.Changed -= FollowControlType;
        qualityLevel.Changed -= RememberQuality;
        foreach ((ISetting setting, Action report) in reports)
            setting.Changed -= report;
        if (ReferenceEquals(Instance, this))
            Instance = null;
    }

    /// <summary>
    /// Adapts other settings to the control type that the player has chosen. Types 0 to 2 steer on the screen, so the
    /// on-screen controls appear when the mouse moves. Type 3 has no on-screen controls, so gamepads are enabled instead.
    /// </summary>
    static void FollowControlType()
    {
        controlsForMouse.Value = controlType.Value != 3;
        if (controlType.Value == 3)
            controllerEnabled.Value = true;
    }

    /// <summary>Stores that the player has chosen a graphics quality. At present nothing reads this.</summary>
    static void RememberQuality() => Preferences.SetInt("changedQuality", 1);

    /// <summary>
    /// Enables gamepads and their vibration in the settings when one is connected for the first time ever. After that, the
    /// player's own choice is kept. Returns whether this was the first time.
    /// </summary>
    public static bool WelcomeGamepad()
    {
        if (Preferences.GetBool("gamepadKnown"))
            return false;
        Preferences.SetBool("gamepadKnown", true);
        controllerEnabled.Value = hapticsOn.Value = true;
        return true;
    }

    void LoadSettings()
    {
        // Older versions stored any number but 0 for controls on the left side.
        controlInversion.Value = Preferences.GetInt("invertedcontrols") != 0;
        // If the player's old version didn't have one of these settings yet, the setting starts switched off, or at its
        // lowest level.
        Setting<bool>[] switches = [soundOn, musicOn, hqTerrain, postFxOn, speedFxOn, allow60Fps];
        Array.ForEach(switches, static s => s.Fill(false));
        Setting<int>[] levels = [qualityLevel, resolutionLevel, shadowsLevel];
        Array.ForEach(levels, static s => s.Fill(0));
        Setting<float>[] parts = [soundVolume, musicVolume, controlSensitivity, controlsOpacity];
        Array.ForEach(parts, static s => s.Fill(0));
        if (!Preferences.Has("v37LaunchCompleted"))
        {
            isUpdated = true;
            arcaderOn.Value = hapticsOn.Value = false;
            (controlsOpacity.Value, uiScale.Value) = (0.75f, 1);
            Preferences.SetInt("v37LaunchCompleted", 1);
        }
        if (qualityLevel.Value > 0)
            RememberQuality();
    }

    void StoreDefaults()
    {
        controllerEnabled.Suggest(Input.PadConnected);
        if (Window.IsOpen && !Renderer.DrawsByProcessor)
            resolutionLevel.Suggest(FullSharpness);
        foreach (ISetting setting in all)
            if (setting != imperialUnits)
                setting.Fill();
        Preferences.SetInt("firstLaunchDoubleCheck", 1);
        Preferences.SetInt("hqTerrainSetup", 1);
        Preferences.SetInt("v37LaunchCompleted", 1);
    }
}
