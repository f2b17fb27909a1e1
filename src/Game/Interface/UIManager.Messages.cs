using System.Collections;

namespace Vostrane.Game;

public partial class UIManager
{
    /// <summary>Seconds that a passing text takes to fade.</summary>
    const float InfoTime = 1.5f;
    const float InfoStep = 0.02f;

    /// <summary>So soon after the start nobody wants to hear of failed logins.</summary>
    const double QuietStart = 10;

    public Text infoModalTextMesh = null!;
    public Text infoModalLargeTextMesh = null!;
    public ScrollView largeInfoModalScrollRect = null!;
    public Text SmallInfoText = null!;
    public Text InfoBlockerText = null!;
    Routine? InfoWaiter;

    /// <summary>A message that waits for the first menu.</summary>
    bool queuedModal;
    public string queuedModalGetText = "";

    public void ShowSmallInfoModal(string text, Action? onOk = null)
    {
        GameObject modal = Modal(ModalsEnum.SmallInfoModal);
        infoModalTextMesh.Content = text;
        ShowModalEnum(ModalsEnum.SmallInfoModal);
        modal.GetInChildren<Button>(true)!.OnClick = onOk;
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

    public static void ShowSmallInfoModalS(string text, Action? onOk) =>
        GetInstance()?.ShowSmallInfoModal(text, onOk);

    public void QueueSmallInfoModalWithGetText(string textId) =>
        (queuedModal, queuedModalGetText) = (true, textId);

    void ShowLargeInfoModal(string text)
    {
        Modal(ModalsEnum.LargeInfoModal);
        infoModalLargeTextMesh.Content = text;
        ShowModalEnum(ModalsEnum.LargeInfoModal);
        largeInfoModalScrollRect.Place = 0;
    }

    public void ShowLargeInfoModalWithGetText(string textId) =>
        ShowLargeInfoModal(
            TextManager.GetText(textId) + TextManager.GetText("InfoAlwaysAvailable")
        );

    /// <summary>A line that passes by itself.</summary>
    public void ShowInfo(string text)
    {
        Modal(ModalsEnum.SmallInfoText);
        SmallInfoText.Content = text;
        ShowModalEnum(ModalsEnum.SmallInfoText);
        StopRoutine(InfoWaiter);
        InfoWaiter = StartRoutine(FadeInfo());
    }

    IEnumerator FadeInfo()
    {
        SmallInfoText.Tint = Color.White;
        for (float left = InfoTime; left > 0; )
        {
            yield return Wait.RealSeconds(InfoStep);
            left -= InfoStep;
            SmallInfoText.Tint = Color.White.WithAlpha(MathF.Max(0, left / InfoTime));
        }
        HideModalEnum(ModalsEnum.SmallInfoText);
        SmallInfoText.Tint = Color.White;
        InfoWaiter = null;
    }

    void ShowInfoWithGetText(string textId) => ShowInfo(TextManager.GetText(textId));

    public static void ShowInfoWithGetTextS(string textId) =>
        GetInstance()?.ShowInfoWithGetText(textId);

    public void TestInfoText() => ShowInfoWithGetText("GrassEighthTimeFastest");

    public void ShowSmallYesNoModal(string text, Action? onYes, Action? onNo) =>
        Ask(ModalsEnum.SmallYesNoModal, text, onYes, onNo, "");

    public void ShowSmallYesNoModalWithGetText(string textId, Action? onYes, Action? onNo) =>
        ShowSmallYesNoModal(TextManager.GetText(textId), onYes, onNo);

    public static void ShowSmallYesNoModalS(string text, Action? onYes, Action? onNo) =>
        GetInstance()?.ShowSmallYesNoModal(text, onYes, onNo);

    public static void ShowSmallYesNoModalWithGetTextS(
        string textId,
        Action? onYes,
        Action? onNo
    ) => GetInstance()?.ShowSmallYesNoModalWithGetText(textId, onYes, onNo);

    SmallYesNoModal Ask(
        ModalsEnum modal,
        string text,
        Action? onYes,
        Action? onNo,
        string fieldText
    )
    {
        Log.Info("showing small yes/no modal " + text);
        SmallYesNoModal question = Modal(modal).GetInChildren<SmallYesNoModal>(true)!;
        ShowModalEnum(modal);
        question.SetupModal(text, onYes, onNo, fieldText);
        return question;
    }

    /// <summary>A question with a line to type in; the check decides on each letter.</summary>
    public void ShowSmallYesNoModalWithTextField(
        string text,
        out InputField? field,
        Action? onYes,
        Action? onNo,
        string fieldText,
        Func<string, int, char, char>? validation
    )
    {
        field = Ask(ModalsEnum.SmallYesNoModalWithInputField, text, onYes, onNo, fieldText).myField;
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
}
