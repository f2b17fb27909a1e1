namespace Vostrane.Game;

/// <summary>The part of the interface's manager that shows messages to the player and asks him questions.</summary>
public partial class UIManager
{
    /// <summary>Seconds after the game's start during which messages about failures, such as a failed login, aren't shown.</summary>
    const double QuietStart = 10;

    /// <summary>Text id of a message to show as soon as the first menu is open; null if there is none.</summary>
    public string? queuedModalGetText { get; private set; }
    Func<bool>? isQueuedStillTrue;

    public void ShowSmallInfoModal(string text, Action? onOk = null)
    {
        ScreenOf<MessageScreen>(ModalsEnum.SmallInfoModal).Tell(text, onOk);
        ShowModalEnum(ModalsEnum.SmallInfoModal);
    }

    public void ShowSmallInfoModalWithGetText(string textId)
    {
        bool early = textId.Contains("Failed") || textId.Contains("ThanksForSubscribing");
        if (!early || Clock.RealTime >= QuietStart)
            ShowSmallInfoModal(TextManager.GetText(textId));
    }

    public void ShowSmallInfoModalWithGetText(string textId, Action? onOk) =>
        ShowSmallInfoModal(TextManager.GetText(textId), onOk);

    public static void ShowSmallInfoModalWithGetTextS(string textId, Action? onOk) =>
        GetInstance()?.ShowSmallInfoModalWithGetText(textId, onOk);

    /// <summary>
    /// Queues a message. One that may become untrue is news for the yard: it waits until the player is there, as a race in a level
    /// would start behind it, and is only shown if it is still true then.
    /// </summary>
    public void QueueSmallInfoModalWithGetText(string textId, Func<bool>? isStillTrue = null) =>
        (queuedModalGetText, isQueuedStillTrue) = (textId, isStillTrue);

    /// <summary>Shows the queued message, if there is one. Called once the first menu is open.</summary>
    internal void TellQueued()
    {
        if (!isMenu && isQueuedStillTrue != null)
            return;
        if (queuedModalGetText is { } queued && isQueuedStillTrue?.Invoke() != false)
            ShowSmallInfoModal(TextManager.GetText(queued));
        queuedModalGetText = null;
    }

    public void ShowLargeInfoModalWithGetText(string textId)
    {
        ScreenOf<MessageScreen>(ModalsEnum.LargeInfoModal)
            .Tell(TextManager.GetText(textId) + TextManager.GetText("InfoAlwaysAvailable"));
        ShowModalEnum(ModalsEnum.LargeInfoModal);
    }

    /// <summary>Shows the scrolling list of people who worked on the game.</summary>
    public void ShowCredits()
    {
        ShowLargeInfoModalWithGetText("SongCredit");
        ScreenOf<MessageScreen>(ModalsEnum.LargeInfoModal).Rolls = true;
    }

    /// <summary>
    /// Shows a line of text that disappears by itself: at the bottom of the screen if <c>atFoot</c> is true, otherwise in its
    /// upper part.
    /// </summary>
    public void ShowInfo(string text, bool atFoot = false)
    {
        ShowModalEnum(ModalsEnum.SmallInfoText);
        ScreenOf<PassingText>(ModalsEnum.SmallInfoText).Tell(text, atFoot);
    }

    /// <summary>
    /// Asks the player a question with two buttons. deed is the text id of the first button's label; without it, the buttons
    /// read "Yes" and "No".
    /// </summary>
    public void ShowSmallYesNoModal(
        string text,
        Action? onYes,
        Action? onNo,
        string deed = "Yes"
    ) => Ask(ModalsEnum.SmallYesNoModal, text, onYes, onNo, "").Offer(deed);

    public void ShowSmallYesNoModalWithGetText(
        string textId,
        Action? onYes,
        Action? onNo,
        string deed = "Yes"
    ) => ShowSmallYesNoModal(TextManager.GetText(textId), onYes, onNo, deed);

    /// <summary>Ends the game, if the player agrees.</summary>
    public void AskToQuit() => ShowSmallYesNoModalWithGetText("QuitQ", Loop.Quit, null, "Quit");

    public static void ShowSmallYesNoModalWithGetTextS(
        string textId,
        Action? onYes,
        Action? onNo
    ) => GetInstance()?.ShowSmallYesNoModalWithGetText(textId, onYes, onNo);

    /// <summary>
    /// Asks whether unsaved work may be lost, or gold spent. The answer "No" has the focus, because many players press the
    /// button to go back and the one to confirm without reading.
    /// </summary>
    public void AskBeforeLoss(string text, Action onYes, string deed = "Yes")
    {
        SmallYesNoModal question = Ask(ModalsEnum.SmallYesNoModal, text, onYes, null, "");
        question.Offer(deed);
        question.Choose(question.NoButton);
    }

    SmallYesNoModal Ask(
        ModalsEnum modal,
        string text,
        Action? onYes,
        Action? onNo,
        string fieldText
    )
    {
        Log.Info("showing small yes/no modal " + text);
        SmallYesNoModal question = ScreenOf<SmallYesNoModal>(modal);
        ShowModalEnum(modal);
        question.SetupModal(text, onYes, onNo, fieldText);
        return question;
    }

    /// <summary>Asks a question with a text field. The validation function checks each typed character and can replace it.</summary>
    public void ShowSmallYesNoModalWithTextField(
        string text,
        out InputField? field,
        Action? onYes,
        Action? onNo,
        string fieldText,
        Func<string, int, char, char>? validation
    )
    {
        field = Ask(ModalsEnum.SmallYesNoModalWithInputField, text, onYes, onNo, fieldText).Field;
        (field!.Check, field.MaxLength) = (validation, InputField.UsualLength);
    }

    public static void ShowSmallInputModalWithGetTextS(
        string text,
        out InputField? field,
        Action? onYes,
        Action? onNo,
        string fieldText,
        Func<string, int, char, char>? validation
    )
    {
        field = null;
        GetInstance()
            ?.ShowSmallYesNoModalWithTextField(text, out field, onYes, onNo, fieldText, validation);
    }

    /// <summary>
    /// Shows a message from the guide who leads new players through the game. Its only button closes it and then runs the
    /// given action. If it is about another person, that one's picture stands beside it.
    /// </summary>
    public void ShowCharacterMessage(
        string title,
        string message,
        Action? buttonAction,
        string about = GuideScreen.Guide
    )
    {
        ScreenOf<GuideScreen>(ModalsEnum.CharacterMessage)
            .Tell(title, message, buttonAction, about);
        ShowModalEnum(ModalsEnum.CharacterMessage);
        HideModalEnum(ModalsEnum.HighlightBlocker);
    }

    internal void ShowCharMessageLocalized(
        string titleMsgId,
        string messageMsgId,
        Action? buttonAction,
        string about = GuideScreen.Guide
    ) =>
        ShowCharacterMessage(
            TextManager.GetText(titleMsgId),
            TextManager.GetText(messageMsgId),
            buttonAction,
            about
        );
}
