using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>A row in a list of missions, with the mission's name, reward, difficulty and other facts.</summary>
public sealed class MissionPanelScript : BaseComponent
{
    Text MissionNumberText = null!;
    Text DescriptionText = null!;
    Text RewardNumbersText = null!;
    Text TimeLimitNumbersText = null!;
    Text OpponentsNumbersText = null!;
    Text LapsNumbersText = null!;
    Text DifficultyText = null!;

    /// <summary>Name of the character who needs the mission done, with a sign before it.</summary>
    Text WantedByText = null!;
    public Text UnlockerText { get; private set; } = null!;
    public GameObject Tick { get; private set; } = null!;
    public Button MissionPanelButton { get; private set; } = null!;

    internal static MissionPanelScript Add(GameObject list)
    {
        Button button = list.AddButton("", null, ButtonKind.Card);
        button.Area.Least = new Vector2(0, 84);
        Row line = button.Object.AddRow("Line");
        (line.Padding, line.Gap) = (new Vector2(24, 0), 26);
        line.Get<RectArea>()!.Fill();
        MissionPanelScript made = button.Object.Add<MissionPanelScript>();
        made.MissionPanelButton = button;
        made.MissionNumberText = line.Object.AddText("", TextStyle.Figure).Wide(Room.Tiny);
        Column middle = line.Object.AddColumn("Facts").Growing();
        middle.Gap = 2;
        made.DescriptionText = middle.Object.AddText("", TextStyle.Strong);
        Row facts = middle.Object.AddRow("Small");
        facts.Gap = 22;
        made.RewardNumbersText = facts.Object.AddText("", TextStyle.Small);
        made.TimeLimitNumbersText = Fact("timer");
        made.LapsNumbersText = Fact("restart");
        made.OpponentsNumbersText = Fact("truck");
        made.DifficultyText = facts.Object.AddText("", TextStyle.Small);
        made.WantedByText = Fact("people", Tone.Accent);
        made.UnlockerText = line.Object.AddText("", TextStyle.Small, Tone.Quiet);
        made.Tick = line.Object.AddIcon("check", Tone.Good).Object;
        return made;

        Text Fact(string icon, Tone tone = Tone.Quiet)
        {
            Row pair = facts.Object.AddRow(icon);
            pair.Gap = 6;
            pair.Object.AddIcon(icon, tone).Area.Size = new Vector2(20);
            return pair.Object.AddText("", TextStyle.Small, tone);
        }
    }

    /// <summary>
    /// Shows a mission in this row. If it is a locked crawl, also shows how many other missions must be done first.
    /// </summary>
    internal void Show(MissionOffer shown, int missing)
    {
        bool asRace = shown.Kind.HasRivals;
        MissionNumberText.Content = $"{shown.Kind.NumberOf(shown.Number)}";
        DescriptionText.Content = shown.Description;
        RewardNumbersText.Content = Amounts.Points(shown.PointsNow);
        Set(TimeLimitNumbersText, !asRace, MissionSelectionManager.Minutes(shown.TimeLimit));
        Set(LapsNumbersText, asRace && shown.Laps > 0, $"{shown.Laps}");
        Set(OpponentsNumbersText, asRace, $"{shown.Opponents}");
        DifficultyText.Object.Active = asRace;
        DifficultyText.Content = MissionSelectionManager.GetLevelDifficulty(
            shown.Level,
            shown.AiLevel,
            out Color colour
        );
        // The difficulty's colour is mixed with white, because pure red is hard to read on a dark row.
        DifficultyText.Colour = Color.Lerp(colour, Color.White, 0.35f);
        string? who = Favour.WhoNeeds(shown.Name);
        Set(WantedByText, who is not null, who is null ? "" : T(who));
        bool open = missing == 0 && !shown.IsSpent;
        UnlockerText.Object.Active = !open;
        UnlockerText.Content = shown.IsSpent
            ? T("MissionOnlyOnce")
            : T("MoreCompletionsRequired", missing);
        MissionPanelButton.Interactable = open;
        // Fades a locked mission's row, except for the text that says how to unlock it. One that was won and can't be won
        // again keeps its colours: it is a success.
        foreach (GameObject part in MissionPanelButton.Object.Children[0].Children)
            if (part != UnlockerText.Object)
                part.GetOrAdd<CanvasGroup>().Alpha = missing == 0 ? 1 : 0.5f;
        Tick.Active = shown.IsDone;

        static void Set(Text text, bool show, string content)
        {
            text.Object.Parent!.Active = show;
            text.Content = content;
        }
    }
}
