using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Says in a corner that the game is being saved.</summary>
sealed class SavingScreen : Screen
{
    public SavingScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        root.Add<CanvasGroup>().BlocksTouches = false;
        Row line = root.AddRow("Line");
        line.Object.Get<RectArea>()!.Pin(1, 1, right: -48, down: -40);
        line.Object.AddWaitMark();
        line.Object.AddText(T("Saving"), TextStyle.Small, Tone.Quiet);
    }
}
