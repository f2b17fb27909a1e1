/*
 * Builds the leaderboard dialog and hands its texts to a LeaderboardModal on the same panel, whose
 * CycleBoard the stepper calls to change boards.
 */
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>The best players of one board, with the ways to the next.</summary>
static class LeaderboardScreen
{
    public static void Build(GameObject root, UIManager ui)
    {
        GameObject panel = root.AddDialog(T("Leaderboards"), "", Room.Large);
        LeaderboardModal board = panel.Add<LeaderboardModal>();
        board.BoardTypeText = panel.AddStepper(board.CycleBoard).Name;
        GameObject list = panel.AddScroll();
        list.GetInParents<ScrollView>(true)!.Tall(Room.Medium);
        Row columns = list.AddRow("Columns");
        (columns.Across, columns.Gap) = (Align.Start, 24);
        board.NumbersText = Column(Tone.Quiet);
        board.NamesText = Column(Tone.Normal).Growing();
        board.ValuesText = Column(Tone.Accent);
        board.ValuesText.Across = Align.End;
        panel.AddOk(ui, root);

        // Runs for the numbers, the names and the values in turn, which sets their order in the
        // row; the caller then adjusts growth and alignment.
        Text Column(Tone tone)
        {
            Text text = columns.Object.AddText("", TextStyle.Body, tone);
            text.Wrap = true;
            return text;
        }
    }
}
