/*
 * Lets the player choose a control type and whether the controls are inverted. Each press goes
 * through Change, which edits the shared settings, saves and applies them, and then redraws the
 * buttons from them. The same redraw runs when the component is enabled, so the buttons start out
 * matching the stored choice.
 */
namespace Vostrane.Game;

/// <summary>The way to steer and the side of the controls, chosen before the first drive.</summary>
public class ControlsModalRelay : UiRelayGeneric
{
    public Button ModalControlInvertOffBtn = null!;
    public Button ModalControlInvertOnBtn = null!;
    public Button ModalControlTypeBtBtn = null!;
    public Button ModalControlTypeTiltBtn = null!;
    public Button ModalControlTypeWhlBtn = null!;

    protected override void OnEnabled() => UpdateButtons();

    public void SetControlType(int type) => Change(s => s.controlType = type);

    public void SetControlInvert(bool state) => Change(s => s.controlInversion = state);

    void Change(Action<SettingsDataManager> change)
    {
        // Without settings the press has no effect: nothing is saved and the buttons stay as they
        // are.
        if (SettingsDataManager.Instance is not { } settings)
            return;
        change(settings);
        settings.SaveSettings();
        settings.ApplySettings();
        UpdateButtons();
    }

    /// <summary>What is chosen already can't be pressed.</summary>
    void UpdateButtons()
    {
        if (SettingsDataManager.Instance is not { } settings)
            return;
        ModalControlInvertOnBtn.Interactable = !settings.controlInversion;
        ModalControlInvertOffBtn.Interactable = settings.controlInversion;
        // With type 1, only ModalControlTypeBtBtn is locked among these three. A value outside 0
        // to 2 would leave all three free to press.
        ModalControlTypeTiltBtn.Interactable = settings.controlType != 0;
        ModalControlTypeBtBtn.Interactable = settings.controlType != 1;
        ModalControlTypeWhlBtn.Interactable = settings.controlType != 2;
        // The highlight is derived from Interactable, so this loop has to follow the assignments
        // above.
        foreach (
            Button button in (Button[])
                [
                    ModalControlInvertOnBtn,
                    ModalControlInvertOffBtn,
                    ModalControlTypeTiltBtn,
                    ModalControlTypeBtBtn,
                    ModalControlTypeWhlBtn,
                ]
        )
            button.IsChosen = !button.Interactable;
    }

    public void HideControlModal() => Ui.Living()?.HideControlModal();
}
