using System.Numerics;

namespace Vostrane.Engine;

public static partial class Pieces
{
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

    /// <summary>Adds a text of several lines.</summary>
    public static Text AddParagraph(this GameObject parent, string content, Tone tone = Tone.Quiet)
    {
        Text made = parent.AddText(content, TextStyle.Body, tone);
        made.Wrap = true;
        return made;
    }

    public static Picture AddIcon(this GameObject parent, string icon, Tone tone = Tone.Normal) =>
        parent.AddPicture(Sprite.Icon(icon), tone);

    public static Picture AddPicture(this GameObject parent, Sprite sprite, Tone tone = Tone.Normal)
    {
        Picture made = Make<Picture>(parent, "Picture");
        (made.Sprite, made.Tone) = (sprite, tone);
        return made;
    }

    public static Button AddButton(
        this GameObject parent,
        string label,
        Action? clicked = null,
        ButtonKind kind = ButtonKind.Normal,
        string icon = ""
    )
    {
        Button made = Make<Button>(parent, label == "" ? icon : label);
        (made.Label, made.Kind) = (label, kind);
        if (icon != "")
            made.Icon = Sprite.Icon(icon);
        if (clicked is not null)
            made.Clicked += clicked;
        return made;
    }

    /// <summary>Adds a button with a price. The price is a text that includes the currency's icon.</summary>
    public static Button AddPriceButton(
        this GameObject parent,
        string label,
        string price,
        Action? clicked = null
    ) => parent.AddButton($"{label}  {price}", clicked, ButtonKind.Main);

    public static Toggle AddToggle(
        this GameObject parent,
        string label,
        bool isOn,
        Action<bool>? changed = null
    )
    {
        Toggle made = Make<Toggle>(parent, label);
        made.Label = label;
        made.SetSilently(isOn);
        if (changed is not null)
            made.Changed += changed;
        return made;
    }

    public static Slider AddSlider(
        this GameObject parent,
        string label,
        float min,
        float max,
        float value,
        Action<float>? changed = null,
        Func<float, string>? show = null
    )
    {
        Slider made = Make<Slider>(parent, label);
        (made.Label, made.Min, made.Max, made.Show) = (label, min, max, show);
        made.SetSilently(value);
        if (changed is not null)
            made.Changed += changed;
        return made;
    }

    /// <summary>
    /// Adds a slider without a label, for a value of which only a part of the scale is allowed. <c>range</c> gets the track
    /// behind the slider, which marks the allowed part.
    /// </summary>
    public static Slider AddRangedSlider(
        this GameObject parent,
        out RangeSlider range,
        Action<float> changed
    )
    {
        range = Make<RangeSlider>(parent, "Track");
        range.Area.Size = new Vector2(0, Look.ControlHeight * 0.6f);
        Slider made = range.Object.AddSlider("", 0, 1, 0, changed);
        made.Area.Fill();
        made.HidesTrack = true;
        return made;
    }

    public static Dropdown AddChoice(
        this GameObject parent,
        string label,
        IEnumerable<string> options,
        int value,
        Action<int>? changed = null
    )
    {
        Dropdown made = Make<Dropdown>(parent, label);
        made.Label = label;
        made.Options.AddRange(options);
        made.SetSilently(value);
        if (changed is not null)
            made.Changed += changed;
        return made;
    }

    public static InputField AddField(
        this GameObject parent,
        string label,
        string content,
        Action<string>? ended = null
    )
    {
        InputField made = Make<InputField>(parent, label);
        (made.Label, made.Content) = (label, content);
        if (ended is not null)
            made.Ended += ended;
        return made;
    }

    public static ColourPicker AddColourPicker(this GameObject parent)
    {
        ColourPicker made = Make<ColourPicker>(parent, "Colour");
        made.Build();
        return made;
    }

    public static Tabs AddTabs(this GameObject parent, params ReadOnlySpan<string> names)
    {
        Tabs made = Make<Tabs>(parent, "Tabs");
        foreach (string name in names)
            made.Add(name);
        return made;
    }

    /// <summary>
    /// Adds a large button with an image, a name and a line of text, for one of several things that the player can choose
    /// from.
    /// </summary>
    public static Button AddCard(
        this GameObject parent,
        Sprite? picture,
        string title,
        string line = "",
        Action? clicked = null
    )
    {
        Button card = parent.AddButton("", clicked, ButtonKind.Card);
        card.Object.Name = title;
        card.Area.Least = new Vector2(0, 170);
        if (picture is not null)
        {
            Picture shown = card.Object.AddPicture(picture, Tone.Quiet);
            shown.Area.Fill(picture.Texture is null ? 40 : 4);
            shown.Covers = shown.IsRound = picture.Texture is not null;
        }
        GameObject foot = card.Object.AddLayer("Foot");
        RectArea area = foot.Get<RectArea>()!;
        (area.AnchorMin, area.AnchorMax) = (new Vector2(0, 0.45f), Vector2.One);
        (area.Size, area.Offset) = (new Vector2(-8, -4), new Vector2(0, -2));
        foot.Add<Box>().Surface = Surface.Foot;
        Column words = foot.AddColumn("Words");
        words.Gap = 2;
        words.Get<RectArea>()!.Pin(0, 1, right: 24, down: -18);
        words.Object.AddText(title, TextStyle.Heading);
        if (line != "")
            words.Object.AddText(line, TextStyle.Small, Tone.Normal);
        return card;
    }

    /// <summary>Adds a button that shows a small image, for choosing one of many. A word can be written below the image.</summary>
    public static Button AddTile(
        this GameObject parent,
        Sprite? picture,
        Action? clicked = null,
        string word = ""
    )
    {
        Button tile = parent.AddButton("", clicked, ButtonKind.Card);
        tile.Object.Name = word == "" ? "Tile" : word;
        tile.Area.Least = new Vector2(112, word == "" ? 96 : 124);
        if (picture is not null)
        {
            RectArea area = tile.Object.AddPicture(picture).Area;
            area.Fill(10);
            if (word != "")
                (area.Size, area.Offset) = (new Vector2(-20, -48), new Vector2(0, -14));
        }
        if (word != "")
            tile.Object.AddText(word, TextStyle.Caption).Area.Pin(0.5f, 1, down: -8);
        return tile;
    }

    /// <summary>Adds a row of images of which one is chosen.</summary>
    public static Strip AddStrip(this GameObject parent) => Make<Strip>(parent, "Strip");

    /// <summary>
    /// Adds a line with a name on the left and its value on the right. Returns the text object that shows the value, so that
    /// the caller can change it later.
    /// </summary>
    public static Text AddFact(this GameObject parent, string name, string value)
    {
        Row row = parent.AddRow(name);
        row.Object.AddText(name, TextStyle.Body, Tone.Quiet).Growing();
        return row.Object.AddText(value, TextStyle.Strong);
    }

    /// <summary>Adds a bar that shows how much of something there is, 0 to 1.</summary>
    public static Slider AddBar(this GameObject parent, float value, Tone tone = Tone.Accent)
    {
        Slider bar = Make<Slider>(parent, "Bar");
        (bar.HidesHandle, bar.Reach, bar.Tone) = (true, false, tone);
        bar.SetSilently(value);
        return bar;
    }

    /// <summary>Adds a named bar that rates a property, 0 to 1, and marks what upgrades have added to it.</summary>
    public static StatBar AddStat(this GameObject parent, string name)
    {
        StatBar bar = Make<StatBar>(parent, name);
        bar.Label = name;
        return bar;
    }

    /// <summary>Adds a short word in a coloured box, such as "new".</summary>
    public static Text AddBadge(this GameObject parent, string word, Tone tone = Tone.Accent)
    {
        Row box = parent.AddRow("Badge");
        box.Padding = new Vector2(12, 4);
        box.Object.Add<Box>().Surface = tone == Tone.Accent ? Surface.Accent : Surface.Card;
        return box.Object.AddText(
            word,
            TextStyle.Caption,
            tone == Tone.Accent ? Tone.OnAccent : tone
        );
    }

    /// <summary>
    /// Adds a line with a key, the gamepad's button for the same action, and what it does. The player can choose another key.
    /// </summary>
    public static KeyField AddKey(this GameObject parent, string cap, string pad, string what)
    {
        KeyField field = Make<KeyField>(parent, what);
        (field.Cap, field.PadCap, field.Label) = (cap, pad, what);
        return field;
    }

    /// <summary>Adds a turning symbol that shows the player that something is loading or being saved.</summary>
    public static GameObject AddWaitMark(this GameObject parent) =>
        Make<WaitMark>(parent, "Wait").Object;

    /// <summary>
    /// Adds a line to a list: a card with a name on the left. Returns an empty row on the card's right, to which the caller
    /// can add buttons.
    /// </summary>
    public static Row AddNamedRow(this GameObject parent, string name)
    {
        Row line = parent.AddRow(name);
        line.Padding = new Vector2(20, 4);
        line.Object.Add<Box>().Surface = Surface.Card;
        line.Object.AddText(name).Growing();
        return line.Object.AddRow("Choices");
    }
}
