namespace Vostrane.Game;

/// <summary>Brings the settings to everything that is running now.</summary>
public static class AppliedSettings
{
    public static void Listen()
    {
        SettingsDataManager.Applying -= ApplySettings;
        SettingsDataManager.Applying += ApplySettings;
        SettingsDataManager.currentShiftingType.Changed -= ShiftTheDrivenVehicle;
        SettingsDataManager.currentShiftingType.Changed += ShiftTheDrivenVehicle;
    }

    static void ApplySettings()
    {
        if (Quality.Current is { } quality)
        {
            quality.Apply(false, -1, -1, -1);
            quality.SetFps();
        }
        PlayerVehicle.SetArcader(SettingsDataManager.arcaderOn.Value);
        if (PlayerVehicle.Driver is { } driver)
            driver.steerMode = SettingsDataManager.controlType.Value;
        LendShiftingType();
        SetResolution();
        ApplySoundVolume();
        ApplyMusicVolume();
    }

    /// <summary>Vehicles that come with a lesson or the day's event shift as the player is used to.</summary>
    static void LendShiftingType()
    {
        if (Session.LentBuild is { } daily)
            daily.gearShiftingType = SettingsDataManager.currentShiftingType.Value;
        if (Session.Current.ftueActive)
            foreach (VehicleInfo vehicle in GameObject.FindAll<VehicleInfo>(true))
                if (vehicle.vehiclePreset is { } build)
                    build.gearShiftingType = SettingsDataManager.currentShiftingType.Value;
    }

    /// <summary>The choice is felt at once, not only in the next new vehicle.</summary>
    static void ShiftTheDrivenVehicle()
    {
        if (
            PlayerVehicle.Driver is not { } driver
            || driver.vehicleInfo is not { vehiclePreset: { } build }
        )
            return;
        build.gearShiftingType = SettingsDataManager.currentShiftingType.Value;
        driver.LoadShiftingType();
        NativeManager.SaveData(false, false);
    }

    /// <summary>Decibels of a volume of 0 to 1: the fourth root sounds even to the ear.</summary>
    internal static float Decibels(float volume, float strength = 1) =>
        80 * strength * MathF.Sqrt(MathF.Sqrt(Maths.Clamp01(volume))) + Mixer.Off;

    public static void ApplySoundVolume()
    {
        Mixer.SetVolume(
            "Interface",
            SettingsDataManager.soundOn.Value
                ? Decibels(SettingsDataManager.soundVolume.Value)
                : Mixer.Off
        );
        Mixer.SetVolume(
            "Game",
            SettingsDataManager.soundOn.Value
                ? Decibels(SettingsDataManager.soundVolume.Value, 0.85f)
                : Mixer.Off
        );
    }

    public static void ApplyMusicVolume()
    {
        Mixer.SetVolume(
            "Music",
            SettingsDataManager.musicOn.Value
                ? Decibels(SettingsDataManager.musicVolume.Value)
                : Mixer.Off
        );
        if (
            GameObject.FindFirst<MusicManager>() is { } music
            && music.musicEnabled != SettingsDataManager.musicOn.Value
        )
            music.ToggleMusic(SettingsDataManager.musicOn.Value);
    }

    /// <summary>The part of the window's width at which the scene is drawn.</summary>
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

    /// <summary>The interface always has the window's full sharpness; only the scene is drawn smaller.</summary>
    public static void SetResolution()
    {
        Log.Detail($"Quality setting res {SettingsDataManager.resolutionLevel.Value}");
        if (Camera.Main is not { } camera)
            return;
        KCameraResolutionScaler scaler = camera.Object.GetOrAdd<KCameraResolutionScaler>();
        scaler.camera = camera;
        // High quality that was asked for at the start is drawn in full size.
        int level = Quality.askedQuality == 2 ? 3 : SettingsDataManager.resolutionLevel.Value;
        scaler.renderScale = Math.Clamp(RenderScale(level, Window.Size.Width), 0.33f, 1);
    }
}
