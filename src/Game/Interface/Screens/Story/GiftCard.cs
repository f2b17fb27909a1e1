namespace Vostrane.Game;

/// <summary>
/// A card on a mission's result for something that the mission has brought for a story: a picture of it, the words of who gave
/// it, who needs it, and the ways to what he still needs.
/// </summary>
sealed class GiftCard
{
    const float PictureSide = 116;

    readonly GameObject card;
    readonly Picture picture;
    readonly Text words;
    readonly Text news;
    readonly FavourWays ways;

    /// <summary>The button to what comes next in the story; null if none is shown.</summary>
    public Button? Way => card.Active ? ways.First : null;

    public GiftCard(GameObject parent, UIManager ui)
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
        ways = new FavourWays(texts.Object, ui);
    }

    /// <summary>Shows what a mission has brought, or hides the card if that is null.</summary>
    /// <param name="brought">The thing, and the number of the story's series of missions.</param>
    /// <param name="isFree">Whether the player may choose where he goes next.</param>
    public void Show((int Track, Favour Favour)? brought, bool isFree)
    {
        card.Active = brought is not null;
        if (brought is not { } gift)
            return;
        picture.Sprite = Sprites.At($"Interface/{gift.Favour.Look}");
        words.Content = Labels.T($"{gift.Favour.Thing}Given");
        news.Content = FavourList.TellOf(gift);
        if (isFree)
            ways.Show(gift.Track, SpecialMissionManager.StageOf(gift.Track), ticks: false);
        else
            ways.Hide();
    }
}
