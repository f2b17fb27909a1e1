using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>A goal in the list. It shows the goal's progress, and a tick once it is reached and paid.</summary>
public sealed class GoalListing : BaseComponent
{
    // Panels for a goal's states, of which only one is shown: in progress, and reached and paid.
    GameObject GoalInProgressParent = null!;
    GameObject GoalCollectedParent = null!;

    Picture Icon = null!;
    Text TitleText = null!;

    /// <summary>What the player needs to know to reach the goal; hidden for most goals.</summary>
    Text Hint = null!;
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
        made.TitleText.Wrap = true;
        made.Hint = middle.Object.AddText("", TextStyle.Small, Tone.Quiet);
        made.Hint.Wrap = true;
        made.ProgressSlider = middle.Object.AddBar(0);
        made.RewardText = line.Object.AddText("", TextStyle.Strong);
        Column state = line.Object.AddColumn("State").Wide(Room.Small);
        state.Across = Align.Centre;
        made.InProgressProgressText = state.Object.AddText("", TextStyle.Heading);
        made.GoalInProgressParent = made.InProgressProgressText.Object;
        Row collected = state.Object.AddRow("Collected");
        collected.Object.AddIcon("check", Tone.Good);
        collected.Object.AddText(T("Claimed"), TextStyle.Body, Tone.Quiet);
        made.GoalCollectedParent = collected.Object;
        return made;
    }

    public void InitGoal(GameGoal goal)
    {
        int progress = goal.completed ? goal.amountToComplete : goal.progress;
        GoalInProgressParent.Active = !goal.collected;
        GoalCollectedParent.Active = goal.collected;
        Icon.Sprite = Sprite.Icon(GoalInfo.IconOf(goal.goalType));
        Icon.Tone = goal.collected ? Tone.Quiet : Tone.Accent;
        TitleText.Content = GoalInfo.Describe(goal);
        RewardText.Content = Amounts.Points(goal.reward);
        InProgressProgressText.Content =
            $"{Labels.Grouped(progress)} / {Labels.Grouped(goal.amountToComplete)}";
        // The bar stays when the goal is reached, so that the rows keep their height and their places.
        ProgressSlider.SetSilently((float)progress / goal.amountToComplete);
        Hint.Object.Active = false;
        if (!goal.completed && goal.goalType == GoalInfo.GoalTypes.GetMuddy)
            ShowDirt();
    }

    /// <summary>
    /// Shows the progress of the goal to get dirty and where there is mud, or that a protective coat keeps the dirt off the
    /// vehicle that the player drives.
    /// </summary>
    void ShowDirt()
    {
        if (GarageManager.Instance.garageData.ownedVehicles is not { Count: > 0 })
            return;
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        float share = DailyGoals.DirtToday;
        ProgressSlider.SetSilently(share);
        InProgressProgressText.Content = $"{(int)(100 * share)} %";
        float coated = MathF.Max(build.WaxKmsLeft, build.HydroCoatKmsLeft);
        Hint.Object.Active = true;
        Hint.Content =
            coated > 0.1f
                ? T("CoatingKeepsClean", VehicleNames.Of(build), Distance(coated))
                : T("DeepMudIsDirty");
    }
}
