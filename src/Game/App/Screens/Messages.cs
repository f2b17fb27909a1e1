/*
 * Fills the roots of message windows, questions and covers. The texts start empty: the builders
 * store them in UIManager or in a SmallYesNoModal on the root, and whoever shows a message writes
 * into them there. A builder must therefore have run before its message can be set. The buttons
 * close their window by its ModalsEnum value, which has to be the one that belongs to the root
 * being filled.
 */
using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Messages, questions and covers that every part of the game uses.</summary>
static class Messages
{
    public static void SmallInfo(GameObject root, UIManager ui)
    {
        GameObject dialog = root.AddDialog("");
        ui.infoModalTextMesh = dialog.AddParagraph("", Tone.Normal);
        Row buttons = dialog.AddRow("Buttons");
        buttons.Object.AddSpace();
        buttons
            .Object.AddButton(
                T("Ok"),
                () => ui.HideModalEnum(ModalsEnum.SmallInfoModal),
                ButtonKind.Main
            )
            .IsFirst = true;
    }

    public static void LargeInfo(GameObject root, UIManager ui)
    {
        GameObject dialog = root.AddDialog("");
        GameObject scroll = dialog.AddScroll();
        ui.infoModalLargeTextMesh = scroll.AddParagraph("", Tone.Normal);
        // AddScroll returns the object that takes the content, so the ScrollView is searched from
        // there upwards. UIManager gets it beside the text, since the two are separate objects.
        ui.largeInfoModalScrollRect = scroll.GetInParents<ScrollView>(true)!;
        dialog
            .AddButton(T("Ok"), () => ui.HideModalEnum(ModalsEnum.LargeInfoModal), ButtonKind.Main)
            .IsFirst = true;
    }

    /// <summary>A line that passes by itself.</summary>
    public static void FadingText(GameObject root, UIManager ui)
    {
        // The line lies over the running game, so its group lets touches through to what is
        // beneath.
        root.GetOrAdd<CanvasGroup>().BlocksTouches = false;
        Row row = root.AddRow("Line");
        row.Get<RectArea>()!.Pin(0.5f, 0.22f);
        ui.SmallInfoText = row.Object.AddText("", TextStyle.Heading);
    }

    public static void YesNo(GameObject root, UIManager ui) =>
        Ask(root, ui, ModalsEnum.SmallYesNoModal, false);

    public static void YesNoWithField(GameObject root, UIManager ui) =>
        Ask(root, ui, ModalsEnum.SmallYesNoModalWithInputField, true);

    /// <summary>
    /// Both questions share this layout; only the variant with a field sets myField, so the other
    /// leaves it as it was. Here Yes and No do nothing but close the window: what an answer leads
    /// to has to be attached through the buttons kept in the SmallYesNoModal.
    /// </summary>
    static void Ask(GameObject root, UIManager ui, ModalsEnum which, bool field)
    {
        GameObject dialog = root.AddDialog("");
        SmallYesNoModal question = root.Add<SmallYesNoModal>();
        question.myText = dialog.AddParagraph("", Tone.Normal);
        if (field)
            question.myField = dialog.AddField("", "");
        Row buttons = dialog.AddRow("Buttons");
        buttons.Object.AddSpace();
        question.NoButton = buttons.Object.AddButton(T("No"), () => ui.HideModalEnum(which));
        // The back key answers No, while Yes is the button marked as first.
        question.NoButton.IsBack = true;
        question.YesButton = buttons.Object.AddButton(
            T("Yes"),
            () => ui.HideModalEnum(which),
            ButtonKind.Main
        );
        question.YesButton.IsFirst = true;
    }

    /// <summary>Keeps hands off while something runs.</summary>
    public static void Cover(GameObject root, UIManager ui) =>
        root.AddLayer("Cover").Add<Box>().Surface = Surface.Overlay;

    public static void SolidBlocker(GameObject root, UIManager ui)
    {
        root.GetOrAdd<CanvasGroup>();
        Cover(root, ui);
    }

    /// <summary>
    /// Adds no layer and so nothing to see: the group alone holds the touches back.
    /// </summary>
    public static void TransparentBlocker(GameObject root, UIManager ui) =>
        root.GetOrAdd<CanvasGroup>().BlocksTouches = true;

    public static void InfoBlocker(GameObject root, UIManager ui)
    {
        Cover(root, ui);
        Row row = root.AddRow("Line");
        row.Get<RectArea>()!.Pin(0.5f, 0.5f);
        ui.InfoBlockerText = row.Object.AddText("", TextStyle.Heading);
    }

    public static void Saving(GameObject root, UIManager ui)
    {
        root.GetOrAdd<CanvasGroup>().BlocksTouches = false;
        Row row = root.AddRow("Line");
        row.Get<RectArea>()!.Pin(1, 1, right: -32, down: -24);
        row.Object.AddText(T("Saving"), TextStyle.Small, Tone.Quiet);
    }
}
