namespace Vostrane.Game;

/// <summary>
/// Adds rows for tuning values, such as those of suspension and wheels. Each has a name, the value, and a slider that marks
/// the range unlocked by upgrades.
/// </summary>
static class SetupRows
{
    public static SetupSliderManager AddSetupSlider(this GameObject list, bool quadratic = false)
    {
        SetupSliderManager row = list.AddSetupRow(out GameObject head);
        row.quadratic = quadratic;
        // This button shows the setting's value. A click on it lets the player type another value, and so does a digit typed on
        // the slider.
        Button type = row.TypeInButton = head.AddButton("", row.TypeIn, ButtonKind.Card);
        (type.Object.Name, type.Reach) = ("Type", false);
        type.Object.Add<Row>().Padding = new Vector2(10, 0);
        row.numbersText = type.Object.AddText("", TextStyle.Strong);
        row.mySlider = row.Object.AddRangedSlider(out row.myRangeSlider, row.SliderAction);
        return row;
    }

    public static SetupSliderManager AddSetupToggle(this GameObject list)
    {
        SetupSliderManager row = list.AddSetupRow(out GameObject head);
        row.isToggle = true;
        row.numbersText = head.AddText("", TextStyle.Strong);
        row.myToggle = head.AddToggle("", false, row.ToggleAction);
        return row;
    }

    /// <summary>
    /// Adds a box at the foot of a workshop page that explains the selected setting; at first it explains the first visible
    /// one. Callers can add more below the explanation.
    /// </summary>
    public static GameObject AddSetupHelp(
        this GameObject foot,
        Func<IEnumerable<Selectable?>> settings
    )
    {
        Column box = foot.AddColumn("Help");
        box.Object.Add<Box>().Surface = Surface.Shade;
        Column text = box.Object.AddColumn("Words");
        text.Padding = new Vector2(16, 10);
        Explainer words = foot.Add<Explainer>();
        words.Heading = text.Object.AddText("", TextStyle.Strong);
        words.Body = text.Object.AddText("", TextStyle.Small);
        words.Body.Wrap = true;
        words.Turned += _ => text.Object.Active = true;
        foot.Add<WhenShown>().Act = () =>
        {
            text.Object.Active = false;
            if (settings().FirstOrDefault(IsThere) is { } first)
                words.Explain(first);
        };
        return box.Object;

        static bool IsThere(Selectable? setting) =>
            setting != null && setting!.Object.ActiveInHierarchy;
    }

    /// <summary>Adds a slider below its name, for panels that are too narrow to have both in one line.</summary>
    public static Slider AddTallSlider(
        this GameObject list,
        string label,
        float min,
        float max,
        Func<float, string>? show,
        Action<float>? changed = null
    )
    {
        GameObject card = list.AddCardColumn();
        card.AddText(label);
        return card.AddSlider("", min, max, 0, changed, show);
    }

    static GameObject AddCardColumn(this GameObject list)
    {
        Column column = list.AddColumn("Setting");
        (column.Gap, column.Padding) = (0, new Vector2(16, 6));
        column.Object.Add<Box>().Surface = Surface.Card;
        return column.Object;
    }

    static SetupSliderManager AddSetupRow(this GameObject list, out GameObject head)
    {
        GameObject card = list.AddCardColumn();
        SetupSliderManager row = card.Add<SetupSliderManager>();
        head = card.AddRow("Head").Object;
        row.titleText = head.AddText("").Growing();
        return row;
    }
}
