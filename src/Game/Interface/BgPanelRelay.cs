namespace Vostrane.Game;

/// <summary>The sound and music switches of the panel behind the menus. On means muted.</summary>
public class BgPanelRelay : UiRelayGeneric
{
    public Picture? SoundOnImage;

    public void ToggleSetSound(bool state) => SetSound(!state);

    public void ToggleSetMusic(bool state) => SetMusic(!state);

    void SetSound(bool state)
    {
        SettingsDataManager.soundOn.Value = state;
        if (SoundOnImage != null)
            SoundOnImage!.Enabled = state;
    }

    static void SetMusic(bool state) => SettingsDataManager.musicOn.Value = state;
}
