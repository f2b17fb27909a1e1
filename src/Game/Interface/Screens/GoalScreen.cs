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

    public override void Refresh()
    {
        List<GameGoal> goals = DailyGoals.Current.savedGoals.goals;
        while (Listings.Count < goals.Count)
            Listings.Add(GoalListing.Make(list));
        for (int i = 0; i < Listings.Count; i++)
        {
            Listings[i].Object.Active = i < goals.Count;
            if (i < goals.Count)
                Listings[i].InitGoal(goals[i]);
        }
    }
}
