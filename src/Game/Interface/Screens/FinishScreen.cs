using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>
/// Shows the word "Finish" while the vehicle rolls to a stop after the finish line, and after a derby how it ended. The
/// screen with the result follows.
/// </summary>
sealed class FinishScreen : Screen
{
    /// <summary>The flag beside the word "Finish"; hidden after derbies, which have no finish line.</summary>
    readonly Picture flag;
    readonly Text words;

    public FinishScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        root.Add<CanvasGroup>().BlocksTouches = false;
        Row line = root.AddRow("Finish");
        line.Gap = 28;
        line.Get<RectArea>()!.Pin(0.5f, 0.3f);
        line.Object.Add<Appear>();
        flag = line.Object.AddIcon("flag", Tone.Accent).Square(Room.Tiny);
        words = line.Object.AddText(T("Finish"), TextStyle.Display);
        words.StandsOut = true;
    }

    public void Show(RunResult result)
    {
        flag.Object.Active = result.Kind.HasWay;
        words.Content = result.Kind.HasWay ? T("Finish") : result.Kind.TitleOf(result);
    }
}
