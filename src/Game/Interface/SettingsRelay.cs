/*
 * Selects the current language in the dropdown whenever it is enabled, without reporting a change,
 * and passes new choices to Ui.
 */
namespace Vostrane.Game;

/// <summary>The settings menu's choice of language.</summary>
public class SettingsRelay : UiRelayGeneric
{
    public Dropdown LanguageDropdown = null!;

    protected override void OnEnabled()
    {
        if (Ui is { languageManager: { } language })
            LanguageDropdown.SetSilently(language.languageIndex);
    }

    public void SetLanguage(int index) => Ui.Living()?.SwitchLanguage(index);
}
