namespace Vostrane.Game;

/// <summary>The sound and music switches of the panel behind the menus. On means muted.</summary>
public class BgPanelRelay : UiRelayGeneric
{
    public Picture? SoundOnImage;

    public void ToggleSetSound(bool state) => SetSound(!state);

    public void ToggleSetMusic(bool state) => SetMusic(!state);

    void SetSound(bool state)
    {
        if (SettingsDataManager.Instance is not { } settings)
            return;
        settings.soundOn = state;
        settings.SaveSettings();
        settings.ApplySettings();
        if (SoundOnImage != null)
            SoundOnImage!.Enabled = state;
    }

    void SetMusic(bool state)
    {
        if (SettingsDataManager.Instance is not { } settings)
            return;
        settings.musicOn = state;
        settings.SaveSettings();
        settings.ApplySettings();
    }
}
