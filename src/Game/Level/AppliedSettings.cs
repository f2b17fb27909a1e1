using static Vostrane.Game.SettingsDataManager;

namespace Vostrane.Game;

/// <summary>
/// Applies the player's settings for sound, graphics and vehicle: all of them after a level has loaded, and later each one
/// when it changes.
/// </summary>
public static class AppliedSettings
{
    /// <summary>
    /// Settings with the method that applies each of them. Further graphics settings are handled in <see cref="Quality"/>.
    /// </summary>
    static readonly (ISetting Setting, Action Apply)[] listeners =
    [
        (soundOn, ApplySoundVolume),
        (soundVolume, ApplySoundVolume),
        (musicOn, ApplyMusicVolume),
        (musicVolume, ApplyMusicVolume),
        (resolutionLevel, SetResolution),
        (arcaderOn, SetArcader),
        (currentShiftingType, ShiftAsChosen),
    ];

    /// <summary>Applies the settings that were stored, and follows the player's changes from now on.</summary>
    public static void Begin()
    {
        // Removes the handler first, because it would be registered twice if the game started again in the same process.
        Scenes.SceneLoaded -= ApplyAll;
        Scenes.SceneLoaded += ApplyAll;
        foreach ((ISetting setting, Action apply) in listeners)
        {
            setting.Changed -= apply;
            setting.Changed += apply;
        }
        ApplyAll(null);
    }

    static void ApplyAll(Scene? loaded)
    {
        if (Quality.Current is { } quality)
        {
            quality.Apply(-1, -1, -1);
            quality.SetFps();
        }
        SetArcader();
        ShiftInLessons();
        SetResolution();
        ApplySoundVolume();
        ApplyMusicVolume();
    }

    static void SetArcader() => PlayerVehicle.SetArcader(arcaderOn.Value);

    /// <summary>Applies the gear-shifting mode that the player has just chosen to the vehicle that he is driving.</summary>
    static void ShiftAsChosen()
    {
        ShiftInLessons();
        if (PlayerVehicle.ChooseShifting(currentShiftingType.Value))
            NativeManager.SaveData(false, false);
    }

    /// <summary>Applies a new gear-shifting mode to the vehicles of the tutorial immediately.</summary>
    static void ShiftInLessons()
    {
        if (!Session.Current.ftueActive)
            return;
        foreach (VehicleInfo vehicle in GameObject.FindAll<VehicleInfo>(true))
            if (vehicle.vehiclePreset is { } build)
                build.ShiftBy(currentShiftingType.Value);
    }

    /// <summary>
    /// Converts a volume from 0 to 1 to decibels. The fourth root makes equal steps of the slider sound equally large.
    /// </summary>
    /// <param name="strength">Factor for the range in decibels: at 0.85, full volume is 12 dB quieter than at 1.</param>
    internal static float Decibels(float volume, float strength = 1) =>
        80 * strength * MathF.Sqrt(MathF.Sqrt(Maths.Clamp01(volume))) + Mixer.Off;

    public static void ApplySoundVolume()
    {
        Mixer.SetVolume("Interface", soundOn.Value ? Decibels(soundVolume.Value) : Mixer.Off);
        Mixer.SetVolume("Game", soundOn.Value ? Decibels(soundVolume.Value, 0.85f) : Mixer.Off);
    }

    public static void ApplyMusicVolume()
    {
        Mixer.SetVolume("Music", musicOn.Value ? Decibels(musicVolume.Value) : Mixer.Off);
        if (
            GameObject.FindFirst<MusicManager>() is { } music
            && music.musicEnabled != musicOn.Value
        )
            music.ToggleMusic(musicOn.Value);
    }

    /// <summary>
    /// Fraction of the window's width and height at which a graphics card draws the scene, for each level of sharpness.
    /// </summary>
    static readonly float[] cardScales = [0.6f, 0.75f, 0.9f, 1];

    /// <summary>
    /// Returns the resolution of the scene on computers without a graphics card, as a fraction of the window's width and
    /// height. level is the sharpness that the player has chosen, from 0 to 3; nativeWidth is the window's width in pixels.
    /// </summary>
    internal static float RenderScale(int level, int nativeWidth)
    {
        float wide =
            nativeWidth < 1300 ? 1
            : nativeWidth <= 2400 ? 1.25f
            : 1.5f;
        return level switch
        {
            0 => 0.5f / wide,
            1 => 0.5714286f / wide,
            2 => 0.8f / wide,
            _ => 1,
        };
    }

    /// <summary>Sets the resolution of the scene. The interface always has the window's full sharpness.</summary>
    public static void SetResolution()
    {
        Log.Detail($"Quality setting res {resolutionLevel.Value}");
        if (Camera.Main is not { } camera)
            return;
        KCameraResolutionScaler scaler = camera.Object.GetOrAdd<KCameraResolutionScaler>();
        scaler.camera = camera;
        // If high quality was requested by a start option, the scene is drawn at full resolution.
        int level = Quality.askedQuality == 2 ? 3 : resolutionLevel.Value;
        scaler.renderScale = Renderer.DrawsByProcessor
            ? Math.Clamp(RenderScale(level, Window.Size.Width), 0.33f, 1)
            : cardScales[level];
    }
}
