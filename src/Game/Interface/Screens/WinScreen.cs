using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>The reward for a good drive: medals, times or places, and points that count up.</summary>
static class WinScreen
{
    /// <summary>Seconds between two pieces that come in one after another.</summary>
    const float Beat = 0.16f;

    public static void Build(GameObject root, UIManager ui)
    {
        ui.WinMenuDisableableDaily.Clear();
        ui.WinMenuDisableableMp.Clear();
        root.AddLayer("Shade").Add<Box>().Surface = Surface.Overlay;
        Column all = root.AddColumn("Result");
        (all.Across, all.Gap) = (Align.Centre, 20);
        all.Get<RectArea>()!.Pin(0.5f, 0.5f);
        AddMedals(all.Object, ui);
        ui.WinMenuTitleText = all.Object.AddText("", TextStyle.Display);
        ui.WinMenuTitleText.StandsOut = true;
        GameObject panel = all.Object.AddPanel();
        panel.Get<RectArea>()!.Wide(Room.Huge);
        ComeIn(panel, 1);
        AddRun(panel, ui);
        AddRace(panel, ui);
        panel.AddDivider();
        Row reward = panel.AddRow("Reward");
        reward.Object.AddText(T("Reward"), TextStyle.Heading, Tone.Quiet).Growing();
        ui.WinMenuMissionRewardText = Total(reward.Object);
        ui.WinMenuRewardText = Total(reward.Object);
        ui.WinMenuCrawlInfoButton = reward
            .Object.AddButton(
                "",
                () => ui.ShowSmallInfoModalWithGetText("CrawlInfo"),
                ButtonKind.Plain,
                "info"
            )
            .Object;
        ui.WinMenuUnlockText = panel.AddText("", TextStyle.Strong, Tone.Accent);
        ui.WinMenuUnlockText.Object.Active = false;
        AddWays(all.Object, ui);
        root.AddBalances(ui);
        root.AddMenuKeys(false);
    }

    static void ComeIn(GameObject piece, int beat) => piece.GetOrAdd<Appear>().Delay = beat * Beat;

    static Text Total(GameObject row)
    {
        Text total = row.AddText("", TextStyle.Figure, Tone.Good);
        total.Object.Add<CountUp>().delay = 4 * Beat;
        return total;
    }

    /// <summary>One for arriving, one for the target time, one for a record; or cups for the first place.</summary>
    static void AddMedals(GameObject all, UIManager ui)
    {
        Row run = all.AddRow("Medals");
        run.Gap = 36;
        ui.WinMenuMedals =
        [
            .. ((string[])["flag", "timer", "star"]).Select(
                (icon, i) =>
                {
                    Picture medal = run.Object.AddIcon(icon, Tone.Accent).Square(Room.Tiny);
                    ComeIn(medal.Object, 2 + i);
                    return medal;
                }
            ),
        ];
        Row cups = all.AddRow("Cups");
        cups.Gap = 36;
        for (int i = 0; i < 3; i++)
            ComeIn(cups.Object.AddIcon("trophy", Tone.Accent).Square(Room.Tiny).Object, 2 + i);
        ui.WinMenuTrophies = cups.Object;
    }

    static void AddRun(GameObject panel, UIManager ui)
    {
        Column run = panel.AddColumn("Run");
        ui.WinMenuMissionParent = run.Object;
        Row times = run.Object.AddRow("Times");
        (times.Across, times.Gap) = (Align.Stretch, 16);
        ui.WinMenuTimeText = Figure("YourTime", TextStyle.BigFigure);
        ui.WinMenuParTimeText = Figure("TargetTime", TextStyle.Figure);
        ui.WinMenuHighscoreText = Figure("BestBefore", TextStyle.Figure);
        ui.WinMenuTimeTrophies = ui
            .WinMenuHighscoreText.Object.Parent!.AddBadge(T("NewRecord"))
            .Object.Parent!;
        ui.WinMenuTimeRewardText = run.Object.AddFact(T("TimeBonus"), "");
        ui.WinMenuTimeRewardText.Style = TextStyle.Heading;
        (ui.WinGoldParent, ui.WinGoldText) = Bonus(run.Object, "GoldBonus");
        (ui.WinRpParent, ui.WinRpText) = Bonus(run.Object, "RarePartBonus");
        (ui.WinDamageParent, ui.WinDamageText) = Bonus(run.Object, "DamageBonus");

        Text Figure(string id, TextStyle style)
        {
            GameObject card = times.Object.AddInset().Growing();
            card.Get<Column>()!.Across = Align.Centre;
            card.AddText(T(id), TextStyle.Small, Tone.Quiet);
            return card.AddText("", style);
        }
    }

    static void AddRace(GameObject panel, UIManager ui)
    {
        Column race = panel.AddColumn("Race");
        ui.WinMenuRaceParent = race.Object;
        GameObject card = race.Object.AddInset();
        card.Get<Column>()!.Across = Align.Centre;
        ui.WinMenuYouWonText = card.AddText("", TextStyle.Heading);
        ui.WinMenuPlaceText = card.AddText("", TextStyle.BigFigure, Tone.Accent);
        ui.WinMenuDestroyedCars = race.Object.AddText("", TextStyle.Body);
        Column bonus = race.Object.AddColumn("Bonus");
        ui.WinRaceBonusParent = bonus.Object;
        (ui.WinRaceGoldParent, ui.WinRaceGoldText) = Bonus(bonus.Object, "GoldBonus");
        (ui.WinRaceRpParent, ui.WinRaceRpText) = Bonus(bonus.Object, "RarePartBonus");
        (ui.WinRaceDamageParent, ui.WinRaceDamageText) = Bonus(race.Object, "DamageBonus");
        ui.WinMenuRewardForPlaceText = race.Object.AddText("", TextStyle.Body, Tone.Quiet);
    }

    static (GameObject Line, Text Value) Bonus(GameObject parent, string id)
    {
        Text value = parent.AddFact(T(id), "");
        value.Style = TextStyle.Heading;
        return (value.Object.Parent!, value);
    }

    static void AddWays(GameObject all, UIManager ui)
    {
        Row ways = all.AddRow("Ways");
        ways.Gap = 16;
        Button on = ways.Object.AddButton(T("DriveOn"), ui.DriveOn, ButtonKind.Main, "play");
        (on.IsFirst, on.IsBack) = (true, true);
        ui.DisableInFtue.Add(on.Object);
        AddOthers(ways.Object, ui, ui.WinMenuDisableableDaily, ui.WinMenuDisableableMp);
        ui.WinMenuSpecialRewardButton = ways.Object.AddButton("", ui.ShowMultiplierRewardedVideo);
        ui.WinMenuSpecialRewardButton.Object.Add<ScalePulse>();
        ui.WinMenuSpecialRewardButton.Object.Active = false;
    }

    /// <summary>Once more, something else, or home.</summary>
    static void AddOthers(
        GameObject row,
        UIManager ui,
        List<GameObject> notDaily,
        List<GameObject> notInRooms
    )
    {
        notDaily.Add(row.AddButton(T("TryAgain"), ui.TryAgain, icon: "restart").Object);
        GameObject others = row.AddButton(
            T("Missions"),
            () =>
            {
                ui.ResetMarkers();
                ui.SetLastMenu((int)MenusEnum.InGameUI);
                ui.ShowMenuEnum(MenusEnum.MissionSelectionMenu);
            },
            icon: "map"
        ).Object;
        notDaily.Add(others);
        notInRooms.Add(others);
        row.AddButton(T("GoHome"), () => ui.GoToMainMenu(true), icon: "home");
    }

    /// <summary>Says why it went wrong, and makes it easy to try again.</summary>
    public static void BuildFail(GameObject root, UIManager ui)
    {
        ui.FailMenuDisableableDaily.Clear();
        ui.FailMenuDisableableMp.Clear();
        GameObject panel = root.AddDialog(T("MissionFailed"), "", Room.Huge);
        ui.FailMenuReasonText = panel.AddText("", TextStyle.Title, Tone.Bad);
        ui.FailMenuReasonText.Wrap = true;
        Row ways = panel.AddRow("Ways");
        ways.Gap = 16;
        AddOthers(ways.Object, ui, ui.FailMenuDisableableDaily, ui.FailMenuDisableableMp);
        Button again = ui.FailMenuDisableableDaily[0].Get<Button>()!;
        (again.Kind, again.IsFirst) = (ButtonKind.Main, true);
        ui.FailMenuTryAgainButton = again.Object;
        Button on = ways.Object.AddButton(T("DriveOn"), ui.DriveOn, icon: "play");
        on.IsBack = true;
        root.AddMenuKeys();
    }

    /// <summary>Between the line and the result: the vehicle rolls out.</summary>
    public static void BuildFinish(GameObject root, UIManager ui)
    {
        root.Add<CanvasGroup>().BlocksTouches = false;
        Row line = root.AddRow("Finish");
        line.Gap = 28;
        line.Get<RectArea>()!.Pin(0.5f, 0.3f);
        line.Object.Add<Appear>();
        line.Object.AddIcon("flag", Tone.Accent).Square(Room.Tiny);
        line.Object.AddText(T("Finish"), TextStyle.Display).StandsOut = true;
    }

    /// <summary>Shows the results that players meet, the longest among them, and names each.</summary>
    public static IEnumerable<string> Looks(UIManager ui)
    {
        MoneyManager.Instance!.mult = 1;
        ui.SetupWinScreen(false, 0, 0, 0);
        Run(3, 141, 1200, false, 0);
        ui.ShowRecord("-:--", false);
        yield return "Run";
        MoneyManager.Instance!.mult = 4.5f;
        Run(39, 55, 20_000, true, 15);
        ui.ShowRecord("1:15", true);
        ui.ShowUnlocked(
            string.Join(", ", Enumerable.Range(36, 3).Select(i => $"{T("CrawlTrail")} {i}"))
        );
        yield return "CrawlRecord";
        ui.ShowUnlocked("");
        (ui.lastMissionAiLevel, ui.derbyKills) = (5, 11);
        Race(1, 15, 2, 15, "DerbyComplete", 123_456);
        yield return "Derby";
        MoneyManager.Instance!.mult = 1;
        ui.WinMenuDestroyedCars!.Object.Active = false;
        Race(3, 0, 0, 0, "RaceComplete", 333);
        yield return "RaceThird";

        void Run(int number, int seconds, int reward, bool crawl, int damage) =>
            ui.SetUpMissionWinScreen(
                number + (crawl ? 10 : 0),
                seconds,
                MissionSelectionManager.Minutes(seconds),
                130,
                200,
                reward,
                crawl,
                damage,
                out _
            );

        void Race(int place, int gold, int parts, int damage, string title, int points)
        {
            ui.SetupWinScreen(true, 0, 0, 0);
            ui.SetUpRaceWinScreen(place, gold, parts, damage);
            ui.WinMenuTitleText.Content = T(title);
            ui.WinMenuRewardText.Content = PointsLine(points);
        }
    }
}
