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
        // At the screen's lower edge, 430 canvas units to the right of the left corner. Neither menus nor the driving screen
        // show anything there.
        line.Object.Get<RectArea>()!.Pin(0, 1, right: 430, down: -5);
        line.Object.AddWaitMark();
        line.Object.AddText(T("Saving"), TextStyle.Small, Tone.Quiet);
    }
}
