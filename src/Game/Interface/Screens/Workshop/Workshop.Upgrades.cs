using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>The part of the workshop that sells upgrades of the engine, the suspension, the wheels and the winch.</summary>
public sealed partial class Workshop(UIManager ui)
{
    /// <summary>Names of the upgrades in the log.</summary>
    static readonly string[] shortNames = ["Eng", "Susp", "Whl", "Winch"];

    /// <summary>Id of the upgrade whose window was opened last: 0 engine, 1 suspension, 2 wheels, 3 winch.</summary>
    int selectedUpgrade;

    /// <summary>
    /// Camera angle for each upgrade (engine, suspension, wheels, winch), in degrees around the vehicle from its front.
    /// </summary>
    static readonly float[] upgradeSides = [35, 75, 62, 18];

    /// <summary>
    /// Opens the window that sells the next level of an upgrade, such as the engine's. Who sees a price for the first time
    /// reads what gold is good for, and can choose what to pay with.
    /// </summary>
    public void AttemptBuyUpgrade(int upgradeID)
    {
        if (Session.Current is not { ftueActive: true, ftueStage: < 4 })
            ui.AccountNews.ExplainGold();
        ui.ShowModalEnum(ModalsEnum.UpgradeConfirmModal);
        selectedUpgrade = upgradeID;
        ui.Viewpoint.LookFrom(upgradeSides[upgradeID], 4);
        ui.ScreenOf<UpgradeConfirmModal>(ModalsEnum.UpgradeConfirmModal)
            .PrepUpgradeConfirmModal(upgradeID);
        ui.HideModalEnum(ModalsEnum.HighlightBlocker);
    }

    /// <summary>Sells the next level of the upgrade whose window is open.</summary>
    public void StartUpgradePurchase(Currency currency)
    {
        int id = selectedUpgrade;
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        UpgradeOffer offer = UpgradeOffer.For(build, id);
        if (offer.IsHighest)
            return;
        int price = offer.PriceIn(currency);
        int level = offer.Level + 1;
        int overall = DealershipLister.LevelOf(build);
        string what = $"{Labels.T(UpgradeButton.Names[id])} {level}";
        Order order = Order.ForSelected(new Goods.Level(id, level), currency, price) with
        {
            Offer = offer,
            Report = ("Upgrade", $"Vehicle{build.modelId}_upgrade{id}"),
        };
        bool takesGold = (order.Payable() ?? order).Currency == Currency.Gold;
        // Of a holiday's gift there is only one, and all upgrades say "free". So the player is asked for which he wants it.
        if (price == 0 && Banner.Instance.freeUpgradeMode)
            ui.Checkout.AskPrice(
                Labels.T("UseGiftQ", what),
                Labels.T("Free"),
                () => ui.Checkout.Buy(order, Show)
            );
        else
            ui.Checkout.Sell(
                Labels.T(takesGold ? "PayLevelInGoldQ" : "BuyLevelQ", level),
                order,
                Show,
                what,
                wasAsked: true
            );

        void Show()
        {
            ui.ScreenOf<UpgradeConfirmModal>(ModalsEnum.UpgradeConfirmModal).Rest();
            GameEventLogger.LogEvent(
                GameEventLogger.eventType.MoneySpend,
                $"buyUpgrade: {id} L{level} {price} {currency}"
            );
            ProcessUpgradePurchase(id);
            TellNewLevel(overall);
        }
    }

    /// <summary>Tells the player if an upgrade has raised his vehicle's overall level, which was <c>before</c> until then.</summary>
    void TellNewLevel(int before)
    {
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        int now = DealershipLister.LevelOf(build);
        if (now <= before)
            return;
        // The first time, a line says what the level is good for.
        string use = now == 1 ? "\n" + Labels.T("LevelUse") : "";
        ui.ShowInfo($"{build.vehicleName}: {Labels.T("Level", now)}{use}");
        ui.UISM.Living()?.PlayTrophy();
    }

    /// <summary>Runs after an upgrade was bought and saved: logs it and shows it on the vehicle.</summary>
    void ProcessUpgradePurchase(int upgradeID)
    {
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.UpgBuy,
            $"Cat {shortNames[upgradeID]}, level {build.UpgradeLevel(upgradeID)}, veh {build.vehicleName}"
        );
        // The lesson ends first: the window that stays open must not offer the next level as a gift, too.
        if (upgradeID == UpgradeOffer.Winch)
            ui.Lesson.EndLessonOfUpgrades();
        ShowUpgrade(upgradeID);
    }

    /// <summary>Applies the saved upgrade levels to the vehicle, and updates what the menu shows.</summary>
    internal void ShowUpgrade(int upgradeID)
    {
        PlayerVehicle.Upgrader.Living()?.Refresh();
        Banner.Instance.SetFreeUpgradeMode(false);
        ui.RefreshMenu();
        if (ui.currentMenu == (int)MenusEnum.Suspension)
            ui.ScreenOf<SuspensionMenu>(MenusEnum.Suspension).RefreshSetup();
        DailyGoals.Current.Count(GoalInfo.GoalTypes.UpgradeTruck);
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        Analytics.DesignEvent($"Purchase:Upgrade:Vehicle:{build.modelId}");
        Analytics.DesignEvent($"Purchase:Upgrade:Type:{upgradeID}");
        if (ui.UISM != null)
            ui.UISM!.PlayUpgradeSound();
        // In the workshop the window stays open after each purchase, also after the last one: whoever wants to go back presses a
        // key for it. Elsewhere the player wants to go on to his race, and the window would cover the button for it.
        if (
            (MenusEnum)ui.currentMenu
            is MenusEnum.CarModMenu
                or MenusEnum.WheelModMenu
                or MenusEnum.Suspension
        )
            AttemptBuyUpgrade(upgradeID);
        else
            ui.HideModalEnum(ModalsEnum.UpgradeConfirmModal);
    }
}
