using System.Collections;
using System.Globalization;
using Vostrane.Backend;
using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Shows the result of a mission: medals, times or ranking, and the points earned, which count up.</summary>
sealed class WinScreen : Screen
{
    /// <summary>Seconds between the parts of the result, which appear one after another.</summary>
    const float Beat = 0.16f;

    /// <summary>
    /// Seconds that must pass after the driver has released the pedal keys before keys can choose buttons on this screen.
    /// Until then he may still be braking.
    /// </summary>
    const float Braking = 1.5f;

    readonly CanvasGroup keys;

    readonly Text title;

    /// <summary>
    /// Medals for finishing, for beating the target time and for a new record. A race shows cups for its ranking instead.
    /// </summary>
    readonly Picture[] medals;
    readonly GameObject medalRow;
    readonly GameObject cups;

    // The result of a mission that the player drives alone, against the clock. The next fields are its texts.
    readonly GameObject run;
    readonly Text time;
    readonly Text target;
    readonly Text best;
    readonly GameObject newRecord;
    readonly Text timeBonus;
    readonly BonusLines runBonus;

    // The result of a race or derby against other vehicles. The next fields are its texts.
    readonly GameObject race;
    readonly Text outcome;
    readonly Text place;

    /// <summary>
    /// The line that says why a derby ended as it did: by the number of vehicles destroyed, or because all rivals were wrecked.
    /// After a lost race it names the player's most costly mistake.
    /// </summary>
    readonly Text decided;

    /// <summary>Sells the upgrade for lack of which a race was lost. The player stays here, and can start again at once.</summary>
    readonly UpgradeAdvice upgrade;
    int? lacking;

    /// <summary>Offers the handling help if a race was lost beside the road.</summary>
    readonly HandlingAdvice handling;

    /// <summary>
    /// Tells the player of nitrous if his truck lacked the power to win a race, until he has seen where it is sold.
    /// </summary>
    readonly Text nitrous;
    readonly RaceTable drivers;
    readonly Text destroyed;

    /// <summary>The row with the points for destroyed rivals. Like all points, it stands right above the sum.</summary>
    readonly GameObject forWrecks;
    readonly Text wrecks;
    readonly Text wreckReward;

    /// <summary>
    /// Says why a won derby, or a won race with a wrecked rival, has brought no rare part, or that only the winner gets the gold
    /// of the day's event.
    /// </summary>
    readonly Text noPart;
    readonly BonusLines raceBonus;
    readonly GameObject forPlace;
    readonly Text rewardFor;
    readonly Text placeReward;

    /// <summary>
    /// Says how quick the mission must be driven for a rare part, if it brought none, or by how much the gold of the day's event
    /// was missed.
    /// </summary>
    readonly Text quickTime;

    /// <summary>
    /// The first drive pays for a truck. That stands apart from the drive's own pay, or the player misses such sums later.
    /// </summary>
    readonly Text startMoney;
    readonly Text ownPay;

    /// <summary>The row with the sum of all points, and the line above it; both are hidden if the mission has brought none.</summary>
    readonly GameObject sum;
    readonly GameObject line;
    readonly Text runTotal;
    readonly Text raceTotal;

    /// <summary>Button that explains how the player unlocks more crawls, the slow missions over difficult ground.</summary>
    readonly GameObject crawlInfo;

    /// <summary>The missions that the win has unlocked.</summary>
    readonly Text opened;

    /// <summary>Things that the win has brought for the people of the stories: at most one for each.</summary>
    readonly GiftCard[] gifts = new GiftCard[SpecialMissionManager.people.Length];

    /// <summary>
    /// Leads to a story's character in another level who has all that he asked for. What has just been brought leads there itself.
    /// </summary>
    readonly Button visit;

    /// <summary>The number of that character's series of missions; null if nobody waits.</summary>
    int? host;

    /// <summary>The player's savings goal, and how much of its price he has.</summary>
    readonly Text wanted;
    readonly Slider savings;
    readonly Button on;
    readonly Button next;
    readonly Button again;
    readonly Button missions;
    readonly Button home;

    /// <summary>Button that offers more points for watching an advert; visible only while an advert can be shown.</summary>
    readonly Button advert;

    public WinScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        keys = root.GetOrAdd<CanvasGroup>();
        root.AddLayer("Shade").Add<Box>().Surface = Surface.Overlay;
        Column all = root.AddColumn("Result");
        (all.Across, all.Gap) = (Align.Centre, 20);
        all.Get<RectArea>()!.Pin(0.5f, 0.5f);
        (medalRow, medals) = AddRow(
            all.Object,
            "Medals",
            ("flag", "MedalArrived"),
            ("timer", "MedalInTime"),
            ("star", "MedalRecord")
        );
        (cups, _) = AddRow(all.Object, "Cups", ("trophy", ""), ("trophy", ""), ("trophy", ""));
        title = all.Object.AddText("", TextStyle.Display);
        title.StandsOut = true;
        GameObject panel = all.Object.AddPanel();
        panel.Get<RectArea>()!.Wide(Room.Huge);
        ComeIn(panel, 1);

        run = panel.AddColumn("Run").Object;
        Row times = run.AddRow("Times");
        (times.Across, times.Gap) = (Align.Stretch, 16);
        time = AddFigure(times, "YourTime", TextStyle.BigFigure);
        target = AddFigure(times, "TargetTime", TextStyle.Figure);
        best = AddFigure(times, "BestBefore", TextStyle.Figure);
        newRecord = best.Object.Parent!.AddBadge(T("NewRecord")).Object.Parent!;
        timeBonus = run.AddFact(T("TimeBonus"), "");
        (timeBonus.Style, timeBonus.Tone) = (TextStyle.Heading, Tone.Good);
        runBonus = new BonusLines(run);
        quickTime = run.AddText("", TextStyle.Body);
        quickTime.Wrap = true;

        race = panel.AddColumn("Race").Object;
        Row standing = race.AddRow("Standing");
        (standing.Across, standing.Gap) = (Align.Stretch, 16);
        GameObject card = standing.Object.AddInset().Growing();
        card.Get<Column>()!.Across = Align.Centre;
        outcome = card.AddText("", TextStyle.Heading);
        place = card.AddText("", TextStyle.BigFigure, Tone.Accent);
        drivers = new RaceTable(standing.Object);
        decided = race.AddText("", TextStyle.Body);
        upgrade = new UpgradeAdvice(race, ui);
        handling = new HandlingAdvice(race);
        nitrous = race.AddText(T("NitrousAdvice"), TextStyle.Body, Tone.Accent);
        destroyed = race.AddText(T("DestroyedNone"), TextStyle.Body);
        noPart = race.AddText("", TextStyle.Body);
        nitrous.Wrap = destroyed.Wrap = noPart.Wrap = true;
        raceBonus = new BonusLines(race);
        (forPlace, rewardFor, placeReward) = AddPoints("ForPlace");
        (forWrecks, wrecks, wreckReward) = AddPoints("ForWrecks");

        startMoney = panel.AddFact(T("RewardFirstTruck"), "");
        ownPay = panel.AddFact(T("RewardThisDrive"), "");
        line = panel.AddDivider().Object;
        Row reward = panel.AddRow("Reward");
        sum = reward.Object;
        reward.Object.AddText(T("Reward"), TextStyle.Heading, Tone.Quiet).Growing();
        runTotal = AddTotal(reward);
        raceTotal = AddTotal(reward);
        crawlInfo = reward
            .Object.AddButton(
                "",
                () => ui.ShowSmallInfoModalWithGetText("CrawlInfo"),
                ButtonKind.Plain,
                "info"
            )
            .Object;
        opened = panel.AddText("", TextStyle.Strong, Tone.Accent);
        opened.Wrap = true;
        for (int i = 0; i < gifts.Length; i++)
            gifts[i] = new GiftCard(panel, ui);
        visit = panel.AddButton("", Visit, icon: "people");

        Row ways = all.Object.AddRow("Ways");
        (ways.Gap, ways.HasEnds) = (16, true);
        next = ways.Object.AddButton("", ui.RunOutcome.StartFollowing, ButtonKind.Main, "flag");
        on = ways.Object.AddButton(T("DriveOn"), ui.RunOutcome.DriveOn, icon: "play");
        on.IsBack = true;
        ui.Lesson.DisableInFtue.Add(on.Object);
        (again, missions, home) = AddOthers(ways.Object, ui);
        handling.PlaceAbove(again, next, on, missions, home);
        advert = ways.Object.AddButton("", ui.RunOutcome.ShowMultiplierRewardedVideo);
        advert.Object.Add<ScaleAnimator>().maxScale = 1.08f;
        advert.Object.Active = false;
        // Players took the balances for the mission's pay, as both stand here in the same currencies.
        root.AddBalances(ui, caption: T("BalanceAfter"));
        root.AddMenuKeys(false);
        // At the screen's foot, as a long result leaves no room in the panel.
        Row saved = root.AddRow("Savings");
        saved.Gap = 16;
        saved.Get<RectArea>()!.Pin(0, 1, right: 56, down: -20);
        wanted = saved.Object.AddText("", TextStyle.Strong);
        wanted.StandsOut = true;
        savings = saved.Object.AddBar(0).Wide(Room.Tiny);
    }

    /// <summary>
    /// Opens the screen, but lets keys choose its buttons only a little later. Otherwise a driver who still holds the
    /// handbrake's key after the finish would choose one before he has seen the result.
    /// </summary>
    protected override void Open()
    {
        base.Open();
        keys.TakesKeys = false;
        StartRoutine(TakeKeysLater());
    }

    IEnumerator TakeKeysLater()
    {
        for (float calm = 0; calm < Braking; calm += Clock.RealDelta)
        {
            yield return null;
            if (Keys.Handbrake.Held || Keys.Brake.Held || Keys.Throttle.Held)
                calm = 0;
        }
        keys.TakesKeys = true;
    }

    static void ComeIn(GameObject piece, int beat) => piece.GetOrAdd<Appear>().Delay = beat * Beat;

    /// <summary>
    /// Adds a row of large icons to the result, such as medals, each with a caption beside it. They appear one after another.
    /// </summary>
    static (GameObject Row, Picture[] Signs) AddRow(
        GameObject all,
        string name,
        params ReadOnlySpan<(string Icon, string Caption)> signs
    )
    {
        Row row = all.AddRow(name);
        row.Gap = 36;
        Picture[] made = new Picture[signs.Length];
        for (int i = 0; i < signs.Length; i++)
        {
            (string icon, string caption) = signs[i];
            Row sign = row.Object.AddRow(icon);
            sign.Gap = 10;
            made[i] = sign.Object.AddIcon(icon, Tone.Accent).Square(Room.Tiny);
            if (caption != "")
                sign.Object.AddText(T(caption), TextStyle.Small).StandsOut = true;
            ComeIn(sign.Object, 2 + i);
        }
        return (row.Object, made);
    }

    static Text AddFigure(Row times, string id, TextStyle style)
    {
        GameObject card = times.Object.AddInset().Growing();
        card.Get<Column>()!.Across = Align.Centre;
        card.AddText(T(id), TextStyle.Small, Tone.Quiet);
        return card.AddText("", style);
    }

    /// <summary>Adds a row that says what points were paid for, and how many.</summary>
    (GameObject Row, Text For, Text Points) AddPoints(string name)
    {
        GameObject row = race.AddRow(name).Object;
        Text what = row.AddText("", TextStyle.Body, Tone.Quiet).Growing();
        return (row, what, row.AddText("", TextStyle.Strong));
    }

    static Text AddTotal(Row reward)
    {
        Text total = reward.Object.AddText("", TextStyle.Figure, Tone.Good);
        total.Object.Add<CountUp>().delay = 4 * Beat;
        return total;
    }

    /// <summary>Adds the buttons that start the mission again, open the list of missions, and return to the main menu.</summary>
    public static (Button Again, Button Missions, Button Home) AddOthers(
        GameObject row,
        UIManager ui
    )
    {
        Button again = row.AddButton(T("TryAgain"), ui.RunOutcome.TryAgain, icon: "restart");
        Button missions = row.AddButton(
            T("Missions"),
            () =>
            {
                if (MissionController.Current.Living()?.lastMission is { } last && last != null)
                    ui.ScreenOf<AllMissionsScreen>(MenusEnum.MainMenuMissionSelect)
                        .OpenAt(last.Kind);
                // The way back from the list leads to the result.
                ui.SetLastMenu(ui.currentMenu);
                ui.ShowMenuEnum(MenusEnum.MainMenuMissionSelect);
            },
            icon: "map"
        );
        Button home = row.AddButton(T("GoHome"), () => ui.Travel.GoToMainMenu(true), icon: "home");
        return (again, missions, home);
    }

    public void Show(RunResult result)
    {
        bool hasRivals = result.Kind.HasRivals;
        run.Active = runTotal.Object.Active = medalRow.Active = !hasRivals;
        race.Active = raceTotal.Object.Active = hasRivals;
        cups.Active = hasRivals && result.IsWon;
        // In the tutorial, hide the button that explains the missions called crawls. Otherwise the keyboard's focus would
        // start there and not on the button to go on.
        crawlInfo.Active =
            result is { Kind.OpensInTurn: true, IsDaily: false } && !Session.Current.ftueActive;
        sum.Active = line.Active = result.Points > 0 || crawlInfo.Active;
        opened.Content =
            result.Nearer is { } thing ? T("FavourPart", T(thing.Thing), thing.Done, thing.Number)
            : result.Opened != "" ? T("NowOpen", result.Opened)
            : "";
        opened.Object.Active = opened.Content != "";
        title.Content = result.Kind.TitleOf(result);
        // Gifts need its room. With large letters a race's result, which says the same below, does without it.
        bool hasGift = result.Brought.Length > 0;
        title.Style = hasGift ? TextStyle.Title : TextStyle.Display;
        title.Object.Active = !hasGift || !hasRivals || SettingsDataManager.uiScale.Value <= 1;
        if (hasRivals)
            ShowRace(result);
        else
            ShowRun(result);
        int own = result.TimeBonus + result.WinBonus;
        startMoney.Object.Parent!.Active = Session.Current.ftueActive;
        ownPay.Object.Parent!.Active = Session.Current.ftueActive && own > 0;
        (startMoney.Content, ownPay.Content) = (Amounts.Points(result.Reward), Amounts.Points(own));
        // In the tutorial (isNew) and after the daily event, the game itself decides what comes next. The buttons that choose
        // another mission are hidden then. The tutorial's drive can be repeated, the event only until its gold is won.
        bool isNew = Session.Current.ftueActive;
        bool isLed = result.IsDaily || isNew;
        for (int i = 0; i < gifts.Length; i++)
            gifts[i]
                .Show(
                    i < result.Brought.Length ? result.Brought[i] : null,
                    !isLed && !MultiplayerManager.InRoom
                );
        // The first reward is paid only at the dealership. Until then the balance would read 0 beside it.
        Root.Find("Balances")!.Active = !isNew;
        // A result that opens other missions, or brings every kind of bonus, fills the page and is news enough.
        bool isFull =
            isNew
            || opened.Content != ""
            || result.Brought.Length > 0
            || result.Bonus is { RareParts: > 0, DamageBonus: > 0 };
        hasRoomForSavings = !isFull;
        Refresh();
        bool isOpenEvent = result.IsDaily && DailyEvent.Current.dailyRacePending;
        again.Object.Active =
            (!result.IsDaily || isOpenEvent)
            && MissionController.Current.Living()?.lastMission is not { IsSpent: true };
        missions.Object.Active = !isLed && !MultiplayerManager.InRoom;
        host =
            missions.Object.Active && result.Brought.Length == 0
                ? SpecialMissionManager.ReadyElsewhere
                : null;
        visit.Object.Active = host is not null;
        if (host is { } track)
            visit.Label = Story.TellWay(track);
        Mission? following = Ui.Get<MissionSelectionManager>()!.Following;
        next.Object.Active = !isLed && following != null;
        if (following is SpecialMission errand)
            next.Label = Story.TellWay(errand.thisSpecialMissionTrack);
        else if (following != null)
            NameNext(new MissionOffer(following!));
        // The card of what was brought may lead to the same person.
        next.Object.Active &= !Array.Exists(
            gifts,
            gift => gift.Way is { } way && way.Label == next.Label
        );
        // The loser wants his revenge, and who has brought something for a story stays with it.
        Button? story = gifts[0].Way;
        Button first =
            (isOpenEvent || hasRivals && !result.IsWon && !isNew) && again.Object.Active ? again
            : story != null ? story
            : next.Object.Active ? next
            : on;
        foreach (Button way in (Button[])[next, on, again, .. story == null ? [] : new[] { story }])
            (way.IsFirst, way.Kind) =
                way == first ? (true, ButtonKind.Main) : (false, ButtonKind.Normal);
        if (isNew)
        {
            (home.Label, home.Kind) = (T("ChooseTruck"), ButtonKind.Main);
            home.IsFirst = home.IsBack = true;
        }
    }

    void Visit()
    {
        if (host is { } track)
            Ui.Story.Visit(track);
    }

    /// <summary>Names the mission that the main button starts, as it starts at once. A long one needs a reason: its pay.</summary>
    void NameNext(MissionOffer offer) =>
        next.Label = offer.IsExpedition
            ? T("NextExpedition", offer.UsualMinutes, Amounts.Points(offer.PointsNow))
            : T("NextMission", $"{T(offer.Kind.Title)} {offer.Kind.NumberOf(offer.Number)}");

    /// <summary>Whether there is room for the player's savings goal.</summary>
    bool hasRoomForSavings;

    /// <summary>
    /// Brings the savings up to date, because the account tells only later how much gold the player has now, and the price of the
    /// upgrade, which may have been bought here.
    /// </summary>
    public override void Refresh()
    {
        bool hasGold = AccountNews.HasExplainedGold;
        SavingsGoal? goal =
            hasRoomForSavings && !SavingsGoal.IsOldNews(hasGold) ? SavingsGoal.Find() : null;
        wanted.Object.Active = savings.Object.Active = goal is not null;
        upgrade.Show(lacking);
        wanted.Content = goal?.Tell(hasGold) ?? "";
        savings.SetSilently(goal?.Saved(hasGold) ?? 0);
    }

    protected override void Closed()
    {
        if (hasRoomForSavings)
            SavingsGoal.NoteRead(AccountNews.HasExplainedGold);
    }

    void ShowRun(RunResult result)
    {
        bool inTime = result.Seconds <= result.Target;
        time.Content = MissionSelectionManager.Minutes(result.Seconds);
        time.Tone = inTime ? Tone.Good : Tone.Warning;
        target.Content = MissionSelectionManager.Minutes(result.Target);
        best.Content = result.BestBefore is { } before
            ? MissionSelectionManager.Minutes(before)
            : "-:--";
        newRecord.Active = result.IsRecord;
        Award(1, inTime);
        Award(2, result.IsRecord);
        timeBonus.Object.Parent!.Active = result.TimeBonus > 0 && !Session.Current.ftueActive;
        timeBonus.Content = $"{Labels.Grouped(result.Reward)} + {Amounts.Points(result.TimeBonus)}";
        runBonus.Show(result.Bonus, TellsOfParts);
        quickTime.Content =
            (TellLess(result) ?? TellMissedGold(result)) is { } missed ? missed
            : result is { Bonus.RareParts: 0, Told: { } told } && TellsOfParts && IsLoggedIn
                ? MissionPanel.TellQuickTime(told.Target, told.Limit)
            : "";
        quickTime.Object.Active = quickTime.Content != "";
        runTotal.Content = PointsLine(result.Points);
    }

    /// <summary>Shows a medal with its caption if it was won.</summary>
    void Award(int medal, bool won) => medals[medal].Object.Parent!.Active = won;

    void ShowRace(RunResult result)
    {
        outcome.Content = T(
            result.IsWon ? "YouWon"
            : result.IsWrecked ? "YourVehicleDestroyed"
            : "YouFinished"
        );
        place.Content = Amounts.AddOrdinal(result.Place);
        decided.Content =
            result.LostBy is { } loss ? Tell(loss)
            : result.Kind.HasWay || result.IsWrecked ? ""
            : !result.IsOutOfTime ? T("DerbyByLast")
            : result.Kills == result.BestRivalKills ? T("DerbyByTie", result.Kills)
            : T("DerbyByWrecks", result.Kills, result.BestRivalKills);
        if (result.WreckedBy is { } rival)
            decided.Content = $"{T("DerbyWreckedBy", rival)} {decided.Content}";
        decided.Object.Active = decided.Content != "";
        lacking = LackingIn(result);
        // Gifts need its room, and the first drive and the day's event aren't driven again.
        if (
            result is { Kind.IsRace: true, IsDaily: false, Brought.Length: 0 }
            && !Session.Current.ftueActive
        )
            handling.Show(result.LostBy);
        else
            handling.Hide();
        nitrous.Object.Active =
            result
                is {
                    Kind.IsRace: true,
                    LostBy.What: Setback.Engine or Setback.Start,
                    // Gifts need its room.
                    Brought.Length: 0
                }
            && !Session.Current.ftueActive
            && (
                sampleFactor is not null
                || IsLoggedIn && PauseScreen.DrivesOwn && !SuppliesScreen.IsKnown
            );
        drivers.Show(result);
        forWrecks.Active = result.Kills > 0;
        if (result.Kills > 0)
            wrecks.Content = T(
                "DestroyedCars",
                result.Kills,
                Grouped(result.KillPoints / result.Kills)
            );
        wreckReward.Content = Amounts.Points(result.KillPoints);
        bool isHit = result.Landed + result.Taken > 0;
        destroyed.Content = isHit
            ? T("DerbyLanded", result.Landed, result.Taken)
            : T("DestroyedNone");
        destroyed.Object.Active = !result.Kind.HasWay && (isHit || result.Kills == 0);
        noPart.Content = TellLess(result) ?? TellMissedGold(result) ?? TellWhyNoPart(result);
        noPart.Object.Active = noPart.Content != "";
        raceBonus.Show(result.Bonus, TellsOfParts);
        rewardFor.Content = T("RewardForPlace", Amounts.AddOrdinal(result.Place));
        placeReward.Content =
            result.StartMoney > 0
                ? $"{Labels.Grouped(result.StartMoney)} + {Amounts.Points(result.Reward)}"
                : Amounts.Points(result.Reward);
        forPlace.Active = result.StartMoney + result.Reward > 0 && !Session.Current.ftueActive;
        raceTotal.Content = PointsLine(result.Points);
    }

    /// <summary>The id of the upgrade for lack of which a race was lost; null if it was something else.</summary>
    static int? LackingIn(RunResult result) =>
        // Gifts need its room.
        result is not { Kind.IsRace: true, IsDaily: false, Brought.Length: 0 }
        || Session.Current.ftueActive
            ? null
            : result.LostBy?.What switch
            {
                Setback.Engine or Setback.Start => UpgradeOffer.Engine,
                Setback.Grip => UpgradeOffer.Wheels,
                _ => null,
            };

    /// <summary>
    /// Says what gold a mission would have brought, how much too slow the player was, and that he may try again. Null if he has won
    /// it, and after usual races and derbies, whose gold nobody expects without winning.
    /// </summary>
    static string? TellMissedGold(RunResult result)
    {
        if (result.MissedGold == 0 || !IsLoggedIn || Session.Current.ftueActive)
            return null;
        string amount = Amounts.Amount(
            result.MissedGold * AccountRewards.CurrencyMultiplier,
            Currency.Gold
        );
        if (!result.IsDaily)
            return result.Kind.HasRivals
                ? null
                : T(
                    "GoldMissed",
                    MissionSelectionManager.Minutes(result.Seconds),
                    MissionSelectionManager.Minutes(result.Target),
                    amount
                );
        string missed = result.Kind.HasRivals
            ? T("EventGoldForFirst", amount)
            : T("EventGoldMissed", amount, result.Seconds - result.Target);
        return DailyEvent.Current.dailyRacePending
            ? $"{missed} {Count("EventTriesLeft", DailyEvent.TriesLeft)}"
            : missed;
    }

    /// <summary>Says that a mission has paid less because it was merely repeated; null if it was paid in full.</summary>
    static string? TellLess(RunResult result) =>
        result.PayShare == 100 ? null : T("PaidLess", result.PayShare);

    string TellWhyNoPart(RunResult result)
    {
        if (
            result is not { IsWon: true, Bonus.RareParts: 0, Told: { } run }
            || !TellsOfParts
            || !IsLoggedIn
            // Races are seldom driven to wreck somebody. Only who has done so expects a rare part.
            || result.Kind.HasWay && run.Kills == 0
        )
            return "";
        return run.IsFair
            ? T("NoPartWrecks", run.Kills, run.Rivals)
            : T("NoPartEngine", result.FairLevel);
    }

    /// <summary>Says what cost the player most, and how many seconds.</summary>
    public static string Tell((Setback What, float Seconds) loss) =>
        T(
            loss.What switch
            {
                Setback.BesideTheRoad => "LostBeside",
                Setback.Hits => "LostHits",
                Setback.PutBack => "LostPutBack",
                Setback.Engine => "LostEngine",
                Setback.Grip => "LostGrip",
                Setback.Start => "LostStart",
                Setback.Standing => "DerbyStood",
                Setback.TooSlowToRam => "DerbyTooSlow",
                Setback.Walls => "DerbyWalls",
                Setback.NoseToNose => "DerbyNoses",
                Setback.Blows => "DerbyBlows",
                _ => "LostPace",
            },
            Maths.Round(loss.Seconds)
        );

    /// <summary>
    /// The bonus factor that is shown when the screen is filled with sample results; null to show the player's own factor.
    /// </summary>
    float? sampleFactor;

    /// <summary>
    /// Text with the points earned in the mission. If the player has a permanent bonus on his earnings, it also shows how the
    /// bonus multiplies them.
    /// </summary>
    string PointsLine(int points) =>
        Factor > 1
            ? Product(
                "FFFFFF",
                Factor.ToString("#.00", CultureInfo.InvariantCulture),
                Labels.Grouped(points),
                Labels.Grouped(PaidFor(points))
            )
                + " "
                + CurrencySprites.points
            : Amounts.Points(points);

    /// <summary>Whether the player has an account, without which nobody wins rare parts.</summary>
    static bool IsLoggedIn => BackendLogin.Instance.LoggedIn;

    /// <summary>Whether rare parts are mentioned. New players don't know them yet.</summary>
    bool TellsOfParts => sampleFactor is not null || AccountNews.KnowsRareParts;

    float Factor => sampleFactor ?? MoneyManager.Instance.Living()?.mult ?? 1;

    /// <summary>Returns the points that the player gets, with his permanent bonus.</summary>
    int PaidFor(int points) => Maths.Round(Factor * points);

    /// <summary>Formats a multiplication: the factors small and pale, then the result large.</summary>
    static string Product(string colour, string a, string b, string result) =>
        $"<size=60%><color=#{colour}99>{a} x {b} = <size=100%><color=#{colour}FF>{result}";

    /// <summary>Shows or hides the button that offers the player more points for watching an advert.</summary>
    public void OfferMore(bool offered)
    {
        advert.Object.Active = offered;
        int points = Math.Clamp(Maths.Round(0.25f * Ui.RunOutcome.lastMissionReward), 1000, 20_000);
        advert.Label = T(
            "arbitraryReward",
            points.ToString("### ### ###", CultureInfo.InvariantCulture).TrimStart()
        );
    }

    /// <summary>Shows the screen with typical results and with the longest possible one, to check the layout.</summary>
    public override IEnumerable<string> Looks()
    {
        sampleFactor = 1;
        Show(
            new(MissionKind.Run, 3)
            {
                Seconds = 141,
                Target = 130,
                Reward = 1200,
                PayShare = 25,
                Brought = [(1, Favour.Of(1, 8)[0])],
            }
        );
        next.Object.Active = true;
        NameNext(MissionPanel.Longest(MissionKind.Run));
        yield return "Run";
        sampleFactor = 4.5f;
        Show(
            new(MissionKind.Crawl, 49)
            {
                Seconds = 55,
                Target = 130,
                BestBefore = 75,
                IsRecord = true,
                Reward = 20_000,
                TimeBonus = 3750,
                Bonus = new(15, 1, 15),
                Opened = string.Join(
                    ", ",
                    Enumerable.Range(36, 3).Select(i => $"{T("CrawlTrail")} {i}")
                ),
            }
        );
        yield return "CrawlRecord";
        Show(
            new(MissionKind.Derby, 1)
            {
                Place = 1,
                Kills = 11,
                KillPoints = 19_250,
                Reward = 104_206,
                Bonus = new(15, 2, 15),
            }
        );
        yield return "Derby";
        sampleFactor = 1;
        Show(
            new(MissionKind.Derby, 1)
            {
                Place = 1,
                Kills = 3,
                KillPoints = 1500,
                Reward = 2300,
                StartMoney = 1000,
                FairLevel = 3,
                Told = new(RunKind.Derby, 2300)
                {
                    Place = 1,
                    Kills = 3,
                    Rivals = 3,
                },
                Bonus = new(4, 0, 0),
            }
        );
        (visit.Object.Active, visit.Label) = (true, Story.TellWay(2));
        yield return "DerbyWithoutPart";
        Show(
            new(MissionKind.Derby, 1)
            {
                Place = 3,
                IsOutOfTime = true,
                BestRivalKills = 1,
                Landed = 11,
                Taken = 14,
                Reward = 500,
            }
        );
        yield return "DerbyOutOfTime";
        Show(
            new(MissionKind.Derby, 1)
            {
                Place = 3,
                IsWrecked = true,
                LostBy = (Setback.Standing, 128),
                WreckedBy = "Tumbleweed",
                Reward = 500,
            }
        );
        yield return "DerbyWrecked";
        Show(
            new(MissionKind.Race, 1)
            {
                Place = 3,
                Reward = 333,
                LostBy = (Setback.Start, 0),
                Times =
                [
                    .. Enumerable
                        .Range(0, 4)
                        .Select(static i => new RaceTime(
                            new VehiclePreset(5 * i + 1),
                            83.4f + 2.7f * i,
                            i == 2
                        )),
                ],
                BestLap = 27.1f,
                Brought = [(2, Favour.Of(2, 6)[0])],
            }
        );
        yield return "RaceThird";
        Show(
            new(MissionKind.Race, 1)
            {
                Place = 4,
                Reward = 250,
                LostBy = (Setback.BesideTheRoad, 24),
            }
        );
        handling.ShowSample();
        yield return "RaceBesideTheRoad";
    }

    /// <summary>Lines for what a mission has earned besides points. Only bonuses that aren't 0 are shown.</summary>
    sealed class BonusLines(GameObject parent)
    {
        readonly Text gold = Add(parent, "GoldBonus");

        readonly Text parts = Add(parent, "RarePartBonus");

        /// <summary>Says what gold is for, until the guide has explained it.</summary>
        readonly Text use = parent.AddParagraph(GoldSources.Explain("GoldUse"));
        readonly Text damage = Add(parent, "DamageBonus");

        static Text Add(GameObject parent, string id)
        {
            Text value = parent.AddFact(T(id), "");
            value.Style = TextStyle.Heading;
            return value;
        }

        public void Show(RunBonus bonus, bool tellsOfParts)
        {
            Show(gold, bonus.Gold, "FFFF00", CurrencySprites.gold);
            use.Object.Active = bonus.Gold > 0 && !AccountNews.HasExplainedGold;
            int won = tellsOfParts ? bonus.RareParts : 0;
            Show(parts, won, "CBC5DB", CurrencySprites.rareParts);
            Show(damage, bonus.DamageBonus, "FFFF00", CurrencySprites.gold);
        }

        /// <summary>Writes an amount into a line, or hides the line if it is 0.</summary>
        /// <param name="line">The line's text.</param>
        /// <param name="amount">The amount earned, before the game's general multiplier for such rewards is applied.</param>
        /// <param name="colour">The text's colour, as RRGGBB.</param>
        /// <param name="sprite">Markup for the currency's icon.</param>
        static void Show(Text line, int amount, string colour, string sprite)
        {
            line.Object.Parent!.Active = amount > 0;
            line.Content =
                $"<color=#{colour}FF>{amount * AccountRewards.CurrencyMultiplier} {sprite}";
        }
    }
}
