using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>A window with a question and two answers, and optionally a text field.</summary>
sealed class SmallYesNoModal : Screen
{
    readonly Text text;

    public Button YesButton { get; }
    public Button NoButton { get; }
    public InputField? Field { get; }

    public SmallYesNoModal(GameObject root, UIManager ui, bool hasField = false)
        : base(root, ui)
    {
        GameObject panel = root.AddDialog("", "", Room.Large);
        text = panel.AddParagraph("", Tone.Normal);
        if (hasField)
            Field = panel.AddField("", "");
        Row row = panel.AddRow("Buttons");
        row.Object.AddSpace();
        NoButton = row.Object.AddButton(T("No"), () => ui.Leave(root)).Wide(Room.Small);
        NoButton.IsBack = true;
        YesButton = row
            .Object.AddButton(T("Yes"), () => ui.Leave(root), ButtonKind.Main)
            .Wide(Room.Small);
        YesButton.IsFirst = true;
        if (!hasField)
            return;
        Field!.Confirmed += YesButton.Click;
        Field.Cancelled += NoButton.Click;
    }

    /// <summary>Shows a new question, and replaces the actions of the previous one.</summary>
    /// <param name="question">The text.</param>
    /// <param name="yesAction">Called if the player agrees.</param>
    /// <param name="noAction">Called if he doesn't.</param>
    /// <param name="fieldText">First content of the text field, if the window has one.</param>
    public void SetupModal(string question, Action? yesAction, Action? noAction, string fieldText)
    {
        text.Content = question;
        YesButton.OnClick = yesAction;
        NoButton.OnClick = noAction;
        Offer("Yes");
        Choose(YesButton);
        if (Field == null)
            return;
        Offer("Ok");
        Field!.Content = fieldText;
        Field.BeginReplacing();
    }

    /// <summary>
    /// Chooses the button that gets the focus when the question appears. If an answer to the question before still has it, the focus
    /// moves on, so that a second press of the same key doesn't answer both.
    /// </summary>
    public void Choose(Button first)
    {
        (YesButton.IsFirst, NoButton.IsFirst) = (first == YesButton, first == NoButton);
        if (Interface.HasFocusIn(Root))
            first.Focus();
    }

    /// <summary>Labels the two buttons. The second one reads "No" if the first reads "Yes", and otherwise "Back".</summary>
    /// <param name="deed">Text id of the first button's label.</param>
    public void Offer(string deed)
    {
        YesButton.Label = T(deed);
        NoButton.Label = T(deed == "Yes" ? "No" : "KeyBack");
    }
}
