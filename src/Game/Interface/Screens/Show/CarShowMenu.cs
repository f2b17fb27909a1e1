/*
 * Lets the player browse the truck show a page at a time, rate the vehicle in view during the
 * vote, or buy a copy of a winner. The screen keeps no list, page or selection of its own: its
 * controls call ShowVisit, which changes that state and then asks for a menu refresh, and Refresh
 * copies the state back into the controls. Show fills the panel for one entry and decides which
 * buttons are visible, and Frame relies on that visibility before it accepts a key.
 */
using System.Globalization;
using Vostrane.Backend;
using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>
/// Shows the truck show's vehicles one at a time: the owner, the average rating, and buttons to rate it. Copies of winners
/// can be bought.
/// </summary>
sealed class CarShowMenu : Screen
{
    /// <summary>
    /// The order must match the tab labels passed to AddModes, because a tab's place is used as the
    /// index into this array, and Refresh finds the tab to select by the same index.
    /// </summary>
    static readonly CarShowMode[] current =
    [
        CarShowMode.CurrentLatest,
        CarShowMode.CurrentNeedingVotes,
        CarShowMode.CurrentRandom,
        CarShowMode.CurrentTop,
    ];

    /// <summary>
    /// Paired by place with the labels of fameModes, as the array above is with those of
    /// currentModes.
    /// </summary>
    static readonly CarShowMode[] fame = [CarShowMode.HallOfFameLatest, CarShowMode.HallOfFameTop];

    readonly Text title;
    readonly Tabs currentModes;
    readonly Tabs fameModes;
    readonly Text VehicleNameText;
    readonly Text VehicleCreatorText;
    readonly Text RatingText;
    readonly Text VotingState;
    readonly VehicleStatsPanel stats;

    /// <summary>Panel with the buttons by which the player gives the vehicle one to five stars.</summary>
    readonly GameObject RatingParent;
    /// <summary>
    /// The button at index i gives i + 1 stars.
    /// </summary>
    readonly Button[] stars = new Button[5];
    readonly Button BuyButton;
    readonly Button report;
    readonly Strip strip;
    readonly Text PageText;
    readonly Button[] turn;

    public CarShowMenu(GameObject root, UIManager ui)
        : base(root, ui)
    {
        TouchpadUiFinder.AddTo(root);
        GameObject shade = root.AddLayer("Shade");
        shade.Get<RectArea>()!.AnchorMin = new Vector2(0, 0.62f);
        shade.Add<Box>().Surface = Surface.Foot;
        GameObject page = root.AddPage(" ", () => ui.ShowMenuEnum(MenusEnum.CarShowMode));
        title = page.Parent!.Find("Head/Title")!.Get<Text>()!;
        currentModes = AddModes(current, "ShowNewest", "ShowNeedy", "ShowRandom", "ShowBest");
        fameModes = AddModes(fame, "ShowNewest", "ShowBest");
        Row middle = page.AddRow("Middle").Growing();
        middle.Across = Align.Stretch;
        VehicleView.Add(root, middle.Object.AddSpace(), true);
        GameObject facts = middle.Object.AddPanel();
        facts.Get<RectArea>()!.Size = new Vector2(440, 0);
        VehicleNameText = facts.AddText("", TextStyle.Title);
        Row maker = facts.AddRow("Maker");
        VehicleCreatorText = maker.Object.AddText("", TextStyle.Body, Tone.Accent).Growing();
        report = maker.Object.AddButton("", Report, ButtonKind.Plain, "warning");
        report.Explanation = T("ReportEntry");
        RatingText = facts.AddFact(T("LevelStars"), "");
        // The statistics scroll, because with large text they may not fit on the screen.
        stats = new VehicleStatsPanel(facts.AddScroll(flush: true));
        VotingState = facts.AddParagraph("", Tone.Normal);
        Row given = facts.AddRow("Stars");
        RatingParent = given.Object;
        for (int i = 0; i < stars.Length; i++)
        {
            // Each button needs its own copy of the number. A lambda that captured i would see its
            // value after the loop, so every star would give 6.
            int count = i + 1;
            stars[i] = RatingParent.AddButton("", () => Rate(count), icon: "star").Growing();
            stars[i].Explanation = T("GiveStars", count);
        }
        BuyButton = facts.AddButton("", ui.ShowVisit.BuyCopy, ButtonKind.Main, "cart");
        Row foot = page.AddRow("Foot");
        strip = foot.Object.AddStrip().Growing();
        (strip.IsFirst, strip.Missing) = (true, Sprite.Icon("truck"));
        strip.Wanted += ui.ShowVisit.SelectCar;
        Column pages = foot.Object.AddColumn("Pages").Wide(Room.Small);
        PageText = pages.Object.AddText("", TextStyle.Strong);
        PageText.Across = Align.Centre;
        Row arrows = pages.Object.AddRow("Arrows");
        turn = [AddTurn("left", -1), AddTurn("right", 1)];
        root.AddBalances(ui);
        ToolTip.Add(root);
        root.AddMenuKeys(steps: "KeyNextPage");

        Tabs AddModes(CarShowMode[] modes, params ReadOnlySpan<string> ids)
        {
            // The tabs get a row of their own because Refresh shows or hides a group through the
            // parent of its tabs, so that the dark background goes with them.
            Row row = page.AddRow("Modes");
            row.Object.Add<Box>().Surface = Surface.Shade;
            Tabs made = row.Object.AddTabs();
            foreach (string id in ids)
                made.Add(T(id));
            made.Changed += place =>
            {
                // Look always fetches the list again and starts at its first page, so a change to
                // the mode already shown is ignored.
                if (modes[place] != ui.ShowVisit.currentMode)
                    ui.ShowVisit.Look(modes[place]);
            };
            return made;
        }

        Button AddTurn(string icon, int way)
        {
            // CyclePage wraps round at both ends: with 3 pages, going back from page 0 gives (0 +
            // 2) % 3 = 2, the last one.
            Button made = arrows
                .Object.AddButton("", () => ui.ShowVisit.CyclePage(way > 0), icon: icon)
                .Growing();
            made.PageStep = way;
            return made;
        }
    }

    public override void Refresh()
    {
        ShowVisit visit = Ui.ShowVisit;
        bool isFame = TruckShow.IsHallOfFame(visit.currentMode);
        title.Content = T(isFame ? "HallOfFame" : "TruckShow");
        // Before the vote begins, the entries can't be sorted by rating, so the tabs that choose their order are hidden.
        currentModes.Object.Parent!.Active = !isFame && TruckShow.Now != TruckShow.Phase.Entering;
        fameModes.Object.Parent!.Active = isFame;
        Tabs modes = isFame ? fameModes : currentModes;
        // For example, CurrentRandom selects tab 2. The array must be the one that belongs to the
        // visible tabs.
        modes.Value = Array.IndexOf(isFame ? fame : current, visit.currentMode);
        strip.Items.Clear();
        for (int i = 0; i < visit.Entries.Count; i++)
        {
            VehiclePreset build = visit.Entries[i].Build;
            strip.Items.Add(
                (
                    visit.PictureOf(i)
                        ?? Sprites.At($"Interface/Vehicles/{build.modelId}")?.Texture,
                    VehicleNames.Of(build)
                )
            );
        }
        strip.Value = visit.currentVehicle;
        // Pages count from 0 inside ShowVisit. With six stands, 13 vehicles make (13 + 5) / 6 = 3
        // pages, and an empty list still counts as one, so this never shows "1/0".
        PageText.Content = $"{T("PAGE")} {visit.currentPage + 1}/{visit.totalPages}";
        foreach (Button button in turn)
            button.Interactable = visit.totalPages > 1;
        // Current is null while no entries are on the stands. The panel then keeps what it last
        // showed.
        if (visit.Current is { } entry)
            Show(entry, isFame);
    }

    /// <summary>
    /// The texts come from the entry passed in, but the statistics, the player's own rating and the
    /// price come from the vehicle that ShowVisit has in view. Refresh passes matching ones; Looks
    /// passes an invented entry.
    /// </summary>
    void Show(ShowEntry entry, bool isFame)
    {
        VehicleNameText.Content = VehicleNames.Of(entry.Build);
        VehicleCreatorText.Content = $"{T("by")} {entry.Maker}";
        report.Object.Active = !entry.IsOwn;
        bool isRated = isFame || TruckShow.Now != TruckShow.Phase.Entering;
        RatingText.Object.Parent!.Active = isRated;
        RatingText.Content = SharedLevelCard.StarsOf(entry.Item);
        stats.Show(Ui.ShowVisit.CurrentCar);
        VotingState.Content = StateOf(entry, isFame);
        // This is also the condition for rating by keys, since Frame checks only whether this
        // panel is active.
        RatingParent.Active = !isFame && !entry.IsOwn && TruckShow.Now == TruckShow.Phase.Voting;
        ShowStars(Ui.ShowVisit.Votes.Of(entry.Item.Id));
        BuyButton.Object.Active = isFame && !entry.IsOwn;
        // The price is 0 if the vehicle in view has no model on its stand, and BuyCopy then sells
        // nothing.
        int price = Ui.ShowVisit.PriceOfCopy;
        BuyButton.Label = Amounts.Amount(price, Currency.Gold);
        BuyButton.Kind = Amounts.KindFor(price, Currency.Gold);
    }

    /// <summary>
    /// Hour of the day (UTC), once voting has ended, from which the player is told that the winners are in the hall of fame.
    /// Earlier, he is told that they are still being named.
    /// </summary>
    const int WinnersHour = 13;

    /// <summary>
    /// The first case that fits wins: in the hall of fame even the player's own vehicle gets the
    /// winners' text, and among current entries his own gets the same text in every phase.
    /// </summary>
    static string StateOf(ShowEntry entry, bool isFame) =>
        isFame ? T("WinnersDisclaimer")
        : entry.IsOwn ? T("YourEntry")
        : TruckShow.Now switch
        {
            TruckShow.Phase.Entering => CarShowModeScreen.NextPhase(),
            TruckShow.Phase.Voting => T(Input.PadWasLast ? "VoteNow" : "VoteNowByKeys")
                + (BackendLogin.Instance.IsYoung ? "\n" + T("StarsCountTomorrow") : ""),
            _ => T(
                ShowSchedule.ShowTime.Hour >= WinnersHour ? "VotingFinishedAfter" : "VotingFinished"
            ),
        };

    /// <summary>Lets the keys 1 to 5 rate the vehicle in view, so that the player needn't select the stars each time.</summary>
    protected override void Frame()
    {
        // The keys must not rate the vehicle behind an open question or message.
        if (
            !RatingParent.Active
            || Ui.IsModalShown(ModalsEnum.SmallYesNoModal)
            || Ui.IsModalShown(ModalsEnum.SmallInfoModal)
        )
            return;
        // Adding i to Digit1 relies on the digit keys having consecutive values: i = 4 is Digit5
        // and gives 5 stars.
        for (int i = 0; i < stars.Length; i++)
            if (Input.Pressed(Key.Digit1 + i))
                Rate(i + 1);
    }

    /// <summary>
    /// Highlights the first stars up to the given number: 3 lights indexes 0 to 2, and 0 lights
    /// none.
    /// </summary>
    void ShowStars(int given)
    {
        for (int i = 0; i < stars.Length; i++)
            stars[i].Kind = i < given ? ButtonKind.Main : ButtonKind.Normal;
    }

    /// <summary>
    /// Needs an entry in view, because ShowVisit.Rate reads Current without a check.
    /// </summary>
    void Rate(int count)
    {
        int? done = Ui.ShowVisit.Rate(count);
        ShowStars(count);
        // The result counts ratings since the last reward, which comes with every tenth: 1 leaves
        // nine to go, 5 leaves five and 8 leaves two. Other counts, and null for a vehicle rated
        // before, give no message.
        string news = done switch
        {
            0 => $"{T("RatingRewardGranted")} {Amounts.Amount(ShowVotes.Reward, Currency.Gold)}",
            1 => T("NineRatesTillReward"),
            5 => T("FiveRatesTillReward"),
            8 => T("TwoRatesTillReward"),
            _ => "",
        };
        if (done == 0)
            Ui.UISM.Living()?.PlayKaching();
        if (news != "")
            Ui.ShowInfo(news);
    }

    void Report()
    {
        if (Ui.ShowVisit.Current is not { } entry)
            return;
        // The entry is captured before the question appears, so the report concerns that vehicle
        // whatever is in view when the player confirms.
        Ui.ShowSmallYesNoModalWithGetText(
            "SubmitReportQ",
            () =>
                TruckShow.Report(
                    entry.Item.Id,
                    () => Ui.ShowSmallInfoModalWithGetText("ReportSubmitted"),
                    () => Ui.ShowSmallInfoModalWithGetText("ShowUnreachable")
                ),
            null,
            "ReportEntry"
        );
    }

    public override IEnumerable<string> Looks()
    {
        PlayerItem item = new("", "", "")
        {
            Description = "MudMaster4000Extra",
            Rating = 4.5f,
            Votes = 1284,
        };
        VehiclePreset build = new(16) { vehicleName = "UP THE OLD QUARRY" };
        for (int i = 0; i < TruckShow.Stands; i++)
            strip.Items.Add((null, build.vehicleName));
        // Show sets visibility by the show's real phase, so the lines that force parts to be
        // visible must come after it.
        Show(new(item, build), false);
        currentModes.Object.Parent!.Active = RatingParent.Active = true;
        fameModes.Object.Parent!.Active = false;
        VotingState.Content = $"{T("VoteNowByKeys")}\n{T("StarsCountTomorrow")}";
        yield return "";
        Show(new(item, build), true);
        (fameModes.Object.Parent!.Active, currentModes.Object.Parent!.Active) = (true, false);
        // Replaces the price that Show took from the vehicle in view with a long one, to test the
        // button's width.
        BuyButton.Label = Amounts.Amount(12_345, Currency.Gold);
        yield return "Winners";
    }
}
