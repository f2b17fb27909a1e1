/*
 * Holds the player's settings as public fields on one surviving component and moves them between
 * three places: the preferences, these fields and the running game. At creation the fields are
 * filled either by LoadSettings from stored values or by ResetSettings from built-in ones, and
 * both end in ApplySettings. Changing a field alone does nothing further: SaveSettings stores the
 * fields, ApplySettings hands part of them to StartGame, the renderer and the mixer, and Commit
 * does both. Stored levels and volumes are checked when they are read, not when they are written.
 */
namespace Vostrane.Game;

/// <summary>The player's settings: kept in the preferences, and brought to every part of the game that is there.</summary>
public partial class SettingsDataManager : BaseComponent
{
    /// <summary>
    /// The first component created; later ones destroy their own object in OnCreated. It is null
    /// until then.
    /// </summary>
    static SettingsDataManager? instance;

    public static SettingsDataManager? Instance => instance;

    public bool allow60Fps;
    public bool arcaderOn;
    public bool controlInversion;
    public bool controllerEnabled;
    public bool dynamicReflection;
    public bool hapticsOn;
    public bool hqTerrain;
    public bool musicOn;
    public bool postFxOn;
    public bool soundOn;
    public bool speedFxOn;
    public bool twoWheelDriveAllowed;
    public float controlSensitivity;
    public float controlsOpacity;
    public float musicVolume;
    public float soundVolume;
    public float uiScale;

    /// <summary>0 never, 1 in low range, 2 always.</summary>
    public int analogThrottle;

    /// <summary>0 tilt, 1 buttons, 2 wheel on the screen, 3 none.</summary>
    public int controlType;
    public int physLevel;
    public int qualityLevel;
    public int resolutionLevel;
    public int shadowsLevel;
    public int treesLevel;
    public bool imperialUnits;
    public GarageManager.ShiftingType currentShiftingType;

    protected override void OnCreated()
    {
        // A second copy must leave before it loads anything, so that the first keeps its object,
        // its values and its place as the instance.
        if (instance != null && instance != this)
        {
            GameObject.Destroy(Object);
            return;
        }
        instance = this;
        Object.SurviveSceneLoads();
        // The key "STR" doubles as the mark that settings were stored before. SaveSettings writes
        // it, so the defaults are taken at the first start only, as long as the key remains.
        if (Preferences.Has("STR"))
            LoadSettings();
        else
            ResetSettings();
    }

    /// <summary>
    /// Each key must be spelled as in SaveSettings, or a stored choice is lost at the next start.
    /// Choices with a limited range go through Level or Part; controlSensitivity is taken as it is
    /// stored.
    /// </summary>
    public void LoadSettings()
    {
        controlType = Level("STR", 3, 1);
        controlInversion = Preferences.GetInt("invertedcontrols") != 0;
        controlSensitivity = Preferences.GetFloat("controlSensitivity", 2);
        controllerEnabled = Preferences.GetBool("controllerEnabled");
        twoWheelDriveAllowed = Preferences.GetBool("twoWheelDriveAllowed", true);
        soundOn = Preferences.GetBool("soundOn");
        musicOn = Preferences.GetBool("musicOn");
        soundVolume = Part("soundVolume", 0.75f);
        musicVolume = Part("musicVolume", 0.75f);
        arcaderOn = Preferences.GetBool("arcaderOn");
        hapticsOn = Preferences.GetBool("hapticsOn");
        controlsOpacity = Part("controlsOpacity", 0.75f);
        // Out of range, the scale goes to the nearer limit instead of to its default: a stored 2
        // becomes 1.4.
        uiScale = Math.Clamp(Preferences.GetFloat("uiScale", 1), 0.7f, 1.4f);
        analogThrottle = Level("analogThrottle", 2, 0);
        // The number is checked before the cast, because a cast to an enum accepts any integer.
        currentShiftingType = (GarageManager.ShiftingType)Level("currentShiftingType", 3, 0);
        qualityLevel = Level("QUAL", 2, 1);
        physLevel = Level("PHYS", 2, 0);
        treesLevel = Level("TREES", 3, 0);
        shadowsLevel = Level("SHAD", 3, 2);
        resolutionLevel = Level("resolutionLevel", 3, 2);
        postFxOn = Preferences.GetBool("postFX");
        speedFxOn = Preferences.GetBool("speedFX");
        allow60Fps = Preferences.GetBool("allow60Fps");
        dynamicReflection = Preferences.GetBool("dynamicReflection");
        hqTerrain = Preferences.GetBool("hqTerrain");
        imperialUnits = Preferences.GetBool("imperial");
        ApplySettings();
    }

    /// <summary>A level from 0 up; one that a damaged file put out of range takes its default.</summary>
    static int Level(string key, int most, int usual) =>
        Preferences.GetInt(key, usual) is >= 0 and int n && n <= most ? n : usual;

    /// <summary>
    /// A share from 0 to 1. Anything else, NaN included, gives the default and not the nearest
    /// limit: a stored 1.2 for "soundVolume" becomes 0.75.
    /// </summary>
    static float Part(string key, float usual) =>
        Preferences.GetFloat(key, usual) is >= 0 and <= 1 and float f ? f : usual;

    /// <summary>
    /// Sets the defaults, then stores and applies them at once. The units and the shifting type are
    /// not among them: they keep their present values, which are saved along with the rest.
    /// </summary>
    public void ResetSettings()
    {
        (controlType, controlInversion, controlSensitivity) = (1, false, 2);
        // A connected gamepad works at the first start without a visit here.
        (controllerEnabled, twoWheelDriveAllowed) = (Input.PadConnected, true);
        (soundOn, musicOn, soundVolume, musicVolume) = (true, true, 0.75f, 0.75f);
        (arcaderOn, hapticsOn, controlsOpacity, uiScale) = (false, false, 0.9f, 1);
        (analogThrottle, qualityLevel, physLevel, treesLevel) = (0, 1, 0, 0);
        (shadowsLevel, resolutionLevel) = (2, 2);
        // A desktop shows 60 frames a second unless it is told otherwise.
        (postFxOn, speedFxOn, allow60Fps, dynamicReflection, hqTerrain) = (
            true,
            false,
            true,
            false,
            true
        );
        SaveSettings();
        ApplySettings();
    }

    /// <summary>
    /// Writes the fields unchecked; a level out of range is caught only by the next LoadSettings.
    /// Preferences.Save stands last so that it comes after all the values are set.
    /// </summary>
    public void SaveSettings()
    {
        Preferences.SetBool("invertedcontrols", controlInversion);
        Preferences.SetInt("STR", controlType);
        Preferences.SetFloat("controlSensitivity", controlSensitivity);
        Preferences.SetFloat("controlsOpacity", controlsOpacity);
        Preferences.SetFloat("uiScale", uiScale);
        Preferences.SetBool("controllerEnabled", controllerEnabled);
        Preferences.SetBool("twoWheelDriveAllowed", twoWheelDriveAllowed);
        Preferences.SetBool("soundOn", soundOn);
        Preferences.SetBool("musicOn", musicOn);
        Preferences.SetFloat("soundVolume", soundVolume);
        Preferences.SetFloat("musicVolume", musicVolume);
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
        Preferences.SetBool("arcaderOn", arcaderOn);
        Preferences.SetBool("hapticsOn", hapticsOn);
        Preferences.SetInt("analogThrottle", analogThrottle);
        Preferences.SetBool("imperial", imperialUnits);
        Preferences.SetInt("currentShiftingType", (int)currentShiftingType);
        Preferences.Save();
    }

    public void ApplySettings()
    {
        // Without an object tagged "CarCol" that carries a StartGame, this part is skipped, while
        // resolution and volumes are still set.
        if (GameObject.FindByTag("CarCol")?.Get<StartGame>() is { } game)
        {
            game.SetQuality(false, -1, -1, -1);
            game.SetFps();
            game.controllerEnabled = controllerEnabled;
            // There may be no selected vehicle yet; then only the game's own settings change.
            if (game.selectedMobileCarController is MobileCarController driver)
            {
                driver.steerMode = controlType;
                // Only level 2 switches it on here; 0 and 1 both give false.
                driver.analogThrottle = analogThrottle == 2;
            }
        }
        SetResolution();
        ApplySoundVolume();
        ApplyMusicVolume();
    }

    /// <summary>
    /// Levels 0 to 2 lower the render scale; 3 falls to the last case and gives the full scale of
    /// 1.
    /// </summary>
    public void SetResolution() =>
        Renderer.RenderScale = resolutionLevel switch
        {
            0 => 0.5f,
            1 => 0.5714286f,
            2 => 0.8f,
            _ => 1,
        };

    /// <summary>
    /// One volume drives two channels, with "game" kept below "ui": at full volume "ui" gets 0
    /// decibels and "game" 80 * 0.85 - 80 = -12.
    /// </summary>
    public void ApplySoundVolume()
    {
        Mixer.SetVolume("ui", soundOn ? Decibels(soundVolume, 1) : Mixer.Off);
        Mixer.SetVolume("game", soundOn ? Decibels(soundVolume, 0.85f) : Mixer.Off);
    }

    public void ApplyMusicVolume() =>
        Mixer.SetVolume("music", musicOn ? Decibels(musicVolume, 1) : Mixer.Off);

    /// <summary>
    /// Turns a volume from 0 to 1 into decibels from -80 up to 80 * most - 80. The fourth root
    /// lifts low volumes: with most = 1, a volume of 0.0625 has the root 0.5 and gives -40, and
    /// 0.75 gives about -5.5. A negative volume would give NaN, which Part keeps out when loading.
    /// </summary>
    static float Decibels(float volume, float most) => 80 * most * MathF.Pow(volume, 0.25f) - 80;

    /// <summary>Keeps and applies what a screen has changed.</summary>
    public void Commit()
    {
        SaveSettings();
        ApplySettings();
    }
}
