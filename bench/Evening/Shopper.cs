using static Vostrane.Game.UIManager;

namespace Vostrane.Bench;

/// <summary>
/// Spends what was earned through the dealership's and the workshop's own screens: on a better truck as soon as there is
/// enough for one, and a part of the rest on upgrades and parts.
/// </summary>
sealed class Shopper(Ledger ledger)
{
    /// <summary>How much dearer than the player's best truck the next one has to be.</summary>
    const float Better = 1.25f;

    /// <summary>The share of the points that goes into upgrades and parts; the rest is saved for the next truck.</summary>
    const float ForUpgrades = 0.4f;

    /// <summary>The most that a part may cost, as a share of the points.</summary>
    const float ForPart = 0.12f;

    /// <summary>Trucks from which on the player sells the cheapest one.</summary>
    const int Enough = 4;

    int trucks;
    int profits;

    static UIManager Ui => UIManager.Instance!;

    static MoneyManager Wallet => MoneyManager.Instance!;

    static List<VehiclePreset> Owned => GarageManager.Instance.garageData.ownedVehicles!;

    static int WorthOf(VehiclePreset build) =>
        VehiclePriceSerializer.Instance.EvaluateTotalVehiclePrice(build, null);

    public VehiclePreset Best => Owned.MaxBy(WorthOf)!;

    /// <summary>Skips the lessons as who knows such games does, and buys a truck for the points that this gives.</summary>
    public void BuyFirstTruck()
    {
        Frames.Until(static () => Ui.Opening.firstMenuShown && BackendLogin.Instance.LoggedIn);
        Settle();
        ledger.Explain("at the start", 0, Wallet.Gold);
        ledger.Explain("first drive", MissionResults.LessonReward);
        Ui.Lesson.AskToSkipTutorial();
        Frames.Run(1);
        BuyTruck(0);
        Frames.Until(static () => !Session.Current.ftueActive && !Ui.darkening);
        trucks = 0;
    }

    /// <summary>Back to the yard, where the trucks stand when this returns.</summary>
    public void GoHome()
    {
        Ui.Travel.GoToMainMenu();
        Frames.Until(static () =>
            GameStateManager.isMenu
            && Ui is { Opening.firstMenuShown: true, Yard.initialized: true, darkening: false }
        );
        Settle();
    }

    /// <summary>Waits until the account has told what gold there is.</summary>
    static void Settle()
    {
        bool isTold = false;
        BackendLogin.Instance.Client.Ask(
            static player => player.Inventory(),
            inventory =>
            {
                BackendLogin.Instance.Shop.Take(inventory);
                isTold = true;
            },
            static _ => { }
        );
        Frames.Until(() => isTold);
    }

    public void Spend()
    {
        if (Owned.Count >= Enough)
            SellCheapest();
        BuyTruck((int)(Better * VehiclePriceSerializer.Instance.GetVehiclePrice(Best.modelId, 0)));
        GarageManager.Instance.SelectVehicleAtIndex(Owned.IndexOf(Best));
        Frames.Until(static () => !Ui.darkening && PlayerVehicle.Current is { spawning: false });
        Ui.YardWalk.EnterWorkshop();
        Frames.Run(1);
        Frames.Until(static () => !Ui.darkening);
        BuyUpgrades();
        BuyPart();
        Ui.ShowMenuEnum(MenusEnum.CarSelectionMenu);
        Frames.Run(1);
        Frames.Until(static () => !Ui.darkening);
    }

    /// <summary>Buys the dearest stock truck that is worth at least so many points and can be paid, in points or in gold.</summary>
    void BuyTruck(int atLeast)
    {
        Ui.Dealership.SetupVehicleShop(0);
        Frames.Until(static () => !Ui.darkening && Ui.currentMenu == (int)MenusEnum.VehicleShop);
        MenuGarageCarSpawner yard = Ui.Yard!;
        int[] wanted =
        [
            .. Enumerable
                .Range(0, yard.Stocks.Count)
                .Where(i => PriceOf(i) >= atLeast && CurrencyFor(PriceOf(i)) != null)
                .OrderByDescending(PriceOf),
        ];
        foreach (int place in wanted)
        {
            Ui.Dealership.SelectSpecificShopVehicle(place);
            Frames.Until(static () => !Ui.darkening);
            int price = PriceOf(place);
            if (CurrencyFor(price) is not { } paid || !Ui.Dealership.IsBuyable(paid))
                continue;
            int count = Owned.Count;
            int gold = paid == Currency.Gold ? Ui.Dealership.Offer!.Gold : 0;
            Trade(() =>
            {
                if (gold > 0)
                    Ui.Dealership.AttemptBuyCarGold();
                else
                    Ui.Dealership.AttemptBuyCar();
                Agree();
                Frames.Until(() => Owned.Count > count && !Ui.darkening && Ui.Yard!.initialized);
                Settle();
            });
            string asked = gold > 0 ? $"{gold} gold" : $"{price}";
            ledger.Note($"truck {Owned[0].vehicleName} for {asked}", gold);
            trucks++;
            // It is asked for a name.
            if (Ui.IsModalShown(ModalsEnum.SmallYesNoModalWithInputField))
                Ui.ScreenOf<SmallYesNoModal>(ModalsEnum.SmallYesNoModalWithInputField)
                    .YesButton.Click();
            return;
        }
        Ui.Dealership.ReturnFromVehicleShop(MenusEnum.CarSelectionMenu);
        Frames.Run(1);
        Frames.Until(static () => !Ui.darkening && Ui.Yard!.initialized);

        int PriceOf(int place) =>
            VehiclePriceSerializer.Instance.GetVehiclePrice(yard.Stocks[place].stockId, 0);

        static Currency? CurrencyFor(int price) =>
            price <= Wallet.score ? Currency.Points
            : MoneyManager.ConvertPtsToGoldForBuy(price, false) <= Wallet.Gold ? Currency.Gold
            : null;
    }

    void SellCheapest()
    {
        VehiclePreset build = Owned.MinBy(WorthOf)!;
        GarageManager.Instance.SelectVehicleAtIndex(Owned.IndexOf(build));
        Frames.Until(static () => !Ui.darkening && PlayerVehicle.Current is { spawning: false });
        Trade(() =>
        {
            Ui.Dealership.AttemptSellVehicle();
            int price = Resale.PriceOf(build, PlayerVehicle.Current);
            ledger.Explain("trucks sold", price);
            ledger.Note($"sold {build.vehicleName} for {price}", 0);
            Press(ModalsEnum.SellVehicle);
            Frames.Until(static () => !Ui.darkening && Ui.Yard!.initialized);
        });
        Ui.HideModalEnum(ModalsEnum.InfoModal);
    }

    /// <summary>Buys the cheapest next levels and parts, each in the way that its window offers.</summary>
    void BuyUpgrades()
    {
        int saved = (int)((1 - ForUpgrades) * Wallet.score);
        while (true)
        {
            VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
            (int Upgrade, UpgradeOffer Offer)[] open =
            [
                .. Enumerable
                    .Range(0, 4)
                    .Select(upgrade => (upgrade, UpgradeOffer.For(build, upgrade)))
                    .Where(entry =>
                        !entry.Item2.IsHighest
                        && (
                            entry.Item2.IsRare
                                ? entry.Item2.Gold <= Wallet.Gold
                                : entry.Item2.Points <= Wallet.score - saved
                        )
                    )
                    .OrderBy(static entry => entry.Item2.Points),
            ];
            if (open is [])
                return;
            (int next, UpgradeOffer offer) = open[0];
            Trade(() =>
            {
                Ui.Workshop.AttemptBuyUpgrade(next);
                Ui.ScreenOf<UpgradeConfirmModal>(ModalsEnum.UpgradeConfirmModal)
                    .BuyButtons[offer.IsRare ? 1 : 0]
                    .Click();
                // Only gold and large purchases are asked about.
                Frames.Until(() => IsBought() || Ui.IsModalShown(ModalsEnum.CurrencyModal));
                if (!IsBought())
                    Agree();
                Frames.Until(IsBought);
                // The window sells nothing for a moment after each purchase.
                Frames.Run(2);
                Settle();
                Ui.HideModalEnum(ModalsEnum.UpgradeConfirmModal);
            });
            bool IsBought() => build.UpgradeLevel(next) > offer.Level;

            string price = offer.IsRare ? $"{offer.Gold} gold" : $"{offer.Points}";
            ledger.Note(
                $"{UpgradeButton.Names[next]} {offer.Level + 1} for {price}",
                offer.IsRare ? offer.Gold : 0
            );
        }
    }

    /// <summary>Buys the dearest bolt-on part that the player can pay easily.</summary>
    void BuyPart()
    {
        Ui.ShowMenuEnum(MenusEnum.CarVisualModMenu);
        PartsScreen screen = Ui.ScreenOf<PartsScreen>(MenusEnum.CarVisualModMenu);
        Frames.Run(1);
        AttachmentManager parts = screen.CurrentAttachmentManager!;
        int most = (int)(ForPart * Wallet.score);
        (int Category, int Id, int Price)[] open =
        [
            .. from category in Enumerable.Range(0, AttachmentManager.Categories)
            where parts.HasPartsIn(category)
            from id in Enumerable.Range(0, parts.amountsOfAttachments[category])
            where
                parts.PartExists(category, id)
                && parts.CanBeFitted(category, id)
                && !parts.vehicleInfo!.vehiclePreset!.Owns(category, id)
            let price = PartOffer.For(parts.vehicleInfo!, category, id).Points
            where price > 0 && price <= most
            orderby price descending
            select (category, id, price),
        ];
        if (open is [])
            return;
        (int wanted, int part, int points) = open[0];
        PartCategoryManager bar = Ui.Menus[
            (int)MenusEnum.CarVisualModMenu
        ]!.GetInChildren<PartCategoryManager>(true)!;
        bar.Chosen!(bar.categoryIDs.IndexOf(wanted));
        screen.SelectAttachmentByIndex(part);
        Frames.Run(1);
        Trade(() =>
        {
            screen.AttemptBuyPart(Currency.Points);
            Agree();
            Frames.Until(() => parts.vehicleInfo!.vehiclePreset!.Owns(wanted, part));
        });
        ledger.Note($"{parts.NameOf(wanted, part)} for {points}", 0);
        Frames.Run(1);
    }

    /// <summary>Answers the window that names a price.</summary>
    static void Agree() => Press(ModalsEnum.CurrencyModal);

    static void Press(ModalsEnum window)
    {
        Frames.Until(() => Ui.IsModalShown(window), $"{window}");
        Ui.Modals[(int)window]!
            .GetAllInChildren<Button>(false)
            .First(static button => button.Kind == ButtonKind.Main)
            .Click();
    }

    /// <summary>Buys or sells, after which the player must not be richer, counting what his trucks would sell for.</summary>
    void Trade(Action trade)
    {
        // Gold from the last drive may still be on its way.
        Settle();
        int before = Riches();
        string old = Purse();
        trade();
        int gain = Riches() - before;
        if (gain <= 1)
            return;
        profits++;
        Console.WriteLine($"WRONG: a trade brought {gain} points: from {old} to {Purse()}");
    }

    static string Purse() =>
        $"{Wallet.score} points, {Wallet.Gold} gold and trucks for {Owned.Sum(static build => Resale.PriceOf(build, null))}";

    /// <summary>The gold that a new player is given when he first asks for an upgrade; no trade earns it.</summary>
    static int Gift =>
        BackendLogin.Instance.Shop is { hasIGO: true } shop
            ? shop.Find("InitialGoldOffering")!.Currencies["GD"]
            : 0;

    static int Riches() =>
        Wallet.score
        + MoneyManager.InPoints(Wallet.Gold - Gift, Currency.Gold)
        + Owned.Sum(static build => Resale.PriceOf(build, null));

    /// <summary>Answers how many faults there were; no truck in a whole evening is one.</summary>
    public int Judge()
    {
        if (trucks == 0)
            Console.WriteLine("WRONG: no truck was earned");
        return profits + (trucks == 0 ? 1 : 0);
    }
}
