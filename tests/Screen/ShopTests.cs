/*
 * Drives the vehicle shop and the yard through the real screens: buying, selling, browsing, saving
 * for a truck, and paying in points or gold. A typical test opens a list with Enter, acts through
 * Ui.Dealership or through clicks and keys, confirms questions with Answer, and then compares
 * wallet, owned vehicles and spawned vehicles. Screens change over several frames behind a
 * darkened cover, so state is read after Until has seen the darkening end. Wallet, Owned and the
 * player data are shared singletons, which a test sets up before it refreshes or opens the screen
 * that reads them.
 */
using static Vostrane.Game.MenuGarageCarSpawner;
using static Vostrane.Game.UIManager;

namespace Vostrane.Tests;

public sealed class ShopTests : YardFixture
{
    /// <summary>
    /// The yard starts with two owned vehicles, of models 0 and 18 in that order. Counts such as
    /// three owned after a purchase, or 18 left over after a sale, rest on this.
    /// </summary>
    public ShopTests()
        : base(0, 18) { }

    static MoneyManager Wallet => MoneyManager.Instance!;

    /// <summary>
    /// This is the garage's own list, read anew at each use. Buying puts a vehicle at index 0,
    /// which is why tests look there for the newest, whereas Owned.Add puts one at the end.
    /// </summary>
    static List<VehiclePreset> Owned => GarageManager.Instance.garageData.ownedVehicles!;

    static int Vehicles => GameObject.FindAll<VehicleInfo>(true).Count();

    /// <summary>
    /// Opens a shop list and returns once the cover has lifted and the shop is the current menu, so
    /// that a caller can use the shown vehicle at once.
    /// </summary>
    void Enter(ShopMode list)
    {
        Ui.Dealership.SetupVehicleShop((int)list);
        Until(() => !Ui.darkening);
        Assert.Equal((int)MenusEnum.VehicleShop, Ui.currentMenu);
    }

    /// <summary>
    /// Agrees to a question by clicking the main button of its modal. The modal has to be on its
    /// way already, since the wait is a fixed 20 frames and not a check that it is shown.
    /// </summary>
    void Answer(ModalsEnum modal)
    {
        // Nobody reads a question quicker.
        Frames(20);
        Hands.Click(MainButtonOf(Ui.Modals[(int)modal]!));
    }

    /// <summary>
    /// Takes the first button of kind Main and throws if there is none. A buy button that the
    /// player can't afford is of kind Normal, so it has to be looked up by IsFirst instead.
    /// </summary>
    static Button MainButtonOf(GameObject screen) =>
        screen.GetAllInChildren<Button>(false).First(static b => b.Kind == ButtonKind.Main);

    /// <summary>A gift may be used before the player comes home.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AGiftIsAnnouncedInTheYardWhileItIsThere(bool isThere)
    {
        // The condition is passed as a function, and the text must show up just when it yields
        // true. With false the queued announcement is dropped without a word.
        Ui.QueueSmallInfoModalWithGetText("GiftUpgrade", () => isThere);
        Ui.TellQueued();
        Hands.Frame();
        Assert.Equal(isThere, Hands.Reads(Labels.T("GiftUpgrade")));
    }

    [Fact]
    public void ABoughtVehicleStandsFirstInTheYardAndGetsItsName()
    {
        // Selecting the second vehicle first gives the later check of garageIndex its meaning: the
        // purchase has to move the selection from 1 to 0.
        yard.SelectOwnedCar(1, out _);
        Enter(ShopMode.Stock);
        // Not a point to spare: the button that buys doesn't stand out, and nothing is sold.
        Button buy = Ui.Menus[(int)MenusEnum.VehicleShop]!
            .GetAllInChildren<Button>(false)
            .First(static b => b.IsFirst);
        Assert.Equal(ButtonKind.Normal, buy.Kind);
        Hands.Click(buy);
        Assert.Equal((int)ModalsEnum.NotEnoughMoneyModal, Ui.currentModal);
        Ui.HideModalEnum(ModalsEnum.NotEnoughMoneyModal);
        int model = yard.Stocks[0].stockId;
        int price = VehiclePriceSerializer.Instance.GetVehiclePrice(model, 0);
        // The sale has to begin before the purchase is attempted, because the price asked then is
        // half of the one read above.
        Banner.Instance.VehicleSale.Begin(50, Sale.Now, Sale.Now.AddHours(1));
        // Half the price and 7 points over: a price of 20,000 gives 10,007 points, and exactly 7
        // must remain. Charging the full price would fail, and so would a different rounding of
        // the half.
        NativeManager.playerData.score = price / 2 + 7;
        Ui.Dealership.AttemptBuyCar();
        Answer(ModalsEnum.CurrencyModal);
        Until(() => !Ui.darkening && yard.initialized);
        Assert.Equal(
            (7, 3, model, 0),
            (Wallet.score, Owned.Count, Owned[0].modelId, yard.garageIndex)
        );
        Assert.Equal((int)MenusEnum.CarSelectionMenu, Ui.currentMenu);
        // Three in the yard, and none left in the dealership.
        Assert.Equal(3, Vehicles);
        // The new vehicle must be first in sight and not just first in the list, so the vehicle
        // closest to the yard's camera position is compared with Owned[0].
        GameObject eye = GameObject.FindFirst<MainMenuCameraController>(true)!.MainMenuPosSec!;
        GameObject nearest = VehicleSpawner.Current!.cars.MinBy(car =>
            Vector3.Distance(car!.Position, eye.Position)
        )!;
        Assert.Same(Owned[0], nearest.Get<VehicleInfo>()!.vehiclePreset);
        // The question for a name opens by itself after the purchase. Its field is filled before
        // the main button is clicked, as that click takes the content over as the vehicle's name.
        InputField field = Ui.Modals[
            (int)ModalsEnum.SmallYesNoModalWithInputField
        ]!.GetInChildren<InputField>(true)!;
        field.Content = "RUSTY";
        Answer(ModalsEnum.SmallYesNoModalWithInputField);
        Assert.Equal("RUSTY", Owned[0].vehicleName);
    }

    [Fact]
    public void WhoHasSavedForATruckIsLedToIt()
    {
        Enter(ShopMode.Stock);
        Ui.Dealership.SelectSpecificShopVehicle(3);
        Until(() => !Ui.darkening && yard.shopCarIndex == 3);
        // The model is noted while the truck is on the stand, because the way back at the end is
        // proven by finding the same model there again.
        int model = Ui.Dealership.ShopVehicle!.vehiclePreset!.modelId;
        Ui.Dealership.AttemptBuyCar();
        ((Button)Hands.Find(Labels.T("SaveForThis"))!).Click();
        Ui.Dealership.ReturnFromVehicleShop(MenusEnum.MainMenu);
        Until(() => !Ui.darkening && yard.initialized);
        string wish = Labels.T("SavingsBuy", SavingsGoal.Find()!.Value.Name);
        // The button that leads to the truck is missing while the points don't suffice. It appears
        // after the score is raised and the screens are refreshed.
        Assert.Null(Hands.Find(wish));
        NativeManager.playerData.score = 1_000_000;
        Ui.RefreshScreens();
        ((Button)Hands.Find(wish)!).Click();
        Until(() => !Ui.darkening && Ui.currentMenu == (int)MenusEnum.VehicleShop);
        Assert.Equal(model, Ui.Dealership.ShopVehicle!.vehiclePreset!.modelId);
    }

    /// <summary>The truck stays the same while its price comes nearer, and gives way to another once the player has a better one.</summary>
    [Fact]
    public void WhoSavesForNothingIsShownATruckToSaveFor()
    {
        NativeManager.playerData.score = 10_000;
        NativeManager.playerData3.Progress.missionsCompleted = 2;
        Ui.ShowMenuEnum(MenusEnum.MainMenu);
        Frames(5);
        string dream = SavingsGoal.Find()!.Value.Name;
        Assert.True(Hands.Reads(NextTruck.Tell(yard)));
        // With 10,000 points the suggestion has to lie out of reach, at 13,000 or more, yet below
        // a ceiling, so that it remains a goal worth saving for.
        Assert.InRange(SavingsGoal.Find()!.Value.Price, 13_000, 3 * Payment.Worth);
        // Down leads to the cards below, not to the menu at the other side.
        Selectable card = Ui
            .canvasParent.GetAllInChildren<Selectable>()
            .Find(static control => control.Object.Name == Labels.T("NextTruck"))!;
        card.Focus();
        Hands.Press(Key.Down);
        Assert.Equal("Today", Interface.Focused!.Object.Parent!.Name);
        Hands.Press(Key.Up);
        Assert.Same(card, Interface.Focused);
        // Three times the points would suit a dearer truck, but a goal once suggested must not
        // move away while the player saves for it.
        NativeManager.playerData.score = 30_000;
        Ui.RefreshScreens();
        Assert.Equal(dream, SavingsGoal.Find()!.Value.Name);
        // A monster truck that was earned in a story isn't measured against those for sale.
        GarageManager garage = GarageManager.Instance;
        // The same model, 25, is added twice in this test: here as a finished project, which
        // leaves the goal alone, and below as a stock vehicle, which changes it.
        garage.AddProjectVehicleToGarage(new(25, true, 0), "", 0);
        garage.CompleteProjectVehicle(0, true);
        Ui.RefreshScreens();
        Assert.Equal(dream, SavingsGoal.Find()!.Value.Name);
        // Nothing is quicker than a bought one, but others climb rocks and win derbies.
        garage.AddStockVehicleToGarage(25, 0);
        Ui.RefreshScreens();
        Assert.Contains(
            (ShopMode)SavingsGoal.Truck!.Value.List,
            new[] { ShopMode.Crawlers, ShopMode.Brawlers }
        );
    }

    [Fact]
    public void ASuggestedTruckIsOfferedOnceWhenThePlayerCanPayForIt()
    {
        NativeManager.playerData.score = 10_000;
        NativeManager.playerData3.Progress.missionsCompleted = 2;
        Ui.ShowMenuEnum(MenusEnum.MainMenu);
        Frames(5);
        SavingsGoal goal = SavingsGoal.Find()!.Value;
        string offer = Labels.T("SavingsBuy", goal.Name);
        Assert.Null(Hands.Find(offer));
        // Exactly the price is enough, with nothing to spare. This holds the limit at "at least
        // the price" and not "more than the price".
        NativeManager.playerData.score = goal.Price;
        Ui.RefreshScreens();
        Assert.NotNull(Hands.Find(offer));
        // Leaving the main menu and coming back counts as having seen the offer. The goal itself
        // keeps its name, but neither the offer nor the suggestion is shown again.
        Ui.ShowMenuEnum(MenusEnum.SettingsMenu);
        Ui.ShowMenuEnum(MenusEnum.MainMenu);
        Frames(5);
        Assert.Equal(goal.Name, SavingsGoal.Find()!.Value.Name);
        Assert.Null(Hands.Find(offer));
        Assert.False(Hands.Reads(NextTruck.Tell(yard)));
    }

    /// <summary>New trucks are cheaper than the price list says.</summary>
    [Fact]
    public void TheSuggestedTruckCostsWhatTheDealerAsks()
    {
        NativeManager.playerData3.Progress.missionsCompleted = 2;
        // Raises the points until the suggested truck is one marked as new. The loop has no step
        // of its own: the points grow inside the range check, which also ends a fruitless search,
        // as the round that reaches 201,000 fails the test.
        for (
            int points = 0;
            SavingsGoal.Truck is not var (list, at) || !yard.ListOf((ShopMode)list)[at].isNew;

        )
        {
            Assert.InRange(points += 1000, 0, 200_000);
            // A standing goal would be kept however many points there are, so it is replaced in
            // each round to let the suggestion be made afresh.
            SavingsGoal.Choose(new("", 0));
            NativeManager.playerData.score = points;
            Ui.ShowMenuEnum(MenusEnum.MainMenu);
            Ui.RefreshScreens();
        }
        // The price is read before the card is clicked, so that the card's figure is compared with
        // what the dealer asks afterwards.
        int price = SavingsGoal.Find()!.Value.Price;
        Frames(5);
        Hands.Click(
            Ui.canvasParent.GetAllInChildren<Selectable>()
                .Find(static control => control.Object.Name == Labels.T("NextTruck"))!
        );
        Until(() => !Ui.darkening && Ui.currentMenu == (int)MenusEnum.VehicleShop);
        Assert.Equal(Ui.Dealership.Offer!.PriceIn(Currency.Points), price);
    }

    /// <summary>Of two that would suit him, the player is shown the one that he has looked at.</summary>
    [Fact]
    public void TheSuggestedTruckIsQuickerAndOneThatThePlayerKnows()
    {
        NativeManager.playerData.score = 60_000;
        NativeManager.playerData3.Progress.missionsCompleted = 2;
        Ui.ShowMenuEnum(MenusEnum.MainMenu);
        Frames(5);
        string first = SavingsGoal.Find()!.Value.Name;
        // At 60,000 points the suggestion costs at least 63,000, so it can't be bought yet, and at
        // most 110,000.
        Assert.InRange(SavingsGoal.Find()!.Value.Price, 63_000, 110_000);
        int lodge = yard.ListOf(ShopMode.Allrounders)
            .FindIndex(static truck => truck.preset!.Name == "LODGE");
        // Marks the truck as looked at. The goal must then be replaced, since a mere refresh would
        // keep the first suggestion.
        NextTruck.See(ShopMode.Allrounders, lodge);
        SavingsGoal.Choose(new("", 0));
        Ui.RefreshScreens();
        // Shows that the look made the difference: had this truck been suggested from the start,
        // the next check would prove nothing.
        Assert.NotEqual(first, SavingsGoal.Find()!.Value.Name);
        Assert.Equal(((int)ShopMode.Allrounders, lodge), SavingsGoal.Truck);
    }

    [Fact]
    public void WhoClicksWhileTheDarkLiftsIsHeard()
    {
        NativeManager.playerData.score = 1_000_000;
        Ui.Dealership.SetupVehicleShop((int)ShopMode.Stock);
        // Full darkness is awaited first. Alpha is also below one half before the cover closes, so
        // the second wait alone could end too early.
        Until(() => Ui.Cover.Alpha >= 1);
        Until(() => Ui.Cover.Alpha < 0.5f);
        Hands.Click(MainButtonOf(Ui.Menus[(int)MenusEnum.VehicleShop]!));
        // Proves that the click fell into the time when the screen was still held. The question
        // may open only after the cover has gone, which the last lines check.
        Assert.True(Ui.darkening);
        Until(() => !Ui.darkening);
        Frames(2);
        Assert.True(Ui.IsModalShown(ModalsEnum.CurrencyModal));
    }

    [Fact]
    public void WhatIsOnOfferHasItsPicture() =>
        Assert.DoesNotContain(
            Enum.GetValues<ShopMode>()
                .Where(static list => list != ShopMode.OwnedShowroom)
                .SelectMany(yard.ListOf)
                .Select(static offer => offer.preset?.Name ?? $"{offer.stockId}"),
            static name => Sprites.At($"Interface/Vehicles/{name}") is null
        );

    /// <summary>The strip has no built vehicle to ask for prices that the table lacks.</summary>
    [Theory]
    [InlineData(ShopMode.Stock)]
    [InlineData(ShopMode.Racers)]
    [InlineData(ShopMode.Premium)]
    public void TheStripTellsThePriceThatIsAskedOnTheStand(ShopMode list)
    {
        Enter(list);
        for (int i = 0; i < yard.CountOfShown; i++)
        {
            yard.SelectInShop(i);
            // The stock list is spawned by model number and the other lists by position. With the
            // position in both cases, a stock vehicle would be compared with the price of another
            // model.
            yard.SpawnShopCarStock(list == ShopMode.Stock ? yard.Stocks[i].stockId : i, 0);
            PrebuiltVehicleInfo offer = yard.ListOf(list)[i];
            // The pattern doesn't match null, so an offer without a price goes to the else branch,
            // where the stand must not sell it for points or for gold either.
            if (yard.PriceOf(offer, BuildOf(offer)) is var (amount, currency))
                Assert.Equal(Ui.Dealership.Offer!.PriceIn(currency), amount);
            else
                Assert.False(yard.GetBuyablePts() || yard.GetBuyableGold());
        }
    }

    [Fact]
    public void WhatCostsGoldHasAListPriceInGold()
    {
        Enter(ShopMode.Premium);
        Text terms = Ui.Menus[(int)MenusEnum.VehicleShop]!
            .GetAllInChildren<Text>()
            .Single(static text => text.Content.Contains("List price"));
        Assert.Contains(CurrencySprites.gold, terms.Content);
    }

    /// <summary>After his first drives a player has gold for a truck long before he has the points.</summary>
    [Fact]
    public void WhoseGoldSufficesForATruckSeesItsPriceInGold()
    {
        NativeManager.playerData.score = 0;
        Preferences.SetBool("taughtAboutCurrencies", true);
        // Gold is kept by the account, so the login has to be complete before gold is added or
        // counted.
        Until(static () => BackendLogin.Instance.LoggedIn);
        Enter(ShopMode.Stock);
        Fund(500, 0);
        // The upper limit makes sure that the gold comes from the 500 just added and at most 500
        // that were there before.
        Assert.InRange(Gold(), 500, 1000);
        Assert.Equal(Currency.Gold, Shown());
        NativeManager.playerData.score = 1_000_000;
        Assert.Equal(Currency.Points, Shown());

        // Asks for the price anew at each call, so the same truck changes its currency with the
        // wallet: gold when there are no points, and points as soon as they suffice, although the
        // gold would too.
        Currency? Shown() =>
            yard.PriceOf(yard.Stocks[0], Ui.Dealership.ShopVehicle!.vehiclePreset!)?.Currency;
    }

    /// <summary>A player with half the points and half the gold for a truck has its price.</summary>
    [Fact]
    public void GoldPaysForThePointsThatAreMissing()
    {
        Preferences.SetBool("taughtAboutCurrencies", true);
        Until(static () => BackendLogin.Instance.LoggedIn);
        Enter(ShopMode.Stock);
        int price = Ui.Dealership.Offer!.Points;
        int gold = Gold();
        // One point more than all his gold is worth.
        NativeManager.playerData.score = price - 750 * gold - 1;
        Ui.Dealership.AttemptBuyCar();
        Assert.Equal((int)ModalsEnum.NotEnoughMoneyModal, Ui.currentModal);
        Assert.True(
            Hands.Reads(Labels.T("PriceOr", Amounts.Points(1), $"1\u00a0{CurrencySprites.gold}"))
        );
        Ui.HideModalEnum(ModalsEnum.NotEnoughMoneyModal);

        Fund(10, 0);
        gold = Gold();
        // The gap of 1,501 points is one more than 2 gold cover (1,500), so it is rounded up to 3
        // gold. The points go down to 0, and the fraction of the third gold isn't given back.
        int points = NativeManager.playerData.score = price - 1501;
        // When the account refuses the charge, points, gold and garage must all stay as they were.
        // Taking the points before the gold is confirmed would break this.
        BackendLogin.Instance.Client.RefusesCharges = true;
        Pay();
        Assert.Equal((points, gold, 2), (Wallet.score, Gold(), Owned.Count));
        BackendLogin.Instance.Client.RefusesCharges = false;
        Ui.HideModalEnum(ModalsEnum.SmallInfoText);
        Pay();
        Assert.Equal((0, gold - 3, 3), (Wallet.score, Gold(), Owned.Count));

        // Uses the points set above, so it can be called again after a refused payment but not
        // after one that went through. The refresh comes first, as the button's text depends on
        // the wallet.
        void Pay()
        {
            Ui.RefreshScreens();
            Frames(2);
            // The button names what it takes, and so does the question after it.
            string payment = new Payment(points, 3).Tell();
            Hands.Click(Hands.Find(payment)!);
            Assert.True(Hands.Reads(payment));
            Answer(ModalsEnum.CurrencyModal);
            HearAccount();
        }
    }

    [Fact]
    public void ABoughtReadyBuildIsNamedAndKeepsTheWayToItsOwnWrap()
    {
        Enter(ShopMode.Racers);
        Ui.Dealership.SelectSpecificShopVehicle(
            yard.Racers.FindIndex(static offer => offer.preset?.Name == "COMET")
        );
        Until(() => Ui.Dealership.ShopVehicle is { vehiclePreset.vehicleName: "COMET" });
        Until(() => !Ui.darkening);
        // Only its owner names it.
        Ui.Dealership.StartRenamingCar();
        // A current modal of -1 means that none is open: the request to rename is ignored while
        // the vehicle still belongs to the dealer.
        Assert.Equal(-1, Ui.currentModal);
        NativeManager.playerData.score = 1_000_000;
        Ui.Dealership.AttemptBuyCar();
        Answer(ModalsEnum.CurrencyModal);
        Until(() => Ui.IsModalShown(ModalsEnum.SmallYesNoModalWithInputField));
        Ui.ScreenOf<SmallYesNoModal>(ModalsEnum.SmallYesNoModalWithInputField).Field!.Content =
            "RUSTY";
        Answer(ModalsEnum.SmallYesNoModalWithInputField);
        Assert.Equal("RUSTY", Owned[0].vehicleName);

        // Whatever is painted over it, its own wrap can be had back for nothing.
        Owned[0].wrapLayers = [];
        Ui.ShowMenuEnum(MenusEnum.ColorModal);
        ColorModalRelay paint = Ui.ScreenOf<ColorModalRelay>(MenusEnum.ColorModal);
        paint.SetColorPickerMode(ColorPickerMode.Wrap);
        Frames(2);
        Hands.Click(Hands.Find("Its own wrap")!);
        Frames(2);
        // The wrap returns with its two layers, and no layer counts as different, although the
        // vehicle's own layers were emptied before.
        Assert.Equal(
            (2, 0),
            (
                paint.wrapManager.wrapLayerSelector.currentLayerSet.Count,
                paint.wrapManager.GetDifferentWrapLayers()
            )
        );
    }

    [Fact]
    public void NothingCanBeSoldForMoreThanItCost()
    {
        // Goes through the offers of all lists and hands each one over, to compare what it costs
        // with what it brings. The set of names is shared by the lists, so a name used twice in
        // different lists fails too.
        GarageManager garage = GarageManager.Instance;
        HashSet<string> names = [];
        foreach (ShopMode list in Enum.GetValues<ShopMode>())
        foreach (PrebuiltVehicleInfo offer in yard.ListOf(list))
        {
            VehiclePreset build = offer.preset is { } ready
                ? garage.DeserializeJsonPreset(ready)!
                : garage.CreateStockVehicle(offer.stockId, 0);
            build.HandleNewParts();
            // The price is taken before packages are added below. It stands for what the player
            // pays, and the resale is measured against it.
            int price = VehiclePriceSerializer.Instance.EvaluateTotalVehiclePrice(build, null);
            Assert.InRange(price, 5000, 750_000);
            // Nobody pays again for what it stands on.
            foreach (bool front in (bool[])[true, false])
                Assert.True(
                    build.OwnsTyre(
                        front,
                        false,
                        front ? build.installedTires : build.installedRearTires
                    )
                );
            // A ready build is known by its name, and everything on it has its model.
            Assert.True(offer.preset is null || build.vehicleName == offer.preset.Name);
            Assert.True(names.Add(build.vehicleName));
            // Puts the parts of every package on a stock vehicle, which could lift its value above
            // the price paid. Ready builds get nothing extra, as their loop runs over an empty
            // list.
            foreach (
                FullSpecData package in VehicleDataContainer
                    .For(build.modelId)
                    .specData.fullSpecDatas
            )
            foreach (FullSpecEntry entry in package.FullSpecs)
            foreach (int id in offer.preset is null ? entry.attachments : [])
                build.SetOwnedAndInstalled((int)entry.category, id, true);
            new Goods.ReadyVehicle(build).HandOver(null, price);
            // The resale follows the price that was paid and not the parts: 20,000 paid brings
            // 14,000, give or take one point for rounding.
            Assert.InRange(Resale.PriceOf(build, null), 0.7f * price - 1, 0.7f * price + 1);
        }
        Assert.Equal(
            ShopMode.Racers,
            yard.FindPreset("COMET", out ShopMode mode, out int place) is null ? default : mode
        );
        Assert.Equal("COMET", yard.Racers[place].preset!.Name);
        // A number given as text finds the stock vehicle of that model, while a name that is in no
        // list yields false and no exception.
        Assert.True(yard.GetVehiclePreset("12", out VehiclePreset? stock));
        Assert.Equal(12, stock!.modelId);
        Assert.False(yard.GetVehiclePreset("nobody", out _));
        // What an event lends is sold too, and has its way back.
        Assert.Equal("Redkite", yard.FindPreset("Redkite", out _, out _)?.vehicleName);
    }

    /// <summary>
    /// Needs a vehicle on the stand and fails on null without one, so the tests wait for the
    /// darkening to end before they read it.
    /// </summary>
    int ShownModel => yard.ShopCar!.Get<VehicleInfo>()!.vehiclePreset!.modelId;

    [Fact]
    public void AProjectIsSoldOnceItWasRestored()
    {
        Enter(ShopMode.Stock);
        Ui.Dealership.SelectSpecificShopVehicle(yard.Stocks.Count - 2);
        Until(() => !Ui.darkening);
        // The last stock vehicle but one is the project, model 24. While its story isn't finished
        // it can't be bought for points, and WhyLocked has a text.
        Assert.Equal((24, false), (ShownModel, Ui.Dealership.IsBuyable(Currency.Points)));
        Assert.NotEqual("", Ui.Dealership.WhyLocked);
        AuxCell.SpecialTrack(1).Of(NativeManager.playerData3) = GarageManager.ProjectSteps;
        // The vehicle is selected again after the progress has changed, so that the check is made
        // on a stand set up with the new progress.
        Ui.Dealership.SelectSpecificShopVehicle(yard.Stocks.Count - 2);
        Until(() => !Ui.darkening);
        Assert.True(
            Ui.Dealership.IsBuyable(Currency.Points) && !Ui.Dealership.IsBuyable(Currency.RareParts)
        );
    }

    [Fact]
    public void ARestoredProjectMovesIntoTheGarage()
    {
        GarageManager garage = GarageManager.Instance;
        garage.AddProjectVehicleToGarage(new VehiclePreset(24), "Special1FinalUnlock", 1);
        Ui.YardWalk.ReinitGarage();
        Until(() => !Ui.darkening);
        // The seventh drive is open, but not driven yet.
        AuxCell.SpecialTrack(1).Of(NativeManager.playerData3) = 7;
        Ui.ShowMenuEnum(MenusEnum.ProjectVehicle);
        ProjectVehiclePanel panel = Ui.ScreenOf<ProjectVehiclePanel>(MenusEnum.ProjectVehicle);
        int asked = BackendLogin
            .Instance.Shop.GetMissionCatalogItemByName("Special1FinalUnlock")!
            .Prices["GD"];
        // Seven open drives mean six that are done, and six of ten give 0.6. The gold price has to
        // be the one in the shop's catalogue, found by the name that the project was added with.
        Assert.Equal((asked, 0.6f), (panel.goldPrice, panel.ProgressBar.Value));
        AuxCell.SpecialTrack(1).Of(NativeManager.playerData3) = 10;
        // The panel has read the old progress, so it is prepared again before the purchase.
        panel.PrepProjectVehicleMenu();
        panel.BuyVehicleForGold();
        Until(() => !Ui.darkening && yard.initialized);
        // The project changes lists: it becomes the first of three owned vehicles, and the list of
        // projects is empty, so it isn't kept twice.
        Assert.Equal(
            (3, 24, 0),
            (Owned.Count, Owned[0].modelId, garage.garageData.ownedProjects!.Count)
        );
        Assert.Empty(yard.projectCars);
    }

    [Fact]
    public void AVehicleFromTheGarageTakesItsPlaceInTheYard()
    {
        // With two places in the yard, the third vehicle, added at the end of the list, lies in
        // the garage.
        yard.maxGarageCount = 2;
        Owned.Add(GarageManager.Instance.CreateStockVehicle(11, 0));
        Ui.ShowMenuEnum(MenusEnum.CarSelectionMenu);
        Ui.ShowModalEnum(ModalsEnum.GarageManager);
        GarageOrderManager order = Ui.ScreenOf<GarageOrderManager>(ModalsEnum.GarageManager);
        order.GarageParent.Children[0].Get<Button>()!.Click();
        order.YardParent.Children[0].Get<Button>()!.Click();
        // The vehicle is put in and not swapped: 0, 18, 11 becomes 11, 0, 18, so the others move
        // back by one and 18 goes to the garage. A swap would give 11, 18, 0.
        Assert.Equal([11, 0, 18], Owned.Select(static build => build.modelId));
        Assert.Equal((2, 1), (order.YardParent.Children.Count, order.GarageParent.Children.Count));
        order.Leave();
        Until(() => !Ui.darkening);
        Assert.Equal(
            11,
            VehicleSpawner.Current!.cars[0]!.Get<VehicleInfo>()!.vehiclePreset!.modelId
        );
    }

    [Fact]
    public void QuickBrowsingLeavesOneVehicle()
    {
        Enter(ShopMode.Stock);
        Ui.Dealership.SwitchCarShop(true);
        Ui.Dealership.SwitchCarShop(true);
        Frames(4);
        // Turns back while the earlier steps may still be loading. Two forward and one back end at
        // index 1, and the one vehicle counted shows that no skipped one was left standing.
        Ui.Dealership.SwitchCarShop(false);
        Until(() => !Ui.darkening);
        Assert.Equal((1, yard.Stocks[1].stockId, 1), (yard.shopCarIndex, ShownModel, Vehicles));
        Ui.Dealership.SelectSpecificShopVehicle(
            yard.Stocks.FindIndex(static offer => offer.stockId == 11)
        );
        Ui.Dealership.SwitchVehicleVariantShop(false);
        Until(() => !Ui.darkening);
        // One step back from the first variant wraps round to the last, so the index is 4 and the
        // screen says 5 of 5.
        Assert.Equal(
            (11, 4, (5, 5)),
            (ShownModel, yard.shopVariantIndex, Ui.Dealership.ShownVariant)
        );
        // It owns the axle that it stands on.
        VehiclePreset fifth = GarageManager.Instance.CreateStockVehicle(11, 4);
        Assert.Equal(
            0,
            SuspensionOffer.For(fifth, fifth.frontSuspensionType, fifth.rearSuspensionType).Points
        );
        // A package takes the place of what the others fit, and comes along.
        Ui.Dealership.SwitchVehicleSpecShop(true);
        NativeManager.playerData.score = 30_000;
        Ui.Dealership.AttemptBuyCar();
        Answer(ModalsEnum.CurrencyModal);
        Until(() => !Ui.darkening && yard.initialized);
        Assert.Equal((11, 4), (Owned[0].modelId, Owned[0].auxValues[AuxIndex.Variant]));
        // The package's front part replaces the one that the variant came with. The old part must
        // not be owned as well, or the player would get both for one price.
        Assert.True(Owned[0].Has(DefaultAttachmentData.AttachmentCategories.Front, 1));
        Assert.False(Owned[0].Has(DefaultAttachmentData.AttachmentCategories.Front, 0));
    }

    [Fact]
    public void APackageStaysChosenAndTheDownKeyLeadsFromItToTheButtonThatBuys()
    {
        Enter(ShopMode.Stock);
        int index = yard.Stocks.FindIndex(static offer => offer.stockId == 11);
        Show(index);
        GameObject screen = Ui.Menus[(int)MenusEnum.VehicleShop]!;
        Button buy = screen.GetAllInChildren<Button>(false).First(static b => b.IsFirst);
        Ui.Dealership.SwitchVehicleSpecShop(true);
        int chosen = Ui.Dealership.currentSpec;
        Assert.NotEqual(0, chosen);
        // Any other place will do, so 1 is taken if the truck itself stands at 0. There the choice
        // starts at 0 again, yet it is remembered for the truck.
        Show(index == 0 ? 1 : 0);
        Assert.Equal(0, Ui.Dealership.currentSpec);
        Show(index);
        Assert.Equal(chosen, Ui.Dealership.currentSpec);
        Button arrow = screen
            .GetAllInChildren<Button>(false)
            .Last(static b => b.Object.Parent!.Name == "Steps");
        arrow.Focus();
        Hands.Press(Key.Right);
        Assert.NotEqual(chosen, Ui.Dealership.currentSpec);
        Hands.Press(Key.Left);
        Assert.Equal(chosen, Ui.Dealership.currentSpec);
        Hands.Press(Key.Down);
        Assert.Same(buy, Interface.Focused);
        Hands.Press(Key.Left);
        Assert.Equal("Steps", Interface.Focused!.Object.Parent!.Name);

        void Show(int place)
        {
            Ui.Dealership.SelectSpecificShopVehicle(place);
            Until(() => !Ui.darkening && yard.shopCarIndex == place);
        }
    }

    /// <summary>Names and effects of packages take one to four lines beside the arrows.</summary>
    [Fact]
    public void ASecondClickHitsTheSameArrow()
    {
        Enter(ShopMode.Stock);
        Button arrow = Ui.Menus[(int)MenusEnum.VehicleShop]!
            .GetAllInChildren<Button>(false)
            .Last(static b => b.Object.Parent!.Name == "Steps");
        HashSet<float> heights = [];
        HashSet<Vector2> places = [];
        for (int i = 0; i < Ui.Dealership.maxSpecs; i++)
        {
            heights.Add(arrow.Object.Parent!.Get<RectArea>()!.ScreenRect.Size.Y);
            places.Add(arrow.Area.ScreenRect.Centre);
            Hands.Click(arrow);
            Until(() => !Ui.darkening);
            Frames(2);
        }
        // Makes sure that the texts did differ in height during the round. If they were all
        // equally tall, an arrow that stays in place would prove nothing.
        Assert.True(heights.Count > 1);
        Assert.Single(places);
    }

    [Fact]
    public void TheBarOfStrengthCountsAPackagesPartsToo()
    {
        const int deputy = 13;
        Enter(ShopMode.Stock);
        int index = yard.Stocks.FindIndex(static offer => offer.stockId == deputy);
        Ui.Dealership.SelectSpecificShopVehicle(index);
        Until(() => !Ui.darkening && yard.shopCarIndex == index);
        // The bar is read after the same 60 frames here and in the loop, so that it is compared at
        // rest and not on its way to a new value.
        Frames(60);
        float stock = Strength();
        string name = Labels.T("Strength");
        for (int i = 1; i < Ui.Dealership.maxSpecs; i++)
        {
            Ui.Dealership.SwitchVehicleSpecShop(true);
            Frames(60);
            string effect = Ui.Dealership.PackageEffect;
            // Looks for the label followed by a no-break space and a sign. A package whose text
            // doesn't mention strength gives 0, and the bar must then stay where it was.
            int change =
                effect.Contains($"{name}\u00a0+") ? 1
                : effect.Contains($"{name}\u00a0-") ? -1
                : 0;
            // Rounding to four places turns tiny float differences into 0: a change of 0.00003
            // counts as none, or its sign would be taken for a real effect.
            Assert.Equal(change, Math.Sign(MathF.Round(Strength() - stock, 4)));
        }

        float Strength() =>
            Ui.Menus[(int)MenusEnum.VehicleShop]!
                .GetAllInChildren<StatBar>(false)
                .Find(static bar => bar.Label == Labels.T("Strength"))!
                .Value;
    }

    [Fact]
    public void TheLastButOneSoldInTheShowroomLeadsHome()
    {
        Enter(ShopMode.OwnedShowroom);
        Assert.False(
            Ui.Dealership.IsBuyable(Currency.Points) || Ui.Dealership.IsBuyable(Currency.Gold)
        );
        // The worth is read before the sale, since afterwards Owned[0] is another vehicle.
        int worth = VehiclePriceSerializer.Instance.EvaluateTotalVehiclePrice(Owned[0], null);
        Ui.Dealership.AttemptSellVehicle();
        Answer(ModalsEnum.SellVehicle);
        Until(() => !Ui.darkening && yard.initialized);
        // The sale brings 0.7 of the worth, cut down to whole points: 10,001 gives 7,000. The
        // second attempt below gets a message instead of a question, as the last vehicle has to
        // stay.
        Assert.Equal(((int)(0.7f * worth), 1, 18), (Wallet.score, Owned.Count, Owned[0].modelId));
        Ui.Dealership.AttemptSellVehicle();
        Assert.Equal((int)ModalsEnum.SmallInfoModal, Ui.currentModal);
        Assert.Single(Owned);
    }

    /// <summary>
    /// The rows fit the smaller of 0.7 and the part that was paid: a cut of 20 percent leaves 0.8,
    /// so 0.7 holds, while a cut of 60 leaves 0.4. Otherwise a gift could be sold for more than it
    /// cost.
    /// </summary>
    [Theory]
    [InlineData(0, 0.7f)]
    [InlineData(20, 0.7f)]
    [InlineData(60, 0.4f)]
    public void AGiftBringsLess(int cut, float part)
    {
        VehiclePreset build = Owned[0];
        build.auxValues[AuxIndex.SaleDiscount] = cut;
        int worth = VehiclePriceSerializer.Instance.EvaluateTotalVehiclePrice(build, null);
        Assert.InRange(Resale.PriceOf(build, null), part * worth - 1, part * worth + 1);
    }

    [Fact]
    public void QuickStepsAreAllHeardAndAVehicleIsAlwaysInView()
    {
        Enter(ShopMode.Stock);
        for (int i = 0; i < 6; i++)
        {
            Hands.Press(Key.PageDown);
            Frames(8);
            // Checked after each key and not just at the end: eight frames later the screen must
            // accept input again and a vehicle must stand there, or the next press would be lost.
            Assert.True(!Ui.IsHeld && yard.ShopCar != null);
        }
        Until(() => !Ui.darkening);
        Assert.Equal(6, yard.shopCarIndex);
        Assert.Equal(yard.Stocks[6].stockId, Ui.Dealership.ShopVehicle!.vehiclePreset!.modelId);
    }
}
