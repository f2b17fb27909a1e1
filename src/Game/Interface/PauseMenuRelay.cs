namespace Vostrane.Game;

/// <summary>The pause menu's buttons that act on the level.</summary>
public class PauseMenuRelay : UiRelayGeneric
{
    StartGame? startGame;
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
        if (startGame is not { selectedVehicleInfo.vehiclePreset: { } build })
            return;
        if (PauseWashButton != null)
            PauseWashButton!.Active =
                BackendLogin.GetConsumable(PremiumConsumable.ConsumableType.FieldWash) > 0
                && build.dirtiness > 0.04f;
        if (PauseRepairButton != null)
            PauseRepairButton!.Active =
                Ui is { NeedsRepair: true }
                && !(
                    MissionController.Current is { } missions
                    && (missions.restrictMissionStarts || GameStateManager.Instance.ftueActive)
                );
        ShowDistanceLeft(PauseVehicleWaxParent, PauseVehicleWaxAmountText, build.WaxKmsLeft);
        ShowDistanceLeft(
            PauseVehicleHydrocoatParent,
            PauseVehicleHydrocoatAmountText,
            build.HydroCoatKmsLeft
        );
    }

    MobileCarController? Driver =>
        startGame.Living()?.selectedMobileCarController as MobileCarController;

    public void OnPressedCancelMission() =>
        Ask(
            "CancelMissionQ",
            () =>
            {
                MissionController.Current.Living()?.CancelMission();
                Ui!.Resume();
            }
        );

    /// <summary>To the workshop in the middle of a level.</summary>
    public void OnPressedGarage() =>
        Ask(
            "GoToGarageQ",
            () =>
            {
                Ui!.SetLastMenu((int)UIManager.MenusEnum.PauseMenu);
                Ui.ShowMenuEnum(UIManager.MenusEnum.CarModMenu);
                Ui.SetUpInGameModding();
            }
        );

    /// <summary>The running mission from its beginning, or else back to the start, and on with the game.</summary>
    public void OnPressedRestartMission() =>
        Ask(
            "RestartMissionQ",
            () =>
            {
                if (MissionController.Current is { restrictMissionStarts: true } missions)
                    missions.RestartMission();
                else
                    Driver.Living()?.RestartCar();
                Ui!.Resume();
            }
        );

    public void Repair() => Ui.Living()?.RepairVehicle();

    /// <summary>Back to the start; the pause goes on.</summary>
    public void OnPressedRestartLevel() =>
        Ask("RestartLevelQ", () => Driver.Living()?.RestartCar());

    static void Ask(string textId, Action onYes) =>
        Ui.Living()?.ShowSmallYesNoModalWithGetText(textId, onYes, null);
}
