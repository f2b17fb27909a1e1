using Vostrane.Backend;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Shows the leaderboards one at a time: the best players by one statistic.</summary>
sealed class LeaderboardModal : Screen
{
    const int Places = 50;

    public List<string> LeaderboardNameList =
    [
        // These boards rank figures from the players' own saved games, which can be forged, so they exist only without a
        // server.
        .. BackendLogin.Instance.Server is null ? (string[])["Richest", "Most Vehicles"] : [],
        // Leaderboards of the drag strips, each with and without nitrous. The empty name is the usual strip: an eighth of a
        // mile on tarmac.
        .. from strip in (string[])["", "Quarter", "Mile", "GrassEighth", "MudEighth", "SandEighth"]
        from figure in (string[])["TimeFastest", "SpeedFastest"]
        from motor in (string[])["", "Motor"]
        select strip + figure + motor,
    ];
    public int currentBoard;

    /// <summary>The player's own rank on the leaderboard, counted from 0; -1 if he has none.</summary>
    int ownPlace = -1;
    readonly Text BoardTypeText;
    public Text NumbersText { get; }
    readonly Text NamesText;
    public Text ValuesText { get; }

    public LeaderboardModal(GameObject root, UIManager ui)
        : base(root, ui)
    {
        GameObject panel = root.AddDialog(T("Leaderboards"), "", Room.Large);
        BoardTypeText = panel.AddStepper(CycleBoard).Name;
        GameObject list = panel.AddScroll();
        list.GetInParents<ScrollView>(true)!.Tall(Room.Medium);
        Row columns = list.AddRow("Columns");
        (columns.Across, columns.Gap) = (Align.Start, 24);
        NumbersText = Column(Tone.Quiet);
        NamesText = Column(Tone.Normal).Growing();
        ValuesText = Column(Tone.Accent);
        ValuesText.Across = Align.End;
        panel.AddOk(ui, root);

        Text Column(Tone tone)
        {
            Text text = columns.Object.AddText("", TextStyle.Body, tone);
            text.Wrap = true;
            return text;
        }
    }

    protected override void Open() => ShowLeaderboard(0);

    void ShowLeaderboard(int id)
    {
        currentBoard = id;
        RequestLeaderboard(LeaderboardNameList[id]);
    }

    /// <summary>Moves to the next or previous board; after the last comes the first.</summary>
    public void CycleBoard(bool forwards)
    {
        int boards = LeaderboardNameList.Count;
        ShowLeaderboard((currentBoard + (forwards ? 1 : boards - 1)) % boards);
    }

    void RequestLeaderboard(string leaderboardName)
    {
        NumbersText.Content = ValuesText.Content = "";
        NamesText.Content = Labels.T("Loading");
        BoardTypeText.Content = TextManager.GetText(leaderboardName);
        BackendLogin account = BackendLogin.Instance;
        // Sends the player's current statistics first, so that the leaderboard doesn't show those from the game's start.
        account.PlayerFigures.ReportRiches();
        account.PlayerFigures.Send();
        account.Client.Ask(
            player => player.OwnPlace(leaderboardName),
            place => ownPlace = place?.Position ?? -1
        );
        account.Client.Ask(
            player => player.Leaderboard(leaderboardName, 0, Places),
            entries => UpdateBoard(entries, leaderboardName),
            static error => Log.Warning($"Something went wrong with your API call. {error.Report}")
        );
    }

    /// <summary>Shows the screen with long names and values, to check that they fit.</summary>
    public override IEnumerable<string> Looks()
    {
        UpdateBoard(
            [
                .. Enumerable
                    .Range(0, 12)
                    .Select(static i => new LeaderboardEntry(
                        "Mudlark of the northern ridge123456"[i..],
                        i,
                        987_654_321 / (i + 1)
                    )),
            ],
            LeaderboardNameList[0]
        );
        yield return "";
    }

    void UpdateBoard(IReadOnlyList<LeaderboardEntry> entries, string leaderboardName)
    {
        if (NamesText == null)
            return;
        LeaderboardType type = Leaderboards.TypeOf(leaderboardName);
        NumbersText.Content = Lines(static (_, place) => $"{place}");
        NamesText.Content =
            entries.Count == 0
                ? Labels.T("NobodyYet")
                : Lines(
                    (entry, _) =>
                        Leaderboards.NameOf(entry.DisplayName, 6)
                        ?? Labels.T(entry.Position == ownPlace ? "You" : "Playername")
                );
        ValuesText.Content = Lines(
            (entry, _) =>
                Leaderboards.Format(entry.StatValue, type)
                + (type == LeaderboardType.Speed ? "MPH" : "")
        );
        BoardTypeText.Content = TextManager.GetText(leaderboardName);

        string Lines(Func<LeaderboardEntry, int, string> line) =>
            string.Join("\n", entries.Select((entry, i) => line(entry, i + 1)));
    }
}
