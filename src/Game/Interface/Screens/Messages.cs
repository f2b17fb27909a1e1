using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Adds the standard buttons (OK, back, yes and no) to message windows.</summary>
static class Messages
{
    /// <summary>Adds an OK button that closes the window, and returns it. Enter and Escape press it, too.</summary>
    public static Button AddOk(this GameObject panel, UIManager ui, GameObject root)
    {
        Row row = panel.AddRow("Buttons");
        row.Object.AddSpace();
        Button ok = row.Object.AddButton(T("Ok"), () => ui.Leave(root), ButtonKind.Main);
        (ok.IsBack, ok.IsFirst) = (true, true);
        return ok.Wide(Room.Small);
    }

    /// <summary>
    /// Adds a Back button that closes the window, and returns it. It is for windows in which the player has nothing to
    /// confirm.
    /// </summary>
    public static Button AddWayBack(this GameObject panel, UIManager ui, GameObject root)
    {
        Row foot = panel.AddRow("Buttons");
        foot.Object.AddSpace();
        Button back = foot.Object.AddButton(T("KeyBack"), () => ui.Leave(root)).Wide(Room.Small);
        back.IsBack = true;
        return back;
    }

    /// <summary>
    /// Adds the two buttons of a window that asks for a decision: Back, and the one that agrees, which is returned. <c>id</c>
    /// is the text id of the latter's label.
    /// </summary>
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
}
