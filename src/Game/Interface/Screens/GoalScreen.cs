using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>The day's goals, and the main menu's way to them.</summary>
static class GoalScreen
{
    public static void Build(GameObject root, UIManager ui)
    {
        GameObject panel = root.AddDialog(T("DailyGoals"), "", Room.Huge);
        panel.AddColumn("Goals").Object.Add<GoalManager>();
        panel.AddParagraph(T("GoalsInfo"));
        panel.AddOk(ui, root);
    }

    public static void AddButton(GameObject parent, UIManager ui)
    {
        Button card = parent
            .AddCard(
                LoadingScreen.Picture("Interface/Loading1"),
                T("DailyGoals"),
                " ",
                () => ui.ShowModalEnum(ModalsEnum.DailyGoals)
            )
            .Wide(Room.Medium);
        ui.GoalsText = card.Object.GetAllInChildren<Text>(true).Last();
        Picture waits = card.Object.AddIcon("star", Tone.Accent);
        waits.Area.Pin(1, 0, right: -20, down: 18);
        ui.GoalsBadge = waits.Object;
        card.Object.Add<WhenShown>().Act = ui.RefreshGoalsButton;
    }
}
