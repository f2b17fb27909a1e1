namespace Vostrane.Game;

/// <summary>Builds the cards on the supplies page: a picture, a name, and a line of text below.</summary>
static class SupplyCard
{
    public static GameObject AddSupplies(
        this GameObject parent,
        Sprite sprite,
        Color? colour,
        string name,
        out Text line
    )
    {
        GameObject card = parent.AddPanel().Growing();
        Row head = card.AddRow("Head");
        head.Gap = 20;
        Picture picture = head.Object.AddPicture(sprite, Tone.Accent).Square(Room.Tiny);
        picture.Colour = colour;
        if (colour is { } own)
            AddShine(picture.Object, own);
        Column words = head.Object.AddColumn("Words").Growing();
        words.Gap = 4;
        words.Object.AddText(name, TextStyle.Heading).Wrap = true;
        line = words.Object.AddText("", TextStyle.Small, Tone.Quiet);
        return card;
    }

    /// <summary>Adds a soft, slowly pulsing light in the given colour behind a picture.</summary>
    static void AddShine(GameObject picture, Color colour)
    {
        Picture light = picture.AddIcon("disc");
        light.Area.Fill();
        OpacityShine shine = light.Object.Add<OpacityShine>();
        (shine.minOpacity, shine.maxOpacity) = (0.04f, 0.24f);
        shine.RefreshColors(colour.R, colour.G, colour.B);
    }
}
