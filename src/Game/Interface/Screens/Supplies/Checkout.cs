using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>
/// Handles purchases for all menus: checks the balance, asks for confirmation, takes the payment, and only then delivers.
/// </summary>
public sealed class Checkout(UIManager ui)
{
    /// <summary>
    /// Whether the player can afford a price in a single currency. If not, a window says how much is missing and how to earn it.
    /// A player who has not been told yet what gold is hears that, too.
    /// </summary>
    /// <param name="what">Name of the goods, so that the player can save for them; empty if he can't.</param>
    public bool CanPay(int price, Currency currency, string what = "")
    {
        int missing = price - MoneyManager.Instance!.Balance(currency);
        if (price > 0 && currency != Currency.Points)
            ui.AccountNews.ExplainGold();
        if (missing > 0)
            TellMissing(missing, new(what, price, currency));
        return missing <= 0;
    }

    /// <summary>
    /// Returns an order as the player can pay it: in the currency that he chose, or in points and gold together. If he can't, a
    /// window says how much is missing although both are counted, and the result is null.
    /// </summary>
    Order? FindPayment(Order order, string what)
    {
        if (!AccountNews.HasExplainedGold || order.Currency == Currency.RareParts)
            return CanPay(order.Price, order.Currency, what) ? order : null;
        if (order.Payable() is { } payable)
            return payable;
        (int points, int gold) = order.Parts;
        if (gold == 0)
            TellMissing(Payment.Missing(points), new(what, points));
        else
            TellMissing(
                gold + Payment.For(points).Gold - MoneyManager.Instance!.Gold,
                new(what, gold, Currency.Gold)
            );
        return null;
    }

    void TellMissing(int amount, SavingsGoal goal)
    {
        if (goal.Currency == Currency.RareParts)
            ui.ShowSmallYesNoModal(
                $"{Labels.T("notEnoughRareParts")} {GoldSources.Tell(ui, goal.Currency)}",
                () => GoToMissions(MissionKind.Race),
                null,
                MissionKind.Race.Tab
            );
        else
        {
            ModalsEnum window =
                goal.Currency == Currency.Gold
                    ? ModalsEnum.NotEnoughGoldModal
                    : ModalsEnum.NotEnoughMoneyModal;
            ui.ShowModalEnum(window);
            ui.ScreenOf<MissingScreen>(window).Tell(amount, goal);
        }
        if (ui.UISM != null)
            ui.UISM!.PlayError();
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
    /// Lets the player buy something: checks his balance, asks him to confirm, and runs the given action once it is bought. If
    /// he has too little of the currency that he chose, the question offers to pay with points and gold together.
    /// </summary>
    /// <param name="what">Name of the goods, so that the player can save for them; empty if he can't.</param>
    /// <param name="remark">What he should know before he pays, which may depend on how he pays; empty if there is nothing.</param>
    /// <param name="wasAsked">
    /// Whether the page is a question itself, with the price on its button. Then only who pays in gold or rare parts is asked again.
    /// </param>
    public void Sell(
        string question,
        Order order,
        Action show,
        string what = "",
        Func<Order, string>? remark = null,
        bool wasAsked = false
    )
    {
        if (FindPayment(order, what) is not { } payable)
            return;
        if (wasAsked && payable == order && order.Currency == Currency.Points)
        {
            Buy(order, Show);
            return;
        }
        string warning = remark?.Invoke(payable) ?? "";
        string[] notes =
        [
            TellPayment(order, payable),
            warning != "" || payable != order ? warning : TellRest(order),
        ];
        AskPrice(
            question,
            PriceOf(payable),
            () => Buy(payable, Show),
            string.Join("\n", notes.Where(static note => note != ""))
        );

        void Show()
        {
            SavingsGoal.Reach(what);
            show();
        }
    }

    /// <summary>Says how much a purchase leaves to the player; empty if it costs nothing.</summary>
    static string TellRest(Order order) =>
        order.Price == 0
            ? ""
            : Labels.T(
                "PayLeaves",
                Amounts.Amount(
                    MoneyManager.Instance!.Balance(order.Currency) - order.Price,
                    order.Currency
                )
            );

    /// <summary>Explains a payment that differs from the one that the player has chosen; empty if it is the same.</summary>
    static string TellPayment(Order chosen, Order payable) =>
        payable == chosen ? ""
        : payable.Currency == Currency.Points ? Labels.T("PayPointsOnly")
        : payable.ExtraPoints == 0 ? Labels.T("PayGoldOnly")
        : Labels.T(
            "PayBoth",
            Amounts.Points(payable.ExtraPoints),
            Amounts.Amount(payable.Price, Currency.Gold)
        );

    static string PriceOf(Order order) =>
        order.ExtraPoints > 0
            ? new Payment(order.ExtraPoints, order.Price).Tell()
            : Amounts.Price(order.Price, order.Currency);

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
