using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>
/// Handles purchases for all menus: checks the balance, asks for confirmation, takes the payment, and only then delivers.
/// </summary>
public sealed class Checkout(UIManager ui)
{
    /// <summary>
    /// Whether the player can afford a price. If not, a window says how much is missing and how to earn it. A player who has
    /// not been told yet what gold is hears that first.
    /// </summary>
    /// <param name="what">Name of the goods, so that the player can save for them; empty if he can't.</param>
    public bool CanPay(int price, Currency currency, string what = "")
    {
        MoneyManager wallet = MoneyManager.Instance!;
        int missing = price - wallet.Balance(currency);
        if (price > 0 && currency != Currency.Points && ui.AccountNews.ExplainGold())
            return false;
        if (missing <= 0)
            return true;
        if (currency == Currency.RareParts)
            ui.ShowSmallYesNoModal(
                $"{Labels.T("notEnoughRareParts")} {GoldSources.Tell(ui, currency)}",
                () => GoToMissions(MissionKind.Race),
                null,
                MissionKind.Race.Tab
            );
        else
        {
            ModalsEnum window =
                currency == Currency.Gold
                    ? ModalsEnum.NotEnoughGoldModal
                    : ModalsEnum.NotEnoughMoneyModal;
            ui.ShowModalEnum(window);
            ui.ScreenOf<MissingScreen>(window).Tell(missing, what, price);
        }
        if (ui.UISM != null)
            ui.UISM!.PlayError();
        return false;
    }

    /// <summary>Leaves the shop or workshop for the list of missions, opened at the kind that earns what is missing.</summary>
    internal void GoToMissions(MissionKind kind)
    {
        // The lesson would take the next drive for its first one.
        ui.Lesson.EndLessonOfParts();
        ui.HideModalEnum(ModalsEnum.UpgradeConfirmModal);
        ui.HideModalEnum(ModalsEnum.CharMission);
        ui.ScreenOf<AllMissionsScreen>(MenusEnum.MainMenuMissionSelect).OpenAt(kind);
        // The day's event and the dealership put vehicles of their own on show. These are removed before the list of missions
        // opens.
        if (ui.currentMenu == (int)MenusEnum.DailyRace)
            ui.DailyVisit.LeaveDailyRaceFor(MenusEnum.MainMenuMissionSelect);
        else if (ui.currentMenu == (int)MenusEnum.VehicleShop)
            ui.Dealership.ReturnFromVehicleShop(MenusEnum.MainMenuMissionSelect);
        else if (GameStateManager.isMenu)
            ui.ShowMenuEnum(MenusEnum.MainMenuMissionSelect);
        else
        {
            ui.SetLastMenu((int)MenusEnum.PauseMenu);
            ui.ShowMenuEnum(MenusEnum.MissionSelectionMenu);
        }
    }

    /// <summary>
    /// Lets the player buy something: checks his balance, asks him to confirm, and runs the given action once it is bought.
    /// </summary>
    /// <param name="what">Name of the goods, so that the player can save for them; empty if he can't.</param>
    public void Sell(string question, Order order, Action show, string what = "")
    {
        if (CanPay(order.Price, order.Currency, what))
            AskPrice(question, Amounts.Amount(order.Price, order.Currency), () => Buy(order, Show));

        void Show()
        {
            SavingsGoal.Reach(what);
            show();
        }
    }

    /// <summary>
    /// Buys something without asking, and then runs the given action to show it. The screen is blocked until the account
    /// service answers; if the purchase fails, the player is told why.
    /// </summary>
    public void Buy(Order order, Action show)
    {
        BlockScreen();
        Purchase.Buy(
            order,
            answer =>
            {
                UnblockScreen();
                ui.RefreshPointsBalance();
                if (answer == Purchase.Answer.Bought)
                    show();
                else if (answer == Purchase.Answer.NotLoggedIn)
                    ui.ShowSmallInfoModalWithGetText("notLoggedIn");
                else if (answer == Purchase.Answer.Failed)
                    ui.ShowSmallInfoModalWithGetText("paymentFailed");
            }
        );
    }

    /// <summary>Tells the player how many points he has just received, and updates the balance on the screen.</summary>
    public void ShowPointsAcquired(int amount)
    {
        PrepPointsAcquired(amount);
        ui.ShowModalEnum(ModalsEnum.InfoModal);
        ui.RefreshPointsBalance();
    }

    internal void PrepPointsAcquired(int amount)
    {
        ui.ScreenOf<MessageScreen>(ModalsEnum.InfoModal)
            .Tell(Labels.T("pointsAcquired", Amounts.Amount(amount, Currency.Points)));
    }

    /// <summary>Asks the player to confirm a purchase at the given price.</summary>
    /// <param name="remark">What he should know before; empty if there is nothing.</param>
    public void AskPrice(string title, string price, Action buy, string remark = "")
    {
        ui.ScreenOf<PriceScreen>(ModalsEnum.CurrencyModal).Ask(title, price, buy, remark);
        ui.HideModalEnum(ModalsEnum.HighlightBlocker);
        ui.ShowModalEnum(ModalsEnum.CurrencyModal);
    }
}
