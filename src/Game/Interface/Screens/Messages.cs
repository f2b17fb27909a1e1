using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>The windows with which the game talks to the player, and the covers that hold hands off.</summary>
static class Messages
{
    static void Hide(UIManager ui, GameObject root) => ui.Leave(root);

    public static void SmallInfo(GameObject root, UIManager ui)
    {
        GameObject panel = root.AddDialog("", "", Room.Large);
        ui.infoModalTextMesh = panel.AddParagraph("", Tone.Normal);
        panel.AddOk(ui, root);
    }

    public static void Info(GameObject root, UIManager ui)
    {
        GameObject panel = root.AddDialog("", "", Room.Large);
        ui.InfoModalText = panel.AddParagraph("", Tone.Normal);
        panel.AddOk(ui, root);
    }

    /// <summary>The button that closes a window.</summary>
    public static void AddOk(this GameObject panel, UIManager ui, GameObject root)
    {
        Row row = panel.AddRow("Buttons");
        row.Object.AddSpace();
        Button ok = row.Object.AddButton(T("Ok"), () => Hide(ui, root), ButtonKind.Main);
        (ok.IsBack, ok.IsFirst) = (true, true);
        ok.Wide(Room.Small);
    }

    public static void LargeInfo(GameObject root, UIManager ui)
    {
        GameObject panel = root.AddDialog("", "", Room.Huge);
        GameObject list = panel.AddScroll();
        ui.largeInfoModalScrollRect = list.GetInParents<ScrollView>(true)!;
        ui.largeInfoModalScrollRect.Tall(Room.Large);
        ui.infoModalLargeTextMesh = list.AddParagraph("", Tone.Normal);
        panel.AddOk(ui, root);
    }

    public static void FadingText(GameObject root, UIManager ui)
    {
        root.Add<CanvasGroup>().BlocksTouches = false;
        ui.SmallInfoText = root.AddText("", TextStyle.Heading).Wide(Room.Huge);
        (ui.SmallInfoText.Wrap, ui.SmallInfoText.Across) = (true, Align.Centre);
        ui.SmallInfoText.StandsOut = true;
        ui.SmallInfoText.Area.Pin(0.5f, 0.22f, ui.SmallInfoText.Area.Size.X);
    }

    public static void YesNo(GameObject root, UIManager ui) => Question(root, ui, false);

    public static void YesNoWithField(GameObject root, UIManager ui) => Question(root, ui, true);

    static void Question(GameObject root, UIManager ui, bool field)
    {
        GameObject panel = root.AddDialog("", "", Room.Large);
        SmallYesNoModal question = panel.Add<SmallYesNoModal>();
        question.myText = panel.AddParagraph("", Tone.Normal);
        if (field)
            question.myField = panel.AddField("", "");
        Row row = panel.AddRow("Buttons");
        row.Object.AddSpace();
        question.NoButton = row.Object.AddButton(T("No"), () => Hide(ui, root)).Wide(Room.Small);
        question.NoButton.IsBack = true;
        question.YesButton = row
            .Object.AddButton(T("Yes"), () => Hide(ui, root), ButtonKind.Main)
            .Wide(Room.Small);
        question.YesButton.IsFirst = true;
    }

    /// <summary>Catches every touch; nothing of it is seen.</summary>
    public static void Blocker(GameObject root, UIManager ui)
    {
        root.AddLayer("Cover").Add<Box>().Surface = Surface.Overlay;
        root.AddWaitMark().Get<RectArea>()!.Pin(0.5f, 0.5f);
    }

    public static void InfoBlocker(GameObject root, UIManager ui)
    {
        GameObject panel = root.AddDialog("", "", Room.Medium);
        Row row = panel.AddRow();
        row.Object.AddWaitMark();
        ui.InfoBlockerText = row.Object.AddParagraph("", Tone.Normal);
        ui.InfoBlockerText.Growing();
    }

    public static void Saving(GameObject root, UIManager ui)
    {
        root.Add<CanvasGroup>().BlocksTouches = false;
        Row line = root.AddRow("Line");
        line.Object.Get<RectArea>()!.Pin(1, 1, right: -48, down: -40);
        line.Object.AddWaitMark();
        line.Object.AddText(T("Saving"), TextStyle.Small, Tone.Quiet);
    }

    public static void SolidBlocker(GameObject root, UIManager ui)
    {
        root.Add<CanvasGroup>();
        root.AddLayer("Black").Add<Box>().Surface = Surface.Black;
    }

    public static void TransparentBlocker(GameObject root, UIManager ui) =>
        root.AddLayer("Cover").Add<Box>().Surface = Surface.Nothing;
}
