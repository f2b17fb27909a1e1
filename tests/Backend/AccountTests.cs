/*
 * Tests how the game's side of the account behaves against the embedded service: charges, items
 * that are used up, title data and queued gifts. Requests are only answered when HearAccount runs,
 * so a test can look at the state while the game waits and again afterwards. The tests compare
 * what the game holds with what the account says.
 */
namespace Vostrane.Tests;

/// <summary>What the game makes of its account: charges, rewards and things to use up.</summary>
public sealed class AccountTests : GameFixture
{
    /// <summary>
    /// Looked up anew at each use, so no test holds on to an older instance.
    /// </summary>
    static BackendLogin Account => BackendLogin.Instance;

    /// <summary>
    /// A slot without a modal counts as not blocked.
    /// </summary>
    bool IsBlocked => Ui.Modals[(int)UIManager.ModalsEnum.Blocker] is { Active: true };

    /// <summary>Whether a charge went through. A menu that waits shows it, and always ends.</summary>
    bool Buy(Currency currency, int price)
    {
        // The layer limit serves as the receipt: it is set to 0 first, and only goods that were
        // handed over make it 12.
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        build.auxValues[AuxIndex.WrapLayerLimit] = 0;
        Goods goods = new Goods.Right(AuxIndex.WrapLayerLimit, 12);
        Ui.Checkout.Buy(Order.ForSelected(goods, currency, price), static () => { });
        // Nothing may be handed over before the service has answered.
        Assert.Equal(0, build.auxValues[AuxIndex.WrapLayerLimit]);
        // The blocker is up exactly while there is an answer to wait for; without a login there is
        // none, so the player must not be held up.
        Assert.Equal(Account.LoggedIn, IsBlocked);
        HearAccount();
        Assert.False(IsBlocked);
        return build.auxValues[AuxIndex.WrapLayerLimit] == 12;
    }

    [Fact]
    public void AChargeThatFailsBuysNothing()
    {
        // Fund provides for the two purchases that must succeed, 10 gold and 1 rare part. Due to
        // the &&, the second is only tried if the first went through.
        Fund(20, 1);
        int gold = Gold();
        Assert.True(Buy(Currency.Gold, 10) && Buy(Currency.RareParts, 1));
        Assert.Equal(gold - 10, MoneyManager.Instance!.Gold);
        // The game may think that there is more.
        MoneyManager.Instance.refG(gold);
        // The account holds 10 less than this price, so its refusal has to win over the game's own
        // higher figure.
        Assert.False(Buy(Currency.Gold, gold));
        Account.Client.RefusesCharges = true;
        Assert.False(Buy(Currency.Gold, 1));
        (Account.Client.RefusesCharges, Account.Client.IsReachable) = (false, false);
        Assert.False(Buy(Currency.Gold, 1));
        Account.Client.IsReachable = true;
        Account.Client.LogOut();
        Assert.False(Buy(Currency.Gold, 1));
        Account.Login();
        HearAccount();
        // Asks the account once more: the four failed attempts, namely too dear, refused,
        // unreachable and logged out, have cost nothing.
        Assert.Equal(gold - 10, Gold());
    }

    [Fact]
    public void WhatIsUsedUpIsGoneAtOnceAndPreciseLocatorsAreNoPlainOnes()
    {
        Account.Client.Ask(static player =>
            player.Run("rewardSpecialItem", new() { ["itemId"] = "InitialGoldOffering" })
        );
        // The gift's gold has to be there before the bundle, which costs 6, is ordered.
        Gold();
        Goods bundle = new Goods.AccountItem("1", "BundleLocatorPrecise");
        Ui.Checkout.Buy(new Order(bundle, Currency.Gold, 6), static () => { });
        HearAccount();
        Assert.Equal((0, 5), Locators());
        AccountShop.ConsumeItem(PremiumConsumable.ConsumableType.LocatorPrecise, 2);
        // No answer has been heard since the call, so the game itself lowers the count from 5 to
        // 3.
        Assert.Equal((0, 3), Locators());
        // Fetching the inventory again shows that the service has taken the 2 as well; otherwise
        // the count would jump back to 5.
        Account.Shop.GetCurrencies();
        HearAccount();
        Assert.Equal((0, 3), Locators());

        static (int, int) Locators() =>
            (
                AccountShop.GetConsumable(PremiumConsumable.ConsumableType.Locator),
                AccountShop.GetConsumable(PremiumConsumable.ConsumableType.LocatorPrecise)
            );
    }

    /// <summary>Values as the service would tell them.</summary>
    static void Tell(params (string, string)[] values) =>
        Account.TitleData.HandleTitleData(values.ToDictionary(v => v.Item1, static v => v.Item2));

    [Fact]
    public void TheServiceTellsOfVersionsAndTheCarShowAndWhatItLeavesOutStays()
    {
        Tell(
            ("LatestVersionAndroid", "2.42"),
            ("LatestVersionIOS", "2.42"),
            ("signInProvider", "https://accounts.example.org")
        );
        // The same text "2.42" counts as 0 for Android but as 242 for iOS, so the two are read by
        // different rules. Neither announces an update, while "99999" below does.
        Assert.Equal(
            (0, 242, false),
            (
                Account.TitleData.latestVersionAndroid,
                Account.TitleData.latestVersionIOS,
                Account.TitleData.updateAvailable
            )
        );
        // The show takes entries on some days of the week only, unless it is told its state.
        Tell(
            ("LatestVersionAndroid", "99999"),
            ("Missions1", "{}"),
            ("carShowState", "0"),
            ("carShowAllowed", " TRUE")
        );
        Assert.True(
            Account.TitleData.updateAvailable && Account.TitleData.Show.CarShowSubmissionsOpen()
        );
        Assert.Null(Account.TitleData.missionInfos);
        Tell(("carShowState", "1"), ("CarShowPhase1DayOfWeek", "3,x, 5"), ("carShowAllowed", "1"));
        // The entry that is no number is dropped and the space before the 5 does no harm.
        Assert.Equal([3, 5], Account.TitleData.Show.CarShowPhase1Day);
        // "1" doesn't count as true here, whereas " TRUE" did above, in spite of its space and
        // capitals.
        Assert.False(Account.TitleData.Show.carShowAllowed);
        // Only the first call named the provider; the two after it left it out, and it is kept.
        Assert.True(Account.TitleData.HasSignIn);
        DateTime today = ShowSchedule.ShowTime.Date;
        // A day that is today gives today's date, not the one a week later.
        Assert.Equal(today, ShowSchedule.GetNextWeekday([(int)today.DayOfWeek]));
        Assert.Throws<ArgumentException>(() => ShowSchedule.GetNextWeekday([]));
    }

    [Fact]
    public void WhatWaitsForThePlayerComesOnce()
    {
        int points = MoneyManager.Instance!.score;
        int vehicles = GarageManager.Instance.garageData.ownedVehicles!.Count;
        GarageManager.Instance.initialized = true;
        Queue(("QueuedPoints", "500"), ("QueuedMultiplier", "25"), ("QueuedVehicle", "7"));
        // An unknown vehicle and 0 points must change nothing, so the totals below come from the
        // first batch alone.
        Queue(("QueuedVehicle", "no such"), ("QueuedPoints", "0"));
        // Gives the game frames in which to hand over what has arrived.
        for (int i = 0; i < 100; i++)
            Hands.Frame();
        // 500 points are added once, although each batch is asked for twice, and a multiplier of
        // 25 ends up as 1.25.
        Assert.Equal(
            (points + 500, 1.25f),
            (MoneyManager.Instance.score, MoneyManager.Instance.mult)
        );
        Assert.Equal(vehicles + 1, GarageManager.Instance.garageData.ownedVehicles.Count);

        void Queue(params (string, string)[] gifts)
        {
            Account.Embedded!.Give(
                Account.entityId,
                gifts.ToDictionary(g => g.Item1, static g => g.Item2)
            );
            Ui.AccountNews.Inbox.StartCloudGetQueuedModifications();
            // One call at a time: the second changes nothing.
            Ui.AccountNews.Inbox.StartCloudGetQueuedModifications();
            HearAccount();
        }
    }
}
