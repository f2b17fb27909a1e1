using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>
/// Builds the layout that all settings pages share: the list of settings on the left, and an explanation of the selected one
/// on the right. The scene stays visible there, so that the player sees the effect of his changes.
/// </summary>
static class Desk
{
    /// <summary>
    /// Adds a settings page. Returns the column for its list of settings, and the panel beside it that explains the selected
    /// setting.
    /// </summary>
    public static (GameObject Page, Explainer Words) AddDesk(
        this GameObject root,
        string title,
        Action back
    )
    {
        GameObject shade = root.AddLayer("Shade");
        shade.Get<RectArea>()!.AnchorMax = new Vector2(0.9f, 1);
        shade.Add<Box>().Surface = Surface.Side;
        GameObject page = root.AddPage(title, back);
        Row halves = page.AddRow("Halves").Growing();
        (halves.Gap, halves.Across) = (32, Align.Stretch);
        GameObject left = halves.Object.AddColumn("Left").Object;
        left.Get<RectArea>()!.Grow = 1.9f;
        Column right = halves.Object.AddColumn("Right").Growing();
        right.Along = Align.End;
        return (left, right.Object.AddPanel().AddExplainer());
    }

    /// <summary>Makes a panel show an explanation of the control that is pointed at or has the focus.</summary>
    static Explainer AddExplainer(this GameObject panel)
    {
        Explainer words = panel.Add<Explainer>();
        words.Heading = panel.AddText("", TextStyle.Heading);
        words.Heading.Wrap = true;
        words.Body = panel.AddParagraph("", Tone.Normal);
        return words;
    }

    /// <summary>Gives a control its explanation: the text whose id is the control's with "Help" at the end.</summary>
    public static TControl Explained<TControl>(this TControl control, string id)
        where TControl : Selectable
    {
        control.Explanation = T(id) + "\n" + T(id + "Help");
        return control;
    }
}
