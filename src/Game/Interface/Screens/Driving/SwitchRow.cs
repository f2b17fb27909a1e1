namespace Vostrane.Game;

/// <summary>The row of buttons that switch the vehicle's equipment, each with its key.</summary>
static class SwitchRow
{
    public static Button AddSwitch(
        this GameObject row,
        string icon,
        InputAction key,
        string pad,
        Action act
    )
    {
        Button button = row.AddButton("", act, ButtonKind.Pad, icon);
        button.For(key, pad);
        return button.Square(Room.Tiny);
    }

    /// <summary>Puts an icon or text into the upper part of a button, above the label of its key.</summary>
    public static void Lift(this Widget widget)
    {
        widget.Area.Fill();
        widget.Area.Offset = new Vector2(0, -9);
        if (widget is Text text)
            text.Across = Align.Centre;
    }

    /// <summary>
    /// Adds an icon to a button that switches the vehicle's equipment. A button has one such icon for each state, such as
    /// "on" and "off", and the caller shows the one that applies.
    /// </summary>
    public static GameObject AddState(this Button button, string icon, Tone tone)
    {
        Picture picture = button.Object.AddIcon(icon, tone);
        picture.Lift();
        picture.Area.Size = new Vector2(-36);
        return picture.Object;
    }
}
