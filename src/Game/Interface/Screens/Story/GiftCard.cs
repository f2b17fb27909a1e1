namespace Vostrane.Game;

/// <summary>
/// A card on a mission's result for something that the mission has brought for a story: a picture of it, the words of who gave
/// it, and who needs it.
/// </summary>
sealed class GiftCard
{
    const float PictureSide = 116;

    readonly GameObject card;
    readonly Picture picture;
    readonly Text words;
    readonly Text news;

    public GiftCard(GameObject parent)
    {
        card = parent.AddInset();
        Row row = card.AddRow("Gift");
        row.Gap = 24;
        picture = row.Object.AddPicture(Sprite.Icon("star"));
        picture.Area.Size = new Vector2(PictureSide);
        Column texts = row.Object.AddColumn("Words").Growing();
        words = texts.Object.AddParagraph("", Tone.Normal);
        news = texts.Object.AddText("", TextStyle.Strong, Tone.Accent);
        news.Wrap = true;
    }

    /// <summary>Shows what a mission has brought, or hides the card if that is null.</summary>
    public void Show((int Track, Favour Favour)? brought)
    {
        card.Active = brought is not null;
        if (brought is not { } gift)
            return;
        picture.Sprite = Sprites.At($"Interface/{gift.Favour.Look}");
        words.Content = Labels.T($"{gift.Favour.Thing}Given");
        news.Content = FavourList.TellOf(gift);
    }
}
