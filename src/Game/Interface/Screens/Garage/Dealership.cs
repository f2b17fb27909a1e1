using System.Collections;
using static Vostrane.Game.MenuGarageCarSpawner;

namespace Vostrane.Game;

/// <summary>The dealership: presents one vehicle at a time with its data, price and part packages, and sells it.</summary>
public sealed partial class Dealership(UIManager ui)
{
    /// <summary>Index of the part package fitted to the vehicle on show; 0 is the stock equipment.</summary>
    public int currentSpec;

    /// <summary>
    /// Index of the part package that the player last chose for each vehicle in this visit, by its model and body. It is fitted
    /// again when he comes back to the vehicle.
    /// </summary>
    readonly Dictionary<(int Model, int Body), int> chosenSpecs = [];

    static (int Model, int Body) KeyOf(VehiclePreset build) =>
        (build.modelId, build.auxValues[AuxIndex.Variant]);

    /// <summary>The dealership's screen; null until it is first opened.</summary>
    ShopScreen? Shown => Screen.Of(ui.Menus[(int)UIManager.MenusEnum.VehicleShop]) as ShopScreen;

    internal VehicleInfo? ShopVehicle =>
        ui.Yard is { ShopCar: { } car } ? car.Living()?.Get<VehicleInfo>() : null;

    /// <summary>The list of vehicles that the dealership shows at present, such as stock ones.</summary>
    public ShopMode ShownList => ui.Yard is { } yard ? yard.currentMode : ShopMode.Stock;

    /// <summary>
    /// Part packages for the vehicle on show: the stock equipment, and all that have at least one part which the vehicle
    /// doesn't already have.
    /// </summary>
    FullSpecData[] Packages { get; set; } = [];

    FullSpecData[] FindPackages()
    {
        if (
            ShownList != ShopMode.Stock
            || ShopVehicle is not { vehicleDataContainer: { } data, vehiclePreset: { } build }
        )
            return [];
        VehiclePreset stock = StockOf(build);
        return
        [
            .. data.specData.fullSpecDatas.Where(
                (package, i) =>
                    i == 0 || PartsOf(package).Any(part => !stock.Wears(part.Category, part.Id))
            ),
        ];
    }

    static VehiclePreset StockOf(VehiclePreset build)
    {
        VehiclePreset stock = new(build.modelId, true, build.auxValues[AuxIndex.Variant]);
        stock.HandleNewParts();
        return stock;
    }

    /// <summary>A package's parts for the body on show. Parts for other bodies of the model are left out.</summary>
    IEnumerable<(int Category, int Id)> PartsOf(FullSpecData package) =>
        from entry in package.FullSpecs
        from id in entry.attachments
        where ShopVehicle!.attachmentManager!.PartExists((int)entry.category, id)
        select ((int)entry.category, id);

    /// <summary>
    /// Name of the chosen part package: the names of its parts, joined by plus signs, or "stock" for the vehicle's original
    /// equipment.
    /// </summary>
    public string PackageName =>
        currentSpec == 0 || currentSpec >= maxSpecs
            ? Labels.T("SpecStock")
            : string.Join(
                " + ",
                PartsOf(Packages[currentSpec])
                    .Select(part =>
                        Labels.T(
                            "part_" + ShopVehicle!.attachmentManager!.NameOf(part.Category, part.Id)
                        )
                    )
            );

    /// <summary>
    /// The chosen package's effects. All packages are included in the price, so without this nobody would know why to take
    /// the original equipment.
    /// </summary>
    public string PackageEffect
    {
        get
        {
            if (ShopVehicle is not { vehiclePreset: { } build, attachmentManager: { } parts })
                return "";
            if (currentSpec == 0)
                return Labels.T("SpecPlain");
            (float weight, float strength) = SumOf(build);
            (float before, float stock) = SumOf(StockOf(build));
            string effect = PartsScreen.EffectOf(weight - before, strength - stock);
            return effect == ""
                ? Labels.T("SpecIncluded")
                : $"{Labels.T("SpecIncluded")}: {effect}";

            (float Weight, float Strength) SumOf(VehiclePreset wearer)
            {
                AttachmentInfo[] worn =
                [
                    .. wearer
                        .WornParts.Select(part => parts.QuickGetAttInfo(part.Category, part.Id))
                        .OfType<AttachmentInfo>(),
                ];
                return (
                    worn.Sum(static part => part.weight),
                    worn.Sum(static part => part.affectHealth)
                );
            }
        }
    }

    /// <summary>The number of part packages for the vehicle on show.</summary>
    public int maxSpecs => Packages.Length;

    public void SwitchCarShop(bool forwards) => ShowInShop(forwards, false, -1);

    public void SwitchVehicleVariantShop(bool forwards) => ShowInShop(forwards, true, -1);

    public void SelectSpecificShopVehicle(int id) => ShowInShop(true, false, id);

    /// <summary>Shows the next vehicle that the dealership's list marks as "new"; after the last one comes the first.</summary>
    public void SelectNextNewCar()
    {
        if (ui.Yard is not { } yard || yard.NewIds is not { Length: > 0 } all)
            return;
        int next = Array.Find(all, id => id > yard.shopCarIndex);
        ShowInShop(true, false, next > yard.shopCarIndex ? next : all[0]);
    }

    /// <summary>Fits the next or previous part package. While another vehicle or body is loading, that waits until it is there.</summary>
    public void SwitchVehicleSpecShop(bool forwards)
    {
        int step = forwards ? 1 : -1;
        if (!ui.darkening)
            StepPackages(step);
        else if (carSwitcher is { IsDone: false })
            waitingPackageSteps += step;
    }

    void StepPackages(int steps)
    {
        if (steps != 0 && maxSpecs > 0)
            SelectSpec(((currentSpec + steps) % maxSpecs + maxSpecs) % maxSpecs);
    }

    /// <summary>
    /// Makes the vehicle on show a stock one again, and fits a part package to it as a buyer would: parts that don't go
    /// together with the new ones are removed.
    /// </summary>
    void SelectSpec(int spec)
    {
        if (ShopVehicle is not { vehiclePreset: { } build } vehicle || spec >= maxSpecs)
            return;
        currentSpec = chosenSpecs[KeyOf(build)] = spec;
        build.TakePartsOf(StockOf(build));
        AttachmentManager parts = vehicle.attachmentManager!;
        parts.LoadInstalledAttachments();
        foreach ((int category, int id) in PartsOf(Packages[spec]))
        {
            parts.Choose(category, id);
            parts.PurchaseAndInstallAttachment(false);
        }
        // A buyer doesn't get the stock parts that the package has replaced, so they are removed instead of being kept as
        // spares.
        build.GiveUpSpares(0);
        parts.LoadInstalledAttachments();
        Shown?.Refresh();
        ui.StopRoutine(measuring);
        measuring = ui.StartRoutine(MeasureWithParts(vehicle));
    }

    Routine? measuring;

    /// <summary>Shows a vehicle's figures again once its new parts are fitted, as they add to its strength.</summary>
    IEnumerator MeasureWithParts(VehicleInfo vehicle)
    {
        yield return WaitForParts(vehicle.Object);
        if (vehicle != null && ShopVehicle == vehicle)
            Shown?.Refresh();
    }

    /// <summary>The offer for the vehicle on show, with its price in each currency; null if no vehicle is shown.</summary>
    internal VehicleOffer? Offer =>
        ShopVehicle is { vehiclePreset: { } build } vehicle
            ? VehicleOffer.For(
                build,
                vehicle,
                ShownList == ShopMode.Stock,
                ui.Yard!.NewSelectedForPremiumDiscount()
            ) with
            {
                IsForGoldOnly = !IsBuyable(Currency.Points),
            }
            : null;

    /// <summary>Which body variant of a stock vehicle is shown, counted from 1, and how many there are.</summary>
    public (int At, int Of) ShownVariant
    {
        get
        {
            if (ui.Yard is not { } yard || yard.currentMode != ShopMode.Stock)
                return (1, 1);
            int all = DefaultAttachmentData.amountOfVariants[
                yard.Stocks[yard.shopCarIndex].stockId
            ];
            int shown = yard.shopVariantIndex;
            return yard.HasGap ? (Math.Max(1, shown), all - 1) : (shown + 1, all);
        }
    }

    /// <summary>What the player has to do before he can buy the vehicle on show; empty if it isn't locked.</summary>
    public string WhyLocked =>
        ShownList == ShopMode.Stock
        && Array.IndexOf(
            SpecialMissionManager.vehicleIds,
            ShopVehicle.Living()?.vehiclePreset?.modelId ?? -1
        )
            is >= 0
                and int track
            ? Labels.T(
                "SpecialUnlockNeeded",
                Labels.T(SpecialMissionManager.levels[track]),
                Labels.T(SpecialMissionManager.people[track])
            )
            : "";

    public bool IsBuyable(Currency currency) =>
        ui.Yard is { } yard
        && currency switch
        {
            Currency.Points => yard.GetBuyablePts(),
            Currency.Gold => yard.GetBuyableGold(),
            _ => yard.GetBuyableRareParts(),
        };

    /// <summary>Updates the dealership's screen for the vehicle on show.</summary>
    void RefreshNewCarShopMenu()
    {
        Packages = FindPackages();
        if (maxSpecs > 1 && ShopVehicle is { vehiclePreset: { } build })
            SelectSpec(chosenSpecs.GetValueOrDefault(KeyOf(build)));
        else
            Shown?.Refresh();
    }

    public void AttemptBuyCar() => AttemptBuy(Currency.Points);

    public void AttemptBuyCarGold() => AttemptBuy(Currency.Gold);

    public void AttemptBuyCarRareParts() => AttemptBuy(Currency.RareParts);

    void AttemptBuy(Currency currency)
    {
        // Nothing can be bought while the next vehicle is loading: the list already has its price, but the previous vehicle
        // may still be on show.
        if (ui.darkening || ui.Yard is not { } yard)
            return;
        if (ShopVehicle is not { vehiclePreset: { } build } || Offer is not { } offer)
            return;
        int track =
            yard.currentMode == ShopMode.Premium
                ? Array.IndexOf(SpecialMissionManager.vehicleIds, build.modelId)
                : -1;
        Goods goods = IsStock
            ? new Goods.StockVehicle(build.modelId, yard.shopVariantIndex)
            : new Goods.ReadyVehicle(build, track);
        string model = build.vehicleName;
        int price = offer.PriceIn(currency);
        ui.Checkout.Sell(
            Labels.T("BuyVehicleQ", VehicleNames.Of(build)),
            new Order(goods, currency, price) { Offer = offer, Report = ("Vehicle", model) },
            () => LeaveWithBoughtCar(model, $"{price} {currency}"),
            VehicleNames.Of(build),
            order => TellGoldLeft(build, order)
        );
    }

    /// <summary>
    /// Says how much gold a purchase leaves, if that is too little for the vehicle's next engine that is sold for gold only. Who
    /// spends all his gold on a truck can't improve it afterwards, however many points he has.
    /// </summary>
    static string TellGoldLeft(VehiclePreset build, Order order)
    {
        int left = MoneyManager.Instance!.Gold - order.Price;
        return
            order.Currency == Currency.Gold
            && UpgradeOffer.NextForGold(build, UpgradeOffer.Engine) is { } engine
            && engine.Gold > left
            ? Labels.T(
                "GoldLeftForEngine",
                Amounts.Amount(left, Currency.Gold),
                engine.Level + 1,
                Amounts.Amount(engine.Gold, Currency.Gold)
            )
            : "";
    }

    /// <summary>Whether the vehicle on show is as it comes from the factory.</summary>
    bool IsStock => ui.Yard is { currentMode: ShopMode.Stock } && currentSpec == 0;

    /// <summary>
    /// Price of the vehicle on show in real money; null if it isn't sold that way. All vehicles cost the same in real money,
    /// so the cheaper ones are sold only for the game's own currencies.
    /// </summary>
    public string? PriceInMoney =>
        IsStock
        && IsBuyable(Currency.Points)
        && Offer is { } offer
        && offer.PriceIn(Currency.Points) > Goods.StoreVehicle.Worth
            ? StoreService.Current.Living()?.VehicleProduct?.PriceText
            : null;

    public void BuyForMoney()
    {
        if (!ui.darkening && ui.Yard is { } yard && ShopVehicle is { vehiclePreset: { } build })
            StoreService
                .Current.Living()
                ?.PurchaseVehicle(new Goods.StockVehicle(build.modelId, yard.shopVariantIndex));
    }

    void LeaveWithBoughtCar(string name, string price)
    {
        Banner.Instance.SetFreeCarMode(false);
        GameEventLogger.LogEvent(GameEventLogger.eventType.MoneySpend, $"buyCar: {name} {price}");
        GameEventLogger.LogEvent(GameEventLogger.eventType.VehBuy, $"Bought {name} for {price}");
        ExplainFullYard();
        if (ui.UISM != null)
            ui.UISM!.PlayKaching();
        Analytics.DesignEvent("Purchase:Vehicle:" + name);
        justPurchased = fromShopToGarage = true;
        ReturnFromVehicleShop();
    }

    /// <summary>Explains once where new vehicles go when the yard is full.</summary>
    void ExplainFullYard()
    {
        const string told = "shownManageGarageMessage";
        if (
            GarageManager.Instance.garageData.ownedVehicles!.Count != 7
            || Preferences.GetBool(told)
        )
            return;
        ui.ShowSmallInfoModalWithGetText("GarageHelp");
        Preferences.SetBool(told, true);
        Preferences.Save();
    }
}
