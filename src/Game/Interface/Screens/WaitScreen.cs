namespace Vostrane.Game;

/// <summary>Blocks all clicks while the game is busy, and shows what it is waiting for.</summary>
sealed class WaitScreen : Screen
{
    readonly Text text;

    public WaitScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        Row row = root.AddDialog("", "", Room.Medium).AddRow();
        row.Object.AddWaitMark();
        text = row.Object.AddParagraph("", Tone.Normal).Growing();
    }

    public void Tell(string reason) => text.Content = reason;
}
