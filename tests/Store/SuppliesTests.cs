/*
 * Goes through the supplies page, rewarded adverts, the consent question, the letter to support
 * and the first gift of gold by pressing the buttons a player would press or calling what the
 * screens call. Purchases take two steps, the price and then the confirmation, and are settled
 * when HearAccount lets the account answer. Adverts come from the nested Advert, which leaves it
 * to the test when one is over.
 */
namespace Vostrane.Tests;

/// <summary>What gold and a little patience bring: supplies, and points for adverts.</summary>
public sealed class SuppliesTests : GameFixture
{
    static Banner Adverts => Banner.Instance;

    /// <summary>
    /// A modal that has not been created counts as not shown.
    /// </summary>
    bool Shows(UIManager.ModalsEnum modal) => Ui.Modals[(int)modal] is { Active: true };

    /// <summary>Presses the price of the things in the supplies page.</summary>
    void Buy(PremiumConsumable.ConsumableType kind)
    {
        // The page must be open first, because its cards are looked up among the menu's children.
        // The click only raises the question; paying takes ConfirmButton.
        Ui.ShowMenuEnum(UIManager.MenusEnum.CashShopMenu);
        Ui.Menus[(int)UIManager.MenusEnum.CashShopMenu]!
            .GetAllInChildren<ItemStoreEntry>(false)
            .First(card => card.myType == kind)
            .GetInChildren<Button>(false)!
            .Click();
    }

    Button ConfirmButton =>
        Ui.ScreenOf<PremiumCurrencyConfirmModal>(
            UIManager.ModalsEnum.PremiumPurchaseConfirm
        ).ConfirmButton;

    /// <summary>
    /// Hands the closing callback to the given delegate, so a test can keep it and end the advert
    /// later, or drop it. IsPersonal stays null until Begin is called, which tells "not started"
    /// from "started without personal adverts".
    /// </summary>
    sealed class Advert(Action<Action> show) : IAdverts
    {
        public bool? IsPersonal { get; private set; }

        public void Begin(bool isPersonal) => IsPersonal = isPersonal;

        public void Show(bool isWanted, Action closed) => show(closed);
    }

    [Fact]
    public void SuppliesArePaidWithGoldAfterAQuestion()
    {
        Fund(15, 0);
        int gold = Gold();
        Buy(PremiumConsumable.ConsumableType.Nitrous);
        // The first click costs nothing yet.
        Assert.Equal(gold, Gold());
        ConfirmButton.Click();
        // The screen stays blocked from the confirmation until the account has answered.
        Assert.True(Shows(UIManager.ModalsEnum.Blocker));
        HearAccount();
        Assert.False(Shows(UIManager.ModalsEnum.Blocker));
        // The notice about it goes by itself.
        Assert.True(Shows(UIManager.ModalsEnum.PremiumInfo));
        for (int i = 0; i < 150; i++)
            Hands.Frame();
        Assert.False(Shows(UIManager.ModalsEnum.PremiumInfo));
        Assert.Equal(5, AccountShop.GetConsumable(PremiumConsumable.ConsumableType.Nitrous));
        // Five pieces cost three gold in one purchase.
        Assert.Equal(3, gold - MoneyManager.Instance!.Gold);
        // Funding with a negative amount takes gold away: whatever is held, exactly 1 is left, too
        // little for the next item.
        Fund(-Gold() + 1, 0);
        Assert.Equal(1, Gold());
        Buy(PremiumConsumable.ConsumableType.LocatorPrecise);
        Assert.True(Shows(UIManager.ModalsEnum.NotEnoughGoldModal));
        Assert.Equal(1, Gold());
    }

    [Fact]
    public void SuppliesThatTheAccountRefusesCostNothing()
    {
        Fund(15, 0);
        int gold = Gold();
        Buy(PremiumConsumable.ConsumableType.Wax);
        // Set after the question is shown, so the refusal meets the charge itself. The blocker
        // must go then too, with neither gold nor supplies changed.
        BackendLogin.Instance.Client.RefusesCharges = true;
        ConfirmButton.Click();
        HearAccount();
        Assert.False(Shows(UIManager.ModalsEnum.Blocker));
        Assert.Equal(
            (gold, 0),
            (Gold(), AccountShop.GetConsumable(PremiumConsumable.ConsumableType.Wax))
        );
    }

    /// <summary>
    /// The share shrinks as the mission's reward grows: a half, a quarter and an eighth in these
    /// cases. The expected numbers are the points that arrive while the income multiplier is
    /// raised.
    /// </summary>
    [Theory]
    [InlineData(2000, 1000)]
    [InlineData(20_000, 5000)]
    [InlineData(200_000, 25_000)]
    public void AnAdvertPaysAPartOfTheMissionOnceItIsOver(int mission, int reward)
    {
        Action? finish = null;
        Adverts.Provider = new Advert(over => finish = over);
        Adverts.Initialize(false);
        MoneyManager.Instance!.AddIncomeMultiplier(100);
        int points = MoneyManager.Instance.score;
        Ui.RunOutcome.lastMissionReward = mission;
        Ui.RunOutcome.ShowMultiplierRewardedVideo();
        // Showing the advert pays nothing; only its closing callback does.
        Assert.Equal(points, MoneyManager.Instance.score);
        finish!();
        Assert.Equal(reward, MoneyManager.Instance.score - points);
        // The next one takes a while.
        finish = null;
        Ui.RunOutcome.ShowRewardedVideo();
        // Still null because the second request never reached the provider, so no callback was
        // handed over.
        Assert.Null(finish);
    }

    [Fact]
    public void TheQuestionAboutAdvertsIsAskedOnceAndTheAnswerKept()
    {
        Preferences.Delete("consent");
        NativeManager.Instance.consentProcessed = false;
        // Without adverts there is nothing to ask.
        Ui.AdConsent.ProcessConsent();
        Assert.False(Shows(UIManager.ModalsEnum.Consent));
        Advert provider = new(static _ => { });
        Adverts.Provider = provider;
        Ui.AdConsent.ProcessConsent();
        Assert.True(Shows(UIManager.ModalsEnum.Consent));
        // While the question is open the provider must not have been started, and no video may be
        // loaded.
        Assert.False(Adverts.IsVideoLoaded || provider.IsPersonal is not null);
        Ui.AdConsent.GiveConsent();
        Assert.Equal((2, true), (Preferences.GetInt("consent"), provider.IsPersonal));
        Assert.True(Adverts.IsVideoLoaded && !Shows(UIManager.ModalsEnum.Consent));
        // Clears the mark of this session but keeps the stored answer, which alone must now keep
        // the question away.
        NativeManager.Instance.consentProcessed = false;
        Ui.AdConsent.ProcessConsent();
        Assert.False(Shows(UIManager.ModalsEnum.Consent));
        Ui.AdConsent.DenyConsent();
        // The answer is stored as 2 for yes and 1 for no, and a changed mind reaches the provider
        // at once.
        Assert.Equal((1, false), (Preferences.GetInt("consent"), provider.IsPersonal));
        Assert.True(Shows(UIManager.ModalsEnum.SmallYesNoModal));
    }

    [Fact]
    public void TheLetterToSupportNamesPlayerAndMachine()
    {
        string opened = "";
        Action<string> usual = Links.OpenAddress;
        // Catches the address instead of opening a mail program. The delegate is static, so it is
        // put back even when an assertion or a click fails.
        Links.OpenAddress = address => opened = address;
        try
        {
            MultiplayerManager.instance.Naming.myName = "Mud lark";
            Ui.Support.ContactSupport();
            Ui.Modals[(int)UIManager.ModalsEnum.SmallInfoModal]!
                .GetInChildren<Button>(true)!
                .Click();
        }
        finally
        {
            Links.OpenAddress = usual;
        }
        Assert.StartsWith("mailto:", opened);
        // The text is percent-encoded for the address, so the space in the player's name appears
        // as %20.
        Assert.Contains($"Hl%3A%20{BackendLogin.Instance.hello}%20nm%3AMud%20lark", opened);
        Assert.EndsWith("%0D%0A", opened);
    }

    [Fact]
    public void GoldIsExplainedOnceWhereItIsNeeded()
    {
        int gold = Gold();
        Preferences.SetBool("taughtAboutCurrencies", false);
        for (int time = 0; time < 2; time++)
        {
            Ui.Checkout.CanPay(1, Currency.Gold);
            HearAccount();
            // The first round brings 10 gold and the second none, so the same total is expected
            // both times.
            Assert.Equal(gold + 10, Gold());
        }
    }
}
