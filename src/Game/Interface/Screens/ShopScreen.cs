using static Vostrane.Game.Labels;
using static Vostrane.Game.MenuGarageCarSpawner;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>
/// Shows a vehicle for sale at the dealership: its performance, its body variants and equipment packages, and its price.
/// </summary>
sealed class ShopScreen : Screen
{
    readonly Text title;
    readonly Text name;
    readonly Text place;
    readonly Text body;
    readonly Selector variant;
    readonly Selector spec;
    readonly Text locked;

    /// <summary>Says what the price includes, and the list price if the vehicle costs less than that.</summary>
    readonly Text terms;

    /// <summary>Group of the buttons that buy the vehicle, one for each of the game's currencies.</summary>
    readonly GameObject account;
    readonly Button[] buy;

    /// <summary>Button that buys the vehicle for real money; null if the game has no store.</summary>
    readonly Button? forMoney;
    readonly GameObject own;
    readonly Button toNew;
    readonly DealershipLister strip;
    readonly VehicleStatsPanel stats;

    public ShopScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        TouchpadUiFinder.AddTo(root);
        GameObject shade = root.AddLayer("Shade");
        shade.Get<RectArea>()!.AnchorMin = new Vector2(0, 0.62f);
        shade.Add<Box>().Surface = Surface.Foot;
        GameObject page = root.AddPage(" ", ui.Dealership.ReturnFromVehicleShop);
        title = page.Parent!.Find("Head/Title")!.Get<Text>()!;
        Row middle = page.AddRow("Middle").Growing();
        middle.Across = Align.Stretch;
        Column choices = middle.Object.AddColumn("Choices").Wide(Room.Medium);
        variant = new(choices.Object, ui.Dealership.SwitchVehicleVariantShop);
        spec = new(choices.Object, ui.Dealership.SwitchVehicleSpecShop);
        VehicleView.Add(root, middle.Object.AddSpace(), true);
        GameObject facts = middle.Object.AddPanel();
        facts.Get<RectArea>()!.Size = new Vector2(440, 0);
        Row head = facts.AddRow("Name");
        name = head.Object.AddText("", TextStyle.Title).Growing();
        place = head.Object.AddText("", TextStyle.Small, Tone.Quiet);
        body = facts.AddText("", TextStyle.Small, Tone.Quiet);
        // The statistics scroll, because with large text they may not fit on the screen.
        GameObject figures = facts.AddScroll(flush: true);
        stats = new VehicleStatsPanel(figures);
        locked = facts.AddParagraph("", Tone.Warning);
        terms = facts.AddText("", TextStyle.Small, Tone.Quiet);
        terms.Wrap = true;
        account = facts.AddColumn("Account").Object;
        buy =
        [
            account.AddButton("", ui.Dealership.AttemptBuyCar, icon: "cart"),
            account.AddButton("", ui.Dealership.AttemptBuyCarGold),
            account.AddButton("", ui.Dealership.AttemptBuyCarRareParts),
        ];
        // A button that buys the vehicle gets the focus first. Otherwise Enter would press an arrow that switches the equipment
        // package.
        foreach (Button one in buy)
            (one.IsFirst, one.ToTheLeft) = (true, choices.Object);
        if (StoreService.Current != null)
            forMoney = facts.AddButton("", ui.Dealership.BuyForMoney);
        own = facts.AddColumn("Own").Object;
        own.AddButton(T("SetFirst"), ui.Dealership.ShowroomSetFirst, icon: "up");
        Row care = own.AddRow("Care");
        care.Object.AddButton(T("Rename"), ui.Dealership.StartRenamingCar).Growing();
        care.Object.AddButton(T("Sell"), ui.Dealership.AttemptSellVehicle, ButtonKind.Danger)
            .Growing();
        Row foot = page.AddRow("Foot");
        foot.Object.AddButton("", () => ui.Dealership.SwitchCarShop(false), icon: "left").PageStep =
            -1;
        strip = AddStrip(foot.Object);
        foot.Object.AddButton("", () => ui.Dealership.SwitchCarShop(true), icon: "right").PageStep =
            1;
        toNew = foot.Object.AddButton(T("NewModel"), ui.Dealership.SelectNextNewCar, icon: "star");
        root.AddBalances(ui);
        root.AddMenuKeys(steps: "KeyNextTruck")
            .Add("B", "X", T("Variant"), "", () => variant.Steps.Active)
            .Add("P", "Y", T("Spec"), "", () => spec.Steps.Active);
    }

    protected override void Frame()
    {
        if (Input.Pressed(Key.B) || Input.Pressed(PadButton.West))
            variant.Next();
        if (Input.Pressed(Key.P) || Input.Pressed(PadButton.North))
            spec.Next();
    }

    /// <summary>A label between two arrow buttons, which switch to the previous and the next option.</summary>
    sealed class Selector
    {
        readonly Text label;

        /// <summary>The row with the label and both arrows.</summary>
        public GameObject Steps { get; }

        /// <summary>
        /// Sets the group of controls to which the down key leads from the arrows. Otherwise it would lead to the strip of
        /// thumbnails, and so to another vehicle.
        /// </summary>
        public GameObject Below
        {
            set
            {
                foreach (Button arrow in Steps.GetAllInChildren<Button>(true))
                    arrow.Below = value;
            }
        }

        public Selector(GameObject parent, Action<bool> step)
        {
            (Steps, label) = parent.AddStepper(step);
            label.Wrap = true;
            // Names of packages may take two lines, which would touch the edges of the box. The arrows stay at its top, so that
            // a second click hits the same one, however long the next name is.
            Row row = Steps.Get<Row>()!;
            (row.Padding, row.Across) = (new Vector2(4, 8), Align.Start);
            // The left and right keys step through the options. Up and down lead on to other controls.
            Button[] arrows = [.. Steps.GetAllInChildren<Button>(true)];
            foreach (Button arrow in arrows)
                arrow.Sideways = way =>
                {
                    Button pressed = arrows[way < 0 ? 0 : 1];
                    pressed.Focus();
                    pressed.Click();
                };
            // The row with the arrows isn't on a panel, so it gets a dark background to be legible.
            Steps.Get<Box>()!.Surface = Surface.Shade;
        }

        /// <summary>Switches to the next option, unless there is only one or a window covers the page.</summary>
        public void Next()
        {
            Button next = Steps.GetAllInChildren<Button>(true)[1];
            if (Interface.CanReach(next))
                next.Click();
        }

        public void Show(string what, string kind, int at, int of, string effect = "")
        {
            Steps.Active = of > 1;
            label.Content = $"{what}\n<color=#FFFFFFB4>{kind} {at}/{of}";
            if (effect != "")
                label.Content += "\n" + effect;
        }
    }

    static DealershipLister AddStrip(GameObject foot)
    {
        GameObject list = foot.AddScroll(true);
        ScrollView view = list.GetInParents<ScrollView>(true)!;
        view.Area.Size = new Vector2(300, 176);
        DealershipLister lister = view.Object.Add<DealershipLister>();
        (lister.entryParent, lister.scrollRect) = (list, view);
        return lister;
    }

    public override void Refresh()
    {
        ShopMode list = Ui.Dealership.ShownList;
        title.Content = T($"Shop{list}");
        if (Ui.Dealership.ShopVehicle is not { vehiclePreset: { } build })
        {
            // The vehicle couldn't be loaded (the log says why). A dash is shown instead of its name and nothing can be
            // bought, but the player can go on to the next vehicle.
            name.Content = "-";
            ShowPrices(null, static _ => false);
            own.Active = false;
            return;
        }
        MenuGarageCarSpawner yard = Ui.Yard!;
        name.Content = VehicleNames.Of(build);
        place.Content = $"{yard.shopCarIndex + 1}/{yard.maxCars}";
        stats.Show(yard.ShopCar, list != ShopMode.OwnedShowroom);
        body.Content = VehicleNames.BodyOf(build);
        (int at, int of) = Ui.Dealership.ShownVariant;
        variant.Show(body.Content, T("Variant"), at, of);
        spec.Show(
            Ui.Dealership.PackageName,
            T("Spec"),
            Ui.Dealership.currentSpec + 1,
            Ui.Dealership.maxSpecs,
            Ui.Dealership.maxSpecs > 1 ? Ui.Dealership.PackageEffect : ""
        );
        spec.Below = account;
        variant.Below = Ui.Dealership.maxSpecs > 1 ? spec.Steps : account;
        own.Active = list == ShopMode.OwnedShowroom;
        toNew.Object.Active = yard.NewIds.Length > 0 && !Session.Current.ftueActive;
        ShowPrices(Ui.Dealership.Offer, Ui.Dealership.IsBuyable);
    }

    void ShowPrices(VehicleOffer? offer, Func<Currency, bool> isBuyable)
    {
        int points = offer?.PriceIn(Currency.Points) ?? 0;
        Payment payment = Payment.For(points, offer?.PriceIn(Currency.Gold) ?? 0);
        bool takesGold = payment is { Gold: > 0, IsPossible: true } && AccountNews.HasExplainedGold;
        bool any = false;
        for (int i = 0; i < buy.Length; i++)
        {
            Currency currency = (Currency)i;
            // Goods that points can buy are offered for gold only to players who know gold.
            any |= buy[i].Object.Active =
                isBuyable(currency)
                && (i == 0 || AccountNews.HasExplainedGold || !isBuyable(Currency.Points))
                && (currency != Currency.RareParts || AccountNews.KnowsRareParts);
            int price = offer?.PriceIn(currency) ?? 0;
            (buy[i].Label, buy[i].Kind) = (
                Amounts.PriceFor(price, currency),
                Amounts.KindFor(price, currency)
            );
        }
        if (takesGold)
        {
            buy[0].Label = payment.Tell();
            // Without any points, the button for gold asks the same.
            buy[0].Object.Active &= payment.Points > 0 || !buy[1].Object.Active;
        }
        if (forMoney != null)
        {
            forMoney.Label = (offer == null ? null : Ui.Dealership.PriceInMoney) ?? "";
            forMoney.Object.Active = forMoney.Label != "";
        }
        // Shows the price in points, or in gold for the best vehicles, which aren't sold for points.
        Currency first = isBuyable(Currency.Points) ? Currency.Points : Currency.Gold;
        (int now, int usual) = (offer?.PriceIn(first) ?? 0, offer?.UsualPriceIn(first) ?? 0);
        string[] lines =
        [
            Ui.Dealership.ShownList == ShopMode.Stock ? "" : T("AllIncluded"),
            now < usual ? T("ListPrice", Amounts.Amount(usual, first)) : "",
            takesGold && first == Currency.Points ? T("PriceIs", Amounts.Points(points)) : "",
        ];
        terms.Content = string.Join("\n", lines.Where(static line => line != ""));
        terms.Object.Active = any && terms.Content != "";
        locked.Content = any ? "" : Ui.Dealership.WhyLocked;
        locked.Object.Active = locked.Content != "";
    }

    /// <summary>Fills the strip of thumbnails with the vehicles of the current list.</summary>
    public void ShowList() => strip.Spawn(Ui.Yard!);

    /// <summary>Scrolls the strip of thumbnails to the vehicle at an index of the list.</summary>
    public void GoTo(int place) => strip.Scroll(place);

    /// <summary>Shows the screen with the most content it can have, to check the layout.</summary>
    public override IEnumerable<string> Looks()
    {
        title.Content = T($"Shop{ShopMode.OwnedShowroom}");
        (name.Content, place.Content) = ("BEACH ROACH", "22/23");
        body.Content = T("body_14_6");
        variant.Show(body.Content, T("Variant"), 8, 9);
        spec.Show(
            $"{T("part_Box flares")} + {T("part_Bonnet with scoop")}",
            T("Spec"),
            3,
            3,
            T("SpecIncluded")
        );
        ShowPrices(new(281_250, 225_000), static _ => true);
        buy[0].Label = new Payment(281_250, 375).Tell();
        own.Active = false;
        locked.Content = T("SpecialUnlockNeeded", T("7Badlands"), T("StoryMarta"));
        locked.Object.Active = true;
        yield return "";
    }
}
