using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>The window that lists the goals of the day.</summary>
sealed class GoalScreen : Screen
{
    readonly GameObject list;
    readonly List<GoalListing> Listings = [];

    /// <summary>Pays for all goals reached; hidden when there is nothing to collect.</summary>
    readonly Button collect;
    readonly Button ok;

    public GoalScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        GameObject panel = root.AddDialog(T("DailyGoals"), "", Room.Huge);
        list = panel.AddColumn("Goals").Object;
        panel.AddParagraph(T("GoalsInfo"));
        ok = panel.AddOk(ui, root);
        collect = ok.Object.Parent!.AddButton(" ", CollectRewards, ButtonKind.Main);
        collect.IsFirst = true;
        // OK stays at the right edge when this button goes, so a second click doesn't close the window.
        collect.Object.SiblingIndex = ok.Object.SiblingIndex;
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
        // Goals that wait to be collected come first, and those already collected last.
        if (shown.Length != goals.Count || !shown.All(goals.Contains))
            shown =
            [
                .. goals.OrderBy(static goal =>
                    goal.collected ? 2
                    : goal.completed ? 0
                    : 1
                ),
            ];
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
                }),
            ]);
            yield return $"{day[0]}";
        }
    }

    static bool IsWaiting(GameGoal goal) => goal is { completed: true, collected: false };

    void CollectRewards()
    {
        foreach (GameGoal goal in shown.Where(IsWaiting).ToArray())
            DailyGoals.Current.CollectGoal(goal);
        Ui.UISM.Living()?.PlayKaching();
        Ui.RefreshPointsBalance();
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
        int reward = goals.Where(IsWaiting).Sum(static goal => goal.reward);
        collect.Object.Active = reward > 0;
        collect.Label = T("Collect", Amounts.Points(reward));
        ok.Kind = reward > 0 ? ButtonKind.Normal : ButtonKind.Main;
    }
}
