using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>
/// Shows the word "Finish" while the vehicle rolls to a stop after the finish line. The screen with the result follows.
/// </summary>
sealed class FinishScreen : Screen
{
    public FinishScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        root.Add<CanvasGroup>().BlocksTouches = false;
        Row line = root.AddRow("Finish");
        line.Gap = 28;
        line.Get<RectArea>()!.Pin(0.5f, 0.3f);
        line.Object.Add<Appear>();
        line.Object.AddIcon("flag", Tone.Accent).Square(Room.Tiny);
        line.Object.AddText(T("Finish"), TextStyle.Display).StandsOut = true;
    }
}
