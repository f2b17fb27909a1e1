using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>
/// The truck show's first menu: says which phase the show is in, and leads to this week's vehicles and to earlier winners.
/// </summary>
sealed class CarShowModeScreen : Screen
{
    readonly Text phase;

    /// <summary>Says on which day the next phase begins.</summary>
    readonly Text next;
    readonly Text entries;
    readonly Button look;
    readonly Button enter;

    /// <summary>Why the player can't enter his vehicle; hidden if he can.</summary>
    readonly Text hindrance;

    public CarShowModeScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        GameObject side = root.AddSide();
        side.AddText(T("TruckShow"), TextStyle.Title);
        side.AddParagraph(T("TruckShowHelp"));
        phase = side.AddParagraph("", Tone.Accent);
        next = side.AddParagraph("", Tone.Normal);
        entries = side.AddText("", TextStyle.Body, Tone.Quiet);
        hindrance = side.AddParagraph("", Tone.Normal);
        side.AddGap();
        look = side.AddItem("", "truck", LookAround, ButtonKind.Main);
        look.IsFirst = true;
        enter = side.AddItem("", "flag", ui.ShowEntrance.PrepForCarShowSubmission);
        side.AddItem(
            T("HallOfFame"),
            "trophy",
            () => ui.ShowVisit.Look(CarShowMode.HallOfFameLatest)
        );
        side.AddItem(T("KeyBack"), "back", ui.ShowVisit.GoBack).IsBack = true;
        root.AddBalances(ui);
        root.AddMenuKeys();
    }

    void LookAround() => Ui.ShowVisit.Look(TruckShow.FirstMode());

    public override void Refresh()
    {
        phase.Content = PhaseText();
        next.Content = NextPhase();
        entries.Content = T(
            "NumSubmissions",
            Ui.ShowVisit.Count,
            BackendLogin.Instance.TitleData.Show.carShowMaxParticipants
        );
        look.Label = T(TruckShow.Now == TruckShow.Phase.Voting ? "ShowVote" : "ShowLook");
        enter.Label = EnterLabel();
        enter.Object.Active = ShowEntrance.IsOpen;
        hindrance.Content = ShowEntrance.Hindrance;
        hindrance.Object.Active = hindrance.Content != "";
    }

    /// <summary>The text for the show's present phase.</summary>
    public static string PhaseText() =>
        (BackendLogin.Instance.TitleData.Show.carShowFreeMode ? T("freeShowModeP") + " " : "")
        + T(
            TruckShow.Now switch
            {
                TruckShow.Phase.Entering when ShowEntrance.IsOpen => "TruckShowSubmitNow",
                TruckShow.Phase.Entering => "TruckShowOthersSubmit",
                TruckShow.Phase.Voting => "TruckShowVoteNow",
                _ => "TruckShowOver",
            }
        );

    /// <summary>
    /// Says on which day the next phase begins, as "The vote begins on Friday."; empty if that is unknown.
    /// </summary>
    public static string NextPhase()
    {
        if (TruckShow.NextPhase is not { } next)
            return "";
        // The service counts in UTC. For a player elsewhere, the phase may begin on the evening before.
        DateTime day = next.ToLocalTime().Date;
        int ahead = (day - ShowSchedule.ShowTime.ToLocalTime().Date).Days;
        return T(
            TruckShow.Now switch
            {
                TruckShow.Phase.Entering => "VotingNotStarted",
                TruckShow.Phase.Voting => "TruckShowWinners",
                _ => "TruckShowNextShowStarts",
            },
            T(
                ahead > 1 ? $"On{day.DayOfWeek}"
                : ahead == 1 ? "Tomorrow"
                : "Today"
            )
        );
    }

    /// <summary>
    /// Label of the button that enters the selected vehicle in the truck show. It includes the entry's price in gold.
    /// </summary>
    public static string EnterLabel() =>
        T("SubmitToTruckShowButton", Amounts.Price(TruckShow.EntryPrice, Currency.Gold));

    public override IEnumerable<string> Looks()
    {
        enter.Object.Active = true;
        yield return "";
    }
}
