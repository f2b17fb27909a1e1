using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Sells levels of engine, suspension, wheels and winch.</summary>
public sealed partial class Workshop(UIManager ui)
{
    // The upgrades' ids.
    const int EngineUpgrade = 0;
    const int SuspensionUpgrade = 1;
    const int WheelUpgrade = 2;
    const int WinchUpgrade = 3;

    /// <summary>Those of the workshop's first screen, by upgrade id.</summary>
    public UpgradeButton[] upgradeButtons = [];

    /// <summary>Whose window was opened last.</summary>
    int selectedUpgrade;

    /// <summary>From where each upgrade is seen best: degrees around the vehicle from its nose.</summary>
    static readonly float[] upgradeSides = [35, 75, 62, 18];

    /// <summary>Opens the window that sells the next level.</summary>
    public void AttemptBuyUpgrade(int upgradeID)
    {
        ui.ShowModalEnum(ModalsEnum.UpgradeConfirmModal);
        selectedUpgrade = upgradeID;
        ui.Viewpoint.LookFrom(upgradeSides[upgradeID], 4);
        UpgradeButton button = upgradeButtons[upgradeID];
        int model = GarageManager.Instance.GetActiveVehiclePreset().modelId;
        int rest = 0;
        for (int level = button.upgradeLevel + 1; level <= button.maxUpgradeLevel; level++)
            rest += VehiclePriceSerializer.Instance.GetUpgradePrice(model, upgradeID, level);
        ui.Modal(ModalsEnum.UpgradeConfirmModal)
            .Get<UpgradeConfirmModal>()!
            .PrepUpgradeConfirmModal(
                upgradeID,
                button.rpUpgrade ? 0 : button.pointPrice,
                button.goldPrice,
                button.rpUpgrade ? button.rpPrice : 0,
                rest,
                button.maxUpgradeLevel
            );
        ui.HideModalEnum(ModalsEnum.HighlightBlocker);
    }

    /// <summary>Sells the next level of the upgrade whose window is open.</summary>
    public void StartUpgradePurchase(Currency currency)
    {
        int id = selectedUpgrade;
        UpgradeButton button = upgradeButtons[id];
        button.SetUpButton();
        if (button.upgradeLevel >= button.maxUpgradeLevel)
            return;
        bool isFree =
            currency == Currency.Points
            && (GameStateManager.Instance.ftueActive || Banner.Instance.freeUpgradeMode);
        int price =
            isFree ? 0
            : currency == Currency.Points ? button.pointPrice
            : currency == Currency.Gold ? button.goldPrice
            : button.rpPrice;
        if (!ui.Checkout.CanPay(price, currency))
            return;
        int model = GarageManager.Instance.GetActiveVehiclePreset().modelId;
        int level = button.upgradeLevel + 1;
        ui.Checkout.Buy(
            Order.ForSelected(new Goods.Level(id, level), currency, price) with
            {
                Report = ("Upgrade", $"Vehicle{model}_upgrade{id}"),
            },
            () =>
            {
                GameEventLogger.LogEvent(
                    GameEventLogger.eventType.MoneySpend,
                    $"buyUpgrade: {id} L{level} {Amounts.Amount(price, currency)}"
                );
                ProcessUpgradePurchase(id);
            }
        );
    }

    /// <summary>The build has the new level.</summary>
    void ProcessUpgradePurchase(int upgradeID)
    {
        upgradeButtons[upgradeID].ReportLevel();
        ShowUpgrade(upgradeID);
        GameStateManager game = GameStateManager.Instance;
        if (upgradeID != WinchUpgrade || game is not { ftueActive: true, ftueStage: 3 })
            return;
        game.ftueStage = 4;
        ui.ShowCharMessageLocalized(
            "ftueStage3Title5",
            "ftueStage3Body5",
            () =>
                ui.ShowCharMessageLocalized(
                    "ftueStage3Title5",
                    ui.Lesson.skippingTutorial ? "ftueStage3Body5s" : "ftueStage3Body5a",
                    ui.Lesson.FtueContinueStage3InGarageAfterWinch
                )
        );
    }

    /// <summary>The wheel menu has one too.</summary>
    internal void SetUpUpgradeButtons()
    {
        foreach (UpgradeButton button in ui.canvasParent.GetAllInChildren<UpgradeButton>(true))
            button.SetUpButton();
    }

    /// <summary>Has the vehicle take the build's levels over, and shows them.</summary>
    internal void ShowUpgrade(int upgradeID)
    {
        PlayerVehicle.Upgrader.Living()?.Refresh();
        Banner.Instance.SetFreeUpgradeMode(false);
        SetUpUpgradeButtons();
        if (ui.currentMenu == (int)MenusEnum.WheelModMenu)
            Screen.Of(ui.Menus[ui.currentMenu])?.Refresh();
        ui.canvasParent.GetInChildren<SuspensionMenu>().Living()?.RefreshSetup();
        GameStateManager game = GameStateManager.Instance;
        game.sessionUpgradesInstalled++;
        game.RefreshGoals();
        int model = GarageManager.Instance.GetActiveVehiclePreset().modelId;
        Analytics.DesignEvent($"Purchase:Upgrade:Vehicle:{model}");
        Analytics.DesignEvent($"Purchase:Upgrade:Type:{upgradeID}");
        if (ui.UISM != null)
            ui.UISM!.PlayUpgradeSound();
        ui.YardWalk.SetupStats();
        UpgradeButton button = upgradeButtons[upgradeID];
        if (game.ftueActive || button.upgradeLevel >= button.maxUpgradeLevel)
            ui.HideModalEnum(ModalsEnum.UpgradeConfirmModal);
        else
            AttemptBuyUpgrade(upgradeID);
    }
}
