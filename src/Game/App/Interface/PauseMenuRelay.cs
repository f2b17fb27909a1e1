/*
 * Links the pause menu's buttons and vehicle care readouts to the level being played. Each
 * enabling looks up StartGame again through the active object tagged CarCol, then fills the
 * readouts from the selected vehicle's preset. Nothing here polls, so values that change while the
 * menu is open need another RefreshCarWaxHydroText. Both restart handlers act on the car only from
 * the question's callback, while Repair goes straight to the interface.
 */
namespace Vostrane.Game;

/// <summary>The pause menu's buttons that act on the level.</summary>
public class PauseMenuRelay : UiRelayGeneric
{
    public StartGame? startGame;
    public GameObject? PauseVehicleWaxParent;
    public GameObject? PauseVehicleHydrocoatParent;
    public Text? PauseVehicleWaxAmountText;
    public Text? PauseVehicleHydrocoatAmountText;
    public GameObject? PauseWashButton;
    public GameObject? PauseRepairButton;

    protected override void OnEnabled()
    {
        startGame = GameObject.FindByTag("CarCol")?.Get<StartGame>();
        RefreshCarWaxHydroText();
    }

    public void RefreshCarWaxHydroText()
    {
        // Without a selected vehicle and its preset, every button and text keeps its previous
        // state.
        if (startGame is not { selectedVehicleInfo.vehiclePreset: { } build })
            return;
        // Needs both a wash in stock and dirt above the threshold: dirtiness 0.03 hides the button
        // however many washes are left.
        if (PauseWashButton != null)
            PauseWashButton!.Active =
                BackendLogin.GetConsumable(BackendLogin.PremiumConsumable.ConsumableType.FieldWash)
                    > 0
                && build.dirtiness > 0.04f;
        if (PauseRepairButton != null)
            PauseRepairButton!.Active = Ui is { NeedsRepair: true };
        Show(PauseVehicleWaxParent, PauseVehicleWaxAmountText, build.WaxKmsLeft);
        Show(PauseVehicleHydrocoatParent, PauseVehicleHydrocoatAmountText, build.HydroCoatKmsLeft);

        static void Show(GameObject? parent, Text? text, float left)
        {
            if (parent == null || text == null)
                return;
            // The text is written even when its parent is hidden; 0.12 left shows as 0.1, while
            // exactly 0.1 hides the parent.
            parent!.Active = left > 0.1f;
            text!.Content = left.ToString("F1", System.Globalization.CultureInfo.InvariantCulture);
        }
    }

    /// <summary>
    /// Evaluated at each use, so a callback gets the car selected when it runs; null for any other
    /// controller type.
    /// </summary>
    MobileCarController? Driver =>
        startGame.Living()?.selectedMobileCarController as MobileCarController;

    /// <summary>Back to the start, and on with the game.</summary>
    public void OnPressedRestartMission() =>
        Ui.Living()
            ?.ShowSmallYesNoModalWithGetText(
                "RestartMissionQ",
                () =>
                {
                    Driver.Living()?.RestartCar();
                    Ui!.Resume();
                },
                null
            );

    public void Repair() => Ui.Living()?.RepairVehicle();

    /// <summary>Back to the start; the pause goes on.</summary>
    public void OnPressedRestartLevel() =>
        Ui.Living()
            ?.ShowSmallYesNoModalWithGetText(
                "RestartLevelQ",
                () => Driver.Living()?.RestartCar(),
                null
            );
}
