using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// Building blocks for screens. Each call adds an object below another and returns the component that a screen works with;
/// sizes, colours and spaces come from the interface's style.
/// </summary>
public static partial class Pieces
{
    static T Make<T>(GameObject parent, string name)
        where T : Component, new()
    {
        GameObject made = new(name, parent);
        made.Add<RectArea>();
        return made.Add<T>();
    }

    /// <summary>Adds an object that fills its parent, for a whole screen or a layer of one.</summary>
    public static GameObject AddLayer(this GameObject parent, string name)
    {
        GameObject made = new(name, parent);
        RectArea area = made.Add<RectArea>();
        area.Fill();
        area.IgnoreLayout = true;
        return made;
    }

    public static Row AddRow(this GameObject parent, string name = "Row")
    {
        Row row = Make<Row>(parent, name);
        row.Across = Align.Centre;
        return row;
    }

    public static Column AddColumn(this GameObject parent, string name = "Column") =>
        Make<Column>(parent, name);

    public static Grid AddGrid(this GameObject parent, Room cell = Room.Small, int columns = 0)
    {
        Grid grid = Make<Grid>(parent, "Grid");
        (grid.CellWidth, grid.Columns) = (WidthOf(cell), columns);
        return grid;
    }

    /// <summary>Adds a spacer that takes the free space in a row or column.</summary>
    public static RectArea AddSpace(this GameObject parent)
    {
        RectArea space = new GameObject("Space", parent).Add<RectArea>();
        space.Grow = 1;
        return space;
    }

    /// <summary>Adds a thin line between two groups.</summary>
    public static Box AddDivider(this GameObject parent)
    {
        Box line = Make<Box>(parent, "Divider");
        line.Surface = Surface.Card;
        line.Area.Size = new Vector2(0, 2);
        return line;
    }

    /// <summary>
    /// Adds a scroll view and returns the column for its contents, or the row if it scrolls sideways (<c>across</c>). With
    /// <c>flush</c> the contents have no margin, so that they line up with what is above and below the view.
    /// </summary>
    public static GameObject AddScroll(
        this GameObject parent,
        bool across = false,
        bool flush = false
    )
    {
        ScrollView view = Make<ScrollView>(parent, "Scroll");
        view.Horizontal = across;
        view.Area.Grow = 1;
        LayoutGroup list = across ? view.Object.AddRow("List") : view.Object.AddColumn("List");
        // Leaves space for the ring around a focused control, unless the list is to have no margins ("flush").
        list.Padding = flush ? Vector2.Zero : new Vector2(across ? 6 : 14, 6);
        view.IsFlush = flush;
        return list.Object;
    }

    /// <summary>Adds a charcoal panel with a heading. Other objects can be added below that.</summary>
    public static GameObject AddPanel(this GameObject parent, string heading = "")
    {
        Column column = Make<Column>(parent, heading == "" ? "Panel" : heading);
        column.Padding = new Vector2(Look.Padding);
        column.Object.Add<Box>().Surface = Surface.Panel;
        if (heading != "")
            column.Object.AddText(heading, TextStyle.Heading);
        return column.Object;
    }

    /// <summary>Adds a darker box for a group inside a panel.</summary>
    public static GameObject AddInset(this GameObject parent)
    {
        Column column = Make<Column>(parent, "Inset");
        column.Padding = new Vector2(Look.Padding * 0.75f);
        column.Object.Add<Box>().Surface = Surface.Inset;
        return column.Object;
    }

    /// <summary>
    /// Adds a whole menu: the back button and the title above, then space for the contents. Returns the column for these.
    /// </summary>
    public static GameObject AddPage(this GameObject parent, string title, Action? back = null)
    {
        GameObject page = parent.AddLayer("Page");
        page.Add<Appear>();
        Column column = page.Add<Column>();
        (column.Padding, column.Gap) = (new Vector2(56, 56), Look.Padding);
        Row head = page.AddRow("Head");
        head.Gap = Look.Padding;
        if (back is not null)
        {
            Button button = head.Object.AddButton("", back, ButtonKind.Normal, "back");
            button.IsBack = true;
        }
        Text name = head.Object.AddText(title, TextStyle.Title);
        (name.Object.Name, name.StandsOut) = ("Title", true);
        GameObject body = page.AddColumn("Body").Object;
        body.Get<RectArea>()!.Grow = 1;
        return body;
    }

    /// <summary>
    /// Adds a dialog over everything else, with its title and text. Returns the column to which the caller can add controls
    /// and a row of buttons.
    /// </summary>
    public static GameObject AddDialog(
        this GameObject parent,
        string title,
        string text = "",
        Room width = Room.Large
    )
    {
        GameObject layer = parent.AddLayer("Window");
        layer.Add<Box>().Surface = Surface.Overlay;
        layer.Add<Appear>().From = Vector2.Zero;
        GameObject panel = layer.AddPanel();
        panel.Name = "Panel";
        panel.Add<Appear>();
        panel.Get<Column>()!.Gap = Look.Padding;
        panel.Get<Column>()!.Padding = new Vector2(Look.Padding * 1.5f);
        panel.Get<RectArea>()!.Pin(0.5f, 0.5f, WidthOf(width));
        if (title != "")
            panel.AddText(title, TextStyle.Heading).Object.Name = "Title";
        if (text != "")
        {
            Text body = panel.AddText(text, TextStyle.Body, Tone.Normal);
            (body.Wrap, body.Object.Name) = (true, "Body");
        }
        return panel;
    }

    static float WidthOf(Room room) =>
        room switch
        {
            Room.Tiny => 72,
            Room.Small => 300,
            Room.Medium => 480,
            Room.Large => 760,
            _ => 1120,
        };

    /// <summary>Gives an object one of the standard widths.</summary>
    public static T Wide<T>(this T piece, Room width)
        where T : Component
    {
        RectArea area = piece.Object.Get<RectArea>()!;
        area.Size = area.Size with { X = WidthOf(width) };
        return piece;
    }

    /// <summary>Makes an object square, with one of the standard sizes as its width and height.</summary>
    public static T Square<T>(this T piece, Room side)
        where T : Component
    {
        piece.Object.Get<RectArea>()!.Size = new Vector2(WidthOf(side));
        return piece;
    }

    /// <summary>Gives an object one of the standard heights.</summary>
    public static T Tall<T>(this T piece, Room height)
        where T : Component
    {
        RectArea area = piece.Object.Get<RectArea>()!;
        area.Size = area.Size with { Y = WidthOf(height) * 0.75f };
        return piece;
    }

    /// <summary>Lets an object grow into the free space of its row or column.</summary>
    /// <param name="share">Its weight if several objects grow: one with 2 gets twice as much space as one with 1.</param>
    public static T Growing<T>(this T piece, float share = 1)
        where T : Component
    {
        piece.Object.Get<RectArea>()!.Grow = share;
        return piece;
    }

    /// <summary>Lets an object take free space in its row or column, with the usual weight of 1.</summary>
    public static GameObject Growing(this GameObject piece)
    {
        piece.GetOrAdd<RectArea>().Grow = 1;
        return piece;
    }

    /// <summary>
    /// Adds a menu along the left edge of the screen; the scene stays visible beside it. Returns the column to which the
    /// caller adds the menu's entries.
    /// </summary>
    public static GameObject AddSide(this GameObject parent)
    {
        GameObject side = parent.AddLayer("Side");
        RectArea area = side.Get<RectArea>()!;
        (area.AnchorMax, area.Pivot) = (new Vector2(0, 1), new Vector2(0, 0.5f));
        area.Size = new Vector2(WidthOf(Room.Large) * 1.25f, 0);
        side.Add<Box>().Surface = Surface.Side;
        Column column = side.AddColumn("Menu");
        (column.Gap, column.Padding) = (Look.Gap * 0.5f, new Vector2(0, Look.Padding));
        column.Get<RectArea>()!.Pin(0, 0.5f, WidthOf(Room.Medium), right: 72);
        column.Object.Add<Appear>().From = new Vector2(-40, 0);
        return column.Object;
    }

    /// <summary>Adds an entry to a menu at the left edge.</summary>
    public static Button AddItem(
        this GameObject menu,
        string label,
        string icon,
        Action? clicked,
        ButtonKind kind = ButtonKind.Item
    )
    {
        Button item = menu.AddButton(label, clicked, kind, icon);
        item.Along = Align.Start;
        item.Area.Size = new Vector2(0, Look.ControlHeight * 1.15f);
        return item;
    }

    /// <summary>Adds a place as high as an entry, whose content can come and go without moving the other entries.</summary>
    public static GameObject AddItemPlace(this GameObject menu)
    {
        Column place = menu.AddColumn("Place");
        place.Get<RectArea>()!.Least = new Vector2(0, Look.ControlHeight * 1.15f);
        return place.Object;
    }

    /// <summary>Adds the line at the screen's lower right that says which keys do what.</summary>
    public static KeyHints AddKeyHints(this GameObject screen)
    {
        KeyHints hints = Make<KeyHints>(screen, "Keys");
        hints.Area.Pin(1, 1, right: -56, down: -14);
        return hints;
    }

    /// <summary>Adds a small gap between groups.</summary>
    public static void AddGap(this GameObject parent) =>
        new GameObject("Gap", parent).Add<RectArea>().Size = new Vector2(1, Look.Padding);
}
