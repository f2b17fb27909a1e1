namespace Vostrane.Game;

/// <summary>A level's missions: the list on the left, on the right the chosen one with the button that starts it.</summary>
sealed class MissionBrowser
{
    readonly GameObject list;

    /// <summary>Panel with the selected mission and its start button; hidden if there is no mission to select.</summary>
    readonly GameObject panel;
    readonly List<MissionPanelScript> rows = [];

    /// <summary>Shows the selected mission in the panel; null if there is none.</summary>
    Action? showSelected;

    /// <summary>Names of the missions, one for each row.</summary>
    readonly List<string> names = [];

    Text LevelNameText { get; }
    public MissionPanel Panel { get; }
    Button Start { get; }

    /// <summary>The row above the list of missions, with the level's name.</summary>
    Row Head { get; }

    /// <summary>
    /// The area at the upper right, above the facts about the selected mission. The level's picture can be added to it.
    /// </summary>
    public GameObject Top { get; }

    public MissionBrowser(GameObject page, UIManager ui, string start, Action starts)
    {
        Row halves = page.AddRow("Halves").Growing();
        (halves.Gap, halves.Across) = (32, Align.Stretch);
        Column left = halves.Object.AddColumn("Left").Growing(1.2f);
        Head = left.Object.AddRow("Level");
        LevelNameText = Head.Object.AddText("", TextStyle.Heading);
        GameObject frame = left.Object.AddColumn("List").Growing().Object;
        frame.Add<Box>().Surface = Surface.Panel;
        list = frame.AddScroll();
        Column right = halves.Object.AddColumn("Right").Growing();
        Top = right.Object.AddColumn("Top").Growing().Object;
        panel = right.Object.AddPanel();
        Panel = new MissionPanel(panel, ui);
        Start = panel.AddButton(start, starts, ButtonKind.Main, "play");
        Panel.Tyres.PlaceAbove(Start);
    }

    /// <summary>
    /// Adds two buttons beside the level's name that lead to the missions of the previous and the next level, and returns the row
    /// with both. <c>step</c> is called with true for the next one.
    /// </summary>
    public GameObject AddLevelSteps(Action<bool> step)
    {
        Head.Object.AddSpace();
        GameObject steps = Head.Object.AddRow("Steps").Object;
        steps.AddButton("", () => step(false), icon: "left");
        steps.AddButton("", () => step(true), icon: "right");
        return steps;
    }

    /// <summary>Brings the panel up to date, for example after the player has bought an upgrade there.</summary>
    public void Refresh() => showSelected?.Invoke();

    public void Clear(string levelName)
    {
        showSelected = null;
        LevelNameText.Content = levelName;
        rows.Clear();
        names.Clear();
        foreach (GameObject old in list.Children.ToArray())
            GameObject.Destroy(old);
        Start.Interactable = Start.IsFirst = false;
    }

    /// <summary>
    /// Adds a mission to the list. A click shows it in the panel, whose button starts it. Keys show each mission that they reach;
    /// Enter leads on to that button.
    /// </summary>
    /// <param name="offer">The mission.</param>
    /// <param name="missing">The number of missions that must be finished before it is unlocked.</param>
    /// <param name="show">Shows the mission in the panel.</param>
    public void Add(MissionOffer offer, int missing, Action show)
    {
        MissionPanelScript row = MissionPanelScript.Add(list);
        row.Show(offer, missing);
        row.MissionPanelButton.OnClick = () =>
        {
            if (!row.MissionPanelButton.IsChosen)
                Choose();
            else if (Start.Object.Active && Input.KeysWereLast)
                Start.Focus();
        };
        row.MissionPanelButton.ReachedByKeys = () =>
        {
            if (!row.MissionPanelButton.IsChosen)
                Choose();
        };
        rows.Add(row);
        names.Add(offer.Name);

        void Choose()
        {
            // The focus may come back from a purchase, and would choose another mission if it came to that one's row.
            foreach (MissionPanelScript other in rows)
                other.MissionPanelButton.IsChosen = other.MissionPanelButton.IsFirst = other == row;
            Start.Interactable = true;
            Start.ToTheLeft = row.Object;
            // A mission that was won for good is only shown, not started.
            Start.Object.Active = row.MissionPanelButton.Interactable;
            showSelected = show;
            show();
        }
    }

    /// <summary>
    /// Selects the first unfinished mission, searching from the one named <c>last</c>, which the player has just driven. If
    /// all are finished, selects the first of the list. If a mission is <c>wanted</c>, selects that one, and the next key acts
    /// on the button that starts it.
    /// </summary>
    public void ChooseFirst(string last = "", string wanted = "")
    {
        int from = Math.Max(0, names.IndexOf(last));
        int asked = names.IndexOf(wanted);
        MissionPanelScript? next =
            asked >= 0
                ? rows[asked]
                : rows.Skip(from).Concat(rows.Take(from)).FirstOrDefault(IsOpen)
                    ?? rows.FirstOrDefault();
        panel.Active = next != null;
        if (next == null)
        {
            list.AddParagraph(Labels.T("NoMissionsHere"));
            return;
        }
        // Both ends of the list lead to each other. Above it are the buttons for other levels, which nobody should reach by going on.
        (Button top, Button end) = (rows[0].MissionPanelButton, rows[^1].MissionPanelButton);
        if (top != end)
            (top.Above, end.Below) = (end.Object, top.Object);
        next!.MissionPanelButton.OnClick!();
        if (asked >= 0)
            (next.MissionPanelButton.IsFirst, Start.IsFirst) = (false, true);
    }

    static bool IsOpen(MissionPanelScript row) =>
        row.MissionPanelButton.Interactable && !row.Tick.Active;

    public void ShowSample()
    {
        for (int missing = 0; missing < 12; missing++)
            Add(
                MissionPanel.Longest(missing % 2 == 1 ? MissionKind.Race : MissionKind.Crawl),
                missing,
                () => Panel.ShowSample(false)
            );
        ChooseFirst();
    }
}
