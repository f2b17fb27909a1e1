namespace Vostrane.Game;

/// <summary>The card of something that the supplies page offers: its picture and name, and a line below.</summary>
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
        head.Object.AddPicture(sprite, Tone.Accent).Square(Room.Tiny).Colour = colour;
        Column words = head.Object.AddColumn("Words").Growing();
        words.Gap = 4;
        words.Object.AddText(name, TextStyle.Heading).Wrap = true;
        line = words.Object.AddText("", TextStyle.Small, Tone.Quiet);
        return card;
    }
}
