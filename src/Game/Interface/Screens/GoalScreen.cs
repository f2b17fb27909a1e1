using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>The window that lists the goals of the day.</summary>
sealed class GoalScreen : Screen
{
    readonly GameObject list;
    readonly List<GoalListing> Listings = [];

    public GoalScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        GameObject panel = root.AddDialog(T("DailyGoals"), "", Room.Huge);
        list = panel.AddColumn("Goals").Object;
        panel.AddParagraph(T("GoalsInfo"));
        panel.AddOk(ui, root);
    }

    /// <summary>
    /// The goals in the order of the rows. It stays while the window is open, so that no row moves while the player reads.
    /// </summary>
    GameGoal[] shown = [];

    protected override void Open()
    {
        shown = [];
        Refresh();
    }

    public override void Refresh()
    {
        var goals = DailyGoals.Current.savedGoals.goals;
        // Goals already reached come last.
        if (shown.Length != goals.Count || !shown.All(goals.Contains))
            shown = [.. goals.OrderBy(static goal => goal.completed)];
        Show(shown);
    }

    /// <summary>Shows every kind of goal once, five at a time, since a day's goals are drawn by chance.</summary>
    public override IEnumerable<string> Looks()
    {
        foreach (
            GoalInfo.GoalTypes[] day in Enumerable
                .Range(0, GoalInfo.LastDrawn + 1)
                .Select(static type => (GoalInfo.GoalTypes)type)
                .Chunk(5)
        )
        {
            Show([
                .. day.Select(type => new GameGoal
                {
                    goalType = type,
                    reward = 12_000,
                    amountToComplete = GoalInfo.typicalAmounts[(int)type] * 2,
                    completed = type == day[0],
                    collected = type == day[0],
                }),
            ]);
            yield return $"{day[0]}";
        }
    }

    void Show(GameGoal[] goals)
    {
        while (Listings.Count < goals.Length)
            Listings.Add(GoalListing.Make(list));
        for (int i = 0; i < Listings.Count; i++)
        {
            Listings[i].Object.Active = i < goals.Length;
            if (i < goals.Length)
                Listings[i].InitGoal(goals[i]);
        }
    }
}
