namespace Vostrane.Game;

/// <summary>The right or left edge of the driving screen. Controls that exist at both edges are mirrored.</summary>
readonly record struct Edge(bool IsRight)
{
    const float Margin = 28;

    /// <summary>The edge's horizontal anchor: 0 is left, 1 is right.</summary>
    public float At => IsRight ? 1 : 0;

    string Letter => IsRight ? "R" : "L";

    /// <summary>Converts a distance from this edge of the screen to a horizontal offset, which is positive to the right.</summary>
    public float In(float by) => IsRight ? -by : by;

    /// <summary>
    /// Adds an area of the given size beside this edge. <c>y</c> is its vertical position: 0 at the top of the screen, 1 at
    /// the bottom.
    /// </summary>
    public GameObject Place(GameObject parent, string name, float width, float height, float y = 1)
    {
        GameObject made = new(name + Letter, parent);
        made.Add<RectArea>().Pin(At, y, width, height, In(Margin), y == 1 ? -Margin : 0);
        return made;
    }

    /// <summary>Adds an area along the lower end of the screen, from this edge to the other.</summary>
    public GameObject PlaceAcross(GameObject parent, string name, float height)
    {
        GameObject made = new(name + Letter, parent);
        RectArea area = made.Add<RectArea>();
        (area.AnchorMin, area.AnchorMax) = (new Vector2(0, 1), new Vector2(1, 1));
        (area.Pivot, area.Offset) = (new Vector2(0.5f, 1), new Vector2(0, -Margin));
        area.Size = new Vector2(-2 * Margin, height);
        return made;
    }

    /// <summary>
    /// Adds a large touch button at the bottom of the screen. <c>from</c> is its distance from this edge in canvas units.
    /// </summary>
    public Button AddPad(
        GameObject group,
        string name,
        string icon,
        float from,
        float width,
        float height
    )
    {
        Button pad = group.AddButton("", null, ButtonKind.Pad, icon);
        pad.Object.Name = name;
        pad.Area.Pin(At, 1, width, height, In(from));
        return pad;
    }
}
