using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>A page of settings: the list on the left, on the right the free scene, where changes show at once, and what each setting does.</summary>
static class Desk
{
    /// <summary>The page's column for lists, and the words beside it.</summary>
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

    /// <summary>Makes a panel tell what the control under the hand does.</summary>
    static Explainer AddExplainer(this GameObject panel)
    {
        Explainer words = panel.Add<Explainer>();
        words.Heading = panel.AddText("", TextStyle.Heading);
        words.Heading.Wrap = true;
        words.Body = panel.AddParagraph("", Tone.Normal);
        return words;
    }

    /// <summary>Lets the words beside the list name a control and say what it does: the text of its id with "Help" behind.</summary>
    public static TControl Explained<TControl>(this TControl control, string id)
        where TControl : Selectable
    {
        control.Explanation = T(id) + "\n" + T(id + "Help");
        return control;
    }
}
