/*
 * Buys from a TestStore whose Manner decides how it behaves, and checks what reaches the player's
 * points, gold, income and garage. Open puts such a store into the game and waits until it is
 * ready; StartAgain restarts the game and opens another, which shows what was still owed and what
 * is not given twice. Purchases run over frames, so the tests wait after each before they look.
 * The last tests look at the shelves instead: empty without a store, named and priced in each
 * language, and changing daily.
 */
using Vostrane.Backend;

namespace Vostrane.Tests;

/// <summary>A store for real money: whatever it does, the player gets exactly what he paid for, once.</summary>
public sealed class StoreTests : GameFixture
{
    static int Points => MoneyManager.Instance!.score;

    static StoreService Store => StoreService.Current!;

    static CatalogItem Item(string id) => BackendLogin.Instance.Shop.FindSold(id)!;

    static void Wait(float seconds)
    {
        // Counts 60 frames to a second, so Wait(8) runs 480 of them.
        for (int i = 0; i < 60 * seconds; i++)
            Hands.Frame();
    }

    public override void Dispose()
    {
        // The date is static and would otherwise hold for the next test too.
        ServiceClock.ForcedDate = null;
        base.Dispose();
    }

    static void Open(string manner)
    {
        // A Wednesday: sales at weekends bring more points.
        ServiceClock.ForcedDate = new DateTime(2027, 3, 10);
        TestStore store = new GameObject("TestStore").Add<TestStore>();
        // The manner has to be set before the store is handed over, as it may already matter while
        // the service starts.
        store.Manner = manner;
        StoreService.Begin(store);
        Wait(9);
        Assert.True(Store.isStoreKitInitialized);
    }

    /// <summary>Ends the game, and starts it again with another mood of the store.</summary>
    void StartAgain(string manner)
    {
        // Marks the local data as not loaded and empties the garage, so that the restarted game
        // has to load again instead of going on with what is in memory.
        NativeManager.dataLoaded = NativeManager.loadedAllLocalData = false;
        NativeManager.garageData = new();
        Restart();
        Open(manner);
    }

    [Theory]
    [InlineData("test", 1)]
    [InlineData("slow", 1)]
    [InlineData("twice", 1)]
    [InlineData("refusing", 0)]
    [InlineData("late", 0)]
    public void WhatIsPaidForComesOnce(string manner, int now)
    {
        // The amounts from before the first purchase are the base for the checks after both
        // restarts as well, so anything given a second time would show.
        Open(manner);
        (int points, int gold) = (Points, Gold());
        Store.PurchaseInApp(Item("25k_coins"));
        Wait(8);
        Store.PurchaseInApp(Item("new_gold_small"));
        Wait(8);
        // A store that reports twice still brings 25,000 points and 100 gold once. A late one
        // brings nothing yet.
        Assert.Equal((25_000 * now, 100 * now), (Points - points, Gold() - gold));
        Assert.False(Ui.IsModalShown(UIManager.ModalsEnum.Blocker));
        // What the store still owes comes with the next start, and what came stays.
        StartAgain("test");
        // Only a refused purchase stays at nothing. The late one, which stood at 0 above, has to
        // arrive now.
        int all = manner == "refusing" ? 0 : 1;
        Assert.Equal((25_000 * all, 100 * all), (Points - points, Gold() - gold));
        // One more start with nothing left to deliver must not add the points again.
        StartAgain("test");
        Assert.Equal(25_000 * all, Points - points);
    }

    [Fact]
    public void WithoutTheAccountPurchasesWaitAndSupportCanBeTold()
    {
        Open("test");
        int points = Points;
        // The store still takes the purchase, but the account can't confirm it, so no points may
        // come.
        BackendLogin.Instance.Client.IsReachable = false;
        Store.PurchaseInApp(Item("25k_coins"));
        Wait(3);
        Store.RestorePurchases();
        Wait(1);
        Assert.Equal(points, Points);
        // Both lists must report trouble, and the blocker must be gone so that the player isn't
        // locked out while the purchase waits.
        Assert.True(
            Store.Purchases.HasTrouble
                && Store.Restores.HasTrouble
                && !Ui.IsModalShown(UIManager.ModalsEnum.Blocker)
        );
        Assert.Contains(Store.Purchases.Lines, static line => line.Contains("25k_coins"));
        StartAgain("test");
        Assert.Equal(points + 25_000, Points);
    }

    [Fact]
    public void IncomeIsBoughtOnceForEverAndCanBeRestored()
    {
        Open("test");
        Store.PurchaseInApp(Item("mult50"));
        Wait(3);
        Store.PurchaseInApp(Item("starter_small"));
        Wait(3);
        // The two purchases together add 0.75 to the plain multiplier of 1.
        Assert.Equal(1.75f, MoneyManager.Instance!.mult);
        // As on a machine whose save was lost.
        NativeManager.playerData2.has50x = false;
        NativeManager.RefreshMultipliers(false);
        int points = Points;
        Store.RestorePurchases();
        Wait(1);
        // Restoring brings the multiplier back but pays no points again.
        Assert.Equal((1.75f, points), (MoneyManager.Instance.mult, Points));
    }

    [Theory]
    [InlineData("test")]
    [InlineData("late")]
    public void ATruckForRealMoneyComesOnceAndIsSoldByWhatWasPaid(string manner)
    {
        Open(manner);
        Store.PurchaseVehicle(new Goods.StockVehicle(9, 0));
        Wait(3);
        if (manner == "late")
            StartAgain("test");
        // Fails on none as well as on two, so a truck delivered again after the restart would be
        // noticed.
        VehiclePreset bought = Assert.Single(
            GarageManager.Instance.garageData.ownedVehicles!,
            static build => build.modelId == 9
        );
        // Resale goes by what was paid, so a truck bought with money needs a noted worth in
        // points.
        Assert.Equal(Goods.StoreVehicle.Worth, Resale.PaidFor(bought));
    }

    [Fact]
    public void AnOldStarterPackBringsItsGoldOnce()
    {
        Open("test");
        AccountShop shop = BackendLogin.Instance.Shop;
        // A changed game can't claim the gold without the pack.
        int gold = Gold();
        // Asks for the gold directly while the pack isn't owned. The account must leave the
        // balance as it was.
        BackendLogin.Instance.Rewards.StartSpecialOfferReward("starter_small_g", static _ => { });
        HearAccount();
        Assert.Equal(gold, Gold());
        Store.PurchaseInApp(Item("starter_small"));
        Wait(3);
        Assert.Equal(gold + 180, Gold());
        // The gold came with the pack, so nothing is left to convert.
        Assert.Empty(shop.TakeConversions());
        // An account from before there was gold in the packs.
        shop.Take(new([new("", "starter_small", "1", "", null)], new Dictionary<string, int>()));
        Assert.Equal(["starter_small_g"], shop.TakeConversions());
        Assert.Empty(shop.TakeConversions());
    }

    [Fact]
    public void WithoutAStoreNothingIsSoldForMoney()
    {
        // No test store was opened here, so there is no service and the shelves stay empty.
        Assert.Null(StoreService.Current);
        Assert.Empty(StoreShelf.Specials.Concat(StoreShelf.Money));
        Assert.Empty(StoreShelf.For(Currency.Gold, 100));
        string refusal = "";
        // Goes past the shelves and asks the account itself for a purchase with real money, which
        // has to be refused there too.
        BackendLogin.Instance.Client.Ask(
            static player => player.BuyOnce("1", "1", "gold_3000", "RM", 3899),
            null,
            error => refusal = error.Message
        );
        HearAccount();
        Assert.NotEqual("", refusal);
    }

    [Fact]
    public void EverythingForSaleHasANameInEachLanguageAndAPrice()
    {
        Open("test");
        // A vehicle shows its own name.
        CatalogItem[] all =
        [
            .. BackendLogin.Instance.Shop.SoldForMoney.Where(static item =>
                item.Id != Goods.StoreVehicle.Item
            ),
        ];
        foreach (LanguageManager.languages language in Enum.GetValues<LanguageManager.languages>())
        {
            Ui.languageManager!.SetLanguage((int)language);
            // The line must be a name of at least two characters, two spaces and a dollar price
            // with two decimals, so an empty or one-letter name fails.
            foreach (CatalogItem item in all)
                Assert.Matches(@"^.{2,}  \$\d+\.\d\d$", StoreCard.LineOf(item));
        }
        // Leaves the game in the first language, not in the last one of the loop.
        Ui.languageManager!.SetLanguage(0);
    }

    [Fact]
    public void EachDayHasItsOffersAndTheNextHasOthers()
    {
        Open("test");
        HashSet<string> before = [];
        foreach (int day in Enumerable.Range(1, 31))
        {
            BackendLogin.Instance.Season.ServerTime = new DateTime(2027, 3, day);
            HashSet<string> today = [.. StoreShelf.Offers.Select(static item => item.Id)];
            Assert.Single(today);
            // With one offer a day, unequal sets mean that the offer changed from the day before.
            // The first day is compared with an empty set and so passes.
            Assert.False(today.SetEquals(before), $"{day} March");
            before = today;
        }
    }
}
