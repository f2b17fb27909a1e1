using System.Globalization;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>The screen after a failed run: it says why, and offers to try again.</summary>
sealed class FailScreen : Screen
{
    readonly Text reason;

    /// <summary>How far the player came: his checkpoints, and the distance left to the finish.</summary>
    readonly Text reached;

    /// <summary>What the player was paid for his place, and the place that is enough next time.</summary>
    readonly Text consolation;

    /// <summary>
    /// Advice for a driver whose time ran out because his wheels were spinning in mud or on stones, or in deep water. After a lost
    /// race it names the player's most costly mistake.
    /// </summary>
    readonly Text advice;
    readonly TyreAdvice tyres;
    readonly HandlingAdvice handling;
    readonly Button again;
    readonly Button missions;
    readonly Button on;

    /// <summary>Leads to the character who waits for the player in this level.</summary>
    readonly Button visit;

    /// <summary>The number of that character's series of missions; null if nobody waits.</summary>
    int? track;

    public FailScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        GameObject panel = root.AddDialog(T("MissionFailed"), "", Room.Huge);
        reason = panel.AddText("", TextStyle.Title, Tone.Bad);
        reason.Wrap = true;
        reached = panel.AddText("", TextStyle.Strong);
        reached.Wrap = true;
        consolation = panel.AddText("", TextStyle.Strong, Tone.Good);
        consolation.Wrap = true;
        advice = panel.AddParagraph("");
        tyres = new TyreAdvice(panel, ui);
        handling = new HandlingAdvice(panel);
        visit = panel.AddButton("", Visit, icon: "people");
        Row ways = panel.AddRow("Ways");
        (ways.Gap, ways.HasEnds) = (16, true);
        (again, missions, Button home) = WinScreen.AddOthers(ways.Object, ui);
        (again.Kind, again.IsFirst) = (ButtonKind.Main, true);
        tyres.PlaceAbove(again);
        on = ways.Object.AddButton(T("DriveOn"), ui.RunOutcome.DriveOn, icon: "play");
        handling.PlaceAbove(again, missions, home, on);
        root.AddBalances(ui, caption: T("BalanceAfter"));
        root.AddMenuKeys();
    }

    void Visit()
    {
        if (track is { } series)
            Ui.Story.Visit(series);
    }

    public void Show(string text)
    {
        reason.Content = text;
        Mission? mission = MissionController.Current.Living()?.lastMission;
        // Somebody whose mission was lost is glad of another try in a better truck, even if it was his first.
        SpecialMission? host = mission is SpecialMission lost
            ? lost
            : SpecialMissionManager.Find(static next => next is { Stage: > 0, IsWaiting: false });
        track = host == null ? null : host!.thisSpecialMissionTrack;
        if (text == T("FAILTEXT5") && TellOfLostRace(mission) is { } place)
            (reached.Object.Active, reached.Content) = (true, place);
        else
            ShowReached(mission);
        Comfort(mission);
        string? tip = text == T("FAILTEXT1") && mission.Living() is { } late ? TipFor(late) : null;
        (advice.Object.Active, advice.Content) = (tip is not null, tip ?? "");
        if (mission == null || Session.Current.dailyRaceMode)
            tyres.Hide();
        else
            tyres.Show(new MissionOffer(mission!));
        OfferHandling(mission);
    }

    void Comfort(Mission? mission)
    {
        int points = mission != null ? mission!.PaidForPlace : 0;
        consolation.Content = points > 0 ? T("PaidForPlace", Amounts.Points(points)) : "";
        if (mission is SpecialMission { IsLenient: true } story)
            consolation.Content += $" {story.TellOfLenience()}";
        consolation.Object.Active = consolation.Content != "";
    }

    /// <summary>The advice against the trouble that cost the player most of his time in a mission; null if he had none.</summary>
    static string? TipFor(Mission mission) =>
        mission.Trouble.WorstDelay switch
        {
            (Setback.Water, _) => T("DrownedAdvice", KeyGuide.NameOf(Keys.Reset)),
            (Setback.Tipping, _) => T("TippedAdvice", KeyGuide.NameOf(Keys.Reset)),
            (Setback.SoftGround, _) => mission.ShowsWay
                ? T("SlowAdvice", KeyGuide.NameOf(Keys.Range), KeyGuide.NameOf(Keys.Winch))
                : null,
            (Setback.MissedCheckpoint, var lost) => T(
                "MissedAdvice",
                Maths.Round(lost),
                KeyGuide.NameOf(Keys.Reset)
            ),
            { } putBack => WinScreen.Tell(putBack),
            null => null,
        };

    /// <summary>Offers the handling help if the player has lost a race beside the road, and says what that cost him.</summary>
    void OfferHandling(Mission? mission)
    {
        handling.Hide();
        // The page makes one offer at a time.
        if (tyres.IsShown || mission is not { Kind.IsRace: true } || Session.Current.ftueActive)
            return;
        (Setback What, float Seconds) worst = mission.Trouble.FindWorst(false, false);
        handling.Show(worst);
        if (handling.IsShown)
            (advice.Object.Active, advice.Content) = (true, WinScreen.Tell(worst));
    }

    /// <summary>A sentence with the player's place and his time behind the winner; null if the race wasn't driven to its end.</summary>
    static string? TellOfLostRace(Mission? mission)
    {
        RaceTime[] times = mission is { Kind.IsRace: true } ? mission.Times() : [];
        int place = Array.FindIndex(times, static time => time.IsPlayer);
        return place > 0 && times[place].Seconds - times[0].Seconds is { } late
            ? T(
                "LostRace",
                Amounts.AddOrdinal(place + 1),
                late.ToString("F1", CultureInfo.InvariantCulture)
            )
            : null;
    }

    void ShowReached(Mission? mission)
    {
        (int passed, int all) = mission != null ? mission.Status.Checkpoints : default;
        reached.Object.Active = passed > 0;
        if (passed > 0)
            reached.Content = mission!.ShowsWay
                ? T("FailedAt", passed, all, Metres(mission.ToFinish))
                : T("DoneOf", passed, all);
    }

    protected override void Open()
    {
        // Hide the button "Drive on" during the tutorial, because the player then has to repeat the first drive or choose
        // another one.
        on.Object.Active = !Session.Current.ftueActive;
        (on.IsBack, again.IsBack) = (!Session.Current.ftueActive, Session.Current.ftueActive);
        missions.Object.Active =
            Session.Current is { dailyRaceMode: false, ftueActive: false }
            && !MultiplayerManager.InRoom;
        visit.Object.Active = missions.Object.Active && track is not null;
        if (track is { } series)
            visit.Label = Story.TellWay(series);
    }

    public override IEnumerable<string> Looks()
    {
        Show(T("FAILTEXT2"));
        tyres.ShowSample();
        (visit.Object.Active, visit.Label) = (true, Story.TellWay(2));
        yield return "";
        Show(T("FAILTEXT5"));
        tyres.Hide();
        (reached.Object.Active, reached.Content) = (true, T("LostRace", "4th", "12.3"));
        (consolation.Object.Active, consolation.Content) = (
            true,
            $"{T("PaidForPlace", Amounts.Points(1450))} {T("StoryLenient", T("StoryBruno"), 2)}"
        );
        (advice.Object.Active, advice.Content) = (
            true,
            WinScreen.Tell((Setback.BesideTheRoad, 24))
        );
        handling.ShowSample();
        yield return "RaceBesideTheRoad";
    }
}
