using System.Globalization;
using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>
/// Sells the next level of an upgrade, in each currency accepted for it, or all levels at once for gold. Shows what the
/// vehicle gains; after a purchase it offers the level that follows.
/// </summary>
sealed class UpgradeConfirmModal : Screen
{
    readonly Picture TypeImage;
    readonly Text TitleText;
    readonly Text LevelText;
    readonly Text BodyText;

    /// <summary>
    /// Name of the statistic that the upgrade changes most. <see cref="figure"/> shows its value before and after the
    /// upgrade.
    /// </summary>
    readonly Text figureName;
    readonly Text figure;

    /// <summary>The upgrade's effect on the road: seconds to 80 km/h, or the braking distance from there.</summary>
    readonly Text feelName;
    readonly Text feel;

    /// <summary>Tells the player to buy wheels first if they are far behind his engine.</summary>
    readonly Text advice;

    /// <summary>Levels by which an engine may be ahead of the wheels before they only spin.</summary>
    const int MostAhead = 2;

    /// <summary>
    /// Bars for the vehicle's power, handling, off-road ability and toughness. The coloured end of each bar is what the next
    /// level adds.
    /// </summary>
    readonly StatBar[] bars;

    /// <summary>Buttons that buy for points, gold and rare parts.</summary>
    public Button[] BuyButtons { get; }

    /// <summary>Buys all remaining levels at once. It is shown only to players who have the gold for it.</summary>
    readonly Button MaxButton;
    bool hasMoreLevels;

    /// <summary>
    /// Says where gold is won, if the level isn't sold for points and the player has too little gold. If he has many points, it
    /// also says what they are good for.
    /// </summary>
    readonly Text source;

    /// <summary>
    /// Seconds after a purchase in which the window sells nothing. It offers the next level in the same spot, so the second
    /// half of a double click would buy that, too. The buttons look as usual meanwhile: grey ones would tell the player
    /// that he has no money left.
    /// </summary>
    const double Pause = 0.5;
    double restsUntil;
    bool rests;

    /// <summary>The price on each of <see cref="BuyButtons"/>.</summary>
    readonly int[] prices = new int[3];

    int tempType;
    int tempMaxLvl;

    /// <summary>Whether the window offers the next level as a gift.</summary>
    bool isGift;
    int maxOutPrice;

    public UpgradeConfirmModal(GameObject root, UIManager ui)
        : base(root, ui)
    {
        // A clear cover keeps keys and clicks from the page below this panel.
        root.AddLayer("Cover").Add<Box>().Surface = Surface.Nothing;
        TouchpadUiFinder.AddTo(root);
        // The page's heading is left blank: this window covers only the left part of the workshop's page, whose own heading
        // stays visible.
        GameObject page = root.AddPage(" ", () => ui.Leave(root));
        Row halves = page.AddRow("Halves").Growing();
        halves.Across = Align.Stretch;
        GameObject panel = halves.Object.AddPanel();
        panel.Get<Column>()!.Wide(Room.Medium);
        // An opaque background, so that the menu behind this window doesn't shine through.
        GameObject ground = panel.AddLayer("Ground");
        ground.SiblingIndex = 0;
        ground.Add<Box>().Surface = Surface.Panel;
        halves.Object.AddSpace();
        Row head = panel.AddRow("Head");
        head.Gap = 18;
        TypeImage = head.Object.AddIcon(UpgradeButton.Icons[0], Tone.Accent);
        TitleText = head.Object.AddText("", TextStyle.Heading).Growing();
        LevelText = head.Object.AddText("", TextStyle.Strong, Tone.Quiet);
        GameObject gains = panel.AddScroll();
        BodyText = gains.AddParagraph("", Tone.Normal);
        Row line = gains.AddRow("Figure");
        figureName = line.Object.AddText(" ").Growing();
        figure = line.Object.AddText(" ", TextStyle.Strong, Tone.Accent);
        line = gains.AddRow("Feel");
        feelName = line.Object.AddText(" ").Growing();
        feel = line.Object.AddText(" ", TextStyle.Strong, Tone.Accent);
        advice = gains.AddParagraph(T("WheelsFirst"), Tone.Accent);
        bars =
        [
            .. new[] { "Power", "Handling", "Offroad", "Strength" }.Select(id =>
                gains.AddStat(T(id))
            ),
        ];
        source = panel.AddText("", TextStyle.Small, Tone.Accent);
        source.Wrap = true;
        // The price in points stays at the window's foot whatever else is offered, so that a hand that is used to it buys
        // nothing dearer.
        MaxButton = panel.AddButton("", BuyMax, icon: "cart");
        BuyButtons = new Button[3];
        foreach (
            Currency currency in (Currency[])[Currency.RareParts, Currency.Gold, Currency.Points]
        )
            BuyButtons[(int)currency] = panel.AddButton(
                "",
                () => Buy(currency),
                ButtonKind.Main,
                "cart"
            );
    }

    void Buy(Currency currency)
    {
        if (rests)
            return;
        SelectUsual();
        Ui.Workshop.StartUpgradePurchase(currency);
    }

    /// <summary>
    /// Moves the focus, if a button of this window has it, to the one for points. There the player is after the question about gold,
    /// whatever he has answered.
    /// </summary>
    void SelectUsual()
    {
        if (
            Interface.HasFocusIn(Root)
            && Array.Find(BuyButtons, static button => button.IsFirst) is { } usual
        )
            usual.Focus();
    }

    /// <summary>
    /// Sells nothing for a moment, because the player has just bought a level: a key pressed twice must not buy the next one, too.
    /// </summary>
    public void Rest()
    {
        (rests, restsUntil) = (true, Clock.RealTime + Pause);
        Refresh();
    }

    protected override void Frame()
    {
        if (!rests || Clock.RealTime < restsUntil)
            return;
        rests = false;
        Refresh();
    }

    /// <summary>Fills the window for an upgrade. It is free in the tutorial, or if the player has received a free upgrade.</summary>
    public void PrepUpgradeConfirmModal(int upgradeType)
    {
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        UpgradeOffer offer = UpgradeOffer.For(build, upgradeType);
        Show(
            upgradeType,
            [offer.IsRare ? 0 : offer.Points, offer.Gold, offer.IsRare ? offer.RareParts : 0],
            UpgradeOffer.ForAll(build, upgradeType).Gold,
            offer.Highest,
            offer.IsGift
        );
        SelectUsual();
    }

    /// <summary>Fills the window for an upgrade: its picture, its description, and buttons with the prices.</summary>
    /// <param name="upgradeType">The upgrade's id.</param>
    /// <param name="wanted">Price of the next level in each currency; 0 if it isn't sold for that currency.</param>
    /// <param name="goldForAll">Price of all remaining levels together, in gold.</param>
    /// <param name="maxLevel">The upgrade's highest level.</param>
    /// <param name="isFree">Whether the next level is a gift.</param>
    void Show(int upgradeType, int[] wanted, int goldForAll, int maxLevel, bool isFree)
    {
        for (int i = 0; i < BuyButtons.Length; i++)
        {
            BuyButtons[i].Object.Active = isFree
                ? i == 0
                : wanted[i] != 0
                    && (i == 0 || wanted[0] == 0 || AccountNews.HasExplainedGold)
                    && (i != (int)Currency.RareParts || AccountNews.KnowsRareParts);
            prices[i] = isFree ? 0 : wanted[i];
            BuyButtons[i].Label = Amounts.PriceFor(prices[i], (Currency)i);
            BuyButtons[i].IsFirst = false;
        }
        if (Array.Find(BuyButtons, static button => button.Object.Active) is { } usual)
            usual.IsFirst = true;
        maxOutPrice = goldForAll;
        (tempType, tempMaxLvl) = (upgradeType, maxLevel);
        int level = GarageManager.Instance.GetActiveVehiclePreset().UpgradeLevel(upgradeType);
        // The last level alone is what the buttons above sell already.
        hasMoreLevels = !isFree && level < maxLevel - 1 && AccountNews.HasExplainedGold;
        isGift = isFree;
        ShowWhatIsPayable();
        TypeImage.Sprite = Sprite.Icon(UpgradeButton.Icons[upgradeType]);
        string name = UpgradeButton.Names[upgradeType];
        (TitleText.Content, BodyText.Content) = (T(name), T(name + "Help"));
        LevelText.Content = T("LevelOf", level, maxLevel);
        if (level < maxLevel)
            LevelText.Content += $" → {level + 1}";
        MaxButton.Label =
            $"{Count("AllLevels", maxLevel - level)}  {Amounts.Amount(maxOutPrice, Currency.Gold)}";
        if (PlayerVehicle.Upgrader is { } vehicle)
            ShowGain(vehicle, upgradeType, level, Math.Min(level + 1, maxLevel));
    }

    /// <summary>Brings the window up to date. A gift may come while it is open, and then its prices are no longer true.</summary>
    public override void Refresh()
    {
        if (UpgradeOffer.IsGiven(tempType) != isGift)
            PrepUpgradeConfirmModal(tempType);
        else
            ShowWhatIsPayable();
    }

    /// <summary>
    /// Makes the buttons stand out that the player can pay. After a purchase the account tells the new balance only when the
    /// next level is already on offer.
    /// </summary>
    void ShowWhatIsPayable()
    {
        for (int i = 0; i < BuyButtons.Length; i++)
            BuyButtons[i].Kind = Amounts.KindFor(prices[i], (Currency)i);
        MaxButton.Object.Active =
            hasMoreLevels && MoneyManager.Instance!.Balance(Currency.Gold) >= maxOutPrice;
        source.Object.Active =
            prices[0] == 0
            && prices[1] > 0
            && !rests
            && !BuyButtons.Any(static button =>
                button is { Object.Active: true, Kind: ButtonKind.Main }
            );
        if (source.Object.Active)
            source.Content = TellUseOfPoints() + GoldSources.Tell(Ui, Currency.Gold);
    }

    /// <summary>
    /// The other upgrades whose next level the player's points can buy. If there are none but he has many points, other goods
    /// are named.
    /// </summary>
    string TellUseOfPoints()
    {
        int points = MoneyManager.Instance!.Balance(Currency.Points);
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        // Vehicles with tracks have no suspension to upgrade.
        bool hasTracks = PlayerVehicle.Driver is { tankSteer: true };
        string[] others =
        [
            .. from upgrade in Enumerable.Range(0, UpgradeButton.Names.Length)
            let offer = UpgradeOffer.For(build, upgrade)
            where
                upgrade != tempType
                && !offer.IsHighest
                && !offer.IsRare
                && offer.Points <= points
                && (upgrade != UpgradeOffer.Suspension || !hasTracks)
            select $"{T(UpgradeButton.Names[upgrade])} {offer.Level + 1}",
        ];
        return others.Length > 0 ? T("PointsBuyNow", string.Join(", ", others)) + "\n"
            : MoneyManager.ConvertPtsToGoldForBuy(points, true) >= prices[(int)Currency.Gold]
                ? T("PointsForOthers", Amounts.Points(points)) + "\n"
            : "";
    }

    void ShowGain(CarUpgrader vehicle, int upgrade, int level, int next)
    {
        (VehicleStats now, float before) = vehicle.With(upgrade, level);
        (VehicleStats then, float after) = vehicle.With(upgrade, next);
        figureName.Content = T($"Gain{upgrade}");
        (string had, string gets) = (Figure(before), Figure(after));
        figure.Content = next > level ? $"{had} → {gets}" : had;
        // The suspension may allow no larger tyres than the wheels' present level does. Then the next one brings grip only.
        bool isSame = next > level && had == gets;
        figure.Object.Parent!.Active = !isSame;
        if (upgrade == UpgradeOffer.Wheels)
            BodyText.Content = T(isSame ? "Whl_LvlHelpGrip" : "Whl_LvlHelp");
        feel.Object.Parent!.Active = upgrade != UpgradeOffer.Winch;
        // 50 mph are 80 km/h.
        bool miles = SettingsDataManager.imperialUnits.Value;
        string speed = $"{(miles ? 50 : 80)} {T(miles ? "UnitMph" : "UnitKmh").ToLowerInvariant()}";
        feelName.Content = T(upgrade == UpgradeOffer.Engine ? "FeelSprint" : "FeelBraking", speed);
        feel.Content = next > level ? $"{Feel(level)} → {Feel(next)}" : Feel(level);
        advice.Object.Active =
            upgrade == UpgradeOffer.Engine && next > vehicle.WhlUpgradeLevel + MostAhead;
        float power = upgrade == 0 ? before : vehicle.With(0, (int)vehicle.EngUpgradeLevel).Figure;
        float[] stock =
        [
            VehicleStatsPanel.BarOfPower(power),
            now.handling,
            now.offroad,
            now.health,
        ];
        float[] gained =
        [
            VehicleStatsPanel.BarOfPower(upgrade == 0 ? after : power),
            then.handling,
            then.offroad,
            then.health,
        ];
        for (int i = 0; i < bars.Length; i++)
            (bars[i].Stock, bars[i].Value) = (stock[i], gained[i]);

        string Feel(int level)
        {
            (float sprint, float braking) = vehicle.FeelWith(upgrade, level);
            return upgrade == UpgradeOffer.Engine
                ? T("FeelSprintUnit", sprint.ToString("0.0", CultureInfo.InvariantCulture))
                : Labels.Metres(braking);
        }

        string Figure(float value) =>
            T(
                $"Gain{upgrade}Unit",
                value.ToString(upgrade < 2 ? "0" : "0.#", CultureInfo.InvariantCulture)
            );
    }

    public void BuyMax()
    {
        int type = tempType;
        SelectUsual();
        Ui.Checkout.Sell(
            T($"maxUpgrade{type}"),
            Order.ForSelected(new Goods.Level(type, tempMaxLvl), Currency.Gold, maxOutPrice),
            () => Ui.Workshop.ShowUpgrade(type)
        );
    }

    public override IEnumerable<string> Looks()
    {
        Show(1, [450_000, 600, 100], 2665, 5, false);
        MaxButton.Object.Active = true;
        yield return "";
        Show(0, [0, 160, 27], 330, 7, false);
        source.Object.Active = true;
        string[] others = [.. UpgradeButton.Names[1..].Select(static name => $"{T(name)} 4")];
        source.Content =
            $"{T("PointsBuyNow", string.Join(", ", others))}\n{GoldSources.Tell(Ui, Currency.Gold)}";
        yield return "ForGold";
    }
}
