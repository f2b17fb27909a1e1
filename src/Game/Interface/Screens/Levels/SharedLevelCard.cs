using Vostrane.Backend;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>The card of a level shared by a player, as shown in lists: picture, name, author and stars.</summary>
static class SharedLevelCard
{
    /// <summary>Adds a level's card to a list. The picture appears once it is downloaded.</summary>
    public static Button AddSharedLevel(
        this GameObject list,
        PlayerItem item,
        string line,
        Action clicked
    )
    {
        Button card = list.AddCard(null, item.Title, line, clicked).Fitting();
        if (item.Votes > 0)
        {
            Text stars = card.Object.AddBadge(
                FormattableString.Invariant($"{item.Rating:0.0}  ({item.Votes})"),
                Tone.Normal
            );
            stars.Object.Parent!.Get<RectArea>()!.Pin(0, 0, right: 14, down: 14);
        }
        Picture heart = card.Object.AddIcon("heart", Tone.Accent);
        heart.Area.Pin(1, 0, right: -16, down: 14);
        heart.Object.Active = LevelCatalogue.IsKept(item.Id);
        LevelCatalogue.FetchPicture(
            item,
            map =>
            {
                // Ignores the downloaded picture if its card has been removed meanwhile.
                if (card == null)
                    return;
                Picture shown = card.Object.AddPicture(Sprite.Of(map), Tone.Quiet);
                shown.Area.Fill(4);
                (shown.Covers, shown.IsRound) = (true, true);
                shown.Object.SiblingIndex = 0;
            }
        );
        return card;
    }

    /// <summary>
    /// Lets the texts on a level's card continue on a new line, so that long names don't reach beyond the card. Returns the
    /// same card.
    /// </summary>
    public static Button Fitting(this Button card)
    {
        foreach (Text text in card.Object.GetAllInChildren<Text>(true))
        {
            text.Wrap = true;
            RectArea words = text.Object.Parent!.Get<RectArea>()!;
            (words.AnchorMin, words.AnchorMax) = (new Vector2(0, 1), Vector2.One);
            words.Size = new Vector2(-32, 0);
            words.Offset = new Vector2(16, -14);
        }
        return card;
    }

    /// <summary>The average of a level's stars, and how many players gave some.</summary>
    public static string StarsOf(PlayerItem item) =>
        FormattableString.Invariant($"{item.Rating:0.0}") + $"  {Count("CM_votes", item.Votes)}";
}
