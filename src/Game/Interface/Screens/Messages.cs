using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>The windows with which the game talks to the player, and the covers that hold hands off.</summary>
static class Messages
{
    /// <summary>The button that closes a window.</summary>
    public static Button AddOk(this GameObject panel, UIManager ui, GameObject root)
    {
        Row row = panel.AddRow("Buttons");
        row.Object.AddSpace();
        Button ok = row.Object.AddButton(T("Ok"), () => ui.Leave(root), ButtonKind.Main);
        (ok.IsBack, ok.IsFirst) = (true, true);
        return ok.Wide(Room.Small);
    }

    /// <summary>The button that leads back from a window with nothing to confirm.</summary>
    public static Button AddWayBack(this GameObject panel, UIManager ui, GameObject root)
    {
        Row foot = panel.AddRow("Buttons");
        foot.Object.AddSpace();
        Button back = foot.Object.AddButton(T("KeyBack"), () => ui.Leave(root)).Wide(Room.Small);
        back.IsBack = true;
        return back;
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
