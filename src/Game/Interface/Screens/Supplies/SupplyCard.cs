namespace Vostrane.Game;

/// <summary>Builds the cards on the supplies page: a picture, a name, and a line of text below.</summary>
static class SupplyCard
{
    public static GameObject AddSupplies(
        this GameObject parent,
        Sprite sprite,
        string name,
        out Text line
    )
    {
        GameObject card = parent.AddPanel().Growing();
        Row head = card.AddRow("Head");
        head.Gap = 20;
        head.Object.AddPicture(sprite, Tone.Accent).Square(Room.Tiny);
        Column words = head.Object.AddColumn("Words").Growing();
        words.Gap = 4;
        words.Object.AddText(name, TextStyle.Heading).Wrap = true;
        line = words.Object.AddText("", TextStyle.Small, Tone.Quiet);
        return card;
    }
}
