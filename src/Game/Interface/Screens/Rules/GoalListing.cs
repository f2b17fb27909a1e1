using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>A goal in the list. It shows the goal's progress, then a button to collect the reward, and finally a tick.</summary>
public sealed class GoalListing : BaseComponent
{
    GameGoal? thisGoal;

    // Panels for the goal's three states; only one is shown.
    GameObject GoalInProgressParent = null!;
    GameObject GoalCompletedParent = null!;
    GameObject GoalCollectedParent = null!;

    Picture Icon = null!;
    Text TitleText = null!;
    Text RewardText = null!;
    Text InProgressProgressText = null!;
    Slider ProgressSlider = null!;

    internal static GoalListing Make(GameObject list)
    {
        GameObject card = list.AddInset();
        Row line = card.AddRow("Line");
        line.Gap = 24;
        GoalListing made = card.Add<GoalListing>();
        made.Icon = line.Object.AddIcon("flag", Tone.Accent);
        Column middle = line.Object.AddColumn("Goal").Growing();
        middle.Gap = 6;
        made.TitleText = middle.Object.AddText("", TextStyle.Strong);
        made.ProgressSlider = middle.Object.AddBar(0);
        made.RewardText = line.Object.AddText("", TextStyle.Strong);
        Column state = line.Object.AddColumn("State").Wide(Room.Small);
        state.Across = Align.Centre;
        made.InProgressProgressText = state.Object.AddText("", TextStyle.Heading);
        made.GoalInProgressParent = made.InProgressProgressText.Object;
        made.GoalCompletedParent = state
            .Object.AddButton(T("Collect"), made.CollectReward, ButtonKind.Main)
            .Wide(Room.Small)
            .Object;
        Row collected = state.Object.AddRow("Collected");
        collected.Object.AddIcon("check", Tone.Good);
        collected.Object.AddText(T("Claimed"), TextStyle.Body, Tone.Quiet);
        made.GoalCollectedParent = collected.Object;
        return made;
    }

    public void InitGoal(GameGoal goal)
    {
        thisGoal = goal;
        bool isOpen = !goal.completed;
        GoalInProgressParent.Active = isOpen;
        GoalCompletedParent.Active = goal is { completed: true, collected: false };
        GoalCollectedParent.Active = goal.collected;
        Icon.Sprite = Sprite.Icon(GoalInfo.IconOf(goal.goalType));
        Icon.Tone = goal.collected ? Tone.Quiet : Tone.Accent;
        TitleText.Content = GoalInfo.Describe(goal);
        RewardText.Content = Amounts.Points(goal.reward);
        InProgressProgressText.Content =
            $"{Labels.Grouped(goal.progress)} / {Labels.Grouped(goal.amountToComplete)}";
        ProgressSlider.Object.Active = isOpen;
        ProgressSlider.SetSilently((float)goal.progress / goal.amountToComplete);
    }

    void CollectReward()
    {
        if (thisGoal is not { } goal || !DailyGoals.Current.CollectGoal(goal))
            return;
        if (UIManager.GetInstance() is not { } ui)
            return;
        ui.UISM.Living()?.PlayKaching();
        ui.RefreshPointsBalance();
    }
}
