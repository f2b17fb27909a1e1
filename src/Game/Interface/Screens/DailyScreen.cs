using static Vostrane.Game.Labels;
using static Vostrane.Game.SettingsDataManager;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>
/// The menu for the day's event: facts about the mission on the left, the event's vehicle in the middle, the vehicle's data
/// and price on the right.
/// </summary>
sealed class DailyScreen : Screen
{
    /// <summary>For each kind of event, the suffix of its text ids and the name of its icon.</summary>
    public static readonly (string Text, string Icon)[] Kinds =
    [
        ("Mission", "flag"),
        ("Race", "trophy"),
        ("Derby", "warning"),
    ];

    /// <summary>Facts about the mission, shown while the event is open.</summary>
    readonly GameObject DailyRaceInfoParent;
    readonly MissionPanel panel;

    /// <summary>Says how often the player may still finish the event to win its gold.</summary>
    readonly Text tries;

    /// <summary>Says when the next event comes; shown once today's is over.</summary>
    readonly Text next;
    readonly Button DailyPlayButton;

    /// <summary>Leads back to the yard. It takes the start button's place, and the focus, once the event is over.</summary>
    readonly Button home;

    /// <summary>Text with the name of the event's vehicle (not an index, despite the member's name).</summary>
    readonly Text DailyVehicleIndex;
    readonly VehicleStatsPanel stats;
    readonly Text DailyVehicleUsualPrice;
    readonly Text DailyVehicleTodaysPrice;

    /// <summary>The offer to buy the event's vehicle at a lower price, shown only after the drive and on the same day.</summary>
    readonly GameObject DailyVehicleOffer;
    readonly Button DailyVehicleBuyNow;
    readonly Button DailyVehicleBuyNowGold;

    /// <summary>How much the player lacks to buy the event's vehicle; hidden if he can pay.</summary>
    readonly Text missing;

    DailyOffer offer = new(0);

    public DailyScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        TouchpadUiFinder.AddTo(root);
        GameObject page = root.AddPage(T("DailyEvent"), ui.DailyVisit.DisableDailyRaceMenu);
        Row halves = page.AddRow("Halves").Growing();
        halves.Across = Align.Stretch;
        Column left = halves.Object.AddColumn("Event").Wide(Room.Medium);
        left.Along = Align.End;
        DailyRaceInfoParent = left.Object.AddPanel();
        panel = new MissionPanel(DailyRaceInfoParent, ui);
        tries = DailyRaceInfoParent.AddParagraph("");
        DailyRaceInfoParent.AddToggle("RealDamage", realisticMechanicalDamageInFreeRoam);
        GameObject foot = left.Object.AddPanel();
        next = foot.AddParagraph(T("AvailableIn"));
        DailyPlayButton = foot.AddButton("", ui.DailyVisit.StartDailyRace, ButtonKind.Main, "play");
        home = foot.AddButton(T("GoHome"), ui.DailyVisit.DisableDailyRaceMenu, icon: "home");
        DailyPlayButton.IsFirst = home.IsFirst = true;
        VehicleView.Add(root, halves.Object.AddSpace(), true);
        Column right = halves.Object.AddColumn("Vehicle").Wide(Room.Medium);
        right.Along = Align.End;
        GameObject facts = right.Object.AddPanel();
        DailyVehicleIndex = facts.AddText("", TextStyle.Title);
        stats = new VehicleStatsPanel(facts);
        DailyVehicleOffer = right.Object.AddPanel(T("BuyThisVehicleNow"));
        DailyVehicleUsualPrice = DailyVehicleOffer.AddFact(T("UsualPrice"), "");
        DailyVehicleTodaysPrice = DailyVehicleOffer.AddFact(T("TodaysPrice"), "");
        DailyVehicleTodaysPrice.Tone = Tone.Good;
        Row prices = DailyVehicleOffer.AddRow("Prices");
        DailyVehicleBuyNow = prices
            .Object.AddButton("", () => Ask(Currency.Points), ButtonKind.Main)
            .Growing();
        DailyVehicleBuyNowGold = prices.Object.AddButton("", () => Ask(Currency.Gold)).Growing();
        missing = DailyVehicleOffer.AddParagraph("");
        root.AddBalances(ui);
        root.AddMenuKeys();
    }

    public override void Refresh()
    {
        if (DailyEvent.Current.currentDailyRaceInfo is not { } today)
            return;
        if (Ui.Get<MissionSelectionManager>()!.DailyMission is var (mission, name))
            panel.Show(mission, name);
        tries.Content = Count("DailyVehicleIsThere", DailyEvent.TriesLeft);
        DailyPlayButton.Object.Active = DailyEvent.Current.dailyRacePending;
        next.Object.Active = home.Object.Active = !DailyEvent.Current.dailyRacePending;
        DailyPlayButton.Label = T("start" + Kinds[today.dailyMissionType].Text);
        GameObject? car = Ui.Yard is { } yard ? yard.DailyCar : null;
        stats.Show(car);
        offer = DailyOffer.For(today.preset, car.Living()?.Get<VehicleInfo>());
        DailyVehicleIndex.Content = today.preset.vehicleName;
        DailyVehicleUsualPrice.Content = Amounts.Amount(offer.Worth, Currency.Points);
        DailyVehicleTodaysPrice.Content = Amounts.Amount(offer.Points, Currency.Points);
        DailyVehicleBuyNow.Label = DailyVehicleTodaysPrice.Content;
        DailyVehicleBuyNowGold.Label = Amounts.Amount(offer.Gold, Currency.Gold);
        DailyVehicleBuyNowGold.Object.Active = AccountNews.HasExplainedGold;
        // Only what the player can pay for stands out.
        DailyVehicleBuyNow.Kind = Amounts.KindFor(offer.Points, Currency.Points);
        DailyVehicleBuyNowGold.Kind = Amounts.KindFor(offer.Gold, Currency.Gold);
        SavingsGoal wish = new(today.preset.vehicleName, offer.Points);
        missing.Content = wish.Tell(AccountNews.HasExplainedGold);
        missing.Object.Active = wish.Saved(AccountNews.HasExplainedGold) < 1;
        DailyVehicleOffer.Active =
            offer.Points > 0 && !DailyEvent.Current.dailyRacePending && !today.IsOwned;
        DailyRaceInfoParent.Active = DailyEvent.Current.dailyRacePending;
    }

    /// <summary>Sells the event's vehicle, which goes to the front of the garage.</summary>
    void Ask(Currency currency)
    {
        int cost = offer.PriceIn(currency);
        Analytics.DesignEvent("PurchaseAttemptDailyVehicle:" + DailyVehicleIndex.Content);
        VehiclePreset bought = DailyEvent.Current.currentDailyRaceInfo!.TakeForSale();
        string name = bought.vehicleName;
        Ui.Checkout.Sell(
            T("BuyVehicleQ", name),
            new Order(new Goods.ReadyVehicle(bought), currency, cost)
            {
                Offer = offer,
                Report = ("Vehicle", name),
            },
            () =>
            {
                string paid = Amounts.Amount(cost, currency);
                GameEventLogger.LogEvent(
                    GameEventLogger.eventType.MoneySpend,
                    $"DailyVehicle: {name} {paid}"
                );
                GameEventLogger.LogEvent(
                    GameEventLogger.eventType.VehBuy,
                    $"Bought daily {name} for {paid}"
                );
                Ui.UISM.Living()?.PlayKaching();
                Analytics.DesignEvent("Purchase:DailyVehicle" + name);
                Ui.DailyVisit.LeaveDailyWithVehicle();
            }
        );
    }

    public override IEnumerable<string> Looks()
    {
        DailyRaceInfoParent.Active =
            DailyVehicleOffer.Active =
            DailyPlayButton.Object.Active =
                true;
        next.Object.Active = home.Object.Active = false;
        panel.ShowSample(false);
        tries.Content = Count("DailyVehicleIsThere", 3);
        DailyVehicleIndex.Content = "Bogtrotter";
        DailyPlayButton.Label = T("startMission");
        DailyVehicleUsualPrice.Content = Amounts.Points(1_234_567);
        DailyVehicleTodaysPrice.Content = Amounts.Points(740_740);
        DailyVehicleBuyNow.Label = DailyVehicleTodaysPrice.Content;
        DailyVehicleBuyNowGold.Label = $"1 234 {CurrencySprites.gold}";
        missing.Content = T(
            "SavingsWithGold",
            "Bogtrotter",
            Amounts.Points(740_740),
            Amounts.Points(740_740)
        );
        missing.Object.Active = true;
        yield return "";
        DailyRaceInfoParent.Active = DailyPlayButton.Object.Active = false;
        next.Object.Active = home.Object.Active = true;
        yield return "Over";
    }
}
