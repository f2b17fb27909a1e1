namespace Vostrane.Engine;

/// <summary>
/// What screens are put together from. Each call makes an object below another and answers the part that a screen
/// talks to; sizes, colours and spaces come from the look.
/// </summary>
public static partial class Pieces
{
    /// <summary>An object that fills its parent, for a whole screen or a layer of one.</summary>
    public static GameObject AddLayer(this GameObject parent, string name)
    {
        GameObject made = new(name, parent);
        made.Add<RectArea>().Fill();
        return made;
    }

    public static Row AddRow(this GameObject parent, string name = "Row") =>
        Make<Row>(parent, name);

    public static Column AddColumn(this GameObject parent, string name = "Column") =>
        Make<Column>(parent, name);

    public static Text AddText(
        this GameObject parent,
        string content,
        TextStyle style = TextStyle.Body,
        Tone tone = Tone.Normal
    )
    {
        Text made = Make<Text>(parent, "Text");
        (made.Content, made.Style, made.Tone) = (content, style, tone);
        return made;
    }

    static T Make<T>(GameObject parent, string name)
        where T : Component, new()
    {
        GameObject made = new(name, parent);
        made.Add<RectArea>();
        return made.Add<T>();
    }
}
