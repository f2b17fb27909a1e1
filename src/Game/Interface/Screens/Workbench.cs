namespace Vostrane.Game;

/// <summary>
/// Builds the layout of workshop pages: a panel with controls on the left, and the vehicle in the rest of the screen, where
/// dragging turns it.
/// </summary>
static class Workbench
{
    /// <summary>
    /// Adds a workshop page, and returns the panel for its controls. The panel is a column; a list that is added to it
    /// scrolls. <c>steps</c> is the id of a text for the keys that switch pages; empty for none.
    /// </summary>
    public static GameObject AddWorkbench(
        this GameObject root,
        UIManager ui,
        string title,
        Action back,
        string steps = ""
    ) => root.AddWorkbenchWithFoot(ui, title, back, steps).Panel;

    /// <summary>
    /// Adds a workshop page. Returns the panel for its controls, and a column at the foot of the screen, below the vehicle,
    /// for further information.
    /// </summary>
    public static (GameObject Panel, GameObject Foot) AddWorkbenchWithFoot(
        this GameObject root,
        UIManager ui,
        string title,
        Action back,
        string steps = ""
    )
    {
        TouchpadUiFinder.AddTo(root);
        GameObject page = root.AddPage(title, back);
        Row halves = page.AddRow("Halves").Growing();
        halves.Across = Align.Stretch;
        GameObject panel = halves.Object.AddPanel();
        panel.Get<Column>()!.Wide(Room.Medium);
        Column foot = halves.Object.AddColumn("Foot").Growing();
        VehicleView.Add(root, foot.Object.AddSpace());
        root.AddBalances(ui, takesParts: true);
        root.AddMenuKeys(steps: steps);
        return (panel, foot.Object);
    }

    /// <summary>Adds a row that switches between options one by one: the option's name with an arrow on each side.</summary>
    public static (GameObject Row, Text Name) AddStepper(this GameObject list, Action<bool> step)
    {
        Row row = list.AddRow("Steps");
        row.Object.Add<Box>().Surface = Surface.Card;
        // The row keeps this height even when its arrows are hidden because there is only one option.
        row.Object.Get<RectArea>()!.Least = new Vector2(0, 56);
        row.Object.AddButton("", () => step(false), ButtonKind.Plain, "left");
        Text name = row.Object.AddText("", TextStyle.Strong).Growing();
        name.Across = Align.Centre;
        row.Object.AddButton("", () => step(true), ButtonKind.Plain, "right");
        return (row.Object, name);
    }
}
