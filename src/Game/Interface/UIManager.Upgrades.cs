/*
 * Sells upgrade levels in two steps. AttemptBuyUpgrade opens the confirmation window and remembers
 * its upgrade in selectedUpgrade; StartUpgradePurchase then takes the payment for that one. Once
 * paid, ProcessUpgradePurchase raises the level and FinishUpgrade refreshes buttons, prices, goals
 * and stats and closes the window. RefreshUpgradeForMaxing joins at FinishUpgrade, after saving a
 * build that already holds its levels.
 */
namespace Vostrane.Game;

/// <summary>Sells levels of engine, suspension, wheels and winch.</summary>
public partial class UIManager
{
    // The upgrades' ids.
    const int EngineUpgrade = 0;
    const int SuspensionUpgrade = 1;
    const int WheelUpgrade = 2;
    /// <summary>
    /// The ids index upgradeButtons and upgradeSides, so a further upgrade needs an entry in both.
    /// </summary>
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
        ShowModalEnum(ModalsEnum.UpgradeConfirmModal);
        // StartUpgradePurchase gets no id and relies on this.
        selectedUpgrade = upgradeID;
        LookFrom(upgradeSides[upgradeID], 4);
        UpgradeButton button = upgradeButtons[upgradeID];
        int model = GarageManager.Instance.GetActiveVehiclePreset().modelId;
        // Sums the prices of the levels still missing: at level 2 of 5 those of 3, 4 and 5, and at
        // the highest level 0.
        int rest = 0;
        for (int level = button.upgradeLevel + 1; level <= button.maxUpgradeLevel; level++)
            rest += VehiclePriceSerializer.Instance.GetUpgradePrice(model, upgradeID, level);
        // An rpUpgrade button passes 0 for points and its rp price; others pass their point price
        // and 0 for rp. The gold price is passed in both cases.
        Modal(ModalsEnum.UpgradeConfirmModal)
            .Get<UpgradeConfirmModal>()!
            .PrepUpgradeConfirmModal(
                upgradeID,
                button.rpUpgrade ? 0 : button.pointPrice,
                button.goldPrice,
                button.rpUpgrade ? button.rpPrice : 0,
                rest,
                button.maxUpgradeLevel
            );
        HideModalEnum(ModalsEnum.HighlightBlocker);
    }

    /// <summary>Sells the next level of the upgrade whose window is open.</summary>
    public void StartUpgradePurchase(Currency currency)
    {
        // A local copy, since the payment's callback below may run after another window has
        // changed selectedUpgrade.
        int id = selectedUpgrade;
        UpgradeButton button = upgradeButtons[id];
        // Set up anew before its level and prices are read.
        button.SetUpButton();
        if (button.upgradeLevel >= button.maxUpgradeLevel)
            return;
        // Gold and rp are taken from the account, and the upgrade follows in the callback. The
        // points branch below must not run as well, hence the return even when the player can't
        // pay.
        if (currency != Currency.Points)
        {
            int price = currency == Currency.Gold ? button.goldPrice : button.rpPrice;
            if (CanPay(price, currency))
                PayFromAccount(price, currency, () => ProcessUpgradePurchase(id));
            return;
        }
        // Upgrades are free during the tour and in free upgrade mode, but just on this points
        // path.
        bool isFree = GameStateManager.Instance.ftueActive || Banner.Instance.freeUpgradeMode;
        if (!isFree && !CanPay(button.pointPrice, Currency.Points))
            return;
        int model = GarageManager.Instance.GetActiveVehiclePreset().modelId;
        // A free upgrade books 0 instead of skipping the call.
        MoneyManager.Instance!.SubtractMoney(
            isFree ? 0 : button.pointPrice,
            "Upgrade",
            $"Vehicle{model}_upgrade{id}"
        );
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.MoneySpend,
            $"buyUpgrade: {id} L{button.upgradeLevel} P{button.pointPrice}"
        );
        ProcessUpgradePurchase(id);
    }

    /// <summary>It is paid for.</summary>
    void ProcessUpgradePurchase(int upgradeID)
    {
        // Called for all currencies despite its name; the payment has been taken before.
        upgradeButtons[upgradeID].BuyForPts();
        FinishUpgrade(upgradeID);
        GameStateManager game = GameStateManager.Instance;
        // The tour waits for the winch at stage 3; other upgrades bought meanwhile don't move it
        // on. Stage 4 is set before the messages, so a second winch level doesn't start them
        // again.
        if (upgradeID != WinchUpgrade || game is not { ftueActive: true, ftueStage: 3 })
            return;
        game.ftueStage = 4;
        ShowCharMessageLocalized(
            "ftueStage3Title5",
            "ftueStage3Body5",
            () =>
                ShowCharMessageLocalized(
                    "ftueStage3Title5",
                    skippingTutorial ? "ftueStage3Body5s" : "ftueStage3Body5a",
                    FtueContinueStage3InGarageAfterWinch
                )
        );
    }

    /// <summary>All remaining levels are paid for and in the build.</summary>
    public void RefreshUpgradeForMaxing(int upgradeID)
    {
        // There is no BuyForPts here, which would add to levels that the build already has.
        ApplyUpgrade();
        FinishUpgrade(upgradeID);
    }

    /// <summary>Saves the build and lets the vehicle take it over.</summary>
    internal void ApplyUpgrade()
    {
        // Saving doesn't depend on a vehicle being there; the refresh does.
        NativeManager.SaveData(false, false);
        if (startGame != null)
            startGame!.SendRefresh();
    }

    /// <summary>The wheel menu has one too.</summary>
    void SetUpUpgradeButtons()
    {
        // Searches the whole canvas, as upgradeButtons holds just those of the first screen.
        foreach (UpgradeButton button in canvasParent.GetAllInChildren<UpgradeButton>(true))
            button.SetUpButton();
    }

    void FinishUpgrade(int upgradeID)
    {
        // Free mode is used up by one upgrade. It ends before the buttons are set up again, so
        // they are set up without it.
        Banner.Instance.SetFreeUpgradeMode(false);
        SetUpUpgradeButtons();
        // The open wheel menu shows prices and sizes of its own, which have to follow the new
        // level.
        if (currentMenu == (int)MenusEnum.WheelModMenu)
            CalcRimAndTirePrice(true);
        canvasParent.GetInChildren<SuspensionMenu>().Living()?.RefreshSetup();
        GameStateManager game = GameStateManager.Instance;
        game.sessionUpgradesInstalled++;
        game.RefreshGoals();
        int model = GarageManager.Instance.GetActiveVehiclePreset().modelId;
        Analytics.DesignEvent($"Purchase:Upgrade:Vehicle:{model}");
        Analytics.DesignEvent($"Purchase:Upgrade:Type:{upgradeID}");
        if (UISM != null)
            UISM!.PlayUpgradeSound();
        RefreshPointsBalance();
        SetupStats();
        HideModalEnum(ModalsEnum.UpgradeConfirmModal);
    }
}
