using static Vostrane.Game.UIManager;

namespace Vostrane.Tests;

/// <summary>A new player's purchases from his very first start on, through the menus and with each currency.</summary>
public sealed class FirstPurchasesTests : GameFixture
{
    /// <summary>A purchase: the currency, what shows that the goods are there, and the way to them from the main menu.</summary>
    sealed record Wish(Currency Currency, Func<object> Goods, params string[] Way);

    /// <summary>A newcomer has no other truck, and the lesson, which leads him to the dealer, shows prices in points only.</summary>
    static readonly Wish firstTruck = new(Currency.Points, static () => Owned.Count);

    /// <summary>What the money of the first minutes is enough for.</summary>
    static readonly Wish[] firstWishes =
    [
        InWorkshop(Currency.Points, static () => First.UpgradeLevel(0), "Upgrade engine"),
        InWorkshop(Currency.Points, static () => First.OwnedParts.Count(), "Parts", "Roof"),
        // Here he is told what gold is. From then on it is taken for what he has bought for points before.
        InWorkshop(
            Currency.Gold,
            static () =>
                Enum.GetValues<PremiumConsumable.ConsumableType>().Sum(AccountShop.GetConsumable),
            "Mechanic's shelf"
        ),
        InWorkshop(Currency.Gold, static () => First.UpgradeLevel(3), "Upgrade winch"),
    ];

    static readonly Wish[] laterWishes =
    [
        InWorkshop(
            Currency.Points,
            static () => First.OwnsRimVariant(true, 5, 0, false),
            "Wheels and tyres",
            "Rim 5"
        ),
        InWorkshop(
            Currency.Gold,
            static () => First.auxValues[AuxIndex.FrontDuallyUnlocked],
            "Wheels and tyres",
            "Sizes",
            "Twin wheels"
        ),
        InWorkshop(
            Currency.RareParts,
            static () => First.ownedFrontSuspensions.Count(static owned => owned),
            "Axles and springs"
        ),
        InWorkshop(
            Currency.Gold,
            static () => First.ownedPrebuiltSuspensions?.Count ?? 0,
            "Axles and springs",
            "Ready setups",
            "Racer Pro"
        ),
        InWorkshop(Currency.Points, static () => new PaintColors(First), "Paint", "Shades"),
        new(Currency.Points, static () => Owned.Count, "Dealership", "New trucks"),
        new(Currency.Points, static () => Owned.Count, "Dealership", "Racers"),
        new(Currency.Gold, static () => Owned.Count, "Dealership", "Premium"),
    ];

    /// <summary>What stands on prices, by currency.</summary>
    static readonly string[] signs =
    [
        CurrencySprites.points,
        CurrencySprites.gold,
        CurrencySprites.rareParts,
    ];

    static Wish InWorkshop(Currency currency, Func<object> goods, params string[] way) =>
        new(currency, goods, ["Garage", "Into the workshop", .. way]);

    static List<VehiclePreset> Owned => GarageManager.Instance.garageData.ownedVehicles!;

    /// <summary>The first truck; later ones come in before it.</summary>
    static VehiclePreset First => Owned[^1];

    static int[] Balances => [.. Enum.GetValues<Currency>().Select(MoneyManager.Instance!.Balance)];

    /// <summary>What a player sees, for whoever reads of a failure.</summary>
    string Sight =>
        $"{(MenusEnum)Ui.currentMenu}, {(ModalsEnum)Ui.currentModal}: "
        + string.Join(" | ", Interface.Reachable().Select(static c => string.Join(' ', Names(c))));

    /// <summary>Starts the game as a process of its own does: all that is known comes from the data folder.</summary>
    void StartGame(bool isFirst)
    {
        Loop.End();
        if (isFirst)
            TestData.Fresh();
        NativeManager.dataLoaded = NativeManager.loadedAllLocalData = false;
        NativeManager.garageData = new();
        Restart();
        ModelTemplates.Install();
        LevelList.Register();
        Scenes.Load(LevelList.Menu);
        Until(() => Ui.Opening.firstMenuShown && !Ui.darkening);
        // Goals of the day would pay for some of the purchases.
        if (isFirst)
            DailyGoals.Current.savedGoals.goals = [];
    }

    static void Frames(int count)
    {
        for (int i = 0; i < count; i++)
            Hands.Frame();
    }

    void Until(Func<bool> done)
    {
        for (int i = 0; i < 1500 && !done(); i++)
            Hands.Frame();
        Assert.True(done(), Sight);
    }

    /// <summary>What is written on a control, and its object's name where there is only a picture.</summary>
    static IEnumerable<string> Names(Selectable control) =>
        [
            control.Label,
            control.Object.Name,
            .. control is Tabs tabs ? tabs.Names : [],
            .. control.Object.GetAllInChildren<Text>(false).Select(static text => text.Content),
        ];

    static Selectable? Find(string name)
    {
        List<Selectable> choices = Interface.Reachable();
        return choices.Find(control => control.Label.Contains(name))
            ?? choices.Find(control => Names(control).Any(written => written.Contains(name)));
    }

    /// <summary>Waits for a control, scrolls to it, and clicks on it; tabs are turned by keys.</summary>
    void Press(string name)
    {
        Until(() => !Ui.darkening && Find(name) != null);
        Selectable control = Find(name)!;
        // Whatever lies below the list's visible part comes up by its scroll bar.
        if (
            control.GetInParents<ScrollView>()?.Area.ScreenRect is { } list
            && control.Area.ScreenRect.Centre.Y > list.Bottom
        )
            Hands.Drag(new(list.Right - 4, list.Centre.Y), new(0, list.Height / 2));
        Frames(30);
        if (control is Tabs tabs)
        {
            Interface.SetFocus(tabs);
            while (tabs.Names[tabs.Value] != name)
                Hands.Press(Key.Right);
        }
        else
            Hands.Click(control);
        Frames(30);
    }

    /// <summary>Goes to the main menu, and hears whatever the guide has to say on the way.</summary>
    void GoHome()
    {
        for (int i = 0; i < 40; i++)
        {
            // News come a moment after the menu.
            Frames(60);
            Until(() => !Ui.darkening);
            if (Find("Dealership") != null)
                return;
            bool isTold =
                Session.Current is { ftueActive: true, ftueStage: < 4 } || Find("Go on") != null;
            // Twin wheels that were tried on stay in the workshop.
            if (Find("Leave") is { } leave)
                Hands.Click(leave);
            else
                Hands.Press(isTold ? Key.Enter : Key.Escape);
        }
    }

    /// <summary>The first thing on the screen that is sold in a currency, but not all levels of an upgrade at once.</summary>
    static Selectable? PriceIn(Currency currency) =>
        Interface
            .Reachable()
            .Find(c => c.Label.Contains(signs[(int)currency]) && !c.Label.Contains("at once"));

    static bool IsAsked => Find("Buy") is { Label: "Buy" };

    /// <summary>Looks for the first thing that is sold in the currency, and pays with that currency only.</summary>
    void Buy(Wish wish)
    {
        foreach (string step in wish.Way)
            Press(step);
        object goods = wish.Goods();
        int[] before = Balances;
        Until(() => !Ui.darkening);
        for (int i = 0; i < 15 && !IsAsked && PriceIn(wish.Currency) == null; i++)
            Press("right");
        if (!IsAsked)
            Press(PriceIn(wish.Currency)?.Label ?? "a price");
        if (IsAsked)
            Press("Buy");
        int paidFrom = (int)wish.Currency;
        Until(() => !wish.Goods().Equals(goods) && Balances[paidFrom] < before[paidFrom]);
        before[paidFrom] = Balances[paidFrom];
        Assert.Equal(before, Balances);
        GoHome();
    }

    /// <summary>Everybody's first paint jobs are gifts.</summary>
    void PaintForNothing()
    {
        (int[] before, PaintColors old) = (Balances, new PaintColors(First));
        foreach (
            string step in (string[])["Garage", "Into the workshop", "Paint", "Rims", "Shades"]
        )
            Press(step);
        Press("Paint it");
        Press("OK");
        Until(() => !new PaintColors(First).Equals(old));
        Assert.Equal(before, Balances);
        GoHome();
    }

    [Fact]
    public void EachGoesThroughAndIsThereAfterTheNextStart()
    {
        StartGame(true);
        Press("Skip the first drive");
        // The gold of a newcomer is enough for the cheapest truck only.
        Fund(20, 0);
        BackendLogin.Instance.Shop.GetCurrencies();
        HearAccount();
        Buy(firstTruck);
        Array.ForEach(firstWishes, Buy);
        PaintForNothing();
        // As after many missions, a meeting with somebody who needs rare parts, and all free paint jobs.
        Preferences.SetBool("toldOfRareParts", true);
        while (PaintOffer.IsGift)
            PaintOffer.TakeGift();
        MoneyManager.Instance!.EarnMoney(500_000);
        Fund(2000, 1000);
        BackendLogin.Instance.Shop.GetCurrencies();
        Array.ForEach(laterWishes, Buy);

        Wish[] all = [firstTruck, .. firstWishes, .. laterWishes];
        object[] goods = [.. all.Select(static wish => wish.Goods())];
        int[] money = Balances;
        StartGame(false);
        Until(() => Balances.SequenceEqual(money));
        Assert.Equal(goods, all.Select(static wish => wish.Goods()));
    }
}
