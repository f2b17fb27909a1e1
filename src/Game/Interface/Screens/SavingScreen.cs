using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Shows at the bottom of the screen that the game is being saved.</summary>
sealed class SavingScreen : Screen
{
    public SavingScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        root.Add<CanvasGroup>().BlocksTouches = false;
        Row line = root.AddRow("Line");
        // Place the text at the bottom of the screen, 430 canvas units from its left edge, because neither the menus nor the
        // driving screen show anything there.
        line.Object.Get<RectArea>()!.Pin(0, 1, right: 430, down: -5);
        line.Object.AddWaitMark();
        line.Object.AddText(T("Saving"), TextStyle.Small, Tone.Quiet);
    }
}
