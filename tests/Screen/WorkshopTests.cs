/*
 * Buys, tries on and refuses things in the workshop, and checks the vehicle's preset and the
 * wallet after it. The constructor enters the workshop with vehicle 11, the model whose prices are
 * asked for below. Input comes either through Hands, as keys, pad or mouse, or as direct calls to
 * the screens; Frames or Until then let the game catch up before anything is read. Points are
 * written straight into the player's data, whereas gold that is to be spent has to be earned at
 * the account through Earn. Many purchases pass a window with the price, which Agree answers.
 */
using static Vostrane.Game.DefaultAttachmentData;

namespace Vostrane.Tests;

/// <summary>The workshop's own menus with a 2Fiddy in the yard.</summary>
public sealed class WorkshopTests : YardFixture
{
    const int Front = (int)AttachmentCategories.Front;

    /// <summary>
    /// The preset that was active at the start. After StartAgain the active one has to be fetched
    /// anew from the garage.
    /// </summary>
    readonly VehiclePreset build;

    static MoneyManager Wallet => MoneyManager.Instance!;

    public WorkshopTests()
        : base(11)
    {
        build = GarageManager.Instance.GetActiveVehiclePreset();
        Ui.YardWalk.EnterWorkshop();
        Frames(2);
    }

    /// <summary>
    /// Looked up from the menu at each use rather than kept, so that it also finds the screen after
    /// a new start.
    /// </summary>
    PartsScreen Parts =>
        (PartsScreen)Vostrane.Game.Screen.Of(Ui.Menus[(int)UIManager.MenusEnum.CarVisualModMenu])!;

    WheelsScreen Wheels =>
        (WheelsScreen)Vostrane.Game.Screen.Of(Ui.Menus[(int)UIManager.MenusEnum.WheelModMenu])!;

    /// <summary>
    /// Funds the account and waits until the wallet shows it. The wait looks at gold alone, so the
    /// amount of gold must be above zero even if rare parts are what is wanted.
    /// </summary>
    static void Earn(int gold, int parts)
    {
        Until(static () => BackendLogin.Instance.LoggedIn);
        int before = Wallet.Gold;
        GameFixture.Fund(gold, parts);
        Until(() =>
        {
            // The balance is asked for again on each turn of the wait, as the wallet learns of the
            // new gold from the account.
            BackendLogin.Instance.Shop.GetCurrencies();
            return Wallet.Gold > before;
        });
    }

    /// <summary>Nothing is paid before the window with the price has its answer.</summary>
    void Agree()
    {
        int before = Wallet.score;
        // Two frames are time enough for a payment without a question to show in the points.
        Frames(2);
        Assert.Equal(before, Wallet.score);
        Ui.ScreenOf<PriceScreen>(UIManager.ModalsEnum.CurrencyModal).BuyButton.Click();
    }

    /// <summary>
    /// Type 0 is the engine. The level is the one to be reached, so 1 asks for the price of the
    /// first purchase.
    /// </summary>
    static int Price(int model, int type, int level) =>
        VehiclePriceSerializer.Instance.GetUpgradePrice(model, type, level);

    /// <summary>First he lacks the points for a level, and gold would do. Then he is on the button for gold by mistake.</summary>
    [Fact]
    public void WhoPressesOnInTheUpgradesWindowKeepsHisGold()
    {
        Preferences.SetBool("taughtAboutCurrencies", true);
        Earn(30, 0);
        int gold = Wallet.Gold;
        // A reward from a goal would spoil the sum of 5 points that is expected below.
        DailyGoals.Current.savedGoals.goals.Clear();
        // Enough for the first level with 5 points left over, which is too little for the second.
        NativeManager.playerData.score = Price(11, 0, 1) + 5;
        Until(() => Ui.YardWalk.IsInGarage && !Ui.darkening);
        // Down and up again leaves the focus on the engine, the first of the upgrades.
        Hands.Press(PadButton.Down, PadButton.Up);
        // The engine, then its first level.
        for (int i = 0; i < 2; i++)
        {
            Hands.Press(PadButton.South);
            Frames(100);
        }
        Assert.Equal((1, 5), (build.engineUpgradeLevel, Wallet.score));
        // The window's buttons stand in the order of the currencies: points, gold, rare parts.
        Button points = Ui.ScreenOf<UpgradeConfirmModal>(
            UIManager.ModalsEnum.UpgradeConfirmModal
        ).BuyButtons[0];
        // The focus stays on points although they no longer suffice. The next press on it
        // therefore brings up the question whether to pay in gold.
        Assert.Same(points, Interface.Focused);
        Hands.Press(PadButton.South);
        Frames(30);
        Assert.True(Hands.Reads(Labels.T("PayLevelInGoldQ", 2)));
        // The question opens with its refusal in focus, so pressing on declines the offer.
        Hands.Press(PadButton.South);
        Frames(30);
        // Gold is kept at the account, so a charge might not show in the wallet before the account
        // has been heard.
        HearAccount();
        Assert.Equal((1, gold), (build.engineUpgradeLevel, Wallet.Gold));
        Assert.True(Hands.Reads(Labels.T("NothingBought")));
        Assert.Same(points, Interface.Focused);
        // Points would now suffice for the level, but Up moves to the button for gold. The first
        // press asks, the second declines, and the focus ends on points again.
        NativeManager.playerData.score = 20_000;
        Hands.Press(PadButton.Up);
        for (int i = 0; i < 2; i++)
        {
            Hands.Press(PadButton.South);
            Frames(30);
        }
        HearAccount();
        Assert.Equal((1, gold), (build.engineUpgradeLevel, Wallet.Gold));
        Assert.Same(points, Interface.Focused);
    }

    [Fact]
    public void WhatAGoalPaysForAnUpgradeIsInTheBalanceAtOnce()
    {
        DailyGoals.Current.savedGoals.goals.Clear();
        DailyGoals.Current.savedGoals.goals.Add(
            new GameGoal
            {
                goalType = GoalInfo.GoalTypes.UpgradeTruck,
                amountToComplete = 1,
                reward = 970,
            }
        );
        // The purchase leaves 5 points and the goal adds its 970, which makes the 975 expected in
        // the wallet and on the screen.
        NativeManager.playerData.score = Price(11, 0, 1) + 5;
        Ui.Workshop.AttemptBuyUpgrade(0);
        Ui.Workshop.StartUpgradePurchase(Currency.Points);
        Until(() => build.engineUpgradeLevel == 1);
        Assert.Equal(975, Wallet.score);
        Assert.Contains(
            Ui.canvasParent.GetAllInChildren<Text>(false),
            static text => text.Content.Trim() == "975"
        );
    }

    [Fact]
    public void AnEngineLevelCostsPointsAndIsFelt()
    {
        CarUpgrader upgrader = PlayerVehicle.Upgrader!;
        // Read before the purchase, as the new level is measured against it.
        float power = upgrader.Get<Drivetrain>()!.Engine.maxPower;
        int price = Price(11, 0, 1);
        // A goal of the day that asks for upgrades would pay for them.
        DailyGoals.Current.savedGoals.goals.Clear();
        // One point too few: the purchase has to be refused with level and balance untouched.
        NativeManager.playerData.score = price - 1;
        Ui.Workshop.AttemptBuyUpgrade(0);
        Ui.Workshop.StartUpgradePurchase(Currency.Points);
        Assert.Equal((0, price - 1), (build.engineUpgradeLevel, Wallet.score));
        // The refusal's window is taken away so that it doesn't lie over the upgrade window, which
        // is used next.
        Ui.HideModalEnum(UIManager.ModalsEnum.NotEnoughMoneyModal);

        // Both levels can be paid from the start, so a second click that is ignored isn't ignored
        // for want of points.
        NativeManager.playerData.score = price + Price(11, 0, 2) + 5;
        // The button's price is enough of a question, but the second half of a double click buys nothing.
        Button buy = Ui.ScreenOf<UpgradeConfirmModal>(
            UIManager.ModalsEnum.UpgradeConfirmModal
        ).BuyButtons[0];
        buy.Click();
        // Twenty frames later still counts as the same double click. After 60 more the button
        // sells again.
        Frames(20);
        buy.Click();
        Frames(60);
        Assert.False(Ui.IsModalShown(UIManager.ModalsEnum.CurrencyModal));
        Assert.Equal((1, Price(11, 0, 2) + 5), (build.engineUpgradeLevel, Wallet.score));
        // A level has to add at least half a percent of power, and at most half as much again.
        Assert.InRange(upgrader.Get<Drivetrain>()!.Engine.maxPower, 1.005f * power, 1.5f * power);

        // Half of the vehicle's overall level comes from the engine: its second level makes a whole one.
        Assert.False(Ui.IsModalShown(UIManager.ModalsEnum.SmallInfoText));
        // The next level is sold in the same way, though it takes nearly all points.
        buy.Click();
        // A single frame has to be enough, both for the payment and for the message about the new
        // overall level.
        Frames(1);
        Assert.Equal((2, 5), (build.engineUpgradeLevel, Wallet.score));
        Assert.Contains(
            Ui.Modals[(int)UIManager.ModalsEnum.SmallInfoText]!.GetAllInChildren<Text>(),
            static text => text.Content.Contains(Labels.T("Level", 1))
        );
    }

    [Fact]
    public void AGiftThatComesInTheWorkshopIsInItsListAtOnce()
    {
        Until(static () => BackendLogin.Instance.LoggedIn);
        // Nothing may be free yet, or finding the word later would prove nothing.
        Assert.False(Hands.Reads(Labels.T("Free")));
        for (int i = 0; i < 5; i++)
            NativeManager.playerData3.Progress.CountWin();
        // The day is set before the season asks for the time, so the gift doesn't hang on the day
        // on which the test runs.
        ServiceClock.ForcedDate = new DateTime(2027, 7, 4);
        BackendLogin.Instance.Season.StartCloudGetTime();
        Until(static () => Banner.Instance.freeUpgradeMode);
        // The page stays open all the while, so the list has to take up the gift by itself.
        Frames(2);
        Assert.True(Hands.Reads(Labels.T("Free")));

        // There is one present for four upgrades, so it isn't spent without a question.
        Ui.Workshop.AttemptBuyUpgrade(0);
        Ui.Workshop.StartUpgradePurchase(Currency.Points);
        Frames(10);
        Assert.Equal(0, build.engineUpgradeLevel);
        Agree();
        Frames(10);
        // The gift is used up with the one level, and the free mode ends.
        Assert.Equal((1, false), (build.engineUpgradeLevel, Banner.Instance.freeUpgradeMode));
    }

    [Fact]
    public void TheWayBackFromAPageLeadsToItsButton()
    {
        Until(() => Ui.YardWalk.IsInGarage && !Ui.darkening);
        string wheels = Labels.T("Wheels");
        // Goes down until the button for wheels has the focus. Twelve presses are the limit, so a
        // missing button leads to a failed check instead of an endless loop.
        for (int i = 0; i < 12 && Interface.Focused.Living()?.Label != wheels; i++)
            Hands.Press(Key.Down);
        Hands.Press(Key.Enter);
        Frames(30);
        Assert.Equal(UIManager.MenusEnum.WheelModMenu, (UIManager.MenusEnum)Ui.currentMenu);
        // The focus is moved within the page first, so that the way back has to find the button
        // again.
        Hands.Press(Key.Down, Key.Escape);
        Frames(30);
        Assert.Equal(wheels, Interface.Focused.Living()?.Label);
        // The garage wasn't visited yet. There the next key acts on the trucks, and later on the way that was taken last.
        LeaveWorkshop();
        Assert.IsType<Strip>(Interface.Focused);
        // Down and up within the garage, then Enter, must lead into the workshop again; the wait
        // that follows relies on it.
        Hands.Press(Key.Down, Key.Up, Key.Enter);
        Until(() => Ui.YardWalk.IsInGarage && !Ui.darkening);
        LeaveWorkshop();
        Assert.Equal(Labels.T("ToWorkshop"), Interface.Focused.Living()?.Label);

        void LeaveWorkshop()
        {
            Hands.Press(Key.Escape);
            // IsInGarage is true while the workshop is shown, so leaving means waiting until it is
            // false.
            Until(() => !Ui.YardWalk.IsInGarage && !Ui.darkening);
            Frames(5);
        }
    }

    [Fact]
    public void TheWayBackFromTheCategoriesLeadsToThePriceOfThePartThatIsTriedOn()
    {
        Until(() => Ui.YardWalk.IsInGarage && !Ui.darkening);
        Ui.Workshop.ShowPartsMenu();
        Frames(10);
        Parts.SelectNextPart(true);
        Frames(2);
        // The button is found by its whole label, with the price worked out from the part that is
        // being tried on. A change of prices therefore doesn't disturb the test.
        Selectable buy = Hands.Find(
            Labels.T(
                "BuyAt",
                Amounts.Amount(
                    PartOffer
                        .For(
                            PlayerVehicle.Current!,
                            Parts.CurrentAttachmentManager!.tempType,
                            Parts.CurrentAttachmentManager.tempAttachmentIndex
                        )
                        .Points,
                    Currency.Points
                )
            )
        )!;
        // The first category is the chosen one, which can't be pressed.
        Ui.Menus[(int)UIManager.MenusEnum.CarVisualModMenu]!
            .GetAllInChildren<ScrollSnapButton>()[1]
            .Get<Button>()!
            .Focus();
        Hands.Press(Key.Left);
        // From the categories, Left has to reach the purchase of the part on trial, whichever
        // category has the focus.
        Assert.Same(buy, Interface.Focused);
    }

    [Fact]
    public void TheWayBackFromAPurchaseLeadsToThePartThatGotBetter()
    {
        // Points for more than one level may be there, so that a press too many would be noticed.
        NativeManager.playerData.score = 10_000;
        Until(() => Ui.YardWalk.IsInGarage && !Ui.darkening);
        // The page opens on the first upgrade.
        Hands.Press(Key.Down, Key.Down);
        Selectable upgrade = Interface.Focused!;
        // The buttons' objects bear the translated name of their upgrade, which tells that two
        // steps down end at the wheels.
        Assert.Equal(Labels.T(UpgradeButton.Names[UpgradeOffer.Wheels]), upgrade.Object.Name);
        // The window, then its price.
        Hands.Press(Key.Enter);
        Frames(20);
        Hands.Press(Key.Enter);
        Until(() => build.wheelUpgradeLevel == 1);
        // One press more buys nothing.
        Frames(10);
        Hands.Press(Key.Enter);
        Frames(10);
        Assert.Equal(1, build.wheelUpgradeLevel);
        Hands.Press(Key.Escape);
        Frames(30);
        Assert.Equal(1, build.wheelUpgradeLevel);
        // The very same control is expected, so the list must not be built anew while the window
        // is open.
        Assert.Same(upgrade, Interface.Focused);
    }

    [Fact]
    public void AWayOfShiftingChosenInTheWorkshopIsDriven()
    {
        Until(() => Ui.YardWalk.IsInGarage && !Ui.darkening);
        Ui.ShowMenuEnum(UIManager.MenusEnum.VehicleSetupMenu);
        Frames(2);
        Hands.Click(Hands.Find(Labels.T("ShiftingType0"))!);
        // A click moves on to the next way of shifting, and the control's label changes with it.
        Assert.NotNull(Hands.Find(Labels.T("ShiftingType1")));
        // LoadLevel takes a number one below the scene's build index, which is what the wait
        // compares.
        Ui.Travel.LoadLevel(LevelList.ProvingGround - 1);
        // The scene alone isn't enough: the vehicle and the controls on the screen finish later,
        // and the driver is read right afterwards.
        Until(() =>
            Scenes.Active.BuildIndex == LevelList.ProvingGround
            && PlayerVehicle.IsReady
            && Ui is { controlUIManager.lateDone: true }
        );
        // Read from the gearbox in the newly loaded scene, so the choice must have survived the
        // change of scenes.
        Assert.Equal(
            GarageManager.ShiftingType.RealisticAuto,
            PlayerVehicle.Driver!.drivetrain!.Gearbox.shiftingType
        );
    }

    /// <summary>Levels of engine, suspension and wheels, winch; what a mission asks for; what is shown to be lacking.</summary>
    [Theory]
    [InlineData(0, 0, 0, false, 3, "LVL0/LVL3 LVL0/LVL2 LVL0/LVL3")]
    [InlineData(2, 4, 0, false, 3, "LVL2/LVL3")]
    [InlineData(3, 0, 0, false, 3, "")]
    [InlineData(0, 2, 1, true, 2, "LVL1/LVL2")]
    [InlineData(0, 0, 1, true, 1, "")]
    public void AMissionThatAsksForMoreThanTheVehicleCanDoWarns(
        int engine,
        int running,
        int winch,
        bool crawl,
        int needed,
        string lacking
    )
    {
        Until(() => Ui.YardWalk.IsInGarage && !Ui.darkening);
        (build.engineUpgradeLevel, build.auxValues[AuxIndex.WinchLevel]) = (engine, winch);
        // One number stands for both suspension and wheels, as the rows don't tell them apart.
        build.suspensionUpgradeLevel = build.wheelUpgradeLevel = running;
        bool isLoaded = false;
        // The callback starts the mission. If nothing is lacking it has to run at once, otherwise
        // not before the player presses on.
        Ui.Workshop.PrepareTooDifficultModal(
            crawl ? MissionKind.Crawl : MissionKind.Race,
            needed,
            () => isLoaded = true
        );
        // Without a warning the window may not exist at all, which counts as no text shown.
        GameObject? warning = Ui.Modals[(int)UIManager.ModalsEnum.TooDifficultModal];
        IEnumerable<string> shown =
            warning.Living()?.GetAllInChildren<Text>(false).Select(static text => text.Content)
            ?? [];
        // Texts that begin with LVL are joined in the order in which they stand. In a race that
        // needs 3, an engine at 2 gives LVL2/LVL3 although suspension and wheels are at 4, while
        // an engine at 3 gives nothing although they are at 0. A crawl doesn't complain about an
        // engine at 0.
        Assert.Equal(lacking, string.Join(' ', shown.Where(static s => s.StartsWith("LVL"))));
        Assert.Equal(lacking == "", isLoaded);
        // Who presses on drives, and has spent nothing.
        int points = NativeManager.playerData.score = 50_000;
        // With 50,000 points a purchase made by mistake would succeed, and so show up in the
        // balance.
        Frames(20);
        Hands.Press(Key.Enter);
        Assert.Equal((true, points), (isLoaded, Wallet.score));
    }

    [Fact]
    public void AWarningNamesGoldForALevelThatIsNotSoldForPointsAndGivesWayToItsWindow()
    {
        (build.engineUpgradeLevel, build.suspensionUpgradeLevel) = (3, 5);
        Ui.Workshop.PrepareTooDifficultModal(MissionKind.Race, 5, static () => { });
        TooDifficultScreen warning = Ui.ScreenOf<TooDifficultScreen>(
            UIManager.ModalsEnum.TooDifficultModal
        );
        // The engine's step from 3 to 4 isn't sold for points, so the button has to bear the price
        // in gold.
        Assert.Equal(
            Amounts.Amount(UpgradeOffer.For(build, 0).Gold, Currency.Gold),
            warning.Upgrade.Label
        );
        // He can pay nothing at all, and still the click has to lead to the upgrade window, with
        // the warning gone from under it.
        Wallet.refG(0);
        NativeManager.playerData.score = 0;
        Frames(20);
        Hands.Click(warning.Upgrade);
        Frames(5);
        Assert.False(Ui.Modals[(int)UIManager.ModalsEnum.TooDifficultModal]!.Active);
        Assert.True(Ui.Modals[(int)UIManager.ModalsEnum.UpgradeConfirmModal]!.Active);
    }

    [Fact]
    public void TheBestLevelsCostGoldOrRarePartsAndAllRemainingOnesGold()
    {
        // From level 3 on the engine is sold for gold or rare parts, and the button for points is
        // hidden.
        build.engineUpgradeLevel = 3;
        Wallet.refP(1);
        // Nobody hears of rare parts before somebody has asked him for some.
        Ui.Workshop.AttemptBuyUpgrade(0);
        Assert.False(Window().BuyButtons[(int)Currency.RareParts].Object.Active);
        // The window decides on its buttons when it is opened, so it is opened once more after the
        // change.
        Preferences.SetBool("toldOfRareParts", true);
        Ui.Workshop.AttemptBuyUpgrade(0);
        UpgradeConfirmModal window = Window();
        Assert.Equal([false, true, true], window.BuyButtons.Select(static b => b.Object.Active));
        // What the player can't pay doesn't stand out, also when the account tells his balance only now.
        int parts = Wallet.RareParts;
        Wallet.refG(1000);
        Wallet.refP(1000);
        Ui.RefreshScreens();
        // With 1000 of each, rare parts may stand out. With a single one they step back to a
        // normal button, and gold remains the main one.
        Assert.Equal(ButtonKind.Main, window.BuyButtons[2].Kind);
        Wallet.refP(1);
        Ui.RefreshScreens();
        Assert.Equal(
            [ButtonKind.Main, ButtonKind.Normal],
            window.BuyButtons[1..].Select(static b => b.Kind)
        );
        // Rare parts go back to what they were and gold to nothing, so the purchase that follows
        // must be refused.
        Wallet.refP(parts);
        Wallet.refG(0);
        Ui.Workshop.StartUpgradePurchase(Currency.Gold);
        Frames(10);
        Assert.Equal(3, build.engineUpgradeLevel);
        Ui.HideModalEnum(UIManager.ModalsEnum.NotEnoughGoldModal);

        // The balances set so far were known to the wallet alone. A real payment in gold needs an
        // account that holds it.
        Earn(480, 200);
        int gold = Wallet.Gold;
        int price = UpgradeOffer.For(build, 0).Gold;
        Ui.Workshop.AttemptBuyUpgrade(0);
        Ui.Workshop.StartUpgradePurchase(Currency.Gold);
        Frames(20);
        // Gold isn't charged at the click that bought the last level for points, nor by the same key again, although this level is
        // sold for nothing else.
        Hands.Press(Key.Enter);
        Frames(20);
        Assert.Equal(3, build.engineUpgradeLevel);
        Ui.Workshop.StartUpgradePurchase(Currency.Gold);
        Frames(20);
        // The question opens on its refusal, so Right has to be pressed before Enter pays.
        Hands.Press(Key.Right, Key.Enter);
        Until(() => build.engineUpgradeLevel == 4);
        // The level and the charge are waited for one after the other, as the balance may follow
        // later than the level.
        Until(() => Wallet.Gold == gold - price);

        Ui.Workshop.AttemptBuyUpgrade(1);
        Frames(20);
        // Buys all levels that remain of the suspension, which is type 1, in one go up to the
        // highest, 5.
        window.BuyMax();
        Frames(20);
        // The question lies above the window.
        Hands.Click(Ui.ScreenOf<PriceScreen>(UIManager.ModalsEnum.CurrencyModal).BuyButton);
        Until(() => build.suspensionUpgradeLevel == 5);
        Assert.True(UpgradeOffer.For(build, 1).IsHighest);

        UpgradeConfirmModal Window() =>
            Ui.ScreenOf<UpgradeConfirmModal>(UIManager.ModalsEnum.UpgradeConfirmModal);
    }

    [Fact]
    public void APartIsTriedOnForNothingAndStaysOnceItIsPaidFor()
    {
        Ui.Workshop.ShowPartsMenu();
        AttachmentManager parts = Parts.CurrentAttachmentManager!;
        NativeManager.playerData.score = 0;
        Parts.SelectNextPart(true);
        Assert.Equal(1, parts.tempAttachmentIndex);
        // A part on trial really hangs on the vehicle, although there isn't a single point to pay
        // for it.
        Assert.NotNull(parts.GetSpawnedAttachment(Front, 1));
        Parts.AttemptBuyPart(Currency.Points);
        Ui.HideModalEnum(UIManager.ModalsEnum.NotEnoughMoneyModal);
        // Ending the preview takes off what wasn't paid for.
        Parts.EndPartPreview();
        Frames(30);
        Assert.Null(parts.GetSpawnedAttachment(Front, 1));
        Assert.False(build.Wears(Front, 1));

        Ui.Workshop.ShowPartsMenu();
        Parts.SelectAttachmentByIndex(1);
        // Exactly the price, so that a second charge for the same part couldn't go unnoticed: the
        // balance has to be 0 now and after the refitting.
        NativeManager.playerData.score = PartOffer.For(parts.vehicleInfo!, Front, 1).Points;
        Parts.AttemptBuyPart(Currency.Points);
        Agree();
        Assert.Equal(0, Wallet.score);
        // A part that is owned can be taken off and put on again for nothing, and the end of the
        // preview leaves it in place.
        Parts.UninstallPart();
        Parts.InstallPart();
        Parts.EndPartPreview();
        Frames(30);
        Assert.Equal(0, Wallet.score);
        Assert.NotNull(parts.GetSpawnedAttachment(Front, 1));
        Assert.True(build.Wears(Front, 1));
    }

    [Fact]
    public void APartThatArrivesLateStaysWhenTheNextIsFitted()
    {
        const int Top = (int)AttachmentCategories.Top;
        const int Roof = 14;
        Earn(500, 0);
        Ui.Workshop.ShowPartsMenu();
        Parts.SelectAttachmentByIndex(1);
        Parts.AttemptBuyPart(Currency.Gold);
        Agree();
        // The connection breaks after the player has agreed, so the order stays open on his side.
        BackendLogin.Instance.Client.IsReachable = false;
        Frames(10);
        // In truth the account was charged; only its answer got lost.
        BackendLogin.Instance.Client.IsReachable = true;
        // Single also makes sure that exactly one order is open. The empty callback drops the
        // answer, so the game doesn't learn that it was paid.
        BackendLogin.Instance.Shop.Pay(NativeManager.Instance.openOrders.Single(), static _ => { });
        Frames(10);
        StartAgain(2);
        // Fetched anew, because the field still holds the preset from before the new start.
        VehiclePreset truck = GarageManager.Instance.GetActiveVehiclePreset();
        Ui.YardWalk.EnterWorkshop();
        Ui.Workshop.ShowPartsMenu();
        Frames(2);
        Assert.False(truck.Owns(Front, 1));
        // The open order is taken up again after the start, and the part arrives without being
        // bought twice.
        Until(() => truck.Owns(Front, 1));

        AttachmentManager parts = Parts.CurrentAttachmentManager!;
        parts.PreviewAttachment(Top, Roof, false);
        NativeManager.playerData.score = PartOffer.For(parts.vehicleInfo!, Top, Roof).Points;
        Parts.AttemptBuyPart(Currency.Points);
        Agree();
        // Fitting the roof part must not lose the front part that has just arrived. The new start
        // after it shows that both the purchase and the late delivery were stored.
        Assert.Equal((true, true), (truck.Wears(Top, Roof), truck.Owns(Front, 1)));
        StartAgain(0);
        Assert.True(GarageManager.Instance.GetActiveVehiclePreset().Owns(Front, 1));
    }

    /// <summary>By mouse, as a stranger in the workshop would.</summary>
    [Fact]
    public void NothingIsSoldThatCannotBeWorn()
    {
        const int Windows = (int)AttachmentCategories.WindowTint;
        Ui.Workshop.ShowPartsMenu();
        Frames(30);
        NativeManager.playerData.score = 100_000;
        // Labels are given here in plain English, not by their keys, so these steps depend on the
        // language and on the names of the parts.
        Press("Cab");
        Choose("Expedition cab");
        Assert.True(Hands.Reads("This takes off: Roof lamps"));
        Buy();
        // Kept for comparison, as the second purchase has to lower the balance further.
        int left = Wallet.score;
        Assert.True(left < 100_000);

        Press("Windows");
        Assert.True(Hands.Reads("Not with: Expedition cab"));
        Choose("Dark windows");
        // A part that can't be worn with the cab may be looked at, but no button offers it for
        // sale.
        Assert.Null(Offered("Buy for"));
        Press("Cab");
        Press("Take off");
        // The page is opened again and Buy follows without another choice, so the dark windows
        // must still be the ones on offer.
        Press("Windows");
        Buy();
        Assert.True(Wallet.score < left);
        Assert.True(build.Wears(Windows, 0));
        Assert.NotNull(Parts.CurrentAttachmentManager!.GetSpawnedAttachment(Windows, 0));

        // Compares just the beginning of the label, as the price follows after it. Null means that
        // nothing of the kind is offered.
        static Selectable? Offered(string label) =>
            UIManager
                .Instance!.canvasParent.GetAllInChildren<Selectable>()
                .Find(control => control.Label.StartsWith(label));

        static void Press(string label)
        {
            Hands.Click(Offered(label)!);
            Frames(30);
        }

        static void Choose(string part)
        {
            // The name is a text without a function of its own; the click goes to the button
            // around it.
            Text name = UIManager
                .Instance!.canvasParent.GetAllInChildren<Text>()
                .Find(text => text.Content == part)!;
            Hands.Click(name.GetInParents<Button>(true)!);
            Frames(30);
        }

        void Buy()
        {
            Press("Buy for");
            Agree();
            Frames(30);
        }
    }

    [Fact]
    public void TheStarLeadsThroughThePartsOfThePackages()
    {
        Ui.Workshop.ShowPartsMenu();
        List<int> shown = [];
        for (int press = 0; press < 3; press++)
        {
            Parts.SelectNextSpecIndex();
            shown.Add(Parts.CurrentAttachmentManager!.tempAttachmentIndex);
        }
        // Two parts of this category belong to packages, 1 and 4. The third press starts over with
        // the first.
        Assert.Equal([1, 4, 1], shown);
        Parts.EndPartPreview();
    }

    [Fact]
    public void WheelsAreTriedOnForNothingAndStayOnceTheyArePaidFor()
    {
        Ui.Workshop.ShowTireMenu();
        WheelManager wheels = Wheels.CurrentWheelManager!;
        Settle();
        WheelParts stock = wheels.Front.Selected;
        // Any rim but the stock one will do: 3, or 4 if the vehicle already stands on 3.
        int rim = stock.Rim == 3 ? 4 : 3;
        Assert.True(Wheels.PreviewRim(rim, 0));
        // The next one has to wait until the wheels stand.
        Assert.False(Wheels.PreviewRim(rim + 1, 0));
        Settle();
        Assert.Equal(rim, wheels.Front.Selected.Rim);
        Assert.InRange(Wheels.Offer.Points, 1, 100_000);
        Wheels.BackFromWheelMenuButton();
        // Leaving with unpaid wheels brings up a question, and Yes gives them up: stock wheels
        // stand on the vehicle, and the preset never changed.
        Ui.ScreenOf<SmallYesNoModal>(UIManager.ModalsEnum.SmallYesNoModal).YesButton.Click();
        Settle();
        Assert.Equal(stock, wheels.Front.Selected);
        Assert.Equal(stock.Rim, build.installedRim.Key);

        Ui.Workshop.ShowTireMenu();
        Settle();
        Button card = Ui.Menus[(int)UIManager.MenusEnum.WheelModMenu]!
            .GetAllInChildren<RimEntry>(true)
            .Find(entry => entry.myIndex == rim)!
            .myButton;
        // Unless the player wants it otherwise, he buys all wheels at once.
        card.Click();
        Settle();
        // Exactly the price of both axles, so the balance ends at 0. An offer of 0 then says that
        // the wheels on show are owned.
        NativeManager.playerData.score = Wheels.Offer.Points;
        // The chosen rim's card leads to the purchase too.
        card.Click();
        Agree();
        Settle();
        Assert.Equal((0, 0), (Wallet.score, Wheels.Offer.Points));
        Assert.Equal((rim, rim), (build.installedRim.Key, build.installedRearRim.Key));
        Assert.False(Wheels.InstallWheelsButton.Object.Active);
        Wheels.BackFromWheelMenuButton();
        Settle();
        Assert.Equal(rim, wheels.Front.Selected.Rim);

        // Wheels that the player owns are fitted by a key, wherever the focus is.
        Ui.Workshop.ShowTireMenu();
        Settle();
        // From here the choice counts for the front axle alone, so the rear one keeps the rim that
        // was bought.
        Wheels.SetRearSelected(false);
        Wheels.PreviewRim(stock.Rim, stock.Variant);
        Settle();
        Hands.Press(PadButton.North);
        Settle();
        Assert.Equal((stock.Rim, rim), (build.installedRim.Key, build.installedRearRim.Key));

        void Settle()
        {
            // The first frames let a change begin; without them the wait could end before any
            // wheel is being built. The last ones let the new wheels come to rest.
            Frames(30);
            Until(() => wheels is { Front.Instantiating: false, Rear.Instantiating: false });
            Frames(10);
        }
    }

    [Fact]
    public void TwinWheelsArePaidForOnceMore()
    {
        Ui.Workshop.ShowTireMenu();
        Frames(60);
        Assert.Equal(0, Wheels.Offer.Points);
        // Forgets any twin rims owned for the rear axle, so that they have to be paid for.
        build.ownedDuallyRearRimsVar.Clear();
        build.auxValues[AuxIndex.RearDuallyUnlocked] = 1;
        Wheels.SetRearSelected(true);
        Wheels.wheelSetupMenuManager.SetValueById(WheelSetupSliders.Dually, 1);
        int twins = Wheels.Offer.Points;
        Assert.True(twins > 0);
        // Twins on show make the setup invalid until they are paid for, and valid right after it.
        Assert.False(Wheels.IsRearWheelSetupValid());
        NativeManager.playerData.score = twins;
        Wheels.AttemptBuyWheels(Currency.Points);
        Agree();
        // The offer is worked out again, which has to find nothing left to pay.
        Wheels.CalcRimAndTirePrice(false);
        Assert.Equal(0, Wheels.Offer.Points);
        Assert.True(Wheels.IsRearWheelSetupValid());
        // On the other axle they are others.
        build.auxValues[AuxIndex.FrontDuallyUnlocked] = 1;
        build.ownedDuallyRimsVar.Clear();
        // Gives both axles the same setup. Twins bought for the rear don't count at the front, so
        // there is a price again.
        Wheels.SyncSetupFrontRear();
        Assert.True(Wheels.Offer.Points > 0);
    }

    [Fact]
    public void WhoGoesToEarnWhatIsMissingLeavesWhatHeOnlyTriedOn()
    {
        NativeManager.playerData.score = 0;
        Until(() => Ui.YardWalk.IsInGarage && !Ui.darkening);
        Ui.Workshop.ShowPartsMenu();
        AttachmentManager parts = Parts.CurrentAttachmentManager!;
        Parts.SelectAttachmentByIndex(1);
        Frames(30);
        Assert.NotNull(parts.GetSpawnedAttachment(Front, 1));
        // There are no points, so what opens is the window about missing money, which has the way
        // to the missions.
        Parts.AttemptBuyPart(Currency.Points);
        GoToMissions();
        Assert.Null(parts.GetSpawnedAttachment(Front, 1));

        // He goes on where he was.
        Hands.Press(Key.Escape);
        // Back means the workshop's main page, not the garage outside.
        Assert.Equal((int)UIManager.MenusEnum.CarModMenu, Ui.currentMenu);
        Assert.True(Ui.YardWalk.IsInGarage);
        Ui.Workshop.ShowTireMenu();
        Frames(60);
        WheelParts stock = Wheels.CurrentWheelManager!.Front.Selected;
        Assert.True(Wheels.PreviewRim(stock.Rim == 3 ? 4 : 3, 0));
        Frames(60);
        Wheels.AttemptBuyWheels(Currency.Points);
        GoToMissions();
        // The unpaid rim has to be gone after the way to the missions, just like the part before.
        Assert.Equal(stock, Wheels.CurrentWheelManager!.Front.Selected);

        Ui.YardWalk.EnterWorkshop();
        Until(() => Ui.YardWalk.IsInGarage && !Ui.darkening);
        Ui.Workshop.AttemptBuyUpgrade(0);
        Ui.Workshop.StartUpgradePurchase(Currency.Points);
        GoToMissions();

        void GoToMissions()
        {
            Frames(20);
            Hands.Click(Hands.Find(Labels.T("Missions"))!);
            Frames(60);
            // Called after a part, after wheels and after an upgrade, as each of them leaves
            // another window or preview behind.
            Assert.Equal((int)UIManager.MenusEnum.MainMenuMissionSelect, Ui.currentMenu);
            // Nothing that sells stays over the missions.
            Assert.False(Ui.IsModalShown(UIManager.ModalsEnum.UpgradeConfirmModal));
            Assert.False(Ui.IsModalShown(UIManager.ModalsEnum.NotEnoughMoneyModal));
        }
    }

    [Fact]
    public void TheEnginesFullPowerIsAtTheRightEndOfItsSlider()
    {
        // The level is written straight into the preset, so it takes a Refresh before the engine
        // has the power that counts as full.
        build.engineUpgradeLevel = 3;
        PlayerVehicle.Upgrader!.Refresh();
        Until(() => Ui.YardWalk.IsInGarage && !Ui.darkening);
        Ui.ShowMenuEnum(UIManager.MenusEnum.VehicleSetupMenu);
        Frames(10);
        CarEngine engine = PlayerVehicle.Upgrader.Get<Drivetrain>()!.Engine;
        float full = engine.maxPower;
        // Five steps to the left have to cost some power, but never more than half of it.
        Assert.InRange(PowerAfter(Key.Left), 0.5f * full, 0.999f * full);
        // The same five steps to the right have to bring back all of it, within one unit.
        Assert.Equal(full, PowerAfter(Key.Right), 1f);

        float PowerAfter(Key key)
        {
            Ui.ShowMenuEnum(UIManager.MenusEnum.VehicleSetupMenu);
            Frames(10);
            Slider power = Ui.Menus[(int)UIManager.MenusEnum.VehicleSetupMenu]!
                .GetAllInChildren<Slider>()
                .Single(static slider => slider.Object.Parent!.Name == "Detune");
            // The slider is found by the name of the object around it and is given the focus, so
            // that the arrow keys move it.
            Interface.SetFocus(power);
            Hands.Press(key, key, key, key, key);
            // The new power is read after the changes have been kept, and from the same engine
            // object as at the start.
            Hands.Click(Hands.Find(Labels.T("KeepChanges"))!);
            Frames(10);
            return engine.maxPower;
        }
    }

    [Fact]
    public void LampsStayOnWhenTheWorkshopIsVisitedInALevel()
    {
        Until(() => Ui.YardWalk.IsInGarage && !Ui.darkening);
        Ui.Travel.LoadLevel(1);
        Until(() =>
            Scenes.Active.BuildIndex == LevelList.BuildIndexOf(1)
            && PlayerVehicle.IsReady
            && Ui is { controlUIManager.lateDone: true }
        );
        Frames(60);
        Hands.Press(Key.L);
        // The lamps are switched on by their key while driving, and this state has to last through
        // all that follows.
        Assert.True(Ui.Workshop.LampsAreOn);
        Hands.Press(Key.Escape);
        Press("ToWorkshop");
        Press("ToWorkshop");
        Assert.Equal((int)UIManager.MenusEnum.CarModMenu, Ui.currentMenu);
        Hands.Press(Key.Escape);
        Frames(30);
        // The workshop was entered from a level, so the way back ends in the pause menu and not in
        // the garage.
        Assert.Equal((int)UIManager.MenusEnum.PauseMenu, Ui.currentMenu);
        Assert.True(Ui.Workshop.LampsAreOn);

        static void Press(string id)
        {
            Frames(40);
            // Two pages in a row have a control with this label, hence the two calls. On each the
            // last match within reach is taken.
            Hands.Click(Interface.Reachable().FindLast(control => control.Label == Labels.T(id))!);
            Frames(40);
        }
    }
}
