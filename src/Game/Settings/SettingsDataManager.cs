using System.Numerics;
using System.Reflection;
using static Vostrane.Game.GarageManager;

namespace Vostrane.Game;

/// <summary>Settings of the player, one line each. Code that depends on a setting listens to that one.</summary>
[Order(-1100)]
public partial class SettingsDataManager : BaseComponent
{
    /// <summary>Memory from which on detailed ground is worth it, in megabytes.</summary>
    const int MemoryForTerrain = 2048;

    /// <summary>0 tilt, 1 buttons, 2 wheel on the screen, 3 no controls on the screen.</summary>
    public static readonly Setting<int> controlType = new("STR", 1, 0, 3);

    /// <summary>Moving the mouse brings the controls on the screen; a finger always does.</summary>
    public static readonly Setting<bool> controlsForMouse = new("controlsForMouse", false);
    public static readonly Setting<bool> controlInversion = new("invertedcontrols", false);
    public static readonly Setting<float> controlSensitivity = new("controlSensitivity", 2, 0, 10);
    public static readonly Setting<float> controlsOpacity = new("controlsOpacity", 0.9f, 0, 1);
    public static readonly Setting<bool> controllerEnabled = new("controllerEnabled", false);

    /// <summary>0 gas button, 1 slider in low range, 2 slider always.</summary>
    public static readonly Setting<int> analogThrottle = new("analogThrottle", 0, 0, 2);

    /// <summary>How the player usually shifts; vehicles begin with it. Each build then has its own <see cref="VehiclePreset.gearShiftingType"/>.</summary>
    public static readonly Setting<ShiftingType> currentShiftingType = new(
        "currentShiftingType",
        ShiftingType.SimpleAuto,
        ShiftingType.SimpleAuto,
        ShiftingType.HPatternManual
    );
    public static readonly Setting<bool> twoWheelDriveAllowed = new("twoWheelDriveAllowed", true);
    public static readonly Setting<bool> arcaderOn = new("arcaderOn", false);
    public static readonly Setting<bool> hapticsOn = new("hapticsOn", false);

    // Damage while driving without a mission.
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

    /// <summary>The server with the player's account and rooms; empty for an account inside the game and rooms with players near.</summary>
    public static readonly Setting<string> server = new("server", "");

    // Axes and buttons of a steering wheel, as the player has assigned them; most wheels need no assignment.
    public static readonly Setting<int> wheelGas = new("wheelGas", 1);
    public static readonly Setting<int> wheelBrake = new("wheelBrake", 2);
    public static readonly Setting<int> wheelClutch = new("wheelClutch", 3);
    public static readonly Setting<int> wheelUp = new("wheelUp", 4);
    public static readonly Setting<int> wheelDown = new("wheelDown", 5);

    /// <summary>The lever's first gate; the others follow it.</summary>
    public static readonly Setting<int> wheelFirst = new("wheelFirst", 12);
    public static readonly Setting<int> wheelReverse = new("wheelReverse", 18);

    /// <summary>Force feedback is reversed, for wheels whose motor pushes the other way round than most.</summary>
    public static readonly Setting<bool> wheelInverted = new("wheelInverted", false);

    public static readonly Setting<bool> fullScreen = new("fullScreen", false);
    public static readonly Setting<int> windowWidth = new("windowWidth", 1280, 320, 7680);
    public static readonly Setting<int> windowHeight = new("windowHeight", 720, 200, 4320);

    public static readonly Setting<int> qualityLevel = new("QUAL", 1, 0, 2);

    /// <summary>How sharp the scene is drawn. Graphics cards begin with full sharpness.</summary>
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

    // A desktop isn't short of power, and a sense of speed belongs to driving.
    public static readonly Setting<bool> speedFxOn = new("speedFX", true);
    public static readonly Setting<bool> allow60Fps = new("allow60Fps", true);
    public static readonly Setting<bool> dynamicReflection = new("dynamicReflection", false);

    public static readonly Setting<bool> soundOn = new("soundOn", true);
    public static readonly Setting<bool> musicOn = new("musicOn", true);
    public static readonly Setting<float> soundVolume = new("soundVolume", 0.75f, 0, 1);
    public static readonly Setting<float> musicVolume = new("musicVolume", 0.75f, 0, 1);

    public static readonly Setting<float> uiScale = new("uiScale", 1, 0.8f, 1.25f);

    /// <summary>Miles instead of kilometres. Until the player chooses, his country does.</summary>
    public static readonly Setting<bool> imperialUnits = new("imperial", true);

    static readonly ISetting[] all =
    [
        .. typeof(SettingsDataManager)
            .GetFields(BindingFlags.Public | BindingFlags.Static)
            .Select(static f => f.GetValue(null))
            .OfType<ISetting>(),
    ];

    /// <summary>Settings that the game's statistics follow: each change sends an event.</summary>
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

    /// <summary>Reports a setting's change as an event whose name ends with the value.</summary>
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

    /// <summary>The game was updated: the player has been here before, but not with this version.</summary>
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
        imperialUnits.Default = true;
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
    /// Fits other settings to the chosen controls: on-screen ones are shown to mouse users too, and without them
    /// gamepads are switched on.
    /// </summary>
    static void FollowControlType()
    {
        controlsForMouse.Value = controlType.Value != 3;
        if (controlType.Value == 3)
            controllerEnabled.Value = true;
    }

    /// <summary>Shaders are compiled ahead only for those who chose a quality themselves.</summary>
    static void RememberQuality() => Preferences.SetInt("changedQuality", 1);

    /// <summary>
    /// Switches the gamepad on when one is connected for the first time ever; from then on the setting decides.
    /// </summary>
    public static void WelcomeGamepad()
    {
        if (Preferences.GetBool("gamepadKnown"))
            return;
        Preferences.SetBool("gamepadKnown", true);
        controllerEnabled.Value = true;
    }

    void LoadSettings()
    {
        // Older versions used any number but 0 for the left side.
        controlInversion.Value = Preferences.GetInt("invertedcontrols") != 0;
        // Choices that the player's old version didn't have yet count as off, or as the lowest.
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
        controllerEnabled.Default = Input.PadConnected;
        if (Window.IsOpen && !Renderer.DrawsByProcessor)
            resolutionLevel.Default = FullSharpness;
        foreach (ISetting setting in all)
            if (setting != imperialUnits)
                setting.Fill();
        Preferences.SetInt("firstLaunchDoubleCheck", 1);
        Preferences.SetInt("hqTerrainSetup", 1);
        Preferences.SetInt("v37LaunchCompleted", 1);
    }
}
