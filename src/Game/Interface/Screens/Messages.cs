using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>The windows with which the game talks to the player, and the covers that hold hands off.</summary>
static class Messages
{
    static void Hide(UIManager ui, GameObject root) => ui.Leave(root);

    /// <summary>The button that closes a window.</summary>
    public static Button AddOk(this GameObject panel, UIManager ui, GameObject root)
    {
        Row row = panel.AddRow("Buttons");
        row.Object.AddSpace();
        Button ok = row.Object.AddButton(T("Ok"), () => Hide(ui, root), ButtonKind.Main);
        (ok.IsBack, ok.IsFirst) = (true, true);
        return ok.Wide(Room.Small);
    }

    /// <summary>The way back, and the button that does what the window asks about.</summary>
    public static Button AddAnswers(
        this GameObject panel,
        UIManager ui,
        GameObject root,
        string id,
        string icon
    )
    {
        Row row = panel.AddRow("Buttons");
        row.Object.AddSpace();
        Button back = row.Object.AddButton(T("KeyBack"), () => ui.Leave(root)).Wide(Room.Small);
        back.IsBack = true;
        Button yes = row
            .Object.AddButton(T(id), () => ui.Leave(root), ButtonKind.Main, icon)
            .Wide(Room.Small);
        yes.IsFirst = true;
        return yes;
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
        if (field)
            question.myField!.Confirmed += question.YesButton.Click;
    }

    /// <summary>Catches every touch; nothing of it is seen.</summary>
    public static void Blocker(GameObject root, UIManager ui)
    {
        root.AddLayer("Cover").Add<Box>().Surface = Surface.Overlay;
        root.AddWaitMark().Get<RectArea>()!.Pin(0.5f, 0.5f);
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
