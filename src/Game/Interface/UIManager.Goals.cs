using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>What the interface says of the day's goals outside their list.</summary>
public partial class UIManager
{
    /// <summary>How many are reached, on the main menu's way to them.</summary>
    public Text? GoalsText;

    /// <summary>There is a reward to be collected.</summary>
    public GameObject? GoalsBadge;

    public void RefreshGoalsButton()
    {
        if (GoalsText == null)
            return;
        List<GameGoal> goals = GameStateManager.Instance.savedGoals.goals;
        bool waits = goals.Exists(static goal => goal is { completed: true, collected: false });
        int done = goals.Count(static goal => goal.completed);
        GoalsText!.Content = waits ? T("GoalsToCollect") : T("GoalsReached", done, goals.Count);
        Show(GoalsBadge, waits);
    }

    /// <summary>Tells whoever drives, or works on his vehicle, that he has reached one.</summary>
    public void TellGoal(GameGoal goal)
    {
        ShowInfo(T("GoalReached", T($"{goal.goalType}")));
        RefreshGoalsButton();
    }
}
