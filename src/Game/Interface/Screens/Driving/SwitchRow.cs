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

    /// <summary>Number of finished missions after which a player knows the switches without their names.</summary>
    const int Learnt = 10;

    /// <summary>
    /// Whether names stand below the switches that every vehicle has. With large letters they would reach below the figures of
    /// a race.
    /// </summary>
    public static bool HasNames =>
        NativeManager.playerData3.Progress.missionsCompleted < Learnt
        && SettingsDataManager.uiScale.Value <= 1;

    /// <summary>Writes a switch's name below it for new players, to whom its icon tells little.</summary>
    /// <param name="id">Id of the text with the name, which must be short.</param>
    public static Button Named(this Button button, string id)
    {
        if (!HasNames)
            return button;
        Text name = button.Object.AddText($"<size=90%>{Labels.T(id)}", TextStyle.Caption);
        name.StandsOut = true;
        name.Area.Pin(0.5f, 1, down: 24);
        return button;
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
