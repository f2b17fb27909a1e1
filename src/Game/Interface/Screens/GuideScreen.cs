using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>
/// A message from the guide who leads new players through the game. Its only button closes it and continues with the next
/// task.
/// </summary>
sealed class GuideScreen : Screen
{
    /// <summary>The picture of the guide himself. Another person may stand in his place.</summary>
    public const string Guide = "Guide";

    readonly Picture face;
    readonly Text CharMsgTitle;
    readonly Text CharMsgLong;
    readonly Button CharMsgButton;

    public GuideScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        GameObject panel = root.AddDialog("", "", Room.Huge);
        Row halves = panel.AddRow("Guide");
        (halves.Gap, halves.Across) = (40, Align.Stretch);
        GameObject frame = halves.Object.AddInset();
        (frame.Name, frame.Get<Column>()!.Padding) = ("Portrait", Vector2.Zero);
        frame.Get<Column>()!.Along = Align.End;
        face = frame.AddPicture(Sprites.At($"Interface/{Guide}")!).Wide(Room.Small);
        (face.Covers, face.IsRound) = (true, true);
        Column words = halves.Object.AddColumn("Words").Growing();
        words.Gap = 20;
        CharMsgTitle = words.Object.AddText(" ", TextStyle.Title, Tone.Accent);
        CharMsgTitle.Wrap = true;
        CharMsgLong = words.Object.AddParagraph("", Tone.Normal);
        words.Object.AddSpace();
        Row foot = words.Object.AddRow("Buttons");
        foot.Object.AddSpace();
        CharMsgButton = foot.Object.AddButton(T("GuideGoOn"), null, ButtonKind.Main, "play");
        (CharMsgButton.IsBack, CharMsgButton.IsFirst) = (true, true);
        CharMsgButton.Wide(Room.Small);
    }

    /// <param name="title">The message's title.</param>
    /// <param name="message">The message.</param>
    /// <param name="buttonAction">What follows when the message is closed.</param>
    /// <param name="about">Name of the picture of whom the message is about.</param>
    public void Tell(string title, string message, Action? buttonAction, string about = Guide)
    {
        face.Sprite = Sprites.At($"Interface/{about}")!;
        (CharMsgTitle.Content, CharMsgLong.Content) = (title, message);
        CharMsgButton.OnClick = () =>
        {
            Ui.HideModalEnum(ModalsEnum.CharacterMessage);
            buttonAction?.Invoke();
        };
    }
}
