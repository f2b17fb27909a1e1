namespace Vostrane.Game;

/// <summary>A page of the workshop: what is worked with stands in a panel on the left, all the rest is the vehicle's, which a drag turns.</summary>
static class Workbench
{
    /// <summary>The answer is the panel's column; lists in it scroll.</summary>
    public static GameObject AddWorkbench(
        this GameObject root,
        UIManager ui,
        string title,
        Action back
    ) => root.AddWorkbenchWithFoot(ui, title, back).Panel;

    /// <summary>Adds a workbench and a column at the foot of the vehicle's part of the screen.</summary>
    public static (GameObject Panel, GameObject Foot) AddWorkbenchWithFoot(
        this GameObject root,
        UIManager ui,
        string title,
        Action back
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
        root.AddBalances(ui);
        root.AddMenuKeys();
        return (panel, foot.Object);
    }

    /// <summary>Steps through something one by one, with an arrow on either side of its name.</summary>
    public static (GameObject Row, Text Name) AddStepper(this GameObject list, Action<bool> step)
    {
        Row row = list.AddRow("Steps");
        row.Object.Add<Box>().Surface = Surface.Card;
        // The row is as high as with its arrows, which are hidden where there is only one choice.
        row.Object.Get<RectArea>()!.Least = new Vector2(0, 56);
        row.Object.AddButton("", () => step(false), ButtonKind.Plain, "left");
        Text name = row.Object.AddText("", TextStyle.Strong).Growing();
        name.Across = Align.Centre;
        row.Object.AddButton("", () => step(true), ButtonKind.Plain, "right");
        return (row.Object, name);
    }
}
